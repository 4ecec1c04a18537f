/*
 * Checks the archive form of a document section and of what it owns: page sections, main text,
 * incuts groups, footnotes and streams. For the current version an empty section is compared with
 * an archive written by hand, and a filled one goes through ExpectArchiveForm. Older versions are
 * written by hand too, with storeHead giving the part in front of the members, and then loaded.
 * Some targets are given other values beforehand, so that a default found afterwards must have
 * been put there by the load.
 */
#include "Text/Document/Archived/DocumentSerializableSection.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/Styles.h"
#include "Text/Structure/IPageStream.h"

using namespace Brv;

namespace {

constexpr const wchar_t* firstId = L"{00000001-0000-0000-0000-000000000000}";
constexpr const wchar_t* secondId = L"{00000002-0000-0000-0000-000000000000}";

CPtr<CDocumentSerializableSection> makeSection()
{
    return new CDocumentSerializableSection;
}

// What a section of this version begins with, up to its members.
void storeHead(CArchive& archive, int version)
{
    archive.WriteSmallValue(version);
    // Versions 0 and 1 have no border flags, and a section loaded from them ends up with 0 instead
    // of this 5.
    if (version >= 2) {
        archive << 5u;
    }
    archive << 2;
    // Version 0 holds the identifier as text, which the load has to convert itself, while later
    // versions hold it as MakeId gives it. In both cases the second entry must come out as a null
    // identifier and not as an error.
    for (const auto& [pageId, id] : { std::pair(7u, firstId), std::pair(9u, L"no identifier") }) {
        if (version == 0) {
            archive << pageId << CUnicodeString(id);
        } else {
            archive << CPageAndPageSection{ pageId, Testing::MakeId<CPageSectionId>(id) };
        }
    }
    if (version >= 6) {
        archive.WriteSmallValue(1);
        archive.WriteSmallValue(2);
    }
    archive << CSize{ 100, 200 } << CRect(1, 2, 3, 4) << true;
    // Each field may be written only from the version that introduced it, or the load would take
    // its bytes for the field that follows.
    if (version >= 3) {
        archive << CRect();
    }
}

} // namespace

TEST(DocumentSerializableSection, ArchiveForm)
{
    const CPtr<CDocumentSerializableSection> section = makeSection();
    EXPECT_EQ(Testing::StoredBytes(*section), Testing::StoreWith([](CArchive& archive) {
        archive.SerializeVersion(6);
        archive << 0u << 0;
        archive.WriteSmallValue(5);
        archive.WriteSmallValue(0);
        archive << CSize() << CRect() << false << CRect() << false;
        // A section without members ends in two empty lists, each a version and a count of 0, just
        // as the version 5 archive in the next test does.
        for (int i = 0; i < 2; i++) {
            archive.SerializeVersion(0);
            archive << 0;
        }
    }));

    section->Geometry = { { 100, 200 }, { 1, 2 }, { 1, 2, 3, 4 }, true, 5 };
    section->AddPageSection(7, Testing::MakeId<CPageSectionId>(firstId));
    section->CreateMainText().Params->SetRtl(true);
    section->MainText()->Stream->AddPageStream(7, Testing::MakeId<CPageStreamId>(firstId));
    section->MainText()->Stream->AddPageStream(9, Testing::MakeId<CPageStreamId>(secondId));
    // This reference is used again at the end of the test, after a second group was added, so
    // AddIncutsGroup must not move the groups already there.
    CDocumentSerializableIncutsGroup& group = section->AddIncutsGroup();
    group.Params()->SetLeftMargin(6);
    group.AddIncut().Params->SetBorderFlags(7);
    group.AddIncut().Stream->TextOrientation()->SetKind(1);
    // This group stays empty, for a group without incuts has to keep its place in the archive too.
    section->AddIncutsGroup();
    section->AddFootnote().Params->SetNumber(8);
    Testing::ExpectArchiveForm("DocumentSerializableSection", *section, makeSection);

    EXPECT_TRUE(section->HasPageSection(Testing::MakeId<CPageSectionId>(firstId)));
    // The section does contain this identifier, but as a page stream of its main text, which must
    // not count as a page section.
    EXPECT_FALSE(section->HasPageSection(Testing::MakeId<CPageSectionId>(secondId)));
    // The group measures from the margins of its section.
    EXPECT_EQ(group.Params()->GetHorizontalOffset(IGHR_Page), 1);
}

