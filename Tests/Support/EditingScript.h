// Random edits of a text, through every operation of texts and paragraphs that can be undone.
//
//   Testing::CEditingScript script(seed, storage, text);
//   script.Edit();                             // one edit of a paragraph chosen by chance
//   Testing::ExpectUndoable(*text, merges, editCount, edit, state);
//
// Derived scripts add the edits that their text has besides.
#pragma once

#include "ObjectLibrary/Memory.h"
#include "Support/Texts.h"
#include "Support/UndoneEdits.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

#include <functional>
#include <iterator>
#include <random>

namespace Testing {

// Edit() chooses a paragraph and a range in it, leaves them in the fields, and calls one of the
// small methods, which draw whatever else they need. All chance comes from the one generator, so
// in the same build a seed repeats its edits on the same text.
class CEditingScript {
public:
    // Of the document that the text belongs to.
    const Brv::CPtr<CGlobalStyleStorage> Storage;
    const Brv::CPtr<CAbstractText> Text;

    CEditingScript(unsigned seed, CGlobalStyleStorage* storage, CAbstractText* text);

    void Edit();

protected:
    std::mt19937 random;
    // Three styles and three list instances, made by Storage and held here as plain pointers;
    // hence the below(3) where one is picked.
    std::vector<IParagraphStyle*> styles;
    std::vector<IListInstance*> lists;
    // What is pasted. It has styles of another storage.
    std::vector<Brv::CPtr<CAbstractText>> pieces;
    // Shared by the edits and cleaned before each use. What someParams() returns points here and
    // holds its values only until the next call.
    CCharParams params;
    // The paragraph to edit, and a range of it.
    CAbstractTextParagraph* paragraph = nullptr;
    // The range starts at 0 to End() and has 0 to 12 positions, never reaching past End(). An
    // empty range is a legal draw.
    int from = 0;
    int count = 0;

    // Gives 0 to limit - 1. The limit must be positive, as zero would divide by zero; callers
    // therefore add 1 or check for emptiness first.
    int below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    bool isChance(int oneIn) { return below(oneIn) == 0; }
    // The 1 added makes the place behind the last symbol possible, and keeps the limit positive
    // for an empty paragraph.
    int insertionPoint() { return below(paragraph->Length() + 1); }
    const IAbstractText* somePiece() { return pieces[below(static_cast<int>(pieces.size()))]; }
    const CCharParams* someParams();

