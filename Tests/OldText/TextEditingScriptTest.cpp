// Random edits of a text, of every kind that can be undone, some of them made by listeners of other
// edits: after each the text must be sound, and every state must come back when the edits are undone
// and redone. What can't be undone, as bookmarks, must stay wherever it was set.

#include "BrevoObjects/RaisedFlag.h"
#include "OldText/OldTextState.h"
#include "Support/Bytes.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <random>
#include <vector>

using namespace OldText;

namespace {

// Every character it brings is another one.
class CEditor : public ITextNotification {
public:
    // Whether it also edits when it hears of an edit.
    bool Meddles = false;

    // The text is told of this object here and the destructor takes it out again, so the text must
    // outlive the editor; the tests declare it first. A copy would never have been registered.
    CEditor(CText& text, unsigned seed) : text(text), random(seed) { text.Advise(this, 0); }
    CEditor(const CEditor&) = delete;
    CEditor& operator=(const CEditor&) = delete;
    ~CEditor() { text.Unadvise(this); }

    // False when the edit was refused: a listener can have removed its place.
    static bool Try(const std::function<void()>& edit)
    {
        try {
            edit();
            return true;
        } catch (Brv::CException* refusal) {
            // The exception is thrown as a pointer, so it has to be freed here.
            refusal->Delete();
            return false;
        }
    }
    void Edit()
    {
        // Edits of listeners come through here too, so their refusals end here and don't unwind
        // the edit that is just notifying. Without meddling, every place chosen must be accepted.
        const bool isDone = Try([this] { makeEdit(); });
        EXPECT_TRUE(isDone || Meddles);
    }
    // Gives 0 to limit - 1; limit must be above 0, as it divides. All choices share one generator,
    // so one call more or fewer changes everything that the seed does afterwards.
    int Number(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }

    void BeforeTextRangeDelete(IText*, CTextPos&, CTextPos&) override { meddle(); }
    void AfterTextRangeDelete(IText*, CTextPos&, CTextPos&) override { meddle(); }
    void BeforeTextRangeInsert(IText*) override { meddle(); }
    void TextRangeInsert(IText*, CTextPos&, CTextPos&) override { meddle(); }
    void TextRangeChange(IText*, CTextPos&, CTextPos&) override { meddle(); }
    void TextAttributesChanged(IText*) override { meddle(); }

private:
    CText& text;
    std::mt19937 random;
    // Goes up with each letter brought in. The letters of makeText lie below 0x4E00, so a code
    // from here on stands for one letter, and checkBookmarks can use it as a key.
    wchar_t nextCharacter = 0x4E00;
    // An edit made by a listener notifies again. While this is set such calls do nothing, so
    // meddling goes one level deep.
    bool isMeddling = false;

    void meddle()
    {
        if (Meddles && !isMeddling && Number(3) == 0) {
            const Brv::CRaisedFlag meddling(isMeddling);
            Edit();
        }
    }
    void makeEdit()
    {
        constexpr int mostParagraphs = 12;
        // Appending can double the text, so a long one is cut back: of 13 paragraphs, 3:0 to 13:0
        // goes and three stay. { Count, 0 } is the end of the text.
        if (text.Paragraphs()->Count() > mostParagraphs) {
            text.Delete({ 3, 0 }, { text.Paragraphs()->Count(), 0 });
            return;
        }
        switch (Number(12)) {
            case 0:
                text.InsertParagraphBreak(position());
                break;
            case 1:
            case 2:
                deleteRange();
                break;
            case 3:
                insertRange();
                break;
            case 4:
                text.Append(copyRange({ 0, 0 }, position()));
                break;
            case 5:
                text.SetBackgroundColor(Number(3));
                break;
            default:
                editParagraph();
        }
    }

