/*
 * Keeps the settings of a raster picture: a brightness range, colour type and variety, regions
 * whose pixels are replaced, and the picture's region. Attribute flags run beside the values and
 * tell which ones are still defaults, so a value and its flag have to change together, as the
 * setters do.
 */
#pragma once

#include "Layout/IDAPictures.h"

class CDARasterPicture : public IDARasterPicture {
public:
    /* A new picture starts with the whole DRP_All mask; the setters then take out one flag each. */
    CDARasterPicture() { ChangeAttributes(0, DRP_All); }

    int GetWhiteDynRangeBrightness() const override { return whiteBrightness; }
    void SetWhiteDynRangeBrightness(int brightness) override;
    int GetBlackDynRangeBrightness() const override { return blackBrightness; }
    void SetBlackDynRangeBrightness(int brightness) override;
    Image::TImageColorType GetColorType() const override { return colorType; }
    void SetColorType(Image::TImageColorType type) override;
    TEnhancedImageColorVariety GetColorVariety() const override { return colorVariety; }
    void SetColorVariety(TEnhancedImageColorVariety variety) override;
    void AddReplacePixelsRegion(const CRegionToReplacePixels& region) override { replacePixelsRegions.Add(region); }
    int GetReplacePixelsRegionsCount() const override { return replacePixelsRegions.Size(); }
    const CRegionToReplacePixels& GetReplacePixelsRegion(int index) const override { return replacePixelsRegions[index]; }
    Image::IRegion* PictureRegion() override { return pictureRegion; }

    void Serialize(Brv::CArchive& archive) override;

private:
    /* Stays -1 until set; the setters accept 0 to 255 only. */
    int whiteBrightness = -1;
    int blackBrightness = -1;
    Image::TImageColorType colorType = Image::ICT_Default;
    TEnhancedImageColorVariety colorVariety = {};
    Brv::CArray<CRegionToReplacePixels> replacePixelsRegions;
    const Brv::CPtr<Image::IRegion> pictureRegion = Image::CreateRegion();
};
