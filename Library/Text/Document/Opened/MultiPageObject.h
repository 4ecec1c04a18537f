// The consecutive pages on which a part of a document stream stands: first to last, or none.
#pragma once

#include "Text/Document/Opened/Pages.h"

class CMultiPageObject {
public:
    // On no page.
    explicit CMultiPageObject(const CPages* pages) : pages(pages) {}

    int GetPageCount() const { return last - first + 1; }
    bool IsEmpty() const { return GetPageCount() == 0; }
    CPage* GetPage(int index) const;
    bool HasPage(int pageIndex) const { return first <= pageIndex && pageIndex <= last; }
    // Their places in the document; meaningless for an empty one.
    int FirstPage() const { return first; }
    int LastPage() const { return last; }

    void MakeEmpty();
    // The last one must not stand before the first.
    void SetPages(unsigned firstId, unsigned lastId);

protected:
    // Counted: a client can keep an object of a stream longer than the document.
    const Brv::CPtr<const CPages> pages;

private:
    int first = 0;
    int last = -1;
};
