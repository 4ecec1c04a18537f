/*
 * Checks links as values: how they compare, how they are archived, and how a typed target is
 * completed. A table drives ParseTarget, which rewrites the text in place and returns the scheme
 * it accepts, or HS_NONE. The table runs twice, with CHyperlink::Deinitialize in between, to show
 * that parsing recovers from it.
 */
#include "Text/Model/Hyperlink.h"

#include "BrevoObjects/RleArray.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

#include <string>

namespace {

// Copying a link must not throw. A new member whose copy can throw stops the build here.
static_assert(std::is_nothrow_copy_constructible_v<CHyperlink> && std::is_nothrow_copy_assignable_v<CHyperlink>);

CHyperlink makeLink(const wchar_t* target, THyperlinkScheme scheme, bool isFromUser = false)
{
    CHyperlink link;
    link.SetTarget(target);
    link.SetScheme(scheme);
    link.SetIsFromUser(isFromUser);
    return link;
}

// Typed and Wanted go into ParseTarget; Target is what the text must become and Scheme what must
// be returned.
struct CTargetCase {
    const wchar_t* Typed;
    THyperlinkScheme Wanted;
    const wchar_t* Target;
    THyperlinkScheme Scheme;
};

// The text may be rewritten even when HS_NONE is returned: "skype:john" wanted as HTTP gets the
// prefix but is not accepted. In "a b#c%41%4" the space and # are escaped, %41 is kept as a
// complete escape, and the incomplete %4 becomes %254. Other characters turn into UTF-8 escapes,
// so U+0416 gives %D0%96, and a lone surrogate is dropped. File targets keep spaces and such
// letters as they are.
const CTargetCase targetCases[] = {
    // Targets that tell their scheme by their form.
    { L"  www.Example.com \t", HS_NONE, L"http://www.Example.com", HS_HTTP },
    { L"WEB.example.com", HS_NONE, L"http://WEB.example.com", HS_HTTP },
    { L"FTP.example.com", HS_NONE, L"ftp://FTP.example.com", HS_FTP },
    { L"https.example.com", HS_NONE, L"https://https.example.com", HS_HTTPS },
    { L"gopher.example.com:70/1", HS_NONE, L"gopher://gopher.example.com:70/1", HS_GOPHER },
    { L"news.anything at all", HS_NONE, L"news://news.anything%20at%20all", HS_NEWS },
    { L"\\\\server\\My files", HS_NONE, L"file://server/My files", HS_FILE },
    { L"c:\\My files\\\x416.txt", HS_NONE, L"file://c:/My files/\x416.txt", HS_FILE },
    { L"/etc/hosts", HS_NONE, L"file:///etc/hosts", HS_FILE },
    { L"../hosts", HS_NONE, L"file://../hosts", HS_NONE },
    { L"John.Smith@example.com", HS_NONE, L"mailto:John.Smith@example.com", HS_MAILTO },
    { L"john@example.info", HS_NONE, L"john@example.info", HS_NONE },
    { L"some words", HS_NONE, L"some%20words", HS_NONE },
    { L"", HS_NONE, L"", HS_NONE },
    // A wanted scheme.
    { L"example.com", HS_HTTP, L"http://example.com", HS_HTTP },
    { L"john@example.info", HS_MAILTO, L"mailto:john@example.info", HS_MAILTO },
    { L"http://example.com/a", HS_FTP, L"ftp://example.com/a", HS_FTP },
    { L"mailto:example.com", HS_HTTPS, L"https://example.com", HS_HTTPS },
    { L"http://example.com", HS_HTTP, L"http://example.com", HS_HTTP },
    { L"skype:john", HS_NONE, L"skype:john", HS_NONE },
    { L"skype:john", HS_HTTP, L"http://skype:john", HS_NONE },
    { L"example.com", HS_OTHER, L"example.com", HS_NONE },
    { L"http://http://example.com", HS_OTHER, L"http://example.com", HS_NONE },
    // Canonical form.
    { L"http://example.com/a b#c%41%4", HS_NONE, L"http://example.com/a%20b%23c%41%254", HS_HTTP },
    { L"http://example.com\\\x416\x20AC\xD800", HS_NONE, L"http://example.com/%D0%96%E2%82%AC", HS_HTTP },
    // What each scheme allows.
    { L"HTTP://example.com", HS_NONE, L"HTTP://example.com", HS_NONE },
    { L"http://192.168.0.1:80/?a=b", HS_NONE, L"http://192.168.0.1:80/?a=b", HS_HTTP },
    { L"http://a@example.com", HS_NONE, L"http://a@example.com", HS_NONE },
    { L"https://a:b@example.com", HS_NONE, L"https://a:b@example.com", HS_HTTPS },
    { L"https://ab@example.com", HS_NONE, L"https://ab@example.com", HS_NONE },
    { L"ftp://example.com/a/b;type=i", HS_NONE, L"ftp://example.com/a/b;type=i", HS_FTP },
    { L"ftp://example.com/", HS_NONE, L"ftp://example.com/", HS_NONE },
    { L"file:///c:/a?", HS_NONE, L"file:///c:/a?", HS_NONE },
    { L"mailto:john@", HS_NONE, L"mailto:john@", HS_MAILTO },
};

void checkTargetCases()
{
    const CHyperlink link;
    for (const CTargetCase& test : targetCases) {
        // A fresh copy for each row, since ParseTarget changes the text it is given.
        Brv::CUnicodeString text = test.Typed;
        EXPECT_EQ(link.ParseTarget(text, test.Wanted), test.Scheme) << testing::PrintToString(std::wstring(test.Typed));
        EXPECT_EQ(text, test.Target);
    }
}

} // namespace

