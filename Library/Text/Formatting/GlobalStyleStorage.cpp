/*
 * Puts the document's paragraph styles, font styles and lists behind one storage, leaving the
 * keeping and finding of them to two registers and adding argument checks, notifications and
 * archiving. Callers hand in read-only objects, and where a writable or registered one is needed
 * it is found again by identifier. The main style of a role and level is held as an identifier, so
 * it is looked up anew at each request. Loading replaces styles, main styles, lists and placement
 * alike, and the order of the parts in an archive depends on its version.
 */
#include "Text/Formatting/GlobalStyleStorage.h"

#include "Interfaces/PropertySetImpl.h"
#include "ObjectLibrary/Archive.h"

using Brv::CPtr;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Text/GlobalStyleStorage";

template<class TId>
TId parseId(const wchar_t* text)
{
    // The identifier outlives any scratch manager in force at the moment.
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    TId id;
    id.CreateFromString(text);
    Require(!id.IsNull(), unitName);
    return id;
}

const CParagraphStyleId& getIdForFakeParagraphStyle()
{
    // Parsed once, at the first call. The fake style is stored with the other styles, so another
    // value here would no longer match the one in existing archives.
    static const CParagraphStyleId id = parseId<CParagraphStyleId>(L"{FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFF}");
    return id;
}

const CFontStyleId& getIdForFakeBaseFontStyle()
{
    static const CFontStyleId id = parseId<CFontStyleId>(L"{FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFE}");
    return id;
}

// The storage's object under the identifier of the given one.
template<class T, class TArgument>
T* findOwn(const CIdentifiedObjects<T>& objects, const TArgument* object)
{
    // Only the identifier counts, so an object of another storage will do, but an identifier
    // unknown here raises an error instead of giving null.
    T* const own = objects.Find(object->GetId());
    Require(own != nullptr, unitName);
    return own;
}

} // namespace

CGlobalStyleStorage::CGlobalStyleStorage() :
    CStyleStorageNotifySource(this)
{
    createFakeStyle();
}

CParagraphStyleId CGlobalStyleStorage::GetIdForFakeStyle() const
{
    return getIdForFakeParagraphStyle();
}

void CGlobalStyleStorage::createFakeStyle()
{
    const CParagraphStyleId& id = getIdForFakeParagraphStyle();
    // The test makes repeated calls harmless: after a load that brought the fake style with it, no
    // second one is made.
    if (styles.FindParagraphStyle(id) == nullptr) {
        styles.CreateParagraphStyle(id, getIdForFakeBaseFontStyle())->SetParagraphRole(PR_FIRST, -1);
    }
}

const IParagraphStyle* CGlobalStyleStorage::AddParagraphStyle(const IParagraphStyle* source)
{
    Require(source != nullptr, unitName);
    CParagraphStyle* const known = styles.FindParagraphStyle(source->GetId());
    // A known identifier wins even if the source's content differs: nothing is copied and no sink
    // is told.
    if (known != nullptr) {
        return known;
    }
    CParagraphStyle* const style = styles.AddParagraphStyle(source);
    SendNotifyAfterParagraphStyleAdd(style);
    return style;
}

IParagraphStyle* CGlobalStyleStorage::CreateParagraphStyle()
{
    CParagraphStyle* const style = styles.CreateParagraphStyle();
    SendNotifyAfterParagraphStyleAdd(style);
    return style;
}

const IParagraphStyle* CGlobalStyleStorage::GetParagraphStyle(int index) const
{
    Require(index >= 0 && index < GetParagraphStyleCount(), unitName);
    return styles.ParagraphStyles()[index];
}

IParagraphStyle* CGlobalStyleStorage::GetParagraphStyleRW(const IParagraphStyle* style)
{
    Require(style != nullptr, unitName);
    return findOwn(styles.ParagraphStyles(), style);
}

IFontStyle* CGlobalStyleStorage::GetFontStyleRW(const IFontStyle* style)
{
    Require(style != nullptr, unitName);
    // Unlike GetParagraphStyleRW, an unknown identifier gives null here, not an error.
    return styles.FindFontStyle(style->GetId());
}

void CGlobalStyleStorage::GetAllParagraphStylesByRole(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& found) const
{
    found.DeleteAll();
    styles.Roles().CopyTo(role, found);
}

void CGlobalStyleStorage::GetAllParagraphStylesByRole(TParagraphRole role, int level,
    Brv::CArray<const IParagraphStyle*>& found) const
{
    found.DeleteAll();
    styles.Roles().CopyTo(role, level, found);
}

const IFontStyle* CGlobalStyleStorage::GetFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
    unsigned overriddenFields) const
{
    Require(style != nullptr && formatting != nullptr, unitName);
    // A paragraph style without font styles in this storage is an error, so null can only mean
    // that no font style matches.
    Require(styles.HasFontStyles(style->GetId()), unitName);
    return styles.FindFontStyle(style, formatting, overriddenFields);
}

const IFontStyle* CGlobalStyleStorage::AddFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
    unsigned overriddenFields)
{
    // This lookup also checks the arguments for the creation below.
    const IFontStyle* const known = GetFontStyleByFormatting(style, formatting, overriddenFields);
    if (known != nullptr) {
        return known;
    }
    CFontStyle* const newStyle = styles.AddFontStyle(style, formatting, overriddenFields);
    SendNotifyAfterFontStyleAdd(newStyle);
    return newStyle;
}

