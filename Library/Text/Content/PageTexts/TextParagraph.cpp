/*
 * Keeps three kinds of data beside the characters of a page's paragraph, position by position: the
 * place of the recognized letter, the identifier of its recognized text and the inline element.
 * Edits such as MergeParagraphWithNext pass their work to the text's ReplaceRange or ChangeRange;
 * the Impl methods inside have the base class change the characters and keep the data in step.
 * Undo events are recorded before the change they describe, while the old state can still be read.
 * Bookmarks lie in a list here and under their names in the text, so both have to be updated
 * together.
 */
#include "Text/Content/PageTexts/TextParagraph.h"

#include "Text/Content/PageTexts/PageTextUndoEvents.h"
#include "Text/Content/TextStorage.h"
#include "Text/Model/CharParams.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/TextParagraph";

constexpr int notRecognized = -1;

} // namespace

CTextParagraph::CTextParagraph(CText* owner) :
    CAbstractTextParagraph(owner)
{
}

CText& CTextParagraph::Owner() const
{
    return static_cast<CText&>(OwnerText());
}

// The place on the page.

const DocumentProcessing::ITextOrientation* CTextParagraph::GetTextOrientation() const
{
    return Owner().GetTextOrientation();
}

bool CTextParagraph::HasOrientationOf(const CTextParagraph& other) const
{
    const DocumentProcessing::ITextOrientation* const own = GetTextOrientation();
    const DocumentProcessing::ITextOrientation* const others = other.GetTextOrientation();
    return own == others || (own != nullptr && others != nullptr && own->IsEqual(others));
}

unsigned CTextParagraph::GetPageId(int) const
{
    return Owner().GetPageId();
}

int CTextParagraph::GetColumnNum(int) const
{
    return Owner().GetColumnNum();
}

TTextRole CTextParagraph::GetTextRole() const
{
    return Owner().GetTextRole();
}

bool CTextParagraph::GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const
{
    textId = Owner().GetPageElementId();
    realPosition = { Owner().Find(this), position };
    return true;
}

void CTextParagraph::setFlag(unsigned flag, bool isSet)
{
    // Beyond this test the flag is known to differ from what is wanted, so the exclusive or below
    // both sets and clears it. An unchanged flag causes neither a notification nor an undo event.
    if (((flags & flag) != 0) == isSet) {
        return;
    }
    CText& owner = Owner();
    if (owner.Find(this) == -1) {
        // On its way into the text, with which it will be undone.
        flags ^= flag;
        return;
    }
    owner.SendNotifyBeforeParagraphOverflowingChange(this);
    owner.Record<CParagraphChangeOverflowingUndoEvent>(this);
    flags ^= flag;
    owner.SendNotifyAfterParagraphOverflowingChange(this);
}

// Recognition.

int CTextParagraph::GetRecognizedTextPos(int position) const
{
    Brv::Require(position >= 0 && position < End(), unitName);
    return recognizedPositions[position];
}

void CTextParagraph::SetRecognizedTextPos(int position, int recognizedPosition)
{
    SetRecognizedTextPosAndTextId(position, recognizedPosition, GetRecognizedTextId(position));
}

void CTextParagraph::SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId)
{
    Brv::Require(position >= 0 && position < End(), unitName);
    CText& owner = Owner();
    owner.ChangeRange(this, position, position + 1, [&] {
        owner.Record<CParagraphSetRecognizedTextPosUndoEvent>(this, position);
        recognizedTextIds.Set(textId, position, 1);
        recognizedPositions[position] = recognizedPosition;
    });
}

IRecognizedText* CTextParagraph::getRecognizedTextRW(int position) const
{
    const CText& owner = Owner();
    // The recognized text of the whole text goes first, whatever the identifier at the position
    // says. Without it the identifier is looked up in the storage, if both are there.
    if (IRecognizedText* const text = owner.GetRecognizedText()) {
        return text;
    }
    const CRecognizedTextId& id = GetRecognizedTextId(position);
    CTextStorage* const storage = owner.FindStorage();
    return storage != nullptr && !id.IsNull() ? storage->GetRecognizedText(id) : nullptr;
}

