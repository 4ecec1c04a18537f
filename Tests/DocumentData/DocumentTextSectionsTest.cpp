#include "DocumentData/DocumentTextSections.h"

#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using namespace OldText;

TEST(DocumentTextSections, FindStreamsFromTheLastHit)
{
    CDocumentTextSectionsImpl sections;
    EXPECT_EQ(sections.FindStreamByParagraphId(L"a"), nullptr);
    sections.AddNewSection();
    IDocumentTextStream* const first = sections.AddNewSection()->AddNewTextStream();
    IDocumentTextStream* const second = sections.Item(1)->AddNewTextStream();
    first->InsertParagraphId(L"both", 0);
    second->InsertParagraphId(L"both", 0);
    second->InsertParagraphId(L"second", 0);
    EXPECT_EQ(sections.FindStreamByParagraphId(L"both"), first);
    EXPECT_EQ(sections.FindStreamByParagraphId(L"second"), second);
    EXPECT_EQ(sections.FindStreamByParagraphId(L"none"), nullptr);
    EXPECT_EQ(sections.FindStreamByParagraphId(L"both"), second);
    sections.DeleteAll();
    EXPECT_EQ(sections.FindStreamByParagraphId(L"both"), nullptr);
}

TEST(DocumentTextSections, CarryParagraphsInPairs)
{
    CDocumentTextStreamImpl stream;
    int styleId = 77;
    stream.SetCarriedParagraphPair({ L"A", L"B", 1 });
    stream.SetCarriedParagraphPair({ L"A", L"C", 2 });
    EXPECT_EQ(stream.GetPreviousCarriedParagraph(L"B", &styleId), L"");
    EXPECT_EQ(styleId, 77);
    EXPECT_EQ(stream.GetNextCarriedParagraph(L"A", &styleId), L"C");
    EXPECT_EQ(styleId, 2);
    stream.SetCarriedParagraphPair({ L"D", L"C", 3 });
    EXPECT_EQ(stream.GetNextCarriedParagraph(L"A", nullptr), L"");
    stream.DeleteCarriedParagraphPair(L"D", L"X");
    Brv::CArray<CParagraphPair> pairs;
    stream.GetAllCarriedParagraphPairs(pairs);
    ASSERT_EQ(pairs.Size(), 1);
    EXPECT_EQ(pairs[0].First, L"D");
    EXPECT_EQ(pairs[0].Second, L"C");
    for (const CParagraphPair& pair : { CParagraphPair{ L"", L"A", 0 }, CParagraphPair{ L"A", L"A", 0 } }) {
        EXPECT_INTERNAL_ERROR_IN(stream.SetCarriedParagraphPair(pair), L"DocumentData/DocumentSectionsImpl");
    }
    stream.DeleteCarriedParagraphPair(L"D", L"C");
    EXPECT_EQ(stream.GetPreviousCarriedParagraph(L"C", nullptr), L"");
}

TEST(DocumentTextSections, AreArchived)
{
    CDocumentTextSectionsImpl sections;
    IDocumentTextSection* const section = sections.AddNewSection();
    section->ChangeAttributes(0, 5);
    IDocumentTextStream* const stream = section->AddNewTextStream();
    stream->SetRunningTitleId(6);
    stream->InsertParagraphId(L"id", 0);
    stream->SetNextParagraphId(L"next");
    stream->SetCarriedParagraphPair({ L"A", L"B", 300 });
    const Testing::CBytes bytes = Testing::StoredBytes(sections);
    CDocumentTextSectionsImpl loaded;
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(Testing::StoredBytes(loaded), bytes);
    int styleId = 0;
    EXPECT_EQ(loaded.FindStreamByParagraphId(L"id")->GetNextCarriedParagraph(L"A", &styleId), L"B");
    EXPECT_EQ(styleId, 300);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CDocumentTextSectionsImpl damaged;
        archive >> damaged;
    });

    // The first archives had another number in the place of the running title.
    const auto old = Testing::StoreWith([](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        archive.WriteSmallValue(2);
        archive.WriteSmallValue(3);
        archive << 0 << 0;
    });
    CDocumentTextStreamImpl oldStream;
    oldStream.SetNextParagraphId(L"next");
    Testing::LoadBytes(old, oldStream);
    EXPECT_EQ(oldStream.GetTextStreamRole(), 2);
    EXPECT_EQ(oldStream.GetRunningTitleId(), 0u);
    EXPECT_EQ(oldStream.GetNextParagraphId(), L"");
}
