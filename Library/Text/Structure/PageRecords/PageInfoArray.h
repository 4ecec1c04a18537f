// The records of a document's pages, in the order of the pages.
//
//   records   R0  R1  R2 ...
//   index     page identifier -> place in records      of the latest record, should there be several
#pragma once

#include "BrevoObjects/Map.h"
#include "Text/Structure/PageRecords/IPageInfo.h"

class CPageInfoArray : public virtual Brv::IObject {
public:
    int Count() const { return records.Size(); }
    IPageInfo* Item(int index) const { return records[index]; }
    // The record must know its page.
    void Add(IPageInfo* record);
    // -1, or null, when there is none.
    int GetIndexByPageId(unsigned pageId) const;
    IPageInfo* ItemByPageId(unsigned pageId) const;
    void DeleteAll();

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<IPageInfo> records;
    Brv::CMap<unsigned, int> index;
};