bool CTextParagraph::GetRecognizedCharParams(int position, IRecognizedCharParams* params) const
{
    const int recognizedPosition = GetRecognizedTextPos(position);
    const IRecognizedText* const text = GetRecognizedText(position);
    if (text == nullptr || recognizedPosition == notRecognized) {
        params->Clean();
        return false;
    }
    text->GetCharParams(recognizedPosition, params);
    return true;
}

int CTextParagraph::GetMaxRecognizedPos() const
{
    int last = notRecognized;
    for (const int position : recognizedPositions) {
        // As notRecognized is -1, it loses against a real position by itself; the minimum below
        // has to leave it out. For 7, -1, 4 the results are 7 and 4.
        last = std::max(last, position);
    }
    return last;
}

int CTextParagraph::GetMinRecognizedPos() const
{
    int first = notRecognized;
    for (const int position : recognizedPositions) {
        if (position != notRecognized && (first == notRecognized || position < first)) {
            first = position;
        }
    }
    return first;
}

void CTextParagraph::MakeRedaction(int position, int count)
{
    Brv::Require(position >= 0 && count >= 0 && count <= End() - position, unitName);
    if (count == 0) {
        return;
    }
    const int end = position + count;
    // ReplaceRange takes the start, the end after the change and the end before it. Both ends are
    // the same here, as the number of characters stays.
    Owner().ReplaceRange(this, position, end, end, [&] {
        MakeRedactionImpl(position, count);
        SetRedactionFlagToRecTextImpl(position, count, true);
    });
}

void CTextParagraph::SetRedactionFlagToRecTextImpl(int position, int count, bool isRedacted)
{
    Brv::Require(position >= 0 && count >= 0 && count <= End() - position, unitName);
    const int end = position + count;
    // Letters that have the mark already are left out: undoing must not take it from them.
    int start = position;
    // The loop goes one step beyond the range to close the last run. With five letters from 0 on,
    // of which the one at 2 has the mark already, it stops at 2 and at 5 and marks 0 to 2 and 3 to
    // 5, with an event for each run. Characters without a recognized letter stay in the runs, and
    // setRedaction passes over them.
    for (int i = position; i <= end; i++) {
        if (i < end && !hasRedaction(i, isRedacted)) {
            continue;
        }
        if (start < i) {
            setRedaction(start, i, isRedacted);
        }
        start = i + 1;
    }
}

bool CTextParagraph::hasRedaction(int position, bool isRedacted) const
{
    const int letter = recognizedPositions[position];
    IRecognizedText* const text = getRecognizedTextRW(position);
    return text != nullptr && letter != notRecognized && text->GetRedaction(letter) == isRedacted;
}

void CTextParagraph::setRedaction(int start, int end, bool isRedacted)
{
    Owner().Record<CParagraphRedactionUndoEvent>(this, start, end - start, isRedacted);
    for (int i = start; i < end; i++) {
        IRecognizedText* const text = getRecognizedTextRW(i);
        if (text != nullptr && recognizedPositions[i] != notRecognized) {
            text->SetRedaction(recognizedPositions[i], isRedacted);
        }
    }
}

// Inline elements.

ITextInlineElement* CTextParagraph::InsertInlineElement(int position, TTextInlineElementType type, const ICharParams* params)
{
    CText& owner = Owner();
    const CInlineElementPtr element(new CTextInlineElement);
    // Clears the picture identifier, so a picture element is returned without one and the caller
    // has to set it.
    element->SetType(type);
    element->SetTextStorage(owner.LinkToStorage());
    owner.ReplaceRange(this, position, position + 1, position, [&] {
        insertPlainPositions(position, 1, element,
            [&] { CAbstractTextParagraph::InsertImpl(position, SpecialSymbols::Object, params, -1); });
    });
    return element;
}

ITextInlineElement* CTextParagraph::GetInlineElement(int position) const
{
    CTextInlineElement* const element = inlineElements.GetAt(position);
    // A picture that the storage doesn't find makes its element look absent, but the element keeps
    // its place and shows again once the picture can be found.
    const bool isLost = element != nullptr && element->GetType() == TIE_PICTURE && element->GetPictureElement() == nullptr;
    return isLost ? nullptr : element;
}

void CTextParagraph::SetInlineElementImpl(int position, CTextInlineElement* element)
{
    Owner().Record<CParagraphSetInlineElementUndoEvent>(this, position, inlineElements.GetAt(position));
    inlineElements.Set(CInlineElementPtr(element), position, 1);
}

