// Random edits of a document whose paragraphs cross blocks and pages, through its own text and those of its
// pages, while blocks are deleted and pages come and go. Undo and redo must bring each state back, and what isn't
// formatted anew must look as before.
#include "Support/Documents.h"
#include "Support/PageTexts.h"
#include "Support/UndoneEdits.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

using Brv::CPtr;

namespace {

// Runs a random script of edits, determined by its seed alone, on a document of four pages. The
// constructor loads the pages, spreads different indents over their blocks and attaches the undo
// stack last, so that undo can't go behind the starting state. Step picks one action at random,
// Check walks the document's text, and State writes down the paragraphs straight from the pages'
// text storages. The test hands these three and the stack to a helper. A change to what is drawn,
// or in which order, changes the script of each seed.
class CScript {
public:
    // Declared first and so destroyed last: the document and the storages below go before it.
    const CPtr<Testing::CUndoStack> Stack{ new Testing::CUndoStack };

    explicit CScript(unsigned seed) :
        random(seed),
        document({ L"ab~/~cd|e~", L"~fg~/~h|i/#/jk~", L"~l|mn~", L"~op~/~q" })
    {
        document.Supplier().KeepsPages = true;
        for (int i = 0; i < 3; i++) {
            styles.push_back(document->GlobalStyleStorageRW()->CreateParagraphStyle());
        }
        // Loading comes first, as the text and the element ids are taken from the page. Indents
        // start at 10 on the first page, at 20 on the second and so on, so blocks of different
        // pages don't share one while a page has at most ten elements.
        for (int i = 0; i < document->Pages()->Count(); i++) {
            IPage* const page = document->Pages()->Page(i);
            document->LoadPage(page);
            setIndents(page, 10 * (i + 1));
            auto* const storage = dynamic_cast<CTextStorage*>(page->GetTextStorageRW());
            Brv::CArray<CPageElementId> ids;
            mainTextOf(page)->GetAllPageElementIds(ids);
            for (const CPageElementId& id : ids) {
                elements.emplace_back(storage, id);
            }
            storages.emplace_back(storage);
        }
        for (auto object = document.MainText()->First(); object != nullptr; object = document.MainText()->Next(object)) {
            if (auto* const paragraph = dynamic_cast<ITextParagraph*>(object->GetElement())) {
                paragraph->SetParagraphStyle(styles[0]);
            }
        }
        for (const CPtr<CTextStorage>& storage : storages) {
            storage->AttachUndoStack(Stack);
        }
    }
    ~CScript()
    {
        // The storages let go of the stack before it is emptied. Both happen while the document
        // still exists, since members are destroyed after this body.
        for (const CPtr<CTextStorage>& storage : storages) {
            storage->AttachUndoStack(nullptr);
        }
        Stack->Clear();
    }

    // Each condition draws anew, so the chances multiply: a page is turned in 1 of 4 steps, hold()
    // runs in 3/4 * 1/12, or 1 of 16, and an edit is tried in 3/4 * (11/12)^4, about 53 of 100. If
    // anyParagraph() returns null, the step changes nothing.
    void Step()
    {
        if (below(4) == 0) {
            turnPage(document->Pages()->Page(below(document->Pages()->Count())));
        } else if (below(12) == 0) {
            hold();
        } else if (below(12) == 0) {
            document->UnloadAllPages();
        } else if (below(12) == 0) {
            deleteBlock();
        } else if (below(12) == 0) {
            cutBlock();
        } else if (COverflowedTextParagraph* const paragraph = anyParagraph()) {
            edit(*paragraph);
        }
    }

    void Check()
    {
        document->Check();
        EXPECT_EQ(document.Walk(), document.WalkBack());
        // A held object can have lost its element by now and is then passed over. From the others
        // the walk must still be able to go on; where it leads isn't compared.
        for (const auto& [object, element] : held) {
            if (object->GetElement() != nullptr) {
                document.MainText()->Next(object);
            }
        }
    }

