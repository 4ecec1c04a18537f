// The way from the engine's layout to the analysis layout.

#include "BrevoObjects/ClassRegistrar.h"
#include "Layout/BlockCorrespondence.h"
#include "Layout/ConverterMappings.h"
#include "Layout/DAConverter.h"

using namespace ConverterMappings;
using Brv::CPtr;
using Brv::CRect;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Layout/DAConverter";

using CCorrespondence = CBlockCorrespondence<DP::IBlock, IDABlock>;

// A new block of the kind, with what all blocks have.
template<class T>
CPtr<T> createBlock(const wchar_t* className, const DP::IBlock* source, TDABlockRecognitionStatus status)
{
    // Conversions that do not check their source themselves rely on this to refuse null.
    Require(source != nullptr && source->GetRegion() != nullptr, unitName);
    const CPtr<T> block = Brv::CreateObject<T>(className);
    // The interface of a kind need not derive from IDABlock; the object has both, so the common
    // side is reached by a cast.
    IDABlock* const common = Brv::CheckedCast<IDABlock>(block.Ptr());
    common->SetRegion(source->GetRegion());
    common->SetId(source->GetId());
    // Kinds that are always complete refuse anything but BRS_Recognized here.
    common->SetRecognitionStatus(status);
    CopyProperties(source, common);
    return block;
}

void setOrientation(IBlockPreprocessingParams* params, const DP::IOrientation* orientation)
{
    // Takes rotations 0 to 3; any other value is an internal error.
    params->SetRotation(ToDA(orientation->GetRotationType()));
    // The bit is named for clearing in either case and for setting only if mirrored, so an earlier
    // value does not survive.
    params->ChangeAttributes(BPP_Mirrored, orientation->IsMirrored() ? BPP_Mirrored : 0u);
}

TDABlockRecognitionStatus statusOf(const DP::ITextBlock* block)
{
    const DP::CTextRecognitionInfo* const info = block->GetRecognitionInfo();
    // No recognition information means that the text was not recognized yet; otherwise the status
    // must be from 0 to 2.
    return info == nullptr ? BRS_NotRecognized : ToDA(info->Status);
}

// The settings that text blocks and the text cells of tables have in common. Returns the role.
TBlockRole fillTextParams(const DP::ITextBlock* source, IRecognizerParams* recognizerParams, IBlockPreprocessingParams* params)
{
    // Copies into the object that the target already has, since its owner hands out the pointer
    // and takes no other.
    Brv::CopyObject(source->GetRecognizerParams(), recognizerParams);
    const DP::CTextImageSettings& settings = source->GetImageSettings();
    // The flag in the settings overrules the inversion type of the block. Without the flag, an
    // automatic type would contradict it and is refused.
    if (settings.IsInversionAutomatic) {
        params->SetBlockInversionType(BIT_Automatic);
    } else {
        Require(source->GetInversionType() != DP::IT_Automatic, unitName);
        params->SetBlockInversionType(ToDA(source->GetInversionType()));
    }
    params->SetSkewCorrectionMode(ToDA(settings.SkewCorrectionMode));
    setOrientation(params, source->GetTextOrientation()->GetOrientation());
    // Returned and not set here, because a table cell has no role to set: text blocks store it,
    // while fillCell ignores it.
    return ToDA(source->GetRole());
}

CRect placeOf(const DP::ITableCell* cell)
{
    // Counted in columns and rows, with right and bottom past the end. A cell in row 0 over
    // columns 1 and 2 gives { 1, 0, 3, 1 }, of width 2 and height 1.
    return { cell->GetFirstColumn(), cell->GetFirstRow(), cell->GetPastLastColumn(), cell->GetPastLastRow() };
}

