// Long scripts of random edits of a plain text.
#include "Support/EditingScript.h"
#include "Support/FailingMemory.h"

namespace {

struct CPlainScript : Testing::CEditingScript {
    // Making the storage as a default argument gives the script and its text the same one.
    explicit CPlainScript(unsigned seed, CGlobalStyleStorage* storage = new CGlobalStyleStorage) :
        CEditingScript(seed, storage, new CAbstractText(storage))
    {
    }
};

} // namespace

TEST(TextEditingScript, EveryEditIsSoundUndoneAndRedone)
{
    // Without merging, and with the events merging that may.
    for (const bool merges : { false, true }) {
        CPlainScript script(merges ? 1 : 2);
        Testing::ExpectUndoable(*script.Text, merges, 2500, [&] { script.Edit(); }, [&] { return Testing::StateOf(*script.Text); });
    }
}

TEST(TextEditingScript, FailedEditLeavesASoundTextThatCanBeUndone)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CPlainScript script(3);
        const std::string state = Testing::StateOf(*script.Text);
        const Testing::CAttachedUndoStack stack(script.Text);
        for (int i = 0; i < 60; i++) {
            // An attempt may break off halfway, so the text is checked after each one, not just at
            // the end.
            attempt([&] { script.Edit(); });
            script.Text->Check();
        }
        // Edits that failed must have left the stack fit to lead back to the first state, past the
        // edits that succeeded before and after them.
        stack->UndoAll();
        EXPECT_TRUE(Testing::StateOf(*script.Text) == state);
    });
}
