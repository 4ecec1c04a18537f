// A page without content, for tests of what only looks elements up there: they override GetPageElement.
#pragma once

#include "Text/Content/ITextStorage.h"

namespace Testing {

// Stands in for a page that has no blocks: lookups and creations give null, counts are 0 and
// changes are dropped. A test derives from it and overrides the lookup that the code under test
// calls. Nothing is stored between calls, so their order makes no difference, and code that gets
// such a page must expect null from the Create methods too.
class CEmptyPage : public ITextStorage {
public:
    using CBlockId = DocumentProcessing::CBlockId;

    unsigned GetPageId() const override { return NoPageId; }
    const Brv::CRect& GetPageRect() const override { return rect; }
    // The new rectangle is dropped, so GetPageRect gives the same value before and after this
    // call.
    void SetPageRect(const Brv::CRect&) override {}
    ITextsOfTextBlock* CreateText(CBlockId) override { return nullptr; }
    IPageElement* CreateTable(CBlockId) override { return nullptr; }
    IPageElement* CreatePicture(CBlockId) override { return nullptr; }
    IPageElement* CreateBarcode(CBlockId) override { return nullptr; }
    IRunningTitleText* CreateRunningTitle(bool) override { return nullptr; }
    void DeleteRunningTitle(bool) override {}
    IRunningTitleText* GetRunningTitle(bool) override { return nullptr; }
    ITextsOfTextBlock* GetTextsOfTextBlock(CBlockId) override { return nullptr; }
    IPageElement* GetPageElementByBlock(CBlockId) override { return nullptr; }
    bool DeleteBlock(CBlockId) override { return false; }
    void Init(unsigned, const IGlobalStyleStorage*) const override {}
    void Init(const IPageData*) const override {}
    IStyleStorage* GetStyleStorage() override { return nullptr; }
    bool FindLocalStylesChanges() override { return false; }
    void SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage*) override {}
    void BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage*) override {}
    void EndDirectTranslationToGlobalStorage(IGlobalStyleStorage*) override {}
    void CleanAllStyles() override {}
    bool HasStyles() const override { return false; }
    void SetHasStyles(bool) override {}
    void DeleteAll() override {}
    // The array is left as it came in, not emptied: one with 2 entries still has 2, though
    // GetAllPageElementsCount says 0.
    void GetAllPageElements(Brv::CArray<IPageElement*>&) override {}
    void GetAllPageElements(Brv::CArray<const IPageElement*>&) const override {}
    int GetAllPageElementsCount() const override { return 0; }
    void GetAllTexts(Brv::CArray<ITextsOfTextBlock*>&) override {}
    void GetAllTexts(Brv::CArray<const ITextsOfTextBlock*>&) const override {}
    int GetAllTextsCount() const override { return 0; }
    IPageElement* GetPageElement(CPageElementId) override { return nullptr; }
    IRecognizedText* GetRecognizedText(CRecognizedTextId) override { return nullptr; }

private:
    // A member because GetPageRect returns a reference, which is valid as long as the page lives.
    Brv::CRect rect;
};

} // namespace Testing
