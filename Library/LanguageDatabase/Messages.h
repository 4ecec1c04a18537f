// What the language database tells its users.
#pragma once

#include "ObjectLibrary/Messages.h"

// Raised when a text language is asked for by a name the database doesn't have; the text gets the
// language's external name.
inline constexpr Brv::CMessage ERR_EN_LANGUAGE_NOT_FOUND(L"ERR_EN_LANGUAGE_NOT_FOUND");
inline constexpr Brv::CMessage ERR_EN_CANT_COMPILE_REGULAR_EXPRESSION(L"ERR_EN_CANT_COMPILE_REGULAR_EXPRESSION");
inline constexpr Brv::CMessage ERR_EN_CANT_OPEN_LANGUAGE_DATABASE(L"ERR_EN_CANT_OPEN_LANGUAGE_DATABASE");
inline constexpr Brv::CMessage ERR_EN_DICTIONARY_TYPE_NOT_SUPPORTED(L"ERR_EN_DICTIONARY_TYPE_NOT_SUPPORTED");
inline constexpr Brv::CMessage ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED(L"ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED");
// For the day on which expressions may refer to dictionaries.
inline constexpr Brv::CMessage ERR_EN_REGEXP_DIC_NOT_FOUND(L"ERR_EN_REGEXP_DIC_NOT_FOUND");
inline constexpr Brv::CMessage ERR_EN_INVALID_REGEXP_DIC(L"ERR_EN_INVALID_REGEXP_DIC");

inline constexpr Brv::CMessage MSG_EN_PROHIBITING_DICTIONARY_NAME(L"MSG_EN_PROHIBITING_DICTIONARY_NAME");
// A yes-or-no question from OpenUserDictionaryExt, asked when a dictionary's language is not the
// one requested. Yes replaces the dictionary with an empty one.
inline constexpr Brv::CMessage MSG_EN_LANG_ID_MISMATCH(L"MSG_EN_LANG_ID_MISMATCH");
