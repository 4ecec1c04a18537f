// Expectations about the exceptions of the object library: each catches the exception by its
// own class, compares what it carries and frees it.
//
//   EXPECT_INTERNAL_ERROR(map.Get(7), L"BrevoObjects/Inc/Map", 354);
//   EXPECT_INTERNAL_ERROR_IN(params.SetLineNum(0), L"Text/DropCapParams");      any line there
//   EXPECT_CHECK(array.Serialize(archive), Brv::ERR_BAD_ARCHIVE);
//   EXPECT_FILE_ERROR(archive >> number, Brv::CFileException::EndOfFile);
//   EXPECT_MEMORY_ERROR(array.Add(1));
#pragma once

#include "ObjectLibrary/Errors.h"

#include <gtest/gtest.h>

#include <ostream>

namespace Brv {

// Lets test messages show texts.
inline void PrintTo(const CUnicodeString& text, std::ostream* out)
{
    *out << testing::PrintToString(std::wstring(text.Ptr(), text.Length()));
}

} // namespace Brv

namespace Testing {

// Runs a statement and expects it to throw a pointer to the given exception class, whose contents
// the comparison then checks. The macros below supply the statement's text and both lambdas, while
// catching and freeing stay here. Another exception of the library is reported and freed as well;
// anything not thrown as a CException pointer goes on to the caller.
template<class TException, class TAction, class TCompare>
void ExpectException(const char* statement, TAction action, TCompare compare)
{
    try {
        action();
        ADD_FAILURE() << statement << " raised nothing";
    } catch (TException* exception) {
        compare(*exception);
        // Must follow the comparison, which still reads the exception. EXPECT_EQ records a
        // mismatch and goes on, so the exception is freed then too.
        exception->Delete();
    } catch (Brv::CException* exception) {
        ADD_FAILURE() << statement << " raised another exception: " << testing::PrintToString(exception->MessageText());
        exception->Delete();
    }
}

} // namespace Testing

// The statement runs in a lambda that captures by reference: its changes to local variables stay,
// but a return in it leaves only the lambda.
#define EXPECT_INTERNAL_ERROR(statement, source, line) \
    Testing::ExpectException<Brv::CInternalException>(#statement, [&] { statement; }, [&](const Brv::CInternalException& error) { \
        EXPECT_EQ(Brv::CUnicodeString(error.Source()), Brv::CUnicodeString(source)); \
        EXPECT_EQ(error.Line(), line); \
    })

#define EXPECT_INTERNAL_ERROR_IN(statement, source) \
    Testing::ExpectException<Brv::CInternalException>(#statement, [&] { statement; }, [&](const Brv::CInternalException& error) { \
        EXPECT_EQ(Brv::CUnicodeString(error.Source()), Brv::CUnicodeString(source)); \
    })

// Only the identifiers of the two messages are compared, not the messages themselves.
#define EXPECT_CHECK(statement, message) \
    Testing::ExpectException<Brv::CCheckException>(#statement, [&] { statement; }, [&](const Brv::CCheckException& error) { \
        EXPECT_EQ(Brv::CUnicodeString(error.Message().Identifier()), Brv::CUnicodeString((message).Identifier())); \
    })

#define EXPECT_FILE_ERROR(statement, kind) \
    Testing::ExpectException<Brv::CFileException>(#statement, [&] { statement; }, [&](const Brv::CFileException& error) { \
        EXPECT_EQ(error.Kind(), static_cast<int>(kind)); \
    })

#define EXPECT_MEMORY_ERROR(statement) \
    Testing::ExpectException<Brv::CMemoryException>(#statement, [&] { statement; }, [](const Brv::CMemoryException&) {})
