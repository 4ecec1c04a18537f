/*
 * Keeps a text as a list of paragraphs and edits it at positions made of a paragraph index and a
 * character offset; the paragraph count with offset 0 stands for the end. An insertion runs inside
 * a CInsertion, which tells listeners, lets the content change, then records the undo event and
 * tells listeners again. Deletions take a similar path through remove. What an edit destroys is
 * kept in frames and lists of paragraphs, from which the PutBack methods and remove restore the
 * earlier state.
 */
#include "OldText/Text.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/UndoStackGroup.h"
#include "OldText/TextUndoEvents.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextImpl";

const Brv::CClassRegistrar<CText> textRegistrar(L"Text");

constexpr TCharParamsMask synthesisStyles = CP_SynthesisStyle | CP_ReservedSynthesisStyle;

void addPart(Brv::CArray<Brv::CRect>& part, const Brv::CRect& rect)
{
    if (!rect.IsEmpty()) {
        part.Add(rect);
    }
}

// Cuts each rectangle at y. One from 10 to 50 cut at 30 gives 10 to 30 above and 30 to 50 below.
// If it is cut at 60, the lower part would begin at 60 and end at 50, and addPart is there to
// leave such a part out.
void splitRegionHorz(const Brv::CArray<Brv::CRect>& region, int y, IText* upper, IText* lower)
{
    Brv::CArray<Brv::CRect> upperPart;
    Brv::CArray<Brv::CRect> lowerPart;
    for (const Brv::CRect& rect : region) {
        addPart(upperPart, { rect.left, rect.top, rect.right, std::min(rect.bottom, y) });
        addPart(lowerPart, { rect.left, std::max(rect.top, y), rect.right, rect.bottom });
    }
    // Both parts are complete before either is set, because the region may belong to one of the
    // two texts: SplitBeforeParagraph passes its own region and itself as the upper text.
    upper->SetSynthesisRegion(upperPart);
    lower->SetSynthesisRegion(lowerPart);
}

void splitRegionVert(const Brv::CArray<Brv::CRect>& region, int x, IText* left, IText* right)
{
    Brv::CArray<Brv::CRect> leftPart;
    Brv::CArray<Brv::CRect> rightPart;
    for (const Brv::CRect& rect : region) {
        addPart(leftPart, { rect.left, rect.top, std::min(rect.right, x), rect.bottom });
        addPart(rightPart, { std::max(rect.left, x), rect.top, rect.right, rect.bottom });
    }
    left->SetSynthesisRegion(leftPart);
    right->SetSynthesisRegion(rightPart);
}

} // namespace

void CText::AttachUndoStack(IUndoStack* stack)
{
    CUndoableImpl::AttachUndoStack(stack);
    paragraphs->AttachUndoStack(stack);
}

// An offset equal to the length is valid and means after the last character. The end position of
// the text is not accepted here, so methods that allow it must test for it first.
void CText::requirePosition(const CTextPos& pos) const
{
    Brv::Require(pos.Paragraph >= 0 && pos.Paragraph < paragraphs->Count(), unitName);
    Brv::Require(pos.Character >= 0 && pos.Character <= paragraphs->Item(pos.Paragraph)->Length(), unitName);
}

CParagraph& CText::paragraphAt(const CTextPos& pos)
{
    requirePosition(pos);
    return *paragraphs->Item(pos.Paragraph);
}

void CText::DoNotifyBeforeTextRangeInsert()
{
    notifySinks(&ITextNotification::BeforeTextRangeInsert, this);
}

// Sinks may change the positions, which are copies.
void CText::notifyRange(TRangeEvent event, CTextPos from, CTextPos to)
{
    notifySinks(event, this, from, to);
}

void CText::DoNotifyTextAttributesChanged()
{
    notifySinks(&ITextNotification::TextAttributesChanged, this);
}

