#include "DocumentData/DocumentGlobalData.h"

#include "DocumentData/ExtendedDocumentInfo.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

using namespace OldText;

namespace {

// Everything filled, by the class's own storing; older versions are cut from these parts.
struct CParts {
    CFontFormattingStylesImpl Fonts;
    CParagraphFormattingStylesImpl Paragraphs;
    CDocumentTextSectionsImpl Sections;
    CDocumentRunningTitleTemplatesImpl Titles;
    CDocumentFootNoteSeriesArrayImpl FootNotes;

    CParts()
    {
        Fonts.AddNewStyle(1);
        Paragraphs.AddParagraphStyle(2);
        Sections.AddNewSection();
        IDocumentRunningTitleTemplate* const title = Titles.AddItem();
        title->SetPageNumberFormat(static_cast<TRunningTitlePageNumberFormat>(3));
        title->AddRunningTitleId(4);
        title->AddPageNumber(4, 50);
        IDocumentFootNoteSeries* const series = FootNotes.AddItem();
        series->ChangeAttributes(0, 1);
        series->SetNumberFormat(static_cast<TFootNoteNumberFormat>(6));
        IDocumentFootNote* const note = series->AddFootNote();
        EXPECT_EQ(note->GetNumber(), -1);
        note->SetNumber(7);
        note->AddAnchorsId(L"anchor");
        note->AddContentsId(L"contents");
    }

    Testing::CBytes Store(int version, const Brv::IObject* extendedInfo) const
    {
        return Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            archive << Fonts << Paragraphs << Sections << Titles;
            if (version >= 2) {
                archive << FootNotes;
            }
            if (version == 0) {
                archive.WriteObject(extendedInfo);
            } else {
                archive << CExtendedDocumentInfoImpl();
            }
            archive << 12345;
        });
    }
};

void load(const Testing::CBytes& bytes, Brv::IObject& data)
{
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) {
        data.Serialize(archive);
        int guard = 0;
        archive >> guard;
        EXPECT_EQ(guard, 12345);
    });
}

} // namespace

TEST(DocumentGlobalData, ReadsEveryVersion)
{
    const CParts parts;
    for (int version = 0; version <= 3; version++) {
        SCOPED_TRACE(version);
        const auto data = Brv::CreateObject<IDocumentGlobalData>(L"Vandrel.DocumentGlobalData");
        load(parts.Store(version, nullptr), *data);
        EXPECT_EQ(data->GetFontFormattingStyles()->Item(0)->GetId(), 1);
        EXPECT_EQ(data->GetParagraphFormattingStyles()->Item(0)->GetId(), 2);
        EXPECT_EQ(data->GetDocumentTextSections()->Count(), 1);
        const IDocumentRunningTitleTemplate& title = *data->GetDocumentRunningTitleTemplates()->Item(0);
        EXPECT_EQ(title.GetPageNumberById(4), 50);
        EXPECT_EQ(title.GetPageNumberById(5), -1);
        ASSERT_EQ(data->GetDocumentFootNoteSeriesArray()->Count(), version >= 2 ? 1 : 0);
        if (version >= 2) {
            IDocumentFootNoteSeries& series = *data->GetDocumentFootNoteSeriesArray()->Item(0);
            EXPECT_EQ(series.GetAllAttributes(), 0u);
            EXPECT_EQ(series.GetNumberFormat(), 6);
            EXPECT_EQ(series.Item(0)->GetNumber(), 7);
            EXPECT_EQ(series.Item(0)->GetAnchorsId(0), L"anchor");
            EXPECT_EQ(series.Item(0)->GetContentsId(0), L"contents");
        }
        EXPECT_NE(dynamic_cast<IExtendedDocumentInfo*>(data->GetExtendedDocumentInfo()), nullptr);
    }
    const Brv::CPtr<CDocumentGlobalDataImpl> data(new CDocumentGlobalDataImpl);
    load(parts.Store(3, nullptr), *data);
    const Testing::CBytes bytes = Testing::StoredBytes(*data);
    Testing::ExpectGolden("DocumentGlobalData", bytes);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CDocumentGlobalDataImpl data;
        data.Serialize(archive);
    });
}

// The first archives could hold an object of any class there. Later ones have no class name: what
// is stored must be what every reader expects.
TEST(DocumentGlobalData, StoresWhatItCanRead)
{
    const Brv::CPtr<CDocumentGlobalDataImpl> data(new CDocumentGlobalDataImpl);
    const Brv::CPtr<Brv::IObject> foreign = Testing::NewInt(5);
    load(CParts().Store(0, foreign), *data);
    EXPECT_NE(dynamic_cast<IScalarProperty<int>*>(data->GetExtendedDocumentInfo()), nullptr);
    const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        data->Serialize(archive);
        archive << 12345;
    });
    load(bytes, *data);
    EXPECT_NE(dynamic_cast<IExtendedDocumentInfo*>(data->GetExtendedDocumentInfo()), nullptr);
}

TEST(DocumentGlobalData, ReadsOldRunningTitles)
{
    for (int version = 0; version <= 2; version++) {
        SCOPED_TRACE(version);
        const auto bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(version);
            archive.WriteSmallValue(99);
            archive.WriteSmallValue(2);
            if (version == 0) {
                archive << Brv::CUnicodeString(L"no use") << 2 << 3 << 4;
            } else if (version == 2) {
                archive << 1 << 8u;
            }
            archive << 12345;
        });
        CDocumentRunningTitleTemplateImpl title;
        load(bytes, title);
        EXPECT_EQ(title.GetLocation(), 2);
        EXPECT_EQ(title.GetRunningTitleIdsCount(), version == 2 ? 1 : 0);
    }
    CDocumentRunningTitleTemplateImpl title;
    title.AddPageNumber(1, 5);
    for (const int number : { 5, 6 }) {
        EXPECT_INTERNAL_ERROR_IN(title.AddPageNumber(1, number), L"DocumentData/DocumentRunningTitlesImpl");
    }
    EXPECT_INTERNAL_ERROR_IN(title.AddPageNumber(2, -1), L"DocumentData/DocumentRunningTitlesImpl");
}
