// Which styles the page uses: the document keeps the pages of each style, and can lack some that a page names.
#include "Text/Content/TextStorage.h"

#include "Text/Content/Pictures/TextBarcode.h"
#include "Text/Formatting/StylesPlacementInfo.h"
#include "Text/Model/CharParams.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextStorageStyles";

// Gives the class behind the interface. A null storage, or placement info of another class, fails
// here, so callers get a reference they need not check.
CStylesPlacementInfo& placementInfo(IGlobalStyleStorage* globalStorage)
{
    Brv::Require(globalStorage != nullptr, unitName);
    auto* const info = dynamic_cast<CStylesPlacementInfo*>(globalStorage->StylesPlacementInfo());
    Brv::Require(info != nullptr, unitName);
    return *info;
}

// Looks for a value of the first table that the second lacks. When there is none, equal sizes make
// the tables equal, since a table holds a value once. For {1, 2} and {1, 2, 3} the walk reaches
// the end, but the sizes 2 and 3 differ.
template<class TId>
bool areEqual(const Brv::CHashTable<TId>& a, const Brv::CHashTable<TId>& b)
{
    int position = a.GetFirstPosition();
    while (position != Brv::NotFound && b.GetPosition(a.GetValue(position)) != Brv::NotFound) {
        position = a.GetNextPosition(position);
    }
    return position == Brv::NotFound && a.Size() == b.Size();
}

// For the paragraph style of each paragraph, null where it has none, and the font styles there.
template<class TAction>
void forEachNamedStyle(const CAbstractText& text, TAction action)
{
    // The preceding paragraph, passed on or not. Only neighbours are compared, so a style that
    // comes back after another is passed again, and the action must bear repeats.
    const CAbstractTextParagraph* last = nullptr;
    for (int i = 0; i < text.Count(); i++) {
        const CAbstractTextParagraph& paragraph = *text.Paragraph(i);
        const CParagraphStyleId& id = paragraph.ParagraphStyleId();
        // Compared by address below: equal tables in two places merely cause one more call.
        const CIndexTable<CFontStyleId>& fontStyles = paragraph.CharParams().FontStyleIds();
        // Most paragraphs are like their neighbours, and share what names the styles.
        const bool isLikeLast = last != nullptr && id == last->ParagraphStyleId()
            && &fontStyles == &last->CharParams().FontStyleIds();
        last = &paragraph;
        if (!isLikeLast) {
            action(id, fontStyles);
        }
    }
}

} // namespace

// Leaves the styles it found in the storage, where SaveLocalStylesChangesToGlobalStorage takes
// them from.
bool CTextStorage::FindLocalStylesChanges()
{
    findStylesPlacement();
    return isStylesPlacementChanged() || !content.StyleStorage->IsEmpty();
}

// Does not search the texts itself, so FindLocalStylesChanges has to come first. Saving frees what
// was found, and another save needs another search.
void CTextStorage::SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage* globalStorage)
{
    content.StyleStorage->SaveLocalStylesChangesToGlobalStorage(globalStorage);
    saveStylesPlacement(globalStorage);
}

void CTextStorage::BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage)
{
    Brv::Require(globalStorage != nullptr, unitName);
    content.StyleStorage->BeginDirectTranslationToGlobalStorage(globalStorage);
}

void CTextStorage::EndDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage)
{
    Brv::Require(globalStorage != nullptr, unitName);
    content.StyleStorage->EndDirectTranslationToGlobalStorage();
    // Searched only when the translation has ended, so that the identifiers noted are those the
    // texts have after it.
    findStylesPlacement();
    saveStylesPlacement(globalStorage);
}

void CTextStorage::CleanAllStyles()
{
    forEachStyledText([](CAbstractText& text) { text.CleanAllStyles(); });
    content.StyleStorage->Clean();
    content.HasStyles = false;
}

// Goes through the text elements and the texts of barcodes. Running titles are not among them;
// forEachNamedStyle adds those.
template<class TAction>
void CTextStorage::forEachStyledText(TAction action) const
{
    forEachElement([&](CPageElement& element) {
        if (element.GetPageElementType() == PET_TEXT) {
            action(static_cast<CText&>(element));
        } else if (element.GetPageElementType() == PET_BARCODE) {
            action(static_cast<CTextBarcode&>(element).Text());
        }
    });
}

