// Tells which characters recognition gives for a text language.

#include "Interfaces/Recognizer/RecognizerInfo.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

class CRecognizerInfo : public IRecognizerInfo {
public:
    void GetRecognitionLetters(const ITextLanguage* language, Brv::CUnicodeSet letters[3]) const override;
};

// Fills letters[0] with the alphabets, letters[1] with prefixes and suffixes, and letters[2] with
// the punctuators between words. The array must have room for all three.
void CRecognizerInfo::GetRecognitionLetters(const ITextLanguage* language, Brv::CUnicodeSet letters[3]) const
{
    // The loop only adds to this set, so letters left over from an earlier call would stay in it.
    // A language without base languages gets an empty alphabet.
    letters[0] = Brv::CUnicodeSet();
    letters[1] = language->GetLetterSet(TLC_Prefixes) | language->GetLetterSet(TLC_Suffixes);
    letters[2] = language->GetLetterSet(TLC_InterwordPunctuators);
    IBaseLanguages* const baseLanguages = language->BaseLanguages();
    for (int i = 0; i < baseLanguages->Count(); i++) {
        const IBaseLanguage* const base = baseLanguages->Item(i);
        letters[0] = letters[0] | base->GetLetterSet(BLC_Alphabet);
        letters[1] = letters[1] | base->GetLetterSet(BLC_Prefixes) | base->GetLetterSet(BLC_Suffixes);
    }
}

const Brv::CClassRegistrar<CRecognizerInfo> registrar(L"TypographicRecognizerInfo");

} // namespace
