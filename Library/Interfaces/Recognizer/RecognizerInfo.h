// What the recognizer can tell of a text language. Class name "TypographicRecognizerInfo".
#pragma once

#include "BrevoObjects/UnicodeSet.h"
#include "Interfaces/Languages/TextLanguage.h"

class IRecognizerInfo : public virtual Brv::IObject {
public:
    // The characters that recognition gives for the language: letters, what may stand around
    // words, and what may join them.
    virtual void GetRecognitionLetters(const ITextLanguage* language, Brv::CUnicodeSet letters[3]) const = 0;
};
