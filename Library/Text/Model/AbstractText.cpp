/*
 * Keeps the ordered paragraphs of a text and carries out the edits that insert, delete, split or
 * copy them. A public edit notifies the sinks around an Impl method, which records the undo event
 * and then changes the list; changes within a paragraph are left to the paragraph. Each paragraph
 * remembers its last known index, which later searches start from and correct. For undo, the text
 * also keeps a snapshot of paragraph parameters and a shared text of copied characters, both
 * reused from one event to the next where they fit.
 */
#include "Text/Model/AbstractText.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Model/TextUndoEvents.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const wchar_t* unitName = L"Text/AbstractText";

const Brv::CClassRegistrar<CAbstractText> registrar(L"Text::AbstractText");

// Whether the paragraph belongs to a longer one, with texts before or behind.
bool isPart(const CAbstractTextParagraph* paragraph)
{
    return paragraph->HasOverflowedHead() || paragraph->HasOverflowedTail();
}

} // namespace

CAbstractText::CAbstractText() :
    styleStorage(new CGlobalStyleStorage)
{
}

// The storage may be null: GetGlobalStyleStorage then answers null, and InitStyleStorage can
// supply one later.
CAbstractText::CAbstractText(IStyleStorage* storage) :
    styleStorage(storage)
{
}

CAbstractTextParagraph* CAbstractText::Paragraph(int index) const
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    CAbstractTextParagraph* const paragraph = paragraphs[index];
    // Whoever asks for a paragraph will often edit it: then its place must be found.
    paragraph->placeInText = index;
    return paragraph;
}

const IGlobalStyleStorage* CAbstractText::GetGlobalStyleStorage() const
{
    return styleStorage != nullptr ? styleStorage->GetGlobalStyleStorage() : nullptr;
}

Brv::CPtr<const CAbstractTextParagraph> CAbstractText::SnapshotForUndo(const CAbstractTextParagraph* paragraph)
{
    // Successive events share one snapshot as long as the paragraph's parameters match it. A new
    // one is made only when they differ.
    if (lastSnapshot == nullptr || !lastSnapshot->HasParamsOf(*paragraph)) {
        if (undoSnapshots == nullptr) {
            undoSnapshots = new CAbstractText;
        }
        const Brv::CPtr<CAbstractTextParagraph> snapshot(undoSnapshots->CreateParagraph());
        // The snapshot is never put in the list of undoSnapshots, which serves only as its owner.
        snapshot->CopyParamsFromImpl(paragraph, true);
        lastSnapshot = snapshot.Ptr();
    }
    if (const IParagraphStyle* const style = paragraph->GetParagraphStyle()) {
        // An earlier event may have kept the style as it was then.
        const_cast<IParagraphStyle*>(lastSnapshot->GetParagraphStyle())->CopyFrom(style);
    }
    return lastSnapshot;
}

// Copies characters for an undo event and says where they lie: the text, the offset in its first
// paragraph, and whether the text is shared with other events. If the shared text already holds
// 120 characters and has room, 5 more come back with offset 120.
CTextRangeCopy CAbstractText::CopyForUndo(const CAbstractTextParagraph* paragraph, int from, int count)
{
    // Beyond it, a text of its own takes less than moving the characters.
    constexpr int longestShared = 400;
    constexpr int mostRoom = 2000;
    // Each edit looks through the lines.
    constexpr int mostLines = 50;
    // 400 characters may still go into the shared text, 401 get a text of their own with offset 0.
    if (count > longestShared || !paragraph->CanShareCopies()) {
        const Brv::CPtr<CAbstractText> copy = paragraph->GetRealRange(from, count);
        if (count == paragraph->End()) {
            // The paragraph is about to lose its characters: there need not be two bodies of them.
            copy->Paragraph(0)->text = paragraph->text;
        }
        return { copy, 0, false };
    }
    // A copy that fails leaves the text to the events that have it already.
    CTextRangeCopy copy{ std::exchange(undoRanges, nullptr), 0, true };
    const CAbstractTextParagraph* const last = copy.Text != nullptr ? copy.Text->Paragraph(0) : nullptr;
    // With undoRoom at 300 and 290 characters held, 20 more would make 310, so a new text is
    // started with room for 600. Doubling stops at 2000. Events with the previous text keep it.
    if (last == nullptr || last->Length() + count > undoRoom || last->Lines()->Count() > mostLines) {
        // The more there is to keep, the more in one block that never moves.
        undoRoom = std::max(std::min(2 * undoRoom, mostRoom), count);
        copy.Text = paragraph->GetRealRange(from, 0);
        copy.Text->Paragraph(0)->Reserve(undoRoom);
    }
    CAbstractTextParagraph* const shared = copy.Text->Paragraph(0);
    copy.From = shared->Length();
    shared->InsertTextFromRealParagraphImpl(copy.From, paragraph, from, count);
    shared->KeepEndAsCharacter();
    undoRanges = copy.Text;
    return copy;
}

