/*
 * Runs the engine's compiler on an expression with this object as its callback, so that errors
 * arrive during the call and letters are stored only when none came.
 */
#include "LanguageDatabase/RegExpCompiler.h"

#include "LanguageDatabase/Messages.h"

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/RegExpCompiler";

} // namespace

void CRegExpCompiler::AddDictionaryReference(const Brv::CUnicodeString& name, const Brv::CUnicodeString& path)
{
    Brv::Require(!name.IsEmpty() && !path.IsEmpty() && !HasDictionaryReference(name), unitName);
    references.Set(name, path);
}

bool CRegExpCompiler::HasDictionaryReference(const Brv::CUnicodeString& name) const
{
    return references.GetFirstPosition(name) != Brv::NotFound;
}

void CRegExpCompiler::Compile(Brv::CUnicodeString expression, unsigned short)
{
    // Has to exist before the engine runs, because ReportRegExpError writes into it from inside
    // the call.
    result = new CRegExpCheckingResult;
    Brv::CUnicodeSet letters[3];
    try {
        compiledExpression = compiler->Compile(expression, 1, this, letters, 0);
    } catch (Brv::CUserException* exception) {
        // So the engine may end the compilation of what it has reported.
        exception->Delete();
        // An exception without a reported error says nothing about the expression, so it must not
        // leave a result that looks valid.
        Brv::Require(!result->IsExpressionValid(), unitName);
    }
    if (result->IsExpressionValid()) {
        result->SetUsedLetters(letters);
    }
}

const Brv::CUnicodeString& CRegExpCompiler::GetCompiledExpression() const
{
    // The text is assigned only when the engine returns, so after a failed run it can still be
    // that of an earlier expression.
    Brv::Require(result.Ptr() != nullptr && result->IsExpressionValid(), unitName);
    return compiledExpression;
}

void CRegExpCompiler::ReportRegExpError(int position, const Brv::CUnicodeString& description)
{
    result->SetError(position, description);
}

Brv::CUnicodeString CRegExpCompiler::ResolveDictionaryReference(const Brv::CUnicodeString&, int, int)
{
    Brv::GenerateCheck(ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED, L"", L"", L"");
}
