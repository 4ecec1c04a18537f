// A text that grows at its end: `stream << a << b`.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

class CTextStream {
public:
    const CUnicodeString& Text() const { return text; }
    void Write(const CUnicodeString& addition) { text += addition; }

private:
    CUnicodeString text;
};

inline CTextStream& operator<<(CTextStream& stream, const CUnicodeString& text)
{
    stream.Write(text);
    return stream;
}

} // namespace Brv
