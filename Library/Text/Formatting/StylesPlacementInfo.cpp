#include "Text/Formatting/StylesPlacementInfo.h"

namespace {

constexpr const wchar_t* unitName = L"Text/StylesPlacementInfo";

} // namespace

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::SetPageStyles(unsigned pageId, const Brv::CHashTable<TStyleId>& styles)
{
    removePage(pageId);
    for (int position = styles.GetFirstPosition(); position != Brv::NotFound; position = styles.GetNextPosition(position)) {
        pagesByStyle.GetOrCreateValue(styles.GetValue(position)).Add(pageId);
    }
    removeEmptyEntries();
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::GetPageStyles(unsigned pageId, Brv::CHashTable<TStyleId>& styles) const
{
    styles.DeleteAll();
    for (int position = pagesByStyle.GetFirstPosition(); position != Brv::NotFound; position = pagesByStyle.GetNextPosition(position)) {
        if (pagesByStyle.GetValue(position).Has(pageId)) {
            styles.Set(pagesByStyle.GetKey(position));
        }
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::GetPages(const TStyleId& style, Brv::CArray<unsigned>& pages) const
{
    pages.DeleteAll();
    const int position = pagesByStyle.GetFirstPosition(style);
    if (position != Brv::NotFound) {
        pagesByStyle.GetValue(position).CopyTo(pages);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::KeepPages(const TPages& pages)
{
    for (int position = pagesByStyle.GetFirstPosition(); position != Brv::NotFound; position = pagesByStyle.GetNextPosition(position)) {
        pagesByStyle.GetValue(position).Intersect(pages);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::removePage(unsigned pageId)
{
    for (int position = pagesByStyle.GetFirstPosition(); position != Brv::NotFound; position = pagesByStyle.GetNextPosition(position)) {
        pagesByStyle.GetValue(position).Delete(pageId);
    }
}

template<class TStyleId>
void CSpecificStylesPlacement<TStyleId>::removeEmptyEntries()
{
    for (int position = pagesByStyle.GetFirstPosition(); position != Brv::NotFound; position = pagesByStyle.GetNextPosition(position)) {
        if (pagesByStyle.GetValue(position).IsEmpty()) {
            pagesByStyle.DeleteAt(position);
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
    Brv::Require(style != nullptr, unitName, __LINE__);
    paragraphStylePlacement.GetPages(style->GetId(), pages);
}

void CStylesPlacementInfo::GetFontStylePlacement(const IFontStyle* style, Brv::CArray<unsigned>& pages) const
{
    Brv::Require(style != nullptr, unitName, __LINE__);
    fontStylePlacement.GetPages(style->GetId(), pages);
}

void CStylesPlacementInfo::Serialize(Brv::CArchive& archive)
{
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
