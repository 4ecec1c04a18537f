// Word lists for dictionaries, and what dictionaries hold.
#pragma once

#include "Interfaces/Morphology/Engine.h"

#include <string>
#include <vector>

namespace Testing {

using TWords = std::vector<std::wstring>;

class CWordSource : public Morphology::IEnumWordForms {
public:
    // Takes a copy of the list, so the caller's words may change or go while the source is still
    // read.
    explicit CWordSource(const TWords& words) : words(words) {}

    void Reset() override { position = 0; }
    bool GetNextWordForm(Morphology::CWordForm& word) override
    {
        // With an empty list the first call already ends here; further calls keep returning false,
        // with word untouched, until Reset().
        if (position == words.size()) {
            return false;
        }
        word = { words[position].c_str(), 100 };
        position++;
        return true;
    }

private:
    TWords words;
    std::size_t position = 0;
};

// Reads on from where the source stands, without a Reset(), so a CWordSource that was read before
// gives only the rest of its words.
inline TWords AllWords(Morphology::IEnumWordForms& source)
{
    TWords words;
    Morphology::CWordForm word;
    while (source.GetNextWordForm(word)) {
        // The text becomes a string of its own, since the next call writes to the same word.
        words.emplace_back(word.Text.Ptr());
    }
    return words;
}

inline void WriteDictionary(const Brv::CUnicodeString& path, unsigned short language, const TWords& words)
{
    const Brv::CPtr<CWordSource> source(new CWordSource(words));
    Brv::CreateObject<Morphology::IEngine>(L"MorphologyEngine.5")->CreateDictionary(language, source, 0, path, nullptr, 0);
}

inline TWords ReadDictionary(const Brv::CUnicodeString& path)
{
    return AllWords(*Brv::CreateObject<Morphology::IEngine>(L"MorphologyEngine.5")
                         ->OpenUserDictionary(0, L"", L"", path)
                         ->EnumUserDictionary());
}

} // namespace Testing
