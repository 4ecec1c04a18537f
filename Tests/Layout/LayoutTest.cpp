/*
 * Tests how a layout is written to a binary archive and read back. One test builds a layout with a
 * block of each kind, compares its bytes with a golden file, loads them into a layout created by
 * class name and expects the same bytes when that one is stored again. The other two write streams
 * by hand, field by field, to pin how older versions and an obsolete part of the format are read.
 * Damaged bytes are tried at the end of two of the tests.
 */
#include "Layout/Layout.h"

#include "Layout/BarcodeBlock.h"
#include "Layout/CheckmarkBlock.h"
#include "Layout/ExtendedInfo.h"
#include "Layout/ForAnalysisBlock.h"
#include "Layout/GroupCheckmarkBlock.h"
#include "Layout/PictureBlock.h"
#include "Layout/TableBlock.h"
#include "Layout/TextBlock.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

// Fixed, because the stored bytes are compared with a golden file: an id made anew at each run
// would change them.
constexpr const wchar_t* guidText = L"{00112233-4455-6677-8899-AABBCCDDEEFF}";

// Serves each id type that has CreateFromString. Block ids and page element ids made here carry
// the same GUID.
template<class TId>
TId knownId()
{
    TId id;
    id.CreateFromString(guidText);
    return id;
}

// Derives the region, the property and the attributes from `left`, so that blocks can be told
// apart after loading. For left = 20 the region is 20..30 by 0..20, the property holds 20 and the
// attributes get 0x114. The id is the same in each block.
template<class T>
CPtr<T> newBlock(int left)
{
    const CPtr<T> block(new T);
    block->SetRegion(Image::CreateRegion({ left, 0, left + 10, 20 }));
    block->SetId(knownId<DocumentProcessing::CBlockId>());
    block->SetRecognitionStatus(BRS_PartlyRecognized);
    block->SetProperty(L"left", Testing::NewInt(left));
    // The cast picks the attributes that IDABlock keeps for each kind of block. A text block has a
    // second ChangeAttributes in IDATextBlock, which filledLayout() calls through a cast of its
    // own.
    static_cast<IDABlock&>(*block).ChangeAttributes(0, 0x100 + left);
    return block;
}

// One block of each kind, in the order of their numbers in archives.
CPtr<CLayout> filledLayout()
{
    const CPtr<CLayout> layout(new CLayout);
    layout->SetSize({ 200, 300 });
    layout->SetResolution(300);
    layout->SetBackgroundColor(0x112233);
    layout->SetMaxEffectiveRect({ 1, 2, 3, 4 });
    layout->SetDynRangeBrightness(250, 10);
    layout->ChangeAttributes(0, 7);
    Brv::CheckedCast<IExtendedLayoutInfo>(layout->GetExtendedLayoutInfo())->SetDoublePagesSplitPosition(100);
    IBlackSeparators* const separators = layout->BlackSeparators();
    // AddNew gives the index of the new separator, which is 0 in the empty list, so the next two
    // lines can use 0 directly.
    separators->Item(separators->AddNew())->SetRect({ 0, 0, 100, 2 });
    separators->Item(0)->SetDirection(BSD_Horizontal);
    separators->Item(0)->SetWidth(2);

    // Inserting at Count() appends, so the blocks keep the order of the calls. The test relies on
    // it: block i was made with left = 10 * i.
    const auto add = [&](const CPtr<IDABlock>& block) { layout->Blocks()->Insert(block, layout->Blocks()->Count()); };
    const CPtr<CTextBlock> text = newBlock<CTextBlock>(0);
    static_cast<IDATextBlock&>(*text).ChangeAttributes(0, 5);
    text->SetBlockRole(TBlockRole(8));
    text->BlockPreprocessingParams()->SetRemoveGarbage(3, 4);
    add(text);
    const CPtr<CPictureBlock> picture = newBlock<CPictureBlock>(10);
    picture->DARasterPicture()->SetWhiteDynRangeBrightness(200);
    picture->DARasterPicture()->AddReplacePixelsRegion({ Image::CreateRegion({ 0, 0, 1, 1 }), true, 9 });
    // The first entry has a region and this one has none, so the golden bytes cover both an object
    // and a null pointer.
    picture->DARasterPicture()->AddReplacePixelsRegion({ nullptr, false, 8 });
    picture->DAVectorPicture()->AddPath(nullptr);
    picture->SetTextPictureId(knownId<CPageElementId>());
    add(picture);
    const CPtr<CBarcodeBlock> barcode = newBlock<CBarcodeBlock>(20);
    barcode->SetBarcodeType(Barcodes::TBarcodeType(12));
    barcode->SetTextBarcodeId(knownId<CPageElementId>());
    add(barcode);
    const CPtr<CTableBlock> table = newBlock<CTableBlock>(30);
    table->HSeparators()->Add(10);
    // The block is 20 high, so its grid starts with lines at 0 and 20. The line added at 10
    // becomes Item(1) and cuts the only cell in two, which is why Cells()->Item(1) exists below.
    table->HSeparators()->Item(1)->SetType(TTableSeparatorType(3), 0, 1);
    table->Cells()->Item(1)->SetBlockId(knownId<DocumentProcessing::CBlockId>());
    add(table);
    const CPtr<CForAnalysisBlock> forAnalysis = newBlock<CForAnalysisBlock>(40);
    forAnalysis->PageProcessingParams()->PageAnalysisParams()->ChangeAttributes(~0u, 1);
    add(forAnalysis);
    const CPtr<CCheckmarkBlock> checkmark = newBlock<CCheckmarkBlock>(50);
    checkmark->SetCheckmarkType(TCheckmarkType(1));
    checkmark->SetCorrectionEnabled(true);
    checkmark->SetRect({ -1, 0, 1, 2 });
    checkmark->SetAmountOfBlack(40);
    add(checkmark);
    const CPtr<CGroupCheckmarkBlock> group = newBlock<CGroupCheckmarkBlock>(60);
    group->AddCheckmarkBlock(checkmark);
    // Goes in front of the checkmark added a line earlier. That one is also a block of the layout
    // itself, while this one belongs to the group alone.
    group->InsertCheckmarkBlock(newBlock<CCheckmarkBlock>(61), 0);
    group->SetMaximumSelectedCheckmarks(2);
    add(group);
    return layout;
}

} // namespace

