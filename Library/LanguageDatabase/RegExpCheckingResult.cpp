/*
 * Keeps the outcome of checking a regular expression: the used letters if it is valid, or the
 * place and text of an error. Each getter demands the matching state, so callers must look at
 * validity first.
 */
#include "LanguageDatabase/RegExpCheckingResult.h"

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/RegExpCheckingResult";

} // namespace

Brv::CUnicodeString CRegExpCheckingResult::GetUsedLetters(TRegExpCheckingResultLetterSet set) const
{
    Brv::Require(isValid && set >= RLS_Set0 && set <= RLS_Set2, unitName);
    return usedLetters[set];
}

int CRegExpCheckingResult::GetErrorPos() const
{
    Brv::Require(!isValid, unitName);
    return errorPosition;
}

Brv::CUnicodeString CRegExpCheckingResult::GetErrorDescription() const
{
    Brv::Require(!isValid, unitName);
    return errorDescription;
}

void CRegExpCheckingResult::SetError(int position, const Brv::CUnicodeString& description)
{
    // The first error stays; later ones are ignored.
    if (isValid) {
        isValid = false;
        errorPosition = position;
        errorDescription = description;
    }
}

// Leaves validity alone, so letters set after an error remain unreadable.
void CRegExpCheckingResult::SetUsedLetters(const Brv::CUnicodeSet (&letters)[3])
{
    for (int set = RLS_Set0; set <= RLS_Set2; set++) {
        usedLetters[set] = Brv::UnicodeStr(letters[set]);
    }
}
