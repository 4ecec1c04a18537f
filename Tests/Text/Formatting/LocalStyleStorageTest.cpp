/*
 * Tests the style storage of a page, which sits over a document and holds only the styles and
 * lists that the document lacks. Lookups cover both, with document styles listed first; saving
 * moves the page's own entries into the document, and direct translation does so at once for
 * styles. A page can also be loaded before it is bound, so several tests call Init afterwards and
 * check that references to document styles come to life. Identifiers, not pointers, tie texts to
 * their styles, and the long random test relies on that.
 */
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"
#include "Support/StyleSink.h"
#include "Support/Styles.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>
#include <vector>

using Brv::CPtr;
using Testing::FontStylesOf;
using Testing::MakeId;

namespace {

constexpr const wchar_t* unitName = L"Text/LocalStyleStorage";

// Asks for the base font of a paragraph style with italics added. The storage returns a style that
// already fits, if there is one, so calling this twice gives the same pointer.
const IFontStyle* addItalic(IStyleStorage& storage, const IParagraphStyle* style)
{
    CFontFormatting italic(style->BaseFont()->Formatting());
    italic.SetItalic(true);
    return storage.AddFontStyleByFormatting(style, &italic, 0);
}

// A page over a document with one paragraph style, and styles and lists from elsewhere.
class LocalStyleStorage : public testing::Test {
protected:
    // The order of the members matters: the page is built over the document, and each paragraph
    // style comes from a storage declared above it.
    const CPtr<CGlobalStyleStorage> document{ new CGlobalStyleStorage };
    IParagraphStyle* const documentStyle = document->CreateParagraphStyle();
    const CPtr<CGlobalStyleStorage> elsewhere{ new CGlobalStyleStorage };
    IParagraphStyle* const foreignStyle = elsewhere->CreateParagraphStyle();
    const CPtr<CLocalStyleStorage> page{ new CLocalStyleStorage(document) };
    Testing::CStyleSink sink;

    LocalStyleStorage() { page->Advise(&sink, 0); }
    ~LocalStyleStorage() override
    {
        // Runs after every test, so each one must also leave both storages consistent.
        document->Check();
        page->Check();
    }
};

} // namespace

TEST_F(LocalStyleStorage, KeepsOnlyWhatTheDocumentLacks)
{
    // A style of the document is handed back as it is, without a copy or a report.
    EXPECT_EQ(page->AddParagraphStyle(documentStyle), documentStyle);
    const IFontStyle* const known = addItalic(*document, documentStyle);
    // The document already has this italic style, so the page has no need of its own.
    EXPECT_EQ(addItalic(*page, documentStyle), known);
    EXPECT_EQ(sink.Take(), "");
    EXPECT_TRUE(page->IsEmpty());

    const IParagraphStyle* const style = page->AddParagraphStyle(foreignStyle);
    // The second request finds what the first one added, so only one addition is reported.
    EXPECT_EQ(page->AddParagraphStyle(foreignStyle), style);
    EXPECT_EQ(sink.Take(), "add; ");
    EXPECT_EQ(document->GetParagraphStyleById(style->GetId()), nullptr);
    // The style a new document starts with, then documentStyle, then the page's own.
    EXPECT_EQ(page->GetParagraphStyleCount(), 3);
    EXPECT_EQ(page->GetParagraphStyle(1), documentStyle);
    EXPECT_EQ(page->GetParagraphStyle(2), style);
    EXPECT_EQ(page->GetFontStyleByFormatting(style, style->BaseFont()->Formatting(), 0), style->BaseFont());
    const IFontStyle* const italic = addItalic(*page, style);
    EXPECT_EQ(FontStylesOf(*page, style), (std::vector{ style->BaseFont(), italic }));

    CFontFormatting bold(documentStyle->BaseFont()->Formatting());
    bold.SetBold(true, FMM_ALL);
    // Goes into the page although its paragraph style belongs to the document, and records bold as
    // the only difference from the base font.
    const IFontStyle* const direct = page->AddFontStyleByFormatting(documentStyle, &bold, 0);
    EXPECT_EQ(page->AddFontStyleByFormatting(documentStyle, &bold, 0), direct);
    EXPECT_EQ(sink.Take(), "font add; font add; ");
    EXPECT_EQ(direct->GetOverriddenFields(), FF_BOLD);
    EXPECT_EQ(direct->ParagraphStyle(), documentStyle);
    EXPECT_EQ(FontStylesOf(*page, documentStyle), (std::vector<const IFontStyle*>{ documentStyle->BaseFont(), known, direct }));
}

