/*
 * Checks how the main text of a document strings paragraphs and pictures together across pages
 * while these are loaded, unloaded, edited and built anew. A document is written as one string for
 * each page: a slash parts elements, a bar parts paragraphs, # is a picture, and ~ at an edge
 * marks a text that goes on across it. Walking gives the objects with blanks between them,
 * "two:1-2" for a paragraph that reaches from page 1 to page 2, and "(3)" for a page that isn't
 * loaded. The usual course is to change something, let the structure check itself, and compare the
 * walk with a string or with the walk backwards.
 */
#include "Support/Documents.h"
#include "Support/Expect.h"
#include "Support/UndoStack.h"
#include "Text/Content/TextStorage.h"

using Brv::CPtr;
using Testing::CDocument;

namespace {

// What is left when an element of page 2 is deleted.
const struct {
    // The pages as they are before the deletion, in the notation that CDocument takes.
    std::vector<std::wstring> Pages;
    // By its index on the page.
    int Deleted;
    // The walk over the three pages afterwards. Where the deleted block lay inside a text, what
    // stood before and after it joins: "b~/~c~/~d" without block 1 gives "bd", and "a~", "~b~",
    // "~c" without b gives "ac:1-3", although nothing is left on page 2.
    std::wstring Walk;
    // Empty when nothing is left on page 2.
    std::wstring FirstOnPage;
} deletions[] = {
    { { L"a", L"b/#/c", L"d" }, 1, L"a b c d", L"b" },
    { { L"a", L"#/b", L"c" }, 0, L"a b c", L"b" },
    { { L"a", L"b/#", L"#" }, 1, L"a b #", L"b" },
    { { L"a", L"b~/~c~/~d", L"e" }, 1, L"a bd e", L"bd" },
    { { L"a~", L"~b~/~c~", L"~d" }, 0, L"acd:1-3", L"acd:1-3" },
    { { L"a~", L"~b|c|d~", L"~e" }, 0, L"ae:1-3", L"" },
    { { L"a~", L"~b~", L"~c" }, 0, L"ac:1-3", L"" },
    { { L"#", L"#", L"#" }, 0, L"# #", L"" },
};

// No object on page 2 gives an empty string, as in the table. A paragraph that only passes over
// the emptied page, like "ac:1-3", isn't found there.
std::wstring firstOnPage2(const CDocument& document)
{
    const auto object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
    return object != nullptr ? Testing::Describe(*object) : L"";
}

} // namespace

// Texts flow from page to page, whichever pages are loaded, and in whichever order they were.
TEST(DocumentStream, JoinsWhatIsLoaded)
{
    // "tw~" and "~o" make "two:1-2", while "fi~", "~v~" and "~e" make "five:2-4", so page 3 has
    // nothing but the middle of a paragraph.
    const CDocument document({ L"one|tw~", L"~o|three/#/four|fi~", L"~v~", L"~e" });
    EXPECT_EQ(document.Walk(), L"(1) (2) (3) (4)");
    const std::wstring whole = L"one two:1-2 three # four five:2-4";
    // With 1, 4, 2, 3 the last page to come has to join "fi" and "e" on both of its sides; with 3,
    // 1, 4, 2 the middle of "five" stands alone at first.
    const std::vector<unsigned> orders[] = { { 1, 2, 3, 4 }, { 4, 3, 2, 1 }, { 1, 4, 2, 3 }, { 3, 1, 4, 2 } };
    for (const std::vector<unsigned>& order : orders) {
        for (const unsigned pageId : order) {
            EXPECT_TRUE(document.Load(pageId));
            document->Check();
            // Halfway there is no fixed string to compare with, but both directions have to agree
            // at each step.
            EXPECT_EQ(document.Walk(), document.WalkBack());
        }
        EXPECT_EQ(document.Walk(), whole);
        // Pages go in the order in which they came, not in reverse, so paragraphs are cut at other
        // places than where they were joined last.
        for (const unsigned pageId : order) {
            EXPECT_TRUE(document.Unload(pageId));
            document->Check();
            EXPECT_EQ(document.Walk(), document.WalkBack());
        }
        EXPECT_EQ(document.Walk(), L"(1) (2) (3) (4)");
    }
}

