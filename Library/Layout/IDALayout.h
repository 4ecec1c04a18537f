// What page analysis and the document model exchange of one page:
//
//   IDALayout                             size, resolution, colours
//     IDABlocks                           one flat list, in reading order
//       IDABlock                          region, identifier, recognition status, properties, and ...
//         IDATextBlock IDATableBlock IDAPictureBlock IDABarcodeBlock
//         IDACheckmarkBlock IDAGroupCheckmarkBlock IDAForAnalysisBlock
//     IBlackSeparators                    lines that belong to no block
//
// The interfaces of the kinds stand beside IDABlock, not below it: a dynamic cast leads from one
// side of a block to the other. Every layout, list and block is an IPropertySet too. Nothing here
// notifies or can be undone.
//
// Class names: "DALayout", and for each kind its interface's name without the "I".
#pragma once

#include "Interfaces/DocumentProcessing/BlockId.h"
#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Image/Region.h"
#include "Layout/IBlackSeparators.h"

enum TDABlockRecognitionStatus : int {
    BRS_NotRecognized = 0,
    BRS_PartlyRecognized = 1,
    BRS_Recognized = 2
};

class IDABlock : public IBinaryAttributes {
public:
    virtual TDABlockRecognitionStatus GetRecognitionStatus() const = 0;
    virtual void SetRecognitionStatus(TDABlockRecognitionStatus status) = 0;
    virtual const Image::IRegion* GetRegion() const = 0;
    // Copies the region.
    virtual void SetRegion(const Image::IRegion* region) = 0;
    virtual void Move(const Brv::CPoint& offset) = 0;
    // Whether blocks of this kind need no recognition.
    virtual bool IsBlockCompleteAlways() const = 0;
    virtual DocumentProcessing::CBlockId GetId() const = 0;
    virtual void SetId(DocumentProcessing::CBlockId id) = 0;
    // Never null.
    virtual Brv::IObject* GetExtendedBlockInfo() = 0;
    virtual void SetExtendedBlockInfo(Brv::CPtr<Brv::IObject> info) = 0;
};

class IDABlocks : public IArray<IDABlock> {
public:
    // Holds a reference to the block. An index of Count() appends.
    virtual void Insert(IDABlock* block, int index) = 0;
    virtual void Delete(int index) = 0;
    virtual void DeleteAll() = 0;
};

class IDALayout : public IBinaryAttributes {
public:
    virtual IDABlocks* Blocks() = 0;
    virtual Brv::CSize GetSize() const = 0;
    // Both measures are above 0.
    virtual void SetSize(const Brv::CSize& size) = 0;
    virtual int GetResolution() const = 0;
    virtual void SetResolution(int resolution) = 0;
    // Red in the lowest byte, then green and blue.
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;
    virtual IBlackSeparators* BlackSeparators() = 0;
    // The part of the page that holds content.
    virtual Brv::CRect GetMaxEffectiveRect() const = 0;
    virtual void SetMaxEffectiveRect(const Brv::CRect& rect) = 0;
    // The brightness, 0 to 255, that counts as white and as black; -1 while unknown.
    virtual void GetDynRangeBrightness(int& white, int& black) const = 0;
    virtual void SetDynRangeBrightness(int white, int black) = 0;
    // Never null.
    virtual Brv::IObject* GetExtendedLayoutInfo() = 0;
    virtual void SetExtendedLayoutInfo(Brv::CPtr<Brv::IObject> info) = 0;
};
