/*
 * Holds a barcode's raw bytes, its paragraphs, and a recognized string with one rectangle for each
 * character. SetRecognizedText starts a new set of empty rectangles, so the string has to be set
 * before its rectangles. Serialize moves everything through the archive and also reads older
 * records, where missing parts become empty and loadOldText steps over data that is no longer
 * used.
 */
#include "Text/Content/Pictures/TextBarcode.h"

#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextBarcode";

} // namespace

CTextBarcode::CTextBarcode(CTextStorage* storage) :
    CStreamElement(storage),
    text(new CAbstractText(storage->GetStyleStorage()))
{
}

CTextBarcode::CTextBarcode(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
    CStreamElement(storage, block),
    text(new CAbstractText(storage->GetStyleStorage()))
{
}

void CTextBarcode::SetRecognizedText(Brv::CUnicodeString& newText)
{
    // Sized before either member changes, so that a failure to get the memory leaves the old text
    // with its old rectangles.
    Brv::CArray<Brv::CRect> newRects;
    newRects.SetSize(newText.Length());
    recognizedText = newText;
    recognizedRects = std::move(newRects);
}

void CTextBarcode::SetRecognizedRect(int index, const Brv::CRect& rect)
{
    Brv::Require(index >= 0 && index < GetRecognizedLength(), unitName);
    recognizedRects[index] = rect;
}

const Brv::CRect& CTextBarcode::GetRecognizedRect(int index) const
{
    Brv::Require(index >= 0 && index < GetRecognizedLength(), unitName);
    return recognizedRects[index];
}

void CTextBarcode::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(6);
    serializeHead(archive, version, { .Column = 1, .GuidIds = 2, .RegionAndParams = 3, .ExactRegion = 6 });
    if (version >= 4) {
        text->SerializeParagraphs(archive);
    } else {
        loadOldText(archive, version);
    }
    if (version >= 5) {
        archive.Serialize(binaryData);
        archive.Serialize(recognizedText);
        archive.Serialize(recognizedRects);
    } else {
        binaryData.DeleteAll();
        recognizedText = {};
        recognizedRects.DeleteAll();
    }
    // Comes after the text, because in records below version 2 the block id is set in loadOldText.
    requireIds();
    // The rectangle methods check an index against the text length but use it on the array, so a
    // mismatch here would let them go out of range.
    Brv::Require(recognizedRects.Size() == recognizedText.Length(), unitName);
}

// Barcodes once had a recognized text like text blocks, and nothing of it is kept but the block that
// only it knew in the oldest ones.
void CTextBarcode::loadOldText(Brv::CArchive& archive, int version)
{
    text->Clean();
    CRecognizedTextId id;
    if (version >= 2) {
        archive >> id;
    } else {
        id.ReadFromArchiveAsString(archive);
        // The recognized text must already be in the storage, since the id alone does not give the
        // block.
        const IRecognizedText* const named = Storage().GetRecognizedText(id);
        Brv::Require(named != nullptr, unitName);
        setBlockId(named->GetBlockId());
    }
    Brv::CArray<short> unusedPositions;
    Brv::CUnicodeString unusedText;
    // Read to move the archive on to what follows.
    archive >> unusedPositions >> unusedText;
}