// Gives -1 for a paragraph of another class, of another text, or one that this text made but does
// not hold at present.
int CAbstractText::Find(const IAbstractTextParagraph* paragraph) const
{
    Brv::Require(paragraph != nullptr, unitName);
    const auto* const own = dynamic_cast<const CAbstractTextParagraph*>(paragraph);
    return own != nullptr && own->owner.Find() == this ? findParagraph(own) : -1;
}

// A negative place means that the paragraph is not in the list. Otherwise the place may be out of
// date: a paragraph at 4 stands at 5 after an insertion at 1, and at 3 after a deletion there. The
// search starts from the old place, and the reference stores the result for the next time.
int CAbstractText::findParagraph(const CAbstractTextParagraph* paragraph) const
{
    int& place = paragraph->placeInText;
    if (place < 0) {
        return -1;
    }
    place = paragraphs.Find(paragraph, place);
    Brv::Require(place != -1, unitName);
    return place;
}

// The paragraph has this text as its owner but no place yet. InsertParagraphImpl accepts only
// paragraphs in that state.
CAbstractTextParagraph* CAbstractText::CreateParagraph()
{
    return new CAbstractTextParagraph(this);
}

IAbstractTextParagraph* CAbstractText::InsertEmptyParagraph(int index)
{
    const Brv::CPtr<CAbstractTextParagraph> paragraph(CreateParagraph());
    InsertParagraph(paragraph, index);
    return paragraph;
}

void CAbstractText::InsertParagraph(CAbstractTextParagraph* paragraph, int index)
{
    // An index equal to Count() appends.
    Brv::Require(paragraph != nullptr && index >= 0 && index <= Count(), unitName);
    SendNotifyBeforeParagraphInsert(index);
    InsertParagraphImpl(paragraph, index);
    SendNotifyAfterParagraphInsert(index);
}

void CAbstractText::InsertParagraphImpl(CAbstractTextParagraph* paragraph, int index)
{
    Brv::Require(paragraph != nullptr && paragraph->owner.Find() == this && paragraph->placeInText < 0, unitName);
    // Keeps the paragraph alive through the steps below, even if the caller holds no reference.
    const Brv::CPtr<CAbstractTextParagraph> kept(paragraph);
    // It may have been away while the text got its storage.
    paragraph->InitStyleStorage();
    // First, since the event must not stay when the insertion fails.
    paragraphs.Reserve(index);
    Record<CAbstractTextInsertParagraphUndoEvent>(this, index);
    insertInList(paragraph, index);
}

void CAbstractText::insertInList(CAbstractTextParagraph* paragraph, int index)
{
    // The place is set only once the paragraph is in the list. If InsertAt fails, the paragraph
    // still counts as being outside.
    paragraphs.InsertAt(paragraph, index);
    paragraph->placeInText = index;
}