void fillCell(const DP::ITableCell* source, IDATableCell* cell)
{
    const DP::IBlock* const content = source->GetContent();
    // Each cell must have content, even one without text.
    Require(content != nullptr, unitName);
    // Starts from cleared flags, so that TCA_NoText is there only if set below.
    cell->ChangeAttributes(TCA_NoText | 0x2 | 0x4, 0);
    cell->SetBlockId(content->GetId());
    const auto* const text = dynamic_cast<const DP::ITextBlock*>(content);
    // The cell's parameters are left as they are, since they concern text.
    if (text == nullptr) {
        cell->ChangeAttributes(0, TCA_NoText);
        return;
    }
    // A cell has no place for a role, so one other than 0 would be lost.
    Require(text->GetRole() == 0, unitName);
    fillTextParams(text, cell->RecognizerParams(), cell->BlockPreprocessingParams());
}

// Only cells with text count.
TDABlockRecognitionStatus statusOf(DP::ITableCells* cells)
{
    // A partly recognized cell counts as other. Two recognized cells and one not recognized make
    // the table partly recognized; a table with no text cells is not recognized.
    bool hasRecognized = false;
    bool hasOther = false;
    for (int i = 0; i < cells->Count(); i++) {
        const auto* const text = dynamic_cast<const DP::ITextBlock*>(cells->Item(i)->GetContent());
        if (text != nullptr) {
            (statusOf(text) == BRS_Recognized ? hasRecognized : hasOther) = true;
        }
    }
    return !hasRecognized ? BRS_NotRecognized : hasOther ? BRS_PartlyRecognized : BRS_Recognized;
}

void initializeGrid(const DP::ITableBlock* source, IDATableBlock* table)
{
    const int columnCount = source->GetColumnCount();
    const int rowCount = source->GetRowCount();
    Brv::CArray<int> vPositions;
    // Only the inner separators have positions to pass: with three columns these are 1 and 2. The
    // outer edges, 0 and 3, are left out.
    for (int i = 1; i < columnCount; i++) {
        vPositions.Add(source->GetVerticalSeparatorPosition(i));
    }
    Brv::CArray<int> hPositions;
    for (int i = 1; i < rowCount; i++) {
        hPositions.Add(source->GetHorizontalSeparatorPosition(i));
    }
    // Must come before the types are set, as it makes the separators they are set on. Horizontal
    // positions go first.
    table->InitializeGrid(hPositions, vPositions);

    const auto setType = [](IDATableSeparators* separators, int separator, int segment, DP::TTableBlockSeparatorType type) {
        // Type 0 is skipped; such a segment keeps what InitializeGrid gave it.
        if (type != 0) {
            separators->Item(separator)->SetType(ToDA(type), segment, 1);
        }
    };
    // Here the outer edges count as well. Three columns and two rows have four vertical separators
    // of two segments each.
    for (int i = 0; i <= columnCount; i++) {
        for (int row = 0; row < rowCount; row++) {
            setType(table->VSeparators(), i, row, source->GetVerticalSegmentType(i, row));
        }
    }
    // The same for rows: the table above has three horizontal separators of three segments each.
    for (int i = 0; i <= rowCount; i++) {
        for (int column = 0; column < columnCount; column++) {
            setType(table->HSeparators(), i, column, source->GetHorizontalSegmentType(i, column));
        }
    }
}

void addSeparator(const DP::ISeparatorBlock* source, IBlackSeparators* separators)
{
    // A separator with this flag has no counterpart and is an internal error.
    Require(!source->GetFlag(), unitName);
    IBlackSeparator* const separator = separators->Item(separators->AddNew());
    const CRect rect = source->GetRegion()->GetBoundingRect();
    separator->SetRect(rect);
    separator->SetType(ToDA(source->GetSeparatorType()));
    // The engine's type does not tell the direction, so the shape decides. 5 wide and 200 high is
    // vertical; a square is horizontal.
    separator->SetDirection(rect.Height() > rect.Width() ? BSD_Vertical : BSD_Horizontal);
    separator->SetWidth(source->GetWidth());
}

