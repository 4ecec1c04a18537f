// What all blocks of the analysis layout have in common. A kind derives from this class and from
// its own interface:
//
//   class CTextBlock : public CBlock, public IDATextBlock
//
// Most kinds thus have two words of attributes, one on either side; both are stored.
#pragma once

#include "Interfaces/PropertySetImpl.h"
#include "Layout/IDALayout.h"

class CBlock : public IDABlock, public CPropertySetImpl {
public:
    TDABlockRecognitionStatus GetRecognitionStatus() const override { return recognitionStatus; }
    void SetRecognitionStatus(TDABlockRecognitionStatus status) override;
    const Image::IRegion* GetRegion() const override { return region; }
    void SetRegion(const Image::IRegion* newRegion) override { region->CopyFrom(newRegion); }
    void Move(const Brv::CPoint& offset) override { region->Offset(offset.x, offset.y); }
    bool IsBlockCompleteAlways() const override { return true; }
    DocumentProcessing::CBlockId GetId() const override { return id; }
    void SetId(DocumentProcessing::CBlockId newId) override { id = newId; }
    Brv::IObject* GetExtendedBlockInfo() override { return extendedInfo; }
    void SetExtendedBlockInfo(Brv::CPtr<Brv::IObject> info) override;

    // The beginning of every kind's record.
    void Serialize(Brv::CArchive& archive) override;

protected:
    explicit CBlock(TDABlockRecognitionStatus status);

private:
    DocumentProcessing::CBlockId id;
    TDABlockRecognitionStatus recognitionStatus;
    // One object for the block's whole life; only its content changes.
    const Brv::CPtr<Image::IRegion> region;
    Brv::CPtr<Brv::IObject> extendedInfo;
};
