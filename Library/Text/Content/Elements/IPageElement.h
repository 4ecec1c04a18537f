// What a page holds for a block of its layout: one or more texts, a table, a picture or a barcode.
//
// Elements name each other by identifier. Where an element that is not loaded is referred to, a stub
// stands for it: it knows the identifier and the kind, and nothing else.
#pragma once

#include "Interfaces/DocumentProcessing/BlockId.h"
#include "Interfaces/Image/Region.h"
#include "Text/Content/Elements/IStreamElementParams.h"
#include "Text/Content/PageElementIdentifiers.h"

enum TPageElementType : int {
    PET_TEXT = 0,
    PET_TABLE = 1,
    PET_PICTURE = 2,
    PET_BARCODE = 3
};

// The identifier of no page.
inline constexpr unsigned NoPageId = 0xFFFFFFFF;

class IPageElement : public virtual Brv::IObject {
public:
    virtual TPageElementType GetPageElementType() const = 0;
    virtual CPageElementId GetPageElementId() const = 0;
    // NoPageId for an element without page.
    virtual unsigned GetPageId() const = 0;
    // Where the element stands on the page image. Both regions are the element's own and writable
    // in place; null for a stub.
    virtual Image::IRegion* GetRegion() = 0;
    virtual Image::IRegion* GetExactRegion() = 0;
    virtual DocumentProcessing::CBlockId GetBlockId() const = 0;
    virtual bool IsStub() const = 0;
    virtual void SetColumnNum(int column) = 0;
    // -1 when none is set.
    virtual int GetColumnNum() const = 0;
    // Null for texts and stubs.
    virtual IStreamElementParams* StreamElementParams() = 0;
};
