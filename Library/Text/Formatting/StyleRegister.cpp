/*
 * Keeps four containers of a storage's styles in step: paragraph styles, font style lists by
 * paragraph style identifier, font styles by their own identifier, and roles. Additions pass
 * through addParagraphStyle and addFontStyle, which undo their own part when something throws. The
 * first font style added to an owned paragraph style becomes its base font, so the order of adding
 * matters. During LoadAll the roles are left out and filled in at the end.
 */
#include "Text/Formatting/StyleRegister.h"

#include "ObjectLibrary/Archive.h"

#include <utility>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/StyleRegister";

// The fields that a font style must override to look like the formatting; given ones are taken.
unsigned fieldsToOverride(const IFontFormatting* formatting, const IFontStyle* baseFont, unsigned fields)
{
    // A result of 0 means that the formatting looks like the base font. Given fields are taken
    // even where the two agree.
    return fields != 0 ? fields : formatting->GetDifferences(baseFont->Formatting(), FMM_ALL);
}

} // namespace

const CFontStyleList* CStyleRegister::findList(const CParagraphStyleId& id) const
{
    const int position = fontStyles.GetFirstPosition(id);
    return position != Brv::NotFound ? &fontStyles.GetValue(position) : nullptr;
}

CFontStyle* CStyleRegister::FindFontStyle(const CFontStyleId& id) const
{
    const int position = fontStylesById.GetFirstPosition(id);
    return position != Brv::NotFound ? fontStylesById.GetValue(position) : nullptr;
}

const IFontStyle* CStyleRegister::FindFontStyle(const IParagraphStyle* paragraphStyle, const IFontFormatting* formatting,
    unsigned fields) const
{
    const CFontStyleList* const list = findList(paragraphStyle->GetId());
    if (list == nullptr) {
        return nullptr;
    }
    const IFontStyle* const baseFont = baseFontOf(paragraphStyle);
    const unsigned overriddenFields = fieldsToOverride(formatting, baseFont, fields);
    return overriddenFields == 0 ? baseFont : list->Find(formatting, overriddenFields);
}

// Of the storage's own paragraph style under the identifier, if there is one: its font styles
// follow that base font.
const IFontStyle* CStyleRegister::baseFontOf(const IParagraphStyle* paragraphStyle) const
{
    const IParagraphStyle* const own = paragraphStyles.Find(paragraphStyle->GetId());
    const IFontStyle* const baseFont = own != nullptr ? own->BaseFont() : paragraphStyle->BaseFont();
    Brv::Require(baseFont != nullptr, unitName);
    return baseFont;
}

void CStyleRegister::AppendFontStyles(const IParagraphStyle* paragraphStyle, Brv::CArray<const IFontStyle*>& styles) const
{
    const CFontStyleList* const list = findList(paragraphStyle->GetId());
    for (int i = 0; list != nullptr && i < list->Size(); i++) {
        styles.Add((*list)[i]);
    }
}

// A paragraph style is complete with its font styles, the base font first. They need it to be
// found when they are added.
template<class TAddFontStyles>
CParagraphStyle* CStyleRegister::addParagraphStyle(const CPtr<CParagraphStyle>& style, TAddFontStyles addFontStyles)
{
    paragraphStyles.Add(style);
    try {
        addFontStyles();
        // Until here BaseFont() of the new style is null, which mergeFontStyles allows for.
        style->SetBaseFont((*findList(style->GetId()))[0]);
        if (!isLoading) {
            roles.Add(style);
        }
    } catch (...) {
        // Takes out whatever got in, also a half-filled list. The roles need no special case,
        // since their Delete ignores a style that isn't there.
        Delete(style->GetId());
        throw;
    }
    return style;
}