TEST(DocumentSerializableSection, ReadsOldVersions)
{
    for (int version = 0; version <= 5; version++) {
        const CPtr<CDocumentSerializableSection> section = makeSection();
        // Versions 0 to 5 don't store these parameters, so the load has to put the defaults back
        // in place of the 8s.
        section->Geometry.PageSizeParams = { 8, 8 };
        Testing::LoadWith(Testing::StoreWith([&](CArchive& archive) {
            storeHead(archive, version);
            // Version 5 already keeps its members apart by kind, and here it has none. Versions 0
            // to 4 hold a single list in which the kind comes before each member.
            if (version >= 5) {
                archive << false;
                archive.SerializeVersion(0);
                archive << 0;
                archive.SerializeVersion(0);
                archive << 0;
                return;
            }
            // A list of all kinds of members; the last main text counts, and artefacts have nothing.
            CDocumentSerializableMainText mainText;
            CDocumentSerializableFootnote footnote;
            // The count includes the artefact, although nothing but its kind is written for it.
            archive << 5;
            archive.WriteSmallValue(ST_MAIN_TEXT);
            archive << mainText;
            archive.WriteSmallValue(ST_FOOTNOTE);
            archive << footnote;
            archive.WriteSmallValue(ST_INCUT);
            archive << CDocumentSerializableIncutsGroup({});
            archive.WriteSmallValue(ST_ARTEFACT);
            archive.WriteSmallValue(ST_MAIN_TEXT);
            // Changed only after the first copy was written, so the 3 tells the last main text
            // from the first.
            mainText.Params->SetWhiteGapBefore(3);
            archive << mainText;
        }), [&](CArchive& archive) {
            section->Serialize(archive);
            // A field read in the wrong version shifts all that follows, which would show here as
            // bytes left over.
            EXPECT_EQ(archive.GetUnreadLength(), 0);
        });
        // Stops the test here on a wrong size, as the next lines index both entries.
        ASSERT_EQ(section->PageSections().Size(), 2);
        EXPECT_EQ(section->PageSections()[0].PageId, 7);
        EXPECT_EQ(section->PageSections()[0].Id, Testing::MakeId<CPageSectionId>(firstId));
        EXPECT_TRUE(section->PageSections()[1].Id.IsNull());
        EXPECT_EQ(section->Geometry.PageBorderFlags, version >= 2 ? 5 : 0);
        EXPECT_EQ(section->Geometry.PageSizeParams, CPageSizeParams());
        EXPECT_EQ(section->Geometry.Margins, CRect(1, 2, 3, 4));
        if (version < 5) {
            ASSERT_NE(section->MainText(), nullptr);
            EXPECT_EQ(section->MainText()->Params->GetWhiteGapBefore(), 3);
            EXPECT_EQ(section->IncutsGroups().Size(), 1);
            EXPECT_EQ(section->Footnotes().Size(), 1);
        }
    }
}

TEST(DocumentSerializableStream, ReadsOldVersions)
{
    const CPtr<CDocumentSerializableStream> stream(new CDocumentSerializableStream);
    // Gives the load something to reset: the kind must be -1 afterwards, not this 1.
    stream->TextOrientation()->SetKind(1);
    Testing::LoadBytes(Testing::StoreWith([](CArchive& archive) {
        archive.WriteSmallValue(0);
        archive << 2 << 3u << CUnicodeString(firstId) << 4u << CUnicodeString();
    }), *stream);
    ASSERT_EQ(stream->PageStreams().Size(), 2);
    EXPECT_EQ(stream->PageStreams()[0].Id, Testing::MakeId<CPageStreamId>(firstId));
    EXPECT_EQ(stream->PageStreams()[1].PageId, 4);
    EXPECT_TRUE(stream->PageStreams()[1].Id.IsNull());
    // Older streams know no orientation.
    EXPECT_EQ(stream->TextOrientation()->GetKind(), -1);
    // The count reads as -1 in signed 32 bits and has to be refused as a bad archive.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("01 FF FF FF FF"), *stream), ERR_BAD_ARCHIVE);
}

// Groups had one incut, and footnotes their targets beside their parameters.
TEST(DocumentSerializableMembers, ReadOldVersions)
{
    const CPtr<Image::IRegion> region = Image::CreateRegion({ 10, 20, 30, 40 });
    for (const int version : { 0, 1 }) {
        CDocumentSerializableIncutsGroup group({});
        Testing::LoadBytes(Testing::StoreWith([&](CArchive& archive) {
            archive.WriteSmallValue(version);
            // Version 0 has one small value more in front. The load only has to step over it, and
            // the 77 is expected nowhere.
            if (version == 0) {
                archive.WriteSmallValue(77);
            }
            const CPtr<CDocumentSerializableStream> stream(new CDocumentSerializableStream);
            stream->AddPageStream(5, {});
            // No count is written: stream, small value and region follow each other directly, and
            // the load has to make exactly one incut of them.
            archive << *stream;
            archive.WriteSmallValue(0);
            archive << *region;
        }), group);
        ASSERT_EQ(group.Incuts().Size(), 1);
        EXPECT_EQ(group.Incuts()[0].Stream->PageStreams()[0].PageId, 5);
        EXPECT_TRUE(group.Incuts()[0].Params->GetRegionFromPage()->IsEqual(region));
    }

    // The same footnote is source and target, which works because the bytes are complete before
    // LoadBytes is called. Its parameters are stored with the target "own", the table behind them
    // with "beside". The table replaces what the parameters brought, so a single target, "beside",
    // is left.
    CDocumentSerializableFootnote footnote;
    footnote.Params->GetTargets().Set(L"own");
    CHashTable<CUnicodeString> targets;
    targets.Set(L"beside");
    Testing::LoadBytes(Testing::StoreWith([&](CArchive& archive) {
        archive.WriteSmallValue(1);
        archive << *footnote.Stream << *footnote.Params << targets;
    }), footnote);
    EXPECT_EQ(footnote.Params->GetTargets().Size(), 1);
    EXPECT_NE(footnote.Params->GetTargets().GetPosition(L"beside"), NotFound);
}
