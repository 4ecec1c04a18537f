#pragma once

#include "Layout/Block.h"
#include "Layout/IDABlockKinds.h"

class CGroupCheckmarkBlock : public CBlock, public IDAGroupCheckmarkBlock {
public:
    CGroupCheckmarkBlock() : CBlock(BRS_NotRecognized) {}

    int GetMaximumSelectedCheckmarks() const override { return maximumSelected; }
    void SetMaximumSelectedCheckmarks(int count) override { maximumSelected = count; }
    int GetMinimumSelectedCheckmarks() const override { return minimumSelected; }
    void SetMinimumSelectedCheckmarks(int count) override { minimumSelected = count; }
    void AddCheckmarkBlock(IDACheckmarkBlock* checkmark) override { checkmarks.Add(checkmark); }
    void InsertCheckmarkBlock(IDACheckmarkBlock* checkmark, int index) override { checkmarks.InsertAt(checkmark, index); }
    int CheckmarksCount() const override { return checkmarks.Size(); }
    IDACheckmarkBlock* GetCheckmark(int index) const override { return checkmarks[index]; }
    void RemoveCheckmark(int index) override { checkmarks.DeleteAt(index); }
    void RemoveAllCheckmarks() override { checkmarks.DeleteAll(); }
    bool IsValid() const override;
    bool IsBlockCompleteAlways() const override { return false; }

    // The checkmarks come back as new objects.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<IDACheckmarkBlock> checkmarks;
    int maximumSelected = 0;
    int minimumSelected = 0;
};