void CTextParagraph::SendNotifyBeforeInlineElementChange(const CPageElementId& pictureId)
{
    sendInlineElementChange(pictureId, &CAbstractText::SendNotifyBeforeParagraphRangeChange);
}

void CTextParagraph::SendNotifyAfterInlineElementChange(const CPageElementId& pictureId)
{
    sendInlineElementChange(pictureId, &CAbstractText::SendNotifyAfterParagraphRangeChange);
}

void CTextParagraph::sendInlineElementChange(const CPageElementId& pictureId, TSendRangeChange send)
{
    for (int start = 0, length = 0; start < inlineElements.Size(); start += length) {
        // Gives the run of equal elements at this position, whose length the loop then adds. With
        // three plain characters before a picture, the runs are 0 to 3 and 3 to 4, and the second
        // is announced.
        inlineElements.GetRange(start, start, length);
        const CTextInlineElement* const element = inlineElements.GetAt(start);
        if (element != nullptr && element->GetType() == TIE_PICTURE && element->GetPicturePageElementId() == pictureId) {
            (Owner().*send)(this, start, start + length);
        }
    }
}

// Bookmarks.

bool CTextParagraph::FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const
{
    return bookmarks.FindBookmark(name, position, length);
}

void CTextParagraph::SetBookmark(const Brv::CUnicodeString& name, int position, int length)
{
    CText& owner = Owner();
    Brv::Require(owner.Find(this) != -1, unitName);
    // Done before anything changes: if there is no memory for the name, the paragraph hasn't yet
    // got a bookmark that the text doesn't know.
    owner.MakeRoomForBookmark(name);
    SetBookmarkImpl(name, position, length);
    owner.RegisterBookmark(name, this);
}

void CTextParagraph::DeleteBookmark(const Brv::CUnicodeString& name)
{
    if (bookmarks.DeleteBookmark(name)) {
        Owner().UnregisterBookmark(name, this);
    }
}

void CTextParagraph::DeleteAllBookmarks()
{
    for (int i = 0; i < bookmarks.Count(); i++) {
        Owner().UnregisterBookmark(bookmarks.Item(i).Name, this);
    }
    bookmarks.DeleteAll();
}

int CTextParagraph::GetBookmarkCount() const
{
    return bookmarks.Count();
}

Brv::CUnicodeString CTextParagraph::GetBookmark(int index) const
{
    return bookmarks.Item(index).Name;
}

// To be called before the bookmark changes. The event is for the text and the name, not for this
// paragraph, since a name can pass from one paragraph to another.
void CTextParagraph::recordBookmark(const Brv::CUnicodeString& name) const
{
    CText& owner = Owner();
    owner.Record<CTextBookmarkUndoEvent>(&owner, name);
}

// Edits.

CTextParagraph* CTextParagraph::InsertParagraphBreak(int position, const ICharParams* params)
{
    return static_cast<CTextParagraph*>(CAbstractTextParagraph::InsertParagraphBreak(position, params));
}

void CTextParagraph::Delete(int position, int count)
{
    const CText& owner = Owner();
    // A closed paragraph counts its end as a position. Deleting 0 to 4 in a last paragraph "abc"
    // takes three characters and leaves the end; deleting 3 to 4 does nothing. If the text goes
    // on, the end is deleted too.
    const bool isLastEnd = IsClosed() && position + count == End() && !owner.HasOverflowedTail()
        && owner.Find(this) == owner.Count() - 1;
    const int deleted = isLastEnd ? count - 1 : count;
    if (deleted > 0) {
        CAbstractTextParagraph::Delete(position, deleted);
    }
}

CTextParagraph* CTextParagraph::SplitParagraphByLine(int line)
{
    Brv::Require(line >= 1 && line < Lines()->Count(), unitName);
    const int position = Lines()->Item(line)->GetFirstCharIndex();
    Brv::Require(position > 0 && position < End(), unitName);
    CCharParams params;
    GetCharParams(position - 1, &params);
    // Lines also end where the text was only broken to fit: then nothing stands for the break.
    const bool hasLineBreak = Text()[position - 1] == SpecialSymbols::LineBreak;
    CTextParagraph* const next = InsertParagraphBreak(position, &params);
    if (hasLineBreak) {
        Delete(position - 1, 1);
    }
    return next;
}

