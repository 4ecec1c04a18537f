// Long scripts of random edits of a whole page: blocks come and go, texts are cut, joined, typed into
// and blackened, tables change, and captions refer to the texts.
#include "Text/Content/TextStorage.h"

#include "Support/Bytes.h"
#include "Support/FailingMemory.h"
#include "Support/PageData.h"
#include "Support/PageTexts.h"
#include "Support/UndoneEdits.h"
#include "Text/Content/Pictures/TextPicture.h"
#include "Text/Content/Tables/TextTable.h"
#include "Text/Formatting/GlobalStyleStorage.h"

#include <gtest/gtest.h>

#include <random>

using Brv::CPtr;

namespace {

// State() asks for these names only, so a bookmark with a name not listed here would go unchecked.
constexpr const wchar_t* bookmarkNames[] = { L"first", L"second" };

// A page and a seeded source of chance, so that the same seed makes the same choices again. Edit()
// lets choose() pick a text, paragraph, table and cell, then calls one of the private edits, which
// work on that choice. The list of blocks ties the rest together: newBlock() adds to it, and
// State(), someBlock() and mergeTexts() walk it.
class CPageScript {
public:
    const CPtr<CGlobalStyleStorage> Document{ new CGlobalStyleStorage };
    const CPtr<Testing::CPageData> PageData{ new Testing::CPageData };
    const CPtr<CTextStorage> Page{ new CTextStorage };

    explicit CPageScript(unsigned seed);

    // One edit of something chosen by chance. Some are refused: they must leave all as it was.
    void Edit();
    // All that the page holds, block by block.
    std::string State() const;

private:
    using CBlockId = DocumentProcessing::CBlockId;

    std::mt19937 random;
    CCharParams params;
    // All that were ever made, in their order: the storage has none.
    std::vector<CBlockId> blocks;
    // What is edited.
    CText* text = nullptr;
    // These plain pointers hold for one edit only. An edit or an undo may remove what they point
    // to, so choose() sets them anew each time.
    CTextParagraph* paragraph = nullptr;
    CTextTable* table = nullptr;
    CTextTableCell* cell = nullptr;

    // Gives 0 to limit - 1, and the limit must be above 0. Callers add 1 where the end counts too:
    // below(Length() + 1) can also give the place behind the last character.
    int below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    CBlockId newBlock();
    // A block that has an element of this kind; a new one when there is none.
    CBlockId someBlock(TPageElementType type);
    void choose();

    void createText();
    void createPicture();
    void createBarcode() { Page->CreateBarcode(newBlock()); }
    void createTable();
    // Picks a block of its own, which need not be the one choose() took the text from.
    void deleteText() { Page->DeleteBlock(someBlock(PET_TEXT)); }
    void deletePicture() { Page->DeleteBlock(someBlock(PET_PICTURE)); }
    void deleteTable() { Page->DeleteBlock(table->GetBlockId()); }
    void deleteAll();

    void type();
    void deleteRange();
    void breakParagraph() { paragraph->InsertParagraphBreak(below(paragraph->Length() + 1), &params); }
    void mergeParagraphs() { paragraph->MergeParagraphWithNext(); }
    void redact();
    void insertPicture();
    void splitText();
    void mergeTexts();

