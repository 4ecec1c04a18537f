/*
 * Holds the content of one paragraph style and reports its changes through the notify source it is
 * linked to. The setters change a field and report it themselves. Changes made directly to the
 * paragraph parameters come back through NotifyAfterChange, because the style advises itself on
 * them. The base font isn't created here: SetBaseFont has to come before CopyFrom.
 */
#include "Text/Formatting/ParagraphStyle.h"

#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/ParagraphStyle";

bool isRole(int value)
{
    return value >= PR_FIRST && value < PR_COUNT;
}

} // namespace

CParagraphStyle::CParagraphStyle(CStyleStorageNotifySource* source) :
    CParagraphStyle(source, CParagraphStyleId())
{
}

CParagraphStyle::CParagraphStyle(CStyleStorageNotifySource* source, const CParagraphStyleId& id) :
    link(LinkTo(source, unitName)),
    params(new CParagraphParamsWithNotify),
    id(id)
{
    params->Advise(this, 0);
}

CParagraphStyle::CParagraphStyle(CStyleStorageNotifySource* source, const IParagraphStyle* other) :
    link(LinkTo(source, unitName)),
    params(new CParagraphParamsWithNotify)
{
    Brv::Require(other != nullptr, unitName);
    id = other->GetId();
    role = other->GetParagraphRole();
    roleLevel = other->GetRoleLevel();
    name = other->GetName();
    const auto* const real = dynamic_cast<const CParagraphStyle*>(other);
    isStandIn = real != nullptr && real->isStandIn;
    // Copied before Advise and without notice, so that nothing is reported for a style that is
    // still being built.
    params->CopyFromWithoutNotify(other->Params(), PPF_ALL);
    params->Advise(this, 0);
}

void CParagraphStyle::SetBaseFont(IFontStyle* font)
{
    // Only one call can succeed. The font must already be bound to this very style, so the style
    // has to exist first.
    Brv::Require(baseFont == nullptr && font != nullptr, unitName);
    Brv::Require(font->ParagraphStyle() == this, unitName);
    baseFont = font;
}

void CParagraphStyle::CopyFrom(const IParagraphStyle* source)
{
    Brv::Require(source != nullptr && source->BaseFont() != nullptr && baseFont != nullptr, unitName);
    SetParagraphRole(source->GetParagraphRole(), source->GetRoleLevel());
    SetName(source->GetName());
    baseFont->Formatting()->CopyFrom(source->BaseFont()->Formatting(), FF_ALL);
    params->CopyFromWithoutNotify(source->Params(), PPF_ALL);
    link.Get(unitName)->SendNotifyAfterParagraphStyleChange(this, PPF_ALL);
}

void CParagraphStyle::SetParagraphRole(TParagraphRole newRole, int newLevel)
{
    Brv::Require(isRole(newRole), unitName);
    // A style that its storage has let go, held by a client, must not enter the register of roles.
    const IStyleStorage* const storage = link.Get(unitName)->Storage();
    Brv::Require(storage == nullptr || storage->GetParagraphStyleById(id) == this, unitName);
    // The storage files the style under its new role by these reports.
    link.Get(unitName)->SendNotifyBeforeParagraphRoleChange(this);
    // Role and level change only between the two reports: CRoleRegister::Delete looks for the
    // entry under both, so it needs the old values still in place.
    role = newRole;
    roleLevel = newLevel;
    link.Get(unitName)->SendNotifyAfterParagraphRoleChange(this);
}

void CParagraphStyle::SetName(Brv::CUnicodeString newName)
{
    name = newName;
    link.Get(unitName)->SendNotifyAfterNameChange(this);
}

void CParagraphStyle::NotifyAfterChange(IParagraphParams* changed, unsigned fields)
{
    Brv::Require(changed == params.Ptr(), unitName);
    link.Get(unitName)->SendNotifyAfterParagraphStyleChange(this, fields);
}

void CParagraphStyle::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    params->Serialize(archive);
    if (version < 1) {
        id.ReadFromArchiveAsString(archive);
    } else {
        archive.Serialize(id);
    }
    // Goes through an int so that a loaded value outside the roles raises an error before it
    // becomes the role.
    int storedRole = role;
    archive.SerializeSmallValue(storedRole);
    if (!isRole(storedRole) || id.IsNull()) {
        archive.RaiseBadArchive();
    }
    role = static_cast<TParagraphRole>(storedRole);
    archive.Serialize(roleLevel);
    archive.Serialize(name);
}
