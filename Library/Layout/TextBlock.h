#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"

class CTextBlock : public CBlock, public IDATextBlock {
public:
    CTextBlock();

    IBlockPreprocessingParams* BlockPreprocessingParams() override { return blockPreprocessingParams; }
    IRecognizerParams* RecognizerParams() override { return recognizerParams; }
    TBlockRole GetBlockRole() const override { return role; }
    void SetBlockRole(TBlockRole newRole) override { role = newRole; }
    Brv::IObject* GetExtendedTextInfo() override { return extendedTextInfo; }
    void SetExtendedTextInfo(Brv::CPtr<Brv::IObject> info) override;
    bool IsBlockCompleteAlways() const override { return false; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<IBlockPreprocessingParams> blockPreprocessingParams;
    const Brv::CPtr<IRecognizerParams> recognizerParams;
    Brv::CPtr<Brv::IObject> extendedTextInfo;
    TBlockRole role = {};
};
