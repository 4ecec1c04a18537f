// What a logical paragraph consists of, and reading it.
#include "Text/Structure/LogicalText/OverflowedTextParagraph.h"

#include "Text/Model/BidiOrderHelper.h"
#include "Text/Model/CharParams.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/OverflowedTextParagraph";

// Two null pointers count as equal and a single null as different, so places without a hyperlink
// match each other. IsEqual is called just when both pointers are set.
template<class T>
bool areEqual(const Brv::CPtr<T>& a, const Brv::CPtr<T>& b)
{
    return a == b || (a != nullptr && b != nullptr && a->IsEqual(b));
}

} // namespace

COverflowedTextParagraph::COverflowedTextParagraph(COverflowedText* text, CTextParagraph* piece) :
    text(LinkTo(text, unitName))
{
    Brv::Require(piece != nullptr, unitName);
    pieces.SetBufferSize(1);
    // The first entry starts at 0, so its end is the piece's own length. It has to be in the list
    // before the next line, since goesOnBehindBreak() looks at the last piece.
    pieces.Add({ Brv::CPtr<CTextParagraph>(piece), piece->End() });
    isKeptOpen = goesOnBehindBreak();
}

COverflowedTextParagraph::~COverflowedTextParagraph()
{
    // An empty list means that RemoveAllPieces() has already sent the delete notification; the
    // test keeps it from being sent twice.
    if (!pieces.IsEmpty()) {
        SendGenericDeleteNotify();
    }
}

COverflowedText& COverflowedTextParagraph::ownerText() const
{
    return *text.Get(unitName);
}

COverflowedTextParagraph* COverflowedTextParagraph::Prev() const
{
    COverflowedText& owner = ownerText();
    const int index = owner.Find(this);
    // This covers both the first paragraph and one that is not in the text, for which Find() gives
    // -1.
    return index > 0 ? owner.Item(index - 1) : nullptr;
}

COverflowedTextParagraph* COverflowedTextParagraph::Next() const
{
    COverflowedText& owner = ownerText();
    const int index = owner.Find(this);
    // The test for -1 is needed here: without it, -1 + 1 = 0 would give the first paragraph of the
    // text as the neighbour of one that is not in it.
    return index != -1 && index + 1 < owner.Count() ? owner.Item(index + 1) : nullptr;
}

// The pieces.

int COverflowedTextParagraph::FindParagraph(const CTextParagraph* piece) const
{
    // Most often it is the one that was edited last.
    if (lastFound < pieces.Size() && pieces[lastFound].Paragraph == piece) {
        return lastFound;
    }
    for (int i = 0; i < pieces.Size(); i++) {
        if (pieces[i].Paragraph == piece) {
            return lastFound = i;
        }
    }
    return -1;
}

CTextParagraph& COverflowedTextParagraph::firstPiece() const
{
    Brv::Require(!pieces.IsEmpty(), unitName);
    return *pieces[0].Paragraph;
}

// With "ab¶" before "cd", the second piece starts at 3 but the junction is at 2, because the end
// position of "ab¶" turns into a line break or back. Behind an open piece, or at index 0, the
// junction is the start itself.
int COverflowedTextParagraph::JunctionBefore(int index) const
{
    const int start = PieceStart(index);
    return index > 0 && pieces[index - 1].Paragraph->IsClosed() ? start - 1 : start;
}

// From this piece on, so many positions more.
void COverflowedTextParagraph::moveEnds(int from, int offset)
{
    for (int i = from; i < pieces.Size(); i++) {
        pieces[i].End += offset;
    }
    joinedLines = nullptr;
    joinedText = Brv::CUnicodeString();
}

// The lines go on where the piece before is open.
void COverflowedTextParagraph::joinLines(int index)
{
    // The range test lets callers pass the index behind the piece they touched, even if it was the
    // last one, and index 0, which has no piece before it.
    if (index > 0 && index < pieces.Size()) {
        Piece(index)->SetLinesOverflowedHead(!Piece(index - 1)->IsClosed());
    }
}

void COverflowedTextParagraph::InsertPiece(CTextParagraph* piece, int index)
{
    SendGenericBeforeChangeNotify();
    // The piece goes in with no length, its end being its start; moveEnds() then adds its length
    // to it and to all behind it. With ends 3, 5 and a piece of length 2 put in at 1, they become
    // 3, 3, 5 and then 3, 5, 7.
    pieces.InsertAt({ Brv::CPtr<CTextParagraph>(piece), PieceStart(index) }, index);
    moveEnds(index, piece->End());
    // Both new junctions are set: the one before the new piece, and the one between it and the
    // piece that it pushed back.
    joinLines(index);
    joinLines(index + 1);
    // The new piece can be the last one, which decides about the end, or the first one, whose
    // parameters the paragraph shows.
    UpdateEnd();
    RefreshSettings();
    SendGenericAfterChangeNotify();
}

