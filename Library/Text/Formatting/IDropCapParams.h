// The enlarged initial of a paragraph. How many characters form it is the paragraph's to say.
// Class name "Text::DropCapParams".
#pragma once

#include "Text/Formatting/IFontFormatting.h"

class IDropCapParams : public virtual Brv::IObject {
public:
    virtual void CopyFrom(const IDropCapParams* source) = 0;
    // Fields changed through the result become overridden.
    virtual IFontFormatting* Formatting() = 0;
    virtual unsigned GetOverriddenFields() const = 0;
    virtual void SetOverriddenFields(unsigned fields) = 0;
    virtual int GetIndent() const = 0;
    virtual void SetIndent(int indent) = 0;
    // The number of text lines that the drop cap spans, at least 1 once set.
    virtual int GetLineNum() const = 0;
    virtual void SetLineNum(int lineNum) = 0;
    // Whether it stands outside the text column.
    virtual bool IsOutside() const = 0;
    virtual void SetOutside(bool isOutside) = 0;

    const IFontFormatting* Formatting() const { return const_cast<IDropCapParams*>(this)->Formatting(); }
};
