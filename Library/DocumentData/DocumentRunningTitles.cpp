#include "DocumentData/DocumentRunningTitles.h"

#include "Interfaces/RecordHelpers.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"DocumentData/DocumentRunningTitlesImpl";

constexpr int noPageNumber = -1;

} // namespace

int CDocumentRunningTitleTemplateImpl::GetPageNumberById(unsigned id) const
{
    int pageNumber = noPageNumber;
    pageNumbers.Lookup(id, pageNumber);
    return pageNumber;
}

void CDocumentRunningTitleTemplateImpl::AddPageNumber(unsigned id, int pageNumber)
{
    Brv::Require(pageNumber != noPageNumber && pageNumbers.GetFirstPosition(id) == Brv::NotFound, unitName);
    pageNumbers.Set(id, pageNumber);
}

void CDocumentRunningTitleTemplateImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    int unused = 0;
    archive.SerializeSmallValue(unused);
    archive.SerializeSmallValue(location);
    if (version == 0) {
        SkipValue<Brv::CUnicodeString>(archive);
        SkipValue<Brv::CArray<int>>(archive);
    }
    if (archive.IsLoading()) {
        runningTitleIds.DeleteAll();
        pageNumberFormat = {};
        pageNumbers.DeleteAll();
    }
    if (version >= 2) {
        archive.Serialize(runningTitleIds);
    }
    if (version >= 3) {
        archive.SerializeSmallValue(pageNumberFormat);
        archive.Serialize(pageNumbers);
    }
}

void CDocumentRunningTitleTemplatesImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeObjectArray(items, archive);
}

} // namespace OldText
