// How a recognized text reaches the rarely needed data of its characters: in the page's text variants
// storage, fetched on first need. What came from older archives, which kept it with the text, has no
// page yet, and is the loader's own until it has one.
#pragma once

#include "Text/Content/IPageData.h"
#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"
#include "Text/Content/Recognition/TextVariantsStorage.h"

class CAuxRecognizedCharParamsLoader : public Brv::IObject {
public:
    // With an array of its own.
    explicit CAuxRecognizedCharParamsLoader(int characterCount);
    // The page data must be loaded, and outlive the loader's use of it.
    CAuxRecognizedCharParamsLoader(int characterCount, const IPageData* pageData, const CRecognizedTextId& textId);

    bool HasPageData() const { return pageData != nullptr; }
    // For another page; what was fetched stays.
    void Init(const IPageData* newPageData, const CRecognizedTextId& newTextId);

    // The text's number of characters, to be told at each change.
    int Size() const { return characterCount; }
    void SetSize(int count) { characterCount = count; }

    // As long as the text. Good until the storage is emptied or loaded: ask each time.
    CAuxRecognizedCharParamsArray& GetAuxData();
    // Null when it was never fetched: then it grows to the text's length when it is.
    CAuxRecognizedCharParamsArray* FindAuxData() { return HasPageData() && storage == nullptr ? nullptr : &GetAuxData(); }

private:
    int characterCount;
    const IPageData* pageData = nullptr;
    CRecognizedTextId textId;
    Brv::CPtr<CTextVariantsStorage> storage;
    CAuxRecognizedCharParamsArray ownData;
};
