// Regular expressions, compiled by the engine. Class name "RegExpCompiler".
//
//   const Brv::CPtr<IRegExpChecker> checker = CreateRegExpChecker(L"[a-z]+\\.txt", REF_Standard);
//   if (checker->Check(name.Ptr(), name.Length()) == IRegExpChecker::WholeTextMatches) ...
//
// A character stands for itself; '.' is any one; [a-z_] and [^a-z_] are one of a set and one
// outside it; ( ) groups; | separates alternatives, which may be empty; * and + repeat what
// stands before them. A backslash makes the next character stand for itself, in sets too.
#pragma once

#include "BrevoObjects/Object.h"
#include "BrevoObjects/UnicodeSet.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/UnicodeString.h"

enum TRegExpFormat : int {
    REF_Standard = 1
};

class IRegExpChecker : public virtual Brv::IObject {
    // The engine's first operation, which nobody here calls.
    virtual void unusedOperation() {}

public:
    static constexpr int WholeTextMatches = -1;

    // WholeTextMatches, or any other number. The time grows with the text's length alone.
    virtual int Check(const wchar_t* text, int length) = 0;
};

// Hears of a compilation; exceptions pass through the compiler.
class IRegExpCompilerCallback {
public:
    virtual void ReportRegExpError(int position, const Brv::CUnicodeString& description) = 0;
    // The expression refers to a dictionary: @(name).
    virtual Brv::CUnicodeString ResolveDictionaryReference(const Brv::CUnicodeString& name, int, int) = 0;

protected:
    ~IRegExpCompilerCallback() = default;
};

class IRegExpCompiler : public virtual Brv::IObject {
public:
    // The compiled form of the expression, or an empty text when an error was reported. The
    // first of the three sets gets the characters that the expression names.
    virtual Brv::CUnicodeString Compile(
        const Brv::CUnicodeString& expression, int, IRegExpCompilerCallback* callback, Brv::CUnicodeSet letters[3], int) = 0;

private:
    virtual void unusedOperation1() {}
    virtual void unusedOperation2() {}

public:
    // Null for an expression that does not compile.
    virtual Brv::CPtr<IRegExpChecker> CreateChecker(const Brv::CUnicodeString& expression, TRegExpFormat format) = 0;
};

// Null for an expression that does not compile.
inline Brv::CPtr<IRegExpChecker> CreateRegExpChecker(const Brv::CUnicodeString& expression, TRegExpFormat format)
{
    return Brv::CreateObject<IRegExpCompiler>(L"RegExpCompiler")->CreateChecker(expression, format);
}
