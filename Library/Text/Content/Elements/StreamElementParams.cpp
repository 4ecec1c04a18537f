/*
 * Holds the alignment, indents and spaces of an element. The setters keep the rule that indents
 * other than 0 go only with SEA_BY_INDENTS, and that spaces are not negative. CopyFrom and
 * Serialize write the fields directly and check neither.
 */
#include "Text/Content/Elements/StreamElementParams.h"

#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/StreamElementParams";

} // namespace

void CStreamElementParams::CopyFrom(const IStreamElementParams* source)
{
    Brv::Require(source != nullptr, unitName);
    // Assigned directly, because SetLeftIndent and SetRightIndent would end the alignment just
    // copied.
    alignment = source->GetAlignment();
    leftIndent = source->GetLeftIndent();
    rightIndent = source->GetRightIndent();
    spaceBefore = source->GetSpaceBefore();
    spaceAfter = source->GetSpaceAfter();
}

void CStreamElementParams::Clean()
{
    alignment = SEA_BY_INDENTS;
    leftIndent = 0;
    rightIndent = 0;
    spaceBefore = 0;
    spaceAfter = 0;
}

void CStreamElementParams::SetAlignment(TStreamElementAlignment newAlignment)
{
    alignment = newAlignment;
    if (alignment != SEA_BY_INDENTS) {
        leftIndent = 0;
        rightIndent = 0;
    }
}

void CStreamElementParams::SetLeftIndent(int indent)
{
    // After SetAlignment with another value both indents are 0, so an indent of 20 set here gives
    // 20 on the left and 0 on the right.
    alignment = SEA_BY_INDENTS;
    leftIndent = indent;
}

void CStreamElementParams::SetRightIndent(int indent)
{
    alignment = SEA_BY_INDENTS;
    rightIndent = indent;
}

void CStreamElementParams::SetSpaceBefore(int space)
{
    Brv::Require(space >= 0, unitName);
    spaceBefore = space;
}

void CStreamElementParams::SetSpaceAfter(int space)
{
    Brv::Require(space >= 0, unitName);
    spaceAfter = space;
}

void CStreamElementParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(alignment);
    archive.Serialize(leftIndent);
    archive.Serialize(rightIndent);
    archive.Serialize(spaceBefore);
    archive.Serialize(spaceAfter);
}
