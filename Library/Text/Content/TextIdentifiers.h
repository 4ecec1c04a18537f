// Ties a recognition result to the page elements made from it. Older page analyses hold one for
// each text block; it is read to get past it.
#pragma once

#include "BrevoObjects/Array.h"
#include "Text/Content/PageElementIdentifiers.h"

class CTextIdentifiers : public virtual Brv::IObject {
public:
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CArray<CPageElementId> elementIds;
    CRecognizedTextId recognizedTextId;
};