TEST_F(LocalStyleStorage, FilesItsStylesBehindThoseOfTheDocument)
{
    foreignStyle->SetParagraphRole(PR_FIRST, 4);
    documentStyle->SetParagraphRole(PR_FIRST, 4);
    const IParagraphStyle* const style = page->AddParagraphStyle(foreignStyle);
    Brv::CArray<const IParagraphStyle*> found;
    page->GetAllParagraphStylesByRole(PR_FIRST, 4, found);
    ASSERT_EQ(found.Size(), 2);
    EXPECT_TRUE(found[0] == documentStyle && found[1] == style);
    // The lookup by role must follow a change made on the style itself.
    const_cast<IParagraphStyle*>(style)->SetParagraphRole(PR_FIRST, 5);
    page->GetAllParagraphStylesByRole(PR_FIRST, 4, found);
    EXPECT_EQ(found.Size(), 1);
    // Without the second number the search takes styles with 4 and 5 alike, and also the style a
    // new document starts with, which makes three.
    page->GetAllParagraphStylesByRole(PR_FIRST, found);
    EXPECT_EQ(found.Size(), 3);
}

TEST_F(LocalStyleStorage, SavesIntoItsDocument)
{
    const IParagraphStyle* const style = page->AddParagraphStyle(foreignStyle);
    const CParagraphStyleId styleId = style->GetId();
    // As characters hold it.
    const CPtr<const IFontStyle> held(addItalic(*page, style));
    IListInstance* const list = elsewhere->CreateListInstance();
    list->SetListTemplate(elsewhere->CreateListTemplate());
    page->AddListInstance(list);
    // Unlike a paragraph style, a list that is already there may not be added again.
    EXPECT_INTERNAL_ERROR_IN(page->AddListInstance(list), unitName);
    sink.Take();

    EXPECT_INTERNAL_ERROR_IN(page->SaveLocalStylesChangesToGlobalStorage(elsewhere), unitName);
    page->SaveLocalStylesChangesToGlobalStorage(document);
    EXPECT_TRUE(page->IsEmpty());
    EXPECT_EQ(sink.Take(), "");
    EXPECT_EQ(page->GetParagraphStyleById(styleId), document->GetParagraphStyleById(styleId));
    EXPECT_EQ(page->GetFontStyleById(held->GetId()), document->GetFontStyleById(held->GetId()));
    EXPECT_EQ(document->GetListInstanceRW(list)->GetListTemplate(), document->GetListTemplateRW(list->GetListTemplate()));

    // The held style goes on in the document's paragraph style.
    EXPECT_EQ(held->ParagraphStyle(), document->GetParagraphStyleById(styleId));
    EXPECT_TRUE(held->Formatting()->IsItalic());
}

TEST_F(LocalStyleStorage, TranslatesDirectlyIntoTheDocument)
{
    page->AddParagraphStyle(foreignStyle);
    page->BeginDirectTranslationToGlobalStorage(document);
    // Beginning the translation also moves what the page had gathered before.
    EXPECT_NE(document->GetParagraphStyleById(foreignStyle->GetId()), nullptr);
    const IParagraphStyle* const second = page->AddParagraphStyle(elsewhere->CreateParagraphStyle());
    EXPECT_EQ(document->GetFontStyleById(addItalic(*page, second)->GetId()), addItalic(*page, second));
    EXPECT_TRUE(page->IsEmpty());
    // Lists are not translated directly; they wait in the page for a save.
    page->AddListInstance(elsewhere->CreateListInstance());
    EXPECT_FALSE(page->IsEmpty());
    page->EndDirectTranslationToGlobalStorage();
    // Clears the waiting list, so that the page is non-empty below only because of the new font
    // style.
    page->DeleteAllLists();
    addItalic(*page, documentStyle);
    EXPECT_FALSE(page->IsEmpty());
}