TEST(Layout, IsStoredWithBlocksOfAllKinds)
{
    const CPtr<CLayout> layout = filledLayout();
    const Testing::CBytes bytes = Testing::StoredBytes(*layout);
    Testing::ExpectGolden("AnalysisLayout", bytes);
    const auto loaded = Brv::CreateObject<IDALayout>(L"DALayout");
    Testing::LoadBytes(bytes, *loaded);
    EXPECT_EQ(Testing::StoredBytes(*loaded), bytes);
    // Must stop the test on failure, since the loop below asks for items 0 to 6.
    ASSERT_EQ(loaded->Blocks()->Count(), 7);
    for (int i = 0; i < 7; i++) {
        const IDABlock* const block = loaded->Blocks()->Item(i);
        // typeid of a dereferenced polymorphic pointer gives the dynamic type, so this shows that
        // loading made the same class and not just something with the same interface.
        EXPECT_TRUE(typeid(*block) == typeid(*layout->Blocks()->Item(i)));
        EXPECT_EQ(Testing::ReadInt(*Brv::CheckedCast<IPropertySet>(block), L"left"), 10 * i);
    }
    // Comes last because it loads into the same object whose blocks were checked above.
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) { archive >> *loaded; });
}

TEST(Layout, ReadsOlderVersionsAndRefusesLostOnes)
{
    enum TOutcome {
        Read,
        BadVersion,
        BadArchive
    };
    // Color, Rect and White are what the layout must hold after loading, also after a refusal.
    // Values set before loading stay where nothing was read: version 0 keeps color 5 and
    // brightness 6, but its rectangle becomes the whole 200 by 300 page. Version 6 is refused
    // after the color and before the rectangle, version 9 before either.
    struct {
        int Version;
        unsigned char Flag;
        TOutcome Outcome;
        unsigned Color;
        Brv::CRect Rect;
        int White;
    } const cases[] = {
        { 0, 0, Read, 5, { 0, 0, 200, 300 }, 6 },
        { 1, 0, Read, 9, { 0, 0, 200, 300 }, 6 },
        { 2, 0, Read, 9, { 1, 2, 3, 4 }, 6 },
        { 3, 0, Read, 9, { 1, 2, 3, 4 }, 100 },
        { 4, 0, Read, 9, { 1, 2, 3, 4 }, 100 },
        { 4, 1, BadVersion, 9, { 1, 2, 3, 4 }, 100 },
        { 4, 2, BadArchive, 9, { 1, 2, 3, 4 }, 100 },
        { 5, 0, BadVersion, 9, { 1, 2, 3, 4 }, 100 },
        { 6, 0, BadVersion, 9, { 7, 7, 7, 7 }, 6 },
        { 9, 0, BadVersion, 5, { 7, 7, 7, 7 }, 6 },
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Version);
        const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.SerializeVersion(test.Version);
            // The types of the operands decide which bytes are written, so a literal must keep its
            // type: 300 is an int, while the color below is unsigned.
            archive << CPropertySetImpl() << 0 << Brv::CSize{ 200, 300 } << 300;
            if (test.Version >= 1) {
                archive << 9u;
            }
            archive << CBlocks();
            archive << *Brv::CreateObject<IBlackSeparators>(L"BlackSeparators");
            if (test.Version >= 2) {
                archive << Brv::CRect(1, 2, 3, 4);
            }
            if (test.Version >= 3) {
                archive.WriteSmallValue(100);
                archive.WriteSmallValue(50);
            }
            // Written for each version. The three cases of version 4 differ in this byte alone: 0
            // is read, 1 counts as a bad version and 2 as a bad archive.
            archive << test.Flag;
        });
        const CPtr<CLayout> layout(new CLayout);
        // These values differ from the stored ones, so a field that was read can be told from one
        // that was left alone.
        layout->SetBackgroundColor(5);
        layout->SetMaxEffectiveRect({ 7, 7, 7, 7 });
        layout->SetDynRangeBrightness(6, 6);
        if (test.Outcome == Read) {
            Testing::LoadBytes(bytes, *layout);
        } else {
            EXPECT_CHECK(Testing::LoadBytes(bytes, *layout),
                test.Outcome == BadVersion ? Brv::ERR_BAD_ARCHIVE_VERSION : Brv::ERR_BAD_ARCHIVE);
        }
        int white = 0;
        int black = 0;
        layout->GetDynRangeBrightness(white, black);
        EXPECT_EQ(layout->GetBackgroundColor(), test.Color);
        EXPECT_EQ(layout->GetMaxEffectiveRect(), test.Rect);
        EXPECT_EQ(white, test.White);
    }
}