bool CTextParagraph::MergeParagraphWithNext()
{
    CText& owner = Owner();
    const int index = owner.Find(this);
    Brv::Require(index != -1, unitName);
    if (index + 1 == owner.Count()) {
        return false;
    }
    const Brv::CPtr<CTextParagraph> next(owner.Item(index + 1));
    const int oldEnd = End();
    // The range starts at the paragraph's end, which changes too. With five letters and an end
    // here, and four positions in the next paragraph, Length() is 5 and oldEnd is 6, so 5 to 6
    // becomes 5 to 10.
    owner.ReplaceRange(this, Length(), oldEnd + next->End(), oldEnd, [&] {
        if (IsClosed()) {
            ReplaceParagraphBreakToLineBreak();
        }
        // Length() is asked anew: once the paragraph break has become a line break, it is one
        // greater, and the text goes in behind that.
        InsertTextFromRealParagraphImpl(Length(), next, 0, next->End());
    });
    SetOverflowedTail(next->HasOverflowedTail());
    // Deleted after its text was inserted, for by then its bookmarks are registered for this
    // paragraph and don't go with it.
    owner.DeleteParagraph(index + 1);
    return true;
}

// The data comes before the characters, since it must be there when they are: if those fail, it goes
// again.
template<class TInsertData, class TInsertCharacters>
void CTextParagraph::insertPositions(int position, int count, TInsertData insertData, TInsertCharacters insertCharacters)
{
    const int oldEnd = End();
    Brv::Require(position >= 0 && position <= oldEnd, unitName);
    try {
        insertData();
        insertCharacters();
    } catch (...) {
        // Each array had oldEnd elements before, so whatever exceeds that has just come in. If two
        // characters are inserted at an old end of 5 and the identifiers fail to go in, the first
        // array has 7 elements and loses two, and the others lose none.
        recognizedPositions.DeleteAt(position, recognizedPositions.Size() - oldEnd);
        recognizedTextIds.DeleteAt(position, recognizedTextIds.Size() - oldEnd);
        inlineElements.DeleteAt(position, inlineElements.Size() - oldEnd);
        throw;
    }
    // Bookmarks move once the characters are in, so a failure leaves them where they were.
    bookmarks.Insert(position, count);
}

template<class TInsertCharacters>
void CTextParagraph::insertPlainPositions(int position, int count, const CInlineElementPtr& element,
    TInsertCharacters insertCharacters)
{
    const auto insertData = [&] {
        recognizedPositions.InsertAt(notRecognized, position, count);
        recognizedTextIds.InsertAt(Owner().GetRecognizedTextId(), position, count);
        inlineElements.InsertAt(element, position, count);
        if (element != nullptr) {
            Owner().ListenToStorage();
        }
    };
    insertPositions(position, count, insertData, insertCharacters);
}

void CTextParagraph::insertDataOf(const CTextParagraph& source, int position, int from, int count)
{
    CText& owner = Owner();
    const CText& sourceOwner = source.Owner();
    recognizedTextIds.InsertAt(source.recognizedTextIds, position, from, count);
    recognizedPositions.InsertAt(notRecognized, position, count);
    // A position means something only in its own recognized text; with another one the copied
    // characters stay without letters. Two texts that have none count as the same: their letters
    // are found through the identifiers copied above.
    if (sourceOwner.GetRecognizedText() == owner.GetRecognizedText()) {
        std::copy_n(source.recognizedPositions.Ptr() + from, count, recognizedPositions.Ptr() + position);
    }
    // From another page the characters come without their elements, entry fields and check marks
    // included.
    if (sourceOwner.GetPageId() != owner.GetPageId()) {
        inlineElements.InsertAt(nullptr, position, count);
        return;
    }
    inlineElements.InsertAt(source.inlineElements, position, from, count);
    source.inlineElements.ForEachRun(from, count, [&](const CInlineElementPtr& element, int) {
        if (element != nullptr) {
            owner.ListenToStorage();
        }
    });
}

void CTextParagraph::InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab)
{
    insertPlainPositions(position, 1, nullptr,
        [&] { CAbstractTextParagraph::InsertImpl(position, character, params, startTab); });
}

