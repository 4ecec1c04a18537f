// How a text stands on its page: what the page texts let clients change and undo besides the text
// itself. Each setter leaves an equal value alone; otherwise it notifies and is undoable.
#pragma once

#include "Interfaces/DocumentProcessing/Orientation.h"

// The engine gives the values their meaning.
enum TTextRole : int {
    // The role of a new text.
    TR_DEFAULT = 7
};

class ITextLayoutParams : public virtual Brv::IObject {
public:
    // Null when none was ever set.
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    virtual void SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation) = 0;
    // Back to null.
    virtual void ClearTextOrientation() = 0;
    virtual TTextRole GetTextRole() const = 0;
    virtual void SetTextRole(TTextRole role) = 0;
    virtual int GetColumnNum() const = 0;
    virtual void SetColumnNum(int column) = 0;
};