TEST(DocumentStream, AnObjectKeepsItsPagesAndFollowsItsParagraph)
{
    const CDocument document({ L"a~", L"~b~", L"~c" });
    document.Load(2);
    // Taken while only page 2 is loaded, the object shows "b"; the same object shows "abc:1-3"
    // once its neighbours are there, so a client needn't fetch it again.
    const CPtr<IDocumentStreamObject> object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
    EXPECT_EQ(Testing::Describe(*object), L"b");
    document.Load(3);
    document.Load(1);
    EXPECT_EQ(Testing::Describe(*object), L"abc:1-3");
    // The held object keeps its pages: Unload refuses, and UnloadUnusedPages leaves pages 1 to 3,
    // since the paragraph lies on each of them.
    EXPECT_FALSE(document.Unload(2));
    document->UnloadUnusedPages();
    EXPECT_EQ(document.Walk(), L"abc:1-3");

    // Whoever unloads all pages takes them away; the object is left with the pages that it was on.
    document->UnloadAllPages();
    document->Check();
    EXPECT_EQ(document.Walk(), L"(1) (2) (3)");
    // The object has lost its element, but it doesn't turn into one that stands for an unloaded
    // page. Going on from it is an internal error, unlike going on from an object whose element
    // was deleted.
    EXPECT_EQ(object->GetElement(), nullptr);
    EXPECT_FALSE(object->IsUnloadedPage());
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->Next(object), L"Text/DocumentStream");
}

TEST(DocumentStream, ObjectsOfPicturesAndUnloadedPagesEndWithTheirUnits)
{
    const CDocument document({ L"#", L"a" });
    // With nothing loaded, the first object stands for page 1 as a whole. Loading the page puts
    // others in its place, and the one still held no longer counts as an unloaded page.
    const CPtr<IDocumentStreamObject> unloaded = document.MainText()->First();
    EXPECT_EQ(unloaded->PageCount(), 1);
    document.Load(1);
    EXPECT_FALSE(unloaded->IsUnloadedPage());
    const CPtr<IDocumentStreamObject> picture = document.MainText()->First();
    // A held picture makes Unload refuse just as a held paragraph does; UnloadAllPages takes the
    // page away regardless.
    EXPECT_FALSE(document.Unload(1));
    document->UnloadAllPages();
    EXPECT_EQ(picture->GetElement(), nullptr);
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->Next(picture), L"Text/DocumentStream");
    document->Check();
}

TEST(DocumentStream, WalkingLoadsPages)
{
    CDocument document({ L"one|two", L"", L"three/#", L"" });
    // In this mode walking loads the pages that it comes to. The first object needs page 1 only,
    // so page 2 has to stay unloaded.
    document.Open(DSM_AutoLoading);
    EXPECT_EQ(Testing::Describe(*document.MainText()->First()), L"one");
    EXPECT_FALSE(document.Page(2)->IsLoaded());
    // Pages 2 and 4 have nothing to show.
    EXPECT_EQ(document.Walk(), L"one two three #");
    document.Open(DSM_AutoLoading);
    // The way back starts with nothing loaded, too, and has to pass the empty page 4 before it
    // finds the picture on page 3.
    document->UnloadAllPages();
    EXPECT_EQ(document.WalkBack(), L"one two three #");
    EXPECT_EQ(document.MainText()->FindFirstObjectOnPage(document.Page(4)), nullptr);

    // A structure that is opened for building has no sections, whatever was archived.
    document.Open(DSM_Building);
    EXPECT_EQ(document->Count(), 0);
}

TEST(DocumentStream, WalkingCompletesParagraphs)
{
    CDocument document({ L"a~", L"~b~", L"~c|d", L"e" });
    document.Open(DSM_AutoLoading);
    // Asking for page 2 loads pages 1 and 3 as well, since the paragraph goes on at both edges. It
    // ends on page 3, before "d", so page 4 isn't needed.
    const CPtr<IDocumentStreamObject> object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
    EXPECT_EQ(Testing::Describe(*object), L"abc:1-3");
    EXPECT_FALSE(document.Page(4)->IsLoaded());
    // The first object on page 3 is the paragraph that began on page 1, not "d", which is the
    // first to begin there.
    EXPECT_EQ(Testing::Describe(*document.MainText()->FindFirstObjectOnPage(document.Page(3))), L"abc:1-3");

    Brv::CArray<CPageElementId> ids;
    document.MainText()->GetAllPageElementIds(ids);
    // One block on each of the four pages gives four ids. They are known without loading page 4.
    EXPECT_EQ(ids.Size(), 4);
    EXPECT_FALSE(document.Page(4)->IsLoaded());
}

