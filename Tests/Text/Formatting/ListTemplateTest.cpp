/*
 * Covers list templates, whose levels number themselves from 0 and which keep their identifier
 * through copies and cleaning, and list instances, which refer to a template of their storage. An
 * instance stores the identifier of its template and finds the object again through the storage,
 * so a page must be bound to its document first. Many checks compare stored bytes, which takes in
 * all that the archive holds.
 */
#include "Languages/Unicode.h"
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <gtest/gtest.h>

namespace {

// Adds three levels whose values differ from those of a fresh level, so a field lost in a copy or
// an archive shows up. The third bullet needs more than 16 bits.
void fill(IListTemplate& listTemplate)
{
    for (const wchar_t bullet : { L'-', L'*', L'\x1F600' }) {
        IListLevel* const level = listTemplate.AddLevel();
        level->SetNumberingStyle(NS_BULLET);
        level->SetStartNumber(5);
        level->SetBulletSymbol(bullet);
        level->SetResetLevel(0);
        level->SetTemplateText(L"%0)");
    }
}

} // namespace

TEST(ListTemplate, NumbersItsLevelsInOrder)
{
    CListTemplate listTemplate;
    const Brv::CUnicodeString id = listTemplate.GetId();
    // The length of a GUID in braces: 32 digits, 4 hyphens and 2 braces.
    EXPECT_EQ(id.Length(), 38);
    EXPECT_FALSE(id == CListTemplate().GetId());
    for (int i = 0; i < 3; i++) {
        EXPECT_EQ(listTemplate.AddLevel()->GetLevelIndex(), i);
    }
    const IListLevel* const level = listTemplate.Item(2);
    EXPECT_EQ(level->GetNumberingStyle(), NS_NONE);
    EXPECT_EQ(level->GetStartNumber(), 0);
    EXPECT_EQ(level->GetBulletSymbol(), Unicode::GetSymbol(L"blt"));
    EXPECT_EQ(level->GetResetLevel(), -1);
    EXPECT_TRUE(level->GetTemplateText().IsEmpty());

    listTemplate.Clean();
    EXPECT_EQ(listTemplate.Count(), 0);
    // Cleaning removes the levels, not the identity that list instances refer to.
    EXPECT_EQ(listTemplate.GetId(), id);
}

TEST(ListTemplate, CopiesShareTheIdentifier)
{
    CListTemplate source;
    fill(source);
    const CListTemplate copy(&source);
    EXPECT_EQ(copy.GetId(), source.GetId());
    EXPECT_EQ(Testing::StoredBytes(copy), Testing::StoredBytes(source));
    EXPECT_EQ(copy.Item(2)->GetLevelIndex(), 2);
    EXPECT_EQ(copy.Item(2)->GetBulletSymbol(), L'\x1F600');
    EXPECT_INTERNAL_ERROR_IN(CListTemplate(nullptr), L"Text/ListTemplate");
}

TEST(ListTemplate, LoadsOverWhatItHeld)
{
    CListTemplate source;
    fill(source);
    const Testing::CBytes bytes = Testing::StoredBytes(source);
    CListTemplate loaded;
    fill(loaded);
    // Six levels are there before loading, so any left over or appended to would show in the
    // bytes.
    fill(loaded);
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);
    EXPECT_EQ(loaded.Item(2)->GetLevelIndex(), 2);
    // Bullets are stored in 16 bits.
    EXPECT_EQ(loaded.Item(2)->GetBulletSymbol(), L'\xF600');
}

TEST(ListTemplate, KeepsItsArchiveForm)
{
    // Written by hand, as a template made in code gets a new identifier each time and its bytes
    // would not repeat.
    const Testing::CBytes record = Testing::StoreWith([](Brv::CArchive& archive) {
        CListLevel level(1);
        level.SetNumberingStyle(NS_CIRCLED);
        level.SetStartNumber(7);
        level.SetTemplateText(L"%1.");
        archive.SerializeVersion(0);
        archive << Brv::CUnicodeString(L"{0}") << 1 << level;
    });
    CListTemplate listTemplate;
    Testing::LoadBytes(record, listTemplate);
    EXPECT_EQ(listTemplate.Item(0)->GetStartNumber(), 7);
    Testing::ExpectArchiveForm("ListTemplate", listTemplate, [] { return CListTemplate(); });
}

TEST(ListInstance, UsesATemplateOfItsStorageOnly)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const COwnerAnchor<IStyleStorage> anchor(storage);
    CListInstance instance(anchor.Link());
    EXPECT_EQ(instance.GetListTemplate(), nullptr);
    const IListTemplate* const listTemplate = storage->CreateListTemplate();
    instance.SetListTemplate(listTemplate);

    CListTemplate foreign;
    // The copy has the right identifier but is not the object the storage holds, so it is refused
    // like a stranger.
    const CListTemplate copy(listTemplate);
    for (const IListTemplate* const unknown : std::initializer_list<const IListTemplate*>{ &foreign, &copy, nullptr }) {
        EXPECT_INTERNAL_ERROR_IN(instance.SetListTemplate(unknown), L"Text/ListInstance");
        // A refused template leaves the earlier one in place.
        EXPECT_EQ(instance.GetListTemplate(), listTemplate);
    }
    EXPECT_INTERNAL_ERROR_IN(CListInstance(COwnerLink<IStyleStorage>()), L"Text/ListInstance");
}

TEST(ListInstance, FindsItsTemplateWhenTheStorageIsBound)
{
    const Brv::CPtr<CGlobalStyleStorage> document(new CGlobalStyleStorage);
    const COwnerAnchor<IStyleStorage> anchor(document);
    const IListTemplate* const listTemplate = document->CreateListTemplate();
    CListInstance source(anchor.Link());
    source.SetListTemplate(listTemplate);
    const Testing::CBytes bytes = Testing::StoredBytes(source);

    CListInstance loaded(anchor.Link());
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded.GetListTemplate(), listTemplate);
    EXPECT_EQ(loaded.GetId(), source.GetId());
    // Init is refused once the template has been found.
    EXPECT_INTERNAL_ERROR_IN(loaded.Init(), L"Text/ListInstance");

    const Brv::CPtr<CLocalStyleStorage> page(new CLocalStyleStorage);
    const COwnerAnchor<IStyleStorage> pageAnchor(page);
    CListInstance ofPage(pageAnchor.Link());
    Testing::LoadBytes(bytes, ofPage);
    EXPECT_EQ(ofPage.GetListTemplate(), nullptr);
    // The template is unknown until the page has a document, but its identifier is stored
    // unchanged.
    EXPECT_EQ(Testing::StoredBytes(ofPage), bytes);
    page->Init(document);
    // Must come after the page is bound, since the lookup goes through the page to its document.
    ofPage.Init();
    EXPECT_EQ(ofPage.GetListTemplate(), listTemplate);
}

TEST(ListInstance, GoesOnWithoutATemplateThatIsGone)
{
    const Brv::CPtr<CGlobalStyleStorage> storage(new CGlobalStyleStorage);
    const COwnerAnchor<IStyleStorage> anchor(storage);
    CListInstance source(anchor.Link());
    source.SetListTemplate(storage->CreateListTemplate());
    const Testing::CBytes bytes = Testing::StoredBytes(source);
    storage->DeleteAllLists();

    CListInstance loaded(anchor.Link());
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded.GetListTemplate(), nullptr);
    // The storage is bound and does not know the template, so the reference is given up: the bytes
    // equal those of an instance that never had one.
    EXPECT_EQ(Testing::StoredBytes(loaded), Testing::StoredBytes(CListInstance(anchor.Link(), source.GetId())));
}