void CTextParagraph::InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source)
{
    Brv::Require(source != nullptr, unitName);
    insertPlainPositions(position, FullLength(source), nullptr,
        [&] { CAbstractTextParagraph::InsertTextFromAbstractParagraphImpl(position, source); });
}

void CTextParagraph::InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source, int from, int count)
{
    if (count <= 0) {
        return;
    }
    Brv::Require(source != nullptr && source != this && from >= 0 && count <= source->End() - from, unitName);
    const auto insertCharacters = [&] {
        CAbstractTextParagraph::InsertTextFromRealParagraphImpl(position, source, from, count);
    };
    const auto* const pageSource = dynamic_cast<const CTextParagraph*>(source);
    if (pageSource == nullptr) {
        insertPlainPositions(position, count, nullptr, insertCharacters);
        return;
    }
    CBookmarks brought;
    // This list already counts in positions of this paragraph: a bookmark at 4 in the source comes
    // to 11 when from is 3 and position is 10. It is kept apart until the characters are in, since
    // insertPositions would shift it along with the paragraph's own.
    brought.InsertAt(pageSource->bookmarks, position, from, count);
    for (int i = 0; i < brought.Count(); i++) {
        recordBookmark(brought.Item(i).Name);
    }
    insertPositions(position, count, [&] { insertDataOf(*pageSource, position, from, count); }, insertCharacters);
    for (int i = 0; i < brought.Count(); i++) {
        const CBookmark& bookmark = brought.Item(i);
        if (isNew()) {
            // The text learns of it when the paragraph comes in.
            SetBookmarkImpl(bookmark.Name, bookmark.Position, bookmark.Length);
        } else {
            SetBookmark(bookmark.Name, bookmark.Position, bookmark.Length);
        }
    }
}

void CTextParagraph::ReplaceSymbolImpl(int position, wchar_t character)
{
    // Without this the element would stay attached to an ordinary character. The recognized
    // position is left as it is.
    if (inlineElements.GetAt(position) != nullptr) {
        SetInlineElementImpl(position, nullptr);
    }
    CAbstractTextParagraph::ReplaceSymbolImpl(position, character);
}

void CTextParagraph::DeleteImpl(int position, int count)
{
    Brv::Require(position >= 0 && count >= 0 && count <= End() - position, unitName);
    const bool isMostDeleted = isMostOf(count, recognizedPositions.Size());
    Brv::CArray<int> rest;
    // When little remains, the rest is copied to an array of its own instead of being moved up in
    // the large one. That happens before anything has changed, as getting the memory may fail.
    // Deleting eight of ten positions from 1 on leaves those at 0 and 9.
    if (isMostDeleted) {
        rest.SetSize(recognizedPositions.Size() - count);
        std::copy_n(recognizedPositions.begin(), position, rest.begin());
        std::copy(recognizedPositions.begin() + position + count, recognizedPositions.end(), rest.begin() + position);
    }
    for (int i = 0; i < bookmarks.Count(); i++) {
        const CBookmark& bookmark = bookmarks.Item(i);
        // Bookmarks that merely touch the range are recorded as well: deleting 3 to 5 includes one
        // that ends at 3 and one that starts at 5. One that starts at 6 just moves to 4 and is not
        // recorded.
        if (bookmark.Position <= position + count && bookmark.End() >= position) {
            recordBookmark(bookmark.Name);
        }
    }
    CAbstractTextParagraph::DeleteImpl(position, count);
    if (isMostDeleted) {
        rest.MoveTo(recognizedPositions);
    } else {
        recognizedPositions.DeleteAt(position, count);
    }
    recognizedTextIds.DeleteAt(position, count);
    inlineElements.DeleteAt(position, count);
    bookmarks.Delete(position, count);
}

Brv::CPtr<CAbstractText> CTextParagraph::GetRealRange(int from, int count) const
{
    const Brv::CPtr<CText> range = Owner().CreateForCopies();
    // The copy has the same recognized text, so insertDataOf keeps the positions of the letters. A
    // count of 0 or less gives a text with one empty paragraph.
    range->InsertEmptyParagraph(0)->InsertTextFromRealParagraphImpl(0, this, from, count);
    return range.Ptr();
}
