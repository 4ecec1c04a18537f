/*
 * Hands out a text's array of auxiliary data: the page's own, found through a storage pointer that
 * is cached at the first request, or ownData while no page is set.
 */
#include "Text/Content/Recognition/AuxRecognizedCharParamsLoader.h"

namespace {

constexpr const wchar_t* unitName = L"Text/AuxRecognizedCharParamsLoader";

} // namespace

CAuxRecognizedCharParamsLoader::CAuxRecognizedCharParamsLoader(int characterCount) :
    characterCount(characterCount)
{
}

CAuxRecognizedCharParamsLoader::CAuxRecognizedCharParamsLoader(
    int characterCount, const IPageData* pageData, const CRecognizedTextId& textId) :
    characterCount(characterCount),
    pageData(pageData),
    textId(textId)
{
    Brv::Require(pageData != nullptr && pageData->IsLoaded(), unitName);
}

void CAuxRecognizedCharParamsLoader::Init(const IPageData* newPageData, const CRecognizedTextId& newTextId)
{
    pageData = newPageData;
    textId = newTextId;
}

CAuxRecognizedCharParamsArray& CAuxRecognizedCharParamsLoader::GetAuxData()
{
    if (HasPageData() && storage == nullptr) {
        // Init takes a page without testing it, so an unloaded one is refused here, at the first
        // fetch.
        Brv::Require(pageData->IsLoaded(), unitName);
        storage = Brv::CheckedCast<CTextVariantsStorage>(const_cast<IPageData*>(pageData)->GetTextVariantsStorage().Ptr());
    }
    CAuxRecognizedCharParamsArray& data = HasPageData() ? *storage->GetOrCreateAuxArray(textId) : ownData;
    // SetSize only records a number; the array itself follows here, at the next request.
    data.SetSize(characterCount);
    return data;
}