void COverflowedTextParagraph::RemovePiece(int index)
{
    SendGenericBeforeChangeNotify();
    // The length is the difference to the end of the piece before, so it must be read while the
    // entry is still there.
    const int length = pieceLength(index);
    pieces.DeleteAt(index);
    moveEnds(index, -length);
    UpdateEnd();
    RefreshSettings();
    SendGenericAfterChangeNotify();
}

void COverflowedTextParagraph::KeepPiece(CTextParagraph* piece)
{
    SendGenericBeforeChangeNotify();
    pieces.DeleteAt(1, pieces.Size() - 1);
    // Whichever place the piece had, it is now the first one and starts at 0, so its end is its
    // own length again.
    pieces[0] = { Brv::CPtr<CTextParagraph>(piece), piece->End() };
    UpdateEnd();
    RefreshSettings();
    SendGenericAfterChangeNotify();
}

void COverflowedTextParagraph::RemoveAllPieces()
{
    // From here on End() is 0 and the destructor sends nothing more. UpdateEnd() copes with the
    // empty list and also drops the joined text and lines.
    pieces.DeleteAll();
    UpdateEnd();
    SendGenericDeleteNotify();
}

// This is about a last piece that is closed. An open one gives false here, as isOpen() sees from
// the piece itself that the paragraph has no end.
bool COverflowedTextParagraph::goesOnBehindBreak() const
{
    const CTextParagraph* const last = pieces.IsEmpty() ? nullptr : pieces.Last().Paragraph.Ptr();
    return last != nullptr && last->IsClosed() && ownerText().GoesOnBehind(last);
}

void COverflowedTextParagraph::UpdateEnd()
{
    isKeptOpen = goesOnBehindBreak();
    // No end moves, since the range is empty. The call is there to drop the joined text and lines,
    // which have a line break at their end or not depending on isKeptOpen.
    moveEnds(pieces.Size(), 0);
}

void COverflowedTextParagraph::UpdatePiece(int index)
{
    // The entry still has the old length, so the difference is what the piece gained or lost: from
    // 3 to 4 positions, this end and all later ones move by 1.
    moveEnds(index, Piece(index)->End() - pieceLength(index));
    // The change can have opened or closed the piece. That concerns the lines of the next piece
    // or, for the last piece, the end of the paragraph.
    if (index + 1 < pieces.Size()) {
        joinLines(index + 1);
    } else {
        isKeptOpen = goesOnBehindBreak();
    }
}

// The last piece takes what is left, so that it checks positions behind the end.
COverflowedTextParagraph::CPlace COverflowedTextParagraph::placeOf(int position) const
{
    Brv::Require(!pieces.IsEmpty(), unitName);
    // The ends never decrease, so a binary search works. With ends 3, 5, 6, position 3 is position
    // 0 of piece 1, and position 6 is position 1 of piece 2. A piece without positions is passed
    // over unless it is the last one.
    const auto isBefore = [position](const CPiece& piece) { return piece.End <= position; };
    const int piece = static_cast<int>(std::ranges::partition_point(pieces, isBefore) - pieces.begin());
    const int found = std::min(piece, pieces.Size() - 1);
    return { found, position - PieceStart(found) };
}

void COverflowedTextParagraph::requireRange(int position, int count) const
{
    // The count is compared with what is left behind the position, so that no sum of the two can
    // overflow.
    Brv::Require(position >= 0 && count >= 0 && count <= End() - position, unitName);
}

// Text and lines.

bool COverflowedTextParagraph::isOpen() const
{
    // A paragraph without pieces counts as open; otherwise Length() would be -1 for it.
    return pieces.IsEmpty() || isKeptOpen || !pieces.Last().Paragraph->IsClosed();
}

int COverflowedTextParagraph::Length() const
{
    // The end position of the paragraph is not part of its length, but line breaks inside are.
    // "ab¶", "cd", "e¶" have 7 positions and length 6; if the last piece is kept open, its end is
    // a break too and the length is 7.
    return End() - (isOpen() ? 0 : 1);
}

const Brv::CUnicodeString& COverflowedTextParagraph::Text() const
{
    // A single piece that is not kept open needs no joining, so its own text is returned. If it is
    // kept open, its text lacks the line break at the end and has to be built.
    if (isOnePiece()) {
        return firstPiece().Text();
    }
    joinPieces();
    return joinedText;
}

