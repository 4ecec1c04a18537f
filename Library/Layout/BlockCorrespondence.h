// What became of the blocks that a caller of the converter asked about.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/Map.h"

template<class TFrom, class TTo>
class CBlockCorrespondence {
public:
    CBlockCorrespondence(const Brv::CArray<const TFrom*>& blocks, Brv::CArray<TTo*>& created);

    // Answers the first question about the block, if there is one.
    void Set(const TFrom* block, TTo* createdBlock);

private:
    Brv::CArray<TTo*>& created;
    Brv::CMap<const TFrom*, int> indices;
};

template<class TFrom, class TTo>
CBlockCorrespondence<TFrom, TTo>::CBlockCorrespondence(
    const Brv::CArray<const TFrom*>& blocks, Brv::CArray<TTo*>& created) :
    created(created)
{
    Brv::Require(created.IsEmpty(), Brv::CErrorUnit(L"Layout/DAConverter", 2));
    created.SetSize(blocks.Size());
    for (int i = blocks.Size() - 1; i >= 0; i--) {
        indices.Set(blocks[i], i);
    }
}

template<class TFrom, class TTo>
void CBlockCorrespondence<TFrom, TTo>::Set(const TFrom* block, TTo* createdBlock)
{
    int index = -1;
    if (!indices.Lookup(block, index)) {
        return;
    }
    Brv::Require(created[index] == nullptr, Brv::CErrorUnit(L"Layout/DAConverter", 2));
    created[index] = createdBlock;
}
