// The storage of one page's content. ITextStorage.h tells what it consists of; here is how it is kept.
//
//   elements              element identifier         -> element
//   recognizedTexts       recognized text identifier -> recognized text
//   elementsOfBlocks      block -> element identifiers         several for a text that was cut
//   recognizedOfBlocks    block -> recognized text identifier  \  text blocks only
//   textsOfBlocks         block -> its texts in order          /
//
// An operation goes one way: checks, then the event for the undo stack and the notification before,
// then the change, then the notification after. An event holds the objects themselves, so that they
// return as they were. The whole content is moved in one piece, to a storage that the event holds.
//
// All that points back here does it through Link(): the elements, running titles, lists of texts,
// captions and inline pictures. The links break after the listeners were told of the storage's end.
// A storage with an undo stack is held by the events on it: detach the stack, and let it drop them.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "BrevoObjects/Map.h"
#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Interfaces/Undoable.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/PageTexts/TextsOfTextBlock.h"
#include "Text/Content/Recognition/RecognizedText.h"
#include "Text/Content/RunningTitleText.h"
#include "Text/Formatting/LocalStyleStorage.h"

class CTextStorage :
    public ITextStorage,
    public CNotifySourceImpl<INotifySource<ITextStorageNotification>>,
    public CUndoableImpl {
public:
    using CBlockId = DocumentProcessing::CBlockId;

    // All that the storage has for one block.
    struct CBlockContent {
        Brv::CPtr<CRecognizedText> RecognizedText;
        Brv::CPtr<CTextsOfTextBlock> Texts;
        Brv::CObjectArray<CPageElement> Elements;

        bool IsEmpty() const { return RecognizedText == nullptr && Texts == nullptr && Elements.IsEmpty(); }
    };

    CTextStorage();
    CTextStorage(const CTextStorage&) = delete;
    CTextStorage& operator=(const CTextStorage&) = delete;
    ~CTextStorage() override;

    unsigned GetPageId() const override { return pageId; }
    const Brv::CRect& GetPageRect() const override { return content.PageRect; }
    void SetPageRect(const Brv::CRect& rect) override { content.PageRect = rect; }
    ITextsOfTextBlock* CreateText(CBlockId block) override;
    IPageElement* CreateTable(CBlockId block) override;
    IPageElement* CreatePicture(CBlockId block) override;
    IPageElement* CreateBarcode(CBlockId block) override;
    IRunningTitleText* CreateRunningTitle(bool isHeader) override;
    void DeleteRunningTitle(bool isHeader) override;
    IRunningTitleText* GetRunningTitle(bool isHeader) override { return runningTitle(isHeader); }
    ITextsOfTextBlock* GetTextsOfTextBlock(CBlockId block) override;
    IPageElement* GetPageElementByBlock(CBlockId block) override;
    bool DeleteBlock(CBlockId block) override;
    void Init(unsigned newPageId, const IGlobalStyleStorage* globalStorage) const override;
    void Init(const IPageData* newPageData) const override;
    IStyleStorage* GetStyleStorage() override { return content.StyleStorage; }
    bool FindLocalStylesChanges() override;
    void SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage* globalStorage) override;
    void BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage) override;
    void EndDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage) override;
    void CleanAllStyles() override;
    bool HasStyles() const override;
    void SetHasStyles(bool hasStyles) override { content.HasStyles = hasStyles; }
    void DeleteAll() override;
    void GetAllPageElements(Brv::CArray<IPageElement*>& found) override;
    void GetAllPageElements(Brv::CArray<const IPageElement*>& found) const override;
    int GetAllPageElementsCount() const override { return content.Elements.Size(); }
    void GetAllTexts(Brv::CArray<ITextsOfTextBlock*>& found) override;
    void GetAllTexts(Brv::CArray<const ITextsOfTextBlock*>& found) const override;
    int GetAllTextsCount() const override { return content.TextsOfBlocks.Size(); }
    IPageElement* GetPageElement(CPageElementId id) override;
    IRecognizedText* GetRecognizedText(CRecognizedTextId id) override;

    // Loading can be undone.
    void Serialize(Brv::CArchive& archive) override;

    // The way back for what belongs to the storage.
    COwnerLink<CTextStorage> Link() const { return anchor.Link(); }

    // For the list of a block's texts, when it cuts and joins them. They tell of the element, but
    // leave the block and the undo stack to the list.
    CText* AddText(const CBlockId& block);
    bool DeleteText(const CPageElementId& id);
    // A text that was deleted returns.
    void ReturnText(CText* text);
    void SendNotifyAfterMergeTexts(const CBlockId& block, int textIndex);
    void SendNotifyAfterSplitText(const CBlockId& block, int textIndex);

    // For the undo events.
    CBlockContent ContentOfBlock(const CBlockId& block) const;
    void ReturnBlock(const CBlockId& block, const CBlockContent& returned);
    // Replaces the target's content; for its listeners, this is loading.
    void MoveTo(CTextStorage& target);

    // Raises an internal error when the data is not as described above, or that of a part is not
    // as described there.
    void Check() const;

