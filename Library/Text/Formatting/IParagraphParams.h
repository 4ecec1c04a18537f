// Paragraph formatting as clients see it: alignment, direction, spaces, indents, borders,
// background and the drop cap. Values are stored, never interpreted. Class name "Text::ParagraphParams".
#pragma once

#include "ObjectLibrary/Rational.h"
#include "Text/Formatting/IDropCapParams.h"

// The engine gives the values their meaning.
enum TParagraphAlignment : int {
    PA_DEFAULT = 0
};

// Which groups of fields change, are copied, or override the paragraph's style.
enum TParagraphParamsField : unsigned {
    PPF_ALIGNMENT = 0x1,
    PPF_RTL = 0x2,
    PPF_SPACE_BEFORE = 0x8,
    PPF_SPACE_AFTER = 0x10,
    PPF_FIRST_LINE_INDENT = 0x20,
    PPF_LEFT_INDENT = 0x40,
    PPF_RIGHT_INDENT = 0x80,
    PPF_LINE_SPACING = 0x100,
    PPF_BACKGROUND_COLOR = 0x200,
    PPF_DROP_CAP = 0x400,
    PPF_BORDERS = 0x800,
    PPF_COLOR_INDENTS = 0x1000,
    PPF_ALL = 0xFFFFFFFF
};

class IParagraphParams : public virtual Brv::IObject {
public:
    virtual void CopyFrom(const IParagraphParams* source, unsigned fields) = 0;
    virtual TParagraphAlignment GetAlignment() const = 0;
    virtual void SetAlignment(TParagraphAlignment alignment) = 0;
    virtual bool IsRTL() const = 0;
    virtual void SetRTL(bool isRtl) = 0;
    virtual int GetSpaceBefore() const = 0;
    virtual void SetSpaceBefore(int space) = 0;
    virtual int GetSpaceAfter() const = 0;
    virtual void SetSpaceAfter(int space) = 0;
    virtual int GetFirstLineIndent() const = 0;
    virtual void SetFirstLineIndent(int indent) = 0;
    virtual int GetLeftIndent() const = 0;
    virtual void SetLeftIndent(int indent) = 0;
    virtual int GetRightIndent() const = 0;
    virtual void SetRightIndent(int indent) = 0;
    // The indents of the coloured background box.
    virtual int GetLeftColorIndent() const = 0;
    virtual int GetRightColorIndent() const = 0;
    virtual int GetTopColorIndent() const = 0;
    virtual int GetBottomColorIndent() const = 0;
    virtual void SetColorIndents(int left, int top, int right, int bottom) = 0;
    // Five flags.
    virtual unsigned GetBorderFlags() const = 0;
    virtual void SetBorderFlags(unsigned flags) = 0;
    virtual int GetLineSpacing() const = 0;
    virtual Brv::rational GetLineSpacingRatio() const = 0;
    virtual bool IsFixedLineSpacing() const = 0;
    virtual void SetLineSpacing(int spacing, Brv::rational ratio, bool isFixed) = 0;
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;
    virtual IDropCapParams* DropCap() = 0;

    const IDropCapParams* DropCap() const { return const_cast<IParagraphParams*>(this)->DropCap(); }
};

class IParagraphParamsNotification {
public:
    virtual void NotifyBeforeChange(IParagraphParams*, unsigned) {}
    virtual void NotifyAfterChange(IParagraphParams*, unsigned) {}

protected:
    ~IParagraphParamsNotification() = default;
};
