// The edits of a logical paragraph: each finds the pieces that it concerns and changes them. The logical text
// follows the pieces, whoever changes them; so nothing of the paragraph itself is changed here.
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/OverflowedTextParagraph";

// The errors of the unit come from several files: the thousands tell them apart.
void require(bool condition, int line = __builtin_LINE())
{
    Brv::Require(condition, unitName, 1000 + line);
}

} // namespace

template<class TAction>
void COverflowedTextParagraph::forEachPart(int position, int count, TAction action) const
{
    const int end = position + count;
    for (int i = placeOf(position).Piece; i < pieces.Size() && PieceStart(i) < end; i++) {
        const int from = std::max(position, PieceStart(i));
        const int to = std::min(end, pieces[i].End);
        if (from < to) {
            action(*Piece(i), from - PieceStart(i), to - from);
        }
    }
}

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
    ownerText().ReplaceRange(this, position, end, end, [&] {
        forEachPart(position, count, [](CTextParagraph& piece, int from, int length) { piece.MakeRedaction(from, length); });
    });
}

void COverflowedTextParagraph::SetRecognizedTextPos(int position, int recognizedPosition)
{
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

template<class TInsert>
void COverflowedTextParagraph::insertCharacter(int position, TInsert insert)
{
    const CPlace place = placeOf(position);
    ownerText().ReplaceRange(this, position, position + 1, position, [&] { insert(pieceAt(place), place.Position); });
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
    ITextInlineElement* element = nullptr;
    insertCharacter(position,
        [&](CTextParagraph& piece, int from) { element = piece.InsertInlineElement(from, type, params); });
    return element;
}

void COverflowedTextParagraph::InsertText(int position, const IAbstractText* source)
{
    require(source != nullptr && source != &ownerText() && position >= 0 && position <= Length());
    const CPlace place = placeOf(position);
    CTextParagraph& piece = pieceAt(place);
    piece.Owner().InsertText(piece.Owner().Find(&piece), place.Position, source, false);
}

// Bookmarks.

void COverflowedTextParagraph::SetBookmark(const Brv::CUnicodeString& name, int position, int length)
{
    const CPlace place = placeOf(position);
    pieceAt(place).SetBookmark(name, place.Position, length);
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
    COverflowedText& owner = ownerText();
    if (isKeptOpen && position == End()) {
        // What would follow is on a page that isn't loaded: the paragraph ends where the piece does.
        CTextParagraph& last = *pieces.Last().Paragraph;
        owner.ReplaceRange(this, position - 1, position, position, [&] {
            last.SetOverflowedTail(false);
            isKeptOpen = false;
            moveEnds(pieces.Size(), 0);
        });
        return nullptr;
    }
    const CPlace place = placeOf(position);
    const CTextParagraph* const tail = pieceAt(place).InsertParagraphBreak(place.Position, params);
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
        while (lineInPiece < lines->Count() && lines->Item(lineInPiece)->GetFirstCharIndex() != place.Position) {
            lineInPiece++;
        }
        return owner.ParagraphOf(piece->SplitParagraphByLine(lineInPiece));
    }
    // The next text begins with the line.
    const Brv::CPtr<CTextParagraph> previous(Piece(place.Piece - 1));
    const int end = previous->Length();
    if (!previous->IsClosed() && end > 0 && previous->Text()[end - 1] == SpecialSymbols::LineBreak) {
        previous->Owner().ReplaceRange(previous, end - 1, end, end, [&] { previous->ReplaceLineBreakToParagraphBreak(); });
    }
    previous->SetOverflowedTail(false);
    piece->SetOverflowedHead(false);
    return owner.ParagraphOf(piece);
}

bool COverflowedTextParagraph::MergeParagraphWithNext()
{
    const Brv::CPtr<COverflowedTextParagraph> next(Next());
    if (next == nullptr) {
        return false;
    }
    joinNext(next);
    return true;
}

// What was the end of this paragraph, if it still has one, becomes a line break.
void COverflowedTextParagraph::joinNext(const COverflowedTextParagraph* next)
{
    const Brv::CPtr<CTextParagraph> last(pieces.Last().Paragraph);
    const Brv::CPtr<CTextParagraph> first(next->Piece(0));
    if (&last->Owner() == &first->Owner()) {
        require(last->MergeParagraphWithNext());
    } else {
        require(last->GetTextOrientation()->IsEqual(first->GetTextOrientation()));
        last->SetOverflowedTail(true);
        first->SetOverflowedHead(true);
    }
}

void COverflowedTextParagraph::Delete(int position, int count)
{
    requireRange(position, count);
    COverflowedText& owner = ownerText();
    const int index = owner.Find(this);
    require(index != -1);
    const bool reachesEnd = count > 0 && position + count == End();
    const bool isLast = index == owner.Count() - 1;
    if (reachesEnd && isLast && !isOpen() && !owner.HasOverflowedTail()) {
        // The text keeps its last end.
        if (count == 1) {
            return;
        }
        if (position > 0) {
            deleteRange(position, count - 1);
            return;
        }
    }
    if (count == 0) {
        return;
    }
    if (reachesEnd && position == 0) {
        owner.DeleteParagraph(index);
        return;
    }
    deleteRange(position, count);
    if (reachesEnd && !isLast) {
        joinNext(Next());
    }
}