void CAbstractText::DeleteParagraph(int index)
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    // Deleting the only paragraph doesn't empty the text: an empty successor goes in at index 1
    // first and moves up to 0.
    if (Count() == 1) {
        insertSuccessor();
    }
    // Holds the paragraph beyond its removal from the list, as the function below may still need
    // it.
    const Brv::CPtr<CAbstractTextParagraph> paragraph(Paragraph(index));
    const auto remove = [&] {
        SendNotifyBeforeParagraphDelete(index);
        DeleteParagraphImpl(index);
    };
    changeAndTell(remove, [&](bool isDone) {
        if (isDone) {
            SendNotifyAfterParagraphDelete(index);
        } else {
            // Who took its leave of the paragraph learns that it is still there.
            SendNotifyAfterParagraphOverflowingChange(paragraph);
        }
    });
}

// An empty paragraph behind the only one, which is about to go.
void CAbstractText::insertSuccessor()
{
    const CAbstractTextParagraph* const last = Paragraph(0);
    const Brv::CPtr<CAbstractTextParagraph> successor(CreateParagraph());
    // The successor takes over the links to the texts before and behind, so a longer paragraph
    // isn't broken off here.
    successor->SetOverflowedHead(last->HasOverflowedHead());
    successor->SetOverflowedTail(last->HasOverflowedTail());
    if (isPart(last)) {
        // The longer paragraph keeps its parameters.
        successor->CopyParamsFromImpl(last, false);
    }
    // Copied in either case. A successor that is no part of a longer paragraph takes over nothing
    // else but the two flags.
    successor->styleId = last->styleId;
    InsertParagraph(successor, 1);
}

void CAbstractText::DeleteParagraphImpl(int index)
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    // The event gets only the text and the index, so it is recorded while the paragraph still
    // stands there.
    Record<CAbstractTextDeleteParagraphUndoEvent>(this, index);
    // Other holders may keep the paragraph. With this mark findParagraph answers -1 for it, and it
    // can be inserted again.
    paragraphs[index]->placeInText = CAbstractTextParagraph::leftText;
    paragraphs.DeleteAt(index);
}

void CAbstractText::Clean()
{
    // Backwards, so that the indexes still to come stay valid. The last round meets the only
    // paragraph, so a text that had paragraphs ends up with one empty one.
    for (int i = Count() - 1; i >= 0; i--) {
        DeleteParagraph(i);
    }
}

// From the last paragraph to the first, so that those still to come keep their places. The first
// one loses its end position, and with that takes in what is left of the last one.
void CAbstractText::Delete(const CTextPos& from, const CTextPos& to)
{
    if (from.Paragraph > to.Paragraph) {
        return;
    }
    const auto isPosition = [this](const CTextPos& pos) {
        // A paragraph index behind the last one is allowed and takes any position from 0 up; the
        // deletion then runs to the end of the text.
        return pos.Position >= 0 && (pos.Paragraph >= Count() || pos.Position <= paragraphs[pos.Paragraph]->End());
    };
    Brv::Require(from.Paragraph >= 0 && isPosition(from) && isPosition(to), unitName);
    Brv::Require(from.Paragraph < to.Paragraph || from.Position <= to.Position, unitName);
    // From {1, 4} to {3, 2}: paragraph 3 loses its first 2 characters, paragraph 2 goes as a
    // whole, and paragraph 1 loses everything from 4 up to End().
    for (int i = std::min(to.Paragraph, Count() - 1); i >= from.Paragraph; i--) {
        if (i > from.Paragraph && i < to.Paragraph) {
            DeleteParagraph(i);
            continue;
        }
        CAbstractTextParagraph* const paragraph = Paragraph(i);
        const int start = i == from.Paragraph ? from.Position : 0;
        const int end = i == to.Paragraph ? to.Position : paragraph->End();
        paragraph->Delete(start, end - start);
    }
}

