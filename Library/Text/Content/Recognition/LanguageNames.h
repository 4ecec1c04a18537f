// The names of languages that the characters of one text refer to by a 16-bit index.
#pragma once

#include "Text/Model/IndexTable.h"

class CLanguageNames {
public:
    // The index of the empty name.
    static constexpr short NoName = -1;

    // Adds a name that is not there. An internal error, before any change, when there is no index left.
    short IndexOf(const Brv::CUnicodeString& name);
    // An index outside the table is an internal error.
    Brv::CUnicodeString NameAt(int index) const;
    bool Contains(int index) const { return index >= NoName && index < names.Size(); }

    // As an array of texts.
    void Serialize(Brv::CArchive& archive);
    void Check() const { names.Check(); }

private:
    CIndexTable<Brv::CUnicodeString> names;
};
