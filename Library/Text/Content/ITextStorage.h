// The content of one page: everything that was recognized on it, block by block.
//
//   storage         = page rectangle, styles of the page, block*, header?, footer?
//   block           = text block | table | picture | barcode
//   text block      = recognized text, page text+        several when its text was cut
//   recognized text = line*, the letters and what recognition knows of each
//   page text       = paragraph*                         what is read and edited
//   paragraph       = character*, each with its place in a recognized text, if it has one there
//   table           = cell*, each showing another block's element; separators; caption*
//   picture         = caption*
//   caption         -> page text
//   header, footer  = { page text, rectangle }*          these belong to no block
//
// Texts, tables, pictures and barcodes are the page elements. Everything has an identifier, and
// everything outside the storage, a page structure above all, refers to the content by it alone.
//
// So a recognized letter is there twice: as recognition saw it, in the recognized text, and as it
// stands now, in the page text. Editing changes the page text only. Blackening characters there
// marks the recognized ones as redacted, but keeps them: a page that was redacted and saved still
// holds the original text for whoever reads its recognized texts.
//
// What can be undone is that blocks come and go, that their page texts are edited and formatted, and
// that the grid, the separators and the elements of a table change. Nothing else can: not what a
// client does to bookmarks, captions, headers and footers.
//
// Class name "Text.TextStorage". The storage is also an INotifySource<ITextStorageNotification> and
// an IUndoable. Pointers that it gives hold until its next change; to keep an object, count it.
#pragma once

#include "ObjectLibrary/Geometry.h"
#include "Text/Content/Elements/IPageElement.h"
#include "Text/Formatting/IStyleStorage.h"

class IPageData;
class IRecognizedText;
class IRunningTitleText;
class ITextsOfTextBlock;

class ITextStorage : public virtual Brv::IObject {
public:
    // NoPageId until Init: content can be created only after it.
    virtual unsigned GetPageId() const = 0;
    virtual const Brv::CRect& GetPageRect() const = 0;
    virtual void SetPageRect(const Brv::CRect& rect) = 0;

    // Each replaces what the block had, with an event for the undo stack. What is new stands in no page stream,
    // also where the old one did. The document shows it when IPageStream::Add has put it at the end of one, and
    // the structure is built anew.
    virtual ITextsOfTextBlock* CreateText(DocumentProcessing::CBlockId block) = 0;
    virtual IPageElement* CreateTable(DocumentProcessing::CBlockId block) = 0;
    virtual IPageElement* CreatePicture(DocumentProcessing::CBlockId block) = 0;
    virtual IPageElement* CreateBarcode(DocumentProcessing::CBlockId block) = 0;

    // True is the header, false the footer.
    virtual IRunningTitleText* CreateRunningTitle(bool isHeader) = 0;
    virtual void DeleteRunningTitle(bool isHeader) = 0;
    virtual IRunningTitleText* GetRunningTitle(bool isHeader) = 0;

    // Null for a block that has no text.
    virtual ITextsOfTextBlock* GetTextsOfTextBlock(DocumentProcessing::CBlockId block) = 0;
    // Null unless the block has exactly one element.
    virtual IPageElement* GetPageElementByBlock(DocumentProcessing::CBlockId block) = 0;
    // False when the block had nothing.
    virtual bool DeleteBlock(DocumentProcessing::CBlockId block) = 0;

    // Const, since whoever may only read a page binds it too.
    virtual void Init(unsigned pageId, const IGlobalStyleStorage* globalStorage) const = 0;
    // The page data must outlive the storage's use of it, or be taken back with null.
    virtual void Init(const IPageData* pageData) const = 0;

    // The page's own styles, over those of the document.
    virtual IStyleStorage* GetStyleStorage() = 0;
    // Whether the page has styles to save, or uses others than the document has noted for it.
    virtual bool FindLocalStylesChanges() = 0;
    // Saves what the call before found.
    virtual void SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage* globalStorage) = 0;
    // Between the two, new styles are made in the document at once.
    virtual void BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage) = 0;
    virtual void EndDirectTranslationToGlobalStorage(IGlobalStyleStorage* globalStorage) = 0;
    // Takes all styles from the texts of the page.
    virtual void CleanAllStyles() = 0;
    // False as long as there is no document.
    virtual bool HasStyles() const = 0;
    virtual void SetHasStyles(bool hasStyles) = 0;

    virtual void DeleteAll() = 0;

    // All in place of the array's content, in no order that means anything.
    virtual void GetAllPageElements(Brv::CArray<IPageElement*>& elements) = 0;
    virtual void GetAllPageElements(Brv::CArray<const IPageElement*>& elements) const = 0;
    virtual int GetAllPageElementsCount() const = 0;
    virtual void GetAllTexts(Brv::CArray<ITextsOfTextBlock*>& texts) = 0;
    virtual void GetAllTexts(Brv::CArray<const ITextsOfTextBlock*>& texts) const = 0;
    virtual int GetAllTextsCount() const = 0;

    // Null when the page has no such object.
    virtual IPageElement* GetPageElement(CPageElementId id) = 0;
    virtual IRecognizedText* GetRecognizedText(CRecognizedTextId id) = 0;
};

// Changes of a page's content. Events nest: those of a block enclose those of its elements.
// Replacing the whole content, by loading or undoing, is told by the two events of loading alone.
class ITextStorageNotification {
public:
    virtual void NotifyBeforeDeleteBlock(ITextStorage*, DocumentProcessing::CBlockId) {}
    virtual void NotifyAfterDeleteBlock(ITextStorage*, DocumentProcessing::CBlockId) {}
    virtual void NotifyBeforeCreateBlock(ITextStorage*, DocumentProcessing::CBlockId) {}
    virtual void NotifyAfterCreateBlock(ITextStorage*, DocumentProcessing::CBlockId) {}
    virtual void NotifyBeforeDeleteAll(ITextStorage*) {}
    virtual void NotifyAfterDeleteAll(ITextStorage*) {}
    virtual void NotifyBeforeLoadFromArchive(ITextStorage*) {}
    virtual void NotifyAfterLoadFromArchive(ITextStorage*) {}
    virtual void NotifyBeforeDeletePageElement(ITextStorage*, CPageElementId) {}
    virtual void NotifyAfterDeletePageElement(ITextStorage*, CPageElementId) {}
    virtual void NotifyBeforeCreatePageElement(ITextStorage*, CPageElementId) {}
    virtual void NotifyAfterCreatePageElement(ITextStorage*, CPageElementId) {}
    // The storage is in its destructor, still whole. No counted pointer to it may be made.
    virtual void NotifyBeforeDeleteStorage(ITextStorage*) {}
    // The text after the one at the index was joined to it.
    virtual void NotifyAfterMergeTexts(ITextStorage*, DocumentProcessing::CBlockId, int /*textIndex*/) {}
    // The text at the index was cut; its second part is the next one.
    virtual void NotifyAfterSplitText(ITextStorage*, DocumentProcessing::CBlockId, int /*textIndex*/) {}
    virtual void NotifyBeforeCreateRunningTitle(ITextStorage*, bool /*isHeader*/) {}
    virtual void NotifyAfterCreateRunningTitle(ITextStorage*, bool /*isHeader*/) {}
    virtual void NotifyBeforeDeleteRunningTitle(ITextStorage*, bool /*isHeader*/) {}
    virtual void NotifyAfterDeleteRunningTitle(ITextStorage*, bool /*isHeader*/) {}

protected:
    ~ITextStorageNotification() = default;
};
