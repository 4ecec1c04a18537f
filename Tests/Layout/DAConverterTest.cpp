#include "Layout/IDAConverter.h"

#include "Layout/ConverterMappings.h"
#include "Layout/Layout.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

#include <string>

namespace DP = DocumentProcessing;
using Brv::CPtr;
using Brv::CRect;

namespace {

constexpr const wchar_t* unitName = L"Layout/DAConverter";

const CDPLayoutFromDALayoutConverterParams& pageParams()
{
    static const CDPLayoutFromDALayoutConverterParams params = { { true, false, true }, { 0, 0, 1000, 1000 } };
    return params;
}

CPtr<IDAConverter> converter()
{
    return Brv::CreateObject<IDAConverter>(L"Vandrel.DAConverter");
}

template<class T>
CPtr<T> addBlock(DP::IBlock* parent, const std::wstring& kind, const CRect& rect)
{
    const CPtr<T> block = Brv::CreateObject<T>((L"DocumentProcessing." + kind).c_str());
    block->SetRegion(Image::CreateRegion(rect));
    DP::CBlockId id;
    id.CreateAsGuid();
    block->SetId(id);
    Brv::CheckedCast<IPropertySet>(block.Ptr())->SetProperty(L"top", Testing::NewInt(rect.top));
    parent->GetChildren()->Insert(block, parent->GetChildren()->Count());
    return block;
}

DP::CDynamicRange range(int white, int black)
{
    return { ConverterMappings::BrightnessRecord(white), ConverterMappings::BrightnessRecord(black) };
}

// A page with a block of every kind, one of them deep inside containers. All values are among those
// that survive the way there and back.
CPtr<DP::ILayout> engineLayout()
{
    const auto layout = Brv::CreateObject<DP::ILayout>(L"DocumentProcessing.Layout");
    DP::IBlock* const root = layout->GetRootBlock();
    root->SetRegion(Image::CreateRegion({ 0, 0, 900, 1000 }));
    root->SetColor(ConverterMappings::ColorRecord(0x102030));
    layout->SetDynamicRange(range(240, 20));

    const auto container = addBlock<DP::IContainerBlock>(root, L"ContainerBlock", { 0, 0, 900, 300 });
    const auto separator = addBlock<DP::ISeparatorBlock>(container, L"SeparatorBlock", { 0, 0, 5, 100 });
    separator->SetSeparatorType(DP::TSeparatorBlockType(1));
    separator->SetWidth(5);
    const auto inner = addBlock<DP::IContainerBlock>(container, L"ContainerBlock", { 0, 0, 900, 200 });
    const auto text = addBlock<DP::ITextBlock>(inner, L"TextBlock", { 10, 0, 500, 100 });
    Brv::CheckedCast<IPropertySet>(text->GetRecognizerParams())->SetProperty(L"language", Testing::NewInt(7));
    text->SetRole(DP::TBlockRole(5));
    DP::CTextImageSettings settings;
    settings.IsInversionAutomatic = true;
    settings.SkewCorrectionMode = DP::TSkewCorrectionMode(2);
    text->SetImageSettings(settings);
    text->GetTextOrientation()->GetOrientation()->SetRotationType(DP::RT_Clockwise);
    text->GetTextOrientation()->GetOrientation()->SetMirrored(true);

    const auto picture = addBlock<DP::IRasterPictureBlock>(root, L"RasterPictureBlock", { 0, 300, 500, 400 });
    picture->SetDescriptionText(L"A picture");
    picture->SetColorType(Image::TImageColorType(1));
    picture->SetColorVariety(DP::TImageColorVarietyType(1));
    picture->SetDynamicRange(range(200, 0));

    const auto barcode = addBlock<DP::IBarcodeBlock>(root, L"BarcodeBlock", { 0, 400, 500, 500 });
    barcode->SetBarcodeType(Barcodes::TBarcodeType(9));
    barcode->SetBarcodeSupplement(Barcodes::TBarcodeType(121));
    barcode->GetOrientation()->SetRotationType(DP::RT_UpsideDown);
    barcode->SetInversionType(DP::IT_Automatic);

    const auto table = addBlock<DP::ITableBlock>(root, L"TableBlock", { 0, 500, 500, 800 });
    table->AddVerticalSeparator(100);
    table->AddVerticalSeparator(200);
    table->AddHorizontalSeparator(600);
    table->SetVerticalSegmentType(0, 1, DP::TTableBlockSeparatorType(1));
    table->SetHorizontalSegmentType(1, 0, DP::TTableBlockSeparatorType(2));
    table->MergeCells(1, 2, 0, 2);
    table->GetCell(0, 1)->SetContent(Brv::CreateObject<DP::IBlock>(L"DocumentProcessing.RasterPictureBlock"));
    for (int i = 0; i < table->GetCells()->Count(); i++) {
        DP::CBlockId id;
        id.CreateAsGuid();
        table->GetCells()->Item(i)->GetContent()->SetId(id);
    }

    const auto group = addBlock<DP::IGroupCheckmarkBlock>(root, L"GroupCheckmarkBlock", { 0, 800, 500, 900 });
    group->SetMaximumSelectedCheckmarks(1);
    const auto checkmark = addBlock<DP::ICheckmarkBlock>(group, L"CheckmarkBlock", { 10, 810, 20, 820 });
    checkmark->SetCheckmarkType(TCheckmarkType(1));
    checkmark->SetSuspicious(true);
    addBlock<DP::ICheckmarkBlock>(root, L"CheckmarkBlock", { 10, 900, 20, 910 })->SetCheckState(TCheckMarkCheckState(1));
    return layout;
}

template<class T>
T* blockAt(IDALayout* layout, int index)
{
    return Brv::CheckedCast<T>(static_cast<Brv::IObject*>(layout->Blocks()->Item(index)));
}

} // namespace