void CText::SetBackgroundColor(unsigned color)
{
    if (color == backgroundColor) {
        return;
    }
    // Recorded while the text still has its old color. Setting the color that is already there
    // returns earlier, with no undo event and no notification.
    Record<CTextColorUndoEvent>(this);
    backgroundColor = color;
    DoNotifyTextAttributesChanged();
}

void CText::SetTextOrientation(TTextOrientation newOrientation)
{
    if (newOrientation == orientation) {
        return;
    }
    Record<CTextOrientationUndoEvent>(this);
    orientation = newOrientation;
    DoNotifyTextAttributesChanged();
}

// An insertion is recorded when the content is in its place. Listeners may edit the text before it
// begins, so places are looked up after that.
class CText::CInsertion {
public:
    // Of the paragraph that takes the insertion.
    CParagraphFrame Old;

    // The undo group is open before listeners hear of the insertion, so what they edit in response
    // falls into the same group. It lasts as long as this object.
    explicit CInsertion(CText& text) :
        text(text),
        group(text.GetUndoStack())
    {
        text.DoNotifyBeforeTextRangeInsert();
    }

    // Call it once, since it moves the frame away. The identifier is read only now because
    // dividing and gluing may have changed which one the paragraph at the start has. A frame
    // without parameters, as after keeping just a drop cap, needs no identifier.
    void Finish(const CTextPos& from, const CTextPos& to)
    {
        if (Old.Params != nullptr) {
            Old.IdAfterEdit = text.paragraphs->Item(from.Paragraph)->GetId();
        }
        text.Record<CInsertTextUndoEvent>(&text, from, to, std::move(Old));
        text.DoNotifyTextRangeInsert(from, to);
    }

private:
    CText& text;
    const CUndoStackGroup group;
};

// A text that goes into itself must not change while it is read.
Brv::CPtr<const CText> CText::asSource(const IText* source) const
{
    const CText* const text = Brv::CheckedCast<CText>(source);
    if (text != this) {
        return text;
    }
    const Brv::CPtr<CText> copy(new CText);
    for (int i = 0; i < paragraphs->Count(); i++) {
        copy->paragraphs->Insert(i, paragraphs->Item(i));
    }
    // Append also takes over the region, so the copy needs it as well as the paragraphs.
    copy->region = region;
    return copy;
}

void CText::Insert(const CTextPos& pos, const IText* source)
{
    const Brv::CPtr<const CText> sourceText = asSource(source);
    const int count = sourceText->paragraphs->Count();
    if (count == 0) {
        return;
    }
    // The end position must be handled before requirePosition, which would refuse it.
    if (pos.Paragraph == paragraphs->Count()) {
        insertAtEnd(pos, *sourceText);
        return;
    }
    requirePosition(pos);
    // A source of n paragraphs brings n - 1 breaks. With one there is no break, and the paragraph
    // at the position just takes more characters.
    if (count == 1) {
        insertIntoParagraph(pos, *sourceText);
    } else {
        insertParagraphs(pos, *sourceText);
    }
}

void CText::insertIntoParagraph(const CTextPos& pos, const CText& source)
{
    const CParagraph* const content = source.paragraphs->Item(0);
    // Leaves before the insertion begins, so that empty content causes neither notifications nor
    // an undo event.
    if (content->Length() == 0) {
        return;
    }
    CInsertion insertion(*this);
    CParagraph& paragraph = paragraphAt(pos);
    // The old drop cap is kept for undo only if the content goes to the very beginning and brings
    // a first line with it. Otherwise the frame stays empty, and remove reads that as a drop cap
    // that the insertion did not touch.
    if (pos.Character == 0 && content->BeginsWithFirstLine(0, content->Length())) {
        insertion.Old.KeepDropCap(paragraph);
    }
    paragraph.Insert(pos.Character, content);
    insertion.Finish(pos, { pos.Paragraph, pos.Character + content->Length() });
}

