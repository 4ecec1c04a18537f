// The names of the fonts and languages of characters, which refer to them by 16-bit index. They
// belong to a text, or to the recognition variants of a word.
#pragma once

#include "Text/Model/IndexTable.h"

#include <climits>

namespace OldText {

struct CNameTables {
    CIndexTable<Brv::CUnicodeString> Languages;
    CIndexTable<Brv::CUnicodeString> Fonts;

    // Each adds the name when it isn't there.
    short GetLanguageIndex(const Brv::CUnicodeString& name) { return indexOf(Languages, name); }
    short GetFontIndex(const Brv::CUnicodeString& name) { return indexOf(Fonts, name); }
    // An index without a name, as damaged archives have them, gives an empty one.
    Brv::CUnicodeString GetLanguage(short index) const { return nameAt(Languages, index); }
    Brv::CUnicodeString GetFont(short index) const { return nameAt(Fonts, index); }

    void Serialize(Brv::CArchive& archive)
    {
        archive.Serialize(Languages);
        archive.Serialize(Fonts);
    }

private:
    static short indexOf(CIndexTable<Brv::CUnicodeString>& table, const Brv::CUnicodeString& name)
    {
        const unsigned short index = table.IndexOf(name);
        Brv::Require(index <= SHRT_MAX, L"OldText/NameTables");
        return static_cast<short>(index);
    }
    static Brv::CUnicodeString nameAt(const CIndexTable<Brv::CUnicodeString>& table, short index)
    {
        return index >= 0 && index < table.Size() ? table[index] : Brv::CUnicodeString();
    }
};

} // namespace OldText
