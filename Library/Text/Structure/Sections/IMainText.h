// The main text of a section, of a page or of a document.
#pragma once

#include "BrevoObjects/FastArray.h"
#include "BrevoObjects/Object.h"

class IDocumentStream;
class IPageStream;

struct CColumnBounds {
    int Left = 0;
    int Right = 0;

    bool operator==(const CColumnBounds&) const = default;
};

using CColumnsBounds = Brv::CFastArray<CColumnBounds, 3>;

class IMainTextParams : public virtual Brv::IObject {
public:
    virtual bool IsRtl() const = 0;
    virtual void SetRtl(bool isRtl) = 0;
    virtual bool HasSeparatorsBetweenColumns() const = 0;
    virtual void SetSeparatorsBetweenColumns(bool hasSeparators) = 0;
    virtual bool HasSeparatorBefore() const = 0;
    virtual void SetSeparatorBefore(bool hasSeparator) = 0;
    virtual int ColumnCount() const = 0;
    virtual const CColumnBounds& GetColumnBounds(int index) const = 0;
    virtual void SetColumnsBounds(const CColumnsBounds& bounds) = 0;
    virtual int GetWhiteGapBefore() const = 0;
    virtual void SetWhiteGapBefore(int gap) = 0;
    virtual bool IsFirstOnPage() const = 0;
    virtual void SetFirstOnPage(bool isFirst) = 0;
};

class IMainText : public virtual Brv::IObject {
public:
    virtual IMainTextParams* Params() = 0;
    virtual const IMainTextParams* Params() const = 0;
    // One of the two: a text of a page has a page stream, one of a document a document stream.
    virtual IDocumentStream* DocumentStream() = 0;
    virtual IPageStream* PageStream() = 0;
};
