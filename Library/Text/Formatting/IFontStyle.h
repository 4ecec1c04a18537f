// A font style: the character formatting that characters refer to by identifier. It belongs
// to a paragraph style, whose base font gives it every field it does not override.
#pragma once

#include "Text/Formatting/IFontFormatting.h"
#include "Text/Formatting/StyleIdentifiers.h"

class IParagraphStyle;

class IFontStyle : public virtual Brv::IObject {
public:
    // Null when the style has none.
    virtual const IParagraphStyle* ParagraphStyle() const = 0;
    virtual CFontStyleId GetId() const = 0;
    virtual bool IsBaseFont() const = 0;
    // Takes the formatting and the overridden fields; identifier and paragraph style stay.
    virtual void CopyFrom(const IFontStyle* other) = 0;
    // Fields changed through the result become overridden.
    virtual IFontFormatting* Formatting() = 0;
    virtual unsigned GetOverriddenFields() const = 0;
    virtual void SetOverriddenFields(unsigned fields) = 0;

    const IFontFormatting* Formatting() const { return const_cast<IFontStyle*>(this)->Formatting(); }
};