// Inserting "x" and "y" into "abcd" at 2 first divides it into "ab" and "cd", then gives "ab",
// "x", "y", "cd". Gluing at index 2 makes "ycd", gluing at 0 makes "abx". The range ends in
// paragraph 1 after one character, the length of "y".
void CText::insertParagraphs(const CTextPos& pos, const CText& source)
{
    const int count = source.paragraphs->Count();
    CInsertion insertion(*this);
    // Must come before the division, which shortens the paragraph and may take its identifier.
    insertion.Old = CParagraphFrame(paragraphAt(pos), pos.Character);
    divide(pos);
    for (int i = 0; i < count; i++) {
        paragraphs->Insert(pos.Paragraph + 1 + i, source.paragraphs->Item(i));
        // Without identifiers of their own, the copies leave those of the divided paragraph to win
        // when they are glued.
        paragraphs->Item(pos.Paragraph + 1 + i)->SetId({});
    }
    // The rear pair goes first: gluing the front pair would move the rear one down by an index.
    glue(pos.Paragraph + count, SV_Second);
    glue(pos.Paragraph, SV_First);
    insertion.Finish(pos, { pos.Paragraph + count - 1, source.paragraphs->Item(count - 1)->Length() });
}

// The source stands for a range that ends with the break of its last paragraph but one.
void CText::insertAtEnd(const CTextPos& pos, const CText& source)
{
    // The last paragraph of the source must be empty and is not inserted. "a", "b" and an empty
    // one add two paragraphs, and the range ends at the new end position. This is the form that
    // GetRange gives for a range up to the end.
    const int count = source.paragraphs->Count() - 1;
    Brv::Require(pos.Character == 0 && source.paragraphs->Item(count)->Length() == 0, unitName);
    CInsertion insertion(*this);
    for (int i = 0; i < count; i++) {
        paragraphs->Insert(pos.Paragraph + i, source.paragraphs->Item(i));
    }
    insertion.Finish(pos, { pos.Paragraph + count, 0 });
}

void CText::Append(const IText* source)
{
    const Brv::CPtr<const CText> sourceText = asSource(source);
    CInsertion insertion(*this);
    // Looked up after the insertion has begun, since listeners may have changed the number of
    // paragraphs.
    const CTextPos from = { paragraphs->Count(), 0 };
    for (int i = 0; i < sourceText->paragraphs->Count(); i++) {
        paragraphs->Insert(paragraphs->Count(), sourceText->paragraphs->Item(i));
    }
    if (!sourceText->region.IsEmpty()) {
        // The region has an undo event of its own, in the group that the insertion holds open. It
        // is recorded before the region grows.
        Record<CTextRegionUndoEvent>(this);
        region.InsertAt(sourceText->region, region.Size());
    }
    insertion.Finish(from, { paragraphs->Count(), 0 });
}

void CText::InsertParagraphBreak(const CTextPos& pos)
{
    const auto isAtEnd = [&] { return pos == CTextPos{ paragraphs->Count(), 0 }; };
    if (!isAtEnd()) {
        requirePosition(pos);
    }
    CInsertion insertion(*this);
    // Asked again because listeners may have added or removed paragraphs since the first check. If
    // the position is no longer the end, paragraphAt checks it anew.
    if (isAtEnd()) {
        paragraphs->Insert(pos.Paragraph, nullptr);
    } else {
        insertion.Old = CParagraphFrame(paragraphAt(pos), pos.Character);
        divide(pos);
    }
    insertion.Finish(pos, { pos.Paragraph + 1, 0 });
}

// Breaks a paragraph in two. The second part is the paragraph itself, the first a copy.
void CText::divide(const CTextPos& pos)
{
    requirePosition(pos);
    // The copy goes in front, so the original moves to the next index. Dividing "abcde" at 2
    // leaves "ab" in the copy and "cde" in the original, which is longer and keeps the identifier;
    // it also does so when both are equally long. At 0 the copy is empty and loses the drop cap,
    // which stays with the characters.
    paragraphs->Insert(pos.Paragraph, paragraphs->Item(pos.Paragraph));
    CParagraph* const first = paragraphs->Item(pos.Paragraph);
    CParagraph* const second = paragraphs->Item(pos.Paragraph + 1);
    first->Remove(pos.Character, false);
    second->Remove(pos.Character, true);
    (pos.Character == 0 ? first : second)->ResetDropCap();
    // The longer part stays the paragraph that it was.
    (first->Length() > second->Length() ? second : first)->SetId({});
}

