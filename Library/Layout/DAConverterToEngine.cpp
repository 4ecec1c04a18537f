// The way from the analysis layout back to the engine's layout.

#include "Layout/BlockCorrespondence.h"
#include "Layout/ConverterMappings.h"
#include "Layout/DAConverter.h"

using namespace ConverterMappings;
using Brv::CPtr;
using Brv::CRect;
using Brv::Require;

namespace {

constexpr Brv::CErrorUnit unitName(L"Layout/DAConverter", 1);

using CTextBlockParams = CDPTextBlockFromDATextBlockConverterParams;

// Clients change the parts of a layout through it, so that nothing gives them for a constant one.
// The converter only reads them.
template<class T>
T* partsOf(const T* object)
{
    Require(object != nullptr, unitName);
    return const_cast<T*>(object);
}

// A new engine block of the kind, with what all blocks have.
template<class T>
CPtr<T> createBlock(const wchar_t* className, const Brv::IObject* source)
{
    const IDABlock* const common = Brv::CheckedCast<IDABlock>(source);
    const CPtr<T> block = Brv::CreateObject<T>(className);
    block->SetRegion(common->GetRegion());
    block->SetId(common->GetId());
    block->SetFlag(true);
    CopyProperties(common, block);
    return block;
}

void setOrientation(DP::IOrientation* orientation, const IBlockPreprocessingParams* params)
{
    orientation->SetRotationType(ToDP(params->GetRotation()));
    orientation->SetMirrored((params->GetAllAttributes() & BPP_Mirrored) != 0);
}

// A brightness of -1 leaves the engine's own record.
void setBrightness(DP::CColorRecord& record, int brightness)
{
    if (brightness != -1) {
        record = BrightnessRecord(brightness);
    }
}

DP::CDynamicRange dynamicRange(DP::CDynamicRange range, int white, int black)
{
    setBrightness(range.White, white);
    setBrightness(range.Black, black);
    return range;
}

// The settings that text blocks and the text cells of tables have in common.
void fillTextBlock(DP::ITextBlock* block, const CTextBlockParams& params, const IRecognizerParams* recognizerParams,
    TBlockRole role, const IBlockPreprocessingParams* preprocessingParams)
{
    Brv::CopyObject(recognizerParams, block->GetRecognizerParams());
    block->SetRole(ToDP(role));
    const TBlockInvertionType inversionType = preprocessingParams->GetBlockInversionType();
    block->SetInversionType(ToDP(inversionType));
    DP::CTextImageSettings imageSettings;
    imageSettings.IsInversionAutomatic = inversionType == BIT_Automatic;
    imageSettings.SkewCorrectionMode = ToDP(preprocessingParams->GetSkewCorrectionMode());
    block->SetImageSettings(imageSettings);
    block->GetTextOrientation()->SetKind(0);
    setOrientation(block->GetTextOrientation()->GetOrientation(), preprocessingParams);
    const auto languages = Brv::CreateObject<DP::ILanguageServices>(L"DocumentProcessing.LanguageServices");
    block->SetTextSettings({ params.First, params.Second, params.Third, languages->GetLanguageValue(recognizerParams) });
}

CPtr<DP::IBlock> createCellContent(IDATableCell* cell, const CTextBlockParams& params)
{
    CPtr<DP::IBlock> content;
    if ((cell->GetAllAttributes() & TCA_NoText) != 0) {
        content = Brv::CreateObject<DP::IBlock>(L"DocumentProcessing.RasterPictureBlock");
    } else {
        const auto text = Brv::CreateObject<DP::ITextBlock>(L"DocumentProcessing.TextBlock");
        fillTextBlock(text, params, cell->RecognizerParams(), TBlockRole(), cell->BlockPreprocessingParams());
        CopyProperties(cell, text);
        content = text;
    }
    content->SetFlag(true);
    content->SetId(cell->GetBlockId());
    return content;
}

CPtr<DP::ISeparatorBlock> createSeparator(const IBlackSeparator* source)
{
    const CRect rect = source->GetRect();
    const auto separator = Brv::CreateObject<DP::ISeparatorBlock>(L"DocumentProcessing.SeparatorBlock");
    separator->SetFlag(false);
    separator->SetRegion(Image::CreateRegion(rect));
    separator->SetSeparatorType(ToDP(source->GetType()));
    const auto middle = [](int a, int b) { return static_cast<int>((0LL + a + b) / 2); };
    if (source->GetDirection() == BSD_Vertical) {
        const int x = middle(rect.left, rect.right);
        separator->SetPoints({ x, rect.bottom }, { x, rect.top });
    } else {
        Require(source->GetDirection() == BSD_Horizontal, unitName);
        const int y = middle(rect.top, rect.bottom);
        separator->SetPoints({ rect.left, y }, { rect.right, y });
    }
    separator->SetWidth(source->GetWidth());
    return separator;
}

// Clips the block to the page. False for a block that lies outside, which is not added.
bool addToRoot(DP::IBlock* root, DP::IBlock* block, const Image::IRegion* pageRegion)
{
    if (!root->GetRegion()->Contains(block->GetRegion())) {
        root->SetRegion(pageRegion);
    }
    Require(!block->GetRegion()->IsEmpty(), unitName);
    const CPtr<Image::IRegion> clipped = block->GetRegion()->CreateCopy();
    clipped->Intersect(pageRegion);
    if (clipped->IsEmpty()) {
        return false;
    }
    block->SetRegion(clipped);
    Require(root->GetRegion()->Contains(clipped), unitName);
    root->GetChildren()->Insert(block, root->GetChildren()->Count());
    return true;
}

} // namespace

