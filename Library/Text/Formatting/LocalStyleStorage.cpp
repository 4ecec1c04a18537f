#include "Text/Formatting/LocalStyleStorage.h"

#include "ObjectLibrary/Archive.h"
#include "Text/Formatting/GlobalStyleStorage.h"

using Brv::CPtr;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Text/LocalStyleStorage";

} // namespace

CLocalStyleStorage::CLocalStyleStorage(const IGlobalStyleStorage* global) :
    CStyleStorageNotifySource(this),
    globalStorage(global)
{
    Require(global != nullptr, unitName);
}

const IGlobalStyleStorage& CLocalStyleStorage::document() const
{
    Require(globalStorage != nullptr, unitName);
    return *globalStorage;
}

const IParagraphStyle* CLocalStyleStorage::GetParagraphStyleById(CParagraphStyleId id) const
{
    const IParagraphStyle* found = styles.FindParagraphStyle(id);
    if (found == nullptr && globalStorage != nullptr) {
        found = globalStorage->GetParagraphStyleById(id);
    }
    return found != nullptr || standIns == nullptr ? found : standIns->FindParagraphStyle(id);
}

const IFontStyle* CLocalStyleStorage::GetFontStyleById(CFontStyleId id) const
{
    const IFontStyle* found = styles.FindFontStyle(id);
    if (found == nullptr && globalStorage != nullptr) {
        found = globalStorage->GetFontStyleById(id);
    }
    return found != nullptr || standIns == nullptr ? found : standIns->FindFontStyle(id);
}

int CLocalStyleStorage::GetParagraphStyleCount() const
{
    return document().GetParagraphStyleCount() + styles.ParagraphStyles().Size();
}

const IParagraphStyle* CLocalStyleStorage::GetParagraphStyle(int index) const
{
    Require(index >= 0 && index < GetParagraphStyleCount(), unitName);
    // With 10 styles in the document and 3 here, indexes 0 to 9 go to the document and 10 to 12 to
    // the page: index 11 is own style 1. A style added to the document shifts the own ones.
    const int documentCount = document().GetParagraphStyleCount();
    return index < documentCount ? document().GetParagraphStyle(index) : styles.ParagraphStyles()[index - documentCount];
}

void CLocalStyleStorage::GetAllParagraphStylesByRole(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& found) const
{
    document().GetAllParagraphStylesByRole(role, found);
    styles.Roles().CopyTo(role, found);
}

void CLocalStyleStorage::GetAllParagraphStylesByRole(TParagraphRole role, int level,
    Brv::CArray<const IParagraphStyle*>& found) const
{
    document().GetAllParagraphStylesByRole(role, level, found);
    styles.Roles().CopyTo(role, level, found);
}

const IParagraphStyle* CLocalStyleStorage::AddParagraphStyle(const IParagraphStyle* source)
{
    Require(globalStorage != nullptr && source != nullptr, unitName);
    const IParagraphStyle* const known = GetParagraphStyleById(source->GetId());
    if (known != nullptr) {
        return known;
    }
    const auto* const real = dynamic_cast<const CParagraphStyle*>(source);
    if (real != nullptr && real->IsStandIn()) {
        // Another page may still know how the style looked: text that comes from there brings its formatting only.
        if (const IParagraphStyle* const noStyle = GetParagraphStyleById(globalStorage->GetIdForFakeStyle())) {
            return noStyle;
        }
    }
    if (directTranslationStorage != nullptr) {
        return directTranslationStorage->AddParagraphStyle(source);
    }
    CParagraphStyle* const style = styles.AddParagraphStyle(source);
    SendNotifyAfterParagraphStyleAdd(style);
    return style;
}

