// The headers and footers that pages of a document share.
//
//   series array   = series*                      a page belongs to one of them at most
//   series         = header?, footer?, each for odd and for even pages; page*
//   series text    = element*, rectangle          a header or a footer
//   element        = text, rectangle
#pragma once

#include "Interfaces/DocumentProcessing/Orientation.h"
#include "Interfaces/IArray.h"
#include "ObjectLibrary/Geometry.h"
#include "Text/Structure/PageRecords/IPageInfo.h"
#include "Text/Structure/StructureIdentifiers.h"

class IAbstractText;
class IRunningTitleSeriesArray;

class IRunningTitleSeriesTextElement : public virtual Brv::IObject {
public:
    virtual IAbstractText* GetAsText() = 0;
    virtual const Brv::CRect& GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
};

class IRunningTitleSeriesText : public IArray<IRunningTitleSeriesTextElement> {
public:
    // Appends an element with an empty text.
    virtual IRunningTitleSeriesTextElement* CreateText() = 0;
    virtual const Brv::CRect& GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual bool HasSeparator() const = 0;
    virtual void SetSeparator(bool hasSeparator) = 0;
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    virtual bool IsInverted() const = 0;
    virtual void SetInverted(bool isInverted) = 0;
    virtual bool IsComplexRunningTitle() const { return Count() > 1; }
};

class IRunningTitleSeries : public virtual Brv::IObject {
public:
    virtual CRunningTitleSeriesId GetId() const = 0;
    virtual const IRunningTitleSeriesArray* GetSeriesArray() const = 0;
    // Whether odd and even pages share their header, and their footer.
    virtual bool IsEqualOddAndEven() const = 0;

    // Each can be created once; the ones for all pages where neither kind has one. Null where there
    // is none.
    virtual IRunningTitleSeriesText* CreateHeader() = 0;
    virtual IRunningTitleSeriesText* CreateHeaderOnOdd() = 0;
    virtual IRunningTitleSeriesText* GetHeaderOnOdd() = 0;
    virtual IRunningTitleSeriesText* CreateHeaderOnEven() = 0;
    virtual IRunningTitleSeriesText* GetHeaderOnEven() = 0;
    virtual IRunningTitleSeriesText* CreateFooter() = 0;
    virtual IRunningTitleSeriesText* CreateFooterOnOdd() = 0;
    virtual IRunningTitleSeriesText* GetFooterOnOdd() = 0;
    virtual IRunningTitleSeriesText* CreateFooterOnEven() = 0;
    virtual IRunningTitleSeriesText* GetFooterOnEven() = 0;

    virtual int GetPageCount() const = 0;
    virtual unsigned GetPage(int index) const = 0;
    // Takes the page from the series that it was in.
    virtual void AddPage(unsigned pageId) const = 0;
    // False when the page is not in this series.
    virtual bool DeletePage(unsigned pageId) const = 0;
    // -1 for a page that the document doesn't know.
    virtual int GetPageNumber(unsigned pageId) const = 0;
    virtual TPageNumberType GetPageNumberType(unsigned pageId) const = 0;
};

class IRunningTitleSeriesArray : public IArray<IRunningTitleSeries> {
public:
    // Null when there is none.
    virtual IRunningTitleSeries* ItemById(CRunningTitleSeriesId id) = 0;
    // A series without texts and pages.
    virtual IRunningTitleSeries* Create() = 0;
    virtual void DeleteAll() = 0;
    // Those without pages.
    virtual void DeleteEmptySeries() = 0;
    // The series that the page is in, or null.
    virtual IRunningTitleSeries* ItemByPageId(unsigned pageId) = 0;

    const IRunningTitleSeries* ItemByPageId(unsigned pageId) const
    {
        return const_cast<IRunningTitleSeriesArray*>(this)->ItemByPageId(pageId);
    }
};
