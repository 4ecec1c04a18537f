/*
 * Defines the layout and the container block it is built on. A layout makes one root container
 * with itself and keeps it for life; callers reach the blocks through GetRootBlock and then
 * GetChildren, and containers may hold further containers.
 */
#include "Interfaces/DocumentProcessing/Layout.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Modules/DocumentProcessing/Block.h"

using namespace DocumentProcessing;

namespace {

class CContainerBlock : public CBlockImpl<IContainerBlock, 0> {
public:
    // Replaces the null of CBlockImpl, so callers can insert at once into a new container.
    IBlocks* GetChildren() const override { return children; }

private:
    Brv::CPtr<CBlocks> children{ new CBlocks };
};

class CLayout : public ILayout, public CPropertySetImpl {
public:
    // Here and not at the member: else the compiler forgets to free a block whose constructor fails.
    CLayout() : root(new CContainerBlock) {}

    IContainerBlock* GetRootBlock() const override { return root; }
    const CDynamicRange& GetDynamicRange() const override { return range; }
    void SetDynamicRange(const CDynamicRange& newRange) override { range = newRange; }

    // Neither the root nor the range is handed to the archive here.
    void Serialize(Brv::CArchive& archive) override { Brv::IObject::Serialize(archive); }

private:
    // Only the pointer is constant: the root cannot be exchanged, but its contents can change.
    const Brv::CPtr<CContainerBlock> root;
    CDynamicRange range;
};

const Brv::CClassRegistrar<CContainerBlock> containerRegistrar(L"DocumentProcessing.ContainerBlock");
const Brv::CClassRegistrar<CLayout> layoutRegistrar(L"DocumentProcessing.Layout");

} // namespace