// Joins two paragraphs; one of them stays. It keeps its identifier, unless it has none or is the
// second and shorter than the first.
void CText::glue(int index, TSurvivor survivor)
{
    // There must be a paragraph after the one at the index. Nothing is recorded here; the
    // insertion that calls this does so at its end.
    Brv::Require(index >= 0 && index <= paragraphs->Count() - 2, unitName);
    CParagraph* const first = paragraphs->Item(index);
    CParagraph* const second = paragraphs->Item(index + 1);
    Brv::CObjectArray<CParagraph> removed;
    if (survivor == SV_First) {
        if (first->GetId().IsEmpty()) {
            first->SetId(second->GetId());
        }
        first->Append(second, false);
        paragraphs->Delete(index + 1, 1, removed);
        return;
    }
    // If both have identifiers, that of the first wins only when the first is strictly longer; at
    // equal length the second keeps its own.
    if (!first->GetId().IsEmpty() && (second->GetId().IsEmpty() || second->Length() < first->Length())) {
        second->SetId(first->GetId());
    }
    second->Append(first, true);
    // The joined paragraph now begins with the characters of the first, so it takes the drop cap
    // of the first. An empty first adds no characters, and the second keeps its own.
    if (first->Length() > 0) {
        second->GetDropCapInfo()->CopyFrom(first->GetDropCapInfo());
    }
    paragraphs->Delete(index, 1, removed);
}

// Gives whether the range reaches the end position, from the beginning of a paragraph.
bool CText::requireRange(const CTextPos& from, const CTextPos& to) const
{
    Brv::Require(from <= to, unitName);
    requirePosition(from);
    // The end position is allowed only with offset 0 and a start at the beginning of a paragraph,
    // so that such a range consists of whole paragraphs.
    if (to.Paragraph == paragraphs->Count()) {
        Brv::Require(to.Character == 0 && from.Character == 0, unitName);
        return true;
    }
    requirePosition(to);
    return false;
}

void CText::Delete(const CTextPos& from, const CTextPos& to)
{
    remove(from, to, nullptr);
}

// When this undoes an insertion, `old` tells of the paragraph that took it.
void CText::remove(const CTextPos& from, const CTextPos& to, const CParagraphFrame* old)
{
    // An empty range returns before its positions are checked, and nobody is told.
    if (from == to) {
        return;
    }
    // Checked here so that listeners are not told of an invalid range, and again below because
    // they may have changed the text that the range refers to.
    requireRange(from, to);
    const CUndoStackGroup group(GetUndoStack());
    // Listeners can still look at what goes.
    Brv::CObjectArray<CParagraph> removed;
    notifyRange(&ITextNotification::BeforeTextRangeDelete, from, to);
    // They may have edited the text.
    if (requireRange(from, to)) {
        removeParagraphs(from.Paragraph, to.Paragraph, removed);
    } else if (from.Paragraph == to.Paragraph) {
        // A range within one paragraph removes characters only: from offset 2 to offset 5, that is
        // three of them.
        removeCharacters(from, to.Character - from.Character, old);
    } else {
        join(from, to, old, removed);
    }
    notifyRange(&ITextNotification::AfterTextRangeDelete, from, to);
}

void CText::removeParagraphs(int first, int last, Brv::CObjectArray<CParagraph>& removed)
{
    paragraphs->Delete(first, last - first, removed);
    // The empty frame has no parameters, which tells PutBack that no paragraphs were joined and
    // that it can simply insert the whole list again.
    Record<CDeleteParagraphsUndoEvent>(this, CTextPos{ first, 0 }, CTextPos{ last, 0 }, CDeletedParagraphs{ removed, {} });
}

