// The edits of a logical paragraph: each finds the pieces that it concerns and changes them. The logical text
// follows the characters of the pieces, whoever changes them. Only the paragraph's own parameters are changed
// here, with those of all pieces.
#include "Text/Structure/LogicalText/OverflowedText.h"

#include "Text/Model/CharParams.h"

#include <algorithm>

namespace {

// Turns edits given in positions of the whole paragraph into edits of the pieces it is made of.
// Edits of existing characters pass through changeRange and forEachPart, which cut the range at
// the piece borders; single insertions pass through insertCharacter. Breaking, splitting, joining
// and deleting work on the pieces that meet at the place, and the owner text is then asked which
// logical paragraph a piece belongs to. Parameters are kept as settings that mirror the first
// piece, and a change of them is repeated on each piece.
constexpr Brv::CErrorUnit unitName(L"Text/OverflowedTextParagraph", 1);

// The default argument is evaluated at the call, so a failed check reports the line of the caller
// and not of this function.
void require(bool condition, int line = __builtin_LINE())
{
    Brv::Require(condition, unitName, line);
}

} // namespace

// Calls the action with each piece that the range touches, giving offsets within the piece. With
// pieces at 0 to 5 and 5 to 9, position 3 and count 4 give (first, 3, 2) and (second, 0, 2). The
// action must not add or remove pieces while the loop runs; deleteRange therefore collects its
// parts first.
template<class TAction>
void COverflowedTextParagraph::forEachPart(int position, int count, TAction action) const
{
    const int end = position + count;
    for (int i = placeOf(position).Piece; i < pieces.Size() && PieceStart(i) < end; i++) {
        const int from = std::max(position, PieceStart(i));
        const int to = std::min(end, pieces[i].End);
        // Empty pieces, and pieces that only touch the range, have nothing to change.
        if (from < to) {
            action(*Piece(i), from - PieceStart(i), to - from);
        }
    }
}

// The range is checked even when it is empty, but an empty one never reaches the owner text, so
// nothing is reported for it.
template<class TChange>
void COverflowedTextParagraph::changeRange(int position, int count, TChange change)
{
    requireRange(position, count);
    if (count > 0) {
        ownerText().ChangeRange(this, position, position + count, [&] { forEachPart(position, count, change); });
    }
}

// Characters.

void COverflowedTextParagraph::SetCharParams(int position, int count, const ICharParams* params, unsigned fields,
    unsigned fontFields, bool flag)
{
    changeRange(position, count, [&](CTextParagraph& piece, int from, int length) {
        piece.SetCharParams(from, length, params, fields, fontFields, flag);
    });
}

void COverflowedTextParagraph::SetHyperlink(int position, int count, const IHyperlink* link)
{
    changeRange(position, count, [&](CTextParagraph& piece, int from, int length) { piece.SetHyperlink(from, length, link); });
}

void COverflowedTextParagraph::SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string)
{
    changeRange(position, count,
        [&](CTextParagraph& piece, int from, int length) { piece.SetTextField(from, length, field, string); });
}

void COverflowedTextParagraph::MakeRedaction(int position, int count)
{
    requireRange(position, count);
    if (count == 0) {
        return;
    }
    const int end = position + count;
    // The arguments are start, new end and old end. Both ends are the same here because the
    // characters are exchanged without changing their number.
    ownerText().ReplaceRange(this, position, end, end, [&] {
        forEachPart(position, count, [](CTextParagraph& piece, int from, int length) { piece.MakeRedaction(from, length); });
    });
}

void COverflowedTextParagraph::SetRecognizedTextPos(int position, int recognizedPosition)
{
    // A range of one character lies in exactly one piece, so the action runs once. The recognized
    // position is passed on as it is, while the position in the paragraph becomes one in the
    // piece.
    changeRange(position, 1,
        [&](CTextParagraph& piece, int from, int) { piece.SetRecognizedTextPos(from, recognizedPosition); });
}

void COverflowedTextParagraph::SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId)
{
    changeRange(position, 1, [&](CTextParagraph& piece, int from, int) {
        piece.SetRecognizedTextPosAndTextId(from, recognizedPosition, textId);
    });
}

void COverflowedTextParagraph::ReplaceSymbol(int position, wchar_t character)
{
    changeRange(position, 1, [&](CTextParagraph& piece, int from, int) { piece.ReplaceSymbol(from, character); });
}

void COverflowedTextParagraph::SetStartTabPosition(int position, int value)
{
    const CPlace place = placeOf(position);
    pieceAt(place).SetStartTabPosition(place.Position, value);
}