const IFontStyle* CLocalStyleStorage::GetFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
    unsigned overriddenFields) const
{
    Require(globalStorage != nullptr && style != nullptr && formatting != nullptr, unitName);
    // Another page can have brought the same paragraph style into the document meanwhile: the font
    // styles there follow another base font.
    const bool isOwn = styles.FindParagraphStyle(style->GetId()) != nullptr;
    if (!isOwn) {
        const IFontStyle* found = nullptr;
        if (isInDocument(style->GetId())) {
            found = globalStorage->GetFontStyleByFormatting(style, formatting, overriddenFields);
        } else if (standIns != nullptr) {
            found = standIns->FindFontStyle(style, formatting, overriddenFields);
        }
        if (found != nullptr) {
            return found;
        }
    }
    return styles.FindFontStyle(style, formatting, overriddenFields);
}

const IFontStyle* CLocalStyleStorage::AddFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
    unsigned overriddenFields)
{
    // This call also raises the internal error for a null style or formatting or a missing
    // document, so the lines below can use the style.
    const IFontStyle* const known = GetFontStyleByFormatting(style, formatting, overriddenFields);
    if (known != nullptr) {
        return known;
    }
    if (directTranslationStorage != nullptr && isInDocument(style->GetId())) {
        return directTranslationStorage->AddFontStyleByFormatting(style, formatting, overriddenFields);
    }
    Require(GetParagraphStyleById(style->GetId()) != nullptr, unitName);
    CFontStyle* const newStyle = styles.AddFontStyle(style, formatting, overriddenFields);
    SendNotifyAfterFontStyleAdd(newStyle);
    return newStyle;
}

void CLocalStyleStorage::GetAllFontStylesByParagraphStyle(const IParagraphStyle* style,
    Brv::CArray<const IFontStyle*>& found) const
{
    Require(globalStorage != nullptr && style != nullptr, unitName);
    if (isInDocument(style->GetId())) {
        globalStorage->GetAllFontStylesByParagraphStyle(style, found);
    } else if (standIns != nullptr && isUnknown(style->GetId())) {
        standIns->AppendFontStyles(style, found);
    }
    styles.AppendFontStyles(style, found);
}

void CLocalStyleStorage::RegisterStyleRole(IParagraphStyle* style)
{
    Require(style != nullptr, unitName);
    // The role goes to the register's own object, found by identifier, and not to the passed
    // pointer. A paragraph style that the page doesn't own raises an internal error.
    CParagraphStyle* const own = styles.FindParagraphStyle(style->GetId());
    Require(own != nullptr, unitName);
    styles.Roles().Add(own);
}

void CLocalStyleStorage::UnregisterStyleRole(IParagraphStyle* style)
{
    Require(style != nullptr, unitName);
    styles.Roles().Delete(style);
}

const IListInstance* CLocalStyleStorage::AddListInstance(const IListInstance* source)
{
    Require(globalStorage != nullptr && source != nullptr, unitName);
    // Unlike a known style, a known list is an error and isn't returned, so callers have to look
    // first.
    Require(GetListInstanceById(source->GetId()) == nullptr, unitName);
    return lists.AddInstance(source);
}

const IListInstance* CLocalStyleStorage::GetListInstanceById(Brv::CUnicodeString id) const
{
    // Without a document the answer is null even for a list of the page, while the lookup of a
    // template raises an internal error.
    if (globalStorage == nullptr) {
        return nullptr;
    }
    const IListInstance* const known = globalStorage->GetListInstanceById(id);
    return known != nullptr ? known : lists.Instances().Find(id);
}

const IListTemplate* CLocalStyleStorage::GetListTemplateById(Brv::CUnicodeString id) const
{
    const IListTemplate* const known = document().GetListTemplateById(id);
    return known != nullptr ? known : lists.Templates().Find(id);
}

void CLocalStyleStorage::Clean()
{
    DeleteAllStyles();
    DeleteAllLists();
}

void CLocalStyleStorage::DeleteAllStyles()
{
    styles.DeleteAll();
    standIns.reset();
}

