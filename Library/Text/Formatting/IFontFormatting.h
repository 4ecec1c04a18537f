// Character formatting as clients see it. Class name "Text::FontFormatting".
//
// Bold, scaling, spacing, size and font are held once per font matching mode; the other
// fields are the same in every mode. Lengths and colours are stored, never interpreted.
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/UnicodeString.h"

enum TFontMatchingMode : int {
    FMM_EDITABLE = 0,
    FMM_EXACT = 1,
    FMM_PDF = 2,
    // Setters change all three modes, getters read like FMM_EDITABLE, comparisons cover all.
    FMM_ALL = 3
};

enum TFontFamily : int {
    FFAM_SERIF = 0,
    FFAM_SANS_SERIF = 1,
    FFAM_MONOSPACE = 2,
    FFAM_UNDEFINED = 4
};

// The drawing manner of ideographic characters; the engine gives the values their meaning.
enum TCjkDrawingManner : int {
    CDM_DEFAULT = 0
};

// Which fields change, differ, are copied or are overridden.
enum TFontFormattingField : unsigned {
    FF_BOLD = 0x1,
    FF_ITALIC = 0x2,
    FF_UNDERLINED = 0x4,
    FF_STRIKEOUT = 0x8,
    FF_SMALL_CAPS = 0x10,
    FF_FONT_SIZE = 0x10000,
    // Name, family and drawing manner.
    FF_FONT = 0x20000,
    FF_SCALING = 0x40000,
    FF_SPACING = 0x80000,
    FF_COLOR = 0x100000,
    FF_BACKGROUND_COLOR = 0x200000,
    FF_BASE_LINE_RISE = 0x400000,
    FF_ALL = 0xFFFFFFFF
};

class IFontFormatting : public virtual Brv::IObject {
public:
    virtual bool IsBold(TFontMatchingMode mode) const = 0;
    virtual void SetBold(bool isBold, TFontMatchingMode mode) = 0;
    virtual bool IsItalic() const = 0;
    virtual void SetItalic(bool isItalic) = 0;
    virtual bool IsUnderlined() const = 0;
    virtual void SetUnderlined(bool isUnderlined) = 0;
    virtual bool IsStrikeout() const = 0;
    virtual void SetStrikeout(bool isStrikeout) = 0;
    virtual bool IsSmallCaps() const = 0;
    virtual void SetSmallCaps(bool isSmallCaps) = 0;
    virtual int GetScaling(TFontMatchingMode mode) const = 0;
    virtual void SetScaling(int scaling, TFontMatchingMode mode) = 0;
    virtual int GetSpacing(TFontMatchingMode mode) const = 0;
    virtual void SetSpacing(int spacing, TFontMatchingMode mode) = 0;
    virtual int GetFontSize(TFontMatchingMode mode) const = 0;
    // For all modes the differences between the modes stay.
    virtual void SetFontSize(int size, TFontMatchingMode mode) = 0;
    virtual Brv::CUnicodeString GetFontName(TFontMatchingMode mode) const = 0;
    virtual TFontFamily GetFontFamily(TFontMatchingMode mode) const = 0;
    virtual TCjkDrawingManner GetCjkDrawingManner(TFontMatchingMode mode) const = 0;
    virtual void SetFont(Brv::CUnicodeString name, TFontFamily family, TCjkDrawingManner manner, TFontMatchingMode mode) = 0;
    virtual unsigned GetColor() const = 0;
    virtual void SetColor(unsigned color) = 0;
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;
    virtual int GetBaseLineRise() const = 0;
    virtual void SetBaseLineRise(int rise) = 0;

    virtual void CopyFrom(const IFontFormatting* source, unsigned fields) = 0;
    virtual void Clean() = 0;
    // Makes all modes equal to one of them.
    virtual void EqualizeModes(TFontMatchingMode mode) = 0;
    virtual bool IsEqual(const IFontFormatting* other, unsigned fields, TFontMatchingMode mode) const = 0;
    virtual unsigned GetDifferences(const IFontFormatting* other, TFontMatchingMode mode) const = 0;
};

class IFontFormattingNotification {
public:
    virtual void NotifyBeforeChange(IFontFormatting*, unsigned) {}
    virtual void NotifyAfterChange(IFontFormatting*, unsigned) {}

protected:
    ~IFontFormattingNotification() = default;
};
