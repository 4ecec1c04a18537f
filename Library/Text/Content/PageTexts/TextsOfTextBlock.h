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
    CText* Item(int index) override { return texts[index]; }
    IRecognizedText* GetRecognizedText() override { return recognizedText; }
    void SplitText(int textIndex, int paragraphIndex) override;
    void MergeTexts(int textIndex) override;

    // Null without recognized text.
    DocumentProcessing::CBlockId GetBlockId() const;

    void Serialize(Brv::CArchive& archive) override;

    // For the undo event. The text stays empty, and its paragraphs where they are.
    void RemoveText(int textIndex);
    void ReturnText(CText* text, int textIndex);

    void Check() const;

private:
    const COwnerLink<CTextStorage> storage;
    Brv::CObjectArray<CText> texts;
    Brv::CPtr<IRecognizedText> recognizedText;

    void splitRegions(CText* first, Image::IRegion* firstRegion, CText* second, Image::IRegion* secondRegion) const;
    // The lines between which the texts are cut; -1 for a text without recognized letters.
    int findFirstRecognizedLine(const CText* text) const;
    int findLastRecognizedLine(const CText* text) const;
};

// A text was cut off from the one before it, or joined to it: the storage and the list gained or lost
// it, and the region of the other changed. What the paragraphs did has events of its own.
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
    const Brv::CPtr<Image::IRegion> oldRegion;
    const Brv::CPtr<Image::IRegion> oldExactRegion;
};
