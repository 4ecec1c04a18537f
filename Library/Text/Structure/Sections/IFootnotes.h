// The footnotes of a section, of a page or of a document.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "Text/Structure/Sections/IFootnoteSeries.h"
#include "Text/Structure/Sections/IMainText.h"

class IFootnoteParams : public virtual Brv::IObject {
public:
    // -1 for a footnote without number.
    virtual int GetNumber() const = 0;
    virtual void SetNumber(int number) = 0;
    // Null while the document is not at hand; the identifier says all the same which it is.
    virtual const IFootnoteSeries* GetSeries() const = 0;
    virtual void SetSeries(const IFootnoteSeries* series) = 0;
    // -1 for a footnote that stands in no column.
    virtual int GetColumnNum() const = 0;
    virtual void SetColumnNum(int column) = 0;
    virtual const CColumnBounds& GetColumnBounds() const = 0;
    virtual void SetColumnBounds(const CColumnBounds& bounds) = 0;
    virtual CFootnoteSeriesId GetSeriesId() const = 0;
    // For the client while it works with the footnote: not archived.
    virtual bool HasTail() const = 0;
    virtual bool HasHead() const = 0;
    virtual void SetTail(bool hasTail) = 0;
    virtual void SetHead(bool hasHead) = 0;
    // The targets of hyperlinks that lead here. Change them through the structure, which knows where
    // each target leads.
    virtual Brv::CHashTable<Brv::CUnicodeString>& GetTargets() = 0;
    virtual const Brv::CHashTable<Brv::CUnicodeString>& GetTargets() const = 0;
};

class IFootnote : public virtual Brv::IObject {
public:
    virtual IFootnoteParams* Params() = 0;
    // One of the two: see IMainText.
    virtual IPageStream* PageStream() = 0;
    virtual IDocumentStream* DocumentStream() = 0;
};

class IFootnotes : public IArray<IFootnote> {
public:
    // In a document it is empty, and can be given text only in DSM_Building: see IDocumentStream.h.
    virtual IFootnote* AddFootnote() = 0;
};
