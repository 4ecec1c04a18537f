/*
 * Keeps the formatting of a style and the mask of its overridden fields in step with the base
 * font, the list that finds styles by content, and the storage. A change made through Formatting()
 * comes back as NotifyAfterChange, which marks the fields as overridden, has the list hash the
 * style anew and tells the storage. Values of the base font are copied without a notification,
 * since they would otherwise count as overridden.
 */
#include "Text/Formatting/FontStyle.h"

#include "ObjectLibrary/Archive.h"
#include "Text/Formatting/FontStyleList.h"

namespace {

constexpr const wchar_t* unitName = L"Text/FontStyle";

CFontStyleId makeId()
{
    CFontStyleId id;
    id.CreateAsGuid();
    return id;
}

} // namespace

CFontStyle::CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle) :
    CFontStyle(source, paragraphStyle, makeId())
{
}

CFontStyle::CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle, const CFontStyleId& id) :
    link(LinkTo(source, unitName)),
    paragraphStyleId(safeGetParagraphStyleId(paragraphStyle)),
    id(id)
{
    Brv::Require(!id.IsNull(), unitName);
    formatting->Advise(this, 0);
}

CFontStyle::CFontStyle(CStyleStorageNotifySource* source, const IParagraphStyle* paragraphStyle, const CFontStyle* other) :
    link(LinkTo(source, unitName)),
    paragraphStyleId(safeGetParagraphStyleId(paragraphStyle))
{
    Brv::Require(other != nullptr, unitName);
    id = other->id;
    // If the other is a base font, its overridden fields read as 0, and the new style overrides
    // nothing.
    SetFormattingWithoutNotify(other->Formatting(), other->GetOverriddenFields());
    formatting->Advise(this, 0);
}

CParagraphStyleId CFontStyle::safeGetParagraphStyleId(const IParagraphStyle* paragraphStyle)
{
    return paragraphStyle != nullptr ? paragraphStyle->GetId() : CParagraphStyleId();
}

const IParagraphStyle* CFontStyle::ParagraphStyle() const
{
    if (paragraphStyleId.IsNull()) {
        return nullptr;
    }
    const IStyleStorage* const storage = link.Get(unitName)->Storage();
    const IParagraphStyle* const paragraphStyle = storage != nullptr ? storage->GetParagraphStyleById(paragraphStyleId) : nullptr;
    // Null is returned only for a style made without a paragraph style. An identifier that the
    // storage can't resolve is an error.
    Brv::Require(paragraphStyle != nullptr, unitName);
    return paragraphStyle;
}

bool CFontStyle::IsLost() const
{
    // Uses Find and tests each step, so that it can answer where ParagraphStyle() would fail.
    const CStyleStorageNotifySource* const source = link.Find();
    return source == nullptr || source->Storage() == nullptr
        || source->Storage()->GetParagraphStyleById(paragraphStyleId) == nullptr;
}

bool CFontStyle::IsBaseFont() const
{
    const IParagraphStyle* const paragraphStyle = ParagraphStyle();
    return paragraphStyle != nullptr && paragraphStyle->BaseFont() == this;
}

IFontFormatting* CFontStyle::Formatting()
{
    FollowBaseFont();
    return formatting;
}

// Takes the fields from the base font, if there is one and it is another style.
void CFontStyle::inherit(unsigned fields)
{
    const IParagraphStyle* const paragraphStyle = ParagraphStyle();
    Brv::Require(paragraphStyle != nullptr, unitName);
    const IFontStyle* const baseFont = paragraphStyle->BaseFont();
    if (fields != 0 && baseFont != nullptr && baseFont != this) {
        // Taking the base font's Formatting() brings that one up to date too. The list needs no
        // update, as keys cover overridden fields only.
        formatting->CopyFromWithoutNotify(baseFont->Formatting(), fields);
    }
}

void CFontStyle::CopyFrom(const IFontStyle* other)
{
    Brv::Require(other != nullptr && ParagraphStyle() != nullptr, unitName);
    formatting->CopyFromWithoutNotify(other->Formatting(), FF_ALL);
    // Fields that only this style had overridden now come from its own base font, not from the
    // other style.
    SetOverriddenFields(other->GetOverriddenFields());
    link.Get(unitName)->SendNotifyAfterFontStyleChange(this, FF_ALL, FF_ALL);
}

void CFontStyle::SetOverriddenFields(unsigned fields)
{
    // From bold and colour to colour and italic, bold is released and taken from the base font,
    // while italic keeps its present value and becomes the style's own.
    const unsigned released = overriddenFields & ~fields;
    inherit(released);
    setOverriddenFields(fields);
    link.Get(unitName)->SendNotifyAfterFontStyleChange(this, released, FF_ALL);
}

void CFontStyle::NotifyAfterChange(IFontFormatting* changed, unsigned fields)
{
    Brv::Require(changed == formatting.Ptr(), unitName);
    setOverriddenFields(overriddenFields | fields);
    link.Get(unitName)->SendNotifyAfterFontStyleChange(this, fields, fields);
}

void CFontStyle::SetFormattingWithoutNotify(const IFontFormatting* source, unsigned newOverriddenFields)
{
    // The values have to be in place before the mask is set, because that is when the list
    // computes the key.
    formatting->CopyFromWithoutNotify(source, FF_ALL);
    setOverriddenFields(newOverriddenFields);
}

void CFontStyle::setOverriddenFields(unsigned fields)
{
    overriddenFields = fields;
    // Needed even if the mask stays the same: the key also covers the values, which may have
    // changed.
    if (list != nullptr) {
        list->Update(placeInList);
    }
}

bool CFontStyle::Overrides(const IFontFormatting* values, unsigned fields) const
{
    // The cheap comparison of masks comes first, the lookup through the storage last. A base font
    // doesn't match, whatever its mask.
    return overriddenFields == fields && values->IsEqual(formatting, fields, FMM_ALL) && !IsBaseFont();
}

void CFontStyle::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (version < 1) {
        id.ReadFromArchiveAsString(archive);
    } else {
        archive.Serialize(id);
    }
    formatting->Serialize(archive);
    unsigned fields = overriddenFields;
    archive.Serialize(fields);
    if (archive.IsLoading()) {
        if (id.IsNull()) {
            archive.RaiseBadArchive();
        }
        // The load of the formatting has set them all.
        setOverriddenFields(fields);
    }
}