void COverflowedTextParagraph::deleteRange(int position, int count)
{
    struct CPart {
        Brv::CPtr<CTextParagraph> Piece;
        int From;
        int Count;
    };
    Brv::CArray<CPart> parts;
    forEachPart(position, count, [&](CTextParagraph& piece, int from, int length) {
        parts.Add({ Brv::CPtr<CTextParagraph>(&piece), from, length });
    });
    ownerText().ReplaceRange(this, position, position, position + count, [&] {
        for (int i = parts.Size() - 1; i >= 0; i--) {
            const auto& [piece, from, length] = parts[i];
            CText& text = piece->Owner();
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
void COverflowedTextParagraph::changeParams(TChange change)
{
    ownerText().ChangeParagraph(this, [&] {
        for (const CPiece& piece : pieces) {
            change(*piece.Paragraph);
        }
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
    CTextParagraph& first = firstPiece();
    ownerText().ChangeParagraph(this, [&] { first.SetDropCapLength(length); });
}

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
    ownerText().ChangeParagraph(this, [&] {
        settings();
        takeSettings(source);
        CTextParagraph& first = firstPiece();
        first.CopyParamsFromImpl(this, true);
        first.SetOverriddenFieldsImpl(source->GetOverriddenFields());
        SpreadParamsOf(0);
    });
}

void COverflowedTextParagraph::SpreadParamsOf(int index)
{
    const CTextParagraph* const source = Piece(index);
    for (int i = 0; i < pieces.Size(); i++) {
        CTextParagraph* const piece = Piece(i);
        if (i != index) {
            piece->CopyParamsFromImpl(source, false);
        }
        if (i > 0) {
            piece->SetDropCapLength(0);
        }
    }
    RefreshSettings();
}

const COverflowedTextParagraph::CSettings& COverflowedTextParagraph::settings() const
{
    if (ownSettings.Params == nullptr) {
        const CSettings made = { new CParagraphParamsWithNotify, new CListParamsWithNotify(ownerText().GetStyleStorage()),
            new CTabPositionsWithNotify };
        auto* const sink = const_cast<COverflowedTextParagraph*>(this);
        made.Params->Advise(sink, 0);
        made.List->Advise(sink, 0);
        made.Tabs->Advise(sink, 0);
        ownSettings = made;
        RefreshSettings();
    }
    return ownSettings;
}

void COverflowedTextParagraph::takeSettings(const IAbstractTextParagraph* source) const
{
    ownSettings.Params->CopyFromWithoutNotify(source->ParagraphParams(), PPF_ALL);
    ownSettings.List->CopyFromWithouNotify(source->ListParams());
    ownSettings.Tabs->CopyFromWithoutNotify(source->TabPositions());
}

void COverflowedTextParagraph::RefreshSettings() const
{
    if (ownSettings.Params != nullptr && !pieces.IsEmpty()) {
        takeSettings(pieces[0].Paragraph);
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

void COverflowedTextParagraph::beforeSettingsChange(bool isOwn)
{
    require(isOwn);
    ownerText().BeforeParagraphChange(this);
}

template<class TChange>
void COverflowedTextParagraph::afterSettingsChange(bool isOwn, TChange change)
{
    require(isOwn);
    ownerText().AfterParagraphChange(this, [&] {
        for (const CPiece& piece : pieces) {
            change(*piece.Paragraph);
        }
    });
}

void COverflowedTextParagraph::NotifyBeforeChange(IParagraphParams* changed, unsigned fields)
{
    if (fields != 0) {
        beforeSettingsChange(changed == ownSettings.Params);
    }
}

void COverflowedTextParagraph::NotifyAfterChange(IParagraphParams* changed, unsigned fields)
{
    if (fields != 0) {
        afterSettingsChange(changed == ownSettings.Params,
            [&](CTextParagraph& piece) { piece.ParagraphParams()->CopyFrom(changed, fields); });
    }
}

void COverflowedTextParagraph::NotifyBeforeChange(IListParams* changed)
{
    beforeSettingsChange(changed == ownSettings.List);
}

void COverflowedTextParagraph::NotifyAfterChange(IListParams* changed)
{
    afterSettingsChange(changed == ownSettings.List, [&](CTextParagraph& piece) { piece.ListParams()->CopyFrom(changed); });
}

void COverflowedTextParagraph::beforeTabsChange(const ITabPositions* changed)
{
    beforeSettingsChange(changed == ownSettings.Tabs);
}

void COverflowedTextParagraph::afterTabsChange(const ITabPositions* changed)
{
    afterSettingsChange(changed == ownSettings.Tabs, [&](CTextParagraph& piece) { piece.TabPositions()->CopyFrom(changed); });
}
