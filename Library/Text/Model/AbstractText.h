// An editable text: its paragraphs, the style storage through which they find their styles, the
// listeners of its changes and the client's undo stack.
//
//   paragraphs     P0  P1  P2 ...      each knows the text and, roughly, its place here
//   styleStorage   shared with the texts of the same page or document; may be null
//
// A new text has no paragraphs. A text that was edited always has one: deleting the last one
// leaves an empty paragraph in its style.
//
// A new paragraph is complete before it comes in: listeners hear of it once, and it is undone as a whole.
// What is in the text changes only between the notifications for that.
//
// Derived texts make paragraphs of their own class in CreateParagraph, and follow the list of
// paragraphs in InsertParagraphImpl and DeleteParagraphImpl.
#pragma once

#include "BrevoObjects/RaisedFlag.h"
#include "Interfaces/NotifySource.h"
#include "Interfaces/Undoable.h"
#include "Text/Model/AbstractTextParagraph.h"
#include "Text/Model/BlockArray.h"

// A copy of a range of a paragraph: as many positions of the only paragraph of another text.
struct CTextRangeCopy {
    Brv::CPtr<CAbstractText> Text;
    int From;
    // Other copies stand before and will stand behind it: its holder must not change the text.
    bool IsShared;
};

class CAbstractText :
    public IAbstractText,
    public CNotifySourceImpl<INotifySource<ITextNotification>>,
    public CUndoableImpl {
public:
    // With a style storage of its own.
    CAbstractText();
    explicit CAbstractText(IStyleStorage* storage);
    CAbstractText(const CAbstractText&) = delete;
    CAbstractText& operator=(const CAbstractText&) = delete;

    using IAbstractText::Item;

    int Count() const override { return paragraphs.Size(); }
    IAbstractTextParagraph* Item(int index) override { return Paragraph(index); }
    IAbstractTextParagraph* InsertEmptyParagraph(int index) override;
    void Clean() override;
    int Find(const IAbstractTextParagraph* paragraph) const override;
    void Delete(const CTextPos& from, const CTextPos& to) override;
    Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const override;

    void Serialize(Brv::CArchive& archive) override;

    virtual void DeleteParagraph(int index);

    // Each calls the operation of the listeners that has its name.
    virtual void SendNotifyBeforeParagraphRangeReplace(IAbstractTextParagraph* paragraph, int from, int to);
    virtual void SendNotifyAfterParagraphRangeReplace(IAbstractTextParagraph* paragraph, int from, int newEnd, int oldEnd);
    virtual void SendNotifyBeforeParagraphRangeChange(IAbstractTextParagraph* paragraph, int from, int to);
    virtual void SendNotifyAfterParagraphRangeChange(IAbstractTextParagraph* paragraph, int from, int to);
    virtual void SendNotifyBeforeTextParagraphChange(IAbstractTextParagraph* paragraph);
    virtual void SendNotifyAfterTextParagraphChange(IAbstractTextParagraph* paragraph);
    virtual void SendNotifyBeforeParagraphOverflowingChange(IAbstractTextParagraph* paragraph);
    virtual void SendNotifyAfterParagraphOverflowingChange(IAbstractTextParagraph* paragraph);
    virtual void SendNotifyBeforeParagraphDelete(int index);
    virtual void SendNotifyAfterParagraphDelete(int index);
    virtual void SendNotifyBeforeParagraphInsert(int index);
    virtual void SendNotifyAfterParagraphInsert(int index);
    virtual void SendNotifyBeforeTextAttributesChanged();
    virtual void SendNotifyAfterTextAttributesChanged();

    // Each makes a change of a paragraph between the two notifications of it. A change that fails midway is told
    // as far as it came.
    template<class TChange>
    void ReplaceRange(CAbstractTextParagraph* paragraph, int from, int newEnd, int oldEnd, TChange change);
    template<class TChange>
    void ChangeRange(IAbstractTextParagraph* paragraph, int from, int to, TChange change);
    template<class TChange>
    void ChangeParagraph(IAbstractTextParagraph* paragraph, TChange change);

    // The changes of the list themselves: undoable, but listeners are the caller's to notify.
    virtual void InsertParagraphImpl(CAbstractTextParagraph* paragraph, int index);
    virtual void DeleteParagraphImpl(int index);
    // A new paragraph of this text, not yet in it.
    virtual CAbstractTextParagraph* CreateParagraph();

    COwnerLink<CAbstractText> Link() const { return anchor.Link(); }
    CAbstractTextParagraph* Paragraph(int index) const;
    IStyleStorage* GetStyleStorage() const { return styleStorage; }
    const IGlobalStyleStorage* GetGlobalStyleStorage() const;
    // The parameters of a paragraph for undo events: in a text with a storage of its own, should this
    // one's lose their styles. Paragraphs with the same parameters get the same snapshot.
    Brv::CPtr<const CAbstractTextParagraph> SnapshotForUndo(const CAbstractTextParagraph* paragraph);
    // Where undo events keep removed characters. Most ranges share a text, since a paragraph for
    // each typed character would take hundreds of times its memory.
    CTextRangeCopy CopyForUndo(const CAbstractTextParagraph* paragraph, int from, int count);
    // Puts a paragraph of this text back.
    void InsertParagraph(CAbstractTextParagraph* paragraph, int index);
    // All of another text at a position of a paragraph. Gives the new paragraph with what stood behind the
    // position, or null.
    //
    // The first one brings its parameters before a paragraph and, open and alone, into an empty open one. What stood
    // behind the position takes those of an open last one, and goes if it is empty and open. In a piece of a longer
    // paragraph the first one brings them only before all of it, and the rest stays as it is.
    CAbstractTextParagraph* InsertText(int paragraphIndex, int position, const IAbstractText* source, bool isWhole = true);
    // The text itself, or a copy if it is of another kind: that can show paragraphs of this one, and would
    // change while it is inserted.
    Brv::CPtr<const CAbstractText> CopyForInsertion(const IAbstractText* source) const;

    // The paragraphs alone, for texts that are stored with the storage of their page. Loading is
    // silent for listeners and undo.
    void SerializeParagraphs(Brv::CArchive& archive);
    bool IsLoading() const { return isLoading; }

    // While one lives, an edit is under way that brings all that belongs to it, in other texts too: whoever
    // follows this text changes nothing there. So undo events bring back paragraphs, with their flags and
    // parameters.
    class CWholeEdit {
    public:
        explicit CWholeEdit(CAbstractText& text) : raised(text.isWholeEdit) {}

    private:
        const Brv::CRaisedFlag raised;
    };
    bool IsWholeEdit() const { return isWholeEdit; }

    // A text can change its storage as long as its characters know none.
    void InitStyleStorage(IStyleStorage* storage);
    // Without notification or undo, after what became of the storage or its styles.
    void CleanAllStyles();
    void Init();

    // Raises an internal error when the data is not as described above, or that of a paragraph is
    // not as described there.
    void Check() const;

private:
    friend class CAbstractTextParagraph;

    CBlockArray<Brv::CPtr<CAbstractTextParagraph>> paragraphs;
    Brv::CPtr<IStyleStorage> styleStorage;
    Brv::CPtr<CAbstractText> undoSnapshots;
    Brv::CPtr<const CAbstractTextParagraph> lastSnapshot;
    // The text that takes the next range.
    Brv::CPtr<CAbstractText> undoRanges;
    int undoRoom = 20;
    bool isLoading = false;
    bool isWholeEdit = false;
    const COwnerAnchor<CAbstractText> anchor{ this };

    template<class TChange, class TTell>
    static void changeAndTell(TChange change, TTell tellAfter);
    int findParagraph(const CAbstractTextParagraph* paragraph) const;
    void insertInList(CAbstractTextParagraph* paragraph, int index);
    void loadParagraphs(Brv::CArchive& archive);
    CAbstractTextParagraph* insertTailOf(CAbstractTextParagraph* head, int position, int index);
    void insertCopyOf(const IAbstractTextParagraph* source, int index);
    void insertSuccessor();
};

