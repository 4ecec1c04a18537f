// Everything that recognition knows of one character, on its way between the recognizer or a client and
// a recognized text. Class name "Text.RecognizedCharParams"; one object can be refilled for every
// character in turn.
//
// Most values are the recognizer's own: the document model keeps them as they are.
#pragma once

#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Image/Region.h"
#include "ObjectLibrary/Rational.h"
#include "Text/Content/Recognition/IWordRecognitionVariants.h"
#include "Text/Content/Recognition/SynthesisCharParams.h"

// Where a tab before the character leads.
struct CRecognizedTabInfo {
    int Value1 = 0;
    int Value2 = 0;
    int Value3 = -1;
    int Value4 = 0;

    bool operator==(const CRecognizedTabInfo&) const = default;
    void Serialize(Brv::CArchive& archive);
};

struct CItalicParams {
    Brv::rational Ratio;
    Brv::CPoint Pair;
    int Value = 0;
    bool Flag = true;

    // Ratios are compared by their numbers, not by their value.
    bool operator==(const CItalicParams& other) const
    {
        return Ratio.numerator == other.Ratio.numerator && Ratio.denominator == other.Ratio.denominator
            && Pair == other.Pair && Value == other.Value && Flag == other.Flag;
    }
    void Serialize(Brv::CArchive& archive);
};

// The attribute of a character that was blackened. All others are the recognizer's.
inline constexpr unsigned RecognizedRedactedAttribute = 0x00400000;

class IRecognizedCharParams : public IBinaryAttributes {
public:
    virtual void CopyFrom(const IRecognizedCharParams* source) = 0;
    virtual void Clean() = 0;
    virtual unsigned short GetLanguage() const = 0;
    // A language that exists, or 255 for none.
    virtual void SetLanguage(unsigned short language) = 0;
    virtual const Brv::CUnicodeString& GetLanguageName() const = 0;
    virtual void SetLanguageName(const Brv::CUnicodeString& name) = 0;
    // Archives keep 16 bits.
    virtual wchar_t GetShapeCode() const = 0;
    virtual void SetShapeCode(wchar_t code) = 0;
    virtual int GetBaseLine() const = 0;
    virtual void SetBaseLine(int baseLine) = 0;
    virtual unsigned GetColor() const = 0;
    virtual void SetColor(unsigned color) = 0;
    virtual unsigned GetClusteredColor() const = 0;
    virtual void SetClusteredColor(unsigned color) = 0;
    virtual int GetPreFontSize() const = 0;
    virtual void SetPreFontSize(int size) = 0;
    // Recognized texts keep 16 bits of each coordinate.
    virtual const Brv::CRect& GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual Brv::CPtr<const Image::IRegion> GetRegion() const = 0;
    virtual void SetRegion(const Image::IRegion* region) = 0;
    virtual const CRecognizedTabInfo& GetTabInfo() const = 0;
    virtual void SetTabInfo(const CRecognizedTabInfo& info) = 0;
    virtual const CSynthesisCharParams& GetSynthesisCharParams() const = 0;
    virtual void SetSynthesisCharParams(const CSynthesisCharParams& params) = 0;
    virtual const ITextCharacterVariants* GetCharacterRecognitionVariants() const = 0;
    // The chosen variant; -1 without variants.
    virtual int GetRecognitionVariantsIndex() const = 0;
    virtual void SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index) = 0;
    virtual const IWordRecognitionVariants* GetWordRecognitionVariants() const = 0;
    virtual void SetWordRecognitionVariants(const IWordRecognitionVariants* variants) = 0;
    virtual CItalicParams GetItalicParams() const = 0;
    virtual void SetItalicParams(const CItalicParams& params) = 0;
};
