/*
 * Makes, archives and collects font styles, whose numbers are unique within a collection because
 * adding a style refuses a number already in use.
 */
#include "DocumentData/FontFormattingStyles.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"DocumentData/FontFormattingStylesImpl";

const Brv::CClassRegistrar<CFontFormattingStyleImpl> fontStyleRegistrar(L"Vandrel::FontFormattingStyle");

} // namespace

CFontFormattingStyleImpl::CFontFormattingStyleImpl(int id) :
    id(id)
{
    ChangeAttributes(0, 0x80000000);
}

void CFontFormattingStyleImpl::SetId(int newId)
{
    // -1 stands for no number yet. A number can be given once and not changed afterwards.
    Brv::Require(id == -1 && newId != -1, unitName);
    id = newId;
}

void CFontFormattingStyleImpl::SetFont(Brv::CUnicodeString newName, TFontFamily family)
{
    fontName = newName;
    fontFamily = family;
}

void CFontFormattingStyleImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    SerializeAttributes(archive, *this);
    archive.SerializeSmallValue(id);
    archive.Serialize(name);
    archive.Serialize(scaling);
    archive.Serialize(spacing);
    archive.Serialize(fontSize);
    archive.Serialize(fontName);
    // Archives of version 0 have no family, so the field keeps its value, which is zero in a new
    // style.
    if (version >= 1) {
        archive.SerializeSmallValue(fontFamily);
    }
}

CFontFormattingStylesImpl::CFontFormattingStylesImpl() :
    CStyleCollection(unitName)
{
}

void CFontFormattingStylesImpl::AddStyle(IFontFormattingStyle* style)
{
    // The collection holds its own class of style, so an object of another class can't be taken
    // in. Null fails the check too, as the cast gives null for it.
    auto* const ownStyle = dynamic_cast<CFontFormattingStyleImpl*>(style);
    Brv::Require(ownStyle != nullptr, unitName);
    addStyle(ownStyle);
}

} // namespace OldText