// Copies the paragraphs whole and then trims both ends. The result has a style storage of its own.
Brv::CPtr<IAbstractText> CAbstractText::GetRange(const CTextPos& from, const CTextPos& to) const
{
    Brv::Require(from.Paragraph >= 0 && from.Paragraph <= to.Paragraph && to.Paragraph < Count(), unitName);
    const Brv::CPtr<CAbstractText> range(new CAbstractText);
    for (int i = from.Paragraph; i <= to.Paragraph; i++) {
        range->insertCopyOf(Paragraph(i), range->Count());
        // The positions of the caller count in the source, so they fit the copy only if it has the
        // same length.
        Brv::Require(range->Paragraph(range->Count() - 1)->End() == Paragraph(i)->End(), unitName);
    }
    CAbstractTextParagraph* const last = range->Paragraph(range->Count() - 1);
    // The back goes first, because both cuts may fall in one paragraph. For 2 to 5, cutting from 5
    // on and then the first 2 leaves 3 characters; the other way round, position 5 would have
    // moved to 3.
    last->Delete(to.Position, last->End() - to.Position);
    range->Paragraph(0)->Delete(0, from.Position);
    return range;
}

void CAbstractText::insertCopyOf(const IAbstractTextParagraph* source, int index)
{
    const Brv::CPtr<CAbstractTextParagraph> copy(CreateParagraph());
    // Filled before it is inserted, so that sinks find the paragraph complete.
    copy->CopyAbstractParagraph(source);
    InsertParagraph(copy, index);
}

// A new paragraph with the parameters of `head` and a copy of all that stands there from the
// position on.
CAbstractTextParagraph* CAbstractText::insertTailOf(CAbstractTextParagraph* head, int position, int index)
{
    // First: whoever hears of it may still change the formatting of the head.
    SendNotifyBeforeParagraphInsert(index);
    const Brv::CPtr<CAbstractTextParagraph> tail(CreateParagraph());
    // It comes with it: whoever hears of the paragraph must know at once where it goes on.
    tail->SetOverflowedTail(head->HasOverflowedTail());
    tail->CopyParamsFromImpl(head, false);
    tail->InsertTextFromRealParagraphImpl(0, head, position, head->End() - position);
    InsertParagraphImpl(tail, index);
    SendNotifyAfterParagraphInsert(index);
    // The link to what follows now belongs to the tail. The head still has its characters from the
    // position on; InsertText takes them out afterwards.
    head->SetOverflowedTail(false);
    return tail;
}

// A source of this class is used as it is, without a copy. Any other implementation is first
// copied into a temporary text that uses this text's style storage.
Brv::CPtr<const CAbstractText> CAbstractText::CopyForInsertion(const IAbstractText* source) const
{
    if (const auto* const real = dynamic_cast<const CAbstractText*>(source)) {
        return real;
    }
    const Brv::CPtr<CAbstractText> copy(new CAbstractText(GetStyleStorage()));
    for (int i = 0; i < source->Count(); i++) {
        copy->insertCopyOf(source->Item(i), i);
    }
    return copy.Ptr();
}

