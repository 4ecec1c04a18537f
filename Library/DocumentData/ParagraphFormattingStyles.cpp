/*
 * Makes and archives paragraph styles and gives their collection the name under which it reports
 * internal errors.
 */
#include "DocumentData/ParagraphFormattingStyles.h"

#include "Interfaces/RecordHelpers.h"

namespace OldText {

// Only so that a pointer to it can be counted: no class of this library implements it.
class IListParams : public virtual Brv::IObject {};

namespace {

constexpr const wchar_t* unitName = L"DocumentData/ParagraphFormattingStylesImpl";

} // namespace

CParagraphFormattingStyleImpl::CParagraphFormattingStyleImpl(int id) :
    id(id)
{
    ChangeAttributes(0, 0x80000000);
}

IListParams* CParagraphFormattingStyleImpl::GetListParams() const
{
    // No return value is needed, because InternalError doesn't come back.
    Brv::InternalError(unitName);
}

void CParagraphFormattingStyleImpl::SetListParams(Brv::CPtr<IListParams>)
{
    Brv::InternalError(unitName);
}

void CParagraphFormattingStyleImpl::Serialize(Brv::CArchive& archive)
{
    // Reading and writing share this one sequence, so its order is the archive form. A further
    // field needs a higher version and a check of it, as the font styles have for their family.
    archive.SerializeVersion(0);
    SerializeAttributes(archive, *this);
    archive.SerializeSmallValue(id);
    archive.Serialize(name);
    archive.SerializeSmallValue(mainFontStyleId);
    archive.SerializeSmallValue(role);
    archive.SerializeSmallValue(roleLevel);
    archive.SerializeSmallValue(alignment);
    archive.Serialize(width);
    archive.Serialize(spaceBefore);
    archive.Serialize(spaceAfter);
    archive.Serialize(firstLineIndent);
    archive.Serialize(lineSpacing);
}

CParagraphFormattingStylesImpl::CParagraphFormattingStylesImpl() :
    CStyleCollection(unitName)
{
}

} // namespace OldText
