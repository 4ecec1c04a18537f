// A document as a program may keep it: a folder with a file for each page, and one for what the
// pages have in common. The library asks for pages as it needs them, and tells when to write them.
//
//   document        order of the pages, document-wide data, the last page identifier given
//   page-<number>   text with its recognition data, structure, the program's own values
//
// Each file is replaced as a whole: whatever happens meanwhile, every file can be read.
#pragma once

#include "ObjectLibrary/UnicodeString.h"
#include "Text/Content/IPageData.h"
#include "Text/Document/IDocumentGlobalData.h"
#include "Text/Document/IDocumentSupplier.h"
#include "Text/Structure/IPageStructure.h"

#include <map>

// One page. Its content is in memory from the first question for it until the page is unloaded.
class CFolderPage : public IPageData {
public:
    CFolderPage(const Brv::CUnicodeString& path, unsigned id, const IGlobalStyleStorage* styles) :
        path(path), id(id), styles(styles)
    {
    }

    bool IsLoaded() const override { return content.Text != nullptr; }
    bool CanBeLoaded() const override { return true; }
    // Programs that show the pages have images of them.
    Brv::CPtr<const Image::IImageDocument> GetImage() const override { return nullptr; }
    int GetImageResolution() const override { return 300; }
    Brv::CSize GetImageSize() const override { return { 2480, 3508 }; }
    bool IsPhotoImage() const override { return false; }
    bool IsSourceImageSynthetic() const override { return false; }
    bool WasSourceImageStretchedTwice() const override { return false; }
    // The analysis of the image is over: an empty one will do.
    Brv::CPtr<DocumentProcessing::ILayout> GetLayout() const override;
    Brv::CPtr<ITextStorage> GetTextStorage() override { return load().Text; }
    Brv::CPtr<ITextVariantsStorage> GetTextVariantsStorage() override { return load().Variants; }
    Brv::CPtr<IPropertySet> GetExtendedData() override { return load().OwnValues; }
    Brv::CPtr<IPageStructure> GetPageStructureRW() override { return load().Structure; }
    Brv::CPtr<const IPageStructure> GetPageStructure() const override { return load().Structure; }

    // Begins an empty page.
    void Create();
    void Save();
    void Unload() { content = {}; }

private:
    struct CContent {
        Brv::CPtr<ITextVariantsStorage> Variants;
        Brv::CPtr<ITextStorage> Text;
        Brv::CPtr<IPageStructure> Structure;
        Brv::CPtr<IPropertySet> OwnValues;

        void Create(unsigned id, const IGlobalStyleStorage* styles);
        void Serialize(Brv::CArchive& archive);
    };

    const Brv::CUnicodeString path;
    const unsigned id;
    const Brv::CPtr<const IGlobalStyleStorage> styles;
    mutable CContent content;

    const CContent& load() const;
};

class CDocumentFolder : public IDocumentSupplier {
public:
    // Opens the document in the folder, or begins one in an empty folder.
    explicit CDocumentFolder(const Brv::CUnicodeString& path);

    // Appends an empty page and gives its identifier, which no page had before. The document has it once it is
    // saved.
    unsigned AddPage();
    // For another order, or with fewer pages. Open the document structure again afterwards: its streams go
    // through the pages in the old order until they are built anew.
    void SetPageIds(const Brv::CArray<unsigned>& newPageIds);
    void SetConstant(bool newIsConstant) { isConstant = newIsConstant; }
    // Writes the file "document".
    void Save();

    bool IsConstant() override { return isConstant; }
    IDocumentGlobalData* GetDocumentGlobalDataRW() override { return globalData; }
    const IDocumentGlobalData* GetDocumentGlobalData() override { return globalData; }
    void GetPageIds(Brv::CArray<unsigned>& ids) const override { pageIds.CopyTo(ids); }
    void NotifyBeforePageLoad(unsigned) override {}
    IPageData* GetPageDataRW(unsigned pageId) override { return page(pageId); }
    const IPageData* GetPageData(unsigned pageId) override { return page(pageId); }
    void NotifyAfterPageSave(unsigned pageId) override { page(pageId)->Save(); }
    void NotifyAfterGlobalDataChange() override { Save(); }
    void NotifyAfterPageUnload(unsigned pageId) override { page(pageId)->Unload(); }

private:
    const Brv::CUnicodeString path;
    const Brv::CPtr<IDocumentGlobalData> globalData;
    Brv::CArray<unsigned> pageIds;
    unsigned lastPageId = 0;
    std::map<unsigned, Brv::CPtr<CFolderPage>> pages;
    bool isConstant = false;

    void load(Brv::CArchive& archive);
    Brv::CUnicodeString documentPath() const;
    Brv::CUnicodeString pagePath(unsigned pageId) const;
    CFolderPage* page(unsigned pageId);
};
