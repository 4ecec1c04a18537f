#include "BrevoObjects/VersionInfo.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CVersion;

TEST(VersionInfo, ReadsFourNumbersJoinedByDots)
{
    CVersion version;
    EXPECT_TRUE(Brv::Value(L"1.2.30.2147483647", version));
    EXPECT_TRUE(version == CVersion(1, 2, 30, 2147483647));
    for (const wchar_t* const text : { L"", L"1.2.3", L"1.2.3.4.5", L"1..3.4", L"1.2.3.", L"1.2.-3.4", L"1.2.3.2147483648",
             L"a.2.3.4" }) {
        EXPECT_FALSE(Brv::Value(text, version)) << testing::PrintToString(text);
    }
    EXPECT_TRUE(version == CVersion(1, 2, 30, 2147483647));
}

TEST(VersionInfo, HasNoNegativeParts)
{
    EXPECT_TRUE(CVersion().IsValid());
    EXPECT_INTERNAL_ERROR(CVersion(1, -1), L"BrevoObjects/Inc/VersionInfo", 30);
}
