/*
 * Edits small texts and compares them, written out as strings in which a line feed is a
 * paragraph's break, with the string expected. Most tests build a text, change it through the text
 * or one of its paragraphs, and end with Check on its inner state. Where a mirror is attached
 * first, its log tells which changes were announced, and an empty log after a refused call means
 * that nothing was touched. The later tests share a style storage between texts and follow styles
 * and lists through storing, loading, late initialisation and deletion.
 */
#include "Text/Model/AbstractText.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Texts.h"
#include "Support/UndoStack.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <gmock/gmock.h>

namespace {

using Testing::ContentOf;
using Testing::MakeText;
using testing::ElementsAre;
using testing::IsEmpty;

// The unit in which an internal error is expected. Tests that name another unit expect the refusal
// to come from a class the text relies on.
constexpr const wchar_t* unitName = L"Text/AbstractText";

TEST(AbstractText, IsMadeByName)
{
    const Brv::CPtr<IAbstractText> text = Brv::CreateObject<IAbstractText>(L"Text::AbstractText");
    EXPECT_EQ(text->Count(), 0);
    // A new text has no paragraph at all, and cleaning it does not add one. The rule that one
    // paragraph remains holds only for a text that already had some.
    text->Clean();
    EXPECT_EQ(text->Count(), 0);
}

// Clean removes paragraphs from the back and puts an empty one at index 1 before it deletes index
// 0, so listeners never see a text without paragraphs.
TEST(AbstractText, NeverLosesItsLastParagraph)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const IParagraphStyle* const style = storage->CreateParagraphStyle();
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\nb\nc\n", storage);
    // Only the first paragraph gets the style. It is the last to be deleted, and the empty one
    // that replaces it has to take the style over.
    text->Item(0)->SetParagraphStyle(style);
    Testing::CTextMirror mirror(*text);
    text->Clean();
    EXPECT_THAT(mirror.TakeLog(),
        ElementsAre("before delete 2", "after delete 2", "before delete 1", "after delete 1", "before insert 1", "after insert 1",
            "before delete 0", "after delete 0"));
    EXPECT_EQ(text->Count(), 1);
    EXPECT_EQ(ContentOf(*text), L"");
    EXPECT_EQ(text->Item(0)->GetParagraphStyle(), style);
    // Index 1 is just behind the only paragraph. The call has to fail before "before delete" is
    // announced, which the empty log confirms.
    EXPECT_INTERNAL_ERROR_IN(text->DeleteParagraph(1), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
}

TEST(AbstractText, FindsItsParagraphsWhereverTheyMove)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\nb\nc\nd\ne\n");
    // These pointers keep both paragraphs alive, so that the deleted one can still be asked for
    // after the text has let it go.
    const Brv::CPtr<IAbstractTextParagraph> last(text->Item(4));
    const Brv::CPtr<IAbstractTextParagraph> deleted(text->Item(1));
    text->DeleteParagraph(1);
    text->DeleteParagraph(0);
    // Paragraph 4 has lost two predecessors and is now at 2. The ten insertions at the front then
    // move it to 12, so an index remembered from an earlier search would be wrong.
    EXPECT_EQ(text->Find(last), 2);
    for (int i = 0; i < 10; i++) {
        text->InsertEmptyParagraph(0);
    }
    EXPECT_EQ(text->Find(last), 12);
    EXPECT_EQ(text->Find(deleted), -1);
    // The foreign paragraph is at index 0 of its own text, and this text has an index 0 too. The
    // answer must still be -1, so an index alone proves nothing about ownership.
    EXPECT_EQ(text->Find(MakeText(L"a")->Item(0)), -1);
    // A null pointer is an error, unlike a paragraph that is merely not in the text.
    EXPECT_INTERNAL_ERROR_IN(text->Find(nullptr), unitName);
    text->Check();
}

// A paragraph can be inserted only while it is out of the text, and only into the text it came
// from. One that is still inside and one from another text are both refused.
TEST(AbstractText, TakesBackOnlyItsOwnParagraphs)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\nb\n");
    const Brv::CPtr<CAbstractTextParagraph> first(text->Paragraph(0));
    EXPECT_INTERNAL_ERROR_IN(text->InsertParagraph(first, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->InsertParagraph(MakeText(L"c")->Paragraph(0), 0), unitName);
    text->DeleteParagraph(0);
    // The paragraph may return at another index than it left: "a" was at 0 and comes back behind
    // "b".
    text->InsertParagraph(first, 1);
    EXPECT_EQ(ContentOf(*text), L"b\na\n");
    text->Check();
}

