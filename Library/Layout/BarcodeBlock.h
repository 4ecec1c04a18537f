/*
 * Adds to the common block what is known about a barcode. Plain values are replaced through
 * setters, while the two parameter objects are made once and edited through the pointers handed
 * out. Serialize writes these after the part that belongs to CBlock.
 */
#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"
#include "Text/Content/PageElementIdentifiers.h"

class CBarcodeBlock : public CBlock, public IDABarcodeBlock {
public:
    CBarcodeBlock();

    IBlockPreprocessingParams* BlockPreprocessingParams() override { return blockPreprocessingParams; }
    Barcodes::IBarcodeParameters* BarcodeParams() override { return barcodeParams; }
    // The barcode in the page's content that belongs to this block.
    virtual CPageElementId GetTextBarcodeId() const { return textBarcodeId; }
    virtual void SetTextBarcodeId(CPageElementId id) { textBarcodeId = id; }
    Barcodes::TBarcodeType GetBarcodeType() const override { return type; }
    void SetBarcodeType(Barcodes::TBarcodeType newType) override { type = newType; }
    Barcodes::TBarcodeType GetBarcodeSupplement() const override { return supplement; }
    void SetBarcodeSupplement(Barcodes::TBarcodeType newSupplement) override { supplement = newSupplement; }
    Barcodes::TBarcodeOrientation GetBarcodeOrientation() const override { return orientation; }
    void SetBarcodeOrientation(Barcodes::TBarcodeOrientation newOrientation) override { orientation = newOrientation; }
    // Lets CBlock accept and load a status other than BRS_Recognized; the constructor starts with
    // BRS_NotRecognized.
    bool IsBlockCompleteAlways() const override { return false; }

    void Serialize(Brv::CArchive& archive) override;

private:
    // The pointer is const: callers change the object and cannot put another in its place.
    const Brv::CPtr<IBlockPreprocessingParams> blockPreprocessingParams;
    const Brv::CPtr<Barcodes::IBarcodeParameters> barcodeParams;
    CPageElementId textBarcodeId;
    Barcodes::TBarcodeType type = Barcodes::BT_Unknown;
    Barcodes::TBarcodeType supplement = Barcodes::BT_NoSupplement;
    Barcodes::TBarcodeOrientation orientation = Barcodes::BO_Any;

    // Called by Serialize between the attributes and the orientation. Before version 4 it can only
    // read.
    void serializeTypes(Brv::CArchive& archive, int version);
};