// Inserts the paragraphs of the source at a position. Returns the new paragraph with what stood
// behind the position, or null if there was no split or the empty rest was removed again. A closed
// "A" and an open "B" put into "xy" at 1 give a closed "xA" and "By", and the latter is returned.
CAbstractTextParagraph* CAbstractText::InsertText(int paragraphIndex, int position, const IAbstractText* source, bool isWhole)
{
    // A text can't be inserted in itself, since the list would change while it is being read.
    Brv::Require(source != nullptr && source != this, unitName);
    CAbstractTextParagraph* const head = Paragraph(paragraphIndex);
    Brv::Require(position >= 0 && position <= head->Length(), unitName);
    const Brv::CPtr<const CAbstractText> inserted = CopyForInsertion(source);
    const int count = inserted->Count();
    if (count == 0) {
        return nullptr;
    }
    const CAbstractTextParagraph* const first = inserted->Paragraph(0);
    const CAbstractTextParagraph* const last = inserted->Paragraph(count - 1);
    // A single paragraph without an end needs no split: its characters go into the existing
    // paragraph.
    if (count == 1 && !last->IsClosed()) {
        if (isWhole && head->End() == 0 && !isPart(head)) {
            head->CopyParamsFrom(first);
        }
        head->InsertTextFromAbstractParagraph(position, first);
        return nullptr;
    }

    // The source goes between the two halves of the paragraph.
    CAbstractTextParagraph* const tail = insertTailOf(head, position, paragraphIndex + 1);
    // Nothing of the head stays in front of the insertion, so it takes the parameters of the first
    // inserted paragraph, unless its beginning lies in another text.
    if (position == 0 && !head->HasOverflowedHead()) {
        head->CopyParamsFrom(first);
    }
    // Taken before the change, as ReplaceRange needs the old end along with the new one. With
    // position 4, an old end of 11 and 6 positions inserted, the range 4 to 11 becomes 4 to 10.
    const int oldEnd = head->End();
    ReplaceRange(head, position, position + first->End(), oldEnd, [&] {
        head->DeleteImpl(position, oldEnd - position);
        head->InsertTextFromAbstractParagraphImpl(position, first);
    });

    // An open last paragraph is not inserted as such but flows into the tail. Of 3 paragraphs, 2
    // count as whole then, and 3 if the last one is closed. The first is already in the head, so
    // the loop starts at 1.
    const int wholeCount = last->IsClosed() ? count : count - 1;
    for (int i = 1; i < wholeCount; i++) {
        insertCopyOf(inserted->Paragraph(i), paragraphIndex + i);
    }
    if (!last->IsClosed()) {
        tail->InsertTextFromAbstractParagraph(0, last);
        if (isWhole) {
            tail->CopyParamsFrom(last);
        }
    }
    // Nothing stood behind the position and nothing flowed in. The whole paragraphs have pushed
    // the tail to this index.
    if (isWhole && tail->End() == 0 && !tail->HasOverflowedTail()) {
        DeleteParagraph(paragraphIndex + wholeCount);
        return nullptr;
    }
    return tail;
}

void CAbstractText::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // The styles come before the paragraphs that refer to them, in loading as in saving.
    styleStorage->Serialize(archive);
    SerializeParagraphs(archive);
}

void CAbstractText::SerializeParagraphs(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        loadParagraphs(archive);
        return;
    }
    archive << Count();
    paragraphs.ForEach([&](CAbstractTextParagraph* paragraph) { paragraph->Serialize(archive); });
}

void CAbstractText::loadParagraphs(Brv::CArchive& archive)
{
    const Brv::CRaisedFlag loading(isLoading);
    // Others may still hold the old paragraphs, so these are marked as having left before the list
    // drops them. Loading records no undo events and sends no paragraph notifications.
    paragraphs.ForEach([](CAbstractTextParagraph* paragraph) { paragraph->placeInText = CAbstractTextParagraph::leftText; });
    paragraphs.DeleteAll();
    const int count = archive.ReadCount(sizeof(Brv::CPtr<CAbstractTextParagraph>));
    const CParagraphParams plain;
    CAbstractTextParagraph::CSettings spare;
    for (int i = 0; i < count; i++) {
        // In its place before it is read: derived paragraphs ask for it.
        insertInList(CreateParagraph(), i);
        CAbstractTextParagraph& paragraph = *paragraphs[i];
        // Settings handed back by the previous paragraph are used again for this one. Null Params
        // mean that there is nothing to pass on, and the exchange leaves spare empty for the next
        // round.
        if (spare.Params != nullptr) {
            paragraph.adoptSettings(std::exchange(spare, {}));
        }
        paragraph.Serialize(archive);
        spare = paragraph.releasePlainSettings(plain);
        // The first paragraph has no predecessor to share with.
        if (i > 0) {
            paragraph.shareWith(*paragraphs[i - 1]);
        }
    }
}

void CAbstractText::InitStyleStorage(IStyleStorage* storage)
{
    if (storage == styleStorage) {
        return;
    }
    styleStorage = storage;
    // The shared text was made under the old storage, so the next CopyForUndo starts a new one.
    // Events that hold the old text keep it.
    undoRanges = nullptr;
    paragraphs.ForEach([&](CAbstractTextParagraph* paragraph) { paragraph->InitStyleStorage(); });
}