TEST(AbstractText, DeletesAcrossParagraphs)
{
    struct CCase {
        const wchar_t* Content;
        CTextPos From;
        CTextPos To;
        const wchar_t* Result;
    };
    // A position is a paragraph index and an offset, and the end is exclusive. The break counts as
    // one character, so offset 3 in "de" lies behind its break. From { 0, 2 } to { 2, 1 }, "ab"
    // stays from the first paragraph and "gh" from the third, and they are joined to "abgh". A
    // paragraph index past the last one, such as 7, means the end of the text, and a range that
    // ends in an earlier paragraph than it begins deletes nothing.
    const CCase cases[] = {
        { L"abc\nde\nfgh\n", { 0, 2 }, { 2, 1 }, L"abgh\n" },
        { L"abc\nde\nfgh\n", { 0, 1 }, { 0, 2 }, L"ac\nde\nfgh\n" },
        { L"abc\nde\nfgh\n", { 0, 0 }, { 1, 3 }, L"fgh\n" },
        { L"abc\nde\nfgh\n", { 0, 1 }, { 7, 0 }, L"a" },
        { L"abc\nde\nfgh\n", { 1, 0 }, { 0, 0 }, L"abc\nde\nfgh\n" },
        { L"abc\nde\nfgh\n", { 0, 0 }, { 2, 4 }, L"" },
        { L"abc\nde\nfgh\n", { 2, 1 }, { 2, 4 }, L"abc\nde\nf" },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.Result));
        const Brv::CPtr<CAbstractText> text = MakeText(c.Content);
        // The mirror has to be attached before the deletion, since it is compared with the text
        // afterwards.
        const Testing::CTextMirror mirror(*text);
        text->Delete(c.From, c.To);
        EXPECT_EQ(ContentOf(*text), c.Result);
        EXPECT_EQ(ContentOf(*text), mirror.Content());
        text->Check();
    }
    const Brv::CPtr<CAbstractText> text = MakeText(L"abc\nde\n");
    Testing::CTextMirror mirror(*text);
    // In turn: a start behind the break of "abc", an end behind the break of "de", a negative
    // paragraph, and an end before the start within one paragraph. Both ends must be checked
    // before the first change, as the second pair has a valid start and would otherwise lose "bc"
    // first.
    for (const auto& [from, to] : { std::pair(CTextPos{ 0, 5 }, CTextPos{ 1, 1 }), std::pair(CTextPos{ 0, 1 }, CTextPos{ 1, 4 }),
             std::pair(CTextPos{ -1, 0 }, CTextPos{ 1, 1 }), std::pair(CTextPos{ 0, 2 }, CTextPos{ 0, 1 }) }) {
        EXPECT_INTERNAL_ERROR_IN(text->Delete(from, to), unitName);
    }
    EXPECT_THAT(mirror.TakeLog(), IsEmpty()) << "a wrong position leaves no half-deleted range";
}

TEST(AbstractText, RangeHasStylesOfItsOwn)
{
    struct CCase {
        CTextPos From;
        CTextPos To;
        const wchar_t* Result;
    };
    // Offset 4 takes in the break of "abc", offset 3 would not. A range that ends at { 1, 0 }
    // stops right behind that break and brings nothing of the second paragraph, not even an empty
    // one that would show in the content.
    const CCase cases[] = {
        { { 0, 1 }, { 0, 2 }, L"b" },
        { { 0, 1 }, { 0, 4 }, L"bc\n" },
        { { 0, 1 }, { 1, 1 }, L"bc\nd" },
        { { 0, 0 }, { 2, 4 }, L"abc\nde\nfgh\n" },
        { { 0, 0 }, { 1, 0 }, L"abc\n" },
        { { 1, 1 }, { 1, 1 }, L"" },
    };
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    const Brv::CPtr<CAbstractText> text(new CAbstractText(storage));
    CCharParams params;
    params.SetFontStyle(style->BaseFont());
    Testing::Type(*text, L"abc\nde\nfgh\n", &params);
    text->Item(0)->SetParagraphStyle(style);
    for (const CCase& c : cases) {
        const Brv::CPtr<IAbstractText> range = text->GetRange(c.From, c.To);
        EXPECT_EQ(ContentOf(*range), c.Result);
        // GetRange returns the interface, while Check is called on the class behind it.
        Brv::CheckedCast<CAbstractText>(range.Ptr())->Check();
    }
    const Brv::CPtr<IAbstractText> range = text->GetRange({ 0, 0 }, { 0, 2 });
    ASSERT_NE(range->Item(0)->GetParagraphStyle(), nullptr);
    // The style in the range is another object with the same id, so a change to one is not a
    // change to the other. Code that compares styles across texts has to compare ids, not
    // pointers.
    EXPECT_NE(range->Item(0)->GetParagraphStyle(), style);
    EXPECT_EQ(range->Item(0)->GetParagraphStyle()->GetId(), style->GetId());
    // GetRange is stricter than Delete: a reversed range across paragraphs and a paragraph index
    // past the last one are errors here, where Delete accepts both.
    EXPECT_INTERNAL_ERROR_IN(text->GetRange({ 1, 0 }, { 0, 0 }), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->GetRange({ 0, 0 }, { 3, 0 }), unitName);
}

