#include "ObjectLibrary/Errors.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/Memory.h"

#include <atomic>
#include <cstdio>

namespace Brv {

namespace {

void writeLogLine(const char* kind, const CUnicodeString& text)
{
    std::fprintf(stderr, "%s%s\n", kind, EncodeCodePage(text.Ptr(), text.Length(), Utf8CodePage).c_str());
}

std::atomic<TTraceListener> traceListener = nullptr;

} // namespace

CUnicodeString CInternalException::MessageText() const
{
    return CUnicodeString(L"Internal error: ") + source + L", " + UnicodeStr(line, 10);
}

CCheckException::CCheckException(
    const CMessage& message, const CUnicodeString& p1, const CUnicodeString& p2, const CUnicodeString& p3) :
    message(message),
    texts{ p1, p2, p3 }
{
}

CUnicodeString CCheckException::MessageText() const
{
    return message.SubstParam(texts[0], texts[1], texts[2]);
}

CUnicodeString CFileException::MessageText() const
{
    return CUnicodeString(L"File error ") + UnicodeStr(kind, 10) + L": " + name;
}

CUnicodeString CMemoryException::MessageText() const
{
    return L"Out of memory";
}

CUnicodeString CLastErrorException::MessageText() const
{
    return CUnicodeString(L"System error ") + UnicodeStr(code, 10);
}

CUnicodeString CUserException::MessageText() const
{
    return L"Cancelled by the user";
}

CUnicodeString CCOMException::MessageText() const
{
    return CUnicodeString(L"Component error ") + UnicodeStr(result, 10);
}

void ThrowMemoryException()
{
    alignas(CMemoryException) static constinit unsigned char storage[sizeof(CMemoryException)] = {};
    static CMemoryException* const exception = new (storage) CMemoryException;
    throw exception;
}

void InternalError(const wchar_t* source, int line)
{
    throw new CInternalException(source, line);
}

void GenerateInternalError(int, const CUnicodeString&, const CUnicodeString&, const wchar_t* source, int line, int)
{
    InternalError(source, line);
}

void GenerateCheck(const CMessage& message, const CUnicodeString& p1, const CUnicodeString& p2, const CUnicodeString& p3)
{
    throw new CCheckException(message, p1, p2, p3);
}

void GenerateCheckLastError(unsigned code)
{
    throw new CLastErrorException(code);
}

void RaiseSystemError(unsigned code)
{
    if (code == ERROR_NOT_ENOUGH_MEMORY) {
        ThrowMemoryException();
    }
    GenerateCheckLastError(code);
}

void ThrowUserException()
{
    throw new CUserException;
}

void ThrowCOMException(int result, IErrorInfo*, bool)
{
    throw new CCOMException(result);
}

void Warning(const CException* exception)
{
    writeLogLine("warning: ", exception->MessageText());
}

void Trace(const CUnicodeString& text)
{
    if (const TTraceListener listener = traceListener) {
        listener(text);
    }
    writeLogLine("", text);
}

void SetTraceListener(TTraceListener listener)
{
    traceListener = listener;
}

void BrevoBreakPoint()
{
}

} // namespace Brv