    void insertLine();
    void deleteLine();
    void setSeparator();
    void mergeCells();
    void splitCell();
    void setElement();
};

CPageScript::CPageScript(unsigned seed) :
    random(seed)
{
    Page->Init(1, Document);
    Page->Init(PageData);
    for (int i = 0; i < 3; i++) {
        // The text comes first, so that createPicture() finds one for its caption.
        createText();
        createPicture();
    }
    createTable();
}

void CPageScript::Edit()
{
    using TEdit = void (CPageScript::*)();
    // The more frequent ones stand there more than once.
    static constexpr TEdit edits[] = { &CPageScript::createText, &CPageScript::createPicture, &CPageScript::createBarcode,
        &CPageScript::createTable, &CPageScript::deleteText, &CPageScript::deletePicture, &CPageScript::deleteTable,
        &CPageScript::deleteAll, &CPageScript::type, &CPageScript::type, &CPageScript::type, &CPageScript::deleteRange,
        &CPageScript::deleteRange, &CPageScript::breakParagraph, &CPageScript::mergeParagraphs, &CPageScript::redact,
        &CPageScript::insertPicture, &CPageScript::splitText, &CPageScript::splitText, &CPageScript::mergeTexts,
        &CPageScript::mergeTexts, &CPageScript::insertLine, &CPageScript::deleteLine, &CPageScript::setSeparator,
        &CPageScript::mergeCells, &CPageScript::mergeCells, &CPageScript::splitCell, &CPageScript::splitCell,
        &CPageScript::setElement };
    // Stands outside the try, since a refusal while choosing is not one of those expected. What it
    // has to create belongs to this edit and is undone with it.
    choose();
    try {
        (this->*edits[below(std::size(edits))])();
    } catch (Brv::CInternalException* refusal) {
        // Only refusals end here; any other exception goes on to the caller.
        refusal->Delete();
    }
}

std::string CPageScript::State() const
{
    std::ostringstream state;
    const auto add = [&state](const auto& object) {
        const Testing::CBytes bytes = Testing::StoredBytes(object);
        // Written with its length, as the bytes may contain zeros.
        state.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    };
    // Blocks whose creation was undone stay in the list, but the page has nothing for them and
    // they add nothing. That is why the state after an undo can equal the one taken before the
    // block was made.
    for (const CBlockId& block : blocks) {
        ITextsOfTextBlock* const texts = Page->GetTextsOfTextBlock(block);
        // A block without texts has another element, such as a picture or a table, or nothing at
        // all.
        if (texts == nullptr) {
            if (const IPageElement* const element = Page->GetPageElementByBlock(block)) {
                add(*element);
            }
            continue;
        }
        add(*texts);
        add(*texts->GetRecognizedText());
        for (int i = 0; i < texts->Count(); i++) {
            CText& shown = dynamic_cast<CText&>(*texts->Item(i));
            add(*shown.GetRegion());
            state << shown.GetTextRole();
            for (int k = 0; k < shown.Count(); k++) {
                state << Testing::StateOf(*shown.Item(k)) << '\n';
            }
            for (const wchar_t* const name : bookmarkNames) {
                int position = 0;
                int length = 0;
                const int holder = shown.FindParagraphWithBookmark(name);
                // Bookmarks are looked up by name, as a client would do it, and written as
                // paragraph, position and length. A holder of -1 means that the text has no such
                // bookmark.
                if (holder != -1 && shown.Item(holder)->FindBookmarkPos(name, position, length)) {
                    state << holder << ' ' << position << ' ' << length << '\n';
                }
            }
        }
    }
    return state.str();
}

CPageScript::CBlockId CPageScript::newBlock()
{
    // Recorded before anything is created in it, and kept even if the edit fails. The identifier
    // is returned as a copy: splitCell() asks for two in one call, and a reference to the first
    // could be left hanging when the list grows.
    blocks.emplace_back().CreateAsGuid();
    return blocks.back();
}

CPageScript::CBlockId CPageScript::someBlock(TPageElementType type)
{
    std::vector<CBlockId> found;
    for (const CBlockId& block : blocks) {
        const IPageElement* const element = Page->GetPageElementByBlock(block);
        const bool isText = Page->GetTextsOfTextBlock(block) != nullptr;
        // Text blocks are known by their texts, since one block may hold several; other blocks are
        // known by the kind of their element.
        if (type == PET_TEXT ? isText : element != nullptr && element->GetPageElementType() == type) {
            found.push_back(block);
        }
    }
    // With nothing found the identifier is null, which choose() tests for; below() is not called
    // then, as its limit would be 0.
    return found.empty() ? CBlockId() : found[below(static_cast<int>(found.size()))];
}

// A text with a paragraph, and a table with a cell.
void CPageScript::choose()
{
    // Earlier edits may have deleted the last text or table. Creating them here keeps the limits
    // given to below() from being 0 for want of a block.
    if (someBlock(PET_TEXT).IsNull()) {
        createText();
    }
    if (someBlock(PET_TABLE).IsNull()) {
        createTable();
    }
    // Picked after the table is there, so the texts in its cells can be chosen like any others.
    ITextsOfTextBlock* const texts = Page->GetTextsOfTextBlock(someBlock(PET_TEXT));
    text = &dynamic_cast<CText&>(*texts->Item(below(texts->Count())));
    if (text->Count() == 0) {
        text->InsertEmptyParagraph(0);
    }
    paragraph = text->Item(below(text->Count()));
    table = &dynamic_cast<CTextTable&>(*Page->GetPageElementByBlock(someBlock(PET_TABLE)));
    cell = table->Cell(below(table->CellCount()));
}

// With bookmarks, and a paragraph that goes on in the next block.
void CPageScript::createText()
{
    CText& created = Testing::Recognize(*Page, newBlock(), L"one line\ntwo\nand three\n");
    // The first bookmark covers the "w" of "two", the second one "three" at position 4 of "and
    // three".
    created.Item(1)->SetBookmark(bookmarkNames[0], 1, 1);
    created.Item(2)->SetBookmark(bookmarkNames[1], 4, 5);
    created.Item(2)->SetOverflowedTail(true);
}

// With a caption.
void CPageScript::createPicture()
{
    auto& picture = dynamic_cast<ITextPicture&>(*Page->CreatePicture(newBlock()));
    // The caption refers to a text in some other block, which later edits may cut or delete.
    // Without a text the picture gets no captions.
    if (ITextsOfTextBlock* const texts = Page->GetTextsOfTextBlock(someBlock(PET_TEXT))) {
        picture.GetOrCreateCaptions()->Create(CP_UNKNOWN, texts->Item(0));
    }
}

void CPageScript::createTable()
{
    auto& created = dynamic_cast<CTextTable&>(*Page->CreateTable(newBlock()));
    Brv::CArray<int> sizes;
    // Three sizes of 10, used for both directions, make the grid of nine cells filled below.
    sizes.Add(10, 3);
    created.InitializeGrid(sizes, sizes);
    for (int i = 0; i < 9; i++) {
        CText& content = Testing::Recognize(*Page, newBlock(), L"cell\n");
        // A cell is given by the grid lines around it: left, top, right and bottom. For i = 5 that
        // is 2, 1, 3, 2, the third column of the second row.
        created.CreateCell({ i % 3, i / 3, i % 3 + 1, i / 3 + 1 })->SetElement(&content);
    }
    // The table's caption refers to a text that also stands in one of its own cells.
    created.GetOrCreateCaptions()->Create(CP_UNKNOWN, created.Cell(0)->GetElement());
}

void CPageScript::deleteAll()
{
    // Edit() has 29 entries and picks this one once; with one chance in ten here, about 3 of 800
    // edits empty the page. More of them would leave little for the other edits to work on.
    if (below(10) == 0) {
        Page->DeleteAll();
    }
}

void CPageScript::type()
{
    // Counts down to 0 inclusive, so one to four letters are typed, each at a place of its own.
    for (int i = below(4); i >= 0; i--) {
        paragraph->Insert(below(paragraph->Length() + 1), L'a' + below(26), &params);
    }
}

void CPageScript::deleteRange()
{
    // The start may be the end itself, and the count stays within what is left: with End() at 5
    // and a start of 3 it is 0 to 2. An empty paragraph gives 0 and 0.
    const int from = below(paragraph->End() + 1);
    paragraph->Delete(from, below(paragraph->End() - from + 1));
}

void CPageScript::redact()
{
    const int from = below(paragraph->Length() + 1);
    paragraph->MakeRedaction(from, below(paragraph->Length() - from + 1));
}

void CPageScript::insertPicture()
{
    // With no picture on the page nothing is inserted.
    if (const IPageElement* const picture = Page->GetPageElementByBlock(someBlock(PET_PICTURE))) {
        paragraph->InsertInlineElement(below(paragraph->Length() + 1), TIE_PICTURE, &params)
            ->SetPicturePageElementId(picture->GetPageElementId());
    }
}

void CPageScript::splitText()
{
    ITextsOfTextBlock* const texts = Page->GetTextsOfTextBlock(text->GetBlockId());
    int index = 0;
    // SplitText() wants the index of the text within its block. The loop needs no bound, because
    // the block was found through this very text.
    while (texts->Item(index) != text) {
        index++;
    }
    // choose() has made sure of a paragraph, so the limit is at least 1.
    texts->SplitText(index, below(text->Count()));
}

// Of the last block that was cut.
void CPageScript::mergeTexts()
{
    ITextsOfTextBlock* cut = nullptr;
    for (const CBlockId& block : blocks) {
        ITextsOfTextBlock* const texts = Page->GetTextsOfTextBlock(block);
        // Keeps the latest match, as blocks stand in the order they were made.
        cut = texts != nullptr && texts->Count() > 1 ? texts : cut;
    }
    if (cut != nullptr) {
        // The index is that of the first of two neighbours, so with three texts it is 0 or 1.
        cut->MergeTexts(below(cut->Count() - 1));
    }
}

void CPageScript::insertLine()
{
    const bool isVertical = below(2) == 0;
    const int index = isVertical ? cell->GetPosition().left : cell->GetPosition().top;
    // The new line goes 1 to 3 behind the one where the cell begins. In a fresh column from 10 to
    // 20 that is 11 to 13; after several inserts it may reach the next line or pass it.
    table->InsertLine(isVertical, index, table->GetLinePosition(isVertical, index) + 1 + below(3));
}

void CPageScript::deleteLine()
{
    table->DeleteLine(below(2) == 0, 1 + below(3));
}

void CPageScript::setSeparator()
{
    table->SetHSeparator(cell->GetPosition().left, cell->GetPosition().top, { below(2), below(5) });
}

void CPageScript::mergeCells()
{
    const Brv::CRect& other = table->Cell(below(table->CellCount()))->GetPosition();
    // The rectangle spans both cells and whatever lies between them. The other cell may be the
    // same one, and a merged cell nearby may be cut by the rectangle.
    table->MergeCells(Brv::CRect::UnionRect(cell->GetPosition(), other), newBlock());
}

void CPageScript::splitCell()
{
    const Brv::CRect& position = cell->GetPosition();
    const int index = table->FindCellIndex({ position.left, position.top });
    // A cell wider than one column is cut at its first inner line: one from 0 to 2 is cut at 1.
    // Others are cut across, and if such a cell has only one row, the cut asked for is its own
    // bottom edge.
    if (position.Width() > 1) {
        table->SplitCellByVert(index, position.left + 1, newBlock(), newBlock());
    } else {
        table->SplitCellByHor(index, position.top + 1, newBlock(), newBlock());
    }
}

void CPageScript::setElement()
{
    cell->SetElement(Page->CreatePicture(newBlock()));
}

} // namespace

