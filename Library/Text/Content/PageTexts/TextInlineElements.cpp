/*
 * Saves and loads inline elements and finds the picture that one refers to. An element writes its
 * type first, because the type decides which parameters follow in the record. SetType and loading
 * both create the parameters through createParams, so type and parameters agree.
 */
#include "Text/Content/PageTexts/TextInlineElements.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Text/Content/TextStorage.h"
#include "Text/Formatting/FontFormatting.h"

namespace {

const Brv::CClassRegistrar<CTextInlineElement> registrar(L"Text::InlineElement");

} // namespace

void CEntryFieldParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.SerializeSmallValue(underlineType);
    // The record of version 0 has no start position; reading one there would take the length for
    // it.
    if (version >= 1) {
        archive.Serialize(startPos);
    } else {
        startPos = -1;
    }
    archive.Serialize(length);
    // Entry fields once had a text and a font; their places in the record remain.
    Brv::CUnicodeString formerText;
    archive.Serialize(formerText);
    CFontFormatting formerFormatting;
    archive.Serialize(formerFormatting);
}

void CCheckMarkParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(size);
}

IPageElement* CTextInlineElement::GetPictureElement() const
{
    CTextStorage* const storage = textStorage.Find();
    return type == TIE_PICTURE && storage != nullptr ? storage->GetPageElement(pictureId) : nullptr;
}

void CTextInlineElement::SetType(TTextInlineElementType newType)
{
    type = newType;
    pictureId = CPageElementId();
    createParams();
    Brv::Require(type >= TIE_PICTURE && type <= TIE_CHECK_MARK, L"Text/TextInlineElements");
}

void CTextInlineElement::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(type);
    if (archive.IsLoading()) {
        // The type has just been read, and the parameters must exist before the tests below, or
        // their data would stay unread in the archive. When storing they are kept, since new ones
        // would lose the values.
        createParams();
    }
    archive.Serialize(pictureId);
    if (entryFieldParams.Ptr() != nullptr) {
        entryFieldParams->Serialize(archive);
    }
    if (checkMarkParams.Ptr() != nullptr) {
        checkMarkParams->Serialize(archive);
    }
}

void CTextInlineElement::createParams()
{
    entryFieldParams = type == TIE_ENTRY_FIELD ? new CEntryFieldParams : nullptr;
    checkMarkParams = type == TIE_CHECK_MARK ? new CCheckMarkParams : nullptr;
}
