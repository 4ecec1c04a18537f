/*
 * Checks the start and end of the application, the list of languages and the version data of
 * files. Initialize succeeds once and then refuses until Clean is called, so a test that starts
 * the application must also clean up. Version data is registered for a path and then asked for by
 * that path.
 */
#include "ObjectLibrary/Application.h"
#include "ObjectLibrary/VerInfo.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CUnicodeString;
using Brv::CVerInfo;
using Brv::CVersion;

TEST(Application, StartsOnceAtATime)
{
    EXPECT_TRUE(Brv::Initialize(L"Software\\Tool", L"Software\\Tool"));
    EXPECT_FALSE(Brv::Initialize(L"Software\\Tool", L"Software\\Tool"));
    Brv::SetAppTitle(L"Tool");
    Brv::Clean();
    EXPECT_TRUE(Brv::GetAppTitle().IsEmpty());
    EXPECT_TRUE(Brv::Initialize(L"Software\\Tool", L"Software\\Tool"));
    Brv::Clean();
}

TEST(Application, SpeaksEnglish)
{
    EXPECT_EQ(Brv::FindLanguageIndex(1033), 0);
    EXPECT_EQ(Brv::FindLanguageIndex(1049), -1);
}

TEST(VerInfo, TellsWhatAFileRegistered)
{
    Brv::CVersionInfo info;
    info.FileVersion = CVersion(3, 2);
    info.ProductVersion = CVersion(12, 1, 70, 9);
    info.InternalName = L"Tool";
    Brv::SetVersionInfo(L"/bin/tool", info);

    CVersion version;
    // The path is brought to its plain form before the lookup, so this finds /bin/tool.
    EXPECT_TRUE(CVerInfo::GetFileVersion(L"/bin/../bin/tool", version));
    EXPECT_TRUE(version == CVersion(3, 2));
    EXPECT_TRUE(CVerInfo::GetProductVersion(L"/bin/tool", version));
    EXPECT_TRUE(version == CVersion(12, 1, 70, 9));
    Brv::CFixedFileInfo fixed;
    EXPECT_TRUE(CVerInfo(L"/bin/tool").GetFixedFileInfo(fixed));
    // Each number packs two parts of the version, the first in the upper 16 bits: 12 and 1 give
    // 786433.
    EXPECT_EQ(fixed.ProductVersionHigh, 12u << 16 | 1);
    EXPECT_EQ(fixed.ProductVersionLow, 70u << 16 | 9);
    EXPECT_EQ(CVerInfo(L"/bin/tool").GetString(L"InternalName"), CUnicodeString(L"Tool"));
    EXPECT_TRUE(CVerInfo(L"/bin/tool").GetString(L"PrivateBuild").IsEmpty());

    // A file without registered data gives false or an empty text, not an error.
    EXPECT_FALSE(CVerInfo::GetProductVersion(L"/bin/other", version));
    EXPECT_FALSE(CVerInfo(L"/bin/other").GetFixedFileInfo(fixed));
    EXPECT_TRUE(CVerInfo(L"/bin/other").GetString(L"InternalName").IsEmpty());
}