void CLocalStyleStorage::Init(const IGlobalStyleStorage* global)
{
    if (global == globalStorage) {
        return;
    }
    Require(globalStorage == nullptr || global == nullptr, unitName);
    globalStorage = global;
    standIns.reset();
    const CStyleRegister::TFontStyles& fonts = styles.FontStyles();
    for (int position = fonts.GetFirstPosition(); position != Brv::NotFound; position = fonts.GetNextPosition(position)) {
        if (styles.FindParagraphStyle(fonts.GetKey(position)) == nullptr) {
            bindFontStyles(fonts.GetKey(position));
        }
    }
    for (const CPtr<CListInstance>& instance : lists.Instances()) {
        instance->Init();
    }
}

// The font styles that the page has made for a paragraph style that isn't its own.
void CLocalStyleStorage::bindFontStyles(const CParagraphStyleId& id)
{
    if (globalStorage != nullptr) {
        StandInFor(id);
    }
    const IParagraphStyle* const paragraphStyle = GetParagraphStyleById(id);
    const CFontStyleList& fonts = styles.FontStyles().Get(id);
    for (int i = 0; i < fonts.Size(); i++) {
        fonts[i]->SetParagraphStyle(paragraphStyle);
    }
}

CStyleRegister& CLocalStyleStorage::needStandIns()
{
    if (standIns == nullptr) {
        standIns = std::make_unique<CStyleRegister>(this);
    }
    return *standIns;
}

void CLocalStyleStorage::StandInFor(const CParagraphStyleId& id)
{
    if (GetParagraphStyleById(id) != nullptr) {
        return;
    }
    // The page's font styles still tell how the base font looked.
    CFontFormatting formatting;
    const CStyleRegister::TFontStyles& fonts = styles.FontStyles();
    // The font styles under this identifier are asked in turn and fill one formatting. If the page
    // has none, it stays as constructed.
    const int position = fonts.GetFirstPosition(id);
    for (int i = 0; position != Brv::NotFound && i < fonts.GetValue(position).Size(); i++) {
        fonts.GetValue(position)[i]->CopyInheritedTo(&formatting);
    }
    CFontStyleId baseFontId;
    baseFontId.CreateAsGuid();
    // The mark lets AddParagraphStyle of another page tell this from a real style. needStandIns
    // makes the register if there is none, so the next line can use standIns directly.
    needStandIns().CreateParagraphStyle(id, baseFontId)->SetStandIn();
    standIns->FindFontStyle(baseFontId)->SetFormattingWithoutNotify(&formatting, 0);
}

void CLocalStyleStorage::StandInFor(const CFontStyleId& fontStyle, const CParagraphStyleId& paragraphStyle)
{
    if (!fontStyle.IsNull() && GetFontStyleById(fontStyle) == nullptr) {
        needStandIns().AddFontStyle(GetParagraphStyleById(paragraphStyle), fontStyle);
    }
}

void CLocalStyleStorage::KeepStandIn(const CFontStyleId& fontStyle, const CParagraphStyleId& paragraphStyle)
{
    const CFontStyle* const standIn = standIns->FindFontStyle(fontStyle);
    if (standIn != nullptr && standIn == GetFontStyleById(fontStyle) && standIn->ParagraphStyle()->GetId() != paragraphStyle) {
        styles.AddFontStyle(standIn->ParagraphStyle(), fontStyle);
    }
}

bool CLocalStyleStorage::IsEmpty() const
{
    const CStyleRegister::TFontStyles& fonts = styles.FontStyles();
    for (int position = fonts.GetFirstPosition(); position != Brv::NotFound; position = fonts.GetNextPosition(position)) {
        // Font styles of an unknown paragraph style don't count, as saving would leave them here.
        // Without a document that can't be told, and whatever there is counts.
        if (globalStorage == nullptr || !isUnknown(fonts.GetKey(position))) {
            return false;
        }
    }
    return lists.IsEmpty();
}

