// The small records that many archives hold in place: their bytes, and what little they compute.
#include "ObjectLibrary/Geometry.h"
#include "ObjectLibrary/Guid.h"
#include "ObjectLibrary/MulDiv.h"
#include "ObjectLibrary/Rational.h"
#include "ObjectLibrary/Time.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

#include <climits>
#include <set>
#include <string>

using Brv::CRect;
using Brv::CUnicodeString;
using Brv::rational;

// Stores extreme values, compares the bytes with the golden ones, then loads them and stores the
// result again. A change in field order or width shows up in the golden comparison, a loss in
// loading shows up in the second store.
TEST(SmallRecords, KeepTheirArchiveFormsForEver)
{
    const auto store = [](Brv::CArchive& archive) {
        archive << Brv::CPoint{ 1, -2 } << Brv::CSize{ 3, -4 } << CRect(5, -6, INT_MAX, INT_MIN) << CSRect(9, -10, 32767, -32768)
                << rational(254, 100) << rational(7, 0) << Brv::CTime(0x0102030405060708) << Brv::CTime::CreateZeroTime();
    };
    const Testing::CBytes bytes = Testing::StoreWith(store);
    Testing::ExpectGolden("SmallRecords", bytes);
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) {
        Brv::CPoint point;
        Brv::CSize size;
        CRect rect;
        CSRect smallRect;
        rational first;
        rational second;
        // Both times start from a value that was not stored, so a load that left them untouched
        // would be noticed.
        Brv::CTime time(1);
        Brv::CTime zero(1);
        archive >> point >> size >> rect >> smallRect >> first >> second >> time >> zero;
        // Comparing the bytes of a second store covers all the records at once, without a
        // comparison operator for each.
        EXPECT_EQ(Testing::StoreWith([&](Brv::CArchive& again) {
            again << point << size << rect << smallRect << first << second << time << zero;
        }),
            bytes);
    });
}

TEST(Geometry, UnitesRectanglesThatHoldSomething)
{
    const CRect a(0, 0, 10, 10);
    // Left equals right, so this rectangle is empty in spite of its height of 100. If it were
    // counted, the union with a would reach to 100 and 200.
    const CRect empty(100, 100, 100, 200);
    EXPECT_TRUE(CRect::UnionRect(a, CRect(-5, 3, 4, 20)) == CRect(-5, 0, 10, 20));
    EXPECT_TRUE(CRect::UnionRect(a, empty) == a);
    EXPECT_TRUE(CRect::UnionRect(empty, a) == a);
    // Two empty rectangles unite to the default one, not to either operand.
    EXPECT_TRUE(CRect::UnionRect(empty, empty) == CRect());
}

TEST(Geometry, NarrowsToTheLow16Bits)
{
    // 0x12345 loses its top digit and becomes 0x2345, while 0x8000 turns into -32768 as its
    // highest remaining bit is the sign.
    const CSRect narrow(CRect(0x12345, -1, 0x8000, 7));
    EXPECT_TRUE(narrow == CSRect(0x2345, -1, -32768, 7));
    // Widening again extends the sign but cannot bring back the lost bits.
    EXPECT_TRUE(static_cast<CRect>(narrow) == CRect(0x2345, -1, -32768, 7));
}

TEST(Rational, ComputesInWideIntermediatesAndReduces)
{
    const auto expect = [](const rational& result, int numerator, int denominator) {
        EXPECT_EQ(result.numerator, numerator);
        EXPECT_EQ(result.denominator, denominator);
    };
    // The constructor keeps the numbers as given; it is the arithmetic below that reduces.
    expect(rational(254, 100), 254, 100);
    // Both products are INT_MAX * 100000, far beyond 32 bits, before they reduce to 1/1.
    expect(rational(INT_MAX, 100000) * rational(100000, INT_MAX), 1, 1);
    // The quotient is 4/-2 at first: reducing also moves the sign to the numerator.
    expect(rational(1, 2) / rational(-1, 4), -2, 1);
    // With the denominators multiplied this is 200000/10000000000, whose denominator does not fit
    // an int until it is reduced.
    expect(rational(1, 100000) + rational(1, 100000), 1, 50000);
    expect(rational(1, 3) - rational(1, 2), -1, 6);
    // Equality goes by value, although the fields of 254/100 stay unreduced.
    EXPECT_TRUE(rational(254, 100) == rational(127, 50));
}

TEST(MulDiv, RoundsHalvesAwayFromZero)
{
    // 7 / 2 is 3.5 and gives 4, and -3.5 gives -4 whichever operand has the sign. INT_MAX * 7200
    // needs a 64-bit product. A result that does not fit, or a divisor of zero, gives -1, which a
    // caller cannot tell from a true -1.
    const struct {
        int A, B, C, Result;
    } cases[] = {
        { 7, 1, 2, 4 },
        { -7, 1, 2, -4 },
        { 7, 1, -2, -4 },
        { 1, 1, 3, 0 },
        { 2, 1, 3, 1 },
        { INT_MAX, 7200, 7200, INT_MAX },
        { INT_MIN, INT_MIN, INT_MIN, INT_MIN },
        { INT_MAX, 2, 1, -1 },
        { 1, 1, 0, -1 },
    };
    for (const auto& [a, b, c, result] : cases) {
        EXPECT_EQ(MulDiv(a, b, c), result) << a << ' ' << b << ' ' << c;
    }
}

TEST(Guid, GoesThroughItsText)
{
    const GUID guid = { 0x0A1B2C3D, 0x4E5F, 0x6071, { 0x82, 0x93, 0xA4, 0xB5, 0xC6, 0xD7, 0xE8, 0xF9 } };
    wchar_t text[128];
    // The 39 are 38 characters and the terminator, so a buffer of 38 is one short and yields 0.
    ASSERT_EQ(StringFromGUID2(guid, text, 128), 39);
    EXPECT_EQ(CUnicodeString(text), CUnicodeString(L"{0A1B2C3D-4E5F-6071-8293-A4B5C6D7E8F9}"));
    EXPECT_EQ(StringFromGUID2(guid, text, 38), 0);

    GUID read = GUID_NULL;
    EXPECT_TRUE(Brv::Value(L"{0a1b2c3d-4e5f-6071-8293-a4b5c6d7e8f9}", read));
    EXPECT_TRUE(read == guid);
    // In turn: nothing at all, no braces, a trailing space, a digit that is not hexadecimal, and a
    // hyphen one place too late.
    for (const wchar_t* const bad : { L"", L"0A1B2C3D-4E5F-6071-8293-A4B5C6D7E8F9", L"{0A1B2C3D-4E5F-6071-8293-A4B5C6D7E8F9} ",
             L"{0A1B2C3D-4E5F-6071-8293-A4B5C6D7E8FG}", L"{0A1B2C3D-4E5F-6071-8293A-4B5C6D7E8F9}" }) {
        EXPECT_FALSE(Brv::Value(bad, read)) << testing::PrintToString(bad);
    }
    // The failed attempts must leave the earlier value in place.
    EXPECT_TRUE(read == guid);
}

TEST(Guid, IsNewEachTime)
{
    // One repeated value among the 100 is tolerated, since 32 random bits may collide by chance.
    std::set<std::uint32_t> hashes;
    for (int i = 0; i < 100; i++) {
        GUID guid = GUID_NULL;
        ASSERT_GE(CoCreateGuid(&guid), 0);
        hashes.insert(guid.Data1);
    }
    // Data1 serves as the hash: it must be fully random.
    EXPECT_GE(hashes.size(), 99u);
}
