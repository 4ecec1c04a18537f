// The content of one page: its texts, tables, pictures and barcodes.
#pragma once

#include "Text/Content/PageElementIdentifiers.h"

class IPageElement;

class ITextStorage : public virtual Brv::IObject {
public:
    // Null when the page has no such element.
    virtual IPageElement* GetPageElement(CPageElementId id) = 0;
};