template<class TChange, class TTell>
void CAbstractText::changeAndTell(TChange change, TTell tellAfter)
{
    try {
        change();
    } catch (...) {
        try {
            tellAfter(false);
        } catch (Brv::CException* second) {
            // The first failure is the one to report.
            second->Delete();
        }
        throw;
    }
    tellAfter(true);
}

template<class TChange>
void CAbstractText::ReplaceRange(CAbstractTextParagraph* paragraph, int from, int newEnd, int oldEnd, TChange change)
{
    SendNotifyBeforeParagraphRangeReplace(paragraph, from, oldEnd);
    const int behind = paragraph->End() - oldEnd;
    changeAndTell(change, [&](bool isDone) {
        SendNotifyAfterParagraphRangeReplace(paragraph, from, isDone ? newEnd : paragraph->End() - behind, oldEnd);
    });
}

template<class TChange>
void CAbstractText::ChangeRange(IAbstractTextParagraph* paragraph, int from, int to, TChange change)
{
    SendNotifyBeforeParagraphRangeChange(paragraph, from, to);
    changeAndTell(change, [&](bool) { SendNotifyAfterParagraphRangeChange(paragraph, from, to); });
}

template<class TChange>
void CAbstractText::ChangeParagraph(IAbstractTextParagraph* paragraph, TChange change)
{
    SendNotifyBeforeTextParagraphChange(paragraph);
    changeAndTell(change, [&](bool) { SendNotifyAfterTextParagraphChange(paragraph); });
}

template<class TEvent, class... TArguments>
void CAbstractTextParagraph::record(TArguments&&... arguments)
{
    if (!isNew()) {
        OwnerText().Record<TEvent>(this, std::forward<TArguments>(arguments)...);
    }
}
