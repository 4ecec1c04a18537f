/*
 * Keeps the page records in a list and beside it a map from page identifier to place, so that a
 * lookup by identifier doesn't scan the list; adding, clearing and loading change the two
 * together.
 */
#include "Text/Structure/PageRecords/PageInfoArray.h"

#include "BrevoObjects/ObjectArray.h"
#include "Text/Structure/PageRecords/PageInfo.h"

void CPageInfoArray::Add(IPageInfo* record)
{
    Brv::Require(record != nullptr && record->GetId() != NoPageId, L"Text/PageInfoArray");
    records.Add(record);
    index.Set(record->GetId(), records.Size() - 1);
}

int CPageInfoArray::GetIndexByPageId(unsigned pageId) const
{
    int found = -1;
    index.Lookup(pageId, found);
    return found;
}

IPageInfo* CPageInfoArray::ItemByPageId(unsigned pageId) const
{
    const int found = GetIndexByPageId(pageId);
    return found != -1 ? records[found].Ptr() : nullptr;
}

void CPageInfoArray::DeleteAll()
{
    records.DeleteAll();
    index.DeleteAll();
}

void CPageInfoArray::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        index.DeleteAll();
    }
    SerializeObjects(archive, records, [] { return new CPageInfo; });
    if (archive.IsLoading()) {
        for (int i = 0; i < records.Size(); i++) {
            // The map isn't archived but rebuilt. Identifiers 7, 9, 7 give 7 -> 2 and 9 -> 1, as
            // with Add.
            index.Set(records[i]->GetId(), i);
        }
    }
}