    std::string State() const
    {
        std::string state;
        for (const auto& [storage, id] : elements) {
            // The id of a deleted block gives null and leaves just the mark below. The blocks
            // after it keep their places in the string, and a text that undo doesn't bring back
            // shows as a difference.
            const auto* const text = dynamic_cast<const CText*>(storage->GetPageElement(id));
            for (int i = 0; text != nullptr && i < text->Count(); i++) {
                state += Testing::StateOf(static_cast<const CTextParagraph&>(*text->Paragraph(i))) + "\n\n";
            }
            state += "|\n";
        }
        return state;
    }

private:
    std::mt19937 random;
    Testing::CDocument document;
    // Keeps the storages alive for the bare pointers in elements.
    std::vector<CPtr<CTextStorage>> storages;
    // In the order in which they are read.
    std::vector<std::pair<CTextStorage*, CPageElementId>> elements;
    std::vector<const IParagraphStyle*> styles;
    std::vector<std::pair<CPtr<IDocumentStreamObject>, CPtr<IDocumentElement>>> held;
    const CCharParams params;

    // From 0 to count - 1. The count must be positive, as a remainder by zero is undefined. The
    // plain remainder gives the same script with each standard library, which the standard
    // distributions don't promise.
    int below(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }

    static IPageStream* mainTextOf(IPage* page) { return page->GetStructureRW()->Item(0)->GetMainText()->PageStream(); }

    void turnPage(IPage* page)
    {
        if (page->IsLoaded()) {
            // Not while a client holds something on it.
            document->UnloadPage(page);
        } else {
            // Unloading may be refused, so its result is ignored above; loading has to succeed.
            EXPECT_TRUE(document->LoadPage(page));
        }
    }

    // Each block has another one, as recognition finds them. A paragraph shows that of its beginning.
    static void setIndents(IPage* page, int indent)
    {
        Brv::CArray<CPageElementId> ids;
        mainTextOf(page)->GetAllPageElementIds(ids);
        for (const CPageElementId& id : ids) {
            auto* const text = dynamic_cast<CText*>(page->GetTextStorageRW()->GetPageElement(id));
            for (int i = 0; text != nullptr && i < text->Count(); i++) {
                const CAbstractText::CWholeEdit edit(*text);
                text->Item(i)->ParagraphParams()->SetLeftIndent(indent);
            }
            indent++;
        }
    }

    // What the document shows for each part of a paragraph, or for those alone that begin one.
    std::map<CPtr<CTextParagraph>, int> shownIndents(bool ofAll) const
    {
        // The map holds its pieces. While the map from before a change exists, a new piece can't
        // get the address of an old one and be taken for it.
        std::map<CPtr<CTextParagraph>, int> indents;
        for (auto object = document.MainText()->First(); object != nullptr; object = document.MainText()->Next(object)) {
            auto* const paragraph = dynamic_cast<COverflowedTextParagraph*>(object->GetElement());
            // The pieces of a paragraph all get the same number, that of the whole paragraph, even
            // where their own blocks have another indent.
            for (int i = 0; paragraph != nullptr && i < (ofAll ? paragraph->PieceCount() : 1); i++) {
                indents[CPtr(paragraph->Piece(i))] = static_cast<ITextParagraph*>(paragraph)->ParagraphParams()->GetLeftIndent();
            }
        }
        return indents;
    }

    // Compares the pieces that begin a paragraph after the change with what they showed before it,
    // wherever they stood then. Say a paragraph begins in a block with indent 10 and goes on in
    // one with 11: both pieces show 10. When the first block is deleted, the second piece begins
    // the paragraph and must still show 10, not its block's 11.
    template<class TChange>
    void expectSameLook(TChange change) const
    {
        const auto before = shownIndents(true);
        change();
        for (const auto& [piece, indent] : shownIndents(false)) {
            const auto old = before.find(piece);
            // Pieces that are new or empty have no earlier look to keep. The message reads old
            // only on failure, and then it is a found entry.
            EXPECT_TRUE(old == before.end() || piece->End() == 0 || old->second == indent) << old->second << ' ' << indent;
        }
    }

    // All that is there, or nothing. Who holds an object can hold its element, too.
    void hold()
    {
        const bool isHeld = !held.empty();
        held.clear();
        if (isHeld) {
            return;
        }
        for (auto object = document.MainText()->First(); object != nullptr; object = document.MainText()->Next(object)) {
            held.emplace_back(object, object->GetElement());
        }
    }

