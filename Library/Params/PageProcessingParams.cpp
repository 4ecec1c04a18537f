/*
 * Makes the four parts of the page processing parameters and stores them one after the other. The
 * constructor creates them by class name, so Serialize and the accessors rely on their being
 * there. Each part reads and writes its own record, and loading fills the existing objects instead
 * of replacing them.
 */
#include "Params/PageProcessingParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"

CPageProcessingParams::CPageProcessingParams() :
    pageAnalysisParams(Brv::CreateObject<IPageAnalysisParams>(L"PageAnalysisParams")),
    tableAnalysisParams(Brv::CreateObject<ITableAnalysisParams>(L"TableAnalysisParams")),
    recognizerParams(Brv::CreateObject<IRecognizerParams>(L"RecognizerParams")),
    barcodeParams(Brv::CreateObject<Barcodes::IBarcodeParameters>(L"BarcodeParameters"))
{
    // Sets an empty choice of types, whatever a new barcode object starts with.
    barcodeParams->SetBarcodeTypes(Barcodes::BT_EMPTY);
}

void CPageProcessingParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    pageAnalysisParams->Serialize(archive);
    tableAnalysisParams->Serialize(archive);
    recognizerParams->Serialize(archive);
    barcodeParams->Serialize(archive);
    if (version >= 2) {
        return;
    }
    // Version 0 ends in four texts and a small value, version 1 in three texts. None of them is
    // kept.
    const int oldTexts = version == 0 ? 4 : 3;
    for (int i = 0; i < oldTexts; i++) {
        SkipValue<Brv::CUnicodeString>(archive);
    }
    if (version == 0) {
        archive.ReadSmallValue();
    }
}

static const Brv::CClassRegistrar<CPageProcessingParams> registrar(L"PageProcessingParams");
// Makes the older identifier lead to the same class.
static const CAdditionalClassNameRegistrar olderName(L"PageProcessingParams", L"{62096102-C646-11D2-9690-008048D53AE3}");
