// Compiles one regular expression of a language. The work is done by the engine's class of the same
// name, behind IRegExpCompiler; this one keeps what it found.
//
//   CRegExpCompiler compiler;
//   compiler.Compile(expression, language);
//   if (compiler.GetCheckingResult()->IsExpressionValid()) use(compiler.GetCompiledExpression());
//
// The compiler is told which dictionaries an expression could name, and refuses every reference:
// they are not supported yet.
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/RegularExpressions.h"
#include "LanguageDatabase/RegExpCheckingResult.h"

class CRegExpCompiler : public IRegExpCompilerCallback {
public:
    CRegExpCompiler() = default;
    CRegExpCompiler(const CRegExpCompiler&) = delete;
    CRegExpCompiler& operator=(const CRegExpCompiler&) = delete;

    // Names and paths are not empty, and no name comes twice.
    void AddDictionaryReference(const Brv::CUnicodeString& name, const Brv::CUnicodeString& path);
    bool HasDictionaryReference(const Brv::CUnicodeString& name) const;
    // A dictionary that the expression may not name.
    void AddBadDictionaryReference(const Brv::CUnicodeString& name) { badReferences.Add(name); }

    // The grammar is the same in all languages.
    void Compile(Brv::CUnicodeString expression, unsigned short language);
    // Null before the first compilation. Later ones leave it as it is.
    Brv::CPtr<IRegExpCheckingResult> GetCheckingResult() const { return result; }
    // Only of a valid expression.
    const Brv::CUnicodeString& GetCompiledExpression() const;

    void ReportRegExpError(int position, const Brv::CUnicodeString& description) override;
    Brv::CUnicodeString ResolveDictionaryReference(const Brv::CUnicodeString& name, int, int) override;

private:
    Brv::CPtr<IRegExpCompiler> compiler = Brv::CreateObject<IRegExpCompiler>(L"RegExpCompiler");
    // Paths by names.
    Brv::CMap<Brv::CUnicodeString, Brv::CUnicodeString> references;
    Brv::CArray<Brv::CUnicodeString> badReferences;
    Brv::CPtr<CRegExpCheckingResult> result;
    Brv::CUnicodeString compiledExpression;
};