// The pages of an archived stream can have left the document, or stand elsewhere in it now.
TEST(DocumentStream, FollowsThePagesOfTheDocument)
{
    CDocument document({ L"a~", L"~b~", L"~c|d" });
    Brv::CArray<unsigned> pageIds;
    // Page 2 is left out and page 3 put before page 1. The walk still follows the order of the
    // stream, page 1 first, and "a" and "c" stay apart, whereas they would join if b were deleted
    // from a page that stays.
    for (const unsigned pageId : { 3, 1 }) {
        pageIds.Add(pageId);
    }
    document.Supplier().SetPageIds(pageIds);
    for (const bool isForward : { true, false }) {
        document.Reopen();
        document.Load(isForward ? 1 : 3);
        document.Load(isForward ? 3 : 1);
        document->Check();
        EXPECT_EQ(document.Walk(), L"a c d");
        document.Unload(1);
        EXPECT_EQ(document.Walk(), L"(1) c d");
        document->Check();
        document->UnloadAllPages();
        EXPECT_EQ(document.Walk(), L"(1) (3)");
    }
    document.Open(DSM_AutoLoading);
    EXPECT_EQ(document.Walk(), L"a c d");
    EXPECT_EQ(document.WalkBack(), L"a c d");
}

// A page without content can lie inside a text. It goes as soon as the text ends before it.
TEST(DocumentStream, EmptyPagesInsideATextComeAndGo)
{
    // Page 2 goes first in two of the orders, with a loaded page on either side, and second in the
    // others, when only one neighbour is still loaded.
    for (const std::vector<unsigned>& order : { std::vector<unsigned>{ 1, 2, 3 }, { 3, 2, 1 }, { 2, 3, 1 }, { 2, 1, 3 } }) {
        const CDocument document({ L"a", L"", L"b" });
        // Page 2 comes last, so that it has to find its place between two pages that are there
        // already.
        for (const unsigned pageId : { 1, 3, 2 }) {
            document.Load(pageId);
            document->Check();
        }
        EXPECT_EQ(document.Walk(), L"a b");
        EXPECT_EQ(document.MainText()->FindFirstObjectOnPage(document.Page(2)), nullptr);
        for (const unsigned pageId : order) {
            EXPECT_TRUE(document.Unload(pageId));
            document->Check();
        }
    }
}

// A page stream keeps a reference to each element that was deleted; nothing can take it out.
TEST(DocumentStream, PassesOverDeletedElements)
{
    for (const auto& [pages, deleted, walk, firstOnPage] : deletions) {
        SCOPED_TRACE(testing::PrintToString(pages) + std::to_string(deleted));
        CDocument document(pages);
        document.Load(2);
        document.DeleteElement(2, deleted);
        // Once saved and reopened, the deletion is part of the archive, and the streams are put
        // together from it with no memory of the element.
        document.Save();
        document.Reopen();
        // The last order brings page 2 after both neighbours: only then can "a" and "c" join
        // across a page that has nothing to show.
        for (const std::vector<unsigned>& order : { std::vector<unsigned>{ 1, 2, 3 }, { 3, 2, 1 }, { 2, 1, 3 }, { 1, 3, 2 } }) {
            for (const unsigned pageId : order) {
                document.Load(pageId);
                document->Check();
                EXPECT_EQ(document.Walk(), document.WalkBack());
            }
            EXPECT_EQ(document.Walk(), walk);
            EXPECT_EQ(firstOnPage2(document), firstOnPage);
            document->UnloadAllPages();
            document->Check();
            EXPECT_EQ(document.Walk(), L"(1) (2) (3)");
        }
        document.Open(DSM_AutoLoading);
        EXPECT_EQ(document.Walk(), walk);
        document->UnloadAllPages();
        EXPECT_EQ(document.WalkBack(), walk);
    }
}

