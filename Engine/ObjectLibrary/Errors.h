// Errors travel as pointers: `throw` gives a CException*, the catcher reports it with
// Warning when nobody else will, and frees it with Delete().
//
// An internal error means a broken precondition and names the unit and line of the
// check; a check error means bad data and carries a message with up to three texts.
#pragma once

#include "ObjectLibrary/Messages.h"
#include "ObjectLibrary/UnicodeString.h"

class IErrorInfo;

namespace Brv {

class CException {
public:
    virtual ~CException() = default;
    virtual void Delete() { delete this; }
    virtual CUnicodeString MessageText() const = 0;
};

class CInternalException : public CException {
public:
    CInternalException(const wchar_t* source, int line) : source(source), line(line) {}
    CUnicodeString MessageText() const override;
    const wchar_t* Source() const { return source; }
    int Line() const { return line; }

private:
    const wchar_t* source;
    int line;
};

class CCheckException : public CException {
public:
    CCheckException(const CMessage& message, const CUnicodeString& p1, const CUnicodeString& p2, const CUnicodeString& p3);
    CUnicodeString MessageText() const override;
    const CMessage& Message() const { return message; }
    // The texts 0 to 2.
    const CUnicodeString& Text(int index) const { return texts[index]; }

private:
    CMessage message;
    CUnicodeString texts[3];
};

class CFileException : public CException {
public:
    enum TKind {
        OpenFailed = 1,
        ReadFailed = 2,
        WriteFailed = 3,
        SharingViolation = 4,
        BadSeek = 9,
        EndOfFile = 14
    };

    CFileException(int kind, const CUnicodeString& name) : kind(kind), name(name) {}
    CUnicodeString MessageText() const override;
    int Kind() const { return kind; }
    const CUnicodeString& FileName() const { return name; }

private:
    int kind;
    CUnicodeString name;
};

class CMemoryException : public CException {
public:
    // The one object is static: there is no memory for another.
    void Delete() override {}
    CUnicodeString MessageText() const override;
};

class CLastErrorException : public CException {
public:
    explicit CLastErrorException(unsigned code) : code(code) {}
    CUnicodeString MessageText() const override;
    unsigned Code() const { return code; }

private:
    unsigned code;
};

// The user cancelled and knows it already.
class CUserException : public CException {
public:
    CUnicodeString MessageText() const override;
};

class CCOMException : public CException {
public:
    explicit CCOMException(int result) : result(result) {}
    CUnicodeString MessageText() const override;
    int Result() const { return result; }

private:
    int result;
};

[[noreturn]] void GenerateInternalError(int type, const CUnicodeString& text1, const CUnicodeString& text2,
    const wchar_t* source, int line, int);
[[noreturn]] void GenerateCheck(const CMessage& message, const CUnicodeString& p1, const CUnicodeString& p2,
    const CUnicodeString& p3);
[[noreturn]] void GenerateCheckLastError(unsigned code);
// What a failed system function's error code means to a caller: the memory exception for
// code 8, GenerateCheckLastError for all others.
[[noreturn]] void RaiseSystemError(unsigned code);
[[noreturn]] void ThrowUserException();
[[noreturn]] void ThrowCOMException(int result, IErrorInfo* info = nullptr, bool = true);

// The unit that an internal error names. Where several sources make up one unit, each further one has a
// number, and its lines are told with so many thousands more.
//
// To find the check of an error "Text/TextTable, 1084", look for L"Text/TextTable": it is line 84 of the
// source that says CErrorUnit(L"Text/TextTable", 1). But a check that gives its line itself, as in
// Require(size > 0, unitName, 156), has it as a name that callers know, whatever line it stands in.
struct CErrorUnit {
    const wchar_t* Name;
    int LinesBefore;

    constexpr CErrorUnit(const wchar_t* name, int source = 0) : Name(name), LinesBefore(1000 * source) {}
};

// An internal error without message texts, the only form that checks use.
[[noreturn]] void InternalError(const wchar_t* unitName, int line = __builtin_LINE());
[[noreturn]] inline void InternalError(CErrorUnit unit, int line = __builtin_LINE())
{
    InternalError(unit.Name, unit.LinesBefore + line);
}

// The check itself. Without a line it names the caller's own.
inline void Require(bool condition, const wchar_t* unitName, int line = __builtin_LINE())
{
    if (!condition) [[unlikely]] {
        InternalError(unitName, line);
    }
}
inline void Require(bool condition, CErrorUnit unit, int line = __builtin_LINE())
{
    if (!condition) [[unlikely]] {
        InternalError(unit, line);
    }
}

// Reports an exception without freeing it.
void Warning(const CException* exception);

// Runs what must not let an exception out, as in a destructor: an error is reported and ends
// only the action.
template<class TAction>
void WarnOnError(TAction action) noexcept
{
    try {
        action();
    } catch (CException* exception) {
        Warning(exception);
        exception->Delete();
    }
}

// One line of the log, for developers.
void Trace(const CUnicodeString& text);

// Tests see every line of the log that goes by while they listen. Null ends it.
using TTraceListener = void (*)(const CUnicodeString& text);
void SetTraceListener(TTraceListener listener);

// The place for a debugger's breakpoint; does nothing.
void BrevoBreakPoint();

} // namespace Brv
