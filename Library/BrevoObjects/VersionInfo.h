// Versions as text, "1.2.3.4".
#pragma once

#include "ObjectLibrary/UnicodeString.h"
#include "ObjectLibrary/Version.h"

namespace Brv {

// False, and the version as it was, when the text is not four numbers joined by dots.
inline bool Value(const CUnicodeString& text, CVersion& version)
{
    const int first = text.Find(L'.');
    const int second = first < 0 ? -1 : text.Find(L'.', first + 1);
    const int third = second < 0 ? -1 : text.Find(L'.', second + 1);
    CVersion result;
    if (third < 0 || !text.Mid(0, first).Value(result.Major, 10) || !text.Mid(first + 1, second - first - 1).Value(result.Minor, 10)
        || !text.Mid(second + 1, third - second - 1).Value(result.Build, 10)
        || !text.Mid(third + 1, text.Length()).Value(result.Revision, 10) || !result.IsValid()) {
        return false;
    }
    version = result;
    return true;
}

} // namespace Brv
