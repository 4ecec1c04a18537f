/*
 * Checks that a change of a text's orientation, role or column number can be undone and redone. A
 * small double plays the page text: its setters record an event and then change the field, and an
 * undo stack attached to it takes the events. The event puts old values back through the same
 * setters, so undoing leaves events for redoing.
 */
#include "Text/Content/TextChangeParamsUndoEvent.h"

#include "Interfaces/Undoable.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

namespace {

// The part of a page text that the event needs.
class CPageTextDouble : public ITextLayoutParams, public CUndoableImpl {
public:
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return orientation; }
    void SetTextOrientation(const DocumentProcessing::ITextOrientation* newOrientation) override
    {
        // An equal orientation in another object is no change and records nothing. The field is
        // null at first and must be tested before it is asked to compare.
        if (orientation == nullptr || !orientation->IsEqual(newOrientation)) {
            // Wrapped by hand, since both arguments must give the same T.
            change(orientation, Brv::CPtr<const DocumentProcessing::ITextOrientation>(newOrientation));
        }
    }
    void ClearTextOrientation() override
    {
        if (orientation != nullptr) {
            change(orientation, Brv::CPtr<const DocumentProcessing::ITextOrientation>());
        }
    }
    TTextRole GetTextRole() const override { return role; }
    void SetTextRole(TTextRole newRole) override
    {
        if (newRole != role) {
            change(role, newRole);
        }
    }
    int GetColumnNum() const override { return column; }
    void SetColumnNum(int newColumn) override
    {
        if (newColumn != column) {
            change(column, newColumn);
        }
    }

private:
    Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    TTextRole role = TR_DEFAULT;
    int column = 0;

    template<class T>
    void change(T& field, const T& value)
    {
        // The event gets nothing but the text, so it has to be made while the field still has its
        // old value.
        Record<CTextChangeParamsUndoEvent>(this);
        field = value;
    }
};

TEST(TextChangeParamsUndoEvent, LayoutOfAPageTextComesBack)
{
    const Brv::CPtr<CPageTextDouble> text(new CPageTextDouble);
    const Testing::CAttachedUndoStack stack(text);
    text->SetColumnNum(2);
    const auto orientation = Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
    text->SetTextOrientation(orientation);
    text->SetTextRole(static_cast<TTextRole>(3));
    stack->Undo();
    EXPECT_EQ(text->GetTextRole(), TR_DEFAULT);
    EXPECT_EQ(stack->RedoSteps().back().size(), 1u) << "only what differs is changed back";
    stack->Undo();
    EXPECT_EQ(text->GetTextOrientation(), nullptr);
    EXPECT_EQ(text->GetColumnNum(), 2);
    stack->Redo();
    EXPECT_EQ(text->GetTextOrientation(), orientation.Ptr());

    stack->MergeEvents(1);
    stack->BeginGroup();
    text->SetColumnNum(5);
    text->SetColumnNum(6);
    stack->EndGroup();
    // Both changes, 2 to 5 and 5 to 6, became one event, and undoing it leads straight back to 2.
    EXPECT_EQ(stack->UndoSteps().back().size(), 1u);
    stack->Undo();
    EXPECT_EQ(text->GetColumnNum(), 2);
}

TEST(TextChangeParamsUndoEvent, NeedsAText)
{
    EXPECT_INTERNAL_ERROR_IN(CTextChangeParamsUndoEvent{ nullptr }, L"Text/TextUndoEvents");
}

} // namespace
