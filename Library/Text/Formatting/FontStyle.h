// Character formatting that a style storage keeps under an identifier, for characters to refer to.
//
//   overridden fields   set by the style itself
//   all others          those of the paragraph style's base font, fetched by Formatting()
//
// A base font is a font style too: the one that its paragraph style names. The paragraph style
// is held by identifier and found through the storage each time, so a style that is still held
// after its page was saved follows the document's paragraph style.
#pragma once

#include "Text/Formatting/FontFormatting.h"
#include "Text/Formatting/StyleStorageNotifySource.h"

class CFontStyleList;

class CFontStyle : public IFontStyle, public IFontFormattingNotification {
public:
    // With an identifier of its own.
    CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle);
    CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle, const CFontStyleId& id);
    // The other's identifier, formatting and overridden fields.
    CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle, const CFontStyle* other);
    CFontStyle(const CFontStyle&) = delete;
    CFontStyle& operator=(const CFontStyle&) = delete;
    ~CFontStyle() override { formatting->Unadvise(this); }

    using IFontStyle::Formatting;

    const IParagraphStyle* ParagraphStyle() const override;
    CFontStyleId GetId() const override { return id; }
    bool IsBaseFont() const override;
    void CopyFrom(const IFontStyle* other) override;
    IFontFormatting* Formatting() override;
    // None for a base font.
    unsigned GetOverriddenFields() const override { return IsBaseFont() ? 0 : overriddenFields; }
    // The released fields follow the base font again.
    void SetOverriddenFields(unsigned fields) override;

    void NotifyAfterChange(IFontFormatting* changed, unsigned fields) override;
    void Serialize(Brv::CArchive& archive) override;

    void SetParagraphStyle(const IParagraphStyle* paragraphStyle) { paragraphStyleId = safeGetParagraphStyleId(paragraphStyle); }
    const CParagraphStyleId& ParagraphStyleId() const { return paragraphStyleId; }
    // Whether a client holds it longer than its storage or its paragraph style is there. Then nothing but its
    // identifiers and how it looked when that was last asked can be told.
    bool IsLost() const;
    const IFontFormatting* LastFormatting() const { return formatting; }
    static CParagraphStyleId safeGetParagraphStyleId(const IParagraphStyle* paragraphStyle);
    bool IsOf(const CStyleStorageNotifySource& source) const { return link.Find() == &source; }
    // For storages, which report the finished style.
    void SetFormattingWithoutNotify(const IFontFormatting* source, unsigned newOverriddenFields);
    // Takes from the base font, as it is now, what the style doesn't override.
    void FollowBaseFont() { inherit(~overriddenFields); }
    // Gives what the style had from its base font when that was last asked, whether or not it is at hand.
    void CopyInheritedTo(IFontFormatting* target) const { target->CopyFrom(formatting, FF_ALL & ~overriddenFields); }
    // Whether the style overrides exactly these fields, with the values of the formatting.
    bool Overrides(const IFontFormatting* values, unsigned fields) const;

private:
    // Keeps the place of the style and hears of each change to what the style overrides.
    friend class CFontStyleList;

    const COwnerLink<CStyleStorageNotifySource> link;
    CParagraphStyleId paragraphStyleId;
    CFontStyleId id;
    const Brv::CPtr<CFontFormattingWithNotify> formatting{ new CFontFormattingWithNotify };
    unsigned overriddenFields = 0;
    CFontStyleList* list = nullptr;
    int placeInList = -1;

    void inherit(unsigned fields);
    void setOverriddenFields(unsigned fields);
};
