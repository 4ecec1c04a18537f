#include "DocumentData/ExtendedDocumentInfo.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t* unitName = L"DocumentData/ExtendedDocumentInfoImpl";

// The state number that the next archive holds.
int store(CExtendedDocumentInfoImpl& info)
{
    Testing::StoredBytes(info);
    return info.GetStateId();
}

} // namespace

TEST(ExtendedDocumentInfo, CountsItsStates)
{
    CExtendedDocumentInfoImpl info;
    EXPECT_EQ(store(info), 1);
    info.SetPagesIds({});
    EXPECT_EQ(store(info), 2);
    EXPECT_EQ(store(info), 2);
    IExtendedPageData* const page = info.GetExtendedPagesData()->AddPageData(7);
    EXPECT_EQ(store(info), 3);
    EXPECT_EQ(page->GetStateId(), 1) << "a new page is no changed one";
    page->SetSynthesisInfo(Testing::NewInt(5));
    EXPECT_EQ(store(info), 4);
    EXPECT_EQ(page->GetStateId(), 2);
}

TEST(ExtendedDocumentInfo, FindsPagesByNumber)
{
    CExtendedDocumentInfoImpl info;
    IExtendedPagesData* const pages = info.GetExtendedPagesData();
    for (const unsigned id : { 1u, 2u, 3u }) {
        pages->AddPageData(id);
    }
    pages->RemovePageData(1);
    ASSERT_EQ(pages->Count(), 2);
    EXPECT_EQ(pages->FindPageDataById(3), pages->Item(0));
    EXPECT_EQ(pages->FindPageDataById(1), nullptr);
    EXPECT_INTERNAL_ERROR_IN(pages->RemovePageData(1), unitName);
    EXPECT_INTERNAL_ERROR_IN(pages->AddPageData(2), unitName);
    pages->RemovePageData(2);
    pages->RemovePageData(3);
    EXPECT_EQ(pages->Count(), 0);
}

TEST(ExtendedDocumentInfo, IsArchived)
{
    CExtendedDocumentInfoImpl info;
    info.GetExtendedPagesData()->AddPageData(7)->SetSynthesisInfo(Testing::NewInt(5));
    info.GetExtendedPagesData()->AddPageData(8);
    IExtendedDocumentInfo::CFontNames fonts;
    fonts.Set("F1", L"Arial");
    info.SetPDFFontToFontNameMap(fonts);
    CExtendedDocumentInfoImpl loaded;
    Testing::LoadBytes(Testing::StoredBytes(info), loaded);
    IExtendedPagesData* const pages = loaded.GetExtendedPagesData();
    ASSERT_NE(pages->FindPageDataById(7), nullptr);
    EXPECT_NE(dynamic_cast<const IScalarProperty<int>*>(pages->FindPageDataById(7)->GetSynthesisInfo()), nullptr);
    EXPECT_EQ(pages->FindPageDataById(8)->GetSynthesisInfo(), nullptr);
    loaded.GetPDFFontToFontNameMap(fonts);
    EXPECT_EQ(fonts.Get("F1"), L"Arial");
    // Loaded pages are watched as new ones are.
    pages->Item(1)->SetSynthesisInfo(nullptr);
    EXPECT_EQ(store(loaded), 3);

    // The first archives had the pages alone, without states: one here, without data.
    const auto bytes = Testing::StoreWith([](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        archive.SerializeVersion(0);
        archive.SerializeVersion(0);
        archive << 1;
        archive.SerializeVersion(0);
        archive << 9u;
        archive.WriteObject(nullptr);
    });
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded.GetStateId(), 1);
    EXPECT_EQ(pages->Count(), 1);
    EXPECT_EQ(pages->FindPageDataById(9)->GetStateId(), 1);
}