void CAbstractText::CleanAllStyles()
{
    paragraphs.ForEach([&](CAbstractTextParagraph* paragraph) { paragraph->CleanAllStyles(); });
}

void CAbstractText::Init()
{
    paragraphs.ForEach([&](CAbstractTextParagraph* paragraph) { paragraph->Init(); });
}

void CAbstractText::Check() const
{
    paragraphs.Check();
    for (int i = 0; i < Count(); i++) {
        const CAbstractTextParagraph* const paragraph = paragraphs[i];
        // The search also brings an outdated place up to date, so a check can change what a
        // paragraph remembers.
        Brv::Require(paragraph->owner.Find() == this && findParagraph(paragraph) == i, unitName);
        paragraph->Check();
    }
}

void CAbstractText::SendNotifyBeforeParagraphRangeReplace(IAbstractTextParagraph* paragraph, int from, int to)
{
    notifySinks(&ITextNotification::NotifyBeforeParagraphRangeReplace, this, paragraph, from, to);
}

// What reached from `from` to oldEnd before the change now reaches from `from` to newEnd.
void CAbstractText::SendNotifyAfterParagraphRangeReplace(IAbstractTextParagraph* paragraph, int from, int newEnd, int oldEnd)
{
    notifySinks(&ITextNotification::NotifyAfterParagraphRangeReplace, this, paragraph, from, newEnd, oldEnd);
}

void CAbstractText::SendNotifyBeforeParagraphRangeChange(IAbstractTextParagraph* paragraph, int from, int to)
{
    notifySinks(&ITextNotification::NotifyBeforeParagraphRangeChange, this, paragraph, from, to);
}

void CAbstractText::SendNotifyAfterParagraphRangeChange(IAbstractTextParagraph* paragraph, int from, int to)
{
    notifySinks(&ITextNotification::NotifyAfterParagraphRangeChange, this, paragraph, from, to);
}

void CAbstractText::SendNotifyBeforeTextParagraphChange(IAbstractTextParagraph* paragraph)
{
    notifySinks(&ITextNotification::NotifyBeforeTextParagraphChange, this, paragraph);
}

void CAbstractText::SendNotifyAfterTextParagraphChange(IAbstractTextParagraph* paragraph)
{
    notifySinks(&ITextNotification::NotifyAfterTextParagraphChange, this, paragraph);
}

void CAbstractText::SendNotifyBeforeParagraphOverflowingChange(IAbstractTextParagraph* paragraph)
{
    notifySinks(&ITextNotification::NotifyBeforeParagraphOverflowingChange, this, paragraph);
}

// DeleteParagraph also sends this when a deletion fails, without a matching "before".
void CAbstractText::SendNotifyAfterParagraphOverflowingChange(IAbstractTextParagraph* paragraph)
{
    notifySinks(&ITextNotification::NotifyAfterParagraphOverflowingChange, this, paragraph);
}

void CAbstractText::SendNotifyBeforeParagraphDelete(int index)
{
    notifySinks(&ITextNotification::NotifyBeforeParagraphDelete, this, index);
}

// The index is where the paragraph stood; by now its follower, if there is one, stands there.
void CAbstractText::SendNotifyAfterParagraphDelete(int index)
{
    notifySinks(&ITextNotification::NotifyAfterParagraphDelete, this, index);
}

// The index may equal Count(), so there need not be a paragraph at it yet.
void CAbstractText::SendNotifyBeforeParagraphInsert(int index)
{
    notifySinks(&ITextNotification::NotifyBeforeParagraphInsert, this, index);
}

void CAbstractText::SendNotifyAfterParagraphInsert(int index)
{
    notifySinks(&ITextNotification::NotifyAfterParagraphInsert, this, index);
}

void CAbstractText::SendNotifyBeforeTextAttributesChanged()
{
    notifySinks(&ITextNotification::NotifyBeforeTextAttributesChanged, this);
}

void CAbstractText::SendNotifyAfterTextAttributesChanged()
{
    notifySinks(&ITextNotification::NotifyAfterTextAttributesChanged, this);
}
