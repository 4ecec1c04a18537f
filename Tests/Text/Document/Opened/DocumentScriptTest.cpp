// Random walks over documents: pages come and go, are locked, saved, moved and deleted, and what stands
// on them is edited through the main text of the document, across page breaks too. After each step the
// document is checked, and compared with what its pages should hold.
#include "Support/Documents.h"

#include <map>
#include <random>

using Brv::CPtr;

namespace {

// Characters alone: how paragraphs are cut, pages and joints decide.
std::wstring charactersOf(const IAbstractTextParagraph& paragraph)
{
    std::wstring characters(paragraph.Text().Ptr(), paragraph.Length());
    // U+2028 is left out so that texts compare equal whether or not a paragraph carries one.
    std::erase(characters, L'\x2028');
    return characters;
}

// Owns a random document and applies random steps to it. What a page should hold is known from
// saved, which is filled at the start, renewed by save for the loaded pages and compared whenever
// a page is loaded anew. What is loaded at the moment is checked in another way: the pages read
// one by one must give the same characters as the main text of the document.
class CScript {
public:
    explicit CScript(unsigned seed) :
        random(seed),
        document(makePages())
    {
        for (int i = 0; i < document->Pages()->Count(); i++) {
            IPage* const page = document->Pages()->Page(i);
            // Each page is loaded once to learn its characters, and all are unloaded again so that
            // the walk starts without any.
            document->LoadPage(page);
            saved[page->GetId()] = readPage(page);
        }
        document->UnloadAllPages();
    }

    void Run(int steps)
    {
        // Stops at the first failure, since later steps would work on a document already known to
        // be wrong.
        for (int i = 0; i < steps && !::testing::Test::HasFailure(); i++) {
            step();
            check();
        }
        // Both walks need all pages loaded: the one before saving and the one after reopening are
        // compared as a whole.
        loadAll();
        save();
        const std::wstring living = document.Walk();
        document.Reopen();
        loadAll();
        EXPECT_EQ(document.Walk(), living);
    }

private:
    // Must stay declared ahead of document: members are initialised in this order, and makePages
    // already draws from it to build the document.
    std::mt19937 random;
    Testing::CDocument document;
    // The characters of each page as they are on the disk.
    std::map<unsigned, std::wstring> saved;

    // Gives 0 to count - 1, so count must be above 0. It takes the remainder directly because the
    // standard fixes the sequence of mt19937, but not the results of its distributions.
    int below(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }
    // There is always a page to pick: makePages gives 3 to 7, and changePages removes one only
    // while more than 2 are there.
    IPage* anyPage() { return document->Pages()->Page(below(document->Pages()->Count())); }

    std::vector<std::wstring> makePages()
    {
        std::vector<std::wstring> pages(3 + below(5));
        for (std::wstring& page : pages) {
            // A page gets 0 to 3 blocks, so it may also stay an empty string.
            for (int blocks = below(4); blocks > 0; blocks--) {
                const std::wstring text(1 + below(3), static_cast<wchar_t>(L'a' + below(26)));
                const wchar_t* const joints[] = { L"", L"~" };
                // One block in four is a "#". The others are one to three equal letters, with "|x"
                // and the joints "~" added at random, so a page of three blocks may read
                // "~aa|x/#/b~".
                page += below(4) == 0 ? L"#" : joints[below(2)] + text + (below(2) == 0 ? L"|x" : L"") + joints[below(2)];
                page += blocks > 1 ? L"/" : L"";
            }
        }
        return pages;
    }

    // Reads a page through its own structure and text storage, without the document's main text,
    // which makes it a second source to compare with. The callers see to it that the page is
    // loaded. Elements that are no text give a null cast and add nothing.
    static std::wstring readPage(IPage* page)
    {
        Brv::CArray<CPageElementId> ids;
        page->GetStructureRW()->Item(0)->GetMainText()->PageStream()->GetAllPageElementIds(ids);
        std::wstring characters;
        for (const CPageElementId& id : ids) {
            const auto* const text = dynamic_cast<CText*>(page->GetTextStorageRW()->GetPageElement(id));
            for (int i = 0; text != nullptr && i < text->Count(); i++) {
                characters += charactersOf(*text->Paragraph(i));
            }
        }
        return characters;
    }

    // Collects the characters by walking the main text of the document from object to object,
    // across pages. Objects other than paragraphs add nothing.
    std::wstring readMainText()
    {
        std::wstring characters;
        for (auto object = document.MainText()->First(); object != nullptr; object = document.MainText()->Next(object)) {
            const auto* const paragraph = dynamic_cast<const IAbstractTextParagraph*>(object->GetElement());
            characters += paragraph != nullptr ? charactersOf(*paragraph) : L"";
        }
        return characters;
    }

    void check()
    {
        document->Check();
        EXPECT_EQ(document.Walk(), document.WalkBack());
        std::wstring characters;
        for (int i = 0; i < document->Pages()->Count(); i++) {
            IPage* const page = document->Pages()->Page(i);
            // The main text runs over loaded pages only, so the others must not count in the
            // expected characters.
            characters += page->IsLoaded() ? readPage(page) : L"";
        }
        EXPECT_EQ(readMainText(), characters);
    }

    void loadAll()
    {
        for (int i = 0; i < document->Pages()->Count(); i++) {
            load(document->Pages()->Page(i));
        }
    }

    void load(IPage* page)
    {
        const bool wasLoaded = page->IsLoaded();
        EXPECT_TRUE(document->LoadPage(page));
        // A page that was already loaded may hold edits not yet saved, so only a newly loaded one
        // has to match saved.
        if (!wasLoaded) {
            EXPECT_EQ(readPage(page), saved[page->GetId()]);
        }
    }

