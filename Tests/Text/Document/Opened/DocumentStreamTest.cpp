#include "Support/Documents.h"
#include "Support/Expect.h"

using Brv::CPtr;
using Testing::CDocument;

// Texts flow from page to page, whichever pages are loaded, and in whichever order they were.
TEST(DocumentStream, JoinsWhatIsLoaded)
{
    const CDocument document({ L"one|tw~", L"~o|three/#/four|fi~", L"~v~", L"~e" });
    EXPECT_EQ(document.Walk(), L"(1) (2) (3) (4)");
    const std::wstring whole = L"one two:1-2 three # four five:2-4";
    const std::vector<unsigned> orders[] = { { 1, 2, 3, 4 }, { 4, 3, 2, 1 }, { 1, 4, 2, 3 }, { 3, 1, 4, 2 } };
    for (const std::vector<unsigned>& order : orders) {
        for (const unsigned pageId : order) {
            EXPECT_TRUE(document.Load(pageId));
            document->Check();
            EXPECT_EQ(document.Walk(), document.WalkBack());
        }
        EXPECT_EQ(document.Walk(), whole);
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
    const CPtr<IDocumentStreamObject> object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
    EXPECT_EQ(Testing::Describe(*object), L"b");
    document.Load(3);
    document.Load(1);
    EXPECT_EQ(Testing::Describe(*object), L"abc:1-3");
    EXPECT_FALSE(document.Unload(2));
    document->UnloadUnusedPages();
    EXPECT_EQ(document.Walk(), L"abc:1-3");

    // Whoever unloads all pages takes them away; the object is left with the pages that it was on.
    document->UnloadAllPages();
    document->Check();
    EXPECT_EQ(document.Walk(), L"(1) (2) (3)");
    EXPECT_EQ(object->GetElement(), nullptr);
    EXPECT_FALSE(object->IsUnloadedPage());
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->Next(object), L"Text/DocumentStream");
}

TEST(DocumentStream, ObjectsOfPicturesAndUnloadedPagesEndWithTheirUnits)
{
    const CDocument document({ L"#", L"a" });
    const CPtr<IDocumentStreamObject> unloaded = document.MainText()->First();
    EXPECT_EQ(unloaded->PageCount(), 1);
    document.Load(1);
    EXPECT_FALSE(unloaded->IsUnloadedPage());
    const CPtr<IDocumentStreamObject> picture = document.MainText()->First();
    EXPECT_FALSE(document.Unload(1));
    document->UnloadAllPages();
    EXPECT_EQ(picture->GetElement(), nullptr);
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->Next(picture), L"Text/DocumentStream");
    document->Check();
}

TEST(DocumentStream, WalkingLoadsPages)
{
    CDocument document({ L"one|two", L"", L"three/#", L"" });
    document.Open(DSM_AutoLoading);
    EXPECT_EQ(Testing::Describe(*document.MainText()->First()), L"one");
    EXPECT_FALSE(document.Page(2)->IsLoaded());
    // Pages 2 and 4 have nothing to show.
    EXPECT_EQ(document.Walk(), L"one two three #");
    document.Open(DSM_AutoLoading);
    document->UnloadAllPages();
    EXPECT_EQ(document.WalkBack(), L"one two three #");
    EXPECT_EQ(document.MainText()->FindFirstObjectOnPage(document.Page(4)), nullptr);

    document.Open(DSM_Building);
    EXPECT_EQ(document->Count(), 0);
}

TEST(DocumentStream, WalkingCompletesParagraphs)
{
    CDocument document({ L"a~", L"~b~", L"~c|d", L"e" });
    document.Open(DSM_AutoLoading);
    const CPtr<IDocumentStreamObject> object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
    EXPECT_EQ(Testing::Describe(*object), L"abc:1-3");
    EXPECT_FALSE(document.Page(4)->IsLoaded());
    EXPECT_EQ(Testing::Describe(*document.MainText()->FindFirstObjectOnPage(document.Page(3))), L"abc:1-3");

    Brv::CArray<CPageElementId> ids;
    document.MainText()->GetAllPageElementIds(ids);
    EXPECT_EQ(ids.Size(), 4);
    EXPECT_FALSE(document.Page(4)->IsLoaded());
}

