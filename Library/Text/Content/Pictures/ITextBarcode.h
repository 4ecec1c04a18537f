// A barcode of a page: what it says, character by character, as raw data and as a formatted text.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "Text/Model/IAbstractText.h"

class ITextBarcode : public virtual Brv::IObject {
public:
    virtual unsigned GetPageId() const = 0;
    virtual IAbstractText* GetText() = 0;
    virtual void SetBinaryData(const Brv::CArray<unsigned char>& data) = 0;
    // In place of the array's content.
    virtual void GetBinaryData(Brv::CArray<unsigned char>& data) const = 0;
    virtual int GetBinaryDataLenght() const = 0;
    // All rectangles become empty, also when the text is the same.
    virtual void SetRecognizedText(Brv::CUnicodeString& text) = 0;
    virtual const Brv::CUnicodeString& GetRecognizedText() const = 0;
    virtual int GetRecognizedLength() const = 0;
    // The rectangle of one character of the recognized text.
    virtual void SetRecognizedRect(int index, const Brv::CRect& rect) = 0;
    virtual const Brv::CRect& GetRecognizedRect(int index) const = 0;
};
