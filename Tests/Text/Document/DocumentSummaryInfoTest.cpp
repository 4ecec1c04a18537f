/*
 * Checks that the summary of a document, made by its registered class name, starts from a fixed
 * empty form and keeps its texts and creation date when it is archived or duplicated.
 */
#include "Text/Document/IDocumentSummaryInfo.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/ArchiveForm.h"

static Brv::CPtr<IDocumentSummaryInfo> makeInfo()
{
    return Brv::CreateObject<IDocumentSummaryInfo>(L"Vandrel.DocumentSummaryInfo");
}

TEST(DocumentSummaryInfo, KeepsEachField)
{
    const Brv::CPtr<IDocumentSummaryInfo> info = makeInfo();
    EXPECT_EQ(Testing::StoredBytes(*info), Testing::Hex("00 00 00 00 00 00 00 00 00 00 00 00 00 00 00"));

    // Each field gets a text of its own, so that two fields swapped on the way through the archive
    // or the copy would show up below.
    info->SetTitle(L"Title");
    info->SetAuthor(L"Author");
    info->SetSubject(L"Subject");
    info->SetKeywords(L"Keywords");
    info->SetProducer(L"Producer");
    info->SetCreator(L"Creator");
    info->SetCreationDate(Brv::CTime(123456789));
    Testing::ExpectArchiveForm("DocumentSummaryInfo", *info, makeInfo);

    const Brv::CPtr<IDocumentSummaryInfo> copy = Brv::DuplicateObject(info.Ptr());
    EXPECT_EQ(copy->GetTitle(), L"Title");
    EXPECT_EQ(copy->GetAuthor(), L"Author");
    EXPECT_EQ(copy->GetSubject(), L"Subject");
    EXPECT_EQ(copy->GetKeywords(), L"Keywords");
    EXPECT_EQ(copy->GetProducer(), L"Producer");
    EXPECT_EQ(copy->GetCreator(), L"Creator");
    EXPECT_EQ(copy->GetCreationDate(), Brv::CTime(123456789));
}
