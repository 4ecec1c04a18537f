// The text of a page's header or footer: page texts, each with its place on the page.
#pragma once

#include "Interfaces/IArray.h"
#include "ObjectLibrary/Geometry.h"

class IText;

class IRunningTitleTextElement : public virtual Brv::IObject {
public:
    virtual IText* Text() = 0;
    // The element's own, to be read and changed.
    virtual Brv::CRect& Rect() = 0;
};

class IRunningTitleText : public IArray<IRunningTitleTextElement> {
public:
    // Appends an element with an empty text.
    virtual IRunningTitleTextElement* Create() = 0;
};
