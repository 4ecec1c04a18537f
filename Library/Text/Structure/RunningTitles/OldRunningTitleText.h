// Reads the oldest records of running titles. All that is of use today is the rectangle.
#pragma once

#include "Text/Content/PageElementIdentifiers.h"
#include "Text/Model/AbstractText.h"

class CRunningTitle;

struct CRealTextPosition {
    CPageElementId ElementId;
    CTextPos Position = { -1, -1 };

    void Serialize(Brv::CArchive& archive);
};

class COldRunningTitleText : public CAbstractText {
public:
    explicit COldRunningTitleText(CRunningTitle* title);

    const Brv::CRect& GetTitleRect() const { return titleRect; }

    // Loads only.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CRect titleRect;
};
