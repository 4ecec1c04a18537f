// The engine's own layout of a page: a tree of blocks under one root.
//
//   ILayout
//     dynamic range
//     root: IContainerBlock
//       children: texts, tables, pictures, separators, ... (Blocks.h, TableBlock.h)
//                 and further containers
//
// Parts are returned as pointers into their owner, and can be written through them. Setting a
// region, a range or a record copies it. Every layout and every block is an IPropertySet too.
// Class names: "DocumentProcessing.Layout" and, for each kind, "DocumentProcessing." with the
// interface's name without its "I".
#pragma once

#include "Interfaces/DocumentProcessing/BlockId.h"
#include "Interfaces/IArray.h"
#include "Interfaces/Image/Region.h"

namespace DocumentProcessing {

// A colour with its brightness; the engine fixes the layout of the 12 bytes.
struct CColorRecord {
    static constexpr int NoColor = -1;

    unsigned char Blue = 0;
    unsigned char Green = 0;
    unsigned char Red = 0;
    // 255 less the brightness.
    unsigned char InvertedBrightness = 0;
    // 1 when the brightness is above 128.
    int IsLight = 0;
    // Red in the lowest byte, then green and blue.
    int Color = NoColor;

    bool operator==(const CColorRecord&) const = default;
};

static_assert(sizeof(CColorRecord) == 12);

// The colours that count as white and black.
struct CDynamicRange {
    // No colour is set, but the brightness is the widest range.
    CColorRecord White = { 255, 255, 255, 0, 1, CColorRecord::NoColor };
    CColorRecord Black = { 0, 0, 0, 255, 0, CColorRecord::NoColor };

    bool operator==(const CDynamicRange&) const = default;
};

class IBlocks;

class IBlock : public virtual Brv::IObject {
public:
    // 0 is a container, and only a container.
    virtual int GetKind() const = 0;
    virtual CBlockId GetId() const = 0;
    virtual void SetId(const CBlockId& id) = 0;
    // Null removes the region; then there is none to return.
    virtual Image::IRegion* GetRegion() const = 0;
    virtual void SetRegion(const Image::IRegion* region) = 0;
    virtual const CColorRecord& GetColor() const = 0;
    virtual void SetColor(const CColorRecord& color) = 0;
    virtual bool GetFlag() const = 0;
    virtual void SetFlag(bool flag) = 0;
    // Null for the kinds that have no children.
    virtual IBlocks* GetChildren() const = 0;
};

class IBlocks : public IArray<IBlock> {
public:
    // Holds a reference to the block. An index of Count() appends.
    virtual void Insert(IBlock* block, int index) = 0;
};

class IContainerBlock : public virtual IBlock {};

class ILayout : public virtual Brv::IObject {
public:
    virtual IContainerBlock* GetRootBlock() const = 0;
    virtual const CDynamicRange& GetDynamicRange() const = 0;
    virtual void SetDynamicRange(const CDynamicRange& range) = 0;
};

} // namespace DocumentProcessing
