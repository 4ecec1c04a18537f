/*
 * Holds the formatting values of a paragraph and wraps their changes in notification and undo. The
 * setters first compare, so that setting an equal value leaves no trace, then call beforeChange,
 * assign, and call afterChange. CopyFrom and loading through Serialize do not compare and count as
 * one change each. Both ways of loading share serializeData, which also stores and reads the older
 * layouts.
 */
#include "OldText/ParagraphParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/SerializationUndoEvent.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraphParams";

const Brv::CClassRegistrar<CParagraphParams> paragraphParamsRegistrar(L"ParagraphParams");

void skipInts(Brv::CArchive& archive, int count)
{
    int unused = 0;
    for (int i = 0; i < count; i++) {
        archive >> unused;
    }
}

} // namespace

void CParagraphTabInfo::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Position);
    archive.SerializeSmallValue(Kind);
    unsigned short character = static_cast<unsigned short>(Character);
    archive.Serialize(character);
    // The member is written back only on loading, so storing leaves the object alone.
    if (archive.IsLoading()) {
        Character = character;
    }
}

void CParagraphParams::beforeChange()
{
    SendGenericBeforeChangeNotify();
    // The event has to be made while the old values are still in place.
    CSerializationUndoEvent<CParagraphParams>::AddToStack(GetUndoStack(), this);
}

void CParagraphParams::setValue(int& value, int newValue)
{
    if (value == newValue) {
        return;
    }
    beforeChange();
    value = newValue;
    afterChange();
}

void CParagraphParams::ChangeAttributes(unsigned mask, unsigned values)
{
    // Tests whether the bits would come out the same. With attributes 5, mask 1 and values 1 give
    // 5 again, and nothing is recorded.
    if (((GetAllAttributes() & ~mask) | values) == GetAllAttributes()) {
        return;
    }
    beforeChange();
    IParagraphParams::ChangeAttributes(mask, values);
    afterChange();
}

void CParagraphParams::SetAlignment(TParagraphAlignment newAlignment)
{
    if (alignment == newAlignment) {
        return;
    }
    beforeChange();
    alignment = newAlignment;
    // The qualified call passes by the override above, which would record and announce a second
    // change.
    IParagraphParams::ChangeAttributes(0x1, 0);
    afterChange();
}

void CParagraphParams::SetWidth(int newWidth)
{
    Brv::Require(newWidth >= 0, unitName);
    setValue(width, newWidth);
}

void CParagraphParams::SetParagraphTabInfo(const Brv::CArray<CParagraphTabInfo>& newTabs)
{
    // The form with four iterators also compares the lengths, so a list that merely begins like
    // the other counts as different.
    if (std::equal(tabs.begin(), tabs.end(), newTabs.begin(), newTabs.end())) {
        return;
    }
    beforeChange();
    tabs = newTabs;
    afterChange();
}

void CParagraphParams::CopyFrom(const IParagraphParams* source)
{
    const auto* const properties = dynamic_cast<const IPropertySet*>(source);
    // Checked before beforeChange, so that an unsuitable source leaves neither an event nor a
    // notification behind.
    Brv::Require(properties != nullptr, unitName);
    beforeChange();
    CopyAllPropertiesFrom(properties);
    IParagraphParams::ChangeAttributes(~0u, source->GetAllAttributes());
    alignment = source->GetAlignment();
    leftIndent = source->GetLeftIndent();
    width = source->GetWidth();
    rightIndent = source->GetRightIndent();
    spaceBefore = source->GetSpaceBefore();
    spaceAfter = source->GetSpaceAfter();
    firstLineIndent = source->GetFirstLineIndent();
    lineSpacing = source->GetLineSpacing();
    source->GetParagraphTabInfo(tabs);
    afterChange();
}

void CParagraphParams::Serialize(Brv::CArchive& archive)
{
    // Storing changes nothing, so it neither notifies nor records.
    if (archive.IsStoring()) {
        serializeData(archive);
        return;
    }
    beforeChange();
    serializeData(archive);
    afterChange();
}

void CParagraphParams::LoadWithoutUndo(Brv::CArchive& archive)
{
    SendGenericBeforeChangeNotify();
    serializeData(archive);
    afterChange();
}

void CParagraphParams::serializeData(Brv::CArchive& archive)
{
    // The order of the fields is the format. Version 4 takes none of the branches for older
    // records; version 2 has attributes and the newer tabs, but still one extra integer behind the
    // width and five behind the tabs.
    const int version = archive.SerializeVersion(4);
    unsigned attributes = GetAllAttributes();
    if (version >= 1) {
        archive.Serialize(attributes);
    } else {
        attributes = 0;
    }
    // The full mask replaces all the attributes, so a version 0 record clears those that the
    // object had.
    IParagraphParams::ChangeAttributes(~0u, attributes);
    archive.SerializeSmallValue(alignment);
    archive.Serialize(leftIndent);
    archive.Serialize(width);
    if (version <= 2) {
        skipInts(archive, 1);
    }
    archive.Serialize(rightIndent);
    archive.Serialize(spaceBefore);
    archive.Serialize(spaceAfter);
    archive.Serialize(firstLineIndent);
    archive.Serialize(lineSpacing);
    if (version >= 2) {
        archive.Serialize(tabs);
    } else {
        loadOldTabs(archive);
    }
    if (version <= 3) {
        skipInts(archive, 5);
    }
    CPropertySetImpl::Serialize(archive);
}

// A position and a kind for each.
void CParagraphParams::loadOldTabs(Brv::CArchive& archive)
{
    tabs.DeleteAll();
    const int count = archive.ReadCount(sizeof(CParagraphTabInfo));
    for (int i = 0; i < count; i++) {
        CParagraphTabInfo tab;
        archive >> tab.Position;
        int kind = 0;
        archive >> kind;
        tab.Kind = static_cast<TParagraphTabKind>(kind);
        // The old record holds no character, so each tab gets a space.
        tab.Character = L' ';
        tabs.Add(tab);
    }
}

} // namespace OldText