TEST(AbstractText, TakesOtherTextsIn)
{
    struct CCase {
        const wchar_t* Content;
        int Position;
        const wchar_t* Source;
        const wchar_t* Result;
    };
    // Each break in the source splits the target, and what stood behind the position follows the
    // last inserted character. "x\ny" at 1 in "ab\n" gives "ax" and then "y" joined with the rest
    // "b". At the end of "ab\n" the target's own break is left over and makes an empty last
    // paragraph; "ab" without a break has nothing left over, so none is added.
    const CCase cases[] = {
        { L"ab\n", 1, L"x", L"axb\n" },
        { L"ab\n", 1, L"x\n", L"ax\nb\n" },
        { L"ab\n", 1, L"x\ny\n", L"ax\ny\nb\n" },
        { L"ab\n", 1, L"x\ny", L"ax\nyb\n" },
        { L"ab\n", 0, L"x\ny\nz", L"x\ny\nzab\n" },
        { L"ab\n", 2, L"x\ny\n", L"abx\ny\n\n" },
        { L"ab", 2, L"x\ny\n", L"abx\ny\n" },
        { L"ab", 2, L"x\ny", L"abx\ny" },
        { L"", 0, L"x\n", L"x\n" },
        { L"", 0, L"x", L"x" },
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.Result));
        const Brv::CPtr<CAbstractText> text = MakeText(c.Content);
        const Testing::CTextMirror mirror(*text);
        // Item(0) exists even for empty content, since MakeText gives such a text one paragraph,
        // unlike a newly constructed CAbstractText.
        text->Item(0)->InsertText(c.Position, MakeText(c.Source));
        EXPECT_EQ(ContentOf(*text), c.Result);
        EXPECT_EQ(ContentOf(*text), mirror.Content());
        text->Check();
    }
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\n");
    Testing::CTextMirror mirror(*text);
    // A source without paragraphs is allowed and changes nothing, so it leaves no trace in the log
    // either.
    text->InsertText(0, 1, Brv::CPtr<CAbstractText>(new CAbstractText));
    EXPECT_INTERNAL_ERROR_IN(text->InsertText(0, 1, text), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->InsertText(0, 1, nullptr), unitName);
    // Offset 3 lies behind the break of "ab". Delete takes such a position as an end, but text can
    // be inserted only up to offset 2, before the break.
    EXPECT_INTERNAL_ERROR_IN(text->InsertText(0, 3, MakeText(L"x\n")), unitName);
    EXPECT_INTERNAL_ERROR_IN(text->InsertText(1, 0, MakeText(L"x")), unitName);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty());
}

