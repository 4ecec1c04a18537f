// A paragraph as it is read: one or more paragraphs of page texts, its pieces.
//
//   pieces      a b ¶ | c d | e ¶       "¶" is the end position of a closed paragraph
//   logical     a b ⏎ c d e ¶           the end of a piece inside is a line break, U+2028
//   lines       [ab⏎) [cde)             an open piece goes on in the line of the next one
//
// Positions run through all pieces; each operation finds the pieces that it concerns, and changes
// them. Undo events are theirs. The paragraph shows the parameters of its first piece; changes go to all
// pieces. The length of the drop cap is the first one's, but it can reach into the others.
//
// Every junction of two pieces has both flags set: the overflowed tail of the first piece and the
// overflowed head of the second.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/Elements/DocumentElement.h"
#include "Text/Content/PageTexts/TextParagraph.h"

class COverflowedText;

class COverflowedTextParagraph :
    public ITextParagraph,
    public IAbstractTextParagraph,
    public CParagraphSettings,
    public CDocumentElement {
public:
    COverflowedTextParagraph(COverflowedText* text, CTextParagraph* piece);
    ~COverflowedTextParagraph() override;

    using IAbstractTextParagraph::ListParams;
    using IAbstractTextParagraph::ParagraphParams;
    using IAbstractTextParagraph::TabPositions;

    TDocumentElementType GetDocumentElementType() const override { return DET_PARAGRAPH; }
    int GetColumnNum() const override { return -1; }
    IStreamElementParams* StreamElementParams() override { return nullptr; }

    IAbstractTextParagraph* GetAsAbstract() override { return this; }
    // Whether the paragraph goes on beyond the logical text.
    bool HasOverflowedHead() const override;
    bool HasOverflowedTail() const override;
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override;
    int GetRecognizedTextPos(int position) const override;
    void SetRecognizedTextPos(int position, int recognizedPosition) override;
    void SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId) override;
    const IRecognizedText* GetRecognizedText(int position) const override;
    unsigned GetPageId(int position) const override;
    bool GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const override;
    int GetColumnNum(int position) const override;
    void CopyParamsFrom(const IAbstractTextParagraph* source) override;
    const IParagraphStyle* GetParagraphStyle() const override;
    void SetParagraphStyle(const IParagraphStyle* style) override;
    IParagraphParams* ParagraphParams() override;
    unsigned GetOverriddenFields() const override;
    void SetOverriddenFields(unsigned fields) override;
    IListParams* ListParams() override;
    ITabPositions* TabPositions() override;
    int GetStartTabPosition(int position) const override;
    void SetStartTabPosition(int position, int value) override;
    int GetDropCapLength() const override;
    void SetDropCapLength(int length) override;
    // An internal error: the direction is one of the parameters.
    void ChangeRTL(bool isRtl) override;
    const ITextLines* Lines() const override;
    const Brv::CUnicodeString& Text() const override;
    int Length() const override;
    void GetCharParams(int position, ICharParams* params) const override;
    void GetCharParamsForInsert(int position, ICharParams* params) const override;
    void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) override;
    bool GetRecognizedCharParams(int position, IRecognizedCharParams* params) const override;
    int NextGroup(int position, unsigned fields, unsigned fontFields) const override;
    void InsertText(int position, const IAbstractText* source) override;
    COverflowedTextParagraph* InsertParagraphBreak(int position, const ICharParams* params) override;
    void Insert(int position, wchar_t character, const ICharParams* params) override;
    void InsertTab(int position, int startTab, const ICharParams* params) override;
    ITextInlineElement* InsertInlineElement(int position, TTextInlineElementType type, const ICharParams* params) override;
    ITextInlineElement* GetInlineElement(int position) const override;
    void Delete(int position, int count) override;
    void ReplaceSymbol(int position, wchar_t character) override;
    Brv::CPtr<IHyperlink> GetHyperlink(int position) const override;
    void GetHyperlinkRange(int position, int& start, int& length) const override;
    void SetHyperlink(int position, int count, const IHyperlink* link) override;
    TTextField GetTextField(int position) const override;
    const Brv::CUnicodeString& GetTextFieldString(int position) const override;
    void GetTextFieldRange(int position, int& start, int& length) const override;
    void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) override;
    bool FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const override;
    void SetBookmark(const Brv::CUnicodeString& name, int position, int length) override;
    void DeleteBookmark(const Brv::CUnicodeString& name) override;
    void DeleteAllBookmarks() override;
    int GetBookmarkCount() const override;
    Brv::CUnicodeString GetBookmark(int index) const override;
    COverflowedTextParagraph* SplitParagraphByLine(int line) override;
    bool MergeParagraphWithNext() override;
    TTextRole GetTextRole() const override;
    void GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const override;
    void MakeRedaction(int position, int count) override;

    // The neighbours in the logical text, or null.
    COverflowedTextParagraph* Prev() const;
    COverflowedTextParagraph* Next() const;
    // Whether there is a next paragraph, written in the same direction.
    bool CanJoinNext() const;
    // A paragraph can lack its end though others follow: what it went on with was deleted, or a page was loaded
    // behind it. It gets the end before an edit there.
    void CompleteEnd();

    // The number of positions.
    int End() const { return PieceStart(pieces.Size()); }
    int PieceCount() const { return pieces.Size(); }
    CTextParagraph* Piece(int index) const { return pieces[index].Paragraph; }
    // The index of the piece, or -1.
    int FindParagraph(const CTextParagraph* piece) const;

    // For the text, which follows what happens to the pieces.

    int PieceStart(int index) const { return index > 0 ? pieces[index - 1].End : 0; }
    // Where the text changes when a piece comes, goes or is cut off: an end position before it is a line
    // break only as long as a piece follows.
    int JunctionBefore(int index) const;
    void InsertPiece(CTextParagraph* piece, int index);
    void RemovePiece(int index);
    // All others go.
    void KeepPiece(CTextParagraph* piece);
    // The paragraph left its text for good: that is its end, even for who holds it longer.
    void RemoveAllPieces();
    // Whether the paragraph's end is shown as what the flags of the last piece say now.
    bool IsEndUpToDate() const { return isKeptOpen == goesOnBehindBreak(); }
    void UpdateEnd();
    // The characters of the piece changed.
    void UpdatePiece(int index);
    // The parameters of the piece changed: all others take them.
    void SpreadParamsOf(int index);
    // The own parameters show those of the first piece again.
    void RefreshSettings() const;

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    // Keeps the place of the paragraph in its list.
    friend class COverflowedText;

    struct CPiece {
        Brv::CPtr<CTextParagraph> Paragraph;
        // Where its positions end.
        int End;
    };

    struct CPlace {
        int Piece;
        int Position;
    };

    const COwnerLink<COverflowedText> text;
    // Where the paragraph stood in its text when it was last looked up there; -1 when it is not in.
    mutable int placeInText = -1;
    Brv::CArray<CPiece> pieces;
    mutable int lastFound = 0;
    // The last piece is closed, but goes on beyond the text: its end is a line break.
    bool isKeptOpen = false;
    // Text and lines of several pieces, from when somebody asks for them until a piece changes. Most
    // paragraphs have one piece, and show its own.
    mutable Brv::CUnicodeString joinedText;
    mutable Brv::CPtr<CTextLines> joinedLines;

    COverflowedText& ownerText() const;
    int pieceLength(int index) const { return pieces[index].End - PieceStart(index); }
    CTextParagraph& firstPiece() const;
    CPlace placeOf(int position) const;
    CTextParagraph& pieceAt(CPlace place) const { return *pieces[place.Piece].Paragraph; }
    void requireRange(int position, int count) const;
    bool isOpen() const;
    bool isOnePiece() const { return pieces.Size() == 1 && !isKeptOpen; }
    void joinPieces() const;
    void moveEnds(int from, int offset);
    void joinLines(int index);
    bool goesOnBehindBreak() const;

    CSettings newSettings() const override;
    void requireOwnSettings(bool isOwn) const override;
    void beforeSettingsChange(unsigned fields) override;
    void afterSettingsChange(const TSettingsChange& change) override;

    // Calls `action` with each piece that has a part of the range, and with that part.
    template<class TAction>
    void forEachPart(int position, int count, TAction action) const;
    template<class TChange>
    void changeRange(int position, int count, TChange change);
    template<class TInsert>
    void insertCharacter(int position, TInsert insert);
    // `change` gets each piece.
    template<class TChange>
    void changePieces(TChange change);
    template<class TChange>
    void changeParams(TChange change);
    // Where characters are inserted: before a line break at the end, since what follows it is beyond the text.
    int insertionPoint(int position) const;
    template<class TIsSame>
    void getRange(int position, int& start, int& length, void (CTextParagraph::*getRangeOfPiece)(int, int&, int&) const,
        TIsSame isSame) const;
    bool isOneGroup(int piece, int next, unsigned fields, unsigned fontFields) const;
    void deleteRange(int position, int count);
    void deleteWithEnd(int position, int count);
    void joinNext(COverflowedTextParagraph* next);
    void becomePartOf(const COverflowedTextParagraph& other);
};
