/*
 * Passes a message to the current handler or, without one, writes it to the log and gives a
 * default answer. A switcher puts in its handler and brings back the one before it when its scope
 * ends. All threads share the one pointer, so nested switchers must end in reverse order.
 */
#include "ObjectLibrary/MessageBox.h"

#include "ObjectLibrary/Application.h"
#include "ObjectLibrary/Errors.h"

#include <atomic>

namespace Brv {

namespace {

constexpr unsigned answersMask = 0xF;
constexpr unsigned yesNoType = 4;
constexpr unsigned warningSign = 0x30;
constexpr int answerOk = 1;
constexpr int answerNo = 7;

// Null while nobody listens.
constinit std::atomic<CMessageHandler*> currentHandler = nullptr;

} // namespace

int MessageBoxW(const CUnicodeString& text, unsigned type)
{
    // Read once, so that the null test and the call use the same handler even if another thread
    // switches.
    if (CMessageHandler* const handler = currentHandler) {
        return handler->ShowMessage(nullptr, text.Ptr(), GetAppTitle().Ptr(), type);
    }
    Trace(text);
    return CMessageHandler::GetDefaultReturnValue(type);
}

int MessageBoxW(const CMessage& message, unsigned type)
{
    return MessageBoxW(message.UnicodeStr(), type);
}

int CMessageHandler::ShowMessageWithIcon(void* window, const wchar_t* text, const wchar_t* caption, unsigned type, void*)
{
    return ShowMessage(window, text, caption, type);
}

void CMessageHandler::ShowWarning(const wchar_t* text)
{
    ShowMessage(nullptr, text, GetAppTitle().Ptr(), warningSign);
}

int CMessageHandler::GetDefaultReturnValue(unsigned type)
{
    // Only the low four bits choose the answer: 0x34 leaves 4 and gives No, 0x31 leaves 1 and
    // gives OK.
    return (type & answersMask) == yesNoType ? answerNo : answerOk;
}

CMessageHandlerSwitcher::CMessageHandlerSwitcher(CMessageHandler* handler, bool, bool) :
    previous(currentHandler.exchange(handler))
{
}

CMessageHandlerSwitcher::~CMessageHandlerSwitcher()
{
    currentHandler = previous;
}

} // namespace Brv
