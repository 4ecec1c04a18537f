/*
 * Holds the setters and the archive form of a raster picture. Each setter clears the DRP_Default
 * flag of its value before storing it, and the brightness setters also keep black at or below
 * white. Serialize reads and writes in one fixed order, which is the record's layout.
 */
#include "Layout/RasterPicture.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Layout/DARasterPictureImpl";

bool isBrightness(int value)
{
    return value >= 0 && value <= 255;
}

} // namespace

void CRegionToReplacePixels::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Region);
    archive.Serialize(Flag);
    archive.Serialize(Value);
}

void CDARasterPicture::SetWhiteDynRangeBrightness(int brightness)
{
    ChangeAttributes(DRP_DefaultDynRange, 0);
    // A black level that isn't set is -1 and passes without a case of its own. With black at 40,
    // white 30 is refused and 40 is accepted.
    Require(isBrightness(brightness) && brightness >= blackBrightness, unitName);
    whiteBrightness = brightness;
}

void CDARasterPicture::SetBlackDynRangeBrightness(int brightness)
{
    ChangeAttributes(DRP_DefaultDynRange, 0);
    // Here the unset -1 needs its own case, since each valid brightness is greater than it.
    Require(isBrightness(brightness) && (whiteBrightness == -1 || brightness <= whiteBrightness), unitName);
    blackBrightness = brightness;
}

void CDARasterPicture::SetColorType(Image::TImageColorType type)
{
    ChangeAttributes(DRP_DefaultColorType, 0);
    colorType = type;
}

void CDARasterPicture::SetColorVariety(TEnhancedImageColorVariety variety)
{
    ChangeAttributes(DRP_DefaultColorVariety, 0);
    colorVariety = variety;
}

void CDARasterPicture::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeAttributes(archive, *this);
    archive.SerializeSmallValue(whiteBrightness);
    archive.SerializeSmallValue(blackBrightness);
    archive.SerializeSmallValue(colorType);
    archive.SerializeSmallValue(colorVariety);
    archive.Serialize(replacePixelsRegions);
    // The pointer is const, so loading fills the existing region.
    pictureRegion->Serialize(archive);
}

static const Brv::CClassRegistrar<CDARasterPicture> registrar(L"DARasterPicture");
static const CAdditionalClassNameRegistrar olderName(L"DARasterPicture", L"DAPicture");
