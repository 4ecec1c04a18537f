#include "OldText/Hyperlink.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <string>

using OldText::CHyperlink;

namespace {

struct CTargetCase {
    const wchar_t* Typed;
    THyperlinkScheme Wanted;
    const wchar_t* Target;
    THyperlinkScheme Scheme;
};

// What the links of the two text models have in common is tested with the present one.
const CTargetCase targetCases[] = {
    { L" WWW.example.com ", HS_NONE, L"http://WWW.example.com", HS_HTTP },
    { L"c:\\My files", HS_NONE, L"file://c:/My files", HS_FILE },
    { L"john@example.com", HS_NONE, L"mailto:john@example.com", HS_MAILTO },
    { L"http://example.com", HS_FTP, L"ftp://example.com", HS_FTP },
    // A network path is no path to a file here.
    { L"\\\\server\\My files", HS_NONE, L"//server/My%20files", HS_NONE },
    // Targets need not be valid.
    { L"http://a@example.com", HS_NONE, L"http://a@example.com", HS_HTTP },
    { L"example.com", HS_OTHER, L"example.com", HS_OTHER },
};

CHyperlink makeLink(const wchar_t* target, THyperlinkScheme scheme)
{
    CHyperlink link;
    link.SetTarget(target);
    link.SetScheme(scheme);
    return link;
}

} // namespace

TEST(OldTextHyperlink, CompletesTargets)
{
    for (const CTargetCase& test : targetCases) {
        Brv::CUnicodeString text = test.Typed;
        EXPECT_EQ(CHyperlink().ParseTarget(text, test.Wanted), test.Scheme) << testing::PrintToString(std::wstring(test.Typed));
        EXPECT_EQ(text, test.Target);
    }
}

TEST(OldTextHyperlink, ReadsBothArchiveForms)
{
    CHyperlink link;
    Testing::LoadBytes(Testing::StoredBytes(makeLink(L"http://a", HS_HTTP)), link);
    EXPECT_TRUE(link == makeLink(L"http://a", HS_HTTP));
    EXPECT_FALSE(link == makeLink(L"http://A", HS_HTTP));

    // The oldest form: the target and a text of no use.
    CHyperlink oldLink;
    Testing::LoadWith(Testing::StoreWith([](Brv::CArchive& archive) {
        archive << Brv::CUnicodeString(L"a") << Brv::CUnicodeString(L"b") << 77;
    }), [&](Brv::CArchive& archive) {
        int next = 0;
        archive >> oldLink >> next;
        EXPECT_EQ(next, 77);
    });
    EXPECT_TRUE(oldLink == makeLink(L"a", HS_NONE));
}
