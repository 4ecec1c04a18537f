// Random edits of a text, of every kind that can be undone: after each the text must be sound, and
// every state must come back when the edits are undone and redone.

#include "OldText/OldTextState.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

#include <random>
#include <vector>

using namespace OldText;

namespace {

class CEditor {
public:
    CEditor(CText& text, unsigned seed) : text(text), random(seed) {}

    void Edit()
    {
        switch (number(12)) {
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
                text.Append(text.GetRange({ 0, 0 }, position()));
                break;
            case 5:
                text.SetBackgroundColor(number(3));
                break;
            default:
                editParagraph();
        }
    }

private:
    CText& text;
    std::mt19937 random;

    int number(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }

    CTextPos position()
    {
        const int index = number(text.Paragraphs()->Count() + 1);
        return { index, index < text.Paragraphs()->Count() ? number(text.Paragraphs()->Item(index)->Length() + 1) : 0 };
    }
    std::pair<CTextPos, CTextPos> range()
    {
        CTextPos from = position();
        CTextPos to = position();
        if (to < from) {
            std::swap(from, to);
        }
        if (to.Paragraph == text.Paragraphs()->Count()) {
            from.Character = 0;
        }
        return { from, to };
    }
    void deleteRange()
    {
        const auto [from, to] = range();
        if (text.Paragraphs()->Count() > 1 && from.Paragraph + 3 >= to.Paragraph) {
            text.Delete(from, to);
        }
    }
    void insertRange()
    {
        const auto [from, to] = range();
        CTextPos pos = position();
        if (pos.Paragraph == text.Paragraphs()->Count()) {
            pos = { 0, 0 };
        }
        text.Insert(pos, text.GetRange(from, to));
    }
    void editParagraph()
    {
        if (text.Paragraphs()->Count() == 0) {
            return;
        }
        CParagraph& paragraph = *text.Paragraphs()->Item(number(text.Paragraphs()->Count()));
        const int length = paragraph.Length();
        const int pos = number(length + 1);
        const int count = number(length + 1 - pos);
        CCharParams params;
        params.SetFontSize(100 * number(3));
        params.SetFont(number(2) == 0 ? L"Arial" : L"Symbol", {});
        params.SetRect({ number(2), 0, 5, 5 });
        params.SetModifiedByUser(0);
        CHyperlink link;
        link.SetTarget(number(2) == 0 ? L"" : L"target");
        switch (number(5)) {
            case 0:
            case 1:
                paragraph.Insert(pos, number(4) == 0 ? SC_LineBreak : L'a' + number(26), &params, &link);
                break;
            case 2:
                paragraph.SetCharParams(pos, count + 1, &params, CP_FontSize | CP_Font | CP_Rect, number(2) == 0);
                break;
            case 3:
                if (pos < length) {
                    paragraph.SetHyperlink(pos, count, &link);
                }
                break;
            default:
                paragraph.Params()->SetLeftIndent(number(4));
        }
    }
};

} // namespace

TEST(OldTextEditingScript, UndoesAndRedoesEveryState)
{
    for (unsigned seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        const auto text = Testing::MakeOldText(L"one line\x2028" L"another/two//three words here/");
        for (int i = 0; i < 4; i++) {
            text->Paragraphs()->Item(i)->SetId(std::to_wstring(i).c_str());
            text->Paragraphs()->Item(i)->SetParagraphStyleId(i);
            text->Paragraphs()->Item(i)->Lines()->Item(0)->SetRect({ i, i, 9, 9 });
        }
        text->Paragraphs()->Item(0)->GetDropCapInfo()->SetCharsCount(1);
        const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
        text->AttachUndoStack(stack);
        CEditor editor(*text, seed);
        std::vector<std::string> states = { Testing::StateOf(*text) };
        for (int i = 0; i < 60; i++) {
            const std::size_t oldSteps = stack->UndoSteps().size();
            editor.Edit();
            text->Check();
            // An edit may change nothing, or belong to the step before.
            if (stack->UndoSteps().size() > oldSteps) {
                states.push_back(Testing::StateOf(*text));
            } else {
                states.back() = Testing::StateOf(*text);
            }
        }
        for (int round = 0; round < 2 && !HasFailure(); round++) {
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
        text->AttachUndoStack(nullptr);
    }
}