void CStyleRegister::addFontStyle(const CParagraphStyleId& paragraphStyleId, const CPtr<CFontStyle>& style)
{
    const CFontStyleId id = style->GetId();
    CFontStyle*& added = fontStylesById.AddValue(id);
    added = style;
    // Older documents have several font styles of one identifier: the last is found.
    std::swap(added, fontStylesById.Get(id));
    try {
        fontStyles.GetOrCreateValue(paragraphStyleId).Add(style);
    } catch (...) {
        forgetId(style);
        // GetOrCreateValue may have made the list just now. An empty one has to go, because
        // HasFontStyles and IsEmpty go by the presence of a list.
        const CFontStyleList* const list = findList(paragraphStyleId);
        if (list != nullptr && list->IsEmpty()) {
            fontStyles.Delete(paragraphStyleId);
        }
        throw;
    }
}

// Another font style of the same identifier is found from now on.
void CStyleRegister::forgetId(const CFontStyle* style)
{
    const CFontStyleId id = style->GetId();
    int position = fontStylesById.GetFirstPosition(id);
    // Compares pointers, as several can share the identifier. The style must have been entered by
    // addFontStyle: the loop ends only when it is found.
    while (fontStylesById.GetValue(position) != style) {
        position = fontStylesById.GetNextPosition(id, position);
    }
    fontStylesById.DeleteAt(position);
}

void CStyleRegister::Delete(const CParagraphStyleId& id)
{
    const CFontStyleList* const list = findList(id);
    if (list != nullptr) {
        for (int i = 0; i < list->Size(); i++) {
            forgetId((*list)[i]);
        }
        fontStyles.Delete(id);
    }
    // Done also when there was no list, as after an early failure in addParagraphStyle. The
    // identifier can be a reference into this very style, so the style goes last.
    const CParagraphStyle* const style = paragraphStyles.Find(id);
    if (style != nullptr) {
        roles.Delete(style);
        paragraphStyles.Delete(style);
    }
}

void CStyleRegister::addAllRoles()
{
    try {
        for (const CPtr<CParagraphStyle>& style : paragraphStyles) {
            roles.Add(style);
        }
    } catch (...) {
        // Some roles without the others would break Check, so a failure here leaves the register
        // empty.
        DeleteAll();
        throw;
    }
}

void CStyleRegister::DeleteAll()
{
    // The roles and the map by identifier hold plain pointers, so they are emptied before the
    // containers that keep the styles.
    roles.DeleteAll();
    fontStylesById.DeleteAll();
    fontStyles.DeleteAll();
    paragraphStyles.DeleteAll();
}

CParagraphStyle* CStyleRegister::CreateParagraphStyle()
{
    CParagraphStyleId id;
    id.CreateAsGuid();
    CFontStyleId baseFontId;
    baseFontId.CreateAsGuid();
    return CreateParagraphStyle(id, baseFontId);
}

CParagraphStyle* CStyleRegister::CreateParagraphStyle(const CParagraphStyleId& id, const CFontStyleId& baseFontId)
{
    const CPtr<CParagraphStyle> style(new CParagraphStyle(source, id));
    return addParagraphStyle(style, [&] { addFontStyle(id, new CFontStyle(source, style, baseFontId)); });
}

CParagraphStyle* CStyleRegister::AddParagraphStyle(const IParagraphStyle* original)
{
    Brv::Require(original->BaseFont() != nullptr, unitName);
    const CPtr<CParagraphStyle> style(new CParagraphStyle(source, original));
    return addParagraphStyle(style, [&] {
        const CPtr<CFontStyle> baseFont(new CFontStyle(source, style));
        // The 0 says that a base font overrides nothing. It doesn't stand for all differences
        // here, as it does in AddFontStyle.
        baseFont->SetFormattingWithoutNotify(original->BaseFont()->Formatting(), 0);
        addFontStyle(style->GetId(), baseFont);
    });
}