// Styles and lists are pasted into two pages, formatted, saved, loaded and saved again. What the
// texts refer to must be found under its identifier and look the same.
TEST_F(LocalStyleStorage, MovesTheStylesOfTwoPages)
{
    struct CReference {
        CParagraphStyleId ParagraphStyle;
        CFontStyleId FontStyle;
    };
    struct CPage {
        CPtr<CLocalStyleStorage> Storage;
        std::vector<CReference> References;
        std::vector<Brv::CUnicodeString> Lists;
    };
    CPage pages[2] = { { page, {}, {} }, { new CLocalStyleStorage(document), {}, {} } };
    // The fixed seed makes a failing step repeat in the next run.
    std::mt19937 random(11);

    // Four sizes, italic or not, and three colours give 24 looks, few enough that requests often
    // meet an existing style.
    const auto randomize = [&](IFontFormatting& formatting) {
        formatting.SetFontSize(200 + 10 * (random() % 4), FMM_ALL);
        formatting.SetItalic(random() % 2 == 0);
        formatting.SetColor(random() % 3);
    };
    std::vector<const IParagraphStyle*> pasted;
    std::vector<const IListInstance*> pastedLists;
    constexpr int steps = 1500;
    // Makes 63 styles and lists. The highest index used below is 1499 / 25 + 2 = 61.
    for (int i = 0; i < steps / 25 + 3; i++) {
        IParagraphStyle* const style = elsewhere->CreateParagraphStyle();
        randomize(*style->BaseFont()->Formatting());
        pasted.push_back(style);
        IListInstance* const list = elsewhere->CreateListInstance();
        if (i % 3 != 0) {
            list->SetListTemplate(elsewhere->CreateListTemplate());
        }
        pastedLists.push_back(list);
    }

    // Collects a copy of the formatting behind each reference, in a fixed order, so two results
    // can be compared position by position. Copies are needed because the styles themselves may be
    // changed or replaced in between.
    const auto looks = [&] {
        std::vector<CPtr<CFontFormatting>> result;
        for (const CPage& each : pages) {
            for (const CReference& reference : each.References) {
                const IFontStyle* const style = each.Storage->GetFontStyleById(reference.FontStyle);
                Brv::Require(style != nullptr && style->ParagraphStyle()->GetId() == reference.ParagraphStyle, L"Test");
                result.push_back(new CFontFormatting(style->Formatting()));
            }
            for (const Brv::CUnicodeString& list : each.Lists) {
                Brv::Require(each.Storage->GetListInstanceById(list) != nullptr, L"Test");
            }
        }
        return result;
    };
    const auto expectSameLooks = [&](const std::vector<CPtr<CFontFormatting>>& before) {
        const std::vector<CPtr<CFontFormatting>> after = looks();
        for (std::size_t i = 0; i < before.size(); i++) {
            EXPECT_TRUE(before[i]->IsEqual(after[i], FF_ALL, FMM_ALL)) << "reference " << i;
        }
    };
    // Counts the font styles of all paragraph styles of the document. An identifier that occurs
    // twice makes the set smaller than the count and fails the test.
    const auto countDocumentFontStyles = [&] {
        std::size_t count = 0;
        std::set<CFontStyleId> ids;
        for (int i = 0; i < document->GetParagraphStyleCount(); i++) {
            for (const IFontStyle* const style : FontStylesOf(*document, document->GetParagraphStyle(i))) {
                ids.insert(style->GetId());
                count++;
            }
        }
        EXPECT_EQ(ids.size(), count) << "a font style stands twice in the document";
        return count;
    };
    const auto reopen = [&](CPage& each, const Testing::CBytes& bytes) {
        each.Storage = new CLocalStyleStorage;
        // Loads first and binds second, so each reopening also tests the late connection to the
        // document.
        Testing::LoadBytes(bytes, *each.Storage);
        each.Storage->Init(document);
    };
    const auto save = [&](CPage& each) { each.Storage->SaveLocalStylesChangesToGlobalStorage(document); };

    for (int i = 0; i < steps && !HasFailure(); i++) {
        SCOPED_TRACE(i);
        CPage& each = pages[random() % 2];
        // Out of 40 values, 8 paste a style, 22 format, 2 paste a list, 2 change a document style,
        // 2 reopen the page, 1 reloads the document, 2 save, and 1 saves an old state again.
        const int choice = random() % 40;
        // New styles come all the time, often to both pages before either is saved.
        const std::size_t newest = i / 25 + random() % 3;
        if (choice < 8) {
            const IParagraphStyle* const style = each.Storage->AddParagraphStyle(pasted[newest]);
            each.References.push_back({ style->GetId(), style->BaseFont()->GetId() });
        } else if (choice < 30) {
            const int count = each.Storage->GetParagraphStyleCount();
            const IParagraphStyle* const style = each.Storage->GetParagraphStyle(random() % count);
            CFontFormatting formatting(style->BaseFont()->Formatting());
            randomize(formatting);
            const IFontStyle* const fontStyle = each.Storage->AddFontStyleByFormatting(style, &formatting, 0);
            EXPECT_TRUE(fontStyle->Formatting()->IsEqual(&formatting, FF_ALL, FMM_ALL));
            EXPECT_EQ(fontStyle->ParagraphStyle(), each.Storage->GetParagraphStyleById(style->GetId()));
            each.References.push_back({ style->GetId(), fontStyle->GetId() });
        } else if (choice < 32) {
            const IListInstance* const list = pastedLists[newest];
            // Adding a list twice is an error, so only the reference is recorded when the storage
            // already knows it.
            if (each.Storage->GetListInstanceById(list->GetId()) == nullptr) {
                each.Storage->AddListInstance(list);
            }
            each.Lists.push_back(list->GetId());
        } else if (choice < 34) {
            const int count = document->GetParagraphStyleCount();
            // One of the last three styles, or fewer in a small document. This can change what
            // texts look like, so no comparison is made around this step.
            const IParagraphStyle* const style = document->GetParagraphStyle(count - 1 - random() % std::min(count, 3));
            randomize(*document->GetParagraphStyleRW(style)->BaseFont()->Formatting());
        } else if (choice < 36) {
            const auto before = looks();
            reopen(each, Testing::StoredBytes(*each.Storage));
            expectSameLooks(before);
        } else if (choice < 37) {
            const auto before = looks();
            // The document is reloaded in place while both pages stay bound to it, so they must
            // not cling to its former objects.
            Testing::LoadBytes(Testing::StoredBytes(*document), *document);
            expectSameLooks(before);
        } else if (choice < 39) {
            const auto before = looks();
            save(each);
            EXPECT_TRUE(each.Storage->IsEmpty());
            expectSameLooks(before);
        } else {
            // The page as it was before the save comes back and is saved once more.
            const auto before = looks();
            // Must be taken before the save, which empties the page.
            const Testing::CBytes older = Testing::StoredBytes(*each.Storage);
            save(each);
            const std::size_t count = countDocumentFontStyles();
            reopen(each, older);
            save(each);
            // The styles are already in the document under their identifiers, so a second save may
            // add none.
            EXPECT_EQ(countDocumentFontStyles(), count);
            expectSameLooks(before);
        }
        document->Check();
        pages[0].Storage->Check();
        pages[1].Storage->Check();
    }
    EXPECT_GT(document->GetParagraphStyleCount(), 50);
    EXPECT_GT(countDocumentFontStyles(), 100u);
}