TEST(AbstractText, IsStoredWithItsStyles)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    const Brv::CPtr<CAbstractText> text(new CAbstractText(storage));
    CCharParams params;
    params.SetFontStyle(style->BaseFont());
    params.FontFormatting()->SetItalic(true);
    Testing::Type(*text, L"ab\nc", &params);
    text->Item(1)->SetParagraphStyle(style);
    const Testing::CBytes bytes = Testing::StoredBytes(*text);

    // The target has content, an undo stack and a mirror before it loads. Loading has to replace
    // "old" without an undo step or a notification, and either would show only if these were
    // attached beforehand.
    const Brv::CPtr<CAbstractText> loaded = MakeText(L"old\n");
    const Testing::CAttachedUndoStack stack(loaded);
    Testing::CTextMirror mirror(*loaded);
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_THAT(mirror.TakeLog(), IsEmpty()) << "loading is silent";
    EXPECT_FALSE(stack->CanUndo());
    EXPECT_EQ(Testing::StateOf(*loaded), Testing::StateOf(*text));
    loaded->Check();

    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        // Every attempt loads into a new text, so nothing left by one damaged archive can
        // influence the next.
        const Brv::CPtr<CAbstractText> damaged(new CAbstractText);
        archive >> *damaged;
    });
    // A text without a style storage cannot be stored, and the refusal comes from the object layer
    // rather than from the text.
    EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(CAbstractText(nullptr)), L"BrevoObjects/Inc/Object");
}

TEST(AbstractText, GetsAStorageOnce)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const Brv::CPtr<CAbstractText> text(new CAbstractText(nullptr));
    EXPECT_EQ(text->GetGlobalStyleStorage(), nullptr);
    const CCharParams params;
    Testing::Type(*text, L"a\nb\n", &params);
    // This paragraph is outside the text while the storage arrives. Once it is back it has to work
    // with that storage like the one that stayed, which the loop checks by giving both a style.
    const Brv::CPtr<CAbstractTextParagraph> away(text->Paragraph(1));
    text->DeleteParagraph(1);
    text->InitStyleStorage(storage);
    text->InsertParagraph(away, 1);
    EXPECT_EQ(text->GetGlobalStyleStorage(), storage.Ptr());
    const IParagraphStyle* const style = storage->CreateParagraphStyle();
    for (int i = 0; i < text->Count(); i++) {
        text->Item(i)->SetParagraphStyle(style);
        EXPECT_EQ(text->Item(i)->GetParagraphStyle(), style);
    }
    text->Check();
    const Brv::CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    // The storage can be set once. A second one is refused because styles already in use belong to
    // the first.
    EXPECT_INTERNAL_ERROR_IN(text->InitStyleStorage(other), L"Text/CharParamsArray");
}

TEST(AbstractText, ForgetsItsStyles)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    IParagraphStyle* const style = storage->CreateParagraphStyle();
    const Brv::CPtr<CAbstractText> text(new CAbstractText(storage));
    CCharParams params;
    params.SetFontStyle(style->BaseFont());
    Testing::Type(*text, L"ab\n", &params);
    text->Item(0)->SetParagraphStyle(style);
    text->Item(0)->ListParams()->SetLevelIndex(1);
    text->CleanAllStyles();
    EXPECT_EQ(text->Item(0)->GetParagraphStyle(), nullptr);
    EXPECT_EQ(text->Item(0)->ListParams()->GetLevelIndex(), -1);
    // The params still hold the font style used for typing, so a null afterwards shows that
    // GetCharParams overwrites it rather than leaving it alone.
    text->Item(0)->GetCharParams(0, &params);
    EXPECT_EQ(params.GetFontStyle(), nullptr);
    text->Check();
}

TEST(AbstractText, ListsAreFoundAgainThroughTheStorage)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const Brv::CPtr<CAbstractText> text = MakeText(L"a\n", storage);
    const IListInstance* const list = storage->CreateListInstance();
    text->Item(0)->ListParams()->SetListInstance(list);
    // Init looks the list up in the storage again. While the list exists the same pointer comes
    // back; after its deletion the list params must end up empty instead of keeping a pointer to
    // it.
    text->Init();
    EXPECT_EQ(text->Item(0)->ListParams()->GetListInstance(), list);
    storage->DeleteListInstance(list);
    text->Init();
    EXPECT_TRUE(text->Item(0)->ListParams()->IsEmpty());
}

// A text that shows the paragraphs of another one as its own.
class CView : public IAbstractText {
public:
    explicit CView(CAbstractText& text) : text(text) {}

    int Count() const override { return text.Count(); }
    IAbstractTextParagraph* Item(int index) override { return text.Item(index); }
    IAbstractTextParagraph* InsertEmptyParagraph(int index) override { return text.InsertEmptyParagraph(index); }
    void Clean() override { text.Clean(); }
    int Find(const IAbstractTextParagraph* paragraph) const override { return text.Find(paragraph); }
    void Delete(const CTextPos& from, const CTextPos& to) override { text.Delete(from, to); }
    Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const override { return text.GetRange(from, to); }

private:
    // Held by reference only, so the text must outlive the view.
    CAbstractText& text;
};