TEST(Layout, ReadsPastTheObsoletePageStructure)
{
    // Bytes of the outermost parts are written out; the parts that hold nothing store themselves.
    const auto create = [](const wchar_t* name) { return Brv::CreateObject<Brv::IObject>(name); };
    // The character at the end is the proof: it comes out as '!' only if the whole structure was
    // consumed to the exact byte.
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        archive << 77 << CPtr<Brv::IObject>() << CPtr<Brv::IObject>();
        archive << Brv::CString("Vandrel.PageStructure");
        archive.SerializeVersion(0);
        archive.SerializeVersion(0);
        // Two pages follow: one stores itself through a pointer, the other is spelled out as class
        // name, version and contents. The two units further down follow the same pattern.
        archive << 2;
        archive << create(L"SinglePage");
        archive << Brv::CString("SinglePage");
        archive.SerializeVersion(0);
        // A list of units as it was before it had a text.
        archive.SerializeVersion(0);
        archive << 2;
        archive << create(L"PageStructureUnit");
        archive << Brv::CString("PageRunningTitle");
        archive.SerializeVersion(0);
        archive.SerializeVersion(1);
        archive << 3 << 4;
        archive.WriteSmallValue(5);
        archive << Brv::CUnicodeString(L"first") << Brv::CUnicodeString(L"second") << 2 << 1 << 3 << 5 << 9;
        archive.WriteSmallValue(200);
        archive.WriteSmallValue(1);
        // The star stores the list as an object. Things stored through a pointer, like the section
        // below, are preceded by a class name.
        archive << *create(L"PageStructureUnits");
        archive.SerializeVersion(0);
        archive << 1 << create(L"Section");
        archive << L'!';
    });
    CExtendedLayoutInfoImpl info;
    wchar_t behind = 0;
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { archive >> info >> behind; });
    EXPECT_EQ(info.GetDoublePagesSplitPosition(), 77);
    EXPECT_EQ(behind, L'!');
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) { archive >> info; });
}