void CText::removeCharacters(const CTextPos& from, int count, const CParagraphFrame* old)
{
    CParagraph& paragraph = *paragraphs->Item(from.Paragraph);
    CParagraphFrame current;
    current.KeepDropCap(paragraph);
    // When an insertion is undone, its frame tells whether it touched the drop cap. In a plain
    // deletion, that depends on whether the range begins with the first line.
    const bool changesDropCap = old != nullptr ? old->DropCap.has_value() : paragraph.BeginsWithFirstLine(from.Character, count);
    Brv::CPtr<IUndoEvent> event;
    if (GetUndoStack() != nullptr) {
        // The event must be made while the characters are still in the paragraph, but it reaches
        // the stack only after they are deleted. Without a stack it is not made at all.
        event = new CDeleteTextUndoEvent(this, from, count, changesDropCap ? current : CParagraphFrame());
    }
    paragraph.Delete(from.Character, count);
    if (old != nullptr) {
        // Characters that came later than the initial don't take it along.
        paragraph.GiveBack(changesDropCap ? *old : current, from.Character);
    }
    if (event != nullptr) {
        GetUndoStack()->AddEvent(event);
    }
}

// Removes a range that ends in another paragraph. What is left of the two becomes a new one.
void CText::join(const CTextPos& from, const CTextPos& to, const CParagraphFrame* old, Brv::CObjectArray<CParagraph>& removed)
{
    const CParagraph& first = *paragraphs->Item(from.Paragraph);
    // Taken before anything moves, for the undo event that is recorded at the end.
    CParagraphFrame frame(first, from.Character);
    const Brv::CPtr<CParagraph> joined = makeJoined(from, to);
    if (old != nullptr) {
        joined->SetId(first.GetId());
    }
    // Both ends of the range are included: from paragraph 2 to 4 three are removed, and the joined
    // one takes index 2.
    paragraphs->Delete(from.Paragraph, to.Paragraph - from.Paragraph + 1, removed);
    paragraphs->PutBack(from.Paragraph, joined);
    if (old != nullptr) {
        joined->GiveBack(*old, from.Character);
    }
    // Set last, because the identifier of the joined paragraph is final only now.
    frame.IdAfterEdit = joined->GetId();
    Record<CDeleteParagraphsUndoEvent>(this, from, to, CDeletedParagraphs{ removed, std::move(frame) });
}

// Joining "hello" from 2 with "world" up to 3 gives "he" and "ld", so "held". The removed part of
// "hello" is longer than the part kept, so its identifier goes. The 3 characters removed from
// "world" outnumber the 2 that stay, so its identifier is not taken either, and the result has
// none.
Brv::CPtr<CParagraph> CText::makeJoined(const CTextPos& from, const CTextPos& to)
{
    CParagraph& first = *paragraphs->Item(from.Paragraph);
    CParagraph& last = *paragraphs->Item(to.Paragraph);
    const Brv::CPtr<CParagraph> joined(new CParagraph(this, &first));
    joined->ReplaceTail(from.Character, last, to.Character);
    // As everywhere, the first line stands for itself, and another gives way to the next.
    CParagraphLine* const line = joined->Lines()->FindLine(from.Character);
    if (line != joined->Lines()->Item(0)) {
        line->CopyDAParamsFrom(last.Lines()->FindLine(to.Character));
    }
    // Nothing of the first paragraph is left in this case, so its drop cap goes too. That of the
    // last one replaces it only if the remainder still begins with its first line.
    if (from.Character == 0) {
        joined->ResetDropCap();
        if (last.BeginsWithFirstLine(to.Character, last.Length())) {
            joined->GetDropCapInfo()->CopyFrom(last.GetDropCapInfo());
        }
    }
    // An identifier stays with the longer part of its paragraph.
    if (from.Character <= first.Length() - from.Character) {
        joined->SetId({});
    }
    if (joined->GetId().IsEmpty() && to.Character <= last.Length() - to.Character) {
        joined->SetId(last.GetId());
    }
    return joined;
}