// LocalStyleStorage.h tells why.
void CTextStorage::standInForUnknownStyles() const
{
    CLocalStyleStorage& styles = *content.StyleStorage;
    // Without a global storage there is nothing that a named style could be missing from.
    if (styles.GetGlobalStyleStorage() == nullptr) {
        return;
    }
    forEachNamedStyle([&](const CParagraphStyleId& id, const CIndexTable<CFontStyleId>& fontStyles) {
        // Font styles are stood in for under their paragraph style, so a paragraph without one is
        // passed over whole.
        if (id.IsNull()) {
            return;
        }
        styles.StandInFor(id);
        for (int i = 0; i < fontStyles.Size(); i++) {
            styles.StandInFor(fontStyles[i], id);
        }
    });
}

void CTextStorage::keepStandIns() const
{
    CLocalStyleStorage& styles = *content.StyleStorage;
    // Spares the walk through all paragraphs when nothing stands in.
    if (!styles.HasStandIns()) {
        return;
    }
    forEachNamedStyle([&](const CParagraphStyleId& id, const CIndexTable<CFontStyleId>& fontStyles) {
        for (int i = 0; i < fontStyles.Size(); i++) {
            styles.KeepStandIn(fontStyles[i], id);
        }
    });
}

template<class TAction>
void CTextStorage::forEachNamedStyle(TAction action) const
{
    // The leading colons choose the function above, which takes a single text; without them the
    // name would mean this member.
    forEachStyledText([&](const CAbstractText& text) { ::forEachNamedStyle(text, action); });
    // Either title can be null, which the loop condition tests before each use.
    for (CRunningTitleText* const title : { content.Header.Ptr(), content.Footer.Ptr() }) {
        for (int i = 0; title != nullptr && i < title->Count(); i++) {
            ::forEachNamedStyle(*title->Item(i)->Text(), action);
        }
    }
}

void CTextStorage::findStylesPlacement()
{
    // Frees the earlier result first, so that styles no longer used don't linger. A page without
    // styles ends with both sets empty.
    freeFoundStylesPlacement();
    if (HasStyles()) {
        forEachStyledText([this](const CAbstractText& text) { findStylesPlacementInText(text); });
    }
}

void CTextStorage::findStylesPlacementInText(const CAbstractText& text)
{
    CCharParams params;
    for (int i = 0; i < text.Count(); i++) {
        const CAbstractTextParagraph* const paragraph = text.Paragraph(i);
        const IParagraphStyle* const style = paragraph->GetParagraphStyle();
        if (style == nullptr) {
            continue;
        }
        foundParagraphStyles.Set(style->GetId());
        const int end = paragraph->End();
        // Goes from one run of characters with the same font style to the next, so a paragraph in
        // one font style takes a single step. An empty paragraph still gives its paragraph style.
        for (int position = 0; position < end; position = paragraph->NextGroup(position, CPF_FontStyle, 0)) {
            paragraph->GetCharParams(position, &params);
            // Characters that came without one keep none when their paragraph gets a style.
            if (const IFontStyle* const fontStyle = params.GetFontStyle()) {
                foundFontStyles.Set(fontStyle->GetId());
            }
        }
    }
}

bool CTextStorage::isStylesPlacementChanged() const
{
    Brv::CHashTable<CParagraphStyleId> paragraphStyles;
    Brv::CHashTable<CFontStyleId> fontStyles;
    // The placement is only read here, but placementInfo takes a storage that is not const. It
    // also requires one, so the page must have a global storage by now.
    auto* const document = const_cast<IGlobalStyleStorage*>(content.StyleStorage->GetGlobalStyleStorage());
    placementInfo(document).GetPageStyles(pageId, paragraphStyles, fontStyles);
    return !areEqual(paragraphStyles, foundParagraphStyles) || !areEqual(fontStyles, foundFontStyles);
}

void CTextStorage::saveStylesPlacement(IGlobalStyleStorage* globalStorage)
{
    placementInfo(globalStorage).SetPageStyles(pageId, foundParagraphStyles, foundFontStyles);
    // The sets serve one save; their buffers are given back at once.
    freeFoundStylesPlacement();
}

void CTextStorage::freeFoundStylesPlacement()
{
    foundParagraphStyles.FreeBuffer();
    foundFontStyles.FreeBuffer();
}
