// The bases of all elements of a page, and the stub of one.
//
//   CPageElement                       identifiers, place on the page, the way to the storage
//   ├── CText                          PageTexts/Text.h
//   └── CStreamElement                 also a document element, with a placement in its stream
//       ├── CTextTable                 Tables/TextTable.h
//       ├── CTextPicture               Pictures/TextPicture.h
//       └── CTextBarcode               Pictures/TextBarcode.h
//
// The storage holds its elements; clients and undo events can hold them longer than it lives.
// Elements therefore find it through a link: without a storage they answer NoPageId, find nothing,
// and editing what needs one is an internal error.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/Elements/DocumentElement.h"
#include "Text/Content/Elements/IPageElement.h"
#include "Text/Content/Elements/StreamElementParams.h"

class CTextStorage;

class CPageElement : public IPageElement {
public:
    CPageElementId GetPageElementId() const override { return id; }
    unsigned GetPageId() const override;
    Image::IRegion* GetRegion() override { return existing(region); }
    Image::IRegion* GetExactRegion() override { return existing(exactRegion); }
    DocumentProcessing::CBlockId GetBlockId() const override { return blockId; }
    bool IsStub() const override { return false; }
    void SetColumnNum(int newColumn) override { column = newColumn; }
    int GetColumnNum() const override { return column; }
    IStreamElementParams* StreamElementParams() override { return nullptr; }

    // Called once all elements of the storage are loaded: puts them where stubs stand for them.
    virtual void Load() {}

    // Null after the storage has gone.
    CTextStorage* FindStorage() const { return storage.Find(); }
    const COwnerLink<CTextStorage>& LinkToStorage() const { return storage; }
    CTextStorage& Storage() const { return *storage.Get({ L"Text/PageElement", 1 }); }

protected:
    // Without identifiers, to be loaded. The storage may be null for a text that belongs to none.
    explicit CPageElement(CTextStorage* storage);
    // With a new identifier.
    CPageElement(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    void setBlockId(const DocumentProcessing::CBlockId& block) { blockId = block; }
    // The parts of the records of all elements. What an older record lacks takes its default: an
    // empty region, and an exact region like the region.
    void serializeRegions(Brv::CArchive& archive, bool hasRegion, bool hasExactRegion);
    void serializeId(Brv::CArchive& archive, bool isText);
    void serializeBlockId(Brv::CArchive& archive, bool isText);
    void serializeColumn(Brv::CArchive& archive, bool hasColumn);

private:
    const COwnerLink<CTextStorage> storage;
    CPageElementId id;
    DocumentProcessing::CBlockId blockId;
    int column = 0;
    // Made when they are first needed: copies of texts are page elements too, and have no place.
    Brv::CPtr<Image::IRegion> region;
    Brv::CPtr<Image::IRegion> exactRegion;

    static Image::IRegion* existing(Brv::CPtr<Image::IRegion>& region);
};

class CStreamElement : public CPageElement, public CDocumentElement {
public:
    int GetColumnNum() const override { return CPageElement::GetColumnNum(); }
    IStreamElementParams* StreamElementParams() override { return params; }
    TDocumentElementType GetDocumentElementType() const override
    {
        return static_cast<TDocumentElementType>(GetPageElementType());
    }

protected:
    // The versions of an element's record from which on it has each of these.
    struct CRecordVersions {
        int Column;
        int GuidIds;
        int RegionAndParams;
        int ExactRegion;
    };

    // The storage must be given.
    explicit CStreamElement(CTextStorage* storage);
    CStreamElement(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    // Regions, placement, identifiers and column, with which all three records begin.
    void serializeHead(Brv::CArchive& archive, int version, const CRecordVersions& versions);
    // What must hold at the end of each record, stored and loaded.
    void requireIds() const;

private:
    const Brv::CPtr<CStreamElementParams> params;
};

class CPageElementStub : public IPageElement {
public:
    // To be loaded.
    CPageElementStub() = default;
    CPageElementStub(const CPageElementId& id, TPageElementType type);
    // A stub of this element.
    explicit CPageElementStub(const IPageElement* element);

    TPageElementType GetPageElementType() const override { return type; }
    CPageElementId GetPageElementId() const override { return id; }
    unsigned GetPageId() const override { return NoPageId; }
    Image::IRegion* GetRegion() override { return nullptr; }
    Image::IRegion* GetExactRegion() override { return nullptr; }
    DocumentProcessing::CBlockId GetBlockId() const override { return {}; }
    bool IsStub() const override { return true; }
    // An internal error.
    void SetColumnNum(int column) override;
    int GetColumnNum() const override { return -1; }
    IStreamElementParams* StreamElementParams() override { return nullptr; }

    // Whoever refers to an element stores this record, in place.
    void Serialize(Brv::CArchive& archive) override;

private:
    TPageElementType type = PET_TEXT;
    CPageElementId id;
};

// What stands for the element while it isn't bound: a stub, which a stub is itself.
inline Brv::CPtr<IPageElement> StubOf(IPageElement* element)
{
    return element->IsStub() ? element : new CPageElementStub(element);
}
