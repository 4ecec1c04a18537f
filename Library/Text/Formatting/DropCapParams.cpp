/*
 * Keeps the settings of a drop cap, its font formatting among them, and announces changes before
 * and after they happen. Changes made directly in the formatting object arrive through
 * NotifyBeforeChange and NotifyAfterChange, which pass them on. The class with notifications keeps
 * quiet while an archive is being read and announces the loading as one change.
 */
#include "Text/Formatting/DropCapParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/RaisedFlag.h"
#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/DropCapParams";

const Brv::CClassRegistrar<CDropCapParams> registrar(L"Text::DropCapParams");

} // namespace

void CDropCapParams::SetLineNum(int newLineNum)
{
    Brv::Require(newLineNum >= 1, unitName);
    setField(lineNum, newLineNum);
}

void CDropCapParams::CopyFrom(const IDropCapParams* source)
{
    // Equal parameters, or the object itself, cause no notification. The comparison also raises
    // the error for a null source before any listener hears.
    if (IsEqual(source)) {
        return;
    }
    SendNotifyBefore();
    CopyFromWithoutNotify(source);
    SendNotifyAfter();
}

void CDropCapParams::CopyFromWithoutNotify(const IDropCapParams* source)
{
    Brv::Require(source != nullptr, unitName);
    // Copied without notification, so NotifyBeforeChange doesn't add to overriddenFields, which is
    // then taken from the source as it is.
    formatting->CopyFromWithoutNotify(source->Formatting(), FF_ALL);
    overriddenFields = source->GetOverriddenFields();
    indent = source->GetIndent();
    lineNum = source->GetLineNum();
    isOutside = source->IsOutside();
}

bool CDropCapParams::IsEqual(const IDropCapParams* other) const
{
    Brv::Require(other != nullptr, unitName);
    return overriddenFields == other->GetOverriddenFields() && indent == other->GetIndent() && lineNum == other->GetLineNum()
        && isOutside == other->IsOutside() && formatting->IsEqual(other->Formatting(), FF_ALL, FMM_ALL);
}

// The listeners hear first: what they keep for undo must be the fields as they were.
void CDropCapParams::NotifyBeforeChange(IFontFormatting* changed, unsigned fields)
{
    Brv::Require(changed == formatting.Ptr(), unitName);
    SendNotifyBefore();
    overriddenFields |= fields;
}

void CDropCapParams::NotifyAfterChange(IFontFormatting* changed, unsigned)
{
    Brv::Require(changed == formatting.Ptr(), unitName);
    SendNotifyAfter();
}

void CDropCapParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // Storing and loading share this order, so moving a line changes the archive format.
    formatting->Serialize(archive);
    archive.Serialize(overriddenFields);
    archive.Serialize(indent);
    // A line count of 0 is that of a drop cap that was never set.
    archive.Serialize(lineNum);
    archive.Serialize(isOutside);
}

void CDropCapParamsWithNotify::Serialize(Brv::CArchive& archive)
{
    if (archive.IsStoring()) {
        CDropCapParams::Serialize(archive);
        return;
    }
    SendNotifyBefore();
    {
        // The block ends before SendNotifyAfter(), which would stay silent if the flag were still
        // raised.
        const Brv::CRaisedFlag loading(isLoading);
        CDropCapParams::Serialize(archive);
    }
    SendNotifyAfter();
}

void CDropCapParamsWithNotify::SendNotifyBefore()
{
    if (!isLoading) {
        SendGenericBeforeChangeNotify();
    }
}

void CDropCapParamsWithNotify::SendNotifyAfter()
{
    if (!isLoading) {
        SendGenericAfterChangeNotify();
    }
}
