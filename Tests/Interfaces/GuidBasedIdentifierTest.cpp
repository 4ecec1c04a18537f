/*
 * Checks an identifier type that wraps a GUID: its text and archive forms, its ordering and its
 * independence from copies. One sample identifier is written both as text and as archive bytes,
 * and each form is checked against the other. The object is only as large as a pointer, so the
 * tests also make sure that changing one copy leaves the others alone. Text that can't be read
 * gives the null identifier, while a failed archive load leaves the old value in place.
 */
#include "Interfaces/GuidBasedIdentifier.h"

#include "BrevoObjects/Array.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

namespace {

// The class passes itself as the template argument, which gives it an identifier type distinct
// from those of other classes.
class CThingId : public CGuidBasedIdentifier<CThingId> {};

static_assert(sizeof(CThingId) == sizeof(void*));
static_assert(Brv::IsBitwiseMovable<CThingId>);
static_assert(!Brv::IsBitwiseMovable<Brv::CArray<CThingId>>);

CThingId idFrom(const wchar_t* text)
{
    CThingId id;
    id.CreateFromString(text);
    return id;
}

const wchar_t* const someText = L"{62096102-C646-11D2-9690-008048D53AE3}";

} // namespace

TEST(GuidBasedIdentifier, ReadsItsTextForm)
{
    const CThingId id = idFrom(someText);
    EXPECT_EQ(id.GetGuid(), (GUID{ 0x62096102, 0xC646, 0x11D2, { 0x96, 0x90, 0x00, 0x80, 0x48, 0xD5, 0x3A, 0xE3 } }));
    // The hash is the first field of the GUID, unmixed.
    EXPECT_EQ(id.HashKey(), 0x62096102u);

    for (const wchar_t* const text : { L"", L"no identifier", L"{00000000-0000-0000-0000-000000000000}" }) {
        // Starts as a copy of a valid identifier, to show that unreadable text clears the old
        // value instead of keeping it.
        CThingId null = id;
        null.CreateFromString(text);
        EXPECT_TRUE(null.IsNull());
        EXPECT_EQ(null.GetGuid(), GUID_NULL);
        EXPECT_EQ(null.HashKey(), 0u);
        EXPECT_TRUE(null == CThingId());
    }
}

TEST(GuidBasedIdentifier, OrdersByFieldsAsNumbers)
{
    const CThingId ascending[] = {
        CThingId(),
        idFrom(L"{00000000-0000-0000-0000-000000000001}"),
        idFrom(L"{00000001-0000-0000-0000-000000000000}"),
        idFrom(L"{00000100-0000-0000-0000-000000000000}"),
        idFrom(L"{00000100-0001-0000-0000-000000000000}"),
        idFrom(L"{00000100-0100-0000-0000-000000000000}"),
        idFrom(L"{00000100-0100-0001-0000-000000000000}"),
        idFrom(L"{00000100-0100-0100-0000-000000000000}"),
        idFrom(L"{00000100-0100-0100-0001-000000000000}"),
        idFrom(L"{00000100-0100-0100-0100-000000000000}"),
        idFrom(L"{80000000-0000-0000-0000-000000000000}"),
    };
    for (const CThingId& a : ascending) {
        for (const CThingId& b : ascending) {
            // The array is in ascending order, so comparing addresses within it gives the expected
            // result for every pair, including each element with itself.
            EXPECT_EQ(a < b, &a < &b);
            EXPECT_EQ(a == b, &a == &b);
            EXPECT_EQ(a != b, &a != &b);
        }
    }
    EXPECT_TRUE(idFrom(someText) == idFrom(someText));
    EXPECT_FALSE(idFrom(someText) < idFrom(someText));
}

TEST(GuidBasedIdentifier, ChangesLeaveCopiesAlone)
{
    const CThingId original = idFrom(someText);
    const Testing::CBytes other = Testing::StoredBytes(idFrom(L"{00000001-0000-0000-0000-000000000000}"));
    CThingId created = original;
    // Creating, parsing and loading each start from a copy of the same original, which must keep
    // its value through all three.
    created.CreateAsGuid();
    CThingId parsed = original;
    parsed.CreateFromString(L"{00000002-0000-0000-0000-000000000000}");
    CThingId loaded = original;
    Testing::LoadBytes(other, loaded);

    EXPECT_TRUE(original == idFrom(someText));
    EXPECT_FALSE(created.IsNull() || created == original);
    EXPECT_EQ(parsed.HashKey(), 2u);
    EXPECT_EQ(loaded.HashKey(), 1u);
}

TEST(GuidBasedIdentifier, KeepsItsArchiveForm)
{
    // A leading byte comes before the 16 of the identifier. The numeric fields are stored low byte
    // first, so 0x62096102 appears as 02 61 09 62.
    const Testing::CBytes bytes = Testing::Hex("00 02 61 09 62 46 C6 D2 11 96 90 00 80 48 D5 3A E3");
    const Testing::CBytes nullBytes(17, 0);
    CThingId id;
    EXPECT_EQ(Testing::StoredBytes(id), nullBytes);
    Testing::LoadBytes(bytes, id);
    EXPECT_TRUE(id == idFrom(someText));
    EXPECT_EQ(Testing::StoredBytes(id), bytes);

    // One byte short, so the load fails at the very end, when most of the value has been read. The
    // identifier must still hold its old value.
    const Testing::CBytes cut(bytes.begin(), bytes.end() - 1);
    EXPECT_FILE_ERROR(Testing::LoadBytes(cut, id), Brv::CFileException::EndOfFile);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("01"), id), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_TRUE(id == idFrom(someText));

    Testing::LoadBytes(nullBytes, id);
    EXPECT_TRUE(id.IsNull());
}

TEST(GuidBasedIdentifier, ReadsTheOlderTextForm)
{
    CThingId id;
    const Testing::CBytes bytes = Testing::StoredBytes(Brv::CUnicodeString(someText));
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { id.ReadFromArchiveAsString(archive); });
    EXPECT_TRUE(id == idFrom(someText));
    Testing::StoreWith([&](Brv::CArchive& archive) {
        // The older form can only be read; the same call on a storing archive is an internal
        // error.
        EXPECT_INTERNAL_ERROR(id.ReadFromArchiveAsString(archive), L"Interfaces/inc/GuidBasedIdentifier", 202);
    });
}
