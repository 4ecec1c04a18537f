/*
 * Checks how a style storage passes events to its sinks and keeps its role registrations in step
 * with them. The storage under test and its sinks write to one shared string, so the order between
 * them can be compared as text.
 */
#include "Support/Expect.h"
#include "Support/StyleSink.h"
#include "Text/Formatting/LocalStyleStorage.h"

#include <gtest/gtest.h>

#include <string>

namespace {

using Testing::CStyleSink;

// Records the registration calls in place of the inherited behaviour, which lets the tests pass
// null as the style.
class CStorage : public CLocalStyleStorage {
public:
    explicit CStorage(std::string& log) : log(log) {}

    void UnregisterStyleRole(IParagraphStyle*) override { log += "unregister; "; }
    void RegisterStyleRole(IParagraphStyle*) override { log += "register; "; }

private:
    std::string& log;
};

} // namespace

TEST(StyleStorageNotifySource, SendsEachEventToTheSinksByPriority)
{
    std::string log;
    CStorage storage(log);
    CStyleSink first(log, "1 "), second(log, "2 ");
    // Attached first but with the lower priority, so it must be heard second: priority decides,
    // not the order of attaching.
    storage.Advise(&second, 1);
    storage.Advise(&first, 5);

    storage.SendNotifyAfterFontStyleChange(nullptr, 1, 2);
    EXPECT_EQ(log, "1 font change 1 2; 2 font change 1 2; ");
    EXPECT_EQ(first.Sender, &storage);

    storage.Unadvise(&second);
    log.clear();
    storage.SendNotifyAfterFontStyleAdd(nullptr);
    storage.SendNotifyAfterParagraphStyleChange(nullptr, 3);
    storage.SendNotifyAfterParagraphStyleAdd(nullptr);
    storage.SendNotifyAfterNameChange(nullptr);
    // The role is unregistered after sinks hear "before" and registered before they hear "after".
    storage.SendNotifyBeforeParagraphRoleChange(nullptr);
    storage.SendNotifyAfterParagraphRoleChange(nullptr);
    EXPECT_EQ(log, "1 font add; 1 change 3; 1 add; 1 name; 1 before role; unregister; register; 1 after role; ");
}

TEST(StyleStorageNotifySource, RegistersRolesWhileItIsSilent)
{
    std::string log;
    CStorage storage(log);
    CStyleSink sink(log, "");
    storage.Advise(&sink, 0);
    storage.StopSendNotify();
    // Silence does not nest; a second stop is refused, as is a resume without a stop.
    EXPECT_INTERNAL_ERROR_IN(storage.StopSendNotify(), L"Text/StyleStorageNotifySource");
    storage.SendNotifyBeforeParagraphRoleChange(nullptr);
    storage.SendNotifyAfterParagraphRoleChange(nullptr);
    storage.SendNotifyAfterNameChange(nullptr);
    storage.ResumeSendNotify();
    EXPECT_INTERNAL_ERROR_IN(storage.ResumeSendNotify(), L"Text/StyleStorageNotifySource");
    // Role registration continues during silence, while the name event is dropped, not kept for
    // later.
    EXPECT_EQ(log, "unregister; register; ");
    storage.SendNotifyAfterNameChange(nullptr);
    EXPECT_EQ(log, "unregister; register; name; ");
}
