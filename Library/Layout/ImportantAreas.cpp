#include "Layout/ImportantAreas.h"

#include "BrevoObjects/ClassRegistrar.h"

void Export::CImportantArea::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(Rect);
    archive.Serialize(Flag);
}

void Export::CImportantRectsCollection::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(areas);
}

static const Brv::CClassRegistrar<Export::CImportantRectsCollection> registrar(L"Export.ImportantAreasCollection");
