/*
 * Gives ICharParams a plain store for a single character, where most getters and setters just read
 * or write one field. The setters of values don't touch the mask of what the user has modified;
 * whoever changes a value sets that mask separately with SetModifiedByUser. The attribute bits
 * aren't among these fields but come with the base class.
 */
#pragma once

#include "OldText/ICharParams.h"
#include "OldText/IRecognitionVariants.h"

namespace OldText {

// A new one has the default font and claims every parameter as set by the user.
class CCharParams : public ICharParams {
public:
    CCharParams();

    void CopyFrom(const ICharParams* source) override;

    TCharParamsMask WhatModifiedByUser() const override { return modifiedByUser; }
    // Replaces the whole mask; marks that should stay have to be in the new one.
    void SetModifiedByUser(TCharParamsMask mask) override { modifiedByUser = mask; }

    // Converted from `language` on each call; SetLanguageId overwrites that same field.
    short GetLanguageId() const override;
    void SetLanguageId(short id) override;
    unsigned short GetLanguage() const override { return language; }
    void SetLanguage(unsigned short newLanguage) override;
    Brv::CUnicodeString GetLanguageName() const override { return languageName; }
    // Independent of `language`: setting one leaves the other as it is.
    void SetLanguageName(const Brv::CUnicodeString& name) override { languageName = name; }

    int GetFontSize() const override { return fontSize; }
    void SetFontSize(int size) override { fontSize = size; }
    Brv::CUnicodeString GetFontName() const override { return fontName; }
    TFontFamily GetFontFamily() const override { return fontFamily; }
    void SetFont(const Brv::CUnicodeString& name, TFontFamily family) override;
    int GetHorizontalScale() const override { return horizontalScale; }
    void SetHorizontalScale(int scale) override { horizontalScale = scale; }
    int GetSpacing() const override;
    void SetSpacing(int base, int delta) override;
    int GetBaseSpacing() const override { return baseSpacing; }
    int GetDeltaSpacing() const override { return deltaSpacing; }

    int GetCharacterHeight() const override { return characterHeight; }
    void SetCharacterHeight(int height) override { characterHeight = height; }
    int GetBaseLine() const override { return baseLine; }
    void SetBaseLine(int newBaseLine) override { baseLine = newBaseLine; }
    unsigned GetColor() const override { return color; }
    void SetColor(unsigned newColor) override { color = newColor; }
    Brv::CRect GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    // Refers to the member itself, so a later SetSynthesisCharParams or CopyFrom shows through it.
    const CSynthesisCharParams& GetSynthesisCharParams() const override { return synthesisParams; }
    void SetSynthesisCharParams(const CSynthesisCharParams& params) override { synthesisParams = params; }

    int GetFontStyleId() const override { return fontStyleId; }
    void SetFontStyleId(int id) override { fontStyleId = id; }

    // Relies on this object holding the variants; setting others may free these.
    const ITextCharacterVariants* GetCharacterRecognitionVariants() const override { return characterVariants; }
    int GetRecognitionVariantsIndex() const override { return variantIndex; }
    void SetCharacterRecognitionVariants(const ITextCharacterVariants* variants, int index) override;
    const IWordRecognitionVariants* GetWordRecognitionVariants() const override { return wordVariants; }
    void SetWordRecognitionVariants(const IWordRecognitionVariants* variants) override { wordVariants = variants; }
    CExtendedRecAttributes GetExtendedRecAttributes() const override;
    void SetExtendedRecAttributes(CExtendedRecAttributes attributes) override;

private:
    TCharParamsMask modifiedByUser = ~0ULL;
    Brv::CUnicodeString languageName;
    Brv::CUnicodeString fontName;
    TFontFamily fontFamily = {};
    int fontSize = DefaultFontSize;
    // CCharParamsArray::DiscardAllFormatting goes back to the same 1000.
    int horizontalScale = 1000;
    int baseSpacing = 0;
    int deltaSpacing = 0;
    int characterHeight = 0;
    int baseLine = 0;
    unsigned color = 0;
    // Has no initial value here because the constructor gives it the system's default language.
    unsigned short language;
    Brv::CRect rect;
    CSynthesisCharParams synthesisParams;
    // No style; CCharParamsArray::Discard puts the same -1 for a discarded one.
    int fontStyleId = -1;
    Brv::CPtr<const ITextCharacterVariants> characterVariants;
    // An index into characterVariants, or -1 while there are none.
    int variantIndex = -1;
    Brv::CPtr<const IWordRecognitionVariants> wordVariants;
};

} // namespace OldText
