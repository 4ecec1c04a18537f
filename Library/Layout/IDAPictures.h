// The two sides of a picture: what its pixels are like, and what is drawn in it. Class names
// "DARasterPicture", "DAVectorPicture" and "VectorPath".
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/Image/ImageDocument.h"
#include "Interfaces/Image/PathOperation.h"
#include "Interfaces/Image/Region.h"

// The engine gives the values, 0 to 2, their meaning.
enum TEnhancedImageColorVariety : int {};

// Pixels of a picture that are to be replaced; the picture keeps flag and value for the engine.
struct CRegionToReplacePixels {
    Brv::CPtr<const Image::IRegion> Region;
    bool Flag = false;
    int Value = 0;

    void Serialize(Brv::CArchive& archive);
};

// Attributes of a raster picture, all set in a new one: the setters clear the first three.
enum : unsigned {
    DRP_DefaultDynRange = 0x1,
    DRP_DefaultColorType = 0x2,
    DRP_DefaultColorVariety = 0x4,
    DRP_All = 0x1F
};

class IDARasterPicture : public IBinaryAttributes {
public:
    // 0 to 255, black not above white; -1 while not set.
    virtual int GetWhiteDynRangeBrightness() const = 0;
    virtual void SetWhiteDynRangeBrightness(int brightness) = 0;
    virtual int GetBlackDynRangeBrightness() const = 0;
    virtual void SetBlackDynRangeBrightness(int brightness) = 0;
    virtual Image::TImageColorType GetColorType() const = 0;
    virtual void SetColorType(Image::TImageColorType type) = 0;
    virtual TEnhancedImageColorVariety GetColorVariety() const = 0;
    virtual void SetColorVariety(TEnhancedImageColorVariety variety) = 0;
    virtual void AddReplacePixelsRegion(const CRegionToReplacePixels& region) = 0;
    virtual int GetReplacePixelsRegionsCount() const = 0;
    virtual const CRegionToReplacePixels& GetReplacePixelsRegion(int index) const = 0;
    virtual Image::IRegion* PictureRegion() = 0;
};

class IVectorPath : public virtual IBinaryAttributes {
public:
    virtual const Brv::CArray<Image::CPathOperation>& GetOperations() const = 0;
    // How the path is painted; null while nobody set it.
    virtual Brv::CPtr<const Brv::IObject> GetGrState() const = 0;
    virtual void AddOperation(const Image::CPathOperation& operation) = 0;
    virtual Brv::CPtr<Brv::IObject> GetGrStateForModification() = 0;
};

class IDAVectorPicture : public virtual IBinaryAttributes {
public:
    virtual int GetPathsCount() const = 0;
    virtual const IVectorPath* GetPathAt(int index) const = 0;
    virtual void AddPath(Brv::CPtr<const IVectorPath> path) = 0;
};
