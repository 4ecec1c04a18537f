/*
 * Holds the outcome of checking one regular expression, which starts out valid and ends with
 * either the letters it uses or an error position and description.
 */
#pragma once

#include "BrevoObjects/UnicodeSet.h"
#include "LanguageDatabase/IRegExpCheckingResult.h"

class CRegExpCheckingResult : public IRegExpCheckingResult {
public:
    bool IsExpressionValid() const override { return isValid; }
    Brv::CUnicodeString GetUsedLetters(TRegExpCheckingResultLetterSet set) const override;
    int GetErrorPos() const override;
    Brv::CUnicodeString GetErrorDescription() const override;

    // Only the first error counts.
    void SetError(int position, const Brv::CUnicodeString& description);
    void SetUsedLetters(const Brv::CUnicodeSet (&letters)[3]);

private:
    bool isValid = true;
    Brv::CUnicodeString usedLetters[3];
    // No position in a text, as a new result has no error.
    int errorPosition = -1;
    Brv::CUnicodeString errorDescription;
};
