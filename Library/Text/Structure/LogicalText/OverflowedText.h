// A logical text: the texts of consecutive text blocks, read and edited as one. It is an element of a
// page stream, for the blocks of one page; and a document makes others over the blocks of many pages.
//
//   texts            T0  T1  T2 ...                 page texts, in the order in which they are read
//   paragraphs       L0  L1  L2 ...                 logical paragraphs, each of one or more pieces
//
// All pieces of all logical paragraphs are all paragraphs of all texts, each once and in order. Two
// texts meet inside a logical paragraph when the last paragraph of the first has an overflowed tail and
// the first paragraph of the second an overflowed head.
//
// A page text can be in several logical texts at once. Each follows it: what is changed elsewhere
// reaches the listeners here as a change of logical paragraphs.
//
// The logical text has no archive form and records nothing for undo: the page texts do.
#pragma once

#include "BrevoObjects/Map.h"
#include "BrevoObjects/RaisedFlag.h"
#include "Text/Content/PageTexts/Text.h"
#include "Text/Model/BlockArray.h"
#include "Text/Structure/LogicalText/OverflowedTextParagraph.h"

class COverflowedText :
    public IText,
    public IAbstractText,
    public IPageElement,
    public CNotifySourceImpl<INotifySource<ITextNotification>>,
    public ITextNotification {
public:
    // The storage through which the paragraphs find their lists. Where several logical texts give a paragraph its
    // formatting, the last one counts: that of a page has to hear before that of its document.
    explicit COverflowedText(IStyleStorage* styleStorage, int priority = 0);
    ~COverflowedText() override;

    int Count() const override { return paragraphs.Size(); }
    COverflowedTextParagraph* Item(int index) override;
    IAbstractText* GetAsAbstract() override { return this; }
    IRecognizedText* GetRecognizedText() const override { return nullptr; }
    bool HasOverflowedHead() const override;
    bool HasOverflowedTail() const override;
    bool IsReadOnly() const override { return false; }
    COverflowedTextParagraph* InsertEmptyParagraph(int index) override;
    // Leaves one empty paragraph.
    void Clean() override;
    int Find(const ITextParagraph* paragraph) const override;
    int Find(const IAbstractTextParagraph* paragraph) const override;
    int Find(const COverflowedTextParagraph* paragraph) const;
    void Delete(const CTextPos& from, const CTextPos& to) override;
    Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const override;
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override;
    void SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation) override;
    int FindParagraphWithBookmark(const Brv::CUnicodeString& name) const override;
    void SetTextRole(TTextRole role) override;
    TTextRole GetTextRole() const override;
    bool IsModifiedByUser() const override { return false; }
    // An internal error.
    void SetModifiedByUser(bool isModified) override;

    // No element of the page's storage: only the page texts have identifiers and regions.
    TPageElementType GetPageElementType() const override { return PET_TEXT; }
    CPageElementId GetPageElementId() const override { return {}; }
    unsigned GetPageId() const override { return NoPageId; }
    Image::IRegion* GetRegion() override { return nullptr; }
    Image::IRegion* GetExactRegion() override { return nullptr; }
    DocumentProcessing::CBlockId GetBlockId() const override { return {}; }
    bool IsStub() const override { return false; }
    // An internal error.
    void SetColumnNum(int column) override;
    int GetColumnNum() const override { return -1; }
    IStreamElementParams* StreamElementParams() override { return nullptr; }

    // The page texts.
    int TextCount() const { return texts.Size(); }
    CText* Text(int index) const { return texts[index]; }
    // -1 when it isn't here.
    int FindText(const CText* text) const;
    // A text joins those before or behind it. Listeners are not told.
    void LoadTextOnTail(CText* text);
    void LoadTextOnHead(CText* text);
    // So many texts go, at least one. They keep their flags, so that they join again when they return.
    void UnloadTextOnHead(int count);
    void UnloadTextOnTail(int count);
    // The same between others, of one text whose block was brought back or deleted. Listeners are told.
    void LoadText(CText* text, int index);
    void UnloadText(int index);
    // The text is about to go, and what follows it to stand alone: its paragraph looks there as it does now.
    void KeepFormattingBehind(CText* text);

    // Whether the neighbours are known, and no paragraph goes on there: as where a table follows.
    void SetBeginsHere(bool isBeginning) { beginsHere = isBeginning; }
    void SetEndsHere(bool isEnd);

    // The index of the logical paragraph with this piece, or -1.
    int FindParagraph(const CTextParagraph* piece) const;
    // Of the one that holds the first paragraph on the page; it can begin on an earlier one. -1 when no
    // text is on the page.
    int FindFirstParagraphOnPage(unsigned pageId) const;
    // Where a position of a page text stands here. False when it doesn't.
    bool FindPosition(const CPageElementId& text, const CTextPos& position, CTextPos& found) const;

    // For the paragraphs.

    COwnerLink<COverflowedText> Link() const { return anchor.Link(); }
    IStyleStorage* GetStyleStorage() const { return styleStorage; }
    void DeleteParagraph(int index);
    COverflowedTextParagraph* ParagraphOf(const CTextParagraph* piece) const;
    // Whether the piece has a flag for a neighbour that isn't in this logical text.
    bool BeganBefore(const CTextParagraph* piece) const;
    bool GoesOnBehind(const CTextParagraph* piece) const;
    // Each makes a change of a paragraph between the two notifications of it. What the page texts tell of it
    // is not passed on.
    template<class TChange>
    void ReplaceRange(COverflowedTextParagraph* paragraph, int from, int newEnd, int oldEnd, TChange change);
    template<class TChange>
    void ChangeRange(COverflowedTextParagraph* paragraph, int from, int to, TChange change);
    // The paragraph changes the parameters of all pieces itself.
    template<class TChange>
    void ChangeParagraph(COverflowedTextParagraph* paragraph, TChange change);
    // For changes that the paragraph's own parameters tell of before and after.
    void BeforeParagraphChange(COverflowedTextParagraph* paragraph);
    template<class TChange>
    void AfterParagraphChange(COverflowedTextParagraph* paragraph, TChange change);

    // What happens in the page texts, whoever edits them.

    void NotifyBeforeParagraphDelete(IAbstractText* sender, int index) override;
    void NotifyAfterParagraphDelete(IAbstractText* sender, int index) override;
    void NotifyBeforeParagraphInsert(IAbstractText* sender, int index) override;
    void NotifyAfterParagraphInsert(IAbstractText* sender, int index) override;
    void NotifyBeforeParagraphRangeReplace(IAbstractText* sender, IAbstractTextParagraph* piece, int from, int to) override;
    void NotifyAfterParagraphRangeReplace(IAbstractText* sender, IAbstractTextParagraph* piece, int from, int newEnd,
        int oldEnd) override;
    void NotifyBeforeParagraphRangeChange(IAbstractText* sender, IAbstractTextParagraph* piece, int from, int to) override;
    void NotifyAfterParagraphRangeChange(IAbstractText* sender, IAbstractTextParagraph* piece, int from, int to) override;
    void NotifyAfterTextParagraphChange(IAbstractText* sender, IAbstractTextParagraph* piece) override;
    void NotifyAfterParagraphOverflowingChange(IAbstractText* sender, IAbstractTextParagraph* piece) override;
    void NotifyAfterTextAttributesChanged(IAbstractText* sender) override;

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    const Brv::CPtr<IStyleStorage> styleStorage;
    // With which it listens to its page texts.
    const int priority;
    Brv::CObjectArray<CText> texts;
    CBlockArray<Brv::CPtr<COverflowedTextParagraph>> paragraphs;
    Brv::CMap<const CTextParagraph*, COverflowedTextParagraph*> paragraphsOfPieces;
    bool beginsHere = false;
    bool endsHere = false;
    // The listeners hear nothing: they learn of the edit as a whole.
    bool isSilent = false;
    COwnerAnchor<COverflowedText> anchor{ this };

    template<class TEvent, class... TArguments>
    void tell(TEvent event, TArguments... arguments);
    // Tells of a range of a page paragraph as the range of the logical one.
    template<class TEvent>
    void tellRange(TEvent event, const CTextParagraph* piece, int from, int to);

    // Two neighbours can go on in each other; and they are one paragraph if they are written in one direction, too.
    // Turning a text later doesn't cut what is one.
    static bool haveBothFlags(const CTextParagraph* before, const CTextParagraph* behind);
    static bool isOneParagraph(const CTextParagraph* before, const CTextParagraph* behind);

    // The list of paragraphs and their pieces, without notification.
    void insertParagraph(CTextParagraph* piece, int index);
    void removeParagraph(int index);
    void insertPiece(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index);
    void removePiece(COverflowedTextParagraph* paragraph, int index);
    // False when the piece doesn't go on in what is there.
    bool loadOnHead(CTextParagraph* piece);
    // Behind all others. Where the piece begins a paragraph, that can be one that is in no text now.
    void addPiece(CTextParagraph* piece, COverflowedTextParagraph* reused = nullptr);
    // Of all pieces but the one that is about to leave its text.
    void makeParagraphsAnew(const CTextParagraph* leaving);

    // The same, with notifications.
    void insertNewParagraph(CTextParagraph* piece, int index);
    void insertInParagraph(COverflowedTextParagraph* paragraph, CTextParagraph* piece, int index);
    void removeFromParagraph(COverflowedTextParagraph* paragraph, const CTextParagraph* piece);
    void join(COverflowedTextParagraph* first, COverflowedTextParagraph* second);
    void split(const CText* edited, COverflowedTextParagraph* paragraph, int piece, CTextParagraph* head = nullptr);
    void deleteParagraph(int index);
    template<class TChange>
    void replacePieces(COverflowedTextParagraph* paragraph, int place, int start, int oldEnd, TChange change);

    // Following the page texts. `edited` is the one in which something happened.
    void keepFormatting(const CText* edited, const COverflowedTextParagraph* paragraph, int piece, bool withDropCap);
    template<class TChange>
    void follow(TChange change, const CTextParagraph* leaving = nullptr);
    void followInsertion(CText* text, int index);
    void followJunction(const CText* edited, CTextParagraph* before, CTextParagraph* behind);
    void closeJunction(const CText* edited, CTextParagraph* before, CTextParagraph* behind);
    void followEnd(const CTextParagraph* piece);

    // The paragraph of the page texts before, or behind, the one at the index; null when there is none.
    CTextParagraph* previousPiece(CText* text, int index) const;
    CTextParagraph* nextPiece(CText* text, int index) const;
    void deleteParagraphs(int from, int to);
    void joinEmptyPieces(const Brv::CObjectArray<CTextParagraph>& emptyPieces, bool joinsNext);
};

