// A storage that can be kept and archived as an object of its own. Class name "Text.LayoutData".
#pragma once

#include "Text/Content/ITextStorage.h"

class ILayoutData : public virtual Brv::IObject {
public:
    virtual ITextStorage* GetTextStorage() = 0;
};
