/*
 * Exercises the list parameters of a paragraph: which list it belongs to, its level, and a number
 * for each level up to that one. The list is remembered by identifier and looked up in the style
 * storage, so the tests move parameters between storages, archives, pages and documents and check
 * when that lookup succeeds, above all in Init. A sink records the change reports, and the archive
 * tests compare stored bytes and feed in damaged ones. The last test covers the parameters of a
 * list style, which hold a template and a level.
 */
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/ListParams.h"
#include "Text/Formatting/ListStyleParams.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace {

constexpr const wchar_t* unitName = L"Text/ListParams";

// Writes one change as the level before and after it, so going from no level to level 1 reads
// (-1:1). A report without its partner would leave an open or stray bracket in the log.
struct CSink : IListParamsNotification {
    std::string Log;

    void NotifyBeforeChange(IListParams* sender) override { Log += '(' + std::to_string(sender->GetLevelIndex()); }
    void NotifyAfterChange(IListParams* sender) override { Log += ':' + std::to_string(sender->GetLevelIndex()) + ')'; }
    // Empties the log as it returns it, so each check sees only the changes since the last one.
    std::string Take() { return std::exchange(Log, {}); }
};

std::vector<int> numbersOf(const IListParams& params)
{
    std::vector<int> numbers;
    for (int i = 0; i <= params.GetLevelIndex(); i++) {
        numbers.push_back(params.GetRealListNumber(i));
    }
    return numbers;
}

// An item "4, 2" of the list.
void fill(IListParams& params, const IListInstance* instance)
{
    params.SetListInstance(instance);
    params.SetLevelIndex(1);
    params.SetRealListNumber(0, 4);
    params.SetRealListNumber(1, 2);
}

} // namespace

TEST(ListParams, HoldANumberForEachLevel)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    CListParams params(storage);
    EXPECT_TRUE(params.IsEmpty());
    EXPECT_EQ(params.GetLevelIndex(), -1);
    EXPECT_INTERNAL_ERROR_IN(params.GetRealListNumber(0), unitName);

    params.SetLevelIndex(2);
    EXPECT_EQ(numbersOf(params), (std::vector{ -1, -1, -1 }));
    params.SetRealListNumber(0, 4);
    // Level 0 keeps its 4 through going down and up again; the levels that come back start at -1.
    params.SetLevelIndex(1);
    params.SetLevelIndex(3);
    EXPECT_EQ(numbersOf(params), (std::vector{ 4, -1, -1, -1 }));
    // -1 is what an empty object reports, but it cannot be set as a level.
    for (const int level : { -1, 9 }) {
        EXPECT_INTERNAL_ERROR_IN(params.SetLevelIndex(level), unitName);
        EXPECT_INTERNAL_ERROR_IN(params.SetRealListNumber(level, 1), unitName);
    }
    params.CleanWithouNotify();
    EXPECT_EQ(params.GetLevelIndex(), -1);
}

TEST(ListParams, KeepAListOfAnotherStorage)
{
    const Brv::CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const IListInstance* const foreign = other->CreateListInstance();
    CListParams params(storage);
    // The storage takes in the list under the same identifier, which lets the reopened parameters
    // find it.
    params.SetListInstance(foreign);
    EXPECT_EQ(params.GetListInstance(), storage->GetListInstanceById(foreign->GetId()));

    CListParams reopened(storage);
    Testing::LoadBytes(Testing::StoredBytes(params), reopened);
    EXPECT_FALSE(reopened.IsEmpty());
}

TEST(ListParams, ReportWhatChanges)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const IListInstance* const instance = storage->CreateListInstance();
    CListParamsWithNotify params(storage);
    CSink sink;
    params.Advise(&sink, 0);
    params.SetListInstance(instance);
    EXPECT_EQ(sink.Take(), "(-1:-1)");
    params.SetLevelIndex(1);
    EXPECT_EQ(sink.Take(), "(-1:1)");
    params.SetRealListNumber(1, 7);
    EXPECT_EQ(sink.Take(), "(1:1)");

    // Taken while the list, level 1 and the number 7 are set, and loaded further down once the
    // list is gone.
    const Testing::CBytes bytes = Testing::StoredBytes(params);
    CListParams same(storage);
    same.CopyFrom(&params);
    // Setting what is already there, one by one or by a copy, reports nothing.
    params.SetListInstance(instance);
    params.SetLevelIndex(1);
    params.SetRealListNumber(1, 7);
    params.CopyFrom(&same);
    EXPECT_EQ(sink.Take(), "");

    params.Clean();
    // Clean reports even when there is nothing left to clean.
    params.Clean();
    EXPECT_EQ(sink.Take(), "(1:-1)(-1:-1)");
    params.CopyFrom(&same);
    EXPECT_EQ(sink.Take(), "(-1:1)");
    storage->DeleteAllLists();
    Testing::LoadBytes(bytes, params);
    // The stored level is 1, but the list no longer exists, so loading ends with empty parameters
    // and one report.
    EXPECT_EQ(sink.Take(), "(1:-1)");
    EXPECT_INTERNAL_ERROR_IN(params.SetListInstance(nullptr), unitName);
    EXPECT_EQ(sink.Take(), "");
}

