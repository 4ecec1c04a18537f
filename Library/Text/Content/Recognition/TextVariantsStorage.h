// recognized text identifier -> the data of its characters
#pragma once

#include "BrevoObjects/Map.h"
#include "BrevoObjects/PointerArray.h"
#include "Text/Content/PageElementIdentifiers.h"
#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"
#include "Text/Content/Recognition/ITextVariantsStorage.h"

class CTextVariantsStorage : public ITextVariantsStorage {
public:
    // Null when there is none. The pointers are good until the storage is emptied or loaded.
    CAuxRecognizedCharParamsArray* GetAuxArray(const CRecognizedTextId& id) const;
    CAuxRecognizedCharParamsArray* GetOrCreateAuxArray(const CRecognizedTextId& id);
    void Clean();

    void Serialize(Brv::CArchive& archive) override;
    void Check() const;

private:
    // Arrays stay where they are until all go.
    Brv::CPointerArray<CAuxRecognizedCharParamsArray> arrays;
    Brv::CMap<CRecognizedTextId, int> index;

    CAuxRecognizedCharParamsArray* addArray();
};