// The block, then its children; containers leave only their children.
void addBlocks(IDAConverter* converter, const DP::IBlock* source, IDALayout* layout, CCorrespondence& correspondence)
{
    Require(source != nullptr && source->GetRegion() != nullptr, unitName);
    bool areChildrenConverted = false;
    // Separators are taken out first, since they go to a list of their own and
    // CreateDABlockFromDPBlock would refuse them. They are not entered in the correspondence.
    if (const auto* const separator = dynamic_cast<const DP::ISeparatorBlock*>(source)) {
        addSeparator(separator, layout->BlackSeparators());
    } else if (const CPtr<IDABlock> block = converter->CreateDABlockFromDPBlock(source, areChildrenConverted)) {
        // Inserting at the count appends, so a block stands before its children and siblings keep
        // their order.
        layout->Blocks()->Insert(block, layout->Blocks()->Count());
        correspondence.Set(source, block);
    }
    // The children of a table, a group or a checkmark must not be added again as blocks of the
    // layout. A block may also have no list of children at all.
    DP::IBlocks* const children = areChildrenConverted ? nullptr : source->GetChildren();
    for (int i = 0; children != nullptr && i < children->Count(); i++) {
        addBlocks(converter, children->Item(i), layout, correspondence);
    }
}

} // namespace

CPtr<IDALayout> CDAConverter::CreateDALayoutFromLayout(
    const DP::ILayout* source, const CDALayoutFromDPLayoutConverterParams& params)
{
    // Needed by the longer overload, and dropped afterwards; with no blocks asked about it stays
    // empty.
    Brv::CArray<IDABlock*> created;
    return CreateDALayoutFromLayout(source, params, {}, created);
}

CPtr<IDALayout> CDAConverter::CreateDALayoutFromLayout(const DP::ILayout* source,
    const CDALayoutFromDPLayoutConverterParams& params, const Brv::CArray<const DP::IBlock*>& blocks,
    Brv::CArray<IDABlock*>& created)
{
    // Fails at once if created is not empty, before anything is made.
    CCorrespondence correspondence(blocks, created);
    const CPtr<IDALayout> layout = Brv::CreateObject<IDALayout>(L"DALayout");
    const DP::IBlock* const root = source->GetRootBlock();
    Require(root != nullptr && root->GetRegion() != nullptr, unitName);
    // The root gives the layout its rectangle and background colour, and is then converted like
    // any other block; if it is a container, only its children appear.
    layout->SetMaxEffectiveRect(root->GetRegion()->GetBoundingRect());
    layout->SetSize(params.PageSize);
    layout->SetResolution(params.Resolution);
    layout->SetBackgroundColor(static_cast<unsigned>(root->GetColor().Color));
    const DP::CDynamicRange& range = source->GetDynamicRange();
    // White goes first, then black. The engine stores brightness inverted, which Brightness
    // undoes: 55 becomes 200.
    layout->SetDynRangeBrightness(Brightness(range.White), Brightness(range.Black));
    addBlocks(this, root, layout, correspondence);
    CopyProperties(source, layout);
    return layout;
}

CPtr<IDABlock> CDAConverter::CreateDABlockFromDPBlock(const DP::IBlock* source, bool& areChildrenConverted)
{
    // Set in every case, so that the caller need not initialize it.
    areChildrenConverted = false;
    CPtr<Brv::IObject> block;
    // Text is tested before containers: a block that is both becomes a text block.
    if (const auto* const text = dynamic_cast<const DP::ITextBlock*>(source)) {
        block = CreateDATextBlockFromDPTextBlock(text);
    } else if (dynamic_cast<const DP::IContainerBlock*>(source) != nullptr) {
        // Not an error: addBlocks then goes on with the children.
        return nullptr;
    } else if (const auto* const picture = dynamic_cast<const DP::IRasterPictureBlock*>(source)) {
        block = CreateDAPictureBlockFromDPRasterPictureBlock(picture);
    } else if (const auto* const barcode = dynamic_cast<const DP::IBarcodeBlock*>(source)) {
        block = CreateDABarcodeBlockFromDPBarcodeBlock(barcode);
    } else {
        // Holds for the remaining kinds. Cells and grouped checkmarks are dealt with by the
        // conversion of their parent, so the caller must not go down to them.
        areChildrenConverted = true;
        if (const auto* const table = dynamic_cast<const DP::ITableBlock*>(source)) {
            block = CreateDATableBlockFromDPTableBlock(table);
        } else if (const auto* const group = dynamic_cast<const DP::IGroupCheckmarkBlock*>(source)) {
            block = CreateDAGroupCheckmarkBlockFromDPGroupCheckmarkBlock(group);
        } else {
            // Vector pictures are refused, and whatever else there may be.
            const auto* const checkmark = dynamic_cast<const DP::ICheckmarkBlock*>(source);
            Require(checkmark != nullptr, unitName);
            block = CreateDACheckmarkBlockFromDPCheckmarkBlock(checkmark);
        }
    }
    // The conversions return the interfaces of the kinds; the way to IDABlock is through the
    // object.
    return Brv::CheckedCast<IDABlock>(block.Ptr());
}

