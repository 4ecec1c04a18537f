// The series in which the footnotes of a document are numbered. They say how the numbers look and
// where the footnotes stand; a footnote names its series.
#pragma once

#include "Interfaces/IArray.h"
#include "Text/Structure/StructureIdentifiers.h"

class IFootnoteSeriesArray;

// The engine gives the values of these three their meaning.
enum TFootnoteNumberType : int {};
enum TFootnotePosition : int {};
enum TFootnoteColumnPosition : int {};

class IFootnoteSeries : public virtual Brv::IObject {
public:
    virtual CFootnoteSeriesId GetId() const = 0;
    virtual IFootnoteSeriesArray* GetSeriesArray() const = 0;
    virtual TFootnoteNumberType GetNumberType() const = 0;
    virtual void SetNumberType(TFootnoteNumberType type) = 0;
    virtual bool AreSuperscriptNumbers() const = 0;
    virtual void SetSuperscriptNumbers(bool areSuperscript) = 0;
    virtual bool IsContinuousNumbering() const = 0;
    virtual void SetContinuousNumbering(bool isContinuous) = 0;
    virtual TFootnotePosition GetPosition() const = 0;
    virtual TFootnoteColumnPosition GetColumnPosition() const = 0;
    // Column position 1 goes only with position 0, and position 3 only with column position 2.
    virtual void SetPosition(TFootnotePosition position, TFootnoteColumnPosition columnPosition) = 0;
    virtual bool HasSeparator() const = 0;
    virtual void SetSeparator(bool hasSeparator) = 0;
};

class IFootnoteSeriesArray : public IArray<IFootnoteSeries> {
public:
    // Null when there is none with the identifier.
    virtual IFootnoteSeries* ItemById(CFootnoteSeriesId id) = 0;
    virtual IFootnoteSeries* Create() = 0;
    virtual void DeleteAll() = 0;
    // Keeps all: a series is not told who uses it.
    virtual void DeleteEmptySeries() = 0;

    const IFootnoteSeries* ItemById(CFootnoteSeriesId id) const { return const_cast<IFootnoteSeriesArray*>(this)->ItemById(id); }
};
