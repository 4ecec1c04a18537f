// The texts of a block as the storage keeps them.
//
//   recognizedText   the letters of the whole block
//   texts            one or more over them, top to bottom; each with the part of the block's region
//                    that its lines cover
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Content/PageTexts/Text.h"

class CTextsOfTextBlock : public ITextsOfTextBlock {
public:
    // To be loaded.
    explicit CTextsOfTextBlock(CTextStorage* storage);
    CTextsOfTextBlock(CTextStorage* storage, IRecognizedText* recognizedText, IPageElement* firstText);

    int Count() const override { return texts.Size(); }
    using ITextsOfTextBlock::Item;
    CText* Item(int index) override;
    IRecognizedText* GetRecognizedText() override { return recognizedText; }
    void SplitText(int textIndex, int paragraphIndex) override;
    void MergeTexts(int textIndex) override;

    // Null without recognized text.
    DocumentProcessing::CBlockId GetBlockId() const;

    void Serialize(Brv::CArchive& archive) override;

    // For the undo events. The paragraphs stay where they are, and so does the region.
    void RemoveText(int textIndex);
    void ReturnText(CText* text, int textIndex);

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    // The part above a cut, and the one below it.
    struct CCutRegion {
        Brv::CPtr<Image::IRegion> Upper;
        Brv::CPtr<Image::IRegion> Lower;
    };

    const COwnerLink<CTextStorage> storage;
    Brv::CObjectArray<CText> texts;
    Brv::CPtr<IRecognizedText> recognizedText;

    // Between two lines of the recognized text. Where the text has none above or below the cut, -1.
    CCutRegion cutRegion(const Image::IRegion& region, int lastLineAbove, int firstLineBelow) const;
    // The line with this recognized letter; -1 for none.
    int lineOf(int recognizedPosition) const;
};

// A text was cut off from the one before it, or joined to it: the storage and the list gained or lost
// it, and the region of the other changes. What the paragraphs do has events of its own.
class CTextsOfTextBlockUndoEvent : public IUndoEvent {
public:
    // To be made while the text is in the list, before the regions change.
    CTextsOfTextBlockUndoEvent(CTextsOfTextBlock* texts, int textIndex, bool isSplit);

    void Undo() override;

private:
    const Brv::CPtr<CTextsOfTextBlock> texts;
    const Brv::CPtr<CText> text;
    const int textIndex;
    const bool isSplit;
    // Of the text before it.
    const Brv::CPtr<const Image::IRegion> oldRegion;
    const Brv::CPtr<const Image::IRegion> oldExactRegion;
};
