/*
 * Holds the parameters of one character by value, with a formatting object of its own that copying
 * fills rather than replaces. Setting a font style also overwrites that formatting, so changes to
 * single font fields must come after it.
 */
#include "Text/Model/CharParams.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

constexpr const wchar_t* unitName = L"Text/CharParams";

const Brv::CClassRegistrar<CCharParams> registrar(L"Text::CharParams");

} // namespace

CCharParams::CCharParams() :
    formatting(new CFontFormatting)
{
}

void CCharParams::CopyFrom(const ICharParams* other)
{
    Brv::Require(other != nullptr, unitName, 33);
    formatting->CopyFrom(other->FontFormatting(), FF_ALL);
    ChangeAttributes(~0u, other->GetAllAttributes());
    // Set directly and not through SetFontStyle, which would overwrite the formatting copied above
    // with that of the style.
    fontStyle = other->GetFontStyle();
    language = other->GetLanguage();
    languageName = other->GetLanguageName();
}

void CCharParams::Clean()
{
    formatting->Clean();
    ChangeAttributes(~0u, 0);
    fontStyle = nullptr;
    language = UndefinedLanguage;
    languageName = Brv::CUnicodeString();
}

bool CCharParams::IsEqual(const ICharParams* other, unsigned fields, unsigned fontFields) const
{
    Brv::Require(other != nullptr, unitName, 92);
    // XOR leaves the attribute bits that differ: 5 and 4 give 1, which counts only when `fields`
    // selects that bit.
    if (((GetAllAttributes() ^ other->GetAllAttributes()) & fields & CPF_Attributes) != 0) {
        return false;
    }
    if ((fields & CPF_FontStyle) != 0 && fontStyle != other->GetFontStyle()) {
        return false;
    }
    if ((fields & CPF_Language) != 0 && language != other->GetLanguage()) {
        return false;
    }
    if ((fields & CPF_LanguageName) != 0 && !(languageName == other->GetLanguageName())) {
        return false;
    }
    return fontFields == 0 || formatting->IsEqual(other->FontFormatting(), fontFields, FMM_ALL);
}

void CCharParams::SetFontStyle(const IFontStyle* style)
{
    if (style == nullptr) {
        formatting->Clean();
    } else {
        formatting->CopyFrom(style->Formatting(), FF_ALL);
    }
    fontStyle = style;
}