TEST(DAConverter, TurnsTheEnginesTreeIntoAList)
{
    const CPtr<DP::ILayout> engine = engineLayout();
    DP::IBlocks* const children = engine->GetRootBlock()->GetChildren();
    Brv::CArray<const DP::IBlock*> asked;
    asked.Add(children->Item(0));
    asked.Add(children->Item(3));
    asked.Add(children->Item(3));
    Brv::CArray<IDABlock*> created;
    const CPtr<IDALayout> layout = converter()->CreateDALayoutFromLayout(engine, { { 1000, 1100 }, 300 }, asked, created);

    EXPECT_EQ(layout->GetSize(), (Brv::CSize{ 1000, 1100 }));
    EXPECT_EQ(layout->GetMaxEffectiveRect(), CRect(0, 0, 900, 1000));
    EXPECT_EQ(layout->GetBackgroundColor(), 0x102030u);
    int white = 0;
    int black = 0;
    layout->GetDynRangeBrightness(white, black);
    EXPECT_EQ(white, 240);
    EXPECT_EQ(black, 20);
    ASSERT_EQ(layout->BlackSeparators()->Count(), 1);
    EXPECT_EQ(layout->BlackSeparators()->Item(0)->GetDirection(), BSD_Vertical);
    ASSERT_EQ(layout->Blocks()->Count(), 6);

    auto* const text = blockAt<IDATextBlock>(layout, 0);
    EXPECT_EQ(text->GetBlockRole(), 8);
    EXPECT_EQ(text->BlockPreprocessingParams()->GetBlockInversionType(), BIT_Automatic);
    EXPECT_EQ(text->BlockPreprocessingParams()->GetRotation(), RT_Clockwise);
    EXPECT_EQ(text->BlockPreprocessingParams()->GetAllAttributes(), BPP_Mirrored);
    EXPECT_EQ(Testing::ReadInt(*Brv::CheckedCast<IPropertySet>(text->RecognizerParams()), L"language"), 7);
    EXPECT_EQ(blockAt<IDAPictureBlock>(layout, 1)->DARasterPicture()->PictureRegion()->GetBoundingRect(),
        CRect(0, 300, 500, 400));
    EXPECT_EQ(blockAt<IDABarcodeBlock>(layout, 2)->GetBarcodeOrientation(), 4);
    auto* const table = blockAt<IDATableBlock>(layout, 3);
    ASSERT_EQ(table->Cells()->Count(), 3);
    EXPECT_EQ(table->Cells()->Item(1)->GetPosition(), CRect(1, 0, 3, 2));
    EXPECT_EQ(table->Cells()->Item(2)->GetAllAttributes(), TCA_NoText);
    EXPECT_EQ(table->VSeparators()->Item(0)->GetType(1), 3);
    EXPECT_EQ(blockAt<IDAGroupCheckmarkBlock>(layout, 4)->CheckmarksCount(), 1);

    // A container has no counterpart, and a repeated question no second answer.
    ASSERT_EQ(created.Size(), 3);
    EXPECT_EQ(created[0], nullptr);
    EXPECT_EQ(created[1], layout->Blocks()->Item(3));
    EXPECT_EQ(created[2], nullptr);
}

