// The formatting and recognition data of one character of the earlier text model, as an object
// of its own: paragraphs keep their characters' data packed (see CharParamsArray.h) and pass it
// in and out through these objects. Class name "CharParams".
#pragma once

#include "Interfaces/IBinaryAttributes.h"
#include "ObjectLibrary/Geometry.h"
#include "Text/Content/Recognition/SynthesisCharParams.h"

// Facts about the recognition of a character, gathered from its variants and those of its word.
// Without both it is 0, with them it has at least bit 0.
using CExtendedRecAttributes = unsigned long long;

namespace OldText {

class ITextCharacterVariants;
class IWordRecognitionVariants;

inline constexpr int DefaultFontSize = 200;
inline constexpr CExtendedRecAttributes NULL_EXT_REC_ATTRIBUTES = 0;
// In the place of a language: the character has none.
inline constexpr unsigned short NoLanguage = 255;

// The engine gives the values their meaning.
enum TFontFamily : int {};

// Selects parameters of a character. The bits 0 to 31 are the attributes of the same value. The
// same bits mark the parameters that the user has set: other changes leave those alone.
using TCharParamsMask = unsigned long long;

enum TCharParam : TCharParamsMask {
    CP_SynthesisStyle = 1ULL << 32,
    // Kept in paragraphs and archives alone.
    CP_ReservedSynthesisStyle = 1ULL << 33,
    CP_FontStyleId = 1ULL << 34,
    CP_BaseLine = 1ULL << 35,
    CP_CharacterHeight = 1ULL << 36,
    CP_WordVariants = 1ULL << 37,
    CP_CharacterVariants = 1ULL << 38,
    CP_Rect = 1ULL << 39,
    CP_Language = 1ULL << 40,
    CP_LanguageName = 1ULL << 41,
    CP_FontSize = 1ULL << 42,
    // The name and the family.
    CP_Font = 1ULL << 43,
    CP_HorizontalScale = 1ULL << 44,
    CP_Spacing = 1ULL << 45,
    CP_Color = 1ULL << 46,
    CP_Geometry = 1ULL << 47,
    CP_GeometryByte = 1ULL << 48
};

class ICharParams : public IBinaryAttributes {
public:
    virtual void CopyFrom(const ICharParams* source) = 0;

    virtual TCharParamsMask WhatModifiedByUser() const = 0;
    virtual void SetModifiedByUser(TCharParamsMask mask) = 0;

    // The language by its old number; only the identifier is kept.
    virtual short GetLanguageId() const = 0;
    virtual void SetLanguageId(short id) = 0;
    virtual unsigned short GetLanguage() const = 0;
    virtual void SetLanguage(unsigned short language) = 0;
    virtual Brv::CUnicodeString GetLanguageName() const = 0;
    virtual void SetLanguageName(const Brv::CUnicodeString& name) = 0;

    virtual int GetFontSize() const = 0;
    virtual void SetFontSize(int size) = 0;
    virtual Brv::CUnicodeString GetFontName() const = 0;
    virtual TFontFamily GetFontFamily() const = 0;
    virtual void SetFont(const Brv::CUnicodeString& name, TFontFamily family) = 0;
    virtual int GetHorizontalScale() const = 0;
    virtual void SetHorizontalScale(int scale) = 0;
    // The sum of the base and the delta.
    virtual int GetSpacing() const = 0;
    virtual void SetSpacing(int base, int delta) = 0;
    virtual int GetBaseSpacing() const = 0;
    virtual int GetDeltaSpacing() const = 0;

    virtual int GetCharacterHeight() const = 0;
    virtual void SetCharacterHeight(int height) = 0;
    virtual int GetBaseLine() const = 0;
    virtual void SetBaseLine(int baseLine) = 0;
    virtual unsigned GetColor() const = 0;
    virtual void SetColor(unsigned color) = 0;
    virtual Brv::CRect GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual const CSynthesisCharParams& GetSynthesisCharParams() const = 0;
    virtual void SetSynthesisCharParams(const CSynthesisCharParams& params) = 0;

    // -1: none.
    virtual int GetFontStyleId() const = 0;
    virtual void SetFontStyleId(int id) = 0;

    virtual const ITextCharacterVariants* GetCharacterRecognitionVariants() const = 0;
    // Of the chosen one; -1 without variants.
    virtual int GetRecognitionVariantsIndex() const = 0;
    virtual void SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index) = 0;
    virtual const IWordRecognitionVariants* GetWordRecognitionVariants() const = 0;
    virtual void SetWordRecognitionVariants(const IWordRecognitionVariants* variants) = 0;
    virtual CExtendedRecAttributes GetExtendedRecAttributes() const = 0;
    // Attributes are never kept: the call can only remove all variants, with a value that tells
    // of none.
    virtual void SetExtendedRecAttributes(CExtendedRecAttributes attributes) = 0;
};

} // namespace OldText
