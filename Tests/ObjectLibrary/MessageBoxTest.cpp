/*
 * Checks who answers a message box: the handler installed last, or a built-in answer when there is
 * none. Switchers install a handler for their scope and bring back the previous one at its end.
 */
#include "ObjectLibrary/Application.h"
#include "ObjectLibrary/MessageBox.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CUnicodeString;

namespace {

class CRecordingHandler : public Brv::CMessageHandler {
public:
    CUnicodeString Shown;

    int ShowMessage(void*, const wchar_t* text, const wchar_t* caption, unsigned type) override
    {
        Shown = Brv::CUnicodeString(caption) + L": " + text;
        // The answer is derived from the type, so 4 comes back as 104. This shows both that the
        // type reached the handler and that its answer reached the caller.
        return static_cast<int>(type) + 100;
    }
};

constexpr unsigned yesNo = 4;
constexpr unsigned okCancelWithError = 17;

} // namespace

TEST(MessageBox, AnswersByItselfWithoutAHandler)
{
    EXPECT_EQ(Brv::MessageBoxW(L"Question", yesNo), 7);
    EXPECT_EQ(Brv::MessageBoxW(L"Question", okCancelWithError), 1);
}

TEST(MessageBox, GoesToTheCurrentHandler)
{
    CRecordingHandler outer;
    CRecordingHandler inner;
    Brv::SetAppTitle(L"Tool");
    {
        const Brv::CMessageHandlerSwitcher switcher(&outer, true, false);
        {
            const Brv::CMessageHandlerSwitcher innerSwitcher(&inner, true, false);
            // A message without a known text is shown by its name.
            EXPECT_EQ(Brv::MessageBoxW(Brv::CMessage(L"MSG_UNKNOWN"), yesNo), 104);
        }
        EXPECT_EQ(Brv::MessageBoxW(L"text", yesNo), 104);
    }
    EXPECT_EQ(Brv::MessageBoxW(L"late", yesNo), 7);
    EXPECT_EQ(inner.Shown, CUnicodeString(L"Tool: MSG_UNKNOWN"));
    EXPECT_EQ(outer.Shown, CUnicodeString(L"Tool: text"));
    // The title belongs to the whole process, so it is cleared for the tests that follow.
    Brv::SetAppTitle(CUnicodeString());
}
