/*
 * Keeps, for paragraph styles and for font styles alike, a map from a style identifier to the set
 * of pages that use it. Pages write to it one at a time, and each write replaces all that was
 * known of the page. Asking for the pages of a style is one lookup, while asking for the styles of
 * a page goes through the whole map. The outer class only passes each call on to one or both of
 * the maps.
 */
#include "Text/Formatting/StylesPlacementInfo.h"

namespace {

constexpr const wchar_t* unitName = L"Text/StylesPlacementInfo";

} // namespace

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::SetPageStyles(unsigned pageId, const Brv::CHashTable<TStyleId>& styles)
{
    // The page leaves its old styles first, so that the new ones replace them: a page with A and B
    // that now comes with B and C is taken out of A.
    removePage(pageId);
    for (int position = styles.GetFirstPosition(); position != Brv::NotFound; position = styles.GetNextPosition(position)) {
        entries.GetOrCreateValue(styles.GetValue(position)).Add(pageId);
    }
    // Only after the adding, so that a style used by this page alone keeps its entry instead of
    // losing it and getting a new one.
    removeEmptyEntries();
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::GetPageStyles(unsigned pageId, Brv::CHashTable<TStyleId>& styles) const
{
    styles.DeleteAll();
    for (int i = entries.GetFirstPosition(); i != Brv::NotFound; i = entries.GetNextPosition(i)) {
        if (entries.GetValue(i).Has(pageId)) {
            styles.Set(entries.GetKey(i));
        }
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::GetPages(const TStyleId& style, Brv::CArray<unsigned>& pages) const
{
    // Cleared before the lookup, so a style without an entry gives an empty array, not the
    // caller's old contents.
    pages.DeleteAll();
    const int position = entries.GetFirstPosition(style);
    if (position != Brv::NotFound) {
        entries.GetValue(position).CopyTo(pages);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::KeepPages(const TPages& pages)
{
    for (int i = entries.GetFirstPosition(); i != Brv::NotFound; i = entries.GetNextPosition(i)) {
        // An entry can lose its last page here. It stays in the map until the next SetPageStyles
        // sweeps it out.
        entries.GetValue(i).Intersect(pages);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::removePage(unsigned pageId)
{
    for (int i = entries.GetFirstPosition(); i != Brv::NotFound; i = entries.GetNextPosition(i)) {
        entries.GetValue(i).Delete(pageId);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::removeEmptyEntries()
{
    for (int i = entries.GetFirstPosition(); i != Brv::NotFound; i = entries.GetNextPosition(i)) {
        if (entries.GetValue(i).IsEmpty()) {
            // The walk goes on from the position just deleted, so it relies on the map keeping the
            // positions of the other entries.
            entries.DeleteAt(i);
        }
    }
}

void CStylesPlacementInfo::AdjustPlacementInfo(const Brv::CArray<unsigned>& pageIds)
{
    const CSmallSet<unsigned> pages(pageIds);
    paragraphStylePlacement.KeepPages(pages);
    fontStylePlacement.KeepPages(pages);
}

void CStylesPlacementInfo::GetParagraphStylePlacement(const IParagraphStyle* style, Brv::CArray<unsigned>& pages) const
{
    Brv::Require(style != nullptr, unitName);
    paragraphStylePlacement.GetPages(style->GetId(), pages);
}

void CStylesPlacementInfo::GetFontStylePlacement(const IFontStyle* style, Brv::CArray<unsigned>& pages) const
{
    Brv::Require(style != nullptr, unitName);
    fontStylePlacement.GetPages(style->GetId(), pages);
}

void CStylesPlacementInfo::Serialize(Brv::CArchive& archive)
{
    // Loading and saving run through the same lines, so their order is the stored format.
    archive.SerializeVersion(0);
    paragraphStylePlacement.Serialize(archive);
    fontStylePlacement.Serialize(archive);
}

void CStylesPlacementInfo::SetPageStyles(unsigned pageId, const Brv::CHashTable<CParagraphStyleId>& paragraphStyles,
    const Brv::CHashTable<CFontStyleId>& fontStyles)
{
    paragraphStylePlacement.SetPageStyles(pageId, paragraphStyles);
    fontStylePlacement.SetPageStyles(pageId, fontStyles);
}

void CStylesPlacementInfo::GetPageStyles(unsigned pageId, Brv::CHashTable<CParagraphStyleId>& paragraphStyles,
    Brv::CHashTable<CFontStyleId>& fontStyles) const
{
    paragraphStylePlacement.GetPageStyles(pageId, paragraphStyles);
    fontStylePlacement.GetPageStyles(pageId, fontStyles);
}

void CStylesPlacementInfo::Clean()
{
    paragraphStylePlacement.Clean();
    fontStylePlacement.Clean();
}
