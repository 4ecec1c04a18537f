// The archive form of a paragraph of a page text.
//
//   version 5 | flags | recognized positions | recognized text ids | inline elements | bookmarks
//   paragraph as in any text
#include "Text/Content/PageTexts/Text.h"
#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextParagraphArchive";

// Brings the runs to exactly `count` entries: a surplus is cut from the end, a shortage is filled
// with default values. Equal sizes insert nothing.
template<class T>
void match(CSparseRuns<T>& runs, int count)
{
    if (runs.Size() > count) {
        runs.DeleteAt(count, runs.Size() - count);
    } else {
        runs.InsertAt(T(), runs.Size(), count - runs.Size());
    }
}

} // namespace

// The position data stands before the characters in the record, so its sizes can be compared with
// the paragraph only at the end. Each field newer than the record's version gets a substitute.
void CTextParagraph::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(5);
    if (version >= 2) {
        archive.Serialize(flags);
    } else {
        flags = 0;
    }
    if (version >= 3) {
        archive.Serialize(recognizedPositions);
    } else {
        loadOldRecognizedPositions(archive);
    }
    if (version >= 4) {
        archive.Serialize(recognizedTextIds);
    } else {
        // The older form had no text for each position, so they all take the one of the owner.
        // This counts the recognized positions, which must therefore be read first.
        recognizedTextIds = {};
        recognizedTextIds.InsertAt(Owner().GetRecognizedTextId(), 0, recognizedPositions.Size());
    }
    if (version >= 5) {
        archive.Serialize(inlineElements);
    } else {
        loadOldInlineElements(archive);
    }
    if (version >= 1) {
        archive.Serialize(bookmarks);
    } else {
        bookmarks.DeleteAll();
    }
    CAbstractTextParagraph::Serialize(archive);
    if (archive.IsLoading()) {
        // Matching comes before binding, so that elements beyond the end of the paragraph are
        // dropped before they are tied to the storage.
        matchDataToPositions();
        bindInlineElements();
        for (int i = 0; i < bookmarks.Count(); i++) {
            // Reading fills only the paragraph's own list. The text must learn each name too, or
            // FindBookmark would not lead here and Check would fail.
            Owner().RegisterBookmark(bookmarks.Item(i).Name, this);
        }
    }
}

void CTextParagraph::loadOldRecognizedPositions(Brv::CArchive& archive)
{
    Brv::CArray<short> positions;
    archive.Serialize(positions);
    recognizedPositions.DeleteAll();
    recognizedPositions.SetBufferSize(positions.Size());
    for (const short position : positions) {
        recognizedPositions.Add(position);
    }
}

// Once there were only pictures, held by their identifiers. One stands for one position, however
// long its run is.
void CTextParagraph::loadOldInlineElements(Brv::CArchive& archive)
{
    inlineElements = {};
    // Read only to get past it; the runs themselves give the size.
    int unusedTotal = 0;
    archive >> unusedTotal;
    const int runCount = archive.ReadCount(sizeof(int) + sizeof(CPageElementId));
    for (int i = 0; i < runCount; i++) {
        int length = 0;
        CPageElementId id;
        archive >> length >> id;
        // The runs together may not cover more than the recognized positions already read. With 5
        // positions and 3 of them covered, a run of 3 is refused.
        if (length < 1 || length > recognizedPositions.Size() - inlineElements.Size()) {
            archive.RaiseBadArchive();
        }
        // A picture run of 3 becomes one entry with the picture and two empty ones. A run of 1
        // leaves nothing for the last insertion.
        if (!id.IsNull()) {
            const CInlineElementPtr picture(new CTextInlineElement);
            picture->SetPicturePageElementId(id);
            inlineElements.InsertAt(picture, inlineElements.Size(), 1);
            length--;
        }
        inlineElements.InsertAt(nullptr, inlineElements.Size(), length);
    }
}

// Records come with more or fewer entries than the paragraph has positions.
void CTextParagraph::matchDataToPositions()
{
    const int count = End();
    if (recognizedPositions.Size() > count) {
        recognizedPositions.DeleteAt(count, recognizedPositions.Size() - count);
    } else {
        // -1 marks a position without a recognized character.
        recognizedPositions.Add(-1, count - recognizedPositions.Size());
    }
    match(recognizedTextIds, count);
    match(inlineElements, count);
}

void CTextParagraph::bindInlineElements()
{
    inlineElements.ForEachRun(0, inlineElements.Size(), [this](const CInlineElementPtr& element, int) {
        if (element != nullptr) {
            element->SetTextStorage(Owner().LinkToStorage());
            Owner().ListenToStorage();
        }
    });
}

void CTextParagraph::Check() const
{
    CAbstractTextParagraph::Check();
    const int count = End();
    Brv::Require(recognizedPositions.Size() == count && recognizedTextIds.Size() == count && inlineElements.Size() == count,
        unitName);
    recognizedTextIds.Check();
    inlineElements.Check();
    // A paragraph that left its text keeps its bookmarks for when it returns.
    const CText& owner = Owner();
    for (int i = 0; i < bookmarks.Count() && owner.Find(this) != -1; i++) {
        Brv::Require(owner.FindBookmark(bookmarks.Item(i).Name) == this, unitName);
    }
}
