/*
 * Creates a barcode block and moves it to or from an archive. The order of calls in Serialize is
 * the format of the record, and the version found there decides how the types are read.
 */
#include "Layout/BarcodeBlock.h"

#include "Interfaces/Barcodes/BarcodesVersion12Support.h"
#include "Interfaces/RecordHelpers.h"

CBarcodeBlock::CBarcodeBlock() :
    CBlock(BRS_NotRecognized),
    blockPreprocessingParams(Brv::CreateObject<IBlockPreprocessingParams>(L"BlockPreprocessingParams")),
    barcodeParams(Brv::CreateObject<Barcodes::IBarcodeParameters>(L"BarcodeParameters"))
{
    barcodeParams->SetBarcodeTypes(Barcodes::BT_EMPTY);
}

void CBarcodeBlock::serializeTypes(Brv::CArchive& archive, int version)
{
    if (version >= 4) {
        archive.SerializeSmallValue(type);
        archive.SerializeSmallValue(supplement);
        return;
    }
    // Types were sets of flags once; the empty set stood for what has a number now.
    const int oldType = archive.ReadSmallValue();
    type = oldType == 0 ? Barcodes::BT_Unknown
                        : BarcodesVersion12Support::Convert(oldType, BarcodesVersion12Support::barcodeTypeConversionTable);
    // Records of version 0 hold no supplement. Reading one would take the value that follows,
    // which is the orientation.
    const int oldSupplement = version == 0 ? 0 : archive.ReadSmallValue();
    supplement = oldSupplement == 0
        ? Barcodes::BT_NoSupplement
        : BarcodesVersion12Support::Convert(oldSupplement, BarcodesVersion12Support::barcodeSupplementConversionTable);
}

void CBarcodeBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(4);
    CBlock::Serialize(archive);
    SerializeAttributes<IDABarcodeBlock>(archive, *this);
    serializeTypes(archive, version);
    archive.SerializeSmallValue(orientation);
    blockPreprocessingParams->Serialize(archive);
    barcodeParams->Serialize(archive);
    // Records of versions 0 and 1 have a text at this place. It must be passed over for the
    // archive to stand at what comes next.
    if (version < 2) {
        SkipRecord(archive, L"Text");
    }
    SerializeIdentifier(archive, textBarcodeId, version, 2, 3);
}