void CText::PutBack(const CTextPos& pos, const CDeletedCharacters& deleted)
{
    requirePosition(pos);
    CInsertion insertion(*this);
    CParagraph& paragraph = paragraphAt(pos);
    // The deletion recorded a drop cap only if it affected one. Only then is the current one kept,
    // so that the opposite step can bring it back.
    if (deleted.Old.DropCap.has_value()) {
        insertion.Old.KeepDropCap(paragraph);
    }
    paragraph.PutBack(pos.Character, *deleted.Characters, deleted.Lines);
    paragraph.GiveBack(deleted.Old, pos.Character);
    insertion.Finish(pos, { pos.Paragraph, pos.Character + deleted.Characters->Length() });
}

void CText::PutBack(const CTextPos& from, const CTextPos& to, const CDeletedParagraphs& deleted)
{
    const bool isJoined = deleted.Old.Params != nullptr;
    for (const Brv::CPtr<CParagraph>& paragraph : deleted.Paragraphs) {
        // A paragraph that is already in this text must not be put in a second time. All are
        // checked before listeners are told or anything changes.
        Brv::Require(from.Paragraph <= paragraphs->Count() && paragraphs->Find(paragraph) == -1, unitName);
    }
    CInsertion insertion(*this);
    if (isJoined) {
        // The paragraph that the deletion left becomes the first one again.
        CParagraph& first = paragraphAt(from);
        insertion.Old = CParagraphFrame(first, from.Character);
        // The tail must go back to the last paragraph before the first one loses it. With "held"
        // made from "hello" and "world", the last one gets "ld" behind "wor", and then the first
        // one gets "llo" behind "he".
        deleted.Paragraphs.Last()->ReplaceTail(to.Character, first, from.Character);
        first.ReplaceTail(from.Character, *deleted.Paragraphs[0], from.Character);
        first.GiveBack(deleted.Old, from.Character);
    }
    // After a join, the paragraph in the text has taken the role of the first one again, so the
    // list is inserted from its second element on.
    for (int i = isJoined ? 1 : 0; i < deleted.Paragraphs.Size(); i++) {
        paragraphs->PutBack(from.Paragraph + i, deleted.Paragraphs[i]);
    }
    insertion.Finish(from, to);
}

Brv::CPtr<IText> CText::GetRange(const CTextPos& from, const CTextPos& to) const
{
    const Brv::CPtr<CText> range(new CText);
    // An empty range gives a text without paragraphs, and its positions are not checked.
    if (from == to) {
        return range;
    }
    const bool isUpToEnd = requireRange(from, to);
    if (!isUpToEnd && from.Paragraph == to.Paragraph) {
        range->paragraphs->Insert(0, paragraphs->Item(from.Paragraph), from.Character, to.Character - from.Character);
        return range;
    }
    for (int i = from.Paragraph; i <= std::min(to.Paragraph, paragraphs->Count() - 1); i++) {
        range->paragraphs->Insert(i - from.Paragraph, paragraphs->Item(i));
    }
    if (isUpToEnd) {
        // The empty paragraph stands for the break after the last one copied, as insertAtEnd
        // expects it.
        range->paragraphs->Insert(range->paragraphs->Count(), nullptr);
        return range;
    }
    CParagraph* const last = range->paragraphs->Item(to.Paragraph - from.Paragraph);
    // The first and the last are different paragraphs here, so cutting the tail of one does not
    // shift the offsets in the other.
    last->Delete(to.Character, last->Length() - to.Character);
    range->paragraphs->Item(0)->Delete(0, from.Character);
    return range;
}