    void save()
    {
        document.Save();
        for (int i = 0; i < document->Pages()->Count(); i++) {
            IPage* const page = document->Pages()->Page(i);
            // Pages that aren't loaded can't be read and keep their earlier entry.
            if (page->IsLoaded()) {
                saved[page->GetId()] = readPage(page);
            }
        }
    }

    // Other pages, or the same in another order. What isn't saved is lost.
    void changePages()
    {
        Brv::CArray<unsigned> pageIds;
        document.Supplier().GetPageIds(pageIds);
        if (pageIds.Size() > 2 && below(3) == 0) {
            pageIds.DeleteAt(below(pageIds.Size()));
        } else {
            // Both draws may hit the same index. The order then stays, but the document is
            // reopened all the same.
            std::swap(pageIds[below(pageIds.Size())], pageIds[below(pageIds.Size())]);
        }
        document.Supplier().SetPageIds(pageIds);
        document.Reopen();
        sortStream();
    }

    // The archived stream keeps its own order: the structure is made anew for the new one.
    void sortStream()
    {
        // Gathered before the sections are deleted, in the new page order. The identifiers come
        // from the pages themselves, so each page has to be loaded for it.
        std::vector<std::pair<unsigned, CPageStreamId>> pageStreams;
        for (int i = 0; i < document->Pages()->Count(); i++) {
            IPage* const page = document->Pages()->Page(i);
            document->LoadPage(page);
            pageStreams.emplace_back(page->GetId(), page->GetStructureRW()->Item(0)->GetMainText()->PageStream()->GetId());
        }
        document->UnloadAllPages();
        // The sections are rebuilt in building mode, and the plain Open at the end goes back to
        // the mode the other steps work in.
        document.Open(DSM_Building);
        document->DeleteAllSections();
        IDocumentStream* const stream = document->AddNewSection()->CreateMainText()->DocumentStream();
        for (const auto& [pageId, id] : pageStreams) {
            stream->AddPageStream(pageId, id, nullptr, {});
        }
        document.Save();
        document.Open();
    }

    // Walking alone brings all pages, one after the other.
    void walkAutomatically()
    {
        // Saving comes first because the pages are unloaded next and the expected text is put
        // together from saved alone. No page is loaded by hand, so the characters can only come
        // from pages the walk brings in.
        save();
        document->UnloadAllPages();
        document.Open(DSM_AutoLoading);
        std::wstring characters;
        for (int i = 0; i < document->Pages()->Count(); i++) {
            characters += saved[document->Pages()->Page(i)->GetId()];
        }
        EXPECT_EQ(readMainText(), characters);
        EXPECT_EQ(document.Walk(), document.WalkBack());
        document->UnloadAllPages();
        document.Open();
    }

    void edit()
    {
        CPtr<IDocumentStreamObject> object = document.MainText()->First();
        // Goes up to five objects forward. Past the end, or on an object that is no text
        // paragraph, the step does nothing.
        for (int steps = below(6); steps > 0 && object != nullptr; steps--) {
            object = document.MainText()->Next(object);
        }
        auto* const paragraph = object != nullptr ? dynamic_cast<ITextParagraph*>(object->GetElement()) : nullptr;
        if (paragraph == nullptr) {
            return;
        }
        const CCharParams params;
        // The end of the paragraph is a valid place to insert or break, hence the + 1, but there
        // is nothing to delete there.
        const int position = below(paragraph->Length() + 1);
        // Counted over the whole main text, so that characters lost or doubled on another page
        // show up too.
        const std::size_t before = readMainText().size();
        switch (below(4)) {
            case 0:
                paragraph->Insert(position, static_cast<wchar_t>(L'A' + below(26)), &params);
                EXPECT_EQ(readMainText().size(), before + 1);
                break;
            case 1:
                // readMainText leaves out U+2028, so deleting one would not lower the size by 1 as
                // expected below.
                if (position < paragraph->Length() && paragraph->Text()[position] != L'\x2028') {
                    paragraph->Delete(position, 1);
                    EXPECT_EQ(readMainText().size(), before - 1);
                }
                break;
            case 2:
                paragraph->InsertParagraphBreak(position, &params);
                EXPECT_EQ(readMainText().size(), before);
                break;
            default:
                // Whether the paragraph is joined with one on the next page or has none to follow,
                // no character may be lost or added.
                paragraph->MergeParagraphWithNext();
                EXPECT_EQ(readMainText().size(), before);
        }
    }

    void step()
    {
        IPage* const page = anyPage();
        // Of the 16 draws, 12 to 15 fall to the default, so a quarter of the steps edit, while 3
        // in 16 load a page.
        switch (below(16)) {
            case 0:
            case 1:
            case 2:
                load(page);
                break;
            case 3:
            case 4:
                // Nothing is written to saved here: once the page is loaded again, it has to show
                // the text of the last save.
                EXPECT_TRUE(document->UnloadPage(page));
                break;
            case 5:
                if (page->IsLoaded()) {
                    page->AddLock(page->IsLocked());
                }
                break;
            case 6:
                document->UnloadUnusedPages();
                break;
            case 7:
                save();
                break;
            case 8:
                save();
                document.Open();
                break;
            case 9:
                // Unlike the step before, this one doesn't save, so pages loaded afterwards are
                // held against the earlier entries in saved.
                document.Reopen();
                break;
            case 10:
                changePages();
                break;
            case 11:
                walkAutomatically();
                break;
            default:
                edit();
        }
    }
};

} // namespace

TEST(DocumentScript, RandomWalks)
{
    for (unsigned seed = 1; seed <= 10 && !HasFailure(); seed++) {
        // Names the seed in the message of a failure, so that its walk can be run again alone.
        SCOPED_TRACE(seed);
        CScript(seed).Run(60);
    }
}
