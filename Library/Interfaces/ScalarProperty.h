// The property values that hold one number, flag or text. They store the bare value, without a
// version.
#pragma once

#include "Interfaces/IScalarProperty.h"
#include "ObjectLibrary/Archive.h"

template<class T>
class CScalarProperty : public IScalarProperty<T> {
public:
    T Get() const override { return value; }
    void Set(T newValue) override { value = newValue; }

    void Serialize(Brv::CArchive& archive) override { archive.Serialize(value); }

private:
    static const T initialValue;

    T value = initialValue;
};

template<>
const int CScalarProperty<int>::initialValue;
template<>
const bool CScalarProperty<bool>::initialValue;
template<>
const Brv::CUnicodeString CScalarProperty<Brv::CUnicodeString>::initialValue;