void CText::SeparateHorz(int y, Brv::CPtr<IText>& upper, Brv::CPtr<IText>& lower) const
{
    const Brv::CPtr<CText> upperText(new CText);
    const Brv::CPtr<CText> lowerText(new CText);
    splitRegionHorz(region, y, upperText, lowerText);
    bool isBelow = false;
    for (int i = 0; i < paragraphs->Count(); i++) {
        const CParagraph* const paragraph = paragraphs->Item(i);
        if (isBelow) {
            lowerText->paragraphs->Insert(lowerText->paragraphs->Count(), paragraph);
        } else {
            // Once a paragraph reports that the line has been passed, this and the branch above
            // send all later ones whole to the lower text.
            isBelow = paragraph->SeparateHorz(y, upperText, lowerText);
        }
    }
    upper = upperText;
    lower = lowerText;
}

void CText::SeparateVert(int x, Brv::CPtr<IText>& left, Brv::CPtr<IText>& right) const
{
    const Brv::CPtr<CText> leftText(new CText);
    const Brv::CPtr<CText> rightText(new CText);
    splitRegionVert(region, x, leftText, rightText);
    for (int i = 0; i < paragraphs->Count(); i++) {
        // Unlike the horizontal case, no paragraph ends the search: each one may lie on both sides
        // of x.
        paragraphs->Item(i)->SeparateVert(x, leftText, rightText);
    }
    left = leftText;
    right = rightText;
}

// Every step is an edit of its own, here and in the target.
void CText::SplitBeforeParagraph(int y, int paragraphIndex, IText* target)
{
    // The target must be another text without paragraphs, and this one must have orientation 0.
    Brv::Require(target != nullptr && target != this && orientation == 0 && target->Paragraphs()->Count() == 0, unitName);
    Brv::Require(paragraphIndex >= 0 && paragraphIndex < paragraphs->Count(), unitName);
    target->ChangeAttributes(~GetAllAttributes(), GetAllAttributes());
    target->SetBackgroundColor(backgroundColor);
    target->SetTextOrientation({});
    splitRegionHorz(region, y, this, target);
    target->SetRecognitionSessionId(recognitionSessionId);

    // The range up to the end position would bring one paragraph too many.
    const Brv::CPtr<CText> moved(new CText);
    for (int i = paragraphIndex; i < paragraphs->Count(); i++) {
        moved->paragraphs->Insert(i - paragraphIndex, paragraphs->Item(i));
    }
    // The moved text has no region, so the part of the region that the target was given above
    // stays as it is.
    target->Append(moved);
    // Deleted only after the target has its copies. The range up to the end position takes whole
    // paragraphs, so nothing is joined.
    Delete({ paragraphIndex, 0 }, { paragraphs->Count(), 0 });
}

void CText::discard(TCharParamsMask mask)
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->Discard(mask);
    }
}

void CText::DiscardRectangles()
{
    region.FreeBuffer();
    discard(CP_Rect | CP_Geometry | CP_GeometryByte);
}

// They are found from the variants of the character and of its word.
void CText::DiscardExtendedRecAttributes()
{
    discard(CP_WordVariants | CP_CharacterVariants);
}

void CText::DiscardRecVariantsAttributes()
{
    discard(CP_CharacterVariants);
}

void CText::DiscardWordVariantsAttributes()
{
    discard(CP_WordVariants);
}

void CText::DiscardSynthesisStyles(bool withFontStyles)
{
    discard(withFontStyles ? synthesisStyles | CP_FontStyleId : synthesisStyles);
    // The paragraph styles are reset only along with the font styles; otherwise the loop does not
    // run at all.
    for (int i = 0; withFontStyles && i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->SetParagraphStyleId(-1);
    }
}

void CText::DiscardAllFormatting()
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->DiscardAllFormatting();
    }
}

void CText::CopyFormattingFromStyles(const IFontFormattingStyles* styles)
{
    // The count is read anew on each pass, because listeners may shorten the list while it is
    // walked.
    for (int i = 0; i < paragraphs->Count(); i++) {
        // Each change is told to listeners, who may remove the paragraph.
        const Brv::CPtr<CParagraph> paragraph(paragraphs->Item(i));
        paragraph->CopyFormattingFromStyles(styles);
    }
}

void CText::Check() const
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->Check();
    }
}

} // namespace OldText