// In a paragraph that is kept open, an insertion at the very end goes before the last character:
// with End() at 8, position 8 becomes 7. Other positions stay as they are.
int COverflowedTextParagraph::insertionPoint(int position) const
{
    return isKeptOpen && position == End() ? position - 1 : position;
}

// Common path for all insertions of one character. The place is looked up before the owner is
// told, while the positions are still the old ones. The range grows from empty to one character:
// at position 4 the start is 4, the new end 5 and the old end 4.
template<class TInsert>
void COverflowedTextParagraph::insertCharacter(int position, TInsert insert)
{
    const int start = insertionPoint(position);
    const CPlace place = placeOf(start);
    ownerText().ReplaceRange(this, start, start + 1, start, [&] { insert(pieceAt(place), place.Position); });
}

void COverflowedTextParagraph::Insert(int position, wchar_t character, const ICharParams* params)
{
    insertCharacter(position, [&](CTextParagraph& piece, int from) { piece.Insert(from, character, params); });
}

void COverflowedTextParagraph::InsertTab(int position, int startTab, const ICharParams* params)
{
    insertCharacter(position, [&](CTextParagraph& piece, int from) { piece.InsertTab(from, startTab, params); });
}

ITextInlineElement* COverflowedTextParagraph::InsertInlineElement(int position, TTextInlineElementType type,
    const ICharParams* params)
{
    // The element leaves the callback through this variable, because insertCharacter returns
    // nothing.
    ITextInlineElement* element = nullptr;
    insertCharacter(position,
        [&](CTextParagraph& piece, int from) { element = piece.InsertInlineElement(from, type, params); });
    return element;
}

// Pastes a copy of the source into the one piece that holds the position. The logical text cannot
// be pasted into itself.
void COverflowedTextParagraph::InsertText(int position, const IAbstractText* source)
{
    COverflowedText& owner = ownerText();
    require(source != nullptr && source != &owner && position >= 0 && position <= Length());
    if (position == End()) {
        // This has to come before the place is looked up, since a new paragraph end makes the last
        // piece longer.
        CompleteEnd();
    }
    const CPlace place = placeOf(insertionPoint(position));
    CTextParagraph& piece = pieceAt(place);
    const Brv::CPtr<const CAbstractText> pasted = piece.Owner().CopyForInsertion(source);
    const int count = pasted->Count();
    if (position == 0 && count > 0 && !HasOverflowedHead()) {
        // What it went on from can be gone. Only before a beginning does the first one keep its look.
        firstPiece().SetOverflowedHead(false);
    }
    // Read before the insertion, which can change how many pieces the paragraph has.
    const bool isWhole = isOnePiece();
    const CTextParagraph* const tail
        = static_cast<CTextParagraph*>(piece.Owner().InsertText(piece.Owner().Find(&piece), place.Position, pasted, isWhole));
    // If the last pasted paragraph is open, the text behind the insertion goes on in it. With
    // several pieces its parameters must reach the whole logical paragraph of the tail, not just
    // the piece that received the text.
    if (!isWhole && tail != nullptr && !pasted->Paragraph(count - 1)->IsClosed()) {
        owner.ParagraphOf(tail)->CopyParamsFrom(pasted->Paragraph(count - 1));
    }
}

// Bookmarks.

void COverflowedTextParagraph::SetBookmark(const Brv::CUnicodeString& name, int position, int length)
{
    const CPlace place = placeOf(position);
    pieceAt(place).SetBookmark(name, place.Position, length);
    // It moves here from any other piece.
    for (int i = 0; i < pieces.Size(); i++) {
        // Without this test the loop would delete the bookmark that was just set.
        if (i != place.Piece) {
            Piece(i)->DeleteBookmark(name);
        }
    }
}

void COverflowedTextParagraph::DeleteBookmark(const Brv::CUnicodeString& name)
{
    for (const CPiece& piece : pieces) {
        piece.Paragraph->DeleteBookmark(name);
    }
}

void COverflowedTextParagraph::DeleteAllBookmarks()
{
    for (const CPiece& piece : pieces) {
        piece.Paragraph->DeleteAllBookmarks();
    }
}

// Breaking, splitting, joining and deleting.

