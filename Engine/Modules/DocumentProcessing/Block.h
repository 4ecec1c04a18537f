// What all blocks of the engine's layout have in common.
#pragma once

#include "Interfaces/DocumentProcessing/Layout.h"
#include "Interfaces/PropertySetImpl.h"

namespace DocumentProcessing {

class CBlocks : public IBlocks {
public:
    // Counts what the list holds directly; the children of a child are not included.
    int Count() const override { return blocks.Size(); }
    IBlock* Item(int index) override { return blocks[index]; }
    void Insert(IBlock* block, int index) override { blocks.InsertAt(block, index); }

private:
    Brv::CObjectArray<IBlock> blocks;
};

// Implements the common part of a kind's interface.
template<class TInterface, int Kind>
class CBlockImpl : public TInterface, public CPropertySetImpl {
public:
    // The number is fixed by the template argument: a text block passes 1 and a table block 3, and
    // neither can change it later.
    int GetKind() const override { return Kind; }
    CBlockId GetId() const override { return id; }
    void SetId(const CBlockId& newId) override { id = newId; }
    Image::IRegion* GetRegion() const override { return region; }
    void SetRegion(const Image::IRegion* newRegion) override
    {
        // The block keeps its own copy, so later changes to the caller's region do not reach it.
        // After a null, GetRegion returns null as well.
        region = newRegion == nullptr ? nullptr : newRegion->CreateCopy();
    }
    const CColorRecord& GetColor() const override { return color; }
    void SetColor(const CColorRecord& newColor) override { color = newColor; }
    bool GetFlag() const override { return flag; }
    void SetFlag(bool newFlag) override { flag = newFlag; }
    // The answer for kinds without children; containers and checkmark groups override it with
    // their lists.
    IBlocks* GetChildren() const override { return nullptr; }

    // The engine's layouts live in memory only.
    void Serialize(Brv::CArchive& archive) override { Brv::IObject::Serialize(archive); }

private:
    CBlockId id;
    // A new block has a region from the start, so GetRegion gives an object even before the first
    // SetRegion.
    Brv::CPtr<Image::IRegion> region = Image::CreateRegion();
    CColorRecord color;
    bool flag = false;
};

} // namespace DocumentProcessing
