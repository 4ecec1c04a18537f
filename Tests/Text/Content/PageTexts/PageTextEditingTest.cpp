// Long scripts of random edits of a page text: what stands beside its characters follows them.
#include "Support/EditingScript.h"
#include "Support/FailingMemory.h"
#include "Support/PageTexts.h"
#include "Text/Content/TextStorage.h"

#include <algorithm>

using Brv::CPtr;

namespace {

// State() writes the index of a name in this list, not the name.
constexpr const wchar_t* names[] = { L"first", L"second", L"third", L"fourth" };

// Adds to the edits of the base class those that need a page: recognized positions, pictures,
// overflowing paragraphs and redaction. State() likewise adds the bookmarks. Edit() picks one
// paragraph and hands it to the private edits in a field.
class CPageScript : public Testing::CEditingScript {
public:
    explicit CPageScript(unsigned seed) : 
        CPageScript(seed, CPtr(new CTextStorage), CPtr(new CGlobalStyleStorage))
    {
    }

    void Edit()
    {
        // Edits from the base class go on between those of this class, so both kinds meet in one
        // text.
        if (!isChance(3)) {
            CEditingScript::Edit();
            return;
        }
        using TEdit = void (CPageScript::*)();
        static constexpr TEdit edits[] = { &CPageScript::recognize, &CPageScript::recognize, &CPageScript::insertPicture,
            &CPageScript::merge, &CPageScript::splitByLine, &CPageScript::setOverflowing, &CPageScript::redactOnPage,
            &CPageScript::deleteFromStart };
        edited = PageText().Item(below(PageText().Count()));
        (this->*edits[below(std::size(edits))])();
    }
    // The cast holds because the private constructor gives the base class a CText.
    CText& PageText() const { return static_cast<CText&>(*Text); }
    // Positions, identifiers, inline elements and bookmarks, beside what any text has.
    std::string State() const
    {
        std::ostringstream state;
        for (int i = 0; i < PageText().Count(); i++) {
            CTextParagraph& paragraph = *PageText().Item(i);
            state << Testing::StateOf(paragraph);
            for (int name = 0; name < static_cast<int>(std::size(names)); name++) {
                int position = 0;
                int length = 0;
                if (paragraph.FindBookmarkPos(names[name], position, length)) {
                    state << '\n' << name << ' ' << position << ' ' << length;
                }
            }
            state << '\n';
        }
        return state.str();
    }

private:
    // Declared before the picture, which is made from it. Holding the storage here also keeps it
    // for as long as the script uses the text.
    const CPtr<CTextStorage> page;
    const IPageElement* const picture;
    CRecognizedTextId recognizedTextId;
    CTextParagraph* edited = nullptr;

    // The base class is built before the fields, so the text it needs can't come from page yet.
    // The storage therefore comes in as a parameter, and initialized() prepares it before the text
    // is made.
    CPageScript(unsigned seed, const CPtr<CTextStorage>& storage, const CPtr<CGlobalStyleStorage>& styles) :
        CEditingScript(seed, styles, new CText(initialized(storage, styles), nullptr)),
        page(storage),
        picture(page->CreatePicture(DocumentProcessing::CBlockId()))
    {
        recognizedTextId.CreateAsGuid();
        for (int i = 0; i < static_cast<int>(std::size(names)); i++) {
            // Goes round the paragraphs, with positions 0, 2, 4 and 6 and lengths 0 to 3, so the
            // first bookmark is an empty one.
            PageText().Item(i % PageText().Count())->SetBookmark(names[i], 2 * i, i);
        }
    }
    static CTextStorage* initialized(CTextStorage* storage, const IGlobalStyleStorage* styles)
    {
        storage->Init(1, styles);
        return storage;
    }

    void recognize()
    {
        // An empty paragraph has no character to mark, and below() can't take 0.
        if (edited->End() > 0) {
            // Characters get either the one shared identifier or a null one, so that neighbours
            // may agree or differ.
            const CRecognizedTextId id = isChance(2) ? recognizedTextId : CRecognizedTextId();
            edited->SetRecognizedTextPosAndTextId(below(edited->End()), below(100), id);
        }
    }
    void insertPicture()
    {
        const auto type = static_cast<TTextInlineElementType>(below(3));
        edited->InsertInlineElement(below(edited->Length() + 1), type, someParams())
            ->SetPicturePageElementId(picture->GetPageElementId());
    }
    void merge() { edited->MergeParagraphWithNext(); }
    void splitByLine()
    {
        const int lineCount = edited->Lines()->Count();
        // Cuts off the last line, but only if there is a line before it and it has something
        // before the end of the paragraph.
        if (lineCount > 1 && edited->Lines()->Item(lineCount - 1)->GetFirstCharIndex() < edited->End()) {
            edited->SplitParagraphByLine(lineCount - 1);
        }
    }
    void setOverflowing()
    {
        edited->SetOverflowedHead(isChance(2));
        edited->SetOverflowedTail(isChance(2));
    }
    void redactOnPage()
    {
        const int position = below(edited->End() + 1);
        // Covers at most three characters and none past the end: with End() at 10 and position 8,
        // the length is 0 to 2.
        edited->MakeRedaction(position, below(std::min(edited->End() - position, 3) + 1));
    }
    // Deletes up to the start of paragraph 0, 1 or 2; with 0 the range is empty.
    void deleteFromStart() { PageText().Delete({ 0, 0 }, { below(3), 0 }); }
};

} // namespace

TEST(PageTextEditing, EveryEditIsSoundUndoneAndRedone)
{
    // Runs once with merging of edits and once without, each with its own seed.
    for (const bool merges : { false, true }) {
        CPageScript script(merges ? 1 : 2);
        Testing::ExpectUndoable(*script.Text, merges, 2500, [&] { script.Edit(); }, [&] { return script.State(); });
    }
}

TEST(PageTextEditing, FailedEditLeavesASoundTextThatItsListenersKnow)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CPageScript script(4);
        const std::string state = script.State();
        const Testing::CAttachedUndoStack stack(script.Text);
        // Follows the text from before the first edit, so that a failed edit that doesn't tell its
        // listeners what it changed is noticed.
        const Testing::CShownParagraphs paragraphs(*script.Text);
        for (int i = 0; i < 60; i++) {
            attempt([&] { script.Edit(); });
            script.Text->Check();
            ASSERT_TRUE(paragraphs.AreReal());
        }
        // Steps that failed must not keep the others from leading back to the first state.
        stack->UndoAll();
        EXPECT_TRUE(script.State() == state);
    });
}
