/*
 * Changes, copies, compares and stores the formatting of a paragraph. A change is framed by
 * SendNotifyBefore and SendNotifyAfter with the groups concerned; these do nothing in the base
 * class, and the notifying class passes them to its sinks. That class also listens to its drop cap
 * and reports the changes there as its own. The borders, the fixed line spacing and the direction
 * share one field, so writing one of them has to keep the bits of the others.
 */
#include "Text/Formatting/ParagraphParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/RaisedFlag.h"
#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/ParagraphParams";

const Brv::CClassRegistrar<CParagraphParams> registrar(L"Text::ParagraphParams");

} // namespace

void CParagraphParams::SetColorIndents(int left, int top, int right, int bottom)
{
    // The four indents are one group: they are compared together and reported as one change.
    setField(colorIndents, CIndents{ left, top, right, bottom }, PPF_COLOR_INDENTS);
}

void CParagraphParams::SetBorderFlags(unsigned newFlags)
{
    if (newFlags == GetBorderFlags()) {
        return;
    }
    SendNotifyBefore(PPF_BORDERS);
    // With flags 0x20003 and new borders 0x05, the old border bits go and 0x20005 is left:
    // right-to-left text stays so.
    flags = (flags & ~borderFlags) | (newFlags & borderFlags);
    SendNotifyAfter(PPF_BORDERS);
}

void CParagraphParams::SetLineSpacing(int spacing, Brv::rational ratio, bool isFixed)
{
    // Ratios are compared by value: 2/4 changes nothing in 1/2.
    if (isFixed == IsFixedLineSpacing() && spacing == lineSpacing && ratio == lineSpacingRatio) {
        return;
    }
    SendNotifyBefore(PPF_LINE_SPACING);
    lineSpacing = spacing;
    lineSpacingRatio = ratio;
    flags = withFlag(fixedLineSpacingFlag, isFixed);
    SendNotifyAfter(PPF_LINE_SPACING);
}

void CParagraphParams::CopyFrom(const IParagraphParams* source, unsigned fields)
{
    // The comparison covers the whole formatting, not just the asked fields. If the source differs
    // only in alignment and the left indent is asked for, the sinks are notified although no value
    // changes.
    if (fields == 0 || IsEqual(source)) {
        return;
    }
    SendNotifyBefore(fields);
    CopyFromWithoutNotify(source, fields);
    SendNotifyAfter(fields);
}

void CParagraphParams::CopyFromWithoutNotify(const IParagraphParams* source, unsigned fields)
{
    Brv::Require(source != nullptr, unitName);
    if (source == this) {
        return;
    }
    if ((fields & PPF_DROP_CAP) != 0) {
        // Without its own notification, as the caller reports the drop cap with the other groups;
        // otherwise sinks would hear of it twice.
        dropCap->CopyFromWithoutNotify(source->DropCap());
    }
    const auto copy = [&](unsigned group, auto& field, auto value) {
        if ((fields & group) != 0) {
            field = value;
        }
    };
    copy(PPF_ALIGNMENT, alignment, source->GetAlignment());
    // Three groups write to flags. Their new value is worked out anew for each call, so it
    // includes what the calls before have set; values prepared in advance would undo one another.
    copy(PPF_RTL, flags, withFlag(rtlFlag, source->IsRTL()));
    copy(PPF_SPACE_BEFORE, spaceBefore, source->GetSpaceBefore());
    copy(PPF_SPACE_AFTER, spaceAfter, source->GetSpaceAfter());
    copy(PPF_FIRST_LINE_INDENT, firstLineIndent, source->GetFirstLineIndent());
    copy(PPF_LEFT_INDENT, leftIndent, source->GetLeftIndent());
    copy(PPF_RIGHT_INDENT, rightIndent, source->GetRightIndent());
    copy(PPF_LINE_SPACING, lineSpacing, source->GetLineSpacing());
    copy(PPF_LINE_SPACING, lineSpacingRatio, source->GetLineSpacingRatio());
    copy(PPF_LINE_SPACING, flags, withFlag(fixedLineSpacingFlag, source->IsFixedLineSpacing()));
    copy(PPF_BACKGROUND_COLOR, backgroundColor, source->GetBackgroundColor());
    copy(PPF_BORDERS, flags, (flags & ~borderFlags) | (source->GetBorderFlags() & borderFlags));
    copy(PPF_COLOR_INDENTS, colorIndents, colorIndentsOf(source));
}

