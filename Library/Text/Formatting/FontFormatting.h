// The character formatting that characters, font styles and drop caps hold.
//
//   modes     FMM_EDITABLE, FMM_EXACT, FMM_PDF: { bold, scaling, spacing, font size } each
//   fonts     FMM_EDITABLE and FMM_EXACT together, FMM_PDF: { name, family, manner } each
//   one value for all modes: italic, underlined, strikeout, small caps, colours, baseline rise
//
// A plain value: copies share the texts. Owners that must follow the changes hold a
// CFontFormattingWithNotify.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Text/Formatting/IFontFormatting.h"

// Each setter calls SendNotifyBefore while the old value still stands and SendNotifyAfter once the
// new one is in place, both with the FF_ bits concerned. A new setter has to do the same, or
// owners that follow the changes, such as font styles, miss it.
class CFontFormatting : public IFontFormatting {
public:
    CFontFormatting();
    explicit CFontFormatting(const IFontFormatting* source);

    bool IsBold(TFontMatchingMode mode) const override;
    void SetBold(bool isBold, TFontMatchingMode mode) override;
    bool IsItalic() const override { return (flags & FF_ITALIC) != 0; }
    void SetItalic(bool isItalic) override { setFlag(FF_ITALIC, isItalic); }
    bool IsUnderlined() const override { return (flags & FF_UNDERLINED) != 0; }
    void SetUnderlined(bool isUnderlined) override { setFlag(FF_UNDERLINED, isUnderlined); }
    bool IsStrikeout() const override { return (flags & FF_STRIKEOUT) != 0; }
    void SetStrikeout(bool isStrikeout) override { setFlag(FF_STRIKEOUT, isStrikeout); }
    bool IsSmallCaps() const override { return (flags & FF_SMALL_CAPS) != 0; }
    void SetSmallCaps(bool isSmallCaps) override { setFlag(FF_SMALL_CAPS, isSmallCaps); }
    int GetScaling(TFontMatchingMode mode) const override;
    void SetScaling(int scaling, TFontMatchingMode mode) override;
    int GetSpacing(TFontMatchingMode mode) const override;
    void SetSpacing(int spacing, TFontMatchingMode mode) override;
    int GetFontSize(TFontMatchingMode mode) const override;
    void SetFontSize(int size, TFontMatchingMode mode) override;
    Brv::CUnicodeString GetFontName(TFontMatchingMode mode) const override;
    TFontFamily GetFontFamily(TFontMatchingMode mode) const override;
    TCjkDrawingManner GetCjkDrawingManner(TFontMatchingMode mode) const override;
    void SetFont(Brv::CUnicodeString name, TFontFamily family, TCjkDrawingManner manner, TFontMatchingMode mode) override;
    unsigned GetColor() const override { return color; }
    void SetColor(unsigned newColor) override { setField(color, newColor, FF_COLOR); }
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    void SetBackgroundColor(unsigned newColor) override { setField(backgroundColor, newColor, FF_BACKGROUND_COLOR); }
    int GetBaseLineRise() const override { return baseLineRise; }
    void SetBaseLineRise(int rise) override { setField(baseLineRise, rise, FF_BASE_LINE_RISE); }

    // Both formattings are compared first, and nothing is written or reported if the chosen fields
    // agree in all modes.
    void CopyFrom(const IFontFormatting* source, unsigned fields) override;
    void Clean() override;
    // Gives every mode the values of the named one, the two fonts included. The change is reported
    // as FF_ALL, though flags and colours stay.
    void EqualizeModes(TFontMatchingMode mode) override;
    bool IsEqual(const IFontFormatting* other, unsigned fields, TFontMatchingMode mode) const override;
    unsigned GetDifferences(const IFontFormatting* other, TFontMatchingMode mode) const override;

    void Serialize(Brv::CArchive& archive) override;
    // Empty here, so a plain formatting changes silently. Neither hook is called by
    // CopyFromWithoutNotify.
    virtual void SendNotifyBefore(unsigned /*fields*/) {}
    virtual void SendNotifyAfter(unsigned /*fields*/) {}

    // For owners that report the change themselves.
    void CopyFromWithoutNotify(const IFontFormatting* source, unsigned fields);
    // The same for all formattings that are equal in these fields in all modes.
    static unsigned HashKey(const IFontFormatting* formatting, unsigned fields);

private:
    // The FMM_ values index the modes directly and FMM_ALL is the end of the range, so this count
    // has to agree with the enumeration. Another mode would also change what serializeModes
    // stores.
    static constexpr int modeCount = 3;
    struct CMode {
        bool IsBold = false;
        int Scaling = 1000;
        int Spacing = 0;
        int FontSize = 200;
    };
    // Equality covers name, family and manner together: a change in any one of them makes
    // GetDifferences report FF_FONT.
    struct CFont {
        Brv::CUnicodeString Name;
        TFontFamily Family = FFAM_UNDEFINED;
        TCjkDrawingManner Manner = CDM_DEFAULT;

        bool operator==(const CFont&) const = default;
    };

    CMode modes[modeCount];
    // Shared by FMM_EDITABLE and FMM_EXACT, so SetFont for either of them changes the font of
    // both.
    CFont font;
    CFont pdfFont;
    // Those of the bits FF_ITALIC, FF_UNDERLINED, FF_STRIKEOUT and FF_SMALL_CAPS that hold.
    unsigned flags = 0;
    unsigned color = 0;
    unsigned backgroundColor = 0xFFFFFFFF;
    int baseLineRise = 0;

    const CMode& modeToRead(TFontMatchingMode mode) const;
    const CFont& fontToRead(TFontMatchingMode mode) const;
    // Defined in the .cpp file, which holds all its uses, while setField has to be in the header
    // for the inline setters.
    template<class T>
    void setInModes(T CMode::*value, T newValue, TFontMatchingMode mode, TFontFormattingField field);
    template<class T>
    void setField(T& value, T newValue, TFontFormattingField field);
    void setFlag(TFontFormattingField field, bool isSet);
    // The three are called in this order, and each one starts reading where the one before has
    // stopped.
    void serializeFlags(Brv::CArchive& archive, int version);
    void serializeModes(Brv::CArchive& archive, int version);
    void serializeFonts(Brv::CArchive& archive, int version);
};

// Passes the hooks of the base class on to the advised sinks. The object itself can't be copied;
// values move across through CopyFrom, which reports them, or CopyFromWithoutNotify, which
// doesn't.
class CFontFormattingWithNotify :
    public CFontFormatting,
    public CNotifySourceImpl<INotifySource<IFontFormattingNotification>> {
public:
    CFontFormattingWithNotify() = default;
    CFontFormattingWithNotify(const CFontFormattingWithNotify&) = delete;
    CFontFormattingWithNotify& operator=(const CFontFormattingWithNotify&) = delete;

    void SendNotifyBefore(unsigned fields) override { notifySinks(&TSink::NotifyBeforeChange, this, fields); }
    void SendNotifyAfter(unsigned fields) override { notifySinks(&TSink::NotifyAfterChange, this, fields); }
};

// Reports even when the new value equals the old one. For a font style this makes the field
// overridden: setting the colour it already inherits turns it into a colour of its own.
template<class T>
void CFontFormatting::setField(T& value, T newValue, TFontFormattingField field)
{
    SendNotifyBefore(field);
    value = newValue;
    SendNotifyAfter(field);
}
