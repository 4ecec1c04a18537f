#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"

class CForAnalysisBlock : public CBlock, public IDAForAnalysisBlock {
public:
    CForAnalysisBlock();

    IPageProcessingParams* PageProcessingParams() override { return pageProcessingParams; }
    bool IsBlockCompleteAlways() const override { return false; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<IPageProcessingParams> pageProcessingParams;
};