// As stored: here 2/4 differs from 1/2.
bool CParagraphParams::IsEqual(const IParagraphParams* other) const
{
    Brv::Require(other != nullptr, unitName);
    // The parts are compared singly, so CopyFrom does replace 1/2 by 2/4 and reports it, while
    // SetLineSpacing leaves 1/2 in place.
    const Brv::rational otherRatio = other->GetLineSpacingRatio();
    return alignment == other->GetAlignment() && IsRTL() == other->IsRTL() && spaceBefore == other->GetSpaceBefore()
        && spaceAfter == other->GetSpaceAfter() && firstLineIndent == other->GetFirstLineIndent()
        && leftIndent == other->GetLeftIndent() && rightIndent == other->GetRightIndent()
        && colorIndents == colorIndentsOf(other) && GetBorderFlags() == other->GetBorderFlags()
        && lineSpacing == other->GetLineSpacing() && lineSpacingRatio.numerator == otherRatio.numerator
        && lineSpacingRatio.denominator == otherRatio.denominator && IsFixedLineSpacing() == other->IsFixedLineSpacing()
        && backgroundColor == other->GetBackgroundColor() && dropCap->IsEqual(other->DropCap());
}

CParagraphParams::CIndents CParagraphParams::colorIndentsOf(const IParagraphParams* params)
{
    // Read through the interface, as the source may be of another class.
    return { params->GetLeftColorIndent(), params->GetTopColorIndent(), params->GetRightColorIndent(),
        params->GetBottomColorIndent() };
}

void CParagraphParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    // Loading and storing share this sequence, so the order of the calls is the stored format. A
    // new field needs a new version and a condition like the one below.
    dropCap->Serialize(archive);
    serializeFlags(archive, version);
    archive.SerializeSmallValue(alignment);
    archive.Serialize(spaceBefore);
    archive.Serialize(spaceAfter);
    archive.Serialize(firstLineIndent);
    archive.Serialize(leftIndent);
    archive.Serialize(rightIndent);
    archive.Serialize(lineSpacing);
    archive.Serialize(lineSpacingRatio);
    archive.Serialize(backgroundColor);
    if (version >= 2) {
        archive.SerializeSmallValue(colorIndents.Left);
        archive.SerializeSmallValue(colorIndents.Top);
        archive.SerializeSmallValue(colorIndents.Right);
        archive.SerializeSmallValue(colorIndents.Bottom);
    }
}

void CParagraphParams::serializeFlags(Brv::CArchive& archive, int version)
{
    archive.Serialize(flags);
    if (archive.IsStoring()) {
        return;
    }
    if (version < 1) {
        // Only two flags, in the lowest bits.
        if (flags >= 4) {
            archive.RaiseBadArchive();
        }
        // The old bit 0 becomes fixed line spacing and bit 1 right-to-left: a stored 3 turns into
        // 0x30000. There were no borders to read.
        flags <<= 16;
    }
    // Unknown bits from the archive are dropped, so they aren't stored again.
    flags &= borderFlags | fixedLineSpacingFlag | rtlFlag;
}

void CParagraphParamsWithNotify::Serialize(Brv::CArchive& archive)
{
    if (archive.IsStoring()) {
        CParagraphParams::Serialize(archive);
        return;
    }
    SendNotifyBefore(PPF_ALL);
    {
        // The flag silences the setters' and the drop cap's notifications during the load. The
        // block ends before SendNotifyAfter, which would otherwise be silenced too. If the load
        // throws, the sinks get no closing notification.
        const Brv::CRaisedFlag loading(isLoading);
        CParagraphParams::Serialize(archive);
    }
    SendNotifyAfter(PPF_ALL);
}

void CParagraphParamsWithNotify::SendNotifyBefore(unsigned fields)
{
    if (!isLoading) {
        notifySinks(&IParagraphParamsNotification::NotifyBeforeChange, this, fields);
    }
}

void CParagraphParamsWithNotify::SendNotifyAfter(unsigned fields)
{
    if (!isLoading) {
        notifySinks(&IParagraphParamsNotification::NotifyAfterChange, this, fields);
    }
}

void CParagraphParamsWithNotify::NotifyBeforeChange(Brv::IObject* changed)
{
    // The constructor subscribes to the drop cap alone, so a call from another object is an
    // internal error.
    requireDropCap(changed);
    SendNotifyBefore(PPF_DROP_CAP);
}

void CParagraphParamsWithNotify::NotifyAfterChange(Brv::IObject* changed)
{
    requireDropCap(changed);
    SendNotifyAfter(PPF_DROP_CAP);
}

void CParagraphParamsWithNotify::requireDropCap(const Brv::IObject* object) const
{
    Brv::Require(object == dropCap.Ptr(), unitName);
}
