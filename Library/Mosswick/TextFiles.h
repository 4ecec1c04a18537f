// Text files in any encoding, named by its code page:
//
//   1200     UTF-16, low byte first     begins with FF FE
//   1201     UTF-16, high byte first    begins with FE FF
//   65001    UTF-8                      may begin with EF BB BF
//   others   8-bit code pages; 0 is the system's own, UTF-8 as well
//
// The two marks of UTF-16 count more than the code page that a reader asks for.
#pragma once

#include "ObjectLibrary/BaseFile.h"

unsigned DetectTextEncoding(const void* data, int size, unsigned defaultCodePage);

// Malformed UTF-16 raises ERR_BAD_TEXT_FILE. Zeros become spaces, so that the whole text can be
// passed on as a terminated one.
Brv::CUnicodeString ReadText(const void* data, int size, unsigned codePage);
// From the file's position to its end.
Brv::CUnicodeString ReadTextFile(Brv::CBaseFile* file, unsigned codePage);
Brv::CUnicodeString ReadTextFile(const Brv::CUnicodeString& fileName, unsigned codePage);
// Without a module, from the first one that holds such a resource.
Brv::CUnicodeString ReadTextResource(const wchar_t* name, const wchar_t* type, unsigned codePage, void* module);

// The text as it is, behind the encoding's mark when the file's position is 0.
void WriteTextFile(Brv::CBaseFile* file, const Brv::CUnicodeString& text, unsigned codePage);
void WriteTextFile(const Brv::CUnicodeString& fileName, const Brv::CUnicodeString& text, unsigned codePage);
