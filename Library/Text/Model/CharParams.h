// The parameters of one character as a value: to ask a paragraph for them and to pass them to it.
#pragma once

#include "Text/Formatting/FontFormatting.h"
#include "Text/Model/ICharParams.h"

class CCharParams : public ICharParams {
public:
    CCharParams();
    // The formatting is never shared.
    CCharParams(const CCharParams&) = delete;
    CCharParams& operator=(const CCharParams&) = delete;

    void CopyFrom(const ICharParams* other) override;
    void Clean() override;
    // Font styles are equal only when they are the same object.
    bool IsEqual(const ICharParams* other, unsigned fields, unsigned fontFields) const override;
    using ICharParams::FontFormatting;
    IFontFormatting* FontFormatting() override { return formatting; }
    const IFontStyle* GetFontStyle() const override { return fontStyle; }
    void SetFontStyle(const IFontStyle* style) override;
    unsigned short GetLanguage() const override { return language; }
    void SetLanguage(unsigned short newLanguage) override { language = newLanguage; }
    Brv::CUnicodeString GetLanguageName() const override { return languageName; }
    void SetLanguageName(const Brv::CUnicodeString& name) override { languageName = name; }

private:
    const Brv::CPtr<CFontFormatting> formatting;
    Brv::CPtr<const IFontStyle> fontStyle;
    unsigned short language = UndefinedLanguage;
    Brv::CUnicodeString languageName;
};
