/*
 * Holds the number, series, column and hyperlink targets of one footnote. After loading, the
 * series pointer is null until Load is called; the identifier is there in the meantime.
 */
#pragma once

#include "Text/Structure/Sections/IFootnotes.h"

class CFootnoteParams : public IFootnoteParams {
public:
    int GetNumber() const override { return number; }
    void SetNumber(int newNumber) override { number = newNumber; }
    const IFootnoteSeries* GetSeries() const override { return series; }
    void SetSeries(const IFootnoteSeries* newSeries) override;
    int GetColumnNum() const override { return column; }
    void SetColumnNum(int newColumn) override { column = newColumn; }
    const CColumnBounds& GetColumnBounds() const override { return columnBounds; }
    void SetColumnBounds(const CColumnBounds& bounds) override { columnBounds = bounds; }
    CFootnoteSeriesId GetSeriesId() const override { return seriesId; }
    bool HasTail() const override { return hasTail; }
    bool HasHead() const override { return hasHead; }
    void SetTail(bool newHasTail) override { hasTail = newHasTail; }
    void SetHead(bool newHasHead) override { hasHead = newHasHead; }
    Brv::CHashTable<Brv::CUnicodeString>& GetTargets() override { return targets; }
    const Brv::CHashTable<Brv::CUnicodeString>& GetTargets() const override { return targets; }

    void Serialize(Brv::CArchive& archive) override;

    // Finds the series by its identifier, if the document has it.
    void Load(const IFootnoteSeriesArray* allSeries);
    // Forgets the series, not its identifier.
    void Unload() { series = nullptr; }

private:
    int number = -1;
    // Also null when Load does not find the identifier in the document.
    Brv::CPtr<const IFootnoteSeries> series;
    // SetSeries changes it together with the pointer; Unload leaves it, so that Load can find the
    // series again.
    CFootnoteSeriesId seriesId;
    // Archives of version 0 have no column, and loading them gives the same values as here.
    int column = -1;
    CColumnBounds columnBounds = { -1, -1 };
    // Serialize passes over these two, so loading into a used object leaves them as they were.
    bool hasHead = false;
    bool hasTail = false;
    Brv::CHashTable<Brv::CUnicodeString> targets;
};
