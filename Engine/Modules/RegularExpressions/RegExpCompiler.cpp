// The engine's regular-expression compiler. The compiled form of an expression is the
// expression itself, found valid.

#include "Modules/RegularExpressions/RegExpParser.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Memory.h"

#include <re2/re2.h>

#include <algorithm>
#include <string>

namespace {

// The checker keeps what RE2 learns while it matches: all of it comes from the default
// manager, whichever is current at the moment.
class CRegExpChecker : public IRegExpChecker {
public:
    // Takes the parser's RE2 pattern, not the expression as the user wrote it. RE2 doesn't throw
    // on a bad pattern, so IsUsable must be asked before the first Check.
    explicit CRegExpChecker(const std::string& pattern) : expression(pattern, options()) {}

    bool IsUsable() const { return expression.ok(); }
    int Check(const wchar_t* text, int length) override;

private:
    RE2 expression;

    static RE2::Options options();
};

// Static, since it runs while the expression is still being built. A dot also matches a line
// break, groups capture nothing because Check needs only yes or no, and a refused pattern shows in
// ok() without being logged.
RE2::Options CRegExpChecker::options()
{
    RE2::Options options;
    options.set_dot_nl(true);
    options.set_never_capture(true);
    options.set_log_errors(false);
    return options;
}

int CRegExpChecker::Check(const wchar_t* text, int length)
{
    constexpr int noMatch = 0;
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    std::wstring encodable(text, length);
    // Goes character for character, so `length` still holds for the encoded call below.
    std::transform(encodable.begin(), encodable.end(), encodable.begin(), EncodableCharacter);
    const std::string bytes = Brv::EncodeCodePage(encodable.data(), length, Brv::Utf8CodePage);
    // The whole text must match: the pattern "a" doesn't accept "ab".
    return RE2::FullMatch(bytes, expression) ? WholeTextMatches : noMatch;
}

class CRegExpCompiler : public IRegExpCompiler {
public:
    Brv::CUnicodeString Compile(const Brv::CUnicodeString& expression, int, IRegExpCompilerCallback* callback,
        Brv::CUnicodeSet letters[3], int) override;
    Brv::CPtr<IRegExpChecker> CreateChecker(const Brv::CUnicodeString& expression, TRegExpFormat format) override;
};

// On an error the callback gets the position and description, the result is empty and `letters`
// stays untouched. On success only letters[0] is set; the other two keep what the caller put
// there. The callback must not be null, as an invalid expression is reported through it.
Brv::CUnicodeString CRegExpCompiler::Compile(
    const Brv::CUnicodeString& expression, int, IRegExpCompilerCallback* callback, Brv::CUnicodeSet letters[3], int)
{
    const CRegExpParser parser(expression, callback);
    if (!parser.IsValid()) {
        callback->ReportRegExpError(parser.ErrorPosition(), parser.ErrorDescription());
        return Brv::CUnicodeString();
    }
    letters[0] = parser.NamedCharacters();
    return expression;
}

// Parses the expression again, since the compiled form is just its text. Null stands for an
// unknown format, an invalid expression or a pattern that RE2 refuses.
Brv::CPtr<IRegExpChecker> CRegExpCompiler::CreateChecker(const Brv::CUnicodeString& expression, TRegExpFormat format)
{
    const CRegExpParser parser(expression, nullptr);
    if (format != REF_Standard || !parser.IsValid()) {
        return nullptr;
    }
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    const Brv::CPtr<CRegExpChecker> checker(new CRegExpChecker(parser.Pattern()));
    // RE2 has limits of its own, such as on the size of the compiled program, and may refuse what
    // the parser accepted. The checker is then released while the default manager is still
    // current.
    return checker->IsUsable() ? checker : nullptr;
}

const Brv::CClassRegistrar<CRegExpCompiler> registrar(L"RegExpCompiler");

} // namespace
