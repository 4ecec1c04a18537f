// The captions of a table or a picture: texts of the same page that belong to it.
#pragma once

#include "Interfaces/IArray.h"
#include "Text/Content/Elements/IPageElement.h"

// Where a caption stands beside its table or picture; the engine gives the values their meaning.
enum TCaptionPosition : int {
    CP_UNKNOWN = 0
};

class ICaption : public virtual Brv::IObject {
public:
    // The text, or a stub while its page does not have it.
    virtual IPageElement* GetElement() = 0;
    virtual TCaptionPosition GetPosition() const = 0;
    // The caption's own region, writable in place.
    virtual Image::IRegion* GetRegion() = 0;
};

class ICaptions : public IArray<ICaption> {
public:
    // The element must be a text.
    virtual ICaption* Create(TCaptionPosition position, IPageElement* element) = 0;
    // The texts stay on the page.
    virtual void DeleteAll() = 0;
};

// Told when a text takes the place of its stub, or a stub that of the text. Captions are an
// INotifySource<ICaptionNotification>.
class ICaptionNotification {
public:
    virtual void NotifyBeforeCaptionChange(ICaption*) {}
    virtual void NotifyAfterCaptionChange(ICaption*) {}

protected:
    ~ICaptionNotification() = default;
};