template<class TEvent, class... TArguments>
void COverflowedText::tell(TEvent event, TArguments... arguments)
{
    if (!isSilent) {
        notifySinks(event, this, arguments...);
    }
}

template<class TChange>
void COverflowedText::ReplaceRange(COverflowedTextParagraph* paragraph, int from, int newEnd, int oldEnd, TChange change)
{
    tell(&ITextNotification::NotifyBeforeParagraphRangeReplace, paragraph, from, oldEnd);
    {
        const Brv::CRaisedFlag silence(isSilent);
        change();
    }
    tell(&ITextNotification::NotifyAfterParagraphRangeReplace, paragraph, from, newEnd, oldEnd);
}

template<class TChange>
void COverflowedText::ChangeRange(COverflowedTextParagraph* paragraph, int from, int to, TChange change)
{
    tell(&ITextNotification::NotifyBeforeParagraphRangeChange, paragraph, from, to);
    {
        const Brv::CRaisedFlag silence(isSilent);
        change();
    }
    tell(&ITextNotification::NotifyAfterParagraphRangeChange, paragraph, from, to);
}

template<class TChange>
void COverflowedText::ChangeParagraph(COverflowedTextParagraph* paragraph, TChange change)
{
    BeforeParagraphChange(paragraph);
    AfterParagraphChange(paragraph, change);
}

template<class TChange>
void COverflowedText::AfterParagraphChange(COverflowedTextParagraph* paragraph, TChange change)
{
    {
        const Brv::CRaisedFlag silence(isSilent);
        change();
    }
    tell(&ITextNotification::NotifyAfterTextParagraphChange, paragraph);
}