    CTextPos position()
    {
        // Count itself is a possible index: the end of the text, where only character 0 exists. In
        // a paragraph Length is possible too, the place after its last character. An empty text
        // gives 0:0.
        const int index = Number(text.Paragraphs()->Count() + 1);
        return { index, index < text.Paragraphs()->Count() ? Number(text.Paragraphs()->Item(index)->Length() + 1) : 0 };
    }
    std::pair<CTextPos, CTextPos> range()
    {
        CTextPos from = position();
        CTextPos to = position();
        if (to < from) {
            std::swap(from, to);
        }
        // A range up to the end of the text must start with a whole paragraph. In a text of two,
        // 0:1 to 2:0 would be refused, so it becomes 0:0 to 2:0.
        if (to.Paragraph == text.Paragraphs()->Count()) {
            from.Character = 0;
        }
        return { from, to };
    }
    void deleteRange()
    {
        const auto [from, to] = range();
        // Paragraphs 1 to 4 pass, 1 to 5 don't, and a single paragraph is left alone. Two can
        // still go at once, from 0:0 to 2:0, so an empty text does occur.
        if (text.Paragraphs()->Count() > 1 && from.Paragraph + 3 >= to.Paragraph) {
            text.Delete(from, to);
        }
    }
    Brv::CPtr<IText> copyRange(const CTextPos& from, const CTextPos& to)
    {
        const Brv::CPtr<IText> copy = text.GetRange(from, to);
        for (int i = 0; i < copy->Paragraphs()->Count(); i++) {
            IParagraph* const paragraph = copy->Paragraphs()->Item(i);
            for (int pos = 0; pos < paragraph->Length(); pos++) {
                if (paragraph->Text()[pos] != SC_LineBreak) {
                    paragraph->ChangeLetterCode(pos, nextCharacter++);
                }
            }
        }
        return copy;
    }
    void insertRange()
    {
        const auto [from, to] = range();
        CTextPos pos = position();
        // The end of the text refuses some sources, such as a lone "x/", so the start is used
        // instead. In an empty text both are the same place.
        if (pos.Paragraph == text.Paragraphs()->Count()) {
            pos = { 0, 0 };
        }
        text.Insert(pos, copyRange(from, to));
    }
    void editParagraph()
    {
        if (text.Paragraphs()->Count() == 0) {
            return;
        }
        CParagraph& paragraph = *text.Paragraphs()->Item(Number(text.Paragraphs()->Count()));
        const int length = paragraph.Length();
        const int pos = Number(length + 1);
        // Keeps pos + count within length. With length 5 and pos 2 it is 0 to 3, and the count + 1
        // given to SetCharParams reaches up to index 5, the paragraph's end, which takes
        // parameters too.
        const int count = Number(length + 1 - pos);
        CCharParams params;
        params.SetFontSize(100 * Number(3));
        params.SetFont(Number(2) == 0 ? L"Arial" : L"Symbol", {});
        params.SetRect({ Number(2), 0, 5, 5 });
        params.SetModifiedByUser(0);
        CHyperlink link;
        link.SetTarget(Number(2) == 0 ? L"" : L"target");
        switch (Number(5)) {
            case 0:
            case 1:
                paragraph.Insert(pos, Number(4) == 0 ? wchar_t{ SC_LineBreak } : nextCharacter++, &params, &link);
                break;
            case 2:
                paragraph.SetCharParams(pos, count + 1, &params, CP_FontSize | CP_Font | CP_Rect, Number(2) == 0);
                break;
            case 3:
                if (pos < length) {
                    paragraph.SetHyperlink(pos, count, &link);
                }
                break;
            default:
                paragraph.Params()->SetLeftIndent(Number(4));
        }
    }
};

Brv::CPtr<CText> makeText()
{
    // The literal is divided after \x2028 because a hexadecimal escape runs on over hexadecimal
    // digits, and the "a" of "another" is one. The third of the four paragraphs is empty.
    // Identifiers, styles and rectangles all differ, so that one restored in the wrong place can
    // be told apart.
    const auto text = Testing::MakeOldText(L"one line\x2028" L"another/two//three words here/");
    for (int i = 0; i < 4; i++) {
        CParagraph& paragraph = *text->Paragraphs()->Item(i);
        paragraph.SetId(std::to_wstring(i).c_str());
        paragraph.SetParagraphStyleId(i);
        for (int line = 0; line < paragraph.Lines()->Count(); line++) {
            paragraph.Lines()->Item(line)->SetRect({ i, line, 9, 9 });
            paragraph.Lines()->Item(line)->SetSpaceToNextLine(i + line);
        }
    }
    text->Paragraphs()->Item(0)->GetDropCapInfo()->SetCharsCount(1);
    return text;
}

void expectSound(CText& text)
{
    // A failed assertion leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
    // What is stored must also load into a new text.
    ASSERT_NO_THROW(text.Check());
    ASSERT_NO_THROW(Testing::LoadBytes(Testing::StoredBytes(text), *Brv::CPtr<CText>(new CText)));
}

// Sets on some characters what can't be undone, and learns what the new ones have. The others must
// still have what was set last.
void checkBookmarks(CText& text, CEditor& editor, std::map<wchar_t, Brv::CUnicodeString>& bookmarks)
{
    for (int i = 0; i < text.Paragraphs()->Count(); i++) {
        CParagraph& paragraph = *text.Paragraphs()->Item(i);
        for (int pos = 0; pos < paragraph.Length(); pos++) {
            const wchar_t character = paragraph.Text()[pos];
            if (character < 0x4E00) {
                continue;
            }
            // Only a new letter is added, and for it the comparison holds by itself. A letter that
            // undoing removes stays in the map, so it must return with the same bookmark. The
            // reference lets the assignment below update the map.
            Brv::CUnicodeString& bookmark = bookmarks.try_emplace(character, paragraph.GetBookmarkId(pos)).first->second;
            ASSERT_EQ(paragraph.GetBookmarkId(pos), bookmark) << i << ' ' << pos;
            if (editor.Number(8) == 0) {
                bookmark = std::to_wstring(editor.Number(3)).c_str();
                paragraph.SetBookmarkId(pos, 1, bookmark);
            }
        }
    }
}

// Everything about paragraphs that edits inside them leave alone.
std::vector<std::pair<Brv::CUnicodeString, int>> settingsOf(CText& text)
{
    std::vector<std::pair<Brv::CUnicodeString, int>> settings;
    for (int i = 0; i < text.Paragraphs()->Count(); i++) {
        const CParagraph& paragraph = *text.Paragraphs()->Item(i);
        settings.emplace_back(paragraph.GetId(), paragraph.GetParagraphStyleId());
    }
    return settings;
}

void changeSettings(CText& text, CEditor& editor)
{
    for (int i = 0; i < text.Paragraphs()->Count(); i++) {
        text.Paragraphs()->Item(i)->SetId(std::to_wstring(editor.Number(9)).c_str());
        text.Paragraphs()->Item(i)->SetParagraphStyleId(editor.Number(9));
    }
}

} // namespace

