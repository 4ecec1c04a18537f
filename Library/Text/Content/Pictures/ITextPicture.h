// A picture of a page. The image itself is the page image under the picture's region.
#pragma once

#include "Text/Content/Pictures/ICaptions.h"

class ITextPicture : public virtual Brv::IObject {
public:
    virtual unsigned GetPageId() const = 0;
    virtual bool IsInlinePicture() const = 0;
    virtual void SetInlinePicture(bool isInline) = 0;
    virtual bool IsStubBackgroundPicture() const = 0;
    virtual void SetStubBackgroundPicture(bool isStub) = 0;
    // Null when there are none.
    virtual ICaptions* GetCaptions() = 0;
    virtual ICaptions* GetOrCreateCaptions() = 0;
    virtual void DeleteCaptions() = 0;
};
