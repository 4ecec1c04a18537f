// What the engine found out about a page's image before its analysis: textured regions, two regions
// of the page and two values. The document model only carries the record from archive to archive, by
// the class name "ImagePreprocessingData".

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/DocumentProcessing/TextureRegionDescription.h"
#include "Interfaces/Image/Region.h"

namespace {

class CImagePreprocessingData : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<ITextureRegionDescription> textureRegions;
    const Brv::CPtr<Image::IRegion> firstRegion = Image::CreateRegion();
    const Brv::CPtr<Image::IRegion> secondRegion = Image::CreateRegion();
    int firstValue = -1;
    int secondValue = -1;
};

void CImagePreprocessingData::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.Serialize(textureRegions);
    firstRegion->Serialize(archive);
    secondRegion->Serialize(archive);
    archive.SerializeSmallValue(firstValue);
    if (version >= 1) {
        archive.SerializeSmallValue(secondValue);
    }
}

const Brv::CClassRegistrar<CImagePreprocessingData> registrar(L"ImagePreprocessingData");

} // namespace