    void deleteBlock()
    {
        const auto& [storage, id] = elements[below(static_cast<int>(elements.size()))];
        if (const IPageElement* const element = storage->GetPageElement(id)) {
            // Goes to the storage directly, past the document's paragraphs. One time in three all
            // its blocks go at once. The cast to void gives both branches of the conditional the
            // same type.
            expectSameLook([&] { below(3) == 0 ? storage->DeleteAll() : void(storage->DeleteBlock(element->GetBlockId())); });
        }
    }

    // In two texts and together again: streams don't have the second one.
    void cutBlock()
    {
        const auto& [storage, id] = elements[below(static_cast<int>(elements.size()))];
        const auto* const text = dynamic_cast<const CText*>(storage->GetPageElement(id));
        if (text != nullptr) {
            ITextsOfTextBlock* const texts = storage->GetTextsOfTextBlock(text->GetBlockId());
            // The cut lies before one of the paragraphs, from the first to the last. The merge
            // follows in the same step, so no other action of the script meets the block in two
            // texts.
            texts->SplitText(0, below(text->Count()));
            texts->MergeTexts(0);
        }
    }

    // Of the document, or as the structure of a page shows it.
    COverflowedTextParagraph* anyParagraph()
    {
        std::vector<COverflowedTextParagraph*> paragraphs;
        if (below(3) > 0) {
            for (auto object = document.MainText()->First(); object != nullptr; object = document.MainText()->Next(object)) {
                // An object that is no text paragraph adds a null. If that one is picked, the step
                // does nothing, as with a page that isn't loaded.
                paragraphs.push_back(dynamic_cast<COverflowedTextParagraph*>(object->GetElement()));
            }
        } else if (IPage* const page = document->Pages()->Page(below(document->Pages()->Count())); page->IsLoaded()) {
            IPageStream* const stream = mainTextOf(page);
            for (int i = 0; i < stream->Count(); i++) {
                auto* const text = dynamic_cast<COverflowedText*>(stream->Item(i));
                for (int k = 0; text != nullptr && k < text->Count(); k++) {
                    paragraphs.push_back(text->Item(k));
                }
            }
        }
        return paragraphs.empty() ? nullptr : paragraphs[below(static_cast<int>(paragraphs.size()))];
    }

    void edit(COverflowedTextParagraph& paragraph)
    {
        ITextParagraph& edited = paragraph;
        // The end of the paragraph counts as a position, too: a length of 3 gives 0 to 3.
        const int position = below(edited.Length() + 1);
        switch (below(10)) {
            case 0:
            case 1:
                edited.Insert(position, static_cast<wchar_t>(L'A' + below(26)), &params);
                break;
            case 2:
                // The count stops at the end of the paragraph: with End() 5 and position 2 it is 0
                // to 3. This change, the break and the merge can alter where paragraphs begin but
                // set no indent, so the look is compared around them.
                expectSameLook([&] { edited.Delete(position, below(paragraph.End() - position + 1)); });
                break;
            case 3:
                expectSameLook([&] { edited.InsertParagraphBreak(position, &params); });
                break;
            case 4:
                expectSameLook([&] { edited.MergeParagraphWithNext(); });
                break;
            case 5:
                edited.InsertText(position, Testing::MakeText(below(2) == 0 ? L"x\ny" : L"z\n"));
                break;
            case 6:
                edited.SetParagraphStyle(styles[below(3)]);
                break;
            case 7:
                // From 0 to 2, below each indent given at the start, so it can't be mistaken for
                // one of those. As the indent is changed on purpose, the look isn't compared here.
                edited.ParagraphParams()->SetLeftIndent(below(3));
                break;
            case 8:
                edited.TabPositions()->Add({ 0, 0, below(100) });
                break;
            default:
                edited.SetDropCapLength(below(2));
        }
    }
};

} // namespace

TEST(PageBreakScript, EveryStateComesBack)
{
    // Stops after the first seed that fails. The trace names it, and running that seed alone
    // repeats the same script.
    for (unsigned seed = 1; seed <= 200 && !HasFailure(); seed++) {
        SCOPED_TRACE(seed);
        CScript script(seed);
        Testing::ExpectEveryStateBack(*script.Stack, 40, [&] { script.Step(); }, [&] { return script.State(); },
            [&] { script.Check(); });
    }
}
