// The parameters of one character position: attributes, font style, formatting and language.
// Class name "Text::CharParams".
#pragma once

#include "Interfaces/IBinaryAttributes.h"
#include "Text/Formatting/IFontStyle.h"

// Which parameters are compared, copied or set. The bits from 0x8000 on, apart from those of
// the character parameters themselves, let a paragraph split its positions into groups.
enum TCharParamsField : unsigned {
    CPF_Attributes = 0x7FF,
    // One of the attributes: the character is redacted.
    CPF_Redacted = 0x400,
    CPF_DropCap = 0x8000,
    CPF_FontStyle = 0x10000,
    CPF_Language = 0x20000,
    CPF_LanguageName = 0x40000,
    CPF_LineBreakChar = 0x80000,
    CPF_ObjectChar = 0x100000,
    CPF_TabChar = 0x200000,
    CPF_NotSignChar = 0x400000,
    CPF_SpaceChar = 0x800000,
    CPF_ParagraphEndChar = 0x1000000,
    CPF_SpecialChars = 0x1F80000,
    CPF_Hyperlink = 0x2000000,
    CPF_TextField = 0x4000000,
    // Of texts that are read as one over several blocks.
    CPF_IsRecognized = 0x8000000,
    CPF_RecognizedText = 0x10000000,
    CPF_PageText = 0x20000000,
    CPF_Column = 0x40000000,
    CPF_Page = 0x80000000,

    CPF_CharParams = CPF_Attributes | CPF_FontStyle | CPF_Language | CPF_LanguageName
};

// The language identifier of a character without language.
inline constexpr unsigned short UndefinedLanguage = 255;

class ICharParams : public IBinaryAttributes {
public:
    virtual void CopyFrom(const ICharParams* other) = 0;
    virtual void Clean() = 0;
    // `fields` selects parameters, `fontFields` fields of the formatting.
    virtual bool IsEqual(const ICharParams* other, unsigned fields, unsigned fontFields) const = 0;
    virtual IFontFormatting* FontFormatting() = 0;
    virtual const IFontStyle* GetFontStyle() const = 0;
    // Brings the formatting in line with the style.
    virtual void SetFontStyle(const IFontStyle* style) = 0;
    virtual unsigned short GetLanguage() const = 0;
    virtual void SetLanguage(unsigned short language) = 0;
    virtual Brv::CUnicodeString GetLanguageName() const = 0;
    virtual void SetLanguageName(const Brv::CUnicodeString& name) = 0;

    const IFontFormatting* FontFormatting() const { return const_cast<ICharParams*>(this)->FontFormatting(); }
};