    void type();
    void typeTab() { paragraph->InsertTab(insertionPoint(), below(3), someParams()); }
    void breakParagraph() { paragraph->InsertParagraphBreak(insertionPoint(), someParams()); }
    void paste() { paragraph->InsertText(insertionPoint(), somePiece()); }
    void pasteParagraph();
    void copyRange();
    void deleteRange() { paragraph->Delete(from, count); }
    void deleteAcrossParagraphs();
    void replaceSymbol();
    void redact();
    // The mask is random too, so a call may apply any subset of the CPF_CharParams bits.
    void setStyle() { paragraph->SetCharParams(from, count, someParams(), random() & CPF_CharParams, 0, false); }
    void setFormatting();
    void updateParams();
    void setLink();
    void setField();
    void setParagraphStyle() { paragraph->SetParagraphStyle(isChance(4) ? nullptr : styles[below(3)]); }
    // Half of the time the source is a piece with styles of another storage, otherwise a paragraph
    // of the same text, possibly the edited one itself.
    void copyParams() { paragraph->CopyParamsFrom(isChance(2) ? somePiece()->Item(0) : Text->Item(below(Text->Count()))); }
    void setOverriddenFields() { paragraph->SetOverriddenFields(below(4)); }
    void setDropCap();
    void setIndent() { paragraph->ParagraphParams()->SetLeftIndent(below(3)); }
    void setList();
    void setTabs();
    void insertParagraph() { Text->InsertEmptyParagraph(below(Text->Count() + 1)); }
    // Not in the table of edits; Edit() calls it when the text has grown too many paragraphs.
    void deleteParagraph() { Text->DeleteParagraph(below(Text->Count())); }
};

inline CEditingScript::CEditingScript(unsigned seed, CGlobalStyleStorage* storage, CAbstractText* text) :
    Storage(storage),
    Text(text),
    random(seed)
{
    // Font sizes of 200, 220 and 240 keep the three styles distinguishable.
    for (int i = 0; i < 3; i++) {
        styles.push_back(Storage->CreateParagraphStyle());
        styles.back()->BaseFont()->Formatting()->SetFontSize(200 + 20 * i, FMM_ALL);
        lists.push_back(Storage->CreateListInstance());
    }
    // Has to follow the loop above, since someParams() picks from the styles.
    Type(*Text, L"first paragraph\nsecond\x2028paragraph\nthird one", someParams());
    const Brv::CPtr<CGlobalStyleStorage> otherStorage(new CGlobalStyleStorage);
    const IParagraphStyle* const otherStyle = otherStorage->CreateParagraphStyle();
    CCharParams otherParams;
    otherParams.SetFontStyle(otherStyle->BaseFont());
    // Between them the pieces cover text without a paragraph end, a closed paragraph, line
    // separators inside a paragraph, and an empty paragraph between others.
    for (const wchar_t* const content : { L"word", L"line\n", L"two\x2028lines\nopen", L"one\n\nthree\n" }) {
        pieces.emplace_back(new CAbstractText(otherStorage));
        Type(*pieces.back(), content, &otherParams);
        pieces.back()->Item(0)->SetParagraphStyle(otherStyle);
    }
}

inline void CEditingScript::Edit()
{
    using TEdit = void (CEditingScript::*)();
    // The more frequent ones stand there more than once.
    static constexpr TEdit edits[] = { &CEditingScript::type, &CEditingScript::type, &CEditingScript::type, &CEditingScript::type,
        &CEditingScript::type, &CEditingScript::typeTab, &CEditingScript::breakParagraph, &CEditingScript::paste,
        &CEditingScript::pasteParagraph, &CEditingScript::copyRange, &CEditingScript::deleteRange, &CEditingScript::deleteRange,
        &CEditingScript::deleteAcrossParagraphs, &CEditingScript::replaceSymbol, &CEditingScript::redact,
        &CEditingScript::setStyle, &CEditingScript::setStyle, &CEditingScript::setFormatting, &CEditingScript::setFormatting,
        &CEditingScript::updateParams,
        &CEditingScript::setLink, &CEditingScript::setLink, &CEditingScript::setField, &CEditingScript::setField,
        &CEditingScript::setParagraphStyle, &CEditingScript::copyParams, &CEditingScript::setOverriddenFields,
        &CEditingScript::setDropCap, &CEditingScript::setIndent, &CEditingScript::setList, &CEditingScript::setTabs,
        &CEditingScript::insertParagraph };
    // The text must have at least one paragraph here, or below() gets a limit of 0.
    paragraph = Text->Paragraph(below(Text->Count()));
    from = below(paragraph->End() + 1);
    // With End() at 20 and from at 15, the count is 0 to 5; with from at 2 it is 0 to 12.
    count = below(std::min(paragraph->End() - from, 12) + 1);
    constexpr int mostParagraphs = 8;
    constexpr int mostPositions = 80;
    // The two limits come before the table and keep a long run from growing the text without
    // bound. They are tested before an edit, so one edit may still exceed them until a later call
    // cuts back.
    if (Text->Count() > mostParagraphs) {
        deleteParagraph();
    } else if (paragraph->End() > mostPositions) {
        // A paragraph of 90 positions with from at 30 loses the last 60.
        paragraph->Delete(from, paragraph->End() - from);
    } else {
        (this->*edits[below(std::size(edits))])();
    }
}

inline const CCharParams* CEditingScript::someParams()
{
    params.Clean();
    // One time in five the parameters carry neither a style nor explicit bold.
    if (!isChance(5)) {
        params.SetFontStyle(styles[below(3)]->BaseFont());
        params.FontFormatting()->SetBold(isChance(2), FMM_ALL);
    }
    params.ChangeAttributes(0, below(4));
    params.SetLanguage(static_cast<unsigned short>(below(3)));
    params.SetLanguageName(isChance(2) ? L"" : L"name");
    return &params;
}

inline void CEditingScript::type()
{
    const int position = insertionPoint();
    // Inserts 1 to 6 symbols. The position stays the same, so each one lands before the one
    // inserted previously, with parameters of its own.
    for (int i = below(6); i >= 0; i--) {
        paragraph->Insert(position, L"abcd \x2028\xFFFC"[below(7)], someParams());
    }
}

inline void CEditingScript::pasteParagraph()
{
    const IAbstractTextParagraph* const source = somePiece()->Item(0);
    // If the source has no overflowed tail and the paragraph is closed already, nothing is pasted
    // and this call makes no edit.
    if (source->Lines()->HasOverflowedTail() || !paragraph->IsClosed()) {
        paragraph->InsertTextFromAbstractParagraph(paragraph->Length(), source);
    }
}

// Into any paragraph, also behind its end.
inline void CEditingScript::copyRange()
{
    // The range is copied out first, so the target may be the very paragraph it came from.
    const Brv::CPtr<CAbstractText> copy = paragraph->GetRealRange(from, count);
    const CAbstractTextParagraph* const source = copy->Paragraph(0);
    CAbstractTextParagraph* const target = Text->Paragraph(below(Text->Count()));
    // A closed source goes to the target's End() alone, an open one to any position.
    const int position = source->IsClosed() ? target->End() : below(target->End() + 1);
    target->InsertTextFromRealParagraph(position, source, 0, source->End());
}

inline void CEditingScript::deleteAcrossParagraphs()
{
    const int first = Text->Find(paragraph);
    // Reaches one or two paragraphs further, but not past the last. In a text of three, starting
    // at index 2 gives last = 2, the same paragraph.
    const int last = std::min(first + 1 + below(2), Text->Count() - 1);
    const int end = Text->Paragraph(last)->End();
    // Within a single paragraph the range runs to its end, because a random end could lie before
    // from.
    Text->Delete({ first, from }, { last, last == first ? end : below(end + 1) });
}

inline void CEditingScript::replaceSymbol()
{
    if (paragraph->Length() > 0) {
        paragraph->ReplaceSymbol(below(paragraph->Length()), L"ab\t\x2028"[below(4)]);
    }
}

// With the notifications that a page text sends around it.
inline void CEditingScript::redact()
{
    Text->ReplaceRange(paragraph, from, from + count, from + count, [&] { paragraph->MakeRedactionImpl(from, count); });
}

inline void CEditingScript::setFormatting()
{
    params.Clean();
    params.FontFormatting()->SetItalic(isChance(2));
    // FF_ITALIC restricts the change to italics, unlike the random mask of setStyle().
    paragraph->SetCharParams(from, count, &params, 0, FF_ITALIC, false);
}

inline void CEditingScript::updateParams()
{
    CCharParamsArray saved(Text->GetStyleStorage());
    saved.Insert(0, paragraph->CharParams(), from, count);
    // The saved parameters must fit: with End() at 10 and count at 4 they start at 0 to 6.
    paragraph->UpdateCharParamsArray(saved, below(paragraph->End() - count + 1));
}

inline void CEditingScript::setLink()
{
    CHyperlink link;
    link.SetTarget(isChance(2) ? L"a" : L"b");
    paragraph->SetHyperlink(from, count, isChance(3) ? nullptr : &link);
}

inline void CEditingScript::setField()
{
    const TTextField field = static_cast<TTextField>(below(3));
    paragraph->SetTextField(from, count, field, field == TF_NONE ? L"" : L"f");
}

inline void CEditingScript::setDropCap()
{
    paragraph->SetDropCapLength(below(3));
    paragraph->ParagraphParams()->DropCap()->Formatting()->SetItalic(isChance(2));
}

inline void CEditingScript::setList()
{
    paragraph->ListParams()->SetListInstance(lists[below(3)]);
    paragraph->ListParams()->SetLevelIndex(below(3));
}

inline void CEditingScript::setTabs()
{
    ITabPositions* const tabs = paragraph->TabPositions();
    // An empty list must get a tab first, as there is no index to draw. Otherwise adding,
    // replacing and deleting have a third of the chances each: 1/3, then half of the remaining
    // 2/3.
    if (tabs->Count() == 0 || isChance(3)) {
        tabs->Add({ 0, 0, below(100) });
    } else if (isChance(2)) {
        tabs->Set({ 1, 0, below(100) }, below(tabs->Count()));
    } else {
        tabs->DeleteAt(below(tabs->Count()));
    }
}

// Knows how long the paragraphs are and how they are formatted, from the notifications alone. Needs no memory
// of the text's, which may be failing.
class CShownParagraphs : public ITextNotification {
public:
    template<class TText>
    explicit CShownParagraphs(TText& text) :
        text(text),
        source(text),
        shown(real())
    {
        // The source keeps the address of this object until the destructor takes it back, so the
        // text must outlive the listener.
        source.Advise(this, 0);
    }
    CShownParagraphs(const CShownParagraphs&) = delete;
    CShownParagraphs& operator=(const CShownParagraphs&) = delete;
    ~CShownParagraphs() { source.Unadvise(this); }

