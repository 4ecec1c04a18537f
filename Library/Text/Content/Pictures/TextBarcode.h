// The barcode that a storage holds for a barcode block.
//
//   recognizedText    a  b  c
//   recognizedRects   -  -  -       one for each character
#pragma once

#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/Pictures/ITextBarcode.h"
#include "Text/Model/AbstractText.h"

class CTextBarcode : public ITextBarcode, public CStreamElement {
public:
    // To be loaded.
    explicit CTextBarcode(CTextStorage* storage);
    CTextBarcode(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    unsigned GetPageId() const override { return CPageElement::GetPageId(); }
    TPageElementType GetPageElementType() const override { return PET_BARCODE; }
    IAbstractText* GetText() override { return text; }
    void SetBinaryData(const Brv::CArray<unsigned char>& data) override { binaryData = data; }
    void GetBinaryData(Brv::CArray<unsigned char>& data) const override { data = binaryData; }
    int GetBinaryDataLenght() const override { return binaryData.Size(); }
    void SetRecognizedText(Brv::CUnicodeString& newText) override;
    const Brv::CUnicodeString& GetRecognizedText() const override { return recognizedText; }
    int GetRecognizedLength() const override { return recognizedText.Length(); }
    void SetRecognizedRect(int index, const Brv::CRect& rect) override;
    const Brv::CRect& GetRecognizedRect(int index) const override;

    void Serialize(Brv::CArchive& archive) override;

    // For the storage, which looks after the styles of its texts.
    CAbstractText& Text() { return *text; }

private:
    const Brv::CPtr<CAbstractText> text;
    Brv::CArray<unsigned char> binaryData;
    Brv::CUnicodeString recognizedText;
    Brv::CArray<Brv::CRect> recognizedRects;

    void loadOldText(Brv::CArchive& archive, int version);
};
