// Areas of a page that an export must treat with care. Class name "Export.ImportantAreasCollection".
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IArray.h"
#include "ObjectLibrary/Geometry.h"

namespace Export {

struct CImportantArea {
    Brv::CRect Rect;
    bool Flag = false;

    void Serialize(Brv::CArchive& archive);
};

class IImportantAreasCollection : public IArray<CImportantArea> {
public:
    virtual void Add(const CImportantArea& area) = 0;
    virtual void RemoveAt(int index) = 0;
    virtual void RemoveAll() = 0;
};

class CImportantRectsCollection : public IImportantAreasCollection {
public:
    int Count() const override { return areas.Size(); }
    CImportantArea* Item(int index) override { return &areas[index]; }
    void Add(const CImportantArea& area) override { areas.Add(area); }
    void RemoveAt(int index) override { areas.DeleteAt(index); }
    void RemoveAll() override { areas.DeleteAll(); }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CArray<CImportantArea> areas;
};

} // namespace Export