    bool AreReal() const { return shown == real(); }

    void NotifyAfterParagraphInsert(IAbstractText*, int index) override
    {
        const Brv::CMemoryManagerSwitcher ordinaryMemory(nullptr);
        shown.insert(shown.begin() + index, describe(*text.Item(index)));
    }
    // Erasing needs no new memory, so no switch of the manager is made here.
    void NotifyAfterParagraphDelete(IAbstractText*, int index) override { shown.erase(shown.begin() + index); }
    void NotifyAfterParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* paragraph, int, int newEnd, int oldEnd) override
    {
        // Computed from the notification and not read from the text, so that a wrong range shows
        // up in AreReal(). An End of 10 with newEnd 7 and oldEnd 5 becomes 12.
        shown[text.Find(paragraph)].End += newEnd - oldEnd;
    }
    void NotifyAfterTextParagraphChange(IAbstractText*, IAbstractTextParagraph* paragraph) override
    {
        const Brv::CMemoryManagerSwitcher ordinaryMemory(nullptr);
        // The End is left alone: a change of length that was announced only this way would be
        // noticed.
        shown[text.Find(paragraph)].Formatting = FormattingOf(*paragraph);
    }

private:
    struct CShown {
        int End;
        std::string Formatting;

        bool operator==(const CShown&) const = default;
    };

