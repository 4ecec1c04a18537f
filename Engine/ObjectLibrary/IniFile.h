// Settings in a text file of sections, read once:
//
//   [Folders]
//   Patterns = ../patterns
//
// Names of sections and keys are compared without regard to case; lines that begin with ';'
// are comments. The first of several equal keys counts.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

class CIniFile {
public:
    // A missing file is an empty one.
    explicit CIniFile(const CUnicodeString& path);

    CUnicodeString GetString(const CUnicodeString& section, const CUnicodeString& key, const CUnicodeString& defaultValue) const;

private:
    struct CEntry {
        CUnicodeString Section;
        CUnicodeString Key;
        CUnicodeString Value;
    };

    CArray<CEntry> entries;
};

} // namespace Brv