void CGlobalStyleStorage::GetAllFontStylesByParagraphStyle(const IParagraphStyle* style,
    Brv::CArray<const IFontStyle*>& found) const
{
    Require(style != nullptr && styles.HasFontStyles(style->GetId()), unitName);
    styles.AppendFontStyles(style, found);
}

const IParagraphStyle* CGlobalStyleStorage::GetMainParagraphStyleByRole(TParagraphRole role, int level) const
{
    CParagraphStyleId id;
    if (!mainStyles[role].Lookup(level, id)) {
        return nullptr;
    }
    // No entry is a normal null result, but an entry whose style can't be found is an error.
    const IParagraphStyle* const style = GetParagraphStyleById(id);
    Require(style != nullptr, unitName);
    return style;
}

void CGlobalStyleStorage::SetMainParagraphStyleByRole(TParagraphRole role, int level, const IParagraphStyle* style)
{
    if (style != nullptr) {
        mainStyles[role].Set(level, style->GetId());
    } else {
        mainStyles[role].Delete(level);
    }
}

void CGlobalStyleStorage::RegisterStyleRole(IParagraphStyle* style)
{
    Require(style != nullptr, unitName);
    // The storage's own object is registered, even when the caller passes another one with the
    // same identifier.
    styles.Roles().Add(findOwn(styles.ParagraphStyles(), style));
}

void CGlobalStyleStorage::UnregisterStyleRole(IParagraphStyle* style)
{
    Require(style != nullptr, unitName);
    // What leaves its role can't be the main style there.
    const TParagraphRole role = style->GetParagraphRole();
    // Call this while the style still has its old role and level, since both are read from it to
    // find the entry. With role 11 and level 2, only the entry for 2 in the map of role 11 can go,
    // and it stays if it names another style.
    CParagraphStyleId mainId;
    if (mainStyles[role].Lookup(style->GetRoleLevel(), mainId) && mainId == style->GetId()) {
        mainStyles[role].Delete(style->GetRoleLevel());
    }
    styles.Roles().Delete(style);
}

const IListInstance* CGlobalStyleStorage::AddListInstance(const IListInstance* source)
{
    // Unlike a paragraph style, a list whose identifier is already here is refused.
    Require(source != nullptr && lists.Instances().Find(source->GetId()) == nullptr, unitName);
    return lists.AddInstance(source);
}

IListTemplate* CGlobalStyleStorage::GetListTemplateRW(const IListTemplate* listTemplate)
{
    return listTemplate != nullptr ? findOwn(lists.Templates(), listTemplate) : nullptr;
}

IListInstance* CGlobalStyleStorage::GetListInstanceRW(const IListInstance* instance)
{
    return instance != nullptr ? findOwn(lists.Instances(), instance) : nullptr;
}

void CGlobalStyleStorage::DeleteAllStyles()
{
    // Main styles left behind would name deleted styles and make GetMainParagraphStyleByRole raise
    // an error. The fake style is not made again here; Serialize does that at its end.
    for (TMainStyles& levels : mainStyles) {
        levels.DeleteAll();
    }
    styles.DeleteAll();
    placement.Clean();
}

void CGlobalStyleStorage::Clean()
{
    DeleteAllStyles();
    DeleteAllLists();
}

void CGlobalStyleStorage::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(7);
    if (archive.IsLoading()) {
        Clean();
    }
    // Archives of versions 4 and 5 hold a property set at this point. It is read and dropped,
    // because otherwise the styles would be read from the wrong position.
    if (version == 4 || version == 5) {
        CPropertySetImpl abandoned;
        abandoned.Serialize(archive);
    }
    serializeStyles(archive);
    serializeMainStyles(archive, version);
    if (version >= 1) {
        lists.Serialize(archive);
    }
    if (version >= 5) {
        placement.Serialize(archive);
    }
    createFakeStyle();
}

void CGlobalStyleStorage::serializeStyles(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        const int count = archive.ReadCount(sizeof(CPtr<CParagraphStyle>));
        styles.LoadAll([&] {
            for (int i = 0; i < count; i++) {
                styles.Load(archive);
            }
        });
        return;
    }
    // The count must equal the number of styles stored below, as loading reads exactly that many.
    archive << GetParagraphStyleCount();
    for (const CPtr<CParagraphStyle>& style : styles.ParagraphStyles()) {
        styles.Store(archive, style);
    }
}

// The number of roles has grown over the versions.
void CGlobalStyleStorage::serializeMainStyles(Brv::CArchive& archive, int version)
{
    // Version 2 gives 12, so roles 0 to 11 are read; versions 3 to 6 give 13, and versions 0 and 1
    // have no main styles. Roles beyond the count stay empty after the cleaning in Serialize. If
    // PR_COUNT grows, the archive version must rise too, and version 7 needs a fixed 14 here.
    const int storedRoles = version >= 7 ? PR_COUNT : version >= 3 ? 13 : version == 2 ? 12 : 0;
    for (int role = 0; role < storedRoles; role++) {
        archive.Serialize(mainStyles[static_cast<TParagraphRole>(role)]);
    }
}

void CGlobalStyleStorage::Check() const
{
    // Main styles and placement are not covered.
    styles.Check();
    lists.Check();
}
