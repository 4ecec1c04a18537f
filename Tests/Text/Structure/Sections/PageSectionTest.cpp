/*
 * Checks the sections of a page: the order in which a section gives its streams, its place among
 * its neighbours, and the reading of archive versions 0 to 5. The fixture adds one section to the
 * structure of a page, and fill() gives it a main text, incuts and a footnote. Expected streams
 * are compared by identifier, so the same check works for a section loaded from an archive.
 */
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/StructuredPage.h"

using Brv::CPtr;

namespace {

constexpr Brv::CRect somewhere{ 10, 20, 300, 400 };

class PageSection : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    // Initialized through the page above, so the page has to be declared first. Each call of
    // newSection() appends to the same structure and so changes which section is last.
    const CPtr<CPageSection> section{ newSection() };
    // What the section has when it is filled, in the order of its streams.
    CPageIncutsGroup* group = nullptr;
    CPageFootnote* footnote = nullptr;

    CPtr<CPageSection> newSection() const { return Brv::CheckedCast<CPageSection>(page.Structure->Add()); }
    // Makes the footnote first and the main text last, so that streams given in order of creation
    // would fail the test. It can run only once for a section, because a second main text is an
    // internal error.
    void fill()
    {
        footnote = section->Footnotes()->AddFootnote();
        footnote->Params()->SetNumber(5);
        group = section->IncutsGroups()->AddGroup();
        group->AddIncut();
        group->AddIncut();
        section->IncutsGroups()->AddGroup()->AddIncut();
        section->CreateMainText();
        section->SetSectionRect(somewhere);
        section->SetLastInDocumentSection(true);
    }
    static std::vector<CPageStreamId> streamsOf(const CPageSection& section)
    {
        Brv::CArray<IPageStream*> streams;
        // The null entry must be cleared by GetAllStreams(); if the section only appended, the
        // loop below would call a method on null.
        streams.Add(nullptr);
        section.GetAllStreams(streams);
        std::vector<CPageStreamId> ids;
        for (const IPageStream* const stream : streams) {
            ids.push_back(stream->GetId());
        }
        return ids;
    }
};

} // namespace

TEST_F(PageSection, GivesItsStreamsInOrder)
{
    EXPECT_TRUE(streamsOf(*section).empty());
    fill();
    CPageIncutsGroups* const groups = section->IncutsGroups();
    // The main text comes first, then the incuts group by group, then the footnotes.
    const std::vector<CPageStreamId> expected = { section->GetMainText()->PageStream()->GetId(),
        group->Item(0)->PageStream()->GetId(), group->Item(1)->PageStream()->GetId(),
        groups->Item(1)->Item(0)->PageStream()->GetId(), footnote->PageStream()->GetId() };
    EXPECT_EQ(streamsOf(*section), expected);

    EXPECT_INTERNAL_ERROR_IN(section->CreateMainText(), L"Text/PageSection");
    section->RemoveMainText();
    EXPECT_INTERNAL_ERROR_IN(section->RemoveMainText(), L"Text/PageSection");
}

TEST_F(PageSection, KnowsItsPlaceOnThePage)
{
    // A lone section is both the first and the last.
    EXPECT_TRUE(section->IsFirstOnPage() && section->IsLastOnPage());
    newSection();
    const auto last = newSection();
    EXPECT_TRUE(section->IsFirstOnPage() && !section->IsLastOnPage());
    EXPECT_TRUE(!last->IsFirstOnPage() && last->IsLastOnPage());
    EXPECT_TRUE(!page.Structure->Item(1)->IsFirstOnPage() && !page.Structure->Item(1)->IsLastOnPage());
}

TEST_F(PageSection, ReadsAllVersions)
{
    fill();
    // Belongs to the structure and not to the section, but records before version 4 list artefacts
    // among the contents of a section.
    const CPtr<IArtefact> artefact = page.Structure->AddArtefact();
    for (int version = 0; version <= 5; version++) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            if (version == 1) {
                // Version 1 has its identifier as a string, and the loaded section doesn't take it
                // over; from version 2 on the identifier is restored.
                archive << Brv::CUnicodeString(L"{00000001-0000-0000-0000-000000000000}");
            } else if (version >= 2) {
                archive << section->GetId();
            }
            if (version >= 3) {
                // The lowest bit marks the last section in the document. The highest one has no
                // meaning here and is there to show that it survives.
                archive << 0x80000001u;
            }
            if (version == 0) {
                archive << somewhere << true << false;
            }
            if (version >= 4) {
                archive << true << *section->GetMainText() << *section->IncutsGroups() << *section->Footnotes();
            } else {
                // By their kinds, in the order in which they were made.
                archive << 5 << '\1' << *group << '\2' << *footnote << '\3' << *artefact;
                archive << '\1' << *section->IncutsGroups()->Item(1) << '\0' << *section->GetMainText();
            }
            if (version >= 5) {
                archive << somewhere;
            }
        });
        const int artefactsBefore = page.Structure->ArtefactsCount();
        const auto loaded = newSection();
        // Set before loading so that versions below 5 prove that they reset it. Version 0 does
        // have a rectangle, but it isn't used.
        loaded->SetSectionRect(somewhere);
        Testing::LoadBytes(bytes, *loaded);
        EXPECT_EQ(streamsOf(*loaded), streamsOf(*section));
        EXPECT_EQ(loaded->Footnotes()->Item(0)->Params()->GetNumber(), 5);
        EXPECT_EQ(loaded->GetId() == section->GetId(), version >= 2);
        EXPECT_EQ(loaded->IsLastInDocumentSection(), version >= 3);
        EXPECT_EQ(loaded->GetSectionRect(), version >= 5 ? somewhere : Brv::CRect());
        // The artefact of an old record goes to the page structure, which therefore grows by one.
        EXPECT_EQ(page.Structure->ArtefactsCount() - artefactsBefore, version >= 4 ? 0 : 1);
        // Flags that nobody knows stay.
        EXPECT_EQ(Testing::StoredBytes(*loaded) == bytes, version == 5);
    }
    // A version 0 record with an empty rectangle, two false flags and one object of kind 4, while
    // the known kinds are 0 to 3.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 01 00 00 00 04"),
        *newSection()), Brv::ERR_BAD_ARCHIVE);
}
