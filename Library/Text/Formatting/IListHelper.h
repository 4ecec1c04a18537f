// Writes list numbers as the texts that stand before list paragraphs.
// Class name "Text.ListHelper", which always gives the same object.
#pragma once

#include "BrevoObjects/Array.h"
#include "Text/Formatting/IListParams.h"

class IListHelper : public virtual Brv::IObject {
public:
    virtual Brv::CUnicodeString FormatNumber(TNumberingStyle style, int number) const = 0;
    // The number text of the level that the last of the numbers belongs to.
    virtual Brv::CUnicodeString FormatTemplate(const IListTemplate* listTemplate, const Brv::CArray<int>& numbers) const = 0;
    virtual Brv::CUnicodeString FormatListParams(const IListParams* params) const = 0;
};
