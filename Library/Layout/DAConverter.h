/*
 * Declares the conversions between the engine's layout and the analysis layout, in both
 * directions. On the way from the engine, the conversion of a layout walks the tree of blocks and
 * hands each one that is not a separator to CreateDABlockFromDPBlock, which picks the conversion
 * for its kind. Tables and checkmark groups take their contents along themselves.
 */
#pragma once

#include "Layout/IDAConverter.h"

// Holds nothing. Conversions call each other through the interface, so that a derived class that
// replaces one changes all that use it.
class CDAConverter : public IDAConverter {
public:
    // The same as the longer overload with no blocks asked about.
    Brv::CPtr<IDALayout> CreateDALayoutFromLayout(
        const DocumentProcessing::ILayout* layout, const CDALayoutFromDPLayoutConverterParams& params) override;
    Brv::CPtr<DocumentProcessing::ILayout> CreateLayoutFromDALayout(
        const IDALayout* layout, const CDPLayoutFromDALayoutConverterParams& params) override;
    // The list created must come in empty. It gets a place for each of the blocks, in their order,
    // and a place stays null if the block has no counterpart of its own, as with containers and
    // separators. The pointers do not own; the layout returned holds the blocks.
    Brv::CPtr<IDALayout> CreateDALayoutFromLayout(const DocumentProcessing::ILayout* layout,
        const CDALayoutFromDPLayoutConverterParams& params, const Brv::CArray<const DocumentProcessing::IBlock*>& blocks,
        Brv::CArray<IDABlock*>& created) override;
    Brv::CPtr<DocumentProcessing::ILayout> CreateLayoutFromDALayout(const IDALayout* layout,
        const CDPLayoutFromDALayoutConverterParams& params, const Brv::CArray<const IDABlock*>& blocks,
        Brv::CArray<DocumentProcessing::IBlock*>& created) override;

    // Null means a container, which has no counterpart. If areChildrenConverted comes back false,
    // the children are still to be converted by the caller.
    Brv::CPtr<IDABlock> CreateDABlockFromDPBlock(
        const DocumentProcessing::IBlock* block, bool& areChildrenConverted) override;
    Brv::CPtr<DocumentProcessing::IBlock> CreateDPBlockFromDABlock(
        const IDABlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) override;

    Brv::CPtr<DocumentProcessing::ITextBlock> CreateDPTextBlockFromDATextBlock(
        const IDATextBlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) override;
    Brv::CPtr<IDATextBlock> CreateDATextBlockFromDPTextBlock(const DocumentProcessing::ITextBlock* block) override;
    Brv::CPtr<IDAPictureBlock> CreateDAPictureBlockFromDPRasterPictureBlock(
        const DocumentProcessing::IRasterPictureBlock* block) override;
    Brv::CPtr<DocumentProcessing::IRasterPictureBlock> CreateDPRasterPictureBlockFromDAPictureBlock(
        const IDAPictureBlock* block) override;
    // Cells that hold something other than text are marked and keep just the identifier of their
    // content.
    Brv::CPtr<IDATableBlock> CreateDATableBlockFromDPTableBlock(const DocumentProcessing::ITableBlock* block) override;
    Brv::CPtr<DocumentProcessing::ITableBlock> CreateDPTableBlockFromDATableBlock(
        const IDATableBlock* block, const CDPTextBlockFromDATextBlockConverterParams& params) override;
    Brv::CPtr<DocumentProcessing::IBarcodeBlock> CreateDPBarcodeBlockFromDABarcodeBlock(
        const IDABarcodeBlock* block) override;
    Brv::CPtr<IDABarcodeBlock> CreateDABarcodeBlockFromDPBarcodeBlock(
        const DocumentProcessing::IBarcodeBlock* block) override;
    Brv::CPtr<DocumentProcessing::IGroupCheckmarkBlock> CreateDPGroupCheckmarkBlockFromDAGroupCheckmarkBlock(
        const IDAGroupCheckmarkBlock* block) override;
    // Converts the checkmarks in the group too; a child of another kind is an internal error.
    Brv::CPtr<IDAGroupCheckmarkBlock> CreateDAGroupCheckmarkBlockFromDPGroupCheckmarkBlock(
        const DocumentProcessing::IGroupCheckmarkBlock* block) override;
    Brv::CPtr<DocumentProcessing::ICheckmarkBlock> CreateDPCheckmarkBlockFromDACheckmarkBlock(
        const IDACheckmarkBlock* block) override;
    Brv::CPtr<IDACheckmarkBlock> CreateDACheckmarkBlockFromDPCheckmarkBlock(
        const DocumentProcessing::ICheckmarkBlock* block) override;
};