COverflowedTextParagraph* COverflowedTextParagraph::InsertParagraphBreak(int position, const ICharParams* params)
{
    require(position >= 0 && position <= Length());
    // The end is completed first, so that the break is placed by positions that already count the
    // new end.
    if (position == End()) {
        CompleteEnd();
    }
    COverflowedText& owner = ownerText();
    if (isKeptOpen && position == End()) {
        // The paragraph ends where it seemed to go on in a new line.
        pieces.Last().Paragraph->SetOverflowedTail(false);
        // Only the flag changed and no text was divided, so there is no new paragraph to return.
        return nullptr;
    }
    const CPlace place = placeOf(position);
    const CTextParagraph* const tail = pieceAt(place).InsertParagraphBreak(place.Position, params);
    // The piece knows only its own tail. The logical paragraph, which may have further pieces
    // behind that tail, comes from the owner.
    return tail != nullptr ? owner.ParagraphOf(tail) : nullptr;
}

COverflowedTextParagraph* COverflowedTextParagraph::SplitParagraphByLine(int line)
{
    require(line >= 1 && line < Lines()->Count());
    const int position = Lines()->Item(line)->GetFirstCharIndex();
    require(position > 0 && position < End());
    COverflowedText& owner = ownerText();
    const CPlace place = placeOf(position);
    const Brv::CPtr<CTextParagraph> piece(Piece(place.Piece));
    if (place.Position > 0) {
        const ITextLines* const lines = piece->Lines();
        int lineInPiece = 0;
        // Lines are counted anew in each piece, so the line is found again by its first character.
        while (lineInPiece < lines->Count() && lines->Item(lineInPiece)->GetFirstCharIndex() != place.Position) {
            lineInPiece++;
        }
        return owner.ParagraphOf(piece->SplitParagraphByLine(lineInPiece));
    }
    // The next text begins with the line.
    const Brv::CPtr<CTextParagraph> previous(Piece(place.Piece - 1));
    // A position above 0 with offset 0 in its piece means that another piece comes before, so the
    // index used above is valid.
    const int end = previous->Length();
    if (!previous->IsClosed() && end > 0 && previous->Text()[end - 1] == SpecialSymbols::LineBreak) {
        // The line break at the end of the previous piece turns into a paragraph end. One
        // character replaces one, hence the equal ends.
        previous->Owner().ReplaceRange(previous, end - 1, end, end, [&] { previous->ReplaceLineBreakToParagraphBreak(); });
    }
    // Once the pieces are no longer marked as going on in each other, the owner treats them as two
    // paragraphs, and the next line can ask for the second.
    previous->SetGoesOnIn(piece, false);
    return owner.ParagraphOf(piece);
}

bool COverflowedTextParagraph::MergeParagraphWithNext()
{
    if (!CanJoinNext()) {
        return false;
    }
    joinNext(Next());
    return true;
}

// False for the last paragraph and when the orientations differ. The two pieces compared are those
// that would meet. The owner demands the same orientation before it takes pieces as one paragraph,
// so a join without this test would not hold.
bool COverflowedTextParagraph::CanJoinNext() const
{
    const COverflowedTextParagraph* const next = Next();
    return next != nullptr && pieces.Last().Paragraph->HasOrientationOf(*next->Piece(0));
}

// What was the end of this paragraph, if it still has one, becomes a line break.
void COverflowedTextParagraph::joinNext(COverflowedTextParagraph* next)
{
    // Both pieces are held here because the steps below can take them out of their texts or
    // paragraphs.
    const Brv::CPtr<CTextParagraph> last(pieces.Last().Paragraph);
    const Brv::CPtr<CTextParagraph> first(next->Piece(0));
    // The next paragraph reaches into another text, so at least one of its pieces will not be
    // merged into the last one and has to be adapted by itself. This happens, for example, when
    // the last piece is in text A and the next paragraph has pieces in A and B.
    if (&last->Owner() != &next->Piece(next->PieceCount() - 1)->Owner()) {
        next->becomePartOf(*this);
    }
    // Within one text the two paragraphs really become one. Between texts they stay separate and
    // are only marked as going on.
    if (&last->Owner() == &first->Owner()) {
        require(last->MergeParagraphWithNext());
    } else {
        last->SetGoesOnIn(first, true);
    }
}

// Pieces that join another paragraph take its tab stops and have no drop cap. The rest of their formatting
// stays as long as nobody changes it.
void COverflowedTextParagraph::becomePartOf(const COverflowedTextParagraph& other)
{
    const ITabPositions* const tabs = other.firstPiece().TabPositions();
    // Equal tab stops are left alone, so that no change is reported for nothing.
    if (!Brv::CheckedCast<CTabPositions>(firstPiece().TabPositions())->IsEqual(tabs)) {
        IAbstractTextParagraph& self = *this;
        // The copy goes into the settings of this paragraph, and afterSettingsChange carries it to
        // the pieces.
        self.TabPositions()->CopyFrom(tabs);
    }
    if (GetDropCapLength() > 0) {
        SetDropCapLength(0);
    }
}

