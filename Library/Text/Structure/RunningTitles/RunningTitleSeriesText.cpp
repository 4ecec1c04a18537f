/*
 * Edits and archives the texts of a header or footer so that each paragraph's array of identifiers
 * stays as long as its text. Insertions run through insertIds, which puts the identifiers in, lets
 * the base class insert the characters and then raises the counter that the paragraphs of one
 * element share. Archives below version 3 take a way of their own, which fills an element without
 * calling its Serialize.
 */
#include "Text/Structure/RunningTitles/RunningTitleSeriesText.h"

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"

#include <algorithm>
#include <numeric>

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/RunningTitleSeriesText";

CRunningTitleSeriesTextParagraph::CRunningTitleSeriesTextParagraph(CRunningTitleSeriesTextElement* element) :
    CAbstractTextParagraph(element)
{
}

void CRunningTitleSeriesTextParagraph::Serialize(CArchive& archive)
{
    archive.SerializeVersion(0);
    CAbstractTextParagraph::Serialize(archive);
    characterIds.Serialize(archive);
    // The loaded text decides the length: with 5 positions and 3 identifiers, two new ones are put
    // in at 3; with 7 identifiers, the last two go. Later edits use one position for text and
    // identifiers alike.
    if (archive.IsLoading() && characterIds.Size() > End()) {
        characterIds.SetSize(End());
    } else if (archive.IsLoading()) {
        characterIds.InsertAt(newIds(End() - characterIds.Size()), characterIds.Size());
    }
}

CPtr<CAbstractText> CRunningTitleSeriesTextParagraph::GetRealRange(int from, int count) const
{
    // The new element counts from -1, and the copy raises that to the highest identifier in the
    // range: after 4 and 7, the next character inserted there gets 8.
    const CPtr<CRunningTitleSeriesTextElement> range(new CRunningTitleSeriesTextElement(OwnerText().GetStyleStorage()));
    range->InsertEmptyParagraph(0);
    range->Paragraph(0)->InsertTextFromRealParagraphImpl(0, this, from, count);
    return range.Ptr();
}

void CRunningTitleSeriesTextParagraph::DeleteImpl(int position, int count)
{
    // The element's counter is not lowered here, so the numbers of deleted characters are not
    // given again.
    CAbstractTextParagraph::DeleteImpl(position, count);
    characterIds.DeleteAt(position, count);
}

void CRunningTitleSeriesTextParagraph::InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab)
{
    insertIds(position, newIds(1), [&] { CAbstractTextParagraph::InsertImpl(position, character, params, startTab); });
}

void CRunningTitleSeriesTextParagraph::InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source)
{
    insertIds(position, newIds(FullLength(source)),
        [&] { CAbstractTextParagraph::InsertTextFromAbstractParagraphImpl(position, source); });
}

void CRunningTitleSeriesTextParagraph::InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source,
    int from, int count)
{
    // Only a paragraph of this kind has identifiers to copy; characters from another kind get new
    // numbers.
    const auto* const identified = dynamic_cast<const CRunningTitleSeriesTextParagraph*>(source);
    CArray<int> ids;
    if (identified == nullptr) {
        ids = newIds(count);
    } else {
        // The copy below reads through a plain pointer, so the range is checked first; the
        // subtraction can't overflow where from + count could.
        Require(from >= 0 && count >= 0 && count <= source->End() - from, unitName);
        ids.SetSize(count);
        // Copied into an array of their own, since the source may be this very paragraph, whose
        // identifiers insertIds is about to move.
        std::copy_n(identified->characterIds.Ptr() + from, count, ids.Ptr());
    }
    insertIds(position, ids, [&] { CAbstractTextParagraph::InsertTextFromRealParagraphImpl(position, source, from, count); });
}

CRunningTitleSeriesTextElement& CRunningTitleSeriesTextParagraph::owner() const
{
    return static_cast<CRunningTitleSeriesTextElement&>(OwnerText());
}

