// Texts taken apart and put together by lines and separators.
//
// A line ends at LF, VT, FF, CR, LINE SEPARATOR or PARAGRAPH SEPARATOR; CR LF is one line break, any
// other pair is two. A line break at the very end begins no further line.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

// The position where the next line begins, or -1 when no line break follows. `lineEnd` becomes the
// position of the line break. Positions lie inside the text, its end included.
int FindNextLine(const wchar_t* text, int position, int& lineEnd);
// The position of the line break before `position`, or -1. `lineStart` becomes the position behind it.
int FindPrevLine(const wchar_t* text, int position, int& lineStart);

void SplitIntoLines(const wchar_t* text, Brv::CArray<Brv::CUnicodeString>& lines);
// Puts the indent before every line, empty ones included.
Brv::CUnicodeString Indent(const wchar_t* text, const wchar_t* indent);
// Breaks lines longer than `width` at white space, which goes there, or inside a word that is longer
// itself. Every line break becomes `lineBreak`.
Brv::CUnicodeString Wrap(const wchar_t* text, const wchar_t* lineBreak, int width);

enum TSplitFlags : unsigned {
    SF_TrimParts = 1,
    // Parts that are empty after trimming.
    SF_SkipEmptyParts = 2
};

// Without flags, n separators give n + 1 parts.
void Split(const wchar_t* text, const wchar_t* separator, Brv::CArray<Brv::CUnicodeString>& parts, unsigned flags);
Brv::CUnicodeString Join(const Brv::CArray<Brv::CUnicodeString>& strings, const wchar_t* separator);
Brv::CUnicodeString Trim(const Brv::CUnicodeString& text);
