// Finds an element and a position of its text in the structure of a page: first in the header and the
// footer, then in the artefacts, then section by section.
#pragma once

#include "Text/Structure/IPageStructure.h"

class ICaptions;
class IPageElement;
class ITextTable;

class CPageStructurePositionFinder {
public:
    // For one search. The structure has to be bound to the storage.
    CPageStructurePositionFinder(const IPageStructure* structure, const ITextStorage* storage);

    // With a position of -1, the element alone is looked for. Where the answer is false, the record can
    // tell of the element without the position.
    bool Find(CPageElementId newElement, const CTextPos& newTextPosition, CPageStructurePosition& newFound);

private:
    // Searching changes nothing; most ways to the parts of a structure are for those who may change it.
    IPageStructure* const structure;
    CPageElementId element;
    CTextPos textPosition = { -1, -1 };
    CPageStructurePosition* found = nullptr;

    bool hasPosition() const { return textPosition.Paragraph >= 0 && textPosition.Position >= 0; }
    bool checkRunningTitle(IRunningTitle* title, bool& isHere);
    bool checkArtefacts();
    bool checkSection(int index);
    // In a page stream, and in the parts of one of its elements.
    bool checkStream(IPageStream* stream);
    bool checkElement(IPageElement* streamElement);
    bool checkText(IPageElement* text);
    bool checkTable(ITextTable* table);
    bool checkCaptions(ICaptions* captions);
    // Whether the text of a cell or caption has the position.
    bool checkPosition(IPageElement* text);
};
