// The words of a client's plain-text list, as the morphology engine takes them.
//
//   #lid 1049
//   one two three
//   four five
//
// The header, which may be missing, names the language by its locale identifier. The words come
// by their place in the lines: one, four, two, five, three.
//
// The file is in UTF-8, or else in the code page of the language.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/Morphology/Engine.h"

class CEnumCustomDictionaryWords : public Morphology::IEnumWordForms {
public:
    // Reads the whole file.
    explicit CEnumCustomDictionaryWords(const Brv::CUnicodeString& path);

    unsigned short Language() const { return language; }

    void Reset() override { position = 0; }
    bool GetNextWordForm(Morphology::CWordForm& word) override;

private:
    unsigned short language = 0;
    Brv::CArray<Brv::CUnicodeString> words;
    int position = 0;

    // Tells whether there is a header.
    bool initLanguage(const Brv::CArray<Brv::CUnicodeString>& lines);
    void split(const Brv::CArray<Brv::CUnicodeString>& lines);
};