// While the document is open, too: with the objects that stand there, and whether the page comes and goes in
// between or not.
TEST(DocumentStream, FollowsDeletionsAndTheirUndoing)
{
    for (const auto& [pages, deleted, walk, firstOnPage] : deletions) {
        SCOPED_TRACE(testing::PrintToString(pages) + std::to_string(deleted));
        CDocument document(pages);
        // The second round below unloads page 2 without saving it, and expects the deletion to be
        // still there when it is loaded again.
        document.Supplier().KeepsPages = true;
        for (const unsigned pageId : { 1, 2, 3 }) {
            document.Load(pageId);
        }
        const std::wstring whole = document.Walk();
        const CPtr<CTextStorage> storage(dynamic_cast<CTextStorage*>(document.Page(2)->GetTextStorageRW()));
        // The stack is attached to the storage of page 2 alone, since that is where the deletion
        // takes place. The pointer above holds the storage while the page is away.
        const Testing::CAttachedUndoStack stack(storage);
        // The first round holds an object for each part of the walk. The second holds none,
        // because a held object would make Unload refuse.
        for (const bool isTurned : { false, true }) {
            std::vector<CPtr<IDocumentStreamObject>> held;
            for (auto object = document.MainText()->First(); object != nullptr && !isTurned;
                 object = document.MainText()->Next(object)) {
                held.push_back(object);
            }
            document.DeleteElement(2, deleted);
            document->Check();
            EXPECT_EQ(document.Walk(), walk);
            EXPECT_EQ(document.WalkBack(), walk);
            EXPECT_EQ(firstOnPage2(document), firstOnPage);
            if (isTurned) {
                EXPECT_TRUE(document.Unload(2));
                EXPECT_TRUE(document.Load(2));
                EXPECT_EQ(document.Walk(), walk);
            }
            stack->UndoAll();
            document->Check();
            EXPECT_EQ(document.Walk(), whole);
            std::wstring objects;
            for (const CPtr<IDocumentStreamObject>& object : held) {
                // After undoing, the objects taken before the deletion show their old content
                // again, including the one whose element had been deleted.
                objects += (objects.empty() ? L"" : L" ") + Testing::Describe(*object);
            }
            EXPECT_EQ(objects, isTurned ? L"" : whole);
        }
        stack->Clear();
    }
}

// As a client does that draws the document anew at each notification.
TEST(DocumentStream, CanBeWalkedInsideNotifications)
{
    class CWalker : public ITextNotification {
    public:
        explicit CWalker(const CDocument& document) : document(document) {}

        std::vector<std::wstring> Walks;

        void NotifyBeforeParagraphDelete(IAbstractText*, int) override { walk(); }
        void NotifyAfterParagraphDelete(IAbstractText*, int) override { walk(); }
        void NotifyAfterParagraphInsert(IAbstractText*, int) override { walk(); }

    private:
        const CDocument& document;

        // Both directions are walked while the text is in the middle of its change, so the stream
        // has to be consistent at each of the three moments.
        void walk()
        {
            Walks.push_back(document.Walk());
            EXPECT_EQ(document.WalkBack(), Walks.back());
        }
    };
    CDocument document({ L"a|b" });
    document.Load(1);
    auto& paragraph = dynamic_cast<COverflowedTextParagraph&>(*document.MainText()->First()->GetElement());
    CText& text = paragraph.Piece(0)->Owner();
    CWalker walker(document);
    text.Advise(&walker, -1);
    text.DeleteParagraph(0);
    text.InsertEmptyParagraph(0);
    // The walker is destroyed before the document, so the text must let go of it first.
    text.Unadvise(&walker);
    // "a" is out of the walk already when its deletion is announced, hence "b" twice. The inserted
    // paragraph is empty, and its blank gives " b".
    EXPECT_EQ(walker.Walks, (std::vector<std::wstring>{ L"b", L"b", L" b" }));
}

// As an export does that takes out what it wrote.
TEST(DocumentStream, AClientGoesOnFromWhatItDeletes)
{
    for (const bool isForward : { true, false }) {
        CDocument document({ L"a/b|c", L"#/d", L"", L"e~", L"~f" });
        document.Supplier().KeepsPages = true;
        document.Open(DSM_AutoLoading);
        IDocumentStream* const stream = document.MainText();
        std::wstring walk;
        for (auto object = isForward ? stream->First() : stream->Last(); object != nullptr;
             object = isForward ? stream->Next(object) : stream->Prev(object)) {
            walk += Testing::Describe(*object) + L" ";
            // A paragraph can lie in several blocks, and each round deletes the one where it now
            // begins. "ef:4-5" takes two rounds, and its first page is asked for anew in each.
            while (IDocumentElement* const element = object->GetElement()) {
                ITextStorage* const storage = object->Page(0)->GetTextStorageRW();
                const auto* const paragraph = dynamic_cast<ITextParagraph*>(element);
                CPageElementId id;
                CTextPos position;
                if (paragraph != nullptr) {
                    paragraph->GetRealTextIdAndRealPosition(0, id, position);
                }
                // A paragraph leads to its block through the id at its position 0; a picture is a
                // page element itself.
                storage->DeleteBlock((paragraph != nullptr ? storage->GetPageElement(id) : dynamic_cast<IPageElement*>(element))
                        ->GetBlockId());
            }
            // Pages out of use go between two steps, and Next or Prev must still lead on from the
            // object whose element is gone.
            document->UnloadUnusedPages();
        }
        // Deleting a block takes its other paragraphs along: forwards "c" goes with "b", and
        // backwards "b" goes with "c", so each walk misses one of them.
        EXPECT_EQ(walk, isForward ? L"a b # d ef:4-5 " : L"ef:4-5 d # c a ");
        EXPECT_EQ(document.Walk(), L"");
        EXPECT_TRUE(stream->IsEmpty());
    }
}