void CLocalStyleStorage::SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage* global)
{
    auto* const storage = dynamic_cast<CGlobalStyleStorage*>(global);
    Require(storage != nullptr && global == globalStorage, unitName);
    storage->UpdateFromLocalStorage(styles);
    // Only after the update: deleteSavedStyles asks the document which paragraph styles it has,
    // and before it a new style of the page would pass for unknown and stay.
    deleteSavedStyles();
    storage->UpdateFromLocalStorage(lists);
    lists.DeleteAll();
}

// Font styles of unknown paragraph styles stay.
void CLocalStyleStorage::deleteSavedStyles()
{
    Brv::CArray<CParagraphStyleId> saved;
    const CStyleRegister::TFontStyles& fonts = styles.FontStyles();
    for (int position = fonts.GetFirstPosition(); position != Brv::NotFound; position = fonts.GetNextPosition(position)) {
        if (isInDocument(fonts.GetKey(position))) {
            saved.Add(fonts.GetKey(position));
        }
    }
    // With 3 paragraph styles in the map and 1 unknown to the document, 2 are saved and deleted
    // singly below. They are collected first because deleting inside the loop would change the map
    // it walks.
    if (saved.Size() == fonts.Size()) {
        // Most often. To take each out takes longer.
        styles.DeleteAll();
        return;
    }
    for (const CParagraphStyleId& id : saved) {
        styles.Delete(id);
    }
}

void CLocalStyleStorage::BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage* global)
{
    // Saving first also checks that this is the bound storage, and the styles made so far are in
    // the document before new ones go there.
    SaveLocalStylesChangesToGlobalStorage(global);
    directTranslationStorage = global;
}

void CLocalStyleStorage::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (archive.IsLoading()) {
        DeleteAllStyles();
        // Also for archives before version 2, which hold no lists: the former ones must not
        // outlive the load.
        lists.DeleteAll();
        styles.LoadAll([&] { loadStyles(archive, version); });
    } else {
        storeStyles(archive);
    }
    if (version >= 2) {
        lists.Serialize(archive);
    }
}

void CLocalStyleStorage::storeStyles(Brv::CArchive& archive) const
{
    const CStyleRegister::TFontStyles& fonts = styles.FontStyles();
    archive << fonts.Size();
    for (int position = fonts.GetFirstPosition(); position != Brv::NotFound; position = fonts.GetNextPosition(position)) {
        const CParagraphStyleId& id = fonts.GetKey(position);
        const CParagraphStyle* const own = styles.FindParagraphStyle(id);
        archive << (own != nullptr);
        if (own != nullptr) {
            styles.Store(archive, own);
        } else {
            const CFontStyleList& list = fonts.GetValue(position);
            // All that the page will know of the paragraph style if the document isn't saved.
            const bool isKnown = GetParagraphStyleById(id) != nullptr;
            // An unbound storage may not find the paragraph style. Then there is no base font to
            // follow, and the font styles are stored with what they have.
            for (int i = 0; isKnown && i < list.Size(); i++) {
                list[i]->FollowBaseFont();
            }
            archive << id;
            CStyleRegister::StoreFontStyles(archive, list);
        }
    }
}

// In version 0 every paragraph style is the page's own.
void CLocalStyleStorage::loadStyles(Brv::CArchive& archive, int version)
{
    int count = 0;
    archive >> count;
    Require(count >= 0, unitName);
    for (int i = 0; i < count; i++) {
        bool isOwn = true;
        if (version >= 1) {
            archive >> isOwn;
        }
        if (isOwn) {
            styles.Load(archive);
            continue;
        }
        CParagraphStyleId id;
        archive >> id;
        styles.LoadFontStyles(archive, id);
        bindFontStyles(id);
    }
}

void CLocalStyleStorage::Check() const
{
    styles.Check();
    if (standIns != nullptr) {
        standIns->Check();
    }
    lists.Check();
}
