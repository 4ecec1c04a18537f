/*
 * Locates a page element by its identifier and writes the way to it into the caller's record as a
 * set of indices. Find puts the target and the record into members that the check methods share,
 * so an object can do one search at a time. The search goes down from titles, artefacts and
 * sections into streams, elements, cells and captions, and stops at the first true. Inner indices
 * are written before outer ones, since a caller adds its own after the call below it has
 * succeeded.
 */
#include "Text/Structure/PageStructurePositionFinder.h"

#include "Text/Content/Pictures/ITextPicture.h"
#include "Text/Content/Tables/ITextTable.h"
#include "Text/Structure/Decoration/IArtefact.h"
#include "Text/Structure/LogicalText/OverflowedText.h"
#include "Text/Structure/RunningTitles/IRunningTitle.h"
#include "Text/Structure/Sections/IFootnotes.h"
#include "Text/Structure/Sections/IIncuts.h"
#include "Text/Structure/Sections/IMainText.h"
#include "Text/Structure/Sections/IPageSection.h"

namespace {

constexpr const wchar_t* unitName = L"Text/PageStructurePositionFinder";

} // namespace

CPageStructurePositionFinder::CPageStructurePositionFinder(const IPageStructure* structure, const ITextStorage* storage) :
    structure(const_cast<IPageStructure*>(structure))
{
    // The storage is only checked, not kept: the search reaches the texts through the structure.
    Brv::Require(storage != nullptr, unitName, 30);
}

bool CPageStructurePositionFinder::Find(CPageElementId newElement, const CTextPos& newTextPosition,
    CPageStructurePosition& newFound)
{
    element = newElement;
    textPosition = newTextPosition;
    // Clearing the record first keeps the indices of an earlier search out of the answer.
    found = &newFound;
    *found = {};
    // Logical texts have no identifier: they must not be found by none.
    if (element.IsNull()) {
        return false;
    }
    if (checkRunningTitle(structure->GetHeader(), found->IsInHeader)
        || checkRunningTitle(structure->GetFooter(), found->IsInFooter) || checkArtefacts()) {
        return true;
    }
    for (int i = 0; i < structure->Count(); i++) {
        if (checkSection(i)) {
            return true;
        }
    }
    return false;
}

// A missing title counts as one without elements. The position is copied as given, -1 included,
// and isn't compared with the length of the text.
bool CPageStructurePositionFinder::checkRunningTitle(IRunningTitle* title, bool& isHere)
{
    for (int i = 0; title != nullptr && i < title->Count(); i++) {
        if (title->Item(i)->GetPageElementId() == element) {
            isHere = true;
            found->RunningTitleElementIndex = i;
            found->TextPosition = textPosition;
            return true;
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkArtefacts()
{
    for (int i = 0; i < structure->ArtefactsCount(); i++) {
        if (checkStream(structure->GetArtefact(i)->PageStream())) {
            // ElementIndex is set by now and counts within the stream of this artefact.
            found->ArtefactIndex = i;
            return true;
        }
    }
    return false;
}

// SectionIndex is written only on success. For the third cell of a table that is the second
// element in the main text of section 0, checkTable sets CellIndex to 2, checkStream sets
// ElementIndex to 1, and here SectionIndex becomes 0 and IsInMainText true.
bool CPageStructurePositionFinder::checkSection(int index)
{
    IPageSection* const section = structure->Item(index);
    IMainText* const mainText = section->GetMainText();
    if (mainText != nullptr && checkStream(mainText->PageStream())) {
        found->SectionIndex = index;
        found->IsInMainText = true;
        return true;
    }
    IIncutsGroups* const groups = section->IncutsGroups();
    for (int i = 0; i < groups->Count(); i++) {
        IIncutsGroup* const group = groups->Item(i);
        for (int k = 0; k < group->Count(); k++) {
            if (checkStream(group->Item(k)->PageStream())) {
                found->SectionIndex = index;
                found->IncutsGroupIndex = i;
                found->IncutIndex = k;
                return true;
            }
        }
    }
    IFootnotes* const footnotes = section->Footnotes();
    for (int i = 0; i < footnotes->Count(); i++) {
        if (checkStream(footnotes->Item(i)->PageStream())) {
            found->SectionIndex = index;
            found->FootnoteIndex = i;
            return true;
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkStream(IPageStream* stream)
{
    Brv::Require(stream != nullptr, unitName, 190);
    for (int i = 0; i < stream->Count(); i++) {
        IPageElement* const streamElement = stream->Item(i);
        if (streamElement->GetPageElementId() == element) {
            // The index is noted even where a position is wanted and the answer is false. That is
            // how the record can still tell of the element after a failed search.
            found->ElementIndex = i;
            return !hasPosition();
        }
        // A stub can match by its identifier above, but it has no parts to go into.
        if (!streamElement->IsStub() && checkElement(streamElement)) {
            found->ElementIndex = i;
            return true;
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkElement(IPageElement* streamElement)
{
    switch (streamElement->GetPageElementType()) {
        case PET_TEXT:
            return checkText(streamElement);
        case PET_TABLE: {
            ITextTable* const table = dynamic_cast<ITextTable*>(streamElement);
            Brv::Require(table != nullptr, unitName, 281);
            // Captions are searched also when a cell matched but lacks the position; CellIndex
            // then stays set.
            return checkTable(table) || checkCaptions(table->GetCaptions());
        }
        case PET_PICTURE: {
            ITextPicture* const picture = dynamic_cast<ITextPicture*>(streamElement);
            Brv::Require(picture != nullptr, unitName);
            return checkCaptions(picture->GetCaptions());
        }
        case PET_BARCODE:
            return false;
    }
    // Reached only by a type outside the cases, as each of those returns.
    Brv::InternalError(unitName, 226);
}

bool CPageStructurePositionFinder::checkText(IPageElement* text)
{
    const auto* const logicalText = dynamic_cast<const COverflowedText*>(text);
    Brv::Require(logicalText != nullptr, unitName, 326);
    for (int i = 0; i < logicalText->TextCount(); i++) {
        if (logicalText->Text(i)->GetPageElementId() == element) {
            // The position counts within one page text, while the record needs it within the whole
            // logical text, so FindPosition fills the field. Without a position the field stays as
            // Find cleared it.
            return !hasPosition() || logicalText->FindPosition(element, textPosition, found->TextPosition);
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkTable(ITextTable* table)
{
    for (int i = 0; i < table->CellCount(); i++) {
        IPageElement* const content = table->Cell(i)->GetElement();
        if (content != nullptr && content->GetPageElementId() == element) {
            found->CellIndex = i;
            return checkPosition(content);
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkCaptions(ICaptions* captions)
{
    for (int i = 0; captions != nullptr && i < captions->Count(); i++) {
        IPageElement* const text = captions->Item(i)->GetElement();
        if (text->GetPageElementId() == element) {
            found->CaptionIndex = i;
            return checkPosition(text);
        }
    }
    return false;
}

bool CPageStructurePositionFinder::checkPosition(IPageElement* text)
{
    if (!hasPosition()) {
        return true;
    }
    IText* const pageText = dynamic_cast<IText*>(text);
    // The paragraph is tested before Item is asked for it. With two paragraphs, the second of full
    // length 5, position 4 in paragraph 1 is accepted, while position 5 there and anything in
    // paragraph 2 are refused.
    if (pageText == nullptr || textPosition.Paragraph >= pageText->Count()
        || textPosition.Position >= FullLength(pageText->GetAsAbstract()->Item(textPosition.Paragraph))) {
        return false;
    }
    found->TextPosition = textPosition;
    return true;
}
