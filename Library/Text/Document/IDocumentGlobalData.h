// What a document keeps beside its pages. The client creates, stores and loads it; together with the
// pages it is all that a document consists of. Class name "Text.DocumentGlobalData".
#pragma once

#include "BrevoObjects/Object.h"

class IFootnoteSeriesArray;
class IGlobalStyleStorage;
class IPageInfo;
class IPropertySet;
class IRunningTitleSeriesArray;

class IDocumentGlobalData : public virtual Brv::IObject {
public:
    virtual IGlobalStyleStorage* GetGlobalStyleStorage() = 0;
    virtual IRunningTitleSeriesArray* GetRunningTitles() = 0;
    virtual IFootnoteSeriesArray* GetFootnotes() = 0;
    // Null for a page without record.
    virtual IPageInfo* GetPageInfo(unsigned pageId) const = 0;
    // False once loading had to make up the place of a header or a footer.
    virtual bool IsDocumentDataUptodate() const = 0;
    // The client's own, stored with the rest.
    virtual IPropertySet* GetSynthesisPrivateStorage() = 0;
};
