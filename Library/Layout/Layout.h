#pragma once

#include "Interfaces/PropertySetImpl.h"
#include "Layout/IDALayout.h"

class CBlocks : public IDABlocks, public CPropertySetImpl {
public:
    int Count() const override { return blocks.Size(); }
    IDABlock* Item(int index) override { return blocks[index]; }
    void Insert(IDABlock* block, int index) override { blocks.InsertAt(block, index); }
    void Delete(int index) override { blocks.DeleteAt(index); }
    void DeleteAll() override { blocks.DeleteAll(); }

    // Each block with the number of its kind; without the list's own properties.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<IDABlock> blocks;
};

class CLayout : public IDALayout, public CPropertySetImpl {
public:
    CLayout();

    IDABlocks* Blocks() override { return blocks; }
    Brv::CSize GetSize() const override { return size; }
    void SetSize(const Brv::CSize& newSize) override;
    int GetResolution() const override { return resolution; }
    void SetResolution(int newResolution) override { resolution = newResolution; }
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    void SetBackgroundColor(unsigned color) override { backgroundColor = color; }
    IBlackSeparators* BlackSeparators() override { return blackSeparators; }
    Brv::CRect GetMaxEffectiveRect() const override { return maxEffectiveRect; }
    void SetMaxEffectiveRect(const Brv::CRect& rect) override { maxEffectiveRect = rect; }
    void GetDynRangeBrightness(int& white, int& black) const override;
    void SetDynRangeBrightness(int white, int black) override;
    Brv::IObject* GetExtendedLayoutInfo() override { return extendedInfo; }
    void SetExtendedLayoutInfo(Brv::CPtr<Brv::IObject> info) override;

    // Versions 6 and 7, and 5, held what nobody can read any more; a layout that fails to load
    // keeps what was read until then.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CSize size = { 1, 1 };
    Brv::CRect maxEffectiveRect;
    int resolution = 1;
    unsigned backgroundColor = 0xFFFFFFFF;
    const Brv::CPtr<CBlocks> blocks{ new CBlocks };
    const Brv::CPtr<IBlackSeparators> blackSeparators;
    int whiteBrightness = -1;
    int blackBrightness = -1;
    Brv::CPtr<Brv::IObject> extendedInfo;
};