TEST(AbstractText, TakesInWhatItShowsItself)
{
    const Brv::CPtr<CAbstractText> text = MakeText(L"ab\ncd\n");
    const Brv::CPtr<CView> view(new CView(*text));
    // The view is a different object from the text, so the refusal of a text inserted into itself
    // does not apply. What is inserted must be the content from before the change: "a", then
    // "ab\ncd\n", then the rest "b\ncd\n". Reading the source while the target grows would pick up
    // paragraphs just inserted.
    text->Item(0)->InsertText(1, view);
    EXPECT_EQ(ContentOf(*text), L"aab\ncd\nb\ncd\n");
    text->Check();
}

// The text of a page is edited before the page has a document behind it.
TEST(AbstractText, KeepsStylesAndListsThatAreNotFoundYet)
{
    const Brv::CPtr<CGlobalStyleStorage> document(new CGlobalStyleStorage);
    IParagraphStyle* const style = document->CreateParagraphStyle();
    const IListInstance* const list = document->CreateListInstance();
    CCharParams params;
    params.SetFontStyle(style->BaseFont());
    // The source text exists only inside this call; what reaches the page is the bytes, which
    // refer to a style and a list of the document.
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        const Brv::CPtr<CAbstractText> text(new CAbstractText(document));
        Testing::Type(*text, L"abcd\n", &params);
        text->Item(0)->SetParagraphStyle(style);
        text->Item(0)->ListParams()->SetListInstance(list);
        text->SerializeParagraphs(archive);
    });

    const Brv::CPtr<CLocalStyleStorage> page(new CLocalStyleStorage);
    const Brv::CPtr<CAbstractText> text(new CAbstractText(page));
    // The page storage has no document yet, so the style and the list cannot be found while
    // loading. The references must be kept all the same.
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { text->SerializeParagraphs(archive); });
    const Testing::CAttachedUndoStack stack(text);
    text->Item(0)->ParagraphParams()->SetLeftIndent(5);
    stack->Undo();
    // The new break is typed without a style, as none can be found yet.
    const CCharParams plain;
    text->Item(0)->InsertParagraphBreak(2, &plain);
    text->Item(1)->Delete(0, 1);
    // Takes back only the deletion of "c"; the break stays, so both halves have to carry the
    // unresolved references.
    stack->Undo();

    // The order matters: the page storage must know the document before the text looks its styles
    // and lists up in it.
    page->Init(document);
    text->Init();
    text->Check();
    EXPECT_EQ(ContentOf(*text), L"ab\ncd\n");
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(text->Item(i)->GetParagraphStyle(), style);
        EXPECT_EQ(text->Item(i)->ListParams()->GetListInstance(), list);
        text->Item(i)->GetCharParams(0, &params);
        EXPECT_EQ(params.GetFontStyle(), style->BaseFont());
    }
}

TEST(AbstractText, CanBeEditedAfterItsStylesWereDeleted)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    CCharParams params;
    params.SetFontStyle(storage->CreateParagraphStyle()->BaseFont());
    const Brv::CPtr<CAbstractText> text(new CAbstractText(storage));
    Testing::Type(*text, L"abcd\n", &params);
    // The characters of the text and the params above still refer to the deleted style from here
    // on.
    storage->DeleteAllStyles();
    // Attached after the deletion, so UndoAll goes back to the text without its styles and not
    // further.
    const Testing::CAttachedUndoStack stack(text);
    // These are gone too, and are refused before anything happens.
    EXPECT_INTERNAL_ERROR_IN(text->Item(0)->InsertParagraphBreak(2, &params), L"Text/CharParamsArray");
    EXPECT_EQ(text->Count(), 1);

    const CCharParams plain;
    // Params without a style are accepted. Splitting, deleting and formatting then each handle
    // characters whose style is gone, and undoing has to bring back the deleted "a" as well.
    text->Item(0)->InsertParagraphBreak(2, &plain);
    text->Item(0)->Delete(0, 1);
    text->Item(0)->SetCharParams(0, 1, &plain, CPF_Language, 0, false);
    EXPECT_EQ(ContentOf(*text), L"b\ncd\n");
    stack->UndoAll();
    EXPECT_EQ(ContentOf(*text), L"abcd\n");
}

} // namespace
