#pragma once

#include "Text/Structure/PageStream.h"
#include "Text/Structure/Sections/MainTextParams.h"

class CPageMainText : public IMainText {
public:
    explicit CPageMainText(CPageSection& section);

    CMainTextParams* Params() override { return params; }
    const CMainTextParams* Params() const override { return params; }
    IDocumentStream* DocumentStream() override { return nullptr; }
    CPageStream* PageStream() override { return stream; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<CMainTextParams> params{ new CMainTextParams };
    const Brv::CPtr<CPageStream> stream;
};