const ITextLines* COverflowedTextParagraph::Lines() const
{
    if (isOnePiece()) {
        return firstPiece().Lines();
    }
    joinPieces();
    return joinedLines;
}

void COverflowedTextParagraph::joinPieces() const
{
    // The lines tell whether the joined data is current: moveEnds() sets them to null, and they
    // are set again below together with the text.
    if (joinedLines != nullptr) {
        return;
    }
    const Brv::CPtr<CTextLines> lines(new CTextLines);
    Brv::CUnicodeString joined;
    joined.GetBuffer(End());
    joined.ReleaseBuffer(0);
    for (int i = 0; i < pieces.Size(); i++) {
        const CTextParagraph& piece = *pieces[i].Paragraph;
        if (i == 0) {
            lines->CopyFrom(piece.Lines());
        } else {
            lines->MergeWith(piece.Lines());
        }
        joined += piece.Text();
        // Only the end position that ends the whole paragraph is left out. All other closed pieces
        // add a line break, the last one too when it is kept open, so that positions in the joined
        // text match those of the pieces.
        const bool isEnd = i + 1 == pieces.Size() && !isKeptOpen;
        if (piece.IsClosed() && !isEnd) {
            joined += SpecialSymbols::LineBreak;
        }
    }
    // The text just got a line break behind the last piece. The lines must cover that position as
    // well and be marked as going on, since Check() expects their tail to agree with isOpen().
    if (!lines->HasOverflowedTail() && isKeptOpen) {
        lines->Insert(lines->TextLength(), true);
        lines->SetOverflowedTail(true);
    }
    joinedText = joined;
    joinedLines = lines;
}

void COverflowedTextParagraph::GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const
{
    visualText = Text();
    CBidiOrderHelperImpl().GetVisualOrder(visualText, IAbstractTextParagraph::ParagraphParams()->IsRTL(), order);
}

// What the text or the first piece says for the whole paragraph.

bool COverflowedTextParagraph::HasOverflowedHead() const
{
    return ownerText().BeganBefore(&firstPiece());
}

bool COverflowedTextParagraph::HasOverflowedTail() const
{
    Brv::Require(!pieces.IsEmpty(), unitName);
    return ownerText().GoesOnBehind(pieces.Last().Paragraph);
}

const DocumentProcessing::ITextOrientation* COverflowedTextParagraph::GetTextOrientation() const
{
    return ownerText().GetTextOrientation();
}

TTextRole COverflowedTextParagraph::GetTextRole() const
{
    return ownerText().GetTextRole();
}

const IParagraphStyle* COverflowedTextParagraph::GetParagraphStyle() const
{
    return firstPiece().GetParagraphStyle();
}

unsigned COverflowedTextParagraph::GetOverriddenFields() const
{
    return firstPiece().GetOverriddenFields();
}

int COverflowedTextParagraph::GetDropCapLength() const
{
    // Unlike its neighbours, this can be asked when there are no pieces left, and then gives 0.
    return pieces.IsEmpty() ? 0 : firstPiece().GetDropCapLength();
}

// What the piece at a position says.

int COverflowedTextParagraph::GetRecognizedTextPos(int position) const
{
    // The end position of the paragraph is accepted here, but not the position behind it;
    // GetRealTextIdAndRealPosition() accepts that one too and leaves it to the last piece.
    Brv::Require(position >= 0 && position < End(), unitName);
    const CPlace place = placeOf(position);
    return pieceAt(place).GetRecognizedTextPos(place.Position);
}

const IRecognizedText* COverflowedTextParagraph::GetRecognizedText(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetRecognizedText(place.Position);
}

bool COverflowedTextParagraph::GetRecognizedCharParams(int position, IRecognizedCharParams* params) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetRecognizedCharParams(place.Position, params);
}

unsigned COverflowedTextParagraph::GetPageId(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetPageId(place.Position);
}

int COverflowedTextParagraph::GetColumnNum(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetColumnNum(place.Position);
}

bool COverflowedTextParagraph::GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const
{
    Brv::Require(position >= 0 && position <= End(), unitName);
    const CPlace place = placeOf(position);
    return pieceAt(place).GetRealTextIdAndRealPosition(place.Position, textId, realPosition);
}

int COverflowedTextParagraph::GetStartTabPosition(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetStartTabPosition(place.Position);
}

void COverflowedTextParagraph::GetCharParams(int position, ICharParams* params) const
{
    const CPlace place = placeOf(position);
    pieceAt(place).CharParams().Get(place.Position, params);
    // The drop cap belongs to the first piece but can reach into others, so that piece is asked
    // with the position in the paragraph, not the one in the piece found.
    firstPiece().FormatDropCap(position, params);
}

