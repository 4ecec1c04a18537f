// The identifiers that mean "no list template" and "no list instance".
#pragma once

#include "ObjectLibrary/UnicodeString.h"

inline constinit const Brv::CUnicodeString UndefinedListTemplateId;
inline constinit const Brv::CUnicodeString UndefinedListInstanceId;
