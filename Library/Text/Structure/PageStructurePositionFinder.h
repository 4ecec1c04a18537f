// Finds an element and a position of its text in the structure of a page: first in the header and the
// footer, then in the artefacts, then section by section.
#pragma once

#include "Text/Structure/IPageStructure.h"

class IPageElement;

class CPageStructurePositionFinder {
public:
    // For one search. The structure has to be bound to the storage.
    CPageStructurePositionFinder(const IPageStructure* structure, const ITextStorage* storage);

    // With a position of -1, the element alone is looked for. Where the answer is false, the record can
    // tell of the element without the position.
    bool Find(CPageElementId element, const CTextPos& textPosition, CPageStructurePosition& found);

private:
    const IPageStructure* const structure;
    CPageElementId element;
    CTextPos textPosition = { -1, -1 };
    CPageStructurePosition* found = nullptr;
};