TEST_F(LocalStyleStorage, WorksAfterItIsBound)
{
    const IFontStyle* const direct = addItalic(*page, documentStyle);
    IListInstance* const list = elsewhere->CreateListInstance();
    list->SetListTemplate(elsewhere->CreateListTemplate());
    page->AddListInstance(list);
    const CPtr<CLocalStyleStorage> loaded(new CLocalStyleStorage);
    Testing::LoadBytes(Testing::StoredBytes(*page), *loaded);
    const IFontStyle* const style = loaded->GetFontStyleById(direct->GetId());
    // The font style is in the page's own bytes, but its paragraph style belongs to a document
    // that is not there yet. Lists also stay unseen until then.
    EXPECT_EQ(style->ParagraphStyle(), nullptr);
    EXPECT_EQ(loaded->GetListInstanceById(list->GetId()), nullptr);

    loaded->Init(document);
    // Binding again to the same document is allowed; a different one is refused below.
    loaded->Init(document);
    EXPECT_EQ(style->ParagraphStyle(), documentStyle);
    // The template came along in the page's archive, as the document never had it.
    EXPECT_EQ(loaded->GetListInstanceById(list->GetId())->GetListTemplate()->GetId(), list->GetListTemplate()->GetId());
    EXPECT_INTERNAL_ERROR_IN(loaded->Init(elsewhere), unitName);
    loaded->Init(nullptr);
    EXPECT_EQ(style->ParagraphStyle(), nullptr);
    loaded->Clean();
    EXPECT_TRUE(loaded->IsEmpty());
}

