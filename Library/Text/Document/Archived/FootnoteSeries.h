// The footnote series of a document: in the order in which they were made, and by identifier.
#pragma once

#include "BrevoObjects/IdentifiedObjects.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Structure/Sections/IFootnoteSeries.h"

class CFootnoteSeriesArray;

// The settings of one series: a number type, two positions that depend on each other, and three
// yes-or-no settings packed into flags. Footnotes can hold a series longer than its array lives,
// so it knows the array only through a link.
class CFootnoteSeries : public IFootnoteSeries {
public:
    // With a new identifier.
    explicit CFootnoteSeries(CFootnoteSeriesArray* array);

    CFootnoteSeriesId GetId() const override { return id; }
    // Null after it has gone: footnotes still have their series.
    IFootnoteSeriesArray* GetSeriesArray() const override;
    TFootnoteNumberType GetNumberType() const override { return numberType; }
    void SetNumberType(TFootnoteNumberType type) override { numberType = type; }
    bool AreSuperscriptNumbers() const override { return hasFlag(superscriptNumbers); }
    void SetSuperscriptNumbers(bool areSuperscript) override { setFlag(superscriptNumbers, areSuperscript); }
    bool IsContinuousNumbering() const override { return hasFlag(continuousNumbering); }
    void SetContinuousNumbering(bool isContinuous) override { setFlag(continuousNumbering, isContinuous); }
    TFootnotePosition GetPosition() const override { return position; }
    TFootnoteColumnPosition GetColumnPosition() const override { return columnPosition; }
    // Takes both values at once, because some pairs are refused and a change in two steps could
    // pass through one of them.
    void SetPosition(TFootnotePosition newPosition, TFootnoteColumnPosition newColumnPosition) override;
    bool HasSeparator() const override { return hasFlag(separator); }
    void SetSeparator(bool hasSeparator) override { setFlag(separator, hasSeparator); }

    void Serialize(Brv::CArchive& archive) override;

private:
    // These bits go into archives as they are: keep their values, and give a new setting a bit of
    // its own.
    static constexpr unsigned separator = 0x1;
    static constexpr unsigned continuousNumbering = 0x2;
    static constexpr unsigned superscriptNumbers = 0x4;

    const COwnerLink<CFootnoteSeriesArray> array;
    CFootnoteSeriesId id;
    TFootnoteNumberType numberType = {};
    // The initial pair, 1 and 2, meets the conditions of SetPosition.
    TFootnotePosition position = TFootnotePosition(1);
    TFootnoteColumnPosition columnPosition = TFootnoteColumnPosition(2);
    // Archives may hold further flags, which are kept.
    unsigned flags = separator;

    bool hasFlag(unsigned flag) const { return (flags & flag) != 0; }
    // Changes the given bit alone: clearing 0x1 in 0x5 leaves 0x4, and bits without a name here
    // survive.
    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
};

// One container serves access by index and by identifier. Series made by Create and by loading
// both get a link back to this array.
class CFootnoteSeriesArray : public IFootnoteSeriesArray {
public:
    using IFootnoteSeriesArray::Item;
    using IFootnoteSeriesArray::ItemById;

    int Count() const override { return series.Size(); }
    CFootnoteSeries* Item(int index) override { return series[index]; }
    CFootnoteSeries* ItemById(CFootnoteSeriesId id) override { return series.Find(id); }
    // The constructor has already given the series its identifier when it is added.
    CFootnoteSeries* Create() override { return series.Add(new CFootnoteSeries(this)); }
    void DeleteAll() override { series.DeleteAll(); }
    void DeleteEmptySeries() override {}

    void Serialize(Brv::CArchive& archive) override;

    // For the series.
    COwnerLink<CFootnoteSeriesArray> Link() const { return anchor.Link(); }

private:
    CIdentifiedObjects<CFootnoteSeries> series;
    // Declared last and so destroyed first: the links end before the container releases its
    // series.
    COwnerAnchor<CFootnoteSeriesArray> anchor{ this };
};
