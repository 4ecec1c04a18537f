// The partition of a paragraph into lines, and whether its text continues a block before or
// goes on in the next one.
#pragma once

#include "Interfaces/IArray.h"

class ITextLine : public virtual Brv::IObject {
public:
    virtual int GetFirstCharIndex() const = 0;
    // The index behind the last character.
    virtual int GetLastCharIndex() const = 0;
    virtual int GetCharactersCount() const = 0;
};

class ITextLines : public IArray<ITextLine> {
public:
    virtual bool HasOverflowedHead() const = 0;
    virtual void SetOverflowedHead(bool hasHead) = 0;
    // A paragraph without overflowed tail is closed: it has an end position behind its text.
    virtual bool HasOverflowedTail() const = 0;
    virtual void SetOverflowedTail(bool hasTail) = 0;
};