// The pages of an archived stream can have left the document, or stand elsewhere in it now.
TEST(DocumentStream, FollowsThePagesOfTheDocument)
{
    CDocument document({ L"a~", L"~b~", L"~c|d" });
    Brv::CArray<unsigned> pageIds;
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
    for (const std::vector<unsigned>& order : { std::vector<unsigned>{ 1, 2, 3 }, { 3, 2, 1 }, { 2, 3, 1 }, { 2, 1, 3 } }) {
        const CDocument document({ L"a", L"", L"b" });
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
    const struct {
        std::vector<std::wstring> Pages;
        // Of page 2, by its index there.
        int Deleted;
        std::wstring Walk;
        // Empty when nothing is left on page 2.
        std::wstring FirstOnPage;
    } cases[] = {
        { { L"a", L"b/#/c", L"d" }, 1, L"a b c d", L"b" },
        { { L"a", L"#/b", L"c" }, 0, L"a b c", L"b" },
        { { L"a", L"b/#", L"#" }, 1, L"a b #", L"b" },
        { { L"a", L"b~/~c~/~d", L"e" }, 1, L"a bd e", L"bd" },
        { { L"a~", L"~b~/~c~", L"~d" }, 0, L"acd:1-3", L"acd:1-3" },
        { { L"a~", L"~b~", L"~c" }, 0, L"a c", L"" },
        { { L"#", L"#", L"#" }, 0, L"# #", L"" },
    };
    for (const auto& [pages, deleted, walk, firstOnPage] : cases) {
        SCOPED_TRACE(testing::PrintToString(pages) + std::to_string(deleted));
        CDocument document(pages);
        document.Load(2);
        document.DeleteElement(2, deleted);
        document.Save();
        document.Reopen();
        for (const std::vector<unsigned>& order : { std::vector<unsigned>{ 1, 2, 3 }, { 3, 2, 1 }, { 2, 1, 3 }, { 1, 3, 2 } }) {
            for (const unsigned pageId : order) {
                document.Load(pageId);
                document->Check();
                EXPECT_EQ(document.Walk(), document.WalkBack());
            }
            EXPECT_EQ(document.Walk(), walk);
            const auto object = document.MainText()->FindFirstObjectOnPage(document.Page(2));
            EXPECT_EQ(object != nullptr ? Testing::Describe(*object) : L"", firstOnPage);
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

// Only while the structure is built are streams put together, and then nobody walks.
TEST(DocumentStream, IsBuiltBeforeItIsWalked)
{
    CDocument document({ L"a", L"b" });
    CPageStreamId newId;
    newId.CreateAsGuid();
    EXPECT_INTERNAL_ERROR_IN(document.MainText()->AddPageStream(1, newId, nullptr, {}), L"Text/DocumentStream");
    document.Open(DSM_Building);
    document->DeleteAllSections();
    IDocumentStream* const stream = document->AddNewSection()->CreateMainText()->DocumentStream();
    EXPECT_TRUE(stream->IsEmpty());
    EXPECT_EQ(stream->GetFirstPage(), nullptr);
    EXPECT_FALSE(stream->CanBeLoaded());
    stream->AddPageStream(2, newId, nullptr, {});
    EXPECT_EQ(stream->GetFirstPage(), document.Page(2));
    EXPECT_INTERNAL_ERROR_IN(stream->First(), L"Text/DocumentStream");
    EXPECT_INTERNAL_ERROR_IN(stream->AddPageStream(9, newId, nullptr, {}), L"Text/DocumentStream");
}