CFontStyle* CStyleRegister::AddFontStyle(const IParagraphStyle* paragraphStyle, const IFontFormatting* formatting,
    unsigned fields)
{
    // Each call adds a new font style, also when an equal one is there: a caller who wants to
    // reuse one asks FindFontStyle first.
    const CPtr<CFontStyle> style(new CFontStyle(source, paragraphStyle));
    style->SetFormattingWithoutNotify(formatting, fieldsToOverride(formatting, baseFontOf(paragraphStyle), fields));
    addFontStyle(paragraphStyle->GetId(), style);
    return style;
}

void CStyleRegister::AddFontStyle(const IParagraphStyle* paragraphStyle, const CFontStyleId& id)
{
    addFontStyle(paragraphStyle->GetId(), new CFontStyle(source, paragraphStyle, id));
}

// Paragraph styles that are known already stay as they are.
void CStyleRegister::Merge(const CStyleRegister& page)
{
    for (const CPtr<CParagraphStyle>& added : page.paragraphStyles) {
        if (paragraphStyles.Find(added->GetId()) == nullptr) {
            const CPtr<CParagraphStyle> own(new CParagraphStyle(source, added.Ptr()));
            // An owned paragraph style has a list, so the page's findList isn't null here. The
            // page's base font comes first in it, and its copy becomes the new base font.
            addParagraphStyle(own, [&] { mergeFontStyles(own, *page.findList(own->GetId()), added); });
        }
    }
    // This pass serves paragraph styles that were known before, including those for which the page
    // has only font styles. For those just added it finds the font styles present and adds
    // nothing.
    const TFontStyles& lists = page.fontStyles;
    for (int position = lists.GetFirstPosition(); position != Brv::NotFound; position = lists.GetNextPosition(position)) {
        const CParagraphStyleId& id = lists.GetKey(position);
        const CParagraphStyle* const own = paragraphStyles.Find(id);
        if (own != nullptr) {
            mergeFontStyles(own, lists.GetValue(position), page.paragraphStyles.Find(id));
        }
    }
}

bool CStyleRegister::hasFontStyle(const CFontStyleId& id, const CParagraphStyle* paragraphStyle) const
{
    // The identifier alone isn't enough, as the same one can be filed under another paragraph
    // style.
    int position = fontStylesById.GetFirstPosition(id);
    while (position != Brv::NotFound && fontStylesById.GetValue(position)->ParagraphStyle() != paragraphStyle) {
        position = fontStylesById.GetNextPosition(id, position);
    }
    return position != Brv::NotFound;
}

// Two pages can bring the same paragraph style, each with a base font of its own. The later one's
// font styles then inherit from the first one's base font, and override what that would change.
void CStyleRegister::mergeFontStyles(const CParagraphStyle* own, const CFontStyleList& added,
    const CParagraphStyle* addedParagraphStyle)
{
    const IFontStyle* const baseFont = own->BaseFont();
    // False while the paragraph style is still being added, and when the page has only font styles
    // for it: the overridden fields then hold as they are.
    const bool hasOtherBaseFont = baseFont != nullptr && addedParagraphStyle != nullptr
        && addedParagraphStyle->BaseFont()->GetId() != baseFont->GetId();
    for (int i = 0; i < added.Size(); i++) {
        const CFontStyle* const style = added[i];
        if (hasFontStyle(style->GetId(), own)) {
            continue;
        }
        const CPtr<CFontStyle> copy(new CFontStyle(source, own, style));
        if (hasOtherBaseFont) {
            const IFontFormatting* const formatting = style->Formatting();
            // A style that overrides bit 1 and differs from our base font in bits 1 and 4 gets 1 |
            // 5 = 5 and keeps its look. The page's base font comes in this way too, as an ordinary
            // font style.
            copy->SetFormattingWithoutNotify(formatting,
                style->GetOverriddenFields() | formatting->GetDifferences(baseFont->Formatting(), FMM_ALL));
        }
        addFontStyle(own->GetId(), copy);
    }
}

