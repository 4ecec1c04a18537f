/*
 * Checks a page element that carries only an identifier and a kind: what it answers to other
 * questions, and how it is stored. The same identifier serves both tests as text, as a parsed
 * value and as bytes. One stub is loaded from the present form, then from an older one, then from
 * a form that is refused.
 */
#include "Text/Content/Elements/PageElement.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Styles.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t* idText = L"{00000001-0002-0003-0405-060708090A0B}";
const auto id = Testing::MakeId<CPageElementId>(idText);
// The first three groups of the text are stored low byte first, so 0002 becomes 02 00; the last
// eight bytes keep their order.
const std::string guidBytes = "01 00 00 00 02 00 03 00 04 05 06 07 08 09 0A 0B";

} // namespace

TEST(PageElementStub, KnowsIdentifierAndKindOnly)
{
    CPageElementStub stub(id, PET_PICTURE);
    EXPECT_TRUE(stub.IsStub());
    EXPECT_EQ(stub.GetPageElementId(), id);
    EXPECT_EQ(stub.GetPageElementType(), PET_PICTURE);
    EXPECT_EQ(stub.GetPageId(), NoPageId);
    EXPECT_EQ(stub.GetColumnNum(), -1);
    EXPECT_EQ(stub.GetRegion(), nullptr);
    EXPECT_TRUE(stub.GetBlockId().IsNull());
    EXPECT_INTERNAL_ERROR_IN(stub.SetColumnNum(0), L"Text/PageElementStub");
    EXPECT_INTERNAL_ERROR_IN(CPageElementStub(CPageElementId(), PET_TEXT), L"Text/PageElementStub");
}

TEST(PageElementStub, IsStored)
{
    const auto bytes = Testing::Hex("01 00 " + guidBytes + " 02");
    EXPECT_EQ(Testing::StoredBytes(CPageElementStub(id, PET_PICTURE)), bytes);

    CPageElementStub stub;
    Testing::LoadBytes(bytes, stub);
    EXPECT_EQ(stub.GetPageElementId(), id);
    EXPECT_EQ(stub.GetPageElementType(), PET_PICTURE);

    // The oldest form has the identifier as text; a kind that nobody knows is kept.
    const auto oldBytes = Testing::StoreWith([](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        archive << Brv::CUnicodeString(idText);
        archive.WriteSmallValue(7);
    });
    // The stub still holds PET_PICTURE from the load before, so reading 7 shows that the kind is
    // replaced.
    Testing::LoadBytes(oldBytes, stub);
    EXPECT_EQ(stub.GetPageElementId(), id);
    EXPECT_EQ(stub.GetPageElementType(), 7);

    // The constructor refuses a null identifier, and loading must do so too.
    const auto withoutId = Testing::Hex("01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 02");
    EXPECT_INTERNAL_ERROR_IN(Testing::LoadBytes(withoutId, stub), L"Text/PageElementStub");
}
