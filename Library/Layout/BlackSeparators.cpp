/*
 * Stores black separators and their list in an archive and registers both classes by name.
 */
#include "Layout/BlackSeparators.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"

void CBlackSeparator::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.SerializeSmallValue(direction);
    archive.SerializeSmallValue(type);
    archive.Serialize(rect);
    archive.SerializeSmallValue(width);
}

int CBlackSeparators::AddNew()
{
    separators.Add(new CBlackSeparator);
    // The new separator is the last one, so its index is the size less one: with two present
    // before, the result is 2.
    return separators.Size() - 1;
}

void CBlackSeparators::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    SerializeObjectList<CBlackSeparator>(archive, separators);
}

static const Brv::CClassRegistrar<CBlackSeparator> separatorRegistrar(L"BlackSeparator");
static const Brv::CClassRegistrar<CBlackSeparators> separatorsRegistrar(L"BlackSeparators");