CPtr<IDATextBlock> CDAConverter::CreateDATextBlockFromDPTextBlock(const DP::ITextBlock* source)
{
    // Checked here because statusOf reads the source before createBlock is entered.
    Require(source != nullptr, unitName);
    const CPtr<IDATextBlock> block = createBlock<IDATextBlock>(L"DATextBlock", source, statusOf(source));
    block->SetBlockRole(fillTextParams(source, block->RecognizerParams(), block->BlockPreprocessingParams()));
    return block;
}

CPtr<IDAPictureBlock> CDAConverter::CreateDAPictureBlockFromDPRasterPictureBlock(const DP::IRasterPictureBlock* source)
{
    // As with text, the source is read before createBlock could refuse it.
    Require(source != nullptr, unitName);
    const DP::CDynamicRange& range = source->GetDynamicRange();
    // Both ends of the range must have a colour; with one missing the picture counts as not
    // recognized.
    const bool isRangeDetected =
        range.White.Color != DP::CColorRecord::NoColor && range.Black.Color != DP::CColorRecord::NoColor;
    const CPtr<IDAPictureBlock> block = createBlock<IDAPictureBlock>(
        L"DAPictureBlock", source, isRangeDetected ? BRS_Recognized : BRS_NotRecognized);
    block->SetDescriptionText(source->GetDescriptionText());
    IDARasterPicture* const picture = block->DARasterPicture();
    picture->SetBlackDynRangeBrightness(Brightness(range.Black));
    picture->SetWhiteDynRangeBrightness(Brightness(range.White));
    picture->SetColorType(source->GetColorType());
    picture->SetColorVariety(ToDA(source->GetColorVariety()));
    // Without the flag the picture covers the whole block and gets a copy of its region. With the
    // flag the picture's region is left alone.
    if ((block->GetAllAttributes() & PBA_OwnPictureRegion) == 0) {
        picture->PictureRegion()->CopyFrom(source->GetRegion());
    }
    return block;
}

CPtr<IDATableBlock> CDAConverter::CreateDATableBlockFromDPTableBlock(const DP::ITableBlock* source)
{
    Require(source != nullptr, unitName);
    DP::ITableCells* const sourceCells = source->GetCells();
    const CPtr<IDATableBlock> block = createBlock<IDATableBlock>(L"DATableBlock", source, statusOf(sourceCells));
    // The grid has to exist before cells can be merged or found in it.
    initializeGrid(source, block);

    IDATableCells* const cells = block->Cells();
    Brv::CArray<CRect> merged;
    for (int i = 0; i < sourceCells->Count(); i++) {
        const CRect place = placeOf(sourceCells->Item(i));
        // Cells of one column and one row are there already from the grid.
        if (place.Width() > 1 || place.Height() > 1) {
            merged.Add(place);
        }
    }
    // All merging is done before any cell is filled, because the filling looks cells up in the
    // finished table.
    cells->MergeMultiple(merged.Ptr(), merged.Size());
    for (int i = 0; i < sourceCells->Count(); i++) {
        const CRect place = placeOf(sourceCells->Item(i));
        // The index in the source need not be the index here, so the cell is found by its top left
        // corner, which a merged cell covers too.
        fillCell(sourceCells->Item(i), cells->Item(cells->FindCellIndex({ place.left, place.top })));
    }
    return block;
}

