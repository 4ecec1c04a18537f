// The page texts that were made from one text block, in the order in which they are read.
#pragma once

#include "Interfaces/IArray.h"
#include "Text/Content/Elements/IPageElement.h"

class IRecognizedText;

class ITextsOfTextBlock : public IArray<IPageElement> {
public:
    virtual IRecognizedText* GetRecognizedText() = 0;
    // The paragraphs from this one on become a text of their own, which follows this one.
    virtual void SplitText(int textIndex, int paragraphIndex) = 0;
    // The next text is joined to this one. Page streams that named it have to be made anew.
    virtual void MergeTexts(int textIndex) = 0;
};
