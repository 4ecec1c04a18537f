/*
 * Checks the formatting values of a paragraph: which calls count as changes, how listeners and the
 * undo stack learn of them, and what a copy takes along. The changes are counted by a sink and
 * compared as stored bytes before undo and after redo.
 */
#include "OldText/ParagraphParams.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"
#include "Support/UndoStack.h"

#include <gtest/gtest.h>

using namespace OldText;

namespace {

// Counts both notifications apart, so that a change told only halfway shows up as unequal numbers.
class CSink : public IGenericNotifySink {
public:
    int Before = 0;
    int After = 0;

    void NotifyBeforeChange(Brv::IObject*) override { Before++; }
    void NotifyAfterChange(Brv::IObject*) override { After++; }
};

} // namespace

TEST(OldTextParagraphParams, TellAndUndoRealChanges)
{
    const Brv::CPtr<CParagraphParams> params(new CParagraphParams);
    EXPECT_EQ(params->GetWidth(), 0x7FFFFFFF);
    const Brv::CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
    params->AttachUndoStack(stack);
    CSink sink;
    params->GenericAdvise(&sink, 0);

    // None of these three calls alters a value: the indent is 0 already, no attribute is set that
    // could be cleared, and there are no tabs.
    params->SetLeftIndent(0);
    params->ChangeAttributes(0xFF, 0);
    params->SetParagraphTabInfo({});
    EXPECT_EQ(sink.Before, 0);
    // The first argument clears bits and the second sets them, giving 3; the new alignment then
    // takes bit 0x1 away and leaves 2.
    params->ChangeAttributes(0, 3);
    params->SetAlignment(static_cast<TParagraphAlignment>(1));
    EXPECT_EQ(params->GetAllAttributes(), 2u) << "another alignment clears the first attribute";
    params->SetWidth(0);
    EXPECT_INTERNAL_ERROR_IN(params->SetWidth(-1), L"OldText/OldTextParagraphParams");
    Brv::CArray<CParagraphTabInfo> tabs;
    tabs.Add({ 1, {}, L'.' });
    params->SetParagraphTabInfo(tabs);
    // Attributes, alignment, width and tabs make four changes; the refused width of -1 is not
    // told.
    EXPECT_EQ(sink.Before, 4);
    EXPECT_EQ(sink.After, 4);

    const Testing::CBytes changed = Testing::StoredBytes(*params);
    EXPECT_EQ(stack->EventCount(), 1) << "a run of changes is undone in one step";
    stack->Undo();
    EXPECT_EQ(params->GetWidth(), 0x7FFFFFFF);
    EXPECT_EQ(params->GetAllAttributes(), 0u);
    stack->Redo();
    EXPECT_EQ(Testing::StoredBytes(*params), changed);
    // params was declared first and so outlives the stack and the sink: both must be detached
    // before they go.
    params->AttachUndoStack(nullptr);
    params->GenericUnadvise(&sink);
}

TEST(OldTextParagraphParams, CopyPropertiesToo)
{
    const Brv::CPtr<CParagraphParams> source(new CParagraphParams);
    source->SetProperty(L"number", Testing::NewInt(5));
    source->SetLineSpacing(7);
    const Brv::CPtr<CParagraphParams> copy(new CParagraphParams);
    copy->CopyFrom(source);
    EXPECT_EQ(copy->GetLineSpacing(), 7);
    EXPECT_EQ(Testing::ReadInt(*copy, L"number"), 5);
    EXPECT_INTERNAL_ERROR_IN(copy->CopyFrom(nullptr), L"OldText/OldTextParagraphParams");
}
