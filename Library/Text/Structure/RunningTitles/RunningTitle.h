// The header or the footer of a page structure. Like a page stream, it holds the texts of the storage
// while it is loaded, and a stub for each while it is not.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Structure/RunningTitles/IRunningTitle.h"

class CPageStructure;
class IRunningTitleSeriesArray;

class CRunningTitle : public IRunningTitle, public ITextStorageNotification {
public:
    CRunningTitle(CPageStructure* structure, bool isHeader);
    ~CRunningTitle() override;

    using IRunningTitle::Item;

    int Count() const override { return elements.Size(); }
    IPageElement* Item(int index) override { return elements[index]; }
    IRunningTitleText* GetText() override;
    const IRunningTitleText* GetText() const override { return const_cast<CRunningTitle*>(this)->GetText(); }
    const Brv::CRect& GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    bool IsHeader() const override { return (flags & header) != 0; }
    void AddElement(IPageElement* element) override;
    bool IsComplexRunningTitle() const override;
    unsigned GetPageId() const override;
    IRunningTitleSeries* GetSeries() const override;

    void Serialize(Brv::CArchive& archive) override;

    void NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyBeforeDeleteAll(ITextStorage* sender) override;
    void NotifyAfterLoadFromArchive(ITextStorage* sender) override;
    void NotifyBeforeDeleteStorage(ITextStorage* sender) override;

    // For the structure, which has to be bound to its storage before the one and until after the other.
    void Load(const IRunningTitleSeriesArray* newSeries);
    void Unload();

private:
    static constexpr unsigned header = 0x1;

    const COwnerLink<CPageStructure> structure;
    Brv::CPtr<const IRunningTitleSeriesArray> series;
    Brv::CRect rect;
    Brv::CObjectArray<IPageElement> elements;
    unsigned flags;

    ITextStorage* findStorage() const;
    // The index of the element with the identifier, or -1.
    int find(const CPageElementId& id) const;
    void bindTo(ITextStorage* storage);
    void unbind();
    template<class TAction>
    void forEachTextOf(const DocumentProcessing::CBlockId& block, ITextStorage* storage, TAction action);
};