// The page was saved, and its document was not.
TEST_F(LocalStyleStorage, StandsInForStylesThatNobodyKnows)
{
    documentStyle->BaseFont()->Formatting()->SetFontSize(300, FMM_ALL);
    const CFontStyleId italicId = addItalic(*page, documentStyle)->GetId();
    const Testing::CBytes bytes = Testing::StoredBytes(*page);
    // The result must not depend on whether the page is bound before or after loading.
    for (const bool isBoundFirst : { false, true }) {
        const CPtr<CGlobalStyleStorage> older(new CGlobalStyleStorage);
        const CPtr<CLocalStyleStorage> opened(isBoundFirst ? new CLocalStyleStorage(older) : new CLocalStyleStorage);
        Testing::LoadBytes(bytes, *opened);
        opened->Init(older);
        // As the texts of the page name it.
        const CFontStyleId baseFontId = documentStyle->BaseFont()->GetId();
        opened->StandInFor(documentStyle->GetId());
        opened->StandInFor(baseFontId, documentStyle->GetId());
        const IParagraphStyle* const standIn = opened->GetParagraphStyleById(documentStyle->GetId());
        const IFontStyle* const italic = opened->GetFontStyleById(italicId);
        EXPECT_EQ(italic->ParagraphStyle(), standIn);
        EXPECT_TRUE(italic->Formatting()->IsItalic());
        // The older document never had this size; it can only come from the italic style that the
        // page stored.
        EXPECT_EQ(opened->GetFontStyleById(baseFontId)->Formatting()->GetFontSize(FMM_ALL), 300);
        EXPECT_EQ(opened->GetFontStyleByFormatting(standIn, standIn->BaseFont()->Formatting(), 0), standIn->BaseFont());
        EXPECT_EQ(addItalic(*opened, standIn), italic);

        // It is neither saved nor stored.
        EXPECT_TRUE(opened->IsEmpty());
        opened->BeginDirectTranslationToGlobalStorage(older);
        CFontFormatting bold(standIn->BaseFont()->Formatting());
        bold.SetBold(true, FMM_ALL);
        const CFontStyleId boldId = opened->AddFontStyleByFormatting(standIn, &bold, 0)->GetId();
        opened->EndDirectTranslationToGlobalStorage();
        opened->SaveLocalStylesChangesToGlobalStorage(older);
        EXPECT_EQ(older->GetParagraphStyleCount(), 1);
        EXPECT_EQ(FontStylesOf(*opened, standIn).size(), 4u);
        opened->Check();

        // The document has the style after all.
        Testing::LoadBytes(Testing::StoredBytes(*document), *older);
        const IParagraphStyle* const known = older->GetParagraphStyleById(documentStyle->GetId());
        // The font styles move over to the real paragraph style without any call that tells the
        // page.
        EXPECT_EQ(opened->GetFontStyleById(boldId)->ParagraphStyle(), known);
        EXPECT_EQ(opened->GetFontStyleById(baseFontId), known->BaseFont());
        // With a known paragraph style, the italic and the bold count as content to be saved.
        EXPECT_FALSE(opened->IsEmpty());
        opened->SaveLocalStylesChangesToGlobalStorage(older);
        EXPECT_TRUE(opened->IsEmpty());
        EXPECT_EQ(FontStylesOf(*older, known).size(), 3u);
        older->Check();
    }
}

