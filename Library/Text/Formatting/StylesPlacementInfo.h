// On which pages of the document each paragraph style and each font style is used.
//
//   style identifier -> page identifiers, ascending
//
// Pages record their use one by one; deleted styles stay until a page is recorded again. An
// entry without pages counts as none.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "BrevoObjects/Map.h"
#include "Text/Formatting/IStyleStorage.h"
#include "Text/Formatting/SmallSet.h"

// The record of one kind of styles.
template<class TStyleId>
class CSpecificStylesPlacement {
public:
    using TPages = CSmallSet<unsigned>;

    void SetPageStyles(unsigned pageId, const Brv::CHashTable<TStyleId>& styles);
    void GetPageStyles(unsigned pageId, Brv::CHashTable<TStyleId>& styles) const;
    void GetPages(const TStyleId& style, Brv::CArray<unsigned>& pages) const;
    void KeepPages(const TPages& pages);
    void Clean() { entries.DeleteAll(); }
    void Serialize(Brv::CArchive& archive) { entries.Serialize(archive); }

private:
    Brv::CMap<TStyleId, TPages> entries;

    void removePage(unsigned pageId);
    void removeEmptyEntries();
};

class CStylesPlacementInfo : public IStylesPlacementInfo {
public:
    void AdjustPlacementInfo(const Brv::CArray<unsigned>& pageIds) override;
    void GetParagraphStylePlacement(const IParagraphStyle* style, Brv::CArray<unsigned>& pages) const override;
    void GetFontStylePlacement(const IFontStyle* style, Brv::CArray<unsigned>& pages) const override;
    virtual ~CStylesPlacementInfo() = default;
    virtual void Serialize(Brv::CArchive& archive);

    // From now on the page uses exactly these styles.
    void SetPageStyles(unsigned pageId, const Brv::CHashTable<CParagraphStyleId>& paragraphStyles,
        const Brv::CHashTable<CFontStyleId>& fontStyles);
    void GetPageStyles(unsigned pageId, Brv::CHashTable<CParagraphStyleId>& paragraphStyles,
        Brv::CHashTable<CFontStyleId>& fontStyles) const;
    void Clean();

private:
    CSpecificStylesPlacement<CParagraphStyleId> paragraphStylePlacement;
    CSpecificStylesPlacement<CFontStyleId> fontStylePlacement;
};
