/*
 * Turns a run of pages given by identifiers into places in the page list; "no page" is kept as 0
 * to -1, so that the count, last - first + 1, comes out as 0.
 */
#include "Text/Document/Opened/MultiPageObject.h"

constexpr const wchar_t* unitName = L"Text/MultiPageObject";

CPage* CMultiPageObject::GetPage(int index) const
{
    Brv::Require(index >= 0 && index < GetPageCount(), unitName);
    return pages->Page(first + index);
}

void CMultiPageObject::MakeEmpty()
{
    first = 0;
    last = -1;
}

void CMultiPageObject::SetPages(unsigned firstId, unsigned lastId)
{
    const CPage* const firstPage = pages->PageById(firstId);
    const CPage* const lastPage = pages->PageById(lastId);
    Brv::Require(firstPage != nullptr && lastPage != nullptr && firstPage->GetIndex() <= lastPage->GetIndex(), unitName);
    first = firstPage->GetIndex();
    last = lastPage->GetIndex();
}
