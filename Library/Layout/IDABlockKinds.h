// The kinds of blocks in the analysis layout; tables have a header of their own. What a block
// holds as an object is never null unless it says so, and is changed in place.
#pragma once

#include "Interfaces/Barcodes/BarcodeParameters.h"
#include "Interfaces/Checkmarks/Checkmarks.h"
#include "Interfaces/Recognizer/RecognizerParams.h"
#include "Layout/IDAPictures.h"
#include "ObjectLibrary/Geometry.h"
#include "Params/IBlockPreprocessingParams.h"
#include "Params/PageProcessingParams.h"

// 0 to 9; the engine gives the values their meaning.
enum TBlockRole : int {};

class IDATextBlock : public IBinaryAttributes {
public:
    virtual IBlockPreprocessingParams* BlockPreprocessingParams() = 0;
    virtual IRecognizerParams* RecognizerParams() = 0;
    virtual TBlockRole GetBlockRole() const = 0;
    virtual void SetBlockRole(TBlockRole role) = 0;
    virtual Brv::IObject* GetExtendedTextInfo() = 0;
    virtual void SetExtendedTextInfo(Brv::CPtr<Brv::IObject> info) = 0;
};

// Attributes of a picture block; the others are the clients' own.
enum : unsigned {
    // The picture keeps a region that is not the block's.
    PBA_OwnPictureRegion = 0x1
};

class IDAPictureBlock : public IBinaryAttributes {
public:
    // Not stored with the block.
    virtual Brv::CUnicodeString GetDescriptionText() const = 0;
    virtual void SetDescriptionText(const Brv::CUnicodeString& text) = 0;
    virtual IDARasterPicture* DARasterPicture() = 0;
    virtual IDAVectorPicture* DAVectorPicture() = 0;
};

class IDABarcodeBlock : public IBinaryAttributes {
public:
    virtual IBlockPreprocessingParams* BlockPreprocessingParams() = 0;
    virtual Barcodes::IBarcodeParameters* BarcodeParams() = 0;
    virtual Barcodes::TBarcodeType GetBarcodeType() const = 0;
    virtual void SetBarcodeType(Barcodes::TBarcodeType type) = 0;
    virtual Barcodes::TBarcodeType GetBarcodeSupplement() const = 0;
    virtual void SetBarcodeSupplement(Barcodes::TBarcodeType supplement) = 0;
    virtual Barcodes::TBarcodeOrientation GetBarcodeOrientation() const = 0;
    virtual void SetBarcodeOrientation(Barcodes::TBarcodeOrientation orientation) = 0;
};

class IDACheckmarkBlock : public IBinaryAttributes {
public:
    // Null for none. The object is shared with whoever else holds it.
    virtual void SetAutoCheckMarkProperties(Brv::CPtr<const Brv::IObject> properties) = 0;
    virtual const Brv::IObject* AutoCheckmarkProperties() = 0;
    const Brv::IObject* AutoCheckMarkProperties() const
    {
        return const_cast<IDACheckmarkBlock*>(this)->AutoCheckmarkProperties();
    }
    virtual void SetSuspicious(bool isSuspicious) = 0;
    virtual bool GetSuspicious() const = 0;
    virtual void SetCheckState(TCheckMarkCheckState state) = 0;
    virtual TCheckMarkCheckState GetCheckState() const = 0;
    // The mark itself; moving the block leaves it where it is.
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual Brv::CRect GetRect() const = 0;
    virtual TCheckmarkType GetCheckmarkType() const = 0;
    virtual void SetCheckmarkType(TCheckmarkType type) = 0;
    virtual bool IsCorrectionEnabled() const = 0;
    virtual void SetCorrectionEnabled(bool isEnabled) = 0;
    virtual IBlockPreprocessingParams* BlockPreprocessingParams() = 0;
};

// Moving the block moves its frame alone: move the checkmarks one by one, so that they stay inside.
class IDAGroupCheckmarkBlock : public virtual Brv::IObject {
public:
    virtual int GetMaximumSelectedCheckmarks() const = 0;
    virtual void SetMaximumSelectedCheckmarks(int count) = 0;
    virtual int GetMinimumSelectedCheckmarks() const = 0;
    virtual void SetMinimumSelectedCheckmarks(int count) = 0;
    virtual void AddCheckmarkBlock(IDACheckmarkBlock* checkmark) = 0;
    virtual void InsertCheckmarkBlock(IDACheckmarkBlock* checkmark, int index) = 0;
    virtual int CheckmarksCount() const = 0;
    virtual IDACheckmarkBlock* GetCheckmark(int index) const = 0;
    virtual void RemoveCheckmark(int index) = 0;
    virtual void RemoveAllCheckmarks() = 0;
    // Whether the checkmarks are alike, and enough for the limits.
    virtual bool IsValid() const = 0;
};

// An area that is still to be analysed.
class IDAForAnalysisBlock : public IBinaryAttributes {
public:
    virtual IPageProcessingParams* PageProcessingParams() = 0;
};
