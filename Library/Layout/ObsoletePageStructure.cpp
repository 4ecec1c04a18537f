#include "Layout/ObsoletePageStructure.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "ObjectLibrary/Geometry.h"

// The classes keep nothing of what they read, so that the ones without data of their own store an
// empty record.

namespace {

constexpr const wchar_t* unitName = L"Layout/LoadGarbage";

// Objects of T or of a class derived from it, each with its class name.
template<class T>
void passObjects(Brv::CArchive& archive)
{
    Brv::CObjectArray<T> objects;
    archive.Serialize(objects);
}

template<class T>
void passRecord(Brv::CArchive& archive)
{
    T().Serialize(archive);
}

class CPageStructureUnitImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        if (archive.SerializeVersion(1) == 0) {
            return;
        }
        int number = 0;
        archive.Serialize(number);
        Brv::Require(number != -1, unitName);
    }
};

class CPageRunningTitleImpl : public CPageStructureUnitImpl {
public:
    void Serialize(Brv::CArchive& archive) override;
};

void CPageRunningTitleImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    CPageStructureUnitImpl::Serialize(archive);
    int number = 0;
    archive.Serialize(number);
    archive.SerializeSmallValue(number);
    Brv::CUnicodeString text;
    archive.Serialize(text);
    archive.Serialize(text);
    // Intervals, and a value for each.
    Brv::CArray<Brv::CPoint> intervals;
    archive.Serialize(intervals);
    for (int i = 0; i < intervals.Size(); i++) {
        archive.ReadSmallValue();
    }
}

class CPageStructureUnitsImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        const int version = archive.SerializeVersion(1);
        passObjects<CPageStructureUnitImpl>(archive);
        if (version >= 1) {
            Brv::CUnicodeString text;
            archive.Serialize(text);
        }
    }
};

class CSectionImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        passRecord<CPageStructureUnitsImpl>(archive);
        passRecord<CPageStructureUnitsImpl>(archive);
    }
};

class CSectionsImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        passObjects<CSectionImpl>(archive);
    }
};

class CObsoleteSinglePageImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        passRecord<CPageStructureUnitsImpl>(archive);
        passRecord<CPageStructureUnitsImpl>(archive);
        passRecord<CSectionsImpl>(archive);
    }
};

class CObsoleteSinglePagesImpl : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        passObjects<CObsoleteSinglePageImpl>(archive);
    }
};

class CObsoleteDataVorV6 : public Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        passRecord<CObsoleteSinglePagesImpl>(archive);
    }
};

const Brv::CClassRegistrar<CObsoleteDataVorV6> structureRegistrar(L"Vandrel.PageStructure");
const Brv::CClassRegistrar<CObsoleteSinglePagesImpl> singlePagesRegistrar(L"SinglePages");
const Brv::CClassRegistrar<CObsoleteSinglePageImpl> singlePageRegistrar(L"SinglePage");
const Brv::CClassRegistrar<CSectionsImpl> sectionsRegistrar(L"Sections");
const Brv::CClassRegistrar<CSectionImpl> sectionRegistrar(L"Section");
const Brv::CClassRegistrar<CPageStructureUnitsImpl> unitsRegistrar(L"PageStructureUnits");
const Brv::CClassRegistrar<CPageStructureUnitImpl> unitRegistrar(L"PageStructureUnit");
const Brv::CClassRegistrar<CPageRunningTitleImpl> titleRegistrar(L"PageRunningTitle");

} // namespace

void LoadV6Garbage(Brv::CArchive& archive)
{
    Brv::CPtr<CObsoleteDataVorV6> structure;
    archive.Serialize(structure);
}
