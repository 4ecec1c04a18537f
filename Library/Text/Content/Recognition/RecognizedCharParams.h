// The exchange object for one character. A recognized text accepts no other class.
#pragma once

#include "Text/Content/Recognition/AuxRecCharParams.h"

// Plain values have members of their own, while the region, both kinds of variants and the italic
// parameters lie together in aux. Getters of that second group read through aux.Data() and setters
// write through aux.DataRW().
class CRecognizedCharParams : public IRecognizedCharParams {
public:
    CRecognizedCharParams();

    void CopyFrom(const IRecognizedCharParams* source) override;
    void Clean() override;
    unsigned short GetLanguage() const override { return language; }
    void SetLanguage(unsigned short newLanguage) override;
    // A reference to the member, as with GetRect, GetTabInfo and GetSynthesisCharParams: refilling
    // the object changes what the caller sees, so copy the value to keep it.
    const Brv::CUnicodeString& GetLanguageName() const override { return languageName; }
    // Language and name are independent here: setting one leaves the other as it was.
    void SetLanguageName(const Brv::CUnicodeString& name) override { languageName = name; }
    wchar_t GetShapeCode() const override { return shapeCode; }
    void SetShapeCode(wchar_t code) override { shapeCode = code; }
    int GetBaseLine() const override { return baseLine; }
    // Kept as a whole int; the readings of a word narrow it to 16 bits.
    void SetBaseLine(int newBaseLine) override { baseLine = newBaseLine; }
    unsigned GetColor() const override { return color; }
    void SetColor(unsigned newColor) override { color = newColor; }
    unsigned GetClusteredColor() const override { return clusteredColor; }
    void SetClusteredColor(unsigned newColor) override { clusteredColor = newColor; }
    int GetPreFontSize() const override { return preFontSize; }
    void SetPreFontSize(int size) override { preFontSize = size; }
    const Brv::CRect& GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    Brv::CPtr<const Image::IRegion> GetRegion() const override { return aux.Data().Region; }
    void SetRegion(const Image::IRegion* region) override { aux.DataRW().Region = region; }
    const CRecognizedTabInfo& GetTabInfo() const override { return tabInfo; }
    void SetTabInfo(const CRecognizedTabInfo& info) override { tabInfo = info; }
    const CSynthesisCharParams& GetSynthesisCharParams() const override { return synthesisParams; }
    void SetSynthesisCharParams(const CSynthesisCharParams& params) override { synthesisParams = params; }
    // The bare pointer holds no reference, so take one before refilling this object if the
    // variants are still needed.
    const ITextCharacterVariants* GetCharacterRecognitionVariants() const override { return aux.Data().Variants.Variants(); }
    int GetRecognitionVariantsIndex() const override { return aux.Data().Variants.Index(); }
    // List and index are set in one call, so that the index is always checked against the list it
    // belongs to.
    void SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index) override;
    const IWordRecognitionVariants* GetWordRecognitionVariants() const override { return aux.Data().WordVariants; }
    void SetWordRecognitionVariants(const IWordRecognitionVariants* variants) override { aux.DataRW().WordVariants = variants; }
    CItalicParams GetItalicParams() const override { return aux.Data().Italic; }
    void SetItalicParams(const CItalicParams& params) override { aux.DataRW().Italic = params; }

    // Without the attributes.
    void Serialize(Brv::CArchive& archive) override;

    // Lets the arrays of word readings reach the auxiliary data as a whole, to clean it or to take
    // what is loaded, which the interface does not offer.
    const CAuxRecCharParams& Aux() const { return aux; }
    CAuxRecCharParams& Aux() { return aux; }

private:
    // The one number without an initial value here, because the constructor sets it.
    unsigned short language;
    Brv::CUnicodeString languageName;
    // 0 is also what loading gives for archives before version 2, which have no shape.
    wchar_t shapeCode = 0;
    int baseLine = 0;
    unsigned color = 0;
    unsigned clusteredColor = 0;
    int preFontSize = 0;
    Brv::CRect rect;
    CRecognizedTabInfo tabInfo;
    CSynthesisCharParams synthesisParams;
    CAuxRecCharParams aux;
};
