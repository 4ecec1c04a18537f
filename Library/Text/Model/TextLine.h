// A line of a paragraph: the characters First, First + 1, ... of its text.
#pragma once

#include "Text/Model/ITextLines.h"

class CTextLine : public ITextLine {
public:
    int First;
    int Count;

    CTextLine(int first, int count) : First(first), Count(count) {}

    int End() const { return First + Count; }

    int GetFirstCharIndex() const override { return First; }
    int GetLastCharIndex() const override { return End(); }
    int GetCharactersCount() const override { return Count; }
};
