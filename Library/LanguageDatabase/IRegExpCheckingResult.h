// What became of a regular expression: the letters that it uses, or its first error.
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/UnicodeString.h"

enum TRegExpCheckingResultLetterSet : int {
    RLS_Set0 = 0,
    RLS_Set1 = 1,
    RLS_Set2 = 2
};

class IRegExpCheckingResult : public virtual Brv::IObject {
public:
    virtual bool IsExpressionValid() const = 0;
    // Only of a valid expression.
    virtual Brv::CUnicodeString GetUsedLetters(TRegExpCheckingResultLetterSet set) const = 0;
    // Only of an invalid one.
    virtual int GetErrorPos() const = 0;
    virtual Brv::CUnicodeString GetErrorDescription() const = 0;
};