TEST(OldTextEditingScript, UndoesAndRedoesEveryState)
{
    for (unsigned seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        const auto text = makeText();
        const Testing::CAttachedUndoStack stack(text);
        CEditor editor(*text, seed);
        editor.Meddles = seed % 2 == 1;
        std::vector<std::string> states = { Testing::StateOf(*text) };
        for (int i = 0; i < 60; i++) {
            const std::size_t oldSteps = stack->UndoSteps().size();
            // The group binds the edits of listeners to the one that set them off, so that one
            // Undo goes back exactly one state.
            stack->BeginGroup();
            editor.Edit();
            stack->EndGroup();
            ASSERT_NO_FATAL_FAILURE(expectSound(*text));
            // An edit may change nothing.
            if (stack->UndoSteps().size() > oldSteps) {
                states.push_back(Testing::StateOf(*text));
            }
            // Holds by itself after a push. Otherwise it shows that an edit that recorded no step
            // changed nothing.
            ASSERT_EQ(Testing::StateOf(*text), states.back());
        }
        // Undoing notifies as well, and edits made then would lead away from the recorded states.
        editor.Meddles = false;
        for (int round = 0; round < 2; round++) {
            // The first state is the text before any edit, so n states take n - 1 steps. The
            // second round undoes what was redone.
            for (std::size_t i = states.size() - 1; i > 0; i--) {
                stack->Undo();
                text->Check();
                ASSERT_EQ(Testing::StateOf(*text), states[i - 1]) << "undone " << i;
            }
            EXPECT_FALSE(stack->CanUndo());
            for (std::size_t i = 1; i < states.size(); i++) {
                stack->Redo();
                text->Check();
                ASSERT_EQ(Testing::StateOf(*text), states[i]) << "redone " << i;
            }
        }
        EXPECT_EQ(stack->Detached(), 0);
    }
}

TEST(OldTextEditingScript, KeepsWhatWasSetSince)
{
    for (unsigned seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        const auto text = makeText();
        const Testing::CAttachedUndoStack stack(text);
        CEditor editor(*text, seed);
        std::map<wchar_t, Brv::CUnicodeString> bookmarks;
        for (int i = 0; i < 200; i++) {
            // Settings change before each step, so undoing must bring letters back without the
            // identifiers and styles of their time.
            changeSettings(*text, editor);
            const auto settings = settingsOf(*text);
            const int action = editor.Number(4);
            if (action == 0 && stack->CanUndo()) {
                stack->Undo();
            } else if (action == 1 && stack->CanRedo()) {
                stack->Redo();
            } else {
                editor.Edit();
            }
            ASSERT_NO_FATAL_FAILURE(expectSound(*text));
            ASSERT_NO_FATAL_FAILURE(checkBookmarks(*text, editor, bookmarks));
            // Only paragraphs that are divided or joined get other settings.
            if (settingsOf(*text).size() == settings.size()) {
                ASSERT_EQ(settingsOf(*text), settings) << i;
            }
        }
    }
}

TEST(OldTextEditingScript, StaysSoundWhateverElseIsEdited)
{
    for (unsigned seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        const auto text = makeText();
        const Testing::CAttachedUndoStack stack(text);
        CEditor editor(*text, seed);
        editor.Meddles = true;
        for (int i = 0; i < 200; i++) {
            const int action = editor.Number(5);
            bool isSteady = true;
            if (action == 0 && stack->CanUndo()) {
                // A listener can edit in the middle of the undoing and remove what the rest of it
                // needs, so a refusal is allowed.
                isSteady = CEditor::Try([&] { stack->Undo(); });
            } else if (action == 1 && stack->CanRedo()) {
                isSteady = CEditor::Try([&] { stack->Redo(); });
            } else if (action == 2) {
                // The stack never hears of this edit, so later undoing meets another text than the
                // one its steps left.
                text->AttachUndoStack(nullptr);
                editor.Edit();
                text->AttachUndoStack(stack);
            } else {
                editor.Edit();
            }
            if (!isSteady) {
                // After a step that broke off halfway, the text need not be what the remaining
                // steps were recorded on.
                stack->Clear();
            }
            ASSERT_NO_FATAL_FAILURE(expectSound(*text));
        }
    }
}
