/*
 * Writes the record of a page structure by hand for versions 0 to 10 and checks what loading makes
 * of each. The fixture fills one page with a part of each kind, and its records are composed from
 * those parts, so a loaded structure can be compared with known values. Further tests check that
 * the stored bytes don't depend on binding, and that records with a wrong version or count are
 * refused.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Properties.h"
#include "Support/StructuredPage.h"
#include "Support/Styles.h"

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStructure";
constexpr Brv::CRect pageRect{ 10, 20, 3000, 4000 };
constexpr Brv::CRect margins{ 1, 2, 3, 4 };

class PageStructureArchive : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    CPageStructure* const structure = page.Structure;

    PageStructureArchive()
    {
        CPageStream* const stream = page.NewMainText();
        stream->Add(page.NewPicture());
        stream->Add(page.NewPicture());
        structure->AddLinkFromTargetToFootnote(L"target", structure->Item(0)->Footnotes()->AddFootnote());
        structure->CreateRunningTitle(true)->SetRect({ 1, 1, 9, 2 });
        structure->CreateRunningTitle(false)->SetRect({ 1, 8, 9, 9 });
        structure->AddArtefact();
        structure->AddBackgroundLayer();
        structure->AddBlackSeparator();
        structure->SetProperty(L"property", Testing::NewInt(5));
    }

    // Builds the record in the order in which it is read: a field added by a later version can
    // stand before older ones, so each has its own condition at its place. The steps must keep
    // this order.
    Testing::CBytes bytesOf(int version) const
    {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version >= 1) {
                // The qualified call writes the properties alone, not the whole structure.
                structure->CPropertySetImpl::Serialize(archive);
            }
            if (version >= 2) {
                archive << pageRect;
            }
            if (version >= 10) {
                archive.WriteSmallValue(300);
                archive.WriteSmallValue(2);
            }
            if (version >= 6) {
                // The flag behind the series identifier is the one that makes the page odd.
                archive << Testing::MakeId<CRunningTitleSeriesId>(L"{00000001-0000-0000-0000-000000000000}") << true;
            }
            archive << 1 << *structure->Item(0);
            // Version 8 alone has no running titles. Elsewhere a flag says whether a title
            // follows.
            if (version != 8) {
                archive << true << *structure->GetHeader() << true << *structure->GetFooter();
            }
            if (version >= 3) {
                archive << 1 << *structure->GetArtefact(0);
            }
            if (version >= 7) {
                archive << 1 << *structure->GetBackgroundLayer(0) << 1 << *structure->GetBlackSeparator(0);
            }
            if (version >= 4) {
                archive << margins;
            }
            if (version >= 5) {
                // The highest bit is set to show that the flags are read back as 32 unsigned bits.
                archive << 0x80000001u;
            }
        });
    }
    // The form with the same identifiers at each run.
    Testing::CBytes bytesWithFixedIds() const
    {
        // New parts get new GUIDs, which would make the bytes differ from run to run. Each is
        // looked up in the finished record and overwritten in place with a small number: 1 for the
        // section, 2 for its main text, up to 6 for the artefact's stream.
        Testing::CBytes bytes = bytesOf(10);
        unsigned char number = 0;
        const auto fix = [&](const auto& id) {
            const GUID old = id.GetGuid();
            const GUID fixed{ ++number, 0, 0, {} };
            const auto* const oldBytes = reinterpret_cast<const unsigned char*>(&old);
            // This works because the record holds a GUID just as it lies in memory.
            const auto place = std::search(bytes.begin(), bytes.end(), oldBytes, oldBytes + sizeof(old));
            // A failed assertion returns from the lambda alone, which skips the copy to a place
            // that doesn't exist.
            ASSERT_NE(place, bytes.end());
            std::memcpy(&*place, &fixed, sizeof(fixed));
        };
        CPageSection* const section = structure->Item(0);
        CPageStream* const stream = section->GetMainText()->PageStream();
        fix(section->GetId());
        fix(stream->GetId());
        fix(stream->Item(0)->GetPageElementId());
        fix(stream->Item(1)->GetPageElementId());
        fix(section->Footnotes()->Item(0)->PageStream()->GetId());
        fix(structure->GetArtefact(0)->PageStream()->GetId());
        return bytes;
    }
};

} // namespace

TEST_F(PageStructureArchive, ArchiveForm)
{
    const auto make = [] { return CPtr<CPageStructure>(new CPageStructure); };
    const auto loaded = make();
    // The bytes go through a structure first, so what is compared is what it stores after reading
    // them.
    Testing::LoadBytes(bytesWithFixedIds(), *loaded);
    Testing::ExpectArchiveForm("PageStructure", *loaded, make);
}

TEST_F(PageStructureArchive, IsTheSameWhetherBoundOrNot)
{
    const auto bytes = Testing::StoredBytes(*structure);
    structure->Unload();
    // Unbinding turns the elements into bare records, which are stored in the same way.
    EXPECT_EQ(Testing::StoredBytes(*structure), bytes);
    page.Bind();
    EXPECT_EQ(Testing::StoredBytes(*structure), bytes);
    // Loaded while bound, it is bound again.
    Testing::LoadBytes(bytes, *structure);
    EXPECT_TRUE(structure->IsLoaded());
    EXPECT_EQ(Testing::Drawing(*structure->Item(0)->GetMainText()->PageStream()), "PP");
    EXPECT_EQ(Testing::StoredBytes(*structure), bytes);
}

TEST_F(PageStructureArchive, ReadsAllVersions)
{
    for (int version = 0; version <= 10; version++) {
        SCOPED_TRACE(version);
        const CPtr<CPageStructure> loaded(new CPageStructure);
        // A structure has to know its page before it can be bound.
        loaded->Init(page.PageId);
        loaded->Load(page.Storage, page.TitleSeries, page.FootnoteSeries);
        // From here on the structure gets values unlike those in the record, so that leftovers
        // show after loading.
        loaded->SetProperty(L"old", Testing::NewInt(1));
        loaded->SetPageRect(margins, { 8, 9 });
        loaded->SetMargins(pageRect);
        loaded->SetPageBorderFlags(7);
        loaded->CreateRunningTitle(true);
        loaded->AddArtefact();
        loaded->AddBackgroundLayer();
        loaded->AddBackgroundLayer();
        loaded->AddBlackSeparator();
        const auto bytes = bytesOf(version);
        Testing::LoadBytes(bytes, *loaded);

        // The property in the record replaces the old one. Version 0 has none, and the old one
        // goes all the same.
        EXPECT_EQ(Testing::NamesOf(*loaded).size(), version >= 1 ? 1u : 0u);
        EXPECT_EQ(loaded->GetProperty(L"old"), nullptr);
        // A rectangle missing from the record is emptied, not kept.
        EXPECT_EQ(loaded->GetPageRect(), version >= 2 ? pageRect : Brv::CRect());
        // These two stay, where the record has none.
        EXPECT_EQ(loaded->GetPageSizeParams(), version >= 10 ? (CPageSizeParams{ 300, 2 }) : (CPageSizeParams{ 8, 9 }));
        EXPECT_EQ(loaded->BackgroundLayersCount(), version >= 7 ? 1 : 2);
        EXPECT_EQ(loaded->IsPageOdd(), version >= 6);
        // The target is found in each version, since it is stored with the footnote inside the
        // section.
        EXPECT_NE(loaded->GetFootnoteByHyperlinkTarget(L"target"), nullptr);
        EXPECT_EQ(loaded->GetHeader() != nullptr, version != 8);
        EXPECT_EQ(loaded->GetFooter() != nullptr, version != 8);
        // The artefact added above is dropped even where the record has no list of them.
        EXPECT_EQ(loaded->ArtefactsCount(), version >= 3 ? 1 : 0);
        EXPECT_EQ(loaded->BlackSeparatorsCount(), version >= 7 ? 1 : 0);
        EXPECT_EQ(loaded->GetMargins(), version >= 4 ? margins : Brv::CRect());
        EXPECT_EQ(loaded->GetPageBorderFlags(), version >= 5 ? 0x80000001u : 0u);
        EXPECT_EQ(Testing::Drawing(*loaded->Item(0)->GetMainText()->PageStream()), "PP");
        // Storing uses the newest form, so just version 10 gives back the bytes that were read.
        EXPECT_EQ(Testing::StoredBytes(*loaded) == bytes, version == 10);
    }
    // 0B is version 11, one more than the newest. The refused record leaves the structure bound.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("0B"), *structure), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_TRUE(structure->IsLoaded());
    // A version 0 record starts with the number of sections, here -1.
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(Testing::Hex("00 FF FF FF FF"), *structure), unitName);
}