TEST(ListParams, BringTheirListIntoAnotherStorage)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const Brv::CPtr<CGlobalStyleStorage> other(new CGlobalStyleStorage);
    CListParams source(storage);
    fill(source, storage->CreateListInstance());
    CListParams copy(other);
    copy.CopyFrom(&source);
    ASSERT_NE(copy.GetListInstance(), nullptr);
    EXPECT_NE(copy.GetListInstance(), source.GetListInstance());
    EXPECT_EQ(copy.GetListInstance(), other->GetListInstanceById(source.GetListInstance()->GetId()));
    EXPECT_EQ(numbersOf(copy), (std::vector{ 4, 2 }));

    CListParams second(other);
    second.CopyFrom(&source);
    EXPECT_EQ(second.GetListInstance(), copy.GetListInstance());

    CListParams withoutStorage(nullptr);
    withoutStorage.CopyFrom(&source);
    // Without a storage the list cannot be looked up, yet its identifier is kept: the two compare
    // equal, and Init finds the list once a storage is set.
    EXPECT_TRUE(withoutStorage.IsEmpty());
    EXPECT_TRUE(withoutStorage.IsEqual(&source));
    withoutStorage.SetStyleStorage(other);
    withoutStorage.Init();
    EXPECT_EQ(withoutStorage.GetListInstance(), copy.GetListInstance());
    EXPECT_INTERNAL_ERROR_IN(copy.CopyFromWithouNotify(nullptr), unitName);
}

TEST(ListParams, FollowTheirListIntoTheDocument)
{
    const Brv::CPtr<CGlobalStyleStorage> document(new CGlobalStyleStorage);
    const Brv::CPtr<CLocalStyleStorage> page(new CLocalStyleStorage(document));
    const COwnerAnchor<IStyleStorage> pageAnchor(page);
    const CListInstance original(pageAnchor.Link());
    CListParams params(page);
    fill(params, page->AddListInstance(&original));
    page->SaveLocalStylesChangesToGlobalStorage(document);
    const IListInstance* const moved = document->GetListInstanceById(original.GetId());
    ASSERT_NE(moved, nullptr);
    // The parameters follow to the document's instance as soon as the page is saved, before Init
    // is called.
    EXPECT_EQ(params.GetListInstance(), moved);
    params.Init();
    EXPECT_EQ(params.GetListInstance(), moved);

    document->DeleteAllLists();
    // Deleting the lists is noticed only when Init looks the list up again.
    EXPECT_EQ(params.GetListInstance(), moved);
    params.Init();
    EXPECT_TRUE(params.IsEmpty());
    EXPECT_EQ(params.GetLevelIndex(), -1);
}

TEST(ListParams, WaitForTheDocumentToFindTheirList)
{
    const Brv::CPtr<CGlobalStyleStorage> document(new CGlobalStyleStorage);
    CListParams source(document);
    fill(source, document->CreateListInstance());
    const Testing::CBytes bytes = Testing::StoredBytes(source);

    const Brv::CPtr<CLocalStyleStorage> page(new CLocalStyleStorage);
    CListParams loaded(page);
    Testing::LoadBytes(bytes, loaded);
    loaded.Init();
    EXPECT_TRUE(loaded.IsEmpty());
    // Parameters that look empty still store the list and its numbers, so saving an unbound page
    // loses nothing.
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);
    page->Init(document);
    loaded.Init();
    EXPECT_EQ(loaded.GetListInstance(), source.GetListInstance());
}

TEST(ListParams, KeepTheirArchiveForm)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const COwnerAnchor<IStyleStorage> anchor(storage);
    // A fixed identifier keeps the bytes equal from run to run.
    const CListInstance original(anchor.Link(), L"{1}");
    CListParams params(storage);
    fill(params, storage->AddListInstance(&original));
    const Testing::CBytes bytes = Testing::StoredBytes(params);
    Testing::ExpectGolden("ListParams", bytes);

    // A level without its numbers, or beyond the last one.
    for (const char* const damaged : { "00 01 00 00 00 00 01 00 00 00 00 00 00 00", "00 FE FF FF FF 00 00 00 00 00" }) {
        EXPECT_CHECK(Testing::LoadBytes(Testing::Hex(damaged), params), Brv::ERR_BAD_ARCHIVE);
        // A failed load must leave the earlier contents as they were.
        EXPECT_EQ(Testing::StoredBytes(params), bytes);
    }
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        CListParams loaded(storage);
        archive >> loaded;
        // Whatever a damaged archive loads as, a number must be readable for every level up to the
        // reported one.
        numbersOf(loaded);
    });
}

TEST(ListStyleParams, HoldATemplateAndALevel)
{
    const CListTemplate listTemplate;
    CListStyleParams params;
    EXPECT_TRUE(params.IsEmpty());
    EXPECT_EQ(params.GetLevelIndex(), -1);
    params.SetListTemplate(&listTemplate);
    params.SetLevelIndex(3);
    EXPECT_INTERNAL_ERROR_IN(params.SetListTemplate(nullptr), L"Text/ListStyleParams");

    CListStyleParams loaded;
    Testing::LoadBytes(Testing::StoredBytes(params), loaded);
    EXPECT_EQ(loaded.GetListTemplateId(), listTemplate.GetId());
    EXPECT_EQ(loaded.LevelIndex(), 3);
    loaded.Clean();
    EXPECT_TRUE(loaded.IsEmpty());
    EXPECT_EQ(loaded.LevelIndex(), -1);
}
