// The names of the fonts and languages of characters, which refer to them by 16-bit index. They
// belong to a text, or to the recognition variants of a word.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Model/IndexTable.h"

#include <climits>

namespace OldText {

class CNameTables {
public:
    COwnerLink<CNameTables> Link() const { return anchor.Link(); }

    // Each adds the name when it isn't there.
    short GetLanguageIndex(const Brv::CUnicodeString& name) { return indexOf(languages, name); }
    short GetFontIndex(const Brv::CUnicodeString& name) { return indexOf(fonts, name); }
    // An index without a name, as damaged archives have them, gives an empty one.
    Brv::CUnicodeString GetLanguage(short index) const { return nameAt(languages, index); }
    Brv::CUnicodeString GetFont(short index) const { return nameAt(fonts, index); }

    void Serialize(Brv::CArchive& archive)
    {
        archive.Serialize(languages);
        archive.Serialize(fonts);
    }

private:
    CIndexTable<Brv::CUnicodeString> languages;
    CIndexTable<Brv::CUnicodeString> fonts;
    const COwnerAnchor<CNameTables> anchor{ this };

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