void CStyleRegister::Store(Brv::CArchive& archive, const CParagraphStyle* style) const
{
    const CFontStyleList* const list = findList(style->GetId());
    // Loading takes the first font style of the record for the base font, so the order is checked
    // before anything is written.
    Brv::Require(list != nullptr && !list->IsEmpty() && (*list)[0] == style->BaseFont(), unitName);
    archive << *style;
    StoreFontStyles(archive, *list);
}

void CStyleRegister::StoreFontStyles(Brv::CArchive& archive, const CFontStyleList& styles)
{
    archive << styles.Size();
    for (int i = 0; i < styles.Size(); i++) {
        styles[i]->Serialize(archive);
    }
}

void CStyleRegister::Load(Brv::CArchive& archive)
{
    const CPtr<CParagraphStyle> style(new CParagraphStyle(source));
    style->Serialize(archive);
    // The identifier is known only now. Old font styles left in the list would stand ahead of the
    // loaded ones, and the first would be taken for the base font.
    Delete(style->GetId());
    addParagraphStyle(style, [&] { loadFontStyles(archive, style->GetId(), style); });
}

void CStyleRegister::LoadFontStyles(Brv::CArchive& archive, const CParagraphStyleId& paragraphStyleId)
{
    // Takes out an owned paragraph style under the identifier too, not just its font styles.
    Delete(paragraphStyleId);
    loadFontStyles(archive, paragraphStyleId, nullptr);
}

void CStyleRegister::loadFontStyles(Brv::CArchive& archive, const CParagraphStyleId& paragraphStyleId,
    const IParagraphStyle* paragraphStyle)
{
    const int count = archive.ReadCount(sizeof(CPtr<CFontStyle>));
    Brv::Require(count >= 1, unitName);
    // Until each has its own; a fresh one costs as much as the rest of a style.
    CFontStyleId placeholder;
    placeholder.CreateAsGuid();
    // True for Load, where addParagraphStyle has entered the style already, and false for
    // LoadFontStyles, which has just deleted it.
    const bool hasBaseFont = paragraphStyles.Find(paragraphStyleId) != nullptr;
    CFontStyleId firstId;
    for (int i = 0; i < count; i++) {
        const CPtr<CFontStyle> style(new CFontStyle(source, paragraphStyle, placeholder));
        style->Serialize(archive);
        // From X, X without overrides, Y the list becomes X, Y. A second X with overrides is kept.
        if (i == 0) {
            firstId = style->GetId();
        } else if (hasBaseFont && style->GetId() == firstId && style->GetOverriddenFields() == 0) {
            // Older documents have copies of base fonts. They look the same, and would be found by
            // the identifier in place of the base font.
            continue;
        }
        addFontStyle(paragraphStyleId, style);
    }
}

void CStyleRegister::Check() const
{
    const auto require = [](bool condition, int line = __builtin_LINE()) { Brv::Require(condition, unitName, line); };
    paragraphStyles.Check();
    roles.Check(paragraphStyles);
    for (const CPtr<CParagraphStyle>& style : paragraphStyles) {
        const CFontStyleList* const list = findList(style->GetId());
        require(style->IsOf(*source) && list != nullptr);
        require(!list->IsEmpty() && (*list)[0] == style->BaseFont());
    }
    fontStyles.Check();
    fontStylesById.Check();
    int fontStyleCount = 0;
    const TFontStyles& lists = fontStyles;
    for (int position = lists.GetFirstPosition(); position != Brv::NotFound; position = lists.GetNextPosition(position)) {
        const CFontStyleList& list = lists.GetValue(position);
        require(!list.IsEmpty());
        list.Check();
        for (int i = 0; i < list.Size(); i++) {
            require(list[i]->IsOf(*source) && FindFontStyle(list[i]->GetId()) != nullptr);
        }
        fontStyleCount += list.Size();
    }
    // Repeated identifiers count each time: lists of 3 and 2 font styles need 5 entries here.
    require(fontStylesById.Size() == fontStyleCount);
}