TEST(PageEditingScript, EveryEditIsSoundUndoneAndRedone)
{
    CPageScript script(1);
    // Attached after the script has filled the page, so undoing stops at the filled page and not
    // at an empty one.
    const Testing::CAttachedUndoStack stack(script.Page);
    Testing::ExpectEveryStateBack(*stack, 800, [&] { script.Edit(); }, [&] { return script.State(); },
        [&] { script.Page->Check(); });
    stack->Clear();
}

TEST(PageEditingScript, FailedEditLeavesASoundPageThatCanBeUndone)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        // Built anew in each run, with the same seed, so that the runs begin with the same
        // choices.
        CPageScript script(3);
        const std::string state = script.State();
        const CPtr<Testing::CUndoStack> stack(new Testing::CUndoStack);
        script.Page->AttachUndoStack(stack);
        for (int i = 0; i < 10; i++) {
            attempt([&] { script.Edit(); });
            // Whether the edit went through, was refused or broke off halfway, the page must be
            // sound before the next one.
            script.Page->Check();
        }
        stack->UndoAll();
        // Compared inside EXPECT_TRUE, so that a failure doesn't print the raw bytes of both
        // states.
        EXPECT_TRUE(script.State() == state);
        script.Page->AttachUndoStack(nullptr);
        stack->Clear();
    });
}
