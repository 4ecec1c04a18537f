// What belongs to a whole document of the earlier text model, as one object with one archive
// form. Class name "Vandrel.DocumentGlobalData".
#pragma once

#include "BrevoObjects/Object.h"

namespace OldText {

class IDocumentFootNoteSeriesArray;
class IDocumentRunningTitleTemplates;
class IDocumentTextSections;
class IFontFormattingStyles;
class IParagraphFormattingStyles;

// None of the results is ever null. They belong to the object.
class IDocumentGlobalData : public virtual Brv::IObject {
public:
    virtual IFontFormattingStyles* GetFontFormattingStyles() = 0;
    virtual IParagraphFormattingStyles* GetParagraphFormattingStyles() = 0;
    virtual IDocumentTextSections* GetDocumentTextSections() = 0;
    virtual IDocumentRunningTitleTemplates* GetDocumentRunningTitleTemplates() = 0;
    virtual IDocumentFootNoteSeriesArray* GetDocumentFootNoteSeriesArray() = 0;
    // An IExtendedDocumentInfo, unless the first archives held something else.
    virtual Brv::IObject* GetExtendedDocumentInfo() = 0;
};

} // namespace OldText
