/*
 * Checks the order and the life cycle of notifications from a source to its sinks. Each sink
 * appends its name and an event letter to one shared string, so a test compares a whole sequence
 * at once. A sink can also run an action in the middle of an event, which is how the tests add or
 * remove sinks, send nested events or drop the source while it is notifying. The fixture clears
 * the shared string and the traces before each test.
 */
#include "Interfaces/GenericNotifySource.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using Brv::CPtr;

namespace {

std::string calls;
std::vector<Brv::CUnicodeString> traces;

class CSource : public CGenericNotifySourceImpl {};

// Writes its name and the event: 1b, 1a, 1d. Acts once, at its next before-change event.
struct CSink : IGenericNotifySink {
    char Name;
    std::function<void(Brv::IObject*)> Action;

    explicit CSink(char name) : Name(name) {}
    void NotifyBeforeChange(Brv::IObject* object) override
    {
        note('b');
        if (Action) {
            // The action is cleared before it runs, so an event sent from inside it can't start it
            // again.
            std::exchange(Action, nullptr)(object);
        }
    }
    void NotifyAfterChange(Brv::IObject*) override { note('a'); }
    void NotifyDelete(Brv::IObject* object) override
    {
        note('d');
        // Taking and dropping a reference must not destroy the object again.
        const CPtr<Brv::IObject> reference(object);
    }
    void note(char event) { calls = calls + Name + event + ' '; }
};

class GenericNotifySource : public testing::Test {
protected:
    CPtr<CSource> source{ new CSource };
    CSink s1{ '1' }, s2{ '2' }, s3{ '3' }, s4{ '4' };

    GenericNotifySource()
    {
        calls.clear();
        traces.clear();
        Brv::SetTraceListener([](const Brv::CUnicodeString& text) { traces.push_back(text); });
        source->GenericAdvise(&s1, 10);
        source->GenericAdvise(&s2, 0);
        source->GenericAdvise(&s3, 0);
    }
    ~GenericNotifySource() override
    {
        // The sinks are declared after the source and would be destroyed before it. Releasing the
        // source here lets its delete event reach sinks that still exist, and the trace listener
        // is still set.
        source = nullptr;
        Brv::SetTraceListener(nullptr);
    }

    std::string callsOfBeforeChange()
    {
        calls.clear();
        source->SendGenericBeforeChangeNotify();
        return calls;
    }
};

} // namespace

TEST_F(GenericNotifySource, KeepsItsPlaceWhenSinksComeAndGo)
{
    // Priority 20 puts the new sink ahead of the one being called, so it misses this event and
    // comes first in the next. With -5, further down, it lands behind and is still called in the
    // running event.
    s1.Action = [&](auto) { source->GenericAdvise(&s4, 20); };
    EXPECT_EQ(callsOfBeforeChange(), "1b 2b 3b ");
    EXPECT_EQ(callsOfBeforeChange(), "4b 1b 2b 3b ");

    source->GenericUnadvise(&s4);
    s1.Action = [&](auto) { source->GenericAdvise(&s4, -5); };
    EXPECT_EQ(callsOfBeforeChange(), "1b 2b 3b 4b ");

    // Removing the current sink shifts the later ones forward; sink 3 must not be skipped.
    s2.Action = [&](auto) { source->GenericUnadvise(&s2); };
    EXPECT_EQ(callsOfBeforeChange(), "1b 2b 3b 4b ");
    s1.Action = [&](auto) { source->GenericUnadvise(&s3); };
    EXPECT_EQ(callsOfBeforeChange(), "1b 4b ");
}

TEST_F(GenericNotifySource, DropsEventsInsideAnEvent)
{
    s1.Action = [&](auto) {
        source->SendGenericAfterChangeNotify();
        source->SendGenericBeforeChangeNotify();
    };
    EXPECT_EQ(callsOfBeforeChange(), "1b 2b 3b ");
    EXPECT_EQ(traces, (std::vector<Brv::CUnicodeString>{
        L"CGenericNotifySourceImpl: Ingoring nested SendGenericAfterChangeNotify()",
        L"CGenericNotifySourceImpl: Ingoring nested SendGenericBeforeChangeNotify()" }));

    // The error reaches the sender and must also end the notifying state, or the after-change
    // event below would be dropped as nested.
    s1.Action = [](auto) { Brv::InternalError(L"sink", 1); };
    EXPECT_INTERNAL_ERROR(source->SendGenericBeforeChangeNotify(), L"sink", 1);
    calls.clear();
    source->SendGenericAfterChangeNotify();
    EXPECT_EQ(calls, "1a 2a 3a ");
}

TEST_F(GenericNotifySource, TellsItsEndOnce)
{
    // Once the end is announced, the interrupted event stops: sinks 2 and 3 get 1d's counterpart
    // but no before-change call.
    s1.Action = [&](auto) { source->SendGenericDeleteNotify(); };
    EXPECT_EQ(callsOfBeforeChange(), "1b 1d 2d 3d ");
    EXPECT_EQ(traces, (std::vector<Brv::CUnicodeString>{
        L"CGenericNotifySourceImpl: Object is destroyed inside notification loop" }));

    EXPECT_INTERNAL_ERROR(source->GenericAdvise(&s4, 0), L"src/NotifyImpl", 52);
    EXPECT_INTERNAL_ERROR(source->SendGenericAfterChangeNotify(), L"src/NotifyImpl", 21);
    EXPECT_INTERNAL_ERROR(source->SendGenericDeleteNotify(), L"src/NotifyImpl", 101);
    // Unlike the three calls above, removing a sink is still allowed after the end.
    source->GenericUnadvise(&s1);
    calls.clear();
    source = nullptr;
    EXPECT_EQ(calls, "");
}

TEST_F(GenericNotifySource, OutlivesTheEventInWhichItsLastReferenceGoes)
{
    // A plain pointer, because the action clears the only counted reference. The running event
    // still reaches every sink before the delete event is sent.
    CSource* const object = source;
    s1.Action = [&](auto) { source = nullptr; };
    object->SendGenericBeforeChangeNotify();
    EXPECT_EQ(calls, "1b 2b 3b 1d 2d 3d ");
}

TEST_F(GenericNotifySource, SurvivesReferencesToAnObjectNobodyCounts)
{
    // Lives on the stack with no counted reference, so taking and dropping one returns the count
    // to zero, which must not delete it.
    CSource local;
    local.GenericAdvise(&s1, 0);
    s1.Action = [](Brv::IObject* object) { const CPtr<Brv::IObject> reference(object); };
    local.SendGenericBeforeChangeNotify();
    EXPECT_EQ(calls, "1b ");
}

TEST_F(GenericNotifySource, ReportsTheErrorOfASinkAtItsEnd)
{
    struct CThrowing : IGenericNotifySink {
        void NotifyDelete(Brv::IObject*) override { Brv::InternalError(L"sink", 1); }
    } throwing;
    // Priority 20 makes the failing sink the first one called; the others must still hear of the
    // end, and the release itself must not throw.
    source->GenericAdvise(&throwing, 20);
    source = nullptr;
    EXPECT_EQ(calls, "1d 2d 3d ");
}