void COverflowedTextParagraph::GetCharParamsForInsert(int position, ICharParams* params) const
{
    Brv::Require(position >= 0 && position <= Length(), unitName);
    if (Length() > 0) {
        // New characters take after the one before them; at position 0 they take after the first
        // one. An empty paragraph has neither, so its first piece decides.
        GetCharParams(std::max(position - 1, 0), params);
    } else {
        firstPiece().GetCharParamsForInsert(0, params);
    }
}

ITextInlineElement* COverflowedTextParagraph::GetInlineElement(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetInlineElement(place.Position);
}

Brv::CPtr<IHyperlink> COverflowedTextParagraph::GetHyperlink(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetHyperlink(place.Position);
}

TTextField COverflowedTextParagraph::GetTextField(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetTextField(place.Position);
}

const Brv::CUnicodeString& COverflowedTextParagraph::GetTextFieldString(int position) const
{
    const CPlace place = placeOf(position);
    return pieceAt(place).GetTextFieldString(place.Position);
}

// Ranges and groups that go on over junctions.

// `isSame` compares the position of the first piece with one of the second.
template<class TIsSame>
void COverflowedTextParagraph::getRange(int position, int& start, int& count,
    void (CTextParagraph::*getRangeOfPiece)(int, int&, int&) const, TIsSame isSame) const
{
    // The range is first found within one piece and then extended to both sides for as long as it
    // touches the edge of the piece and the value beyond is the same as at the asked position.
    const CPlace place = placeOf(position);
    const auto rangeIn = [&](int piece, int positionInPiece) {
        int first = 0;
        int length = 0;
        (Piece(piece)->*getRangeOfPiece)(positionInPiece, first, length);
        first += PieceStart(piece);
        return std::pair(first, first + length);
    };
    const auto isOther = [&](int piece, int positionInPiece) {
        return !isSame(pieceAt(place), place.Position, *Piece(piece), positionInPiece);
    };
    auto [from, to] = rangeIn(place.Piece, place.Position);
    // With ends 3, 3, 5 and one link on 1 to 5, position 4 first gives 3 to 5. Piece 1 is empty
    // and is passed over, as its start is 3 too; piece 0 then moves the start to 1, and the count
    // is 4.
    for (int i = place.Piece - 1; i >= 0 && from == PieceStart(i + 1); i--) {
        const int last = pieceLength(i) - 1;
        if (last >= 0) {
            if (isOther(i, last)) {
                break;
            }
            from = rangeIn(i, last).first;
        }
    }
    for (int i = place.Piece + 1; i < pieces.Size() && to == PieceStart(i); i++) {
        if (pieceLength(i) > 0) {
            if (isOther(i, 0)) {
                break;
            }
            to = rangeIn(i, 0).second;
        }
    }
    start = from;
    count = to - from;
}

void COverflowedTextParagraph::GetHyperlinkRange(int position, int& start, int& length) const
{
    const auto isSame = [](const CTextParagraph& a, int positionInA, const CTextParagraph& b, int positionInB) {
        return areEqual(a.GetHyperlink(positionInA), b.GetHyperlink(positionInB));
    };
    getRange(position, start, length, &CTextParagraph::GetHyperlinkRange, isSame);
}

// Fields of one kind are one field, whatever their strings.
void COverflowedTextParagraph::GetTextFieldRange(int position, int& start, int& length) const
{
    const auto isSame = [](const CTextParagraph& a, int positionInA, const CTextParagraph& b, int positionInB) {
        return a.GetTextField(positionInA) == b.GetTextField(positionInB);
    };
    getRange(position, start, length, &CTextParagraph::GetTextFieldRange, isSame);
}

int COverflowedTextParagraph::NextGroup(int position, unsigned fields, unsigned fontFields) const
{
    // These two fields are handled below for the whole paragraph: the pieces' own texts lack the
    // line breaks at junctions, and a drop cap can go beyond the first piece.
    const unsigned fieldsOfPieces = fields & ~(CPF_SpecialChars | CPF_DropCap);
    CPlace place = placeOf(position);
    int end = position;
    // A position behind the last character can lie in an empty piece.
    while (pieceLength(place.Piece) > 0) {
        // The piece gives the end of the group in its own positions. If that is the end of the
        // piece, the loop goes on at the start of the next piece with characters, provided
        // isOneGroup() holds.
        end = PieceStart(place.Piece) + pieceAt(place).NextGroup(place.Position, fieldsOfPieces, fontFields);
        // Pieces without characters are in no group.
        int next = place.Piece + 1;
        while (next < pieces.Size() && pieceLength(next) == 0) {
            next++;
        }
        // The order matters: isOneGroup() must not be called with an index behind the last piece.
        if (end < pieces[place.Piece].End || next == pieces.Size()
            || !isOneGroup(place.Piece, next, fieldsOfPieces, fontFields)) {
            break;
        }
        place = { next, 0 };
    }
    if ((fields & CPF_DropCap) != 0 && position < GetDropCapLength()) {
        // A group may not cross the end of the drop cap: with a drop cap of 2, a group from 0 to 5
        // ends at 2.
        end = std::min(end, GetDropCapLength());
    }
    // The special characters are looked for last, within the range that the other fields have
    // left.
    return (fields & CPF_SpecialChars) != 0 ? NextSpecialCharacter(Text(), position, end, fields) : end;
}