// Gives an open last piece a paragraph end of its own if another paragraph follows; otherwise it
// does nothing. Callers do this before they look up places or check ranges, since End() can grow.
// The end gets the character parameters that an insertion at Length() would have.
void COverflowedTextParagraph::CompleteEnd()
{
    require(!pieces.IsEmpty());
    CTextParagraph& last = *pieces.Last().Paragraph;
    if (!last.IsClosed() && Next() != nullptr) {
        CCharParams params;
        GetCharParamsForInsert(Length(), &params);
        last.InsertParagraphBreak(last.End(), &params);
    }
}

// The end is compared twice because CompleteEnd can move it. If an open paragraph with End() at 6
// gets an end, End() becomes 7: position 4 with count 2 then removes characters only, while count
// 3 takes the new end along and goes to deleteWithEnd.
void COverflowedTextParagraph::Delete(int position, int count)
{
    if (count > 0 && position + count >= End()) {
        CompleteEnd();
    }
    requireRange(position, count);
    if (count > 0 && position + count < End()) {
        deleteRange(position, count);
    } else if (count > 0) {
        deleteWithEnd(position, count);
    }
}

// Deletes a range that includes the paragraph end. There are three outcomes: the end is kept, the
// whole paragraph goes, or the rest is joined with the next paragraph.
void COverflowedTextParagraph::deleteWithEnd(int position, int count)
{
    COverflowedText& owner = ownerText();
    const int index = owner.Find(this);
    require(index != -1);
    // Asked before anything is deleted, because the deletion can change the last piece that the
    // answer depends on.
    const bool joinsNext = CanJoinNext();
    const bool isLastEnd = count == 1 && index == owner.Count() - 1 && !owner.HasOverflowedTail();
    // Take three letters and an end, with a next paragraph of another orientation. Deleting
    // position 1 with count 3 then removes the two letters at 1 and 2 and leaves the end.
    if (!joinsNext && !isOpen() && (position > 0 || isLastEnd)) {
        // The end stays: nothing is here that the paragraph could go on with, even if the document does.
        if (count > 1) {
            deleteRange(position, count - 1);
        }
        return;
    }
    if (position == 0) {
        owner.DeleteParagraph(index);
        return;
    }
    deleteRange(position, count);
    if (joinsNext) {
        joinNext(Next());
    }
}

// Removes the characters piece by piece as one replacement of the logical range, whose new end is
// its start.
void COverflowedTextParagraph::deleteRange(int position, int count)
{
    // The parts are collected and their pieces held beforehand, because deleting changes the list
    // that forEachPart walks through.
    struct CPart {
        Brv::CPtr<CTextParagraph> Piece;
        int From;
        int Count;
    };
    Brv::CArray<CPart> parts;
    forEachPart(position, count, [&](CTextParagraph& piece, int from, int length) {
        parts.Add({ Brv::CPtr<CTextParagraph>(&piece), from, length });
    });
    // True when the first piece loses everything while others stay behind it. They must take over
    // its parameters before it goes.
    const bool emptiesFirst = position == 0 && pieces.Size() > 1 && count >= pieces[0].End;
    ownerText().ReplaceRange(this, position, position, position + count, [&] {
        if (emptiesFirst) {
            // Those behind it look as before also when they are seen without it.
            SpreadParamsOf(0);
        }
        for (int i = parts.Size() - 1; i >= 0; i--) {
            const auto& [piece, from, length] = parts[i];
            CText& text = piece->Owner();
            // A length equal to the End() of the piece means that the part begins at 0 and covers
            // it wholly. Such a piece is removed if its text has other paragraphs.
            if (length == piece->End() && text.Count() > 1) {
                text.DeleteParagraph(text.Find(piece));
            } else {
                // A text keeps a paragraph, here an empty one that joins its neighbours.
                text.ReplaceRange(piece, from, from, from + length, [&] { piece->DeleteImpl(from, length); });
            }
        }
    });
}

// Parameters.

template<class TChange>
void COverflowedTextParagraph::changePieces(TChange change)
{
    for (const CPiece& piece : pieces) {
        // It lives for one turn of the loop, so each edit covers the change of a single piece.
        const CAbstractText::CWholeEdit edit(piece.Paragraph->Owner());
        change(*piece.Paragraph);
    }
    if (HasOverflowedHead() || HasOverflowedTail()) {
        // Another logical text can have more of the paragraph: it hears of a change that it has to pass on.
        CTextParagraph& first = firstPiece();
        first.Owner().ChangeParagraph(&first, [] {});
    }
}