TEST(DAConverter, BringsEverythingBackThatBothLayoutsKnow)
{
    const CDALayoutFromDPLayoutConverterParams params = { { 1000, 1000 }, 300 };
    const CPtr<IDALayout> layout = converter()->CreateDALayoutFromLayout(engineLayout(), params);
    const CPtr<DP::ILayout> engine = converter()->CreateLayoutFromDALayout(layout, pageParams());
    EXPECT_EQ(engine->GetRootBlock()->GetChildren()->Count(), 7);
    const CPtr<IDALayout> again = converter()->CreateDALayoutFromLayout(engine, params);
    EXPECT_EQ(Testing::StoredBytes(*again), Testing::StoredBytes(*layout));
}

TEST(DAConverter, CountsRecognizedCellsOfATable)
{
    struct {
        int First;
        int Second;
        TDABlockRecognitionStatus Status;
    } const cases[] = {
        { 2, 2, BRS_Recognized },
        { 2, 1, BRS_PartlyRecognized },
        { 1, 1, BRS_NotRecognized },
        { 2, -1, BRS_PartlyRecognized },
    };
    for (const auto& test : cases) {
        const auto table = Brv::CreateObject<DP::ITableBlock>(L"DocumentProcessing.TableBlock");
        table->SetRegion(Image::CreateRegion({ 0, 0, 10, 10 }));
        table->AddVerticalSeparator(5);
        int column = 0;
        for (const int status : { test.First, test.Second }) {
            const DP::CTextRecognitionInfo info = { DP::TRecognizerTextRecognitionStatus(status) };
            auto* const text = dynamic_cast<DP::ITextBlock*>(table->GetCell(column++, 0)->GetContent());
            text->SetRecognitionInfo(status == -1 ? nullptr : &info);
        }
        const CPtr<IDATableBlock> converted = converter()->CreateDATableBlockFromDPTableBlock(table);
        EXPECT_EQ(Brv::CheckedCast<IDABlock>(static_cast<Brv::IObject*>(converted))->GetRecognitionStatus(), test.Status);
    }
}

TEST(DAConverter, ClipsBlocksToThePage)
{
    const CPtr<CLayout> layout(new CLayout);
    layout->SetMaxEffectiveRect({ 100, 100, 900, 900 });
    Brv::CArray<const IDABlock*> asked;
    const auto add = [&](const wchar_t* className, const CRect& rect) {
        const auto block = Brv::CreateObject<IDABlock>(className);
        block->SetRegion(Image::CreateRegion(rect));
        layout->Blocks()->Insert(block, layout->Blocks()->Count());
        asked.Add(block);
    };
    add(L"DAPictureBlock", { 500, 500, 2000, 600 });
    add(L"DATextBlock", { 1000, 0, 1100, 100 });
    add(L"DAForAnalysisBlock", { 200, 200, 300, 300 });
    layout->BlackSeparators()->AddNew();

    Brv::CArray<DP::IBlock*> created;
    const CPtr<DP::ILayout> engine = converter()->CreateLayoutFromDALayout(layout, pageParams(), asked, created);
    DP::IBlock* const root = engine->GetRootBlock();
    ASSERT_EQ(root->GetChildren()->Count(), 1);
    EXPECT_EQ(root->GetChildren()->Item(0)->GetRegion()->GetBoundingRect(), CRect(500, 500, 1000, 600));
    EXPECT_EQ(root->GetRegion()->GetBoundingRect(), CRect(0, 0, 1000, 1000));
    EXPECT_EQ(created[0], root->GetChildren()->Item(0));
    EXPECT_EQ(created[1], nullptr);
    EXPECT_EQ(created[2], nullptr);
    EXPECT_INTERNAL_ERROR_IN(converter()->CreateLayoutFromDALayout(layout, pageParams(), asked, created), unitName);
}

