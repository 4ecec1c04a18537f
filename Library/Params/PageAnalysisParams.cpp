/*
 * Stores the parameters of page and table analysis, in both cases the named values first and the
 * attributes after them. The two classes have separate records with versions of their own. Both
 * are registered by name.
 */
#include "Params/PageAnalysisParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"

void CPageAnalysisParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    CPropertySetImpl::Serialize(archive);
    SerializeAttributes(archive, *this);
    // The last value of a version 0 record is no longer kept, but must be read to get past the
    // record.
    if (version == 0) {
        archive.ReadSmallValue();
    }
}

void CTableAnalysisParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    CPropertySetImpl::Serialize(archive);
    SerializeAttributes(archive, *this);
}

static const Brv::CClassRegistrar<CPageAnalysisParams> pageRegistrar(L"PageAnalysisParams");
static const Brv::CClassRegistrar<CTableAnalysisParams> tableRegistrar(L"TableAnalysisParams");