CPtr<DP::ILayout> CDAConverter::CreateLayoutFromDALayout(
    const IDALayout* source, const CDPLayoutFromDALayoutConverterParams& params)
{
    Brv::CArray<DP::IBlock*> created;
    return CreateLayoutFromDALayout(source, params, {}, created);
}

CPtr<DP::ILayout> CDAConverter::CreateLayoutFromDALayout(const IDALayout* source,
    const CDPLayoutFromDALayoutConverterParams& params, const Brv::CArray<const IDABlock*>& sourceBlocks,
    Brv::CArray<DP::IBlock*>& created)
{
    CBlockCorrespondence<IDABlock, DP::IBlock> correspondence(sourceBlocks, created);
    const CPtr<DP::ILayout> layout = Brv::CreateObject<DP::ILayout>(L"DocumentProcessing.Layout");
    const CPtr<Image::IRegion> pageRegion = Image::CreateRegion(params.PageRect);
    DP::IBlock* const root = layout->GetRootBlock();
    root->SetColor(ColorRecord(source->GetBackgroundColor()));
    root->SetFlag(false);
    const CPtr<Image::IRegion> effectiveRegion = Image::CreateRegion(source->GetMaxEffectiveRect());
    root->SetRegion(effectiveRegion->IsEmpty() ? pageRegion : effectiveRegion);
    int white = 0;
    int black = 0;
    source->GetDynRangeBrightness(white, black);
    layout->SetDynamicRange(dynamicRange(layout->GetDynamicRange(), white, black));

    IDABlocks* const blocks = partsOf(source)->Blocks();
    for (int i = 0; blocks != nullptr && i < blocks->Count(); i++) {
        const CPtr<DP::IBlock> block = CreateDPBlockFromDABlock(blocks->Item(i), params);
        if (block != nullptr && addToRoot(root, block, pageRegion)) {
            correspondence.Set(blocks->Item(i), block);
        }
    }
    IBlackSeparators* const separators = partsOf(source)->BlackSeparators();
    for (int i = 0; separators != nullptr && i < separators->Count(); i++) {
        if (!separators->Item(i)->GetRect().IsEmpty()) {
            addToRoot(root, createSeparator(separators->Item(i)), pageRegion);
        }
    }
    CopyProperties(source, layout);
    return layout;
}

CPtr<DP::IBlock> CDAConverter::CreateDPBlockFromDABlock(const IDABlock* source, const CTextBlockParams& params)
{
    if (const auto* const text = dynamic_cast<const IDATextBlock*>(source)) {
        return CreateDPTextBlockFromDATextBlock(text, params);
    }
    if (const auto* const picture = dynamic_cast<const IDAPictureBlock*>(source)) {
        return CreateDPRasterPictureBlockFromDAPictureBlock(picture);
    }
    if (const auto* const barcode = dynamic_cast<const IDABarcodeBlock*>(source)) {
        return CreateDPBarcodeBlockFromDABarcodeBlock(barcode);
    }
    if (const auto* const table = dynamic_cast<const IDATableBlock*>(source)) {
        return CreateDPTableBlockFromDATableBlock(table, params);
    }
    if (const auto* const group = dynamic_cast<const IDAGroupCheckmarkBlock*>(source)) {
        return CreateDPGroupCheckmarkBlockFromDAGroupCheckmarkBlock(group);
    }
    if (const auto* const checkmark = dynamic_cast<const IDACheckmarkBlock*>(source)) {
        return CreateDPCheckmarkBlockFromDACheckmarkBlock(checkmark);
    }
    Require(dynamic_cast<const IDAForAnalysisBlock*>(source) != nullptr, unitName);
    return nullptr;
}

CPtr<DP::ITextBlock> CDAConverter::CreateDPTextBlockFromDATextBlock(
    const IDATextBlock* source, const CTextBlockParams& params)
{
    const CPtr<DP::ITextBlock> block = createBlock<DP::ITextBlock>(L"DocumentProcessing.TextBlock", source);
    IDATextBlock* const parts = partsOf(source);
    fillTextBlock(block, params, parts->RecognizerParams(), source->GetBlockRole(), parts->BlockPreprocessingParams());
    return block;
}