// Paragraphs that are left stand in texts that are left.
TEST(DocumentStream, WhatIsTypedWhereABlockWasIsSaved)
{
    CDocument document({ L"a~", L"~b~/#", L"c" });
    for (const unsigned pageId : { 1, 2, 3 }) {
        document.Load(pageId);
    }
    // The picture goes first, so that the index of the text before it still holds.
    document.DeleteElement(2, 1);
    document.DeleteElement(2, 0);
    const CCharParams params;
    for (const CPtr<IDocumentStreamObject>& object : { document.MainText()->First(), document.MainText()->Last() }) {
        auto& paragraph = dynamic_cast<ITextParagraph&>(*object->GetElement());
        // The end of "a" is where "b" used to follow. The X has to land in the block of page 1, or
        // it would be lost in the saving.
        paragraph.Insert(paragraph.Length(), L'X', &params);
    }
    EXPECT_EQ(document.Walk(), L"aX cX");
    document.Save();
    document.Reopen(DSM_AutoLoading);
    EXPECT_EQ(document.Walk(), L"aX cX");
}

// A block is cut between two paragraphs, and the client makes the page's streams anew.
TEST(DocumentStream, ACutBlockStillGoesOnInTheNext)
{
    CDocument document({ L"x" });
    document->BuildStructure(DSM_Building);
    document->DeleteAllSections();
    document.Load(1);
    IPage* const page = document.Page(1);
    const IPageStream* stream = Testing::Fill(page, L"one|two|thr~/~ee|end");
    // Puts the current page stream into a new section and ends the building. The stream is
    // captured by reference, so the second call uses the one made anew.
    const auto walkAlong = [&] {
        document->AddNewSection()->CreateMainText()->DocumentStream()->AddPageStream(1, stream->GetId(), nullptr, {});
        document->BuildStructure(DSM_Ordinary);
        return document.Walk();
    };
    EXPECT_EQ(walkAlong(), L"one two three end");

    Brv::CArray<CPageElementId> ids;
    stream->GetAllPageElementIds(ids);
    ITextStorage* const storage = page->GetTextStorageRW();
    IPageElement* const next = storage->GetPageElement(ids[1]);
    ITextsOfTextBlock* const texts = storage->GetTextsOfTextBlock(storage->GetPageElement(ids[0])->GetBlockId());
    // The first block holds "one", "two" and the beginning of "three". It becomes two elements,
    // and it is the second of them that now goes on in the next block.
    texts->SplitText(0, 1);
    document->BuildStructure(DSM_Building);
    document->DeleteAllSections();
    IPageStream* const anew = page->GetStructureRW()->Add()->CreateMainText()->PageStream();
    // The order matters: the half that ends in "thr" has to stand right before the block that
    // begins with "ee".
    for (IPageElement* const element : { texts->Item(0), texts->Item(1), next }) {
        anew->Add(element);
    }
    stream = anew;
    EXPECT_EQ(walkAlong(), L"one two three end");
}

// Only while the structure is built are streams put together, and then nobody walks.
TEST(DocumentStream, IsBuiltBeforeItIsWalked)
{
    CDocument document({ L"a", L"b" });
    CPageStreamId newId;
    newId.CreateAsGuid();
    // The structure is open for walking here, so nothing can be added to a stream.
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->AddPageStream(1, newId, nullptr, {}), L"Text/DocumentStream");
    document.Open(DSM_Building);
    document->DeleteAllSections();
    IDocumentStream* const stream = document->AddNewSection()->CreateMainText()->DocumentStream();
    EXPECT_TRUE(stream->IsEmpty());
    EXPECT_EQ(stream->GetFirstPage(), nullptr);
    EXPECT_FALSE(stream->CanBeLoaded());
    // Page 2 isn't loaded and has no page stream with this id. Adding it is accepted all the same;
    // only a page that the document doesn't have, like 9, is refused.
    stream->AddPageStream(2, newId, nullptr, {});
    EXPECT_EQ(stream->GetFirstPage(), document.Page(2));
    EXPECT_INTERNAL_ERROR_IN(stream->First(), L"Text/DocumentStream");
    EXPECT_INTERNAL_ERROR_IN(stream->AddPageStream(9, newId, nullptr, {}), L"Text/DocumentStream");
}
