/*
 * Checks the regular expression compiler from both sides: checkers that accept or refuse whole
 * texts, and the compile call that reports errors, letters and dictionary references through a
 * callback. Tables of expressions drive the first two tests. The callback collects what it is
 * told, and it stops the compilation when a reference turns up. The last test uses long texts and
 * deep nesting to show that matching takes no exponential time.
 */
#include "Interfaces/RegularExpressions.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using Brv::CPtr;
using Brv::CUnicodeSet;
using Brv::CUnicodeString;

namespace {

CPtr<IRegExpChecker> createChecker(const std::wstring& expression)
{
    return Brv::CreateObject<IRegExpCompiler>(L"RegExpCompiler")->CreateChecker(expression.c_str(), REF_Standard);
}

bool matches(const CPtr<IRegExpChecker>& checker, const std::wstring& text)
{
    // The length is passed explicitly, so a text may contain a null character, as one of the cases
    // does. Any result other than a match of the whole text counts as no match.
    return checker->Check(text.data(), static_cast<int>(text.size())) == IRegExpChecker::WholeTextMatches;
}

class CCallback : public IRegExpCompilerCallback {
public:
    std::vector<int> ErrorPositions;
    std::vector<CUnicodeString> References;

    void ReportRegExpError(int position, const CUnicodeString& description) override
    {
        EXPECT_FALSE(description.IsEmpty());
        ErrorPositions.push_back(position);
    }
    // Notes the name and then throws instead of supplying an expression, so a reference ends the
    // compilation with a user exception.
    CUnicodeString ResolveDictionaryReference(const CUnicodeString& name, int, int) override
    {
        References.push_back(name);
        Brv::ThrowUserException();
    }
};

CUnicodeString compile(const wchar_t* expression, CCallback& callback, CUnicodeSet letters[3])
{
    return Brv::CreateObject<IRegExpCompiler>(L"RegExpCompiler")->Compile(expression, 1, &callback, letters, 0);
}

} // namespace

TEST(RegExpCompiler, MatchesWholeTexts)
{
    // Some cases pin down the dialect. In [a\.-_] the hyphen after an escaped character is
    // literal: a range from . to _ would take in both A and /. Repetitions can be stacked, so
    // a+*b*+ accepts what a*b* does, but ? is an ordinary character and a*? needs a question mark
    // in the text. In [[:alpha:] the set holds just the characters written, the inner bracket
    // included.
    const struct {
        std::wstring Expression;
        std::vector<std::wstring> Matching;
        std::vector<std::wstring> Others;
    } cases[] = {
        { L"", { L"" }, { L"a" } },
        { L"abc", { L"abc" }, { L"ab", L"abcd", L"xabc", L"ABC", L"abc\n" } },
        { L"a.c", { L"abc", L"a\nc", L"a\x1F600" L"c", std::wstring(L"a\0c", 3) }, { L"ac" } },
        { L"(www\\.|web\\.|home\\.).*", { L"www.", L"home.x" }, { L"wwwx", L"home" } },
        { L"a(b|)c", { L"abc", L"ac" }, { L"abbc" } },
        { L"(ab)*c+", { L"c", L"ababcc" }, { L"abac", L"ab" } },
        { L"a+*b*+", { L"", L"aabb" }, { L"ba" } },
        { L"[a-c\\]^.]", { L"a", L"]", L"^", L"." }, { L"d", L"\\", L"x" } },
        { L"[^a-c]", { L"d", L"\n", L"-" }, { L"b", L"" } },
        { L"[a\\.-_]", { L"a", L".", L"-", L"_" }, { L"A", L"/" } },
        { L"[a-]", { L"a", L"-" }, { L"b" } },
        // What is special elsewhere is not here.
        { L"^a?{2}$\\d[[:alpha:]", { L"^a?{2}$da", L"^a?{2}$d[" }, { L"a", L"^a?{2}$1b" } },
        { L"a*?", { L"aa?" }, { L"aa" } },
        { L"]}@(x)", { L"]}@x" }, {} },
        // A character that cannot be encoded is like any other such.
        { std::wstring(1, wchar_t(0xD800)) + L"x", { std::wstring(1, wchar_t(0xDC00)) + L"x", L"\xFFFDx" }, { L"x" } },
    };
    for (const auto& [expression, matching, others] : cases) {
        const CPtr<IRegExpChecker> checker = createChecker(expression);
        // An expression that does not compile gives a null checker, so the test must stop here
        // before using it.
        ASSERT_NE(checker.Ptr(), nullptr) << testing::PrintToString(expression);
        for (const std::wstring& text : matching) {
            EXPECT_TRUE(matches(checker, text)) << testing::PrintToString(expression) << ", " << testing::PrintToString(text);
        }
        for (const std::wstring& text : others) {
            EXPECT_FALSE(matches(checker, text)) << testing::PrintToString(expression) << ", " << testing::PrintToString(text);
        }
    }
}

