// What a document knows of a page without loading it. Class name "Vandrel.PageInfo".
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/Geometry.h"

class IPageData;

// The engine gives the values their meaning.
enum TPageNumberType : int {};

class IPageInfo : public virtual Brv::IObject {
public:
    virtual unsigned GetId() const = 0;
    // -1 for a page without number.
    virtual int GetNumber() const = 0;
    virtual TPageNumberType GetNumberType() const = 0;
    virtual void SetNumber(int number, TPageNumberType type) = 0;

    // The image of the page as it was when the page was last loaded.
    virtual int GetImageResolution() const = 0;
    virtual bool IsPhotoImage() const = 0;
    virtual bool IsImageSynthetic() const = 0;
    virtual bool WasImageStretchedTwice() const = 0;
    virtual const Brv::CSize& GetImageSize() const = 0;
    // Around all blocks of the engine's layout.
    virtual const Brv::CRect& GetBlocksRect() const = 0;
    // The page has to be loaded.
    virtual void SetImageInfo(const IPageData* page) = 0;
    virtual void SetImageInfo(const IPageInfo* other) = 0;
};