TEST(DAConverter, RefusesVectorPictures)
{
    const auto layout = Brv::CreateObject<DP::ILayout>(L"DocumentProcessing.Layout");
    addBlock<DP::IVectorPictureBlock>(layout->GetRootBlock(), L"VectorPictureBlock", { 0, 0, 1, 1 });
    EXPECT_INTERNAL_ERROR_IN(converter()->CreateDALayoutFromLayout(layout, { { 1, 1 }, 1 }), unitName);
}

TEST(DAConverter, RefusesATableWithoutARegion)
{
    const auto table = Brv::CreateObject<DP::ITableBlock>(L"DocumentProcessing.TableBlock");
    table->SetRegion(nullptr);
    EXPECT_INTERNAL_ERROR_IN(converter()->CreateDATableBlockFromDPTableBlock(table), unitName);
}

TEST(ConverterMappings, KnowTheCounterpartOfEveryValue)
{
    using namespace ConverterMappings;
    constexpr int none = -100;
    const auto expect = [](auto map, int first, std::initializer_list<int> counterparts) {
        int value = first;
        for (const int counterpart : counterparts) {
            if (counterpart == none) {
                EXPECT_INTERNAL_ERROR_IN(map(value), L"Layout/ConverterMappings");
            } else {
                EXPECT_EQ(map(value), counterpart) << value;
            }
            value++;
        }
    };
    expect([](int v) { return int(ToDA(DP::TTableBlockSeparatorType(v))); }, -2, { none, 1, 0, 3, 2, 1, none });
    expect([](int v) { return int(ToDP(TTableSeparatorType(v))); }, -1, { none, 0, -1, 2, 1, none });
    expect([](int v) { return int(ToBarcodeOrientation(DP::TRotationType(v))); }, -1, { 0, 1, 8, 2, 4, none });
    expect([](int v) { return int(ToDA(DP::TRotationType(v))); }, -1, { none, 0, 1, 2, 3, none });
    expect([](int v) { return int(ToDA(DP::TImageColorVarietyType(v))); }, -2, { none, 0, 1, 2, none });
    expect([](int v) { return int(ToDP(TEnhancedImageColorVariety(v))); }, -1, { none, -1, 0, 1, none });
    expect([](int v) { return int(ToDA(DP::TBlockRole(v))); }, -1, { none, 0, 5, 0, 0, 2, 8, 9, none });
    expect([](int v) { return int(ToDP(TBlockRole(v))); }, -1, { none, 0, 0, 0, 0, 0, 0, 0, none, 5, 6, none });
    expect([](int v) { return int(ToDP(TBlockInvertionType(v))); }, -1, { none, 0, 1, -1, none });

    EXPECT_EQ(ColorRecord(0x0000FF), (DP::CColorRecord{ 0, 0, 255, 179, 0, 0xFF }));
    EXPECT_EQ(ColorRecord(0x808080).IsLight, 0);
    EXPECT_EQ(BrightnessRecord(200), (DP::CColorRecord{ 200, 200, 200, 55, 1, 0xC8C8C8 }));
    EXPECT_INTERNAL_ERROR_IN(BrightnessRecord(256), L"Layout/ConverterMappings");
}