CArray<int> CRunningTitleSeriesTextParagraph::newIds(int count) const
{
    // This only reads the counter: with 7 as the last number, a count of 3 gives 8, 9 and 10, and
    // gives them again until insertIds has raised it.
    CArray<int> ids;
    ids.SetSize(count);
    std::iota(ids.begin(), ids.end(), owner().LastCharacterId() + 1);
    return ids;
}

// The room for the characters must be there before them: if they fail, it goes again.
template<class TInsertCharacters>
void CRunningTitleSeriesTextParagraph::insertIds(int position, const CArray<int>& ids, TInsertCharacters insertCharacters)
{
    Require(position >= 0 && position <= End(), unitName);
    characterIds.InsertAt(ids, position);
    try {
        insertCharacters();
    } catch (...) {
        characterIds.DeleteAt(position, ids.Size());
        throw;
    }
    // Copied identifiers can lie below or above the counter: with 7 as the last number, inserting
    // 3 and 12 makes it 12, while 3 and 5 leave it at 7. An insertion that throws doesn't get
    // here, so its new numbers stay free. Without identifiers there is no greatest one to read.
    if (!ids.IsEmpty()) {
        owner().SetLastCharacterId(std::max(owner().LastCharacterId(), *std::max_element(ids.begin(), ids.end())));
    }
}

CRunningTitleSeriesTextElement::CRunningTitleSeriesTextElement(IStyleStorage* storage) :
    CAbstractText(storage)
{
}

void CRunningTitleSeriesTextElement::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    // Stands before the paragraphs, whose Serialize may take new numbers from it.
    archive.Serialize(lastCharacterId);
    archive.Serialize(rect);
    // Versions 1 and 2 have one more value here, each of its own type; it is read past so that the
    // paragraphs begin where they should.
    if (version == 1) {
        SkipValue<bool>(archive);
    } else if (version == 2) {
        SkipValue<int>(archive);
    }
    SerializeParagraphs(archive);
}

CRunningTitleSeriesTextParagraph* CRunningTitleSeriesTextElement::CreateParagraph()
{
    return new CRunningTitleSeriesTextParagraph(this);
}

CRunningTitleSeriesText::CRunningTitleSeriesText(IStyleStorage* storage) :
    orientation(CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation")),
    styleStorage(storage)
{
    // Serialize leaves the orientation out, so a loaded text has these settings too.
    orientation->SetKind(0);
    orientation->GetOrientation()->SetRotationType(DocumentProcessing::RT_NoRotation);
}

CRunningTitleSeriesTextElement* CRunningTitleSeriesText::CreateText()
{
    elements.Add(new CRunningTitleSeriesTextElement(styleStorage));
    return elements.Last();
}

void CRunningTitleSeriesText::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    if (version < 3) {
        loadOldText(archive, version);
        return;
    }
    archive.Serialize(rect);
    archive.Serialize(flags);
    // A second version number belongs to the layout; without this call, reading the elements would
    // start too early.
    archive.SerializeVersion(0);
    SerializeObjects(archive, elements, [this] { return new CRunningTitleSeriesTextElement(styleStorage); });
}

// Older texts have one element, and share their rectangle with it.
void CRunningTitleSeriesText::loadOldText(CArchive& archive, int version)
{
    // Filled apart from the array and added at the end, so a failure while the paragraphs are read
    // leaves the former elements in place.
    const CPtr<CRunningTitleSeriesTextElement> element(new CRunningTitleSeriesTextElement(styleStorage));
    int lastCharacterId = 0;
    archive >> lastCharacterId >> rect;
    element->SetLastCharacterId(lastCharacterId);
    element->SetRect(rect);
    if (version == 1) {
        SkipValue<bool>(archive);
    } else if (version == 2) {
        SkipValue<int>(archive);
    }
    element->SerializeParagraphs(archive);
    // This layout has no flags, so the text gets neither separator nor inversion.
    flags = 0;
    elements.DeleteAll();
    elements.Add(element);
}