    IAbstractText& text;
    const INotifySource<ITextNotification>& source;
    // Stands after text, because the constructor fills it through real(), which reads that
    // reference.
    std::vector<CShown> shown;

    static CShown describe(const IAbstractTextParagraph& paragraph)
    {
        return { FullLength(&paragraph), FormattingOf(paragraph) };
    }
    std::vector<CShown> real() const
    {
        std::vector<CShown> paragraphs;
        for (int i = 0; i < text.Count(); i++) {
            paragraphs.push_back(describe(*text.Item(i)));
        }
        return paragraphs;
    }
};

// Makes edits, and goes all the way back and forth again. After each step the text must be sound, the
// listeners must know it, and `state` must give what it gave there before.
inline void ExpectUndoable(CAbstractText& text, bool merges, int editCount, const std::function<void()>& edit,
    const std::function<std::string()>& state)
{
    const CAttachedUndoStack stack(&text);
    if (merges) {
        stack->MergeEvents(1);
    }
    // Both listeners take their first picture of the text here, before any edit, and follow it
    // from then on by notifications.
    const CTextMirror mirror(text);
    const CShownParagraphs paragraphs(text);
    ExpectEveryStateBack(*stack, editCount, edit, state, [&] {
        text.Check();
        // A failed assertion leaves just this lambda, not ExpectUndoable itself.
        ASSERT_EQ(mirror.Content(), ContentOf(text));
        ASSERT_TRUE(paragraphs.AreReal());
    });
}

} // namespace Testing