TEST(RegExpCompiler, ReportsWhereTheErrorIs)
{
    const struct {
        const wchar_t* Expression;
        int Position;
    } cases[] = {
        { L"ab*(c", 3 },
        { L"ab)", 2 },
        { L"*a", 0 },
        { L"a|+", 2 },
        { L"x[ab", 1 },
        { L"x[ab\\", 4 },
        { L"x[]", 1 },
        { L"x[^]", 1 },
        { L"[az-a]", 2 },
        { L"ab\\", 2 },
        { L"ab@(name", 2 },
    };
    for (const auto& [expression, position] : cases) {
        CCallback callback;
        CUnicodeSet letters[3];
        // A failed compilation returns an empty string, and the comparison below also demands that
        // exactly one error was reported.
        EXPECT_TRUE(compile(expression, callback, letters).IsEmpty());
        EXPECT_EQ(callback.ErrorPositions, std::vector<int>{ position }) << testing::PrintToString(std::wstring(expression));
    }
    EXPECT_EQ(createChecker(L"(a").Ptr(), nullptr);
    const auto compiler = Brv::CreateObject<IRegExpCompiler>(L"RegExpCompiler");
    // The expression itself is valid, so the null result here is due to the format value.
    EXPECT_EQ(compiler->CreateChecker(L"a", static_cast<TRegExpFormat>(0)).Ptr(), nullptr);
}

TEST(RegExpCompiler, TellsLettersAndReferences)
{
    CCallback callback;
    CUnicodeSet letters[3];
    EXPECT_EQ(compile(L"x\\*[a-c]+[^q].(\x416|)", callback, letters), L"x\\*[a-c]+[^q].(\x416|)");
    // The literals, the escaped star and the members of [a-c] are collected in ascending order.
    // The dot and the negated set add nothing, so q is missing.
    EXPECT_EQ(UnicodeStr(letters[0]), L"*abcx\x416");
    EXPECT_TRUE(letters[1].IsEmpty() && letters[2].IsEmpty());
    // An escaped @ is a plain character even before a bracket, so the callback must not be asked
    // for a dictionary named b.
    EXPECT_EQ(compile(L"a\\@(b)", callback, letters), L"a\\@(b)");
    EXPECT_TRUE(callback.References.empty() && callback.ErrorPositions.empty());

    const auto compileReference = [&] { compile(L"a@(names)b", callback, letters); };
    // The exception thrown in the callback has to pass through the compiler to the caller
    // unchanged. The name is recorded before that, without its brackets.
    Testing::ExpectException<Brv::CUserException>("a reference", compileReference, [](const auto&) {});
    EXPECT_EQ(callback.References, std::vector<CUnicodeString>{ L"names" });
}

TEST(RegExpCompiler, TakesNoTimeForHostileTexts)
{
    // Backtracking would need some 2^100000 steps for each.
    const std::wstring text = std::wstring(100000, L'a') + L"!";
    // None of the expressions can take the final exclamation mark, so a backtracking matcher would
    // try every way of dividing the a's among the nested loops before giving up.
    for (const wchar_t* expression : { L"(a+)+", L"((a|a)*)*b", L"(a*)*(a*)*c" }) {
        EXPECT_FALSE(matches(createChecker(expression), text));
    }
    // A group in a group in a group.
    const std::wstring depth(20000, L'(');
    const CPtr<IRegExpChecker> deep = createChecker(depth + L"a" + std::wstring(20000, L')'));
    // The compiler may refuse such depth with a null checker, but if it accepts the expression,
    // the checker must work. Either way the nesting must not exhaust the stack.
    EXPECT_TRUE(deep.Ptr() == nullptr || matches(deep, L"a"));
}
