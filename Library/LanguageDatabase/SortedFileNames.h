// File names in which a name is found without regard to case.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/FileSystem.h"

#include <algorithm>

class CSortedFileNames {
public:
    CSortedFileNames() = default;
    explicit CSortedFileNames(const Brv::CArray<Brv::CUnicodeString>& source) :
        names(source)
    {
        // Contains searches by halves, so the copy must be sorted in the very order that it
        // searches with.
        std::sort(names.begin(), names.end(), isBefore);
    }

    bool Contains(const Brv::CUnicodeString& name) const { return std::binary_search(names.begin(), names.end(), name, isBefore); }

private:
    Brv::CArray<Brv::CUnicodeString> names;

    static bool isBefore(const Brv::CUnicodeString& a, const Brv::CUnicodeString& b)
    {
        // Equal names have to give false, as std::sort and std::binary_search both need a strict
        // order.
        return Brv::FileSystem::CmpNames(a, b) < 0;
    }
};
