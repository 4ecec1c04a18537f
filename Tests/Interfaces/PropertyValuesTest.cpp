/*
 * Checks the value classes that property sets hold: integers, flags, texts and blocks of bytes.
 * Each is created by its registered class name and then seen through its interface and its archive
 * form. The bytes are spelled out because existing archives must stay readable.
 */
#include "Interfaces/IBinaryProperty.h"
#include "Interfaces/IScalarProperty.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

// A new value has the initial content, the next has `bytes` as its whole archive form.
template<class T>
void expectScalar(const wchar_t* className, const T& initial, const T& next, const char* bytes)
{
    const CPtr<IScalarProperty<T>> value = Brv::CreateObject<IScalarProperty<T>>(className);
    EXPECT_TRUE(value->Get() == initial);
    value->Set(next);
    EXPECT_EQ(Testing::StoredBytes(*value), Testing::Hex(bytes));
    // Goes back to the initial value, so that only loading can bring the new one.
    value->Set(initial);
    Testing::LoadBytes(Testing::Hex(bytes), *value);
    EXPECT_TRUE(value->Get() == next);
}

CPtr<IBinaryProperty> createBinary()
{
    return Brv::CreateObject<IBinaryProperty>(L"Properties.BinaryProperty");
}

std::string contents(const IBinaryProperty& value)
{
    return std::string(static_cast<const char*>(value.GetPtr()), value.GetSize());
}

} // namespace

TEST(PropertyValues, ScalarsStoreTheirBareValue)
{
    // 258 is 0x0102, stored in four bytes with the low one first. A text begins with its length in
    // UTF-8 bytes: 3 for "a" and the two bytes of the accented e.
    expectScalar<int>(L"Properties.IntProperty", -1, 258, "02 01 00 00");
    expectScalar<bool>(L"Properties.BoolProperty", false, true, "01");
    expectScalar<bool>(L"BooleanProperty", false, true, "01");
    expectScalar<CUnicodeString>(L"Properties.StringProperty", L"", L"a\xE9", "03 61 C3 A9");
    expectScalar<CUnicodeString>(L"UnicodeStringProperty", L"", L"a\xE9", "03 61 C3 A9");

    // An object made by the older name reports the newer one. A flag must be stored as 00 or 01,
    // so 02 is refused.
    const CPtr<Brv::IObject> older = Brv::DoCreateObject(L"BooleanProperty");
    EXPECT_TRUE(Brv::GetObjectClassName(older) == L"Properties.BoolProperty");
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("02"), *older), Brv::ERR_BAD_ARCHIVE);
}

TEST(PropertyValues, BinaryCopiesTheBytes)
{
    const CPtr<IBinaryProperty> value = createBinary();
    EXPECT_EQ(value->GetSize(), 0);
    EXPECT_EQ(value->GetPtr(), nullptr);

    value->Set("abcdefghij", 10);
    EXPECT_EQ(contents(*value), "abcdefghij");
    // The source lies inside the value's own buffer, so the bytes must be copied before that
    // buffer is given up or overwritten.
    value->Set(static_cast<const char*>(value->GetPtr()) + 2, 8);
    EXPECT_EQ(contents(*value), "cdefghij") << "a part of its own bytes";

    // Bad arguments are refused before anything changes; null is allowed only with size 0, which
    // empties the value.
    EXPECT_INTERNAL_ERROR(value->Set(nullptr, 3), L"src/BinaryProperty", 41);
    EXPECT_INTERNAL_ERROR(value->Set("a", -1), L"src/BinaryProperty", 41);
    EXPECT_EQ(contents(*value), "cdefghij");
    value->Set(nullptr, 0);
    EXPECT_EQ(value->GetSize(), 0);
    EXPECT_EQ(value->GetPtr(), nullptr);
}

TEST(PropertyValues, BinaryKeepsItsArchiveForm)
{
    // Version 1, the size 2 in four bytes with the low one first, then the bytes themselves.
    const Testing::CBytes bytes = Testing::Hex("01 02 00 00 00 AA BB");
    const CPtr<IBinaryProperty> value = createBinary();
    Testing::LoadBytes(bytes, *value);
    EXPECT_EQ(contents(*value), "\xAA\xBB");
    EXPECT_EQ(Testing::StoredBytes(*value), bytes);

    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("00 00 00 00 00"), *value), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("02 00 00 00 00"), *value), Brv::ERR_BAD_ARCHIVE_VERSION);
    // The version is right here, but the size reads as -1.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("01 FF FF FF FF"), *value), Brv::ERR_BAD_ARCHIVE);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) { archive >> *createBinary(); });
}
