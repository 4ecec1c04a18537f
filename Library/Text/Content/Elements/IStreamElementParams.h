// How a table, a picture or a barcode is placed in the stream of a page.
#pragma once

#include "BrevoObjects/Object.h"

// The engine gives the other values their meaning.
enum TStreamElementAlignment : int {
    // The two indents place the element.
    SEA_BY_INDENTS = 0
};

class IStreamElementParams : public virtual Brv::IObject {
public:
    virtual void CopyFrom(const IStreamElementParams* source) = 0;
    virtual void Clean() = 0;
    virtual TStreamElementAlignment GetAlignment() const = 0;
    // Any alignment of its own takes the indents back to 0, and setting an indent ends the alignment.
    virtual void SetAlignment(TStreamElementAlignment alignment) = 0;
    virtual int GetLeftIndent() const = 0;
    virtual void SetLeftIndent(int indent) = 0;
    virtual int GetRightIndent() const = 0;
    virtual void SetRightIndent(int indent) = 0;
    // Never negative.
    virtual int GetSpaceBefore() const = 0;
    virtual void SetSpaceBefore(int space) = 0;
    virtual int GetSpaceAfter() const = 0;
    virtual void SetSpaceAfter(int space) = 0;
};
