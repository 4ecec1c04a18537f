// What clients keep of pages in archives of their own.
#pragma once

#include "Text/Content/ILayoutData.h"
#include "Text/Content/TextStorage.h"

class CLayoutData : public ILayoutData {
public:
    ITextStorage* GetTextStorage() override { return storage; }

    // Version, then the storage in place.
    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<CTextStorage> storage{ new CTextStorage };
};

// The identifiers of what a storage has for one block. Class name "Text.BlockData".
class CBlockData : public virtual Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override;

private:
    DocumentProcessing::CBlockId blockId;
    CRecognizedTextId recognizedTextId;
    Brv::CArray<CPageElementId> elementIds;
};
