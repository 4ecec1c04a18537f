/*
 * Checks the stored forms of two objects made by name. A layout writes its text storage in place
 * behind one byte and loads into the storage it already has. A block reads its identifiers as text
 * or as bytes and writes them as bytes.
 */
#include "Text/Content/LayoutData.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CPtr;

TEST(LayoutData, HoldsAStorageAndStoresItInPlace)
{
    const CPtr<ILayoutData> layout = Brv::CreateObject<ILayoutData>(L"Text.LayoutData");
    layout->GetTextStorage()->SetPageRect({ 1, 2, 3, 4 });
    auto bytes = Testing::StoredBytes(*layout->GetTextStorage());
    bytes.insert(bytes.begin(), 0);
    EXPECT_EQ(Testing::StoredBytes(*layout), bytes);

    CLayoutData loaded;
    // Fetched before loading: whoever holds the storage must see the new content in the same
    // object.
    ITextStorage* const storage = loaded.GetTextStorage();
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded.GetTextStorage(), storage);
    EXPECT_EQ(storage->GetPageRect(), Brv::CRect(1, 2, 3, 4));
}

TEST(BlockData, ReadsIdentifiersInBothForms)
{
    const auto text = [](int number) {
        return Brv::CUnicodeString((L"{0000000" + std::to_wstring(number) + L"-0000-0000-0000-000000000000}").c_str());
    };
    const auto oldBytes = Testing::StoreWith([&](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        // The fourth identifier can't be parsed; it must become a null one and not stop the
        // loading.
        archive << text(1) << text(2) << 3 << text(3) << Brv::CUnicodeString(L"no identifier") << text(5);
    });
    // Fifteen bytes that make a whole identifier with the number before them: 01 and the tail
    // stand for text(1).
    const std::string tail = " 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00";
    const auto bytes = Testing::Hex("01 00 01" + tail + " 00 02" + tail + " 03 00 00 00"
                                    + " 00 03" + tail + " 00 00" + tail + " 00 05" + tail);

    const CPtr<Brv::IObject> block = Brv::CreateObject<Brv::IObject>(L"Text.BlockData");
    Testing::LoadBytes(oldBytes, *block);
    EXPECT_EQ(Testing::StoredBytes(*block), bytes);
    Testing::LoadBytes(bytes, *block);
    EXPECT_EQ(Testing::StoredBytes(*block), bytes);
}