TEST_F(LocalStyleStorage, KeepsItsArchiveForm)
{
    // One paragraph style of the page, and a font style for one of the document.
    const auto ownId = MakeId<CParagraphStyleId>(L"{00000001-0000-0000-0000-000000000001}");
    const auto baseFontId = MakeId<CFontStyleId>(L"{00000002-0000-0000-0000-000000000002}");
    const auto directId = MakeId<CFontStyleId>(L"{00000003-0000-0000-0000-000000000003}");
    const CPtr<CParagraphStyle> own(new CParagraphStyle(page, ownId));
    const CPtr<CFontStyle> baseFont(new CFontStyle(page, own, baseFontId));
    const CPtr<CFontStyle> direct(new CFontStyle(page, documentStyle, directId));
    const CParagraphStyleId fakeId = document->GetIdForFakeStyle();
    // Lays out the archive of each version by hand. Version 0 has one entry, a paragraph style
    // with its font style. Version 1 puts a flag before each entry, false where the paragraph
    // style is in the document, and version 2 adds two zeros at the end.
    const auto store = [&](int version) {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(version);
            archive << (version == 0 ? 1 : 2);
            if (version >= 1) {
                archive << true;
            }
            archive << *own << 1 << *baseFont;
            if (version >= 1) {
                archive << false << fakeId << 1 << *direct;
            }
            if (version >= 2) {
                archive << 0 << 0;
            }
        });
    };
    const Testing::CBytes bytes = store(2);
    Testing::ExpectGolden("LocalStyleStorage", bytes);
    // Must end with the newest version: the page keeps what it loaded last and is compared with
    // those bytes after the loop.
    for (const int version : { 0, 1, 2 }) {
        // Loading has to remove this list, or the page would not match the bytes after the loop.
        page->AddListInstance(elsewhere->CreateListInstance());
        sink.Take();
        Testing::LoadBytes(store(version), *page);
        const std::string fontStyle = "font change all all; ";
        EXPECT_EQ(sink.Take(), "change all; " + fontStyle + (version >= 1 ? fontStyle : ""));
        EXPECT_EQ(page->GetParagraphStyle(2)->BaseFont()->GetId(), baseFont->GetId());
        EXPECT_EQ(page->GetFontStyleById(direct->GetId()) != nullptr, version >= 1);
        page->Check();
    }
    EXPECT_EQ(Testing::StoredBytes(*page), bytes);
    EXPECT_CHECK(Testing::LoadBytes(store(3), *page), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_EQ(Testing::StoredBytes(CLocalStyleStorage()), Testing::Hex("02 00 00 00 00 00 00 00 00 00 00 00 00"));

    for (const bool isBound : { false, true }) {
        Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
            const CPtr<CLocalStyleStorage> damaged(isBound ? new CLocalStyleStorage(document) : new CLocalStyleStorage);
            Testing::LoadChecked(archive, *damaged);
        });
    }
}