TEST(Hyperlink, TellsLinksApart)
{
    const CHyperlink link = makeLink(L"http://a", HS_HTTP);
    const CHyperlink users = makeLink(L"http://a", HS_HTTP, true);
    // IsEqual compares target and scheme only, while the operator also counts whether the link
    // came from the user.
    EXPECT_TRUE(link.IsEqual(&users));
    EXPECT_FALSE(link == users);
    for (const CHyperlink& other : { makeLink(L"http://A", HS_HTTP), makeLink(L"http://a", HS_FTP) }) {
        EXPECT_FALSE(link.IsEqual(&other));
        EXPECT_FALSE(link == other);
    }
    EXPECT_INTERNAL_ERROR_IN(link.IsEqual(nullptr), L"Text/Hyperlink");

    // The cast picks the constructor that takes the interface, which has to carry over the user
    // flag too. Null gives an empty link.
    EXPECT_TRUE(CHyperlink(static_cast<const IHyperlink*>(&users)) == users);
    EXPECT_TRUE(CHyperlink(nullptr) == CHyperlink());
    // Emptiness goes by the target alone, whatever the scheme.
    EXPECT_TRUE(makeLink(L"", HS_HTTP).IsEmpty());
    EXPECT_FALSE(makeLink(L"a", HS_NONE).IsEmpty());
}

TEST(Hyperlink, IsArchivedInRuns)
{
    Brv::CRleArray<CHyperlink> runs;
    runs.Add(CHyperlink(), 2);
    runs.Add(makeLink(L"http://\x416", HS_HTTP, true), 3);
    // A number far outside the usual schemes must come back unchanged, not be refused or replaced.
    runs.Add(makeLink(L"a", static_cast<THyperlinkScheme>(1000)), 1);
    const Testing::CBytes bytes = Testing::StoredBytes(runs);
    Testing::ExpectGolden("Hyperlinks", bytes);

    Brv::CRleArray<CHyperlink> loaded;
    Testing::LoadBytes(bytes, loaded);
    ASSERT_EQ(loaded.Size(), runs.Size());
    for (int i = 0; i < runs.Size(); i++) {
        EXPECT_TRUE(loaded.GetAt(i) == runs.GetAt(i));
    }
    // Only loading is tried on the damaged bytes; what they yield is not compared with anything.
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        Brv::CRleArray<CHyperlink> damaged;
        archive >> damaged;
    });
}

TEST(Hyperlink, ReadsTheFirstArchiveForm)
{
    const Testing::CBytes current = Testing::StoredBytes(makeLink(L"a", HS_FTP));
    // The older form is made from the current one by leaving out the last byte and setting the
    // first to 0.
    Testing::CBytes first(current.begin(), current.end() - 1);
    first[0] = 0;
    // Starts with the user flag on. The old form does not bring one, so loading has to clear it,
    // not leave it as it was.
    CHyperlink link = makeLink(L"", HS_NONE, true);
    Testing::LoadBytes(first, link);
    EXPECT_TRUE(link == makeLink(L"a", HS_FTP));
}

TEST(Hyperlink, CompletesAndChecksTargets)
{
    checkTargetCases();
    // The patterns are compiled again after the module's end.
    CHyperlink::Deinitialize();
    // Must give the same results as the first run, so nothing needed for parsing may stay lost
    // after Deinitialize.
    checkTargetCases();
}