private:
    struct CContent {
        Brv::CRect PageRect;
        Brv::CPtr<CLocalStyleStorage> StyleStorage{ new CLocalStyleStorage };
        bool HasStyles = false;
        Brv::CMap<CPageElementId, Brv::CPtr<CPageElement>> Elements;
        Brv::CMap<CRecognizedTextId, Brv::CPtr<CRecognizedText>> RecognizedTexts;
        Brv::CMap<CBlockId, CPageElementId> ElementsOfBlocks;
        Brv::CMap<CBlockId, CRecognizedTextId> RecognizedOfBlocks;
        Brv::CMap<CBlockId, Brv::CPtr<CTextsOfTextBlock>> TextsOfBlocks;
        Brv::CPtr<CRunningTitleText> Header;
        Brv::CPtr<CRunningTitleText> Footer;
    };

    unsigned pageId = NoPageId;
    const IPageData* pageData = nullptr;
    CContent content;
    // The styles that the page uses, from finding them until they are noted in the document.
    Brv::CHashTable<CParagraphStyleId> foundParagraphStyles;
    Brv::CHashTable<CFontStyleId> foundFontStyles;
    COwnerAnchor<CTextStorage> anchor{ this };

    Brv::CPtr<CRunningTitleText>& runningTitle(bool isHeader) { return isHeader ? content.Header : content.Footer; }
    void requirePage() const;
    template<class TAction>
    void forEachElement(TAction action) const;
    template<class TAction>
    void forEachText(TAction action) const;
    int findElementOfBlock(const CBlockId& block, const CPageElementId& id) const;

    // The storage as it changes. What is entered takes the place of what has its identifier.
    CRecognizedText* addRecognizedText(const CBlockId& block);
    template<class TElement>
    IPageElement* createElementOfBlock(const CBlockId& block);
    void enterRecognizedText(CRecognizedText* text);
    void removeRecognizedText(const CRecognizedTextId& id);
    void enterElement(CPageElement* element);
    void removeElement(const CPageElementId& id);
    void removeBlock(const CBlockId& block);
    void deleteAll();
    CContent emptyContent() const;

    // Its archive form.
    Brv::CPtr<CPageElement> createElement(TPageElementType type);
    void store(Brv::CArchive& archive);
    void load(Brv::CArchive& archive, int version);
    void loadRecognizedTexts(Brv::CArchive& archive);
    void loadElements(Brv::CArchive& archive);
    bool hasTableInItself();
    void loadTextsOfBlocks(Brv::CArchive& archive);
    void makeTextsOfBlocks();
    Brv::CPtr<CRunningTitleText> loadRunningTitle(Brv::CArchive& archive, int version);

    // The styles that its texts use.
    void findStylesPlacement();
    void findStylesPlacementInText(const CAbstractText& text);
    template<class TAction>
    void forEachStyledText(TAction action) const;
    template<class TAction>
    void forEachNamedStyle(TAction action) const;
    void standInForUnknownStyles() const;
    void keepStandIns() const;
    bool isStylesPlacementChanged() const;
    void saveStylesPlacement(IGlobalStyleStorage* globalStorage);
    void freeFoundStylesPlacement();
};

// Of a map from identifiers to objects.
template<class TMap, class TAction>
void ForEachObject(const TMap& map, TAction action)
{
    for (int position = map.GetFirstPosition(); position != Brv::NotFound; position = map.GetNextPosition(position)) {
        action(*map.GetValue(position));
    }
}

template<class TAction>
void CTextStorage::forEachElement(TAction action) const
{
    ForEachObject(content.Elements, action);
}

template<class TAction>
void CTextStorage::forEachText(TAction action) const
{
    forEachElement([&](CPageElement& element) {
        if (element.GetPageElementType() == PET_TEXT) {
            action(static_cast<CText&>(element));
        }
    });
}
