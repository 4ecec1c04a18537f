// The header or the footer of a page: the page texts that belong to it, and its place.
#pragma once

#include "Interfaces/IArray.h"
#include "ObjectLibrary/Geometry.h"

class IPageElement;
class IRunningTitleSeries;
class IRunningTitleText;

class IRunningTitle : public IArray<IPageElement> {
public:
    // The text as the storage has it for each page anew; null when the page is not loaded.
    virtual IRunningTitleText* GetText() = 0;
    virtual const IRunningTitleText* GetText() const = 0;
    virtual const Brv::CRect& GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual bool IsHeader() const = 0;
    // A text of the page's storage. Without notification.
    virtual void AddElement(IPageElement* element) = 0;
    // Whether the text has several parts.
    virtual bool IsComplexRunningTitle() const = 0;
    // NoPageId when the page is not loaded.
    virtual unsigned GetPageId() const = 0;
    // The headers and footers that this page shares with others; null when the page is not loaded. An internal
    // error for a page in no series: IRunningTitleSeriesArray::ItemByPageId gives null then.
    virtual IRunningTitleSeries* GetSeries() const = 0;
};