// The settings are refreshed inside the callback, after the pieces. They agree with the first
// piece again before ChangeParagraph returns.
template<class TChange>
void COverflowedTextParagraph::changeParams(TChange change)
{
    require(!pieces.IsEmpty());
    ownerText().ChangeParagraph(this, [&] {
        changePieces(change);
        RefreshSettings();
    });
}

void COverflowedTextParagraph::SetParagraphStyle(const IParagraphStyle* style)
{
    changeParams([style](CTextParagraph& piece) { piece.SetParagraphStyle(style); });
}

void COverflowedTextParagraph::SetOverriddenFields(unsigned fields)
{
    changeParams([fields](CTextParagraph& piece) { piece.SetOverriddenFields(fields); });
}

// A paragraph has its drop cap where it begins.
void COverflowedTextParagraph::SetDropCapLength(int length)
{
    // With three pieces and length 1, the pieces get 1, 0 and 0.
    changeParams([&](CTextParagraph& piece) { piece.SetDropCapLength(&piece == &firstPiece() ? length : 0); });
}

// Every call fails the check, whatever the argument.
void COverflowedTextParagraph::ChangeRTL(bool)
{
    require(false);
}

// The style stays.
void COverflowedTextParagraph::CopyParamsFrom(const IAbstractTextParagraph* source)
{
    require(source != nullptr);
    if (source == this) {
        return;
    }
    const CSettings& own = settings();
    // Read before the change begins, so that all pieces get the values that the source had until
    // then.
    const unsigned fields = source->GetOverriddenFields();
    const int dropCapLength = source->GetDropCapLength();
    changeParams([&](CTextParagraph& piece) {
        const bool isFirst = &piece == &firstPiece();
        // The first piece comes first in changePieces, so the settings are filled from the source
        // before any piece copies them from this paragraph.
        if (isFirst) {
            own.CopyFrom(source, PPF_ALL);
        }
        piece.Owner().ChangeParagraph(&piece, [&] {
            piece.CopyParamsFromImpl(this, isFirst);
            piece.SetOverriddenFieldsImpl(fields);
        });
        piece.SetDropCapLength(isFirst ? dropCapLength : 0);
    });
}

// Gives the pieces the parameters of the one at the index. Pieces that already have them are
// passed over and report no change. Drop caps are cleared behind the first piece, also in the
// source piece if it is not the first.
void COverflowedTextParagraph::SpreadParamsOf(int index)
{
    const CTextParagraph* const source = Piece(index);
    for (int i = 0; i < pieces.Size(); i++) {
        CTextParagraph& piece = *Piece(i);
        const CAbstractText::CWholeEdit edit(piece.Owner());
        if (i != index && !piece.HasParamsOf(*source)) {
            piece.Owner().ChangeParagraph(&piece, [&] { piece.CopyParamsFromImpl(source, false); });
        }
        if (i > 0) {
            piece.SetDropCapLength(0);
        }
    }
}

COverflowedTextParagraph::CSettings COverflowedTextParagraph::newSettings() const
{
    const CSettings made(ownerText().GetStyleStorage());
    if (!pieces.IsEmpty()) {
        made.CopyFrom(pieces[0].Paragraph, PPF_ALL);
    }
    return made;
}

// Settings that were never made need no refresh: newSettings reads the first piece when they are.
void COverflowedTextParagraph::RefreshSettings() const
{
    if (hasSettings() && !pieces.IsEmpty()) {
        settings().CopyFrom(pieces[0].Paragraph, PPF_ALL);
    }
}

IParagraphParams* COverflowedTextParagraph::ParagraphParams()
{
    return settings().Params;
}

IListParams* COverflowedTextParagraph::ListParams()
{
    return settings().List;
}

ITabPositions* COverflowedTextParagraph::TabPositions()
{
    return settings().Tabs;
}

// The changes that clients make in them go to all pieces.

void COverflowedTextParagraph::requireOwnSettings(bool isOwn) const
{
    require(isOwn);
}

// First half of a change that a client makes in the settings; afterSettingsChange is the second.
void COverflowedTextParagraph::beforeSettingsChange(unsigned)
{
    require(!pieces.IsEmpty());
    ownerText().BeforeParagraphChange(this);
}

void COverflowedTextParagraph::afterSettingsChange(const TSettingsChange& change)
{
    // The change is repeated on the pieces. Unlike changeParams, this does not refresh the
    // settings, because the change started in them.
    ownerText().AfterParagraphChange(this, [&] { changePieces(change); });
}
