#include "Text/Structure/SimplePageData.h"

#include "Support/Expect.h"
#include "Text/Content/TextStorage.h"

using Brv::CPtr;

namespace {

class CImage : public Image::IImageDocument {
public:
    int GetResolution() const override { return 300; }
    Brv::CSize GetSize(int form) const override { return { form, 200 }; }
    bool IsPhotoImage() const override { return true; }
    bool IsSourceSynthetic() const override { return false; }
    bool WasSourceStretchedTwice() const override { return true; }
};

} // namespace

TEST(SimplePageData, HandsOutWhatItWasGiven)
{
    const CPtr<ISimplePageData> simple = Brv::CreateObject<ISimplePageData>(L"Text.SimplePageData");
    EXPECT_EQ(simple->PageData(), nullptr);
    const CPtr<CImage> image(new CImage);
    const auto layout = Brv::CreateObject<DocumentProcessing::ILayout>(L"DocumentProcessing.Layout");
    const CPtr<CTextStorage> storage(new CTextStorage);
    const auto extendedData = Brv::CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
    EXPECT_INTERNAL_ERROR_IN(simple->Init(image, layout, nullptr, nullptr, nullptr, extendedData), L"Text/SimplePageData");
    EXPECT_EQ(simple->PageData(), nullptr);
    simple->Init(image, layout, nullptr, storage, nullptr, extendedData);
    EXPECT_INTERNAL_ERROR_IN(simple->Init(image, layout, nullptr, storage, nullptr, extendedData), L"Text/SimplePageData");

    IPageData* const data = simple->PageData();
    ASSERT_NE(data, nullptr);
    EXPECT_TRUE(data->IsLoaded() && data->CanBeLoaded());
    EXPECT_EQ(data->GetImage(), image);
    EXPECT_EQ(data->GetImageResolution(), 300);
    EXPECT_EQ(data->GetImageSize(), (Brv::CSize{ 2, 200 }));
    EXPECT_TRUE(data->IsPhotoImage());
    EXPECT_FALSE(data->IsSourceImageSynthetic());
    EXPECT_TRUE(data->WasSourceImageStretchedTwice());
    EXPECT_EQ(data->GetLayout(), layout);
    EXPECT_EQ(data->GetTextStorage(), storage.Ptr());
    EXPECT_EQ(data->GetTextVariantsStorage(), nullptr);
    EXPECT_EQ(data->GetExtendedData(), extendedData);
    EXPECT_EQ(data->GetPageStructureRW(), nullptr);
}
