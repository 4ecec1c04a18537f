// Whole documents in a folder on the disk, written and compared as texts.
//
//   Testing::CDocument document({ L"one|tw~", L"~o|three/#/four" });
//   EXPECT_EQ(document.Walk(), L"one two:1-2 three # four");
//
// In the content of a page '/' stands between blocks, '|' between paragraphs; '#' is a picture, and
// '~' stands where a paragraph goes on in another block. The pages are 1, 2, 3...; all is one main text.
//
// In a walk, the pages of a paragraph follow it when there are several, and (3) is page 3, not loaded.
#pragma once

#include "DocumentFolder.h"

#include "Support/TemporaryFolder.h"
#include "Support/Texts.h"
#include "Text/Content/PageTexts/Text.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Document/Opened/DocumentStructure.h"
#include "Text/Structure/Sections/IPageSection.h"

#include <memory>
#include <string>
#include <vector>

namespace Testing {

inline std::wstring Describe(IDocumentStreamObject& object)
{
    const auto idOf = [&](int index) { return std::to_wstring(object.Page(index)->GetId()); };
    if (object.IsUnloadedPage()) {
        return L"(" + idOf(0) + L")";
    }
    auto* const paragraph = dynamic_cast<ITextParagraph*>(object.GetElement());
    if (paragraph == nullptr) {
        return L"#";
    }
    const std::wstring text(paragraph->Text().Ptr(), paragraph->Length());
    return object.PageCount() == 1 ? text : text + L":" + idOf(0) + L"-" + idOf(object.PageCount() - 1);
}

// Appends the blocks to the page, which is loaded, and gives the page stream that they are in.
inline IPageStream* Fill(IPage* page, const std::wstring& content)
{
    ITextStorage* const storage = page->GetTextStorageRW();
    IPageStream* const stream = page->GetStructureRW()->Add()->CreateMainText()->PageStream();
    std::wstringstream blocks(content);
    for (std::wstring block; std::getline(blocks, block, L'/');) {
        DocumentProcessing::CBlockId blockId;
        blockId.CreateAsGuid();
        if (block == L"#") {
            stream->Add(storage->CreatePicture(blockId));
            continue;
        }
        auto* const text = dynamic_cast<CText*>(storage->CreateText(blockId)->Item(0));
        const bool hasHead = block.starts_with(L'~');
        const bool hasTail = block.ends_with(L'~');
        std::wstring paragraphs = block.substr(hasHead, block.size() - hasHead - hasTail);
        std::replace(paragraphs.begin(), paragraphs.end(), L'|', L'\n');
        const CCharParams params;
        Type(*text, paragraphs + (hasTail ? L"" : L"\n"), &params);
        text->Item(0)->SetOverflowedHead(hasHead);
        text->Item(text->Count() - 1)->SetOverflowedTail(hasTail);
        stream->Add(dynamic_cast<IPageElement*>(text));
    }
    return stream;
}

class CTestFolder : public CDocumentFolder {
public:
    using CDocumentFolder::CDocumentFolder;

    // As a program does that has the memory: a page that is loaded again is the same, with what wasn't saved.
    bool KeepsPages = false;

    void NotifyAfterPageUnload(unsigned pageId) override
    {
        if (!KeepsPages) {
            CDocumentFolder::NotifyAfterPageUnload(pageId);
        }
    }
};

class CDocument {
public:
    explicit CDocument(const std::vector<std::wstring>& pages)
    {
        for (std::size_t i = 0; i < pages.size(); i++) {
            supplier->AddPage();
        }
        Open(DSM_Building);
        IDocumentStream* const stream = structure->AddNewSection()->CreateMainText()->DocumentStream();
        for (std::size_t i = 0; i < pages.size(); i++) {
            IPage* const page = structure->Pages()->Page(static_cast<int>(i));
            structure->LoadPage(page);
            const IPageStream* const pageStream = Fill(page, pages[i]);
            const CPageSectionId section = page->GetStructureRW()->Item(0)->GetId();
            stream->AddPageStream(page->GetId(), pageStream->GetId(), pageStream->GetTextOrientation(), section);
        }
        Save();
        structure->UnloadAllPages();
        Open();
    }

    // Opens the document anew, pages that are loaded included.
    void Open(TDocumentStructureMode mode = DSM_Ordinary)
    {
        structure = nullptr;
        structure = new CDocumentStructure(supplier.get());
        structure->BuildStructure(mode);
    }
    // As another program would open what is on the disk.
    void Reopen(TDocumentStructureMode mode = DSM_Ordinary)
    {
        structure = nullptr;
        supplier = std::make_unique<CTestFolder>(folder.Path());
        Open(mode);
    }
    void Save() { structure->SaveAllChanges(); }

    CDocumentStructure* operator->() const { return structure; }
    CTestFolder& Supplier() const { return *supplier; }
    IPage* Page(unsigned pageId) const { return structure->Pages()->PageById(pageId); }
    bool Load(unsigned pageId) const { return structure->LoadPage(Page(pageId)); }
    bool Unload(unsigned pageId) const { return structure->UnloadPage(Page(pageId)); }
    // The element with this place in the main text of the page, which is loaded, together with its block.
    void DeleteElement(unsigned pageId, int index) const
    {
        Brv::CArray<CPageElementId> ids;
        Page(pageId)->GetStructureRW()->Item(0)->GetMainText()->PageStream()->GetAllPageElementIds(ids);
        ITextStorage* const storage = Page(pageId)->GetTextStorageRW();
        storage->DeleteBlock(storage->GetPageElement(ids[index])->GetBlockId());
    }
    IDocumentStream* MainText() const { return structure->Item(0)->GetMainText()->DocumentStream(); }

    // All objects of the main text.
    std::wstring Walk() const
    {
        std::vector<std::wstring> objects;
        for (auto object = MainText()->First(); object != nullptr; object = MainText()->Next(object)) {
            objects.push_back(Describe(*object));
        }
        return join(objects);
    }
    // From the last one back; the text is the same.
    std::wstring WalkBack() const
    {
        std::vector<std::wstring> objects;
        for (auto object = MainText()->Last(); object != nullptr; object = MainText()->Prev(object)) {
            objects.insert(objects.begin(), Describe(*object));
        }
        return join(objects);
    }

private:
    const CTemporaryFolder folder;
    std::unique_ptr<CTestFolder> supplier = std::make_unique<CTestFolder>(folder.Path());
    Brv::CPtr<CDocumentStructure> structure;

    static std::wstring join(const std::vector<std::wstring>& objects)
    {
        std::wstring text;
        for (const std::wstring& object : objects) {
            text += (&object == &objects[0] ? L"" : L" ") + object;
        }
        return text;
    }
};

} // namespace Testing
