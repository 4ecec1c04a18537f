/*
 * Sets up two decorations of a page and checks their archive form, and for the separator also the
 * bytes of its defaults and the loading of an older record.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Text/Structure/Decoration/BackgroundLayer.h"
#include "Text/Structure/Decoration/PageBlackSeparator.h"

using namespace Brv;

TEST(BackgroundLayer, ArchiveForm)
{
    const auto make = [] { return CPtr<CBackgroundLayer>(new CBackgroundLayer); };
    const CPtr<CBackgroundLayer> layer = make();
    EXPECT_EQ(layer->GetColor(), 0xFEFFFFFF);
    const Image::IRegion* const own = layer->GetRegion();
    layer->SetRegion(Image::CreateRegion({ 1, 2, 3, 4 }));
    layer->SetColor(0x123456);
    // The pointer stays the same, so SetRegion changes the layer's own region and does not adopt
    // the given one; whoever got it earlier still has the current region.
    EXPECT_EQ(layer->GetRegion(), own);
    Testing::ExpectArchiveForm("BackgroundLayer", *layer, make);
    EXPECT_INTERNAL_ERROR_IN(layer->SetRegion(nullptr), L"Text/BackgroundLayer");
}

TEST(PageBlackSeparator, ArchiveForm)
{
    const auto make = [] { return CPtr<CPageBlackSeparator>(new CPageBlackSeparator); };
    const CPtr<CPageBlackSeparator> separator = make();
    EXPECT_EQ(Testing::StoredBytes(*separator),
        Testing::Hex("01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 FF FF FF FF 00"));
    separator->SetType(TPageBlackSeparatorType(300));
    separator->SetStartPoint({ -1, 2 });
    separator->SetEndPoint({ 3, 4 });
    separator->SetThickness(5);
    separator->SetRole(TPageBlackSeparatorRole(6));
    Testing::ExpectArchiveForm("PageBlackSeparator", *separator, make);

    // The oldest records know no role.
    Testing::LoadBytes(Testing::Hex("00 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 07 00 00 00"), *separator);
    EXPECT_EQ(separator->GetThickness(), 7);
    // The separator still had role 6, so loading a record without one has to reset it to 0.
    EXPECT_EQ(separator->GetRole(), 0);
}
