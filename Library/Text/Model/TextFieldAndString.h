// The field that a run of characters belongs to: its kind, and a text that goes with it.
//
// No field is TF_NONE, which never has a text.
#pragma once

#include "Text/Model/IAbstractText.h"

inline Brv::CArchive& operator<<(Brv::CArchive& archive, TTextField field)
{
    archive.WriteSmallValue(field);
    return archive;
}

inline Brv::CArchive& operator>>(Brv::CArchive& archive, TTextField& field)
{
    field = static_cast<TTextField>(archive.ReadSmallValue());
    return archive;
}

struct CTextFieldAndString {
    TTextField Field = TF_NONE;
    Brv::CUnicodeString String;

    CTextFieldAndString() noexcept = default;
    CTextFieldAndString(TTextField field, const Brv::CUnicodeString& string) : Field(field), String(string) {}

    bool operator==(const CTextFieldAndString&) const = default;

    void Serialize(Brv::CArchive& archive)
    {
        archive.Serialize(Field);
        archive.Serialize(String);
        if (archive.IsLoading() && Field == TF_NONE && !String.IsEmpty()) {
            archive.RaiseBadArchive();
        }
    }
};