CPtr<IDABarcodeBlock> CDAConverter::CreateDABarcodeBlockFromDPBarcodeBlock(const DP::IBarcodeBlock* source)
{
    const CPtr<IDABarcodeBlock> block = createBlock<IDABarcodeBlock>(L"DABarcodeBlock", source, BRS_Recognized);
    // The parameters are copied into the object of the new block, so the two blocks share none.
    Brv::CopyObject(source->GetBarcodeParameters(), block->BarcodeParams());
    block->SetBarcodeSupplement(source->GetBarcodeSupplement());
    block->SetBarcodeType(source->GetBarcodeType());
    // The rotation is stored twice, in different codes: rotation 1 is 8 as the barcode's
    // orientation and 1 in the preprocessing parameters below.
    block->SetBarcodeOrientation(ToBarcodeOrientation(source->GetOrientation()->GetRotationType()));
    setOrientation(block->BlockPreprocessingParams(), source->GetOrientation());
    block->BlockPreprocessingParams()->SetBlockInversionType(ToDA(source->GetInversionType()));
    return block;
}

CPtr<IDACheckmarkBlock> CDAConverter::CreateDACheckmarkBlockFromDPCheckmarkBlock(const DP::ICheckmarkBlock* source)
{
    const CPtr<IDACheckmarkBlock> block = createBlock<IDACheckmarkBlock>(L"DACheckmarkBlock", source, BRS_Recognized);
    block->SetCheckmarkType(source->GetCheckmarkType());
    block->SetCheckState(source->GetCheckState());
    block->SetCorrectionEnabled(source->IsCorrectionEnabled());
    block->SetSuspicious(source->IsSuspicious());
    // The region itself was copied by createBlock; the block also keeps its bounding rectangle as
    // a separate value.
    block->SetRect(source->GetRegion()->GetBoundingRect());
    setOrientation(block->BlockPreprocessingParams(), source->GetOrientation());
    block->BlockPreprocessingParams()->SetBlockInversionType(ToDA(source->GetInversionType()));
    return block;
}

CPtr<IDAGroupCheckmarkBlock> CDAConverter::CreateDAGroupCheckmarkBlockFromDPGroupCheckmarkBlock(
    const DP::IGroupCheckmarkBlock* source)
{
    const CPtr<IDAGroupCheckmarkBlock> block =
        createBlock<IDAGroupCheckmarkBlock>(L"DAGroupCheckmarkBlock", source, BRS_Recognized);
    DP::IBlocks* const checkmarks = source->GetChildren();
    // A group without a list of children becomes an empty group.
    for (int i = 0; checkmarks != nullptr && i < checkmarks->Count(); i++) {
        // A child that is no checkmark gives null here, which createBlock refuses, so the whole
        // conversion fails and the child is not dropped silently.
        const auto* const checkmark = dynamic_cast<const DP::ICheckmarkBlock*>(checkmarks->Item(i));
        const CPtr<IDACheckmarkBlock> created = CreateDACheckmarkBlockFromDPCheckmarkBlock(checkmark);
        // The checkmarks go into the group and not into the blocks of the layout. They are not
        // entered in the correspondence either, so a question about one of them is answered with
        // null.
        block->AddCheckmarkBlock(created);
    }
    block->SetMaximumSelectedCheckmarks(source->GetMaximumSelectedCheckmarks());
    block->SetMinimumSelectedCheckmarks(source->GetMinimumSelectedCheckmarks());
    return block;
}

// The name under which the converter is registered; it carries a prefix that the names of the
// blocks created above do not have.
static const Brv::CClassRegistrar<CDAConverter> registrar(L"Vandrel.DAConverter");