TEST_F(LocalStyleStorage, RefusesBadArguments)
{
    const CFontFormatting formatting;
    Brv::CArray<const IFontStyle*> fontStyles;
    Brv::CArray<const IParagraphStyle*> paragraphStyles;
    const CPtr<CLocalStyleStorage> unbound(new CLocalStyleStorage);
    // Looking up a paragraph style by identifier works without a document and finds nothing; the
    // calls below need one.
    EXPECT_EQ(unbound->GetParagraphStyleById(documentStyle->GetId()), nullptr);
    EXPECT_INTERNAL_ERROR_IN(unbound->GetListTemplateById(L""), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->GetParagraphStyleCount(), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->GetParagraphStyle(0), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->GetAllParagraphStylesByRole(PR_FIRST, paragraphStyles), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->AddParagraphStyle(foreignStyle), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->AddFontStyleByFormatting(documentStyle, &formatting, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->GetAllFontStylesByParagraphStyle(documentStyle, fontStyles), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->AddListInstance(elsewhere->CreateListInstance()), unitName);
    EXPECT_INTERNAL_ERROR_IN(unbound->SaveLocalStylesChangesToGlobalStorage(document), unitName);

    // An unbound page comes from the constructor without arguments, not from a null document.
    EXPECT_INTERNAL_ERROR_IN(CLocalStyleStorage(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->AddParagraphStyle(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->AddFontStyleByFormatting(nullptr, &formatting, 0), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->AddFontStyleByFormatting(documentStyle, nullptr, 0), unitName);
    // The page does not know this paragraph style, as it was never added.
    EXPECT_INTERNAL_ERROR_IN(page->AddFontStyleByFormatting(foreignStyle, &formatting, FF_BOLD), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->GetAllFontStylesByParagraphStyle(nullptr, fontStyles), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->AddListInstance(nullptr), unitName);
    // The page sees two styles, at 0 and 1.
    EXPECT_INTERNAL_ERROR_IN(page->GetParagraphStyle(2), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->RegisterStyleRole(documentStyle), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->UnregisterStyleRole(nullptr), unitName);
    EXPECT_INTERNAL_ERROR_IN(page->BeginDirectTranslationToGlobalStorage(nullptr), unitName);
    EXPECT_TRUE(page->IsEmpty());
}

TEST_F(LocalStyleStorage, StaysSoundWhenMemoryEnds)
{
    // Prepared outside the attempt, which covers only the work on the two storages.
    IListInstance* const list = elsewhere->CreateListInstance();
    list->SetListTemplate(elsewhere->CreateListTemplate());
    Testing::ExpectSurvivesFailingMemory([&](const Testing::TAttempt& attempt) {
        // New storages for each run, so a failed one cannot affect the next.
        const CPtr<CGlobalStyleStorage> target(new CGlobalStyleStorage);
        const CPtr<CLocalStyleStorage> edited(new CLocalStyleStorage(target));
        attempt([&] {
            addItalic(*edited, edited->AddParagraphStyle(foreignStyle));
            addItalic(*edited, target->GetParagraphStyle(0));
            edited->AddListInstance(list);
            edited->SaveLocalStylesChangesToGlobalStorage(target);
        });
        edited->Check();
        target->Check();
    });
}

TEST_F(LocalStyleStorage, ListsFollowTheTemplateInTheDocument)
{
    IListTemplate* const listTemplate = elsewhere->CreateListTemplate();
    const auto makeList = [&] {
        IListInstance* const list = elsewhere->CreateListInstance();
        list->SetListTemplate(listTemplate);
        return list;
    };
    const IListInstance* const list = page->AddListInstance(makeList());
    // Another page brings the same template into the document first.
    const CPtr<CLocalStyleStorage> otherPage(new CLocalStyleStorage(document));
    otherPage->AddListInstance(makeList());
    otherPage->SaveLocalStylesChangesToGlobalStorage(document);
    document->GetListTemplateRW(listTemplate)->AddLevel();
    // The page's list was added while the document lacked the template, yet it sees the level
    // added there. A private copy would still count 0.
    EXPECT_EQ(list->GetListTemplate()->Count(), 1);
}
