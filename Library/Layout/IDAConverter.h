// Turns the engine's own layout of a page into the analysis layout and back. Class name
// "Vandrel.DAConverter".
//
// The engine's tree of blocks becomes one flat list, and its separators a list of their own. On the
// way back all blocks stand under the root, clipped to the page. Some values are lost on the way:
// ConverterMappings.h has all translations.
//
// Nothing of the result refers to the source. Whoever wants to know what became of certain blocks
// passes them, and gets for each the block made from it, or null; the result's blocks belong to it.
#pragma once

#include "Interfaces/DocumentProcessing/Blocks.h"
#include "Interfaces/DocumentProcessing/TableBlock.h"
#include "Layout/IDABlockKinds.h"
#include "Layout/IDALayout.h"
#include "Layout/IDATableBlock.h"

struct CDALayoutFromDPLayoutConverterParams {
    Brv::CSize PageSize;
    int Resolution = 0;
};

// The settings that every engine text block gets.
struct CDPTextBlockFromDATextBlockConverterParams {
    bool First = false;
    bool Second = false;
    bool Third = false;
};

struct CDPLayoutFromDALayoutConverterParams : CDPTextBlockFromDATextBlockConverterParams {
    Brv::CRect PageRect;
};

class IDAConverter : public virtual Brv::IObject {
public:
    virtual Brv::CPtr<IDALayout> CreateDALayoutFromLayout(
        const DocumentProcessing::ILayout* layout, const CDALayoutFromDPLayoutConverterParams& params) = 0;
    virtual Brv::CPtr<DocumentProcessing::ILayout> CreateLayoutFromDALayout(
        const IDALayout* layout, const CDPLayoutFromDALayoutConverterParams& params) = 0;
    // `created` must be empty, and gets as many entries as `blocks` has.
    virtual Brv::CPtr<IDALayout> CreateDALayoutFromLayout(const DocumentProcessing::ILayout* layout,
        const CDALayoutFromDPLayoutConverterParams& params, const Brv::CArray<const DocumentProcessing::IBlock*>& blocks,
        Brv::CArray<IDABlock*>& created) = 0;
    virtual Brv::CPtr<DocumentProcessing::ILayout> CreateLayoutFromDALayout(const IDALayout* layout,
        const CDPLayoutFromDALayoutConverterParams& params, const Brv::CArray<const IDABlock*>& blocks,
        Brv::CArray<DocumentProcessing::IBlock*>& created) = 0;

    // Null for a container. The children of some kinds are converted with their block.
    virtual Brv::CPtr<IDABlock> CreateDABlockFromDPBlock(
        const DocumentProcessing::IBlock* block, bool& areChildrenConverted) = 0;
    // Null for an area that is still to be analysed.
    virtual Brv::CPtr<DocumentProcessing::IBlock> CreateDPBlockFromDABlock(
        const IDABlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) = 0;

    virtual Brv::CPtr<DocumentProcessing::ITextBlock> CreateDPTextBlockFromDATextBlock(
        const IDATextBlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) = 0;
    virtual Brv::CPtr<IDATextBlock> CreateDATextBlockFromDPTextBlock(const DocumentProcessing::ITextBlock* block) = 0;
    virtual Brv::CPtr<IDAPictureBlock> CreateDAPictureBlockFromDPRasterPictureBlock(
        const DocumentProcessing::IRasterPictureBlock* block) = 0;
    virtual Brv::CPtr<DocumentProcessing::IRasterPictureBlock> CreateDPRasterPictureBlockFromDAPictureBlock(
        const IDAPictureBlock* block) = 0;
    virtual Brv::CPtr<IDATableBlock> CreateDATableBlockFromDPTableBlock(const DocumentProcessing::ITableBlock* block) = 0;
    virtual Brv::CPtr<DocumentProcessing::ITableBlock> CreateDPTableBlockFromDATableBlock(
        const IDATableBlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) = 0;
    virtual Brv::CPtr<DocumentProcessing::IBarcodeBlock> CreateDPBarcodeBlockFromDABarcodeBlock(
        const IDABarcodeBlock* block) = 0;
    virtual Brv::CPtr<IDABarcodeBlock> CreateDABarcodeBlockFromDPBarcodeBlock(
        const DocumentProcessing::IBarcodeBlock* block) = 0;
    virtual Brv::CPtr<DocumentProcessing::IGroupCheckmarkBlock> CreateDPGroupCheckmarkBlockFromDAGroupCheckmarkBlock(
        const IDAGroupCheckmarkBlock* block) = 0;
    virtual Brv::CPtr<IDAGroupCheckmarkBlock> CreateDAGroupCheckmarkBlockFromDPGroupCheckmarkBlock(
        const DocumentProcessing::IGroupCheckmarkBlock* block) = 0;
    virtual Brv::CPtr<DocumentProcessing::ICheckmarkBlock> CreateDPCheckmarkBlockFromDACheckmarkBlock(
        const IDACheckmarkBlock* block) = 0;
    virtual Brv::CPtr<IDACheckmarkBlock> CreateDACheckmarkBlockFromDPCheckmarkBlock(
        const DocumentProcessing::ICheckmarkBlock* block) = 0;
};
