// All that the engine is told about how to process a page, or an area of one. Class name
// "PageProcessingParams". The four parts are always there, and clients change them in place.
#pragma once

#include "Interfaces/Barcodes/BarcodeParameters.h"
#include "Interfaces/PropertySetImpl.h"
#include "Interfaces/Recognizer/RecognizerParams.h"
#include "Params/PageAnalysisParams.h"

class IPageProcessingParams : public virtual Brv::IObject {
public:
    virtual IPageAnalysisParams* PageAnalysisParams() = 0;
    virtual ITableAnalysisParams* TableAnalysisParams() = 0;
    virtual IRecognizerParams* RecognizerParams() = 0;
    virtual Barcodes::IBarcodeParameters* BarcodeParams() = 0;
};

class CPageProcessingParams : public IPageProcessingParams, public CPropertySetImpl {
public:
    CPageProcessingParams();

    IPageAnalysisParams* PageAnalysisParams() override { return pageAnalysisParams; }
    ITableAnalysisParams* TableAnalysisParams() override { return tableAnalysisParams; }
    IRecognizerParams* RecognizerParams() override { return recognizerParams; }
    Barcodes::IBarcodeParameters* BarcodeParams() override { return barcodeParams; }

    // The four parts only: the object's own properties are not stored.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CPtr<IPageAnalysisParams> pageAnalysisParams;
    Brv::CPtr<ITableAnalysisParams> tableAnalysisParams;
    Brv::CPtr<IRecognizerParams> recognizerParams;
    Brv::CPtr<Barcodes::IBarcodeParameters> barcodeParams;
};
