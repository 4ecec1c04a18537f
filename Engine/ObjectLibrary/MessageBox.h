// Messages and questions to the user.
//
// They go to the process's current message handler; without one they are lines of the log
// and every question gets its default answer, so that nothing waits for a user who is not
// there. Types and answers are numbered as on Windows: type 4 asks yes or no (6, 7), type 1
// OK or Cancel (1, 2), and 16 adds the sign of an error.
#pragma once

#include "ObjectLibrary/Messages.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

int MessageBoxW(const CUnicodeString& text, unsigned type);
int MessageBoxW(const CMessage& message, unsigned type);

class CMessageHandler {
public:
    virtual ~CMessageHandler() = default;

    // Gives the user's answer.
    virtual int ShowMessage(void* window, const wchar_t* text, const wchar_t* caption, unsigned type) = 0;
    virtual int ShowMessageWithIcon(void* window, const wchar_t* text, const wchar_t* caption, unsigned type, void* icon);
    virtual void ShowWarning(const wchar_t* text);

    // The answer when no user is asked: No to yes or no, else OK.
    static int GetDefaultReturnValue(unsigned type);
};

// Makes a handler the current one for the life of the scope.
class CMessageHandlerSwitcher {
public:
    CMessageHandlerSwitcher(CMessageHandler* handler, bool, bool);
    ~CMessageHandlerSwitcher();
    CMessageHandlerSwitcher(const CMessageHandlerSwitcher&) = delete;
    CMessageHandlerSwitcher& operator=(const CMessageHandlerSwitcher&) = delete;

private:
    CMessageHandler* previous;
};

} // namespace Brv