CPtr<DP::IRasterPictureBlock> CDAConverter::CreateDPRasterPictureBlockFromDAPictureBlock(const IDAPictureBlock* source)
{
    const CPtr<DP::IRasterPictureBlock> block =
        createBlock<DP::IRasterPictureBlock>(L"DocumentProcessing.RasterPictureBlock", source);
    const IDARasterPicture* const picture = partsOf(source)->DARasterPicture();
    Require(picture != nullptr, unitName);
    block->SetDynamicRange(dynamicRange(
        block->GetDynamicRange(), picture->GetWhiteDynRangeBrightness(), picture->GetBlackDynRangeBrightness()));
    block->SetColorType(picture->GetColorType());
    block->SetColorVariety(ToDP(picture->GetColorVariety()));
    block->SetDescriptionText(source->GetDescriptionText());
    return block;
}

CPtr<DP::ITableBlock> CDAConverter::CreateDPTableBlockFromDATableBlock(
    const IDATableBlock* source, const CTextBlockParams& params)
{
    const CPtr<DP::ITableBlock> block = createBlock<DP::ITableBlock>(L"DocumentProcessing.TableBlock", source);
    IDATableSeparators* const vSeparators = partsOf(source)->VSeparators();
    IDATableSeparators* const hSeparators = partsOf(source)->HSeparators();
    const int columnCount = vSeparators->Count() - 1;
    const int rowCount = hSeparators->Count() - 1;
    for (int i = 1; i < columnCount; i++) {
        block->AddVerticalSeparator(vSeparators->Item(i)->GetPosition());
    }
    for (int i = 1; i < rowCount; i++) {
        block->AddHorizontalSeparator(hSeparators->Item(i)->GetPosition());
    }
    for (int i = 0; i <= columnCount; i++) {
        for (int row = 0; row < rowCount; row++) {
            const TTableSeparatorType type = vSeparators->Item(i)->GetType(row);
            if (type != TST_None) {
                block->SetVerticalSegmentType(i, row, ToDP(type));
            }
        }
    }
    for (int i = 0; i <= rowCount; i++) {
        for (int column = 0; column < columnCount; column++) {
            const TTableSeparatorType type = hSeparators->Item(i)->GetType(column);
            if (type != TST_None) {
                block->SetHorizontalSegmentType(i, column, ToDP(type));
            }
        }
    }
    IDATableCells* const cells = partsOf(source)->Cells();
    for (int i = 0; i < cells->Count(); i++) {
        const CRect place = cells->Item(i)->GetPosition();
        if (place.Width() > 1 || place.Height() > 1) {
            block->MergeCells(place.left, place.Width(), place.top, place.Height());
        }
        block->GetCell(place.left, place.top)->SetContent(createCellContent(cells->Item(i), params));
    }
    return block;
}

CPtr<DP::IBarcodeBlock> CDAConverter::CreateDPBarcodeBlockFromDABarcodeBlock(const IDABarcodeBlock* source)
{
    const CPtr<DP::IBarcodeBlock> block = createBlock<DP::IBarcodeBlock>(L"DocumentProcessing.BarcodeBlock", source);
    Brv::CopyObject(partsOf(source)->BarcodeParams(), block->GetBarcodeParameters());
    block->SetBarcodeSupplement(source->GetBarcodeSupplement());
    block->SetBarcodeType(source->GetBarcodeType());
    const IBlockPreprocessingParams* const params = partsOf(source)->BlockPreprocessingParams();
    setOrientation(block->GetOrientation(), params);
    block->SetInversionType(ToDP(params->GetBlockInversionType()));
    return block;
}

CPtr<DP::ICheckmarkBlock> CDAConverter::CreateDPCheckmarkBlockFromDACheckmarkBlock(const IDACheckmarkBlock* source)
{
    const CPtr<DP::ICheckmarkBlock> block =
        createBlock<DP::ICheckmarkBlock>(L"DocumentProcessing.CheckmarkBlock", source);
    block->SetCheckmarkType(source->GetCheckmarkType());
    block->SetCheckState(source->GetCheckState());
    block->SetCorrectionEnabled(source->IsCorrectionEnabled());
    block->SetSuspicious(source->GetSuspicious());
    const IBlockPreprocessingParams* const params = partsOf(source)->BlockPreprocessingParams();
    setOrientation(block->GetOrientation(), params);
    block->SetInversionType(ToDP(params->GetBlockInversionType()));
    return block;
}

CPtr<DP::IGroupCheckmarkBlock> CDAConverter::CreateDPGroupCheckmarkBlockFromDAGroupCheckmarkBlock(
    const IDAGroupCheckmarkBlock* source)
{
    const CPtr<DP::IGroupCheckmarkBlock> block =
        createBlock<DP::IGroupCheckmarkBlock>(L"DocumentProcessing.GroupCheckmarkBlock", source);
    for (int i = 0; i < source->CheckmarksCount(); i++) {
        const CPtr<DP::ICheckmarkBlock> checkmark = CreateDPCheckmarkBlockFromDACheckmarkBlock(source->GetCheckmark(i));
        Require(block->GetRegion()->Contains(checkmark->GetRegion()), unitName);
        block->GetChildren()->Insert(checkmark, i);
    }
    block->SetMinimumSelectedCheckmarks(source->GetMinimumSelectedCheckmarks());
    block->SetMaximumSelectedCheckmarks(source->GetMaximumSelectedCheckmarks());
    return block;
}