// Whether the last position of a piece and the first one of another behind it are in one group.
bool COverflowedTextParagraph::isOneGroup(int piece, int next, unsigned fields, unsigned fontFields) const
{
    const CTextParagraph& a = *Piece(piece);
    const CTextParagraph& b = *Piece(next);
    const int last = pieceLength(piece) - 1;
    // Parameters are read from both pieces just when a field of theirs is asked for.
    if ((fields & CPF_CharParams) != 0 || fontFields != 0) {
        CCharParams paramsOfA;
        CCharParams paramsOfB;
        a.CharParams().Get(last, &paramsOfA);
        b.CharParams().Get(0, &paramsOfB);
        if (!paramsOfA.IsEqual(&paramsOfB, fields, fontFields)) {
            return false;
        }
    }
    // A field that was not asked for counts as the same. For CPF_IsRecognized it is enough that
    // both places have a recognized position or both have none (-1); the positions themselves may
    // differ.
    return ((fields & CPF_Hyperlink) == 0 || areEqual(a.GetHyperlink(last), b.GetHyperlink(0)))
        && ((fields & CPF_TextField) == 0 || a.GetTextField(last) == b.GetTextField(0))
        && ((fields & CPF_IsRecognized) == 0 || (a.GetRecognizedTextPos(last) == -1) == (b.GetRecognizedTextPos(0) == -1))
        && ((fields & CPF_RecognizedText) == 0 || a.GetRecognizedText(last) == b.GetRecognizedText(0))
        && ((fields & CPF_PageText) == 0 || &a.Owner() == &b.Owner())
        && ((fields & CPF_Column) == 0 || a.GetColumnNum(last) == b.GetColumnNum(0))
        && ((fields & CPF_Page) == 0 || a.GetPageId(last) == b.GetPageId(0));
}

// Bookmarks.

int COverflowedTextParagraph::GetBookmarkCount() const
{
    int count = 0;
    for (const CPiece& piece : pieces) {
        count += piece.Paragraph->GetBookmarkCount();
    }
    return count;
}

Brv::CUnicodeString COverflowedTextParagraph::GetBookmark(int index) const
{
    // Bookmarks are numbered through the pieces in order, as GetBookmarkCount() adds them up. With
    // 2 and 3 of them, index 3 is number 1 of the second piece; an index beyond the sum ends in
    // the internal error.
    for (const CPiece& piece : pieces) {
        const int count = piece.Paragraph->GetBookmarkCount();
        if (index < count) {
            return piece.Paragraph->GetBookmark(index);
        }
        index -= count;
    }
    Brv::InternalError(unitName);
}

bool COverflowedTextParagraph::FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const
{
    for (int i = 0; i < pieces.Size(); i++) {
        if (Piece(i)->FindBookmarkPos(name, position, length)) {
            // The piece reports the position in its own count, so its start is added. The first
            // piece that knows the name wins, and the length stays as the piece gave it.
            position += PieceStart(i);
            return true;
        }
    }
    return false;
}

void COverflowedTextParagraph::Check() const
{
    int end = 0;
    for (int i = 0; i < pieces.Size(); i++) {
        end += Piece(i)->End();
        // The ends are added up afresh from the pieces, which shows whether a piece changed
        // without UpdatePiece() being called.
        Brv::Require(pieces[i].End == end, unitName);
        Brv::Require(i == 0 || (Piece(i - 1)->HasOverflowedTail() && Piece(i)->HasOverflowedHead()), unitName);
    }
    // Asking for the text builds the joined data if there is more than one piece, so that it is
    // there for the check below.
    Brv::Require(!pieces.IsEmpty() && Text().Length() == Length() && Lines()->HasOverflowedTail() == isOpen(), unitName);
    if (joinedLines != nullptr) {
        joinedLines->CheckValid(joinedText);
    }
}
