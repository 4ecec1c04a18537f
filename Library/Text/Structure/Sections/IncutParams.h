// The parameters of an incut, on a page and in a document.
#pragma once

#include "Text/Structure/Sections/IncutsGroupParams.h"

class CIncutParams : public IIncutParams {
public:
    // Of the incut's group, to whose region the incut's is relative.
    explicit CIncutParams(CIncutsGroupParams* groupParams);

    Image::IRegion* GetRegion() override { return region; }
    Brv::CPtr<Image::IRegion> GetRegionFromPage() override;
    unsigned GetBorderFlags() const override { return borderFlags; }
    void SetBorderFlags(unsigned flags) override { borderFlags = flags; }
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    void SetBackgroundColor(unsigned color) override { backgroundColor = color; }

    void Serialize(Brv::CArchive& archive) override;
    // Older archives have one incut in each group, and one record for the parameters of both.
    void SerializeOldParams(Brv::CArchive& archive);

private:
    const Brv::CPtr<CIncutsGroupParams> groupParams;
    const Brv::CPtr<Image::IRegion> region;
    unsigned borderFlags = 0;
    unsigned backgroundColor = 0xFEFFFFFF;

    void loadOldAnchor(Brv::CArchive& archive, int version);
};
