/*
 * Makes one page for each identifier the supplier gives, with its page record and the flags that
 * tell how it differs from the stored records. The flags need the records as they were, so the
 * constructor replaces these only after the last page is made, and not at all for a constant
 * document.
 */
#include "Text/Document/Opened/Pages.h"

#include "Text/Document/Archived/DocumentGlobalData.h"
#include "Text/Document/IDocumentSupplier.h"
#include "Text/Structure/PageRecords/PageInfo.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/Pages";

namespace {

// The identifier of the page beside the one at the index; NoPageId at the ends and for no index.
unsigned neighbourId(const CArray<unsigned>& pageIds, int index)
{
    return index >= 0 && index < pageIds.Size() ? pageIds[index] : NoPageId;
}

unsigned neighbourId(const CPageInfoArray& records, int index)
{
    return index >= 0 && index < records.Count() ? records.Item(index)->GetId() : NoPageId;
}

// With records 1, 2, 3 and pages 1, 3, 4, page 1 gets PF_NEXT_CHANGED, page 3 gets both neighbour
// flags, and page 4 only PF_NEW, as it has no old neighbours to compare.
unsigned compareWithRecords(const CPageInfoArray& records, const CArray<unsigned>& pageIds, int index)
{
    const int oldIndex = records.GetIndexByPageId(pageIds[index]);
    if (oldIndex == -1) {
        return PF_NEW;
    }
    unsigned flags = 0;
    if (neighbourId(records, oldIndex - 1) != neighbourId(pageIds, index - 1)) {
        flags |= PF_PREV_CHANGED;
    }
    if (neighbourId(records, oldIndex + 1) != neighbourId(pageIds, index + 1)) {
        flags |= PF_NEXT_CHANGED;
    }
    return flags;
}

// What is done to the pages of a constant document must not reach its records.
CPtr<IPageInfo> recordOf(const CPageInfoArray& records, unsigned pageId, bool isConstant)
{
    IPageInfo* const stored = records.ItemByPageId(pageId);
    if (stored == nullptr) {
        return new CPageInfo(pageId);
    }
    if (!isConstant) {
        return stored;
    }
    const CPtr<IPageInfo> copy(new CPageInfo);
    CopyObject(stored, copy);
    return copy;
}

} // namespace

CPages::CPages(const CDocumentGlobalData& document, IDocumentSupplier* supplier)
{
    CPageInfoArray& records = *document.PageInfos();
    const bool isConstant = supplier->IsConstant();
    CArray<unsigned> pageIds;
    supplier->GetPageIds(pageIds);
    for (int i = 0; i < pageIds.Size(); i++) {
        const unsigned pageId = pageIds[i];
        // Identifiers must be unique, or pagesById would lose a page. The lookup sees only the
        // pages added so far.
        Require(pageId != NoPageId && PageById(pageId) == nullptr, unitName);
        pages.Add(new CPage(anchor.Link(), i, recordOf(records, pageId, isConstant), supplier->GetPageData(pageId),
            compareWithRecords(records, pageIds, i)));
        pagesById.Set(pageId, pages.Last());
    }
    if (!isConstant) {
        // The pages hold their records by counted pointers, so these survive the clearing and
        // return in the new page order. Records of pages that are gone drop out.
        records.DeleteAll();
        for (const CPtr<CPage>& page : pages) {
            records.Add(page->GetPageInfo());
        }
    }
}

CPage* CPages::PageById(unsigned pageId) const
{
    // Stays null when the identifier is unknown.
    CPage* found = nullptr;
    pagesById.Lookup(pageId, found);
    return found;
}
