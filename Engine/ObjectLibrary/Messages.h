// Messages for people: a message is named by its identifier; its text comes from the
// library's message table, or is the identifier itself when the table has none.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

class CMessage {
public:
    constexpr explicit CMessage(const wchar_t* identifier) : identifier(identifier) {}

    const wchar_t* Identifier() const { return identifier; }
    CUnicodeString UnicodeStr() const;
    // The text with its parameters %1, %2 ... filled in.
    CUnicodeString SubstParam(const CUnicodeString& p1, const CUnicodeString& p2 = CUnicodeString(),
        const CUnicodeString& p3 = CUnicodeString(), const CUnicodeString& p4 = CUnicodeString(),
        const CUnicodeString& p5 = CUnicodeString(), const CUnicodeString& p6 = CUnicodeString()) const;

private:
    const wchar_t* identifier;
};

inline bool operator==(const CMessage& a, const CMessage& b) { return std::wcscmp(a.Identifier(), b.Identifier()) == 0; }

inline constexpr CMessage ERR_BAD_ARCHIVE(L"ERR_BAD_ARCHIVE");
inline constexpr CMessage ERR_BAD_ARCHIVE_VERSION(L"ERR_BAD_ARCHIVE_VERSION");
inline constexpr CMessage ERR_BAD_TEXT_FILE(L"ERR_BAD_TEXT_FILE");
inline constexpr CMessage ERR_NO_GDI_RESOURCE(L"ERR_NO_GDI_RESOURCE");
inline constexpr CMessage MSG_MEMORY_FILE(L"MSG_MEMORY_FILE");

} // namespace Brv
