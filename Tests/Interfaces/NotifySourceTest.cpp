/*
 * Checks a typed notification source, the list of sinks behind it and a small set of attribute
 * bits. Sinks are ordered by descending priority, and those of equal priority by age. They record
 * the numbers they receive and can act once from inside a call, which lets a test change or
 * destroy the source while it is sending.
 */
#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/NotifySource.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <vector>

namespace {

class INumberNotification {
public:
    virtual void NotifyNumber(int number) = 0;
};

class CNumberSource : public CNotifySourceImpl<INotifySource<INumberNotification>> {
public:
    void Send(int number) const { notifySinks(&INumberNotification::NotifyNumber, number); }
};

struct CNumberSink : INumberNotification {
    std::vector<int> Numbers;
    // Runs once, after the number is recorded, and is cleared first so that a nested event doesn't
    // repeat it.
    std::function<void()> OnCall;

    void NotifyNumber(int number) override
    {
        Numbers.push_back(number);
        if (OnCall) {
            std::exchange(OnCall, nullptr)();
        }
    }
};

} // namespace

TEST(NotifyList, OrdersByPriorityThenAge)
{
    CNotifyList<int> list;
    int sinks[5] = {};
    EXPECT_EQ(list.Add(&sinks[0], 0), 0);
    EXPECT_EQ(list.Add(&sinks[1], 5), 0);
    // Add returns the place taken: behind the equal priority 0 at place 1, so 2.
    EXPECT_EQ(list.Add(&sinks[2], 0), 2);
    EXPECT_EQ(list.Add(&sinks[3], 5), 1);
    EXPECT_EQ(list.Add(&sinks[4], -1), 4);
    // A sink can't be added twice, not even with another priority.
    EXPECT_INTERNAL_ERROR(list.Add(&sinks[2], 9), L"Interfaces/Implementations/inc/NotifyImpl", 62);

    EXPECT_EQ(list.Delete(&sinks[3]), 1);
    EXPECT_EQ(list.Delete(&sinks[3]), -1);
    EXPECT_EQ(list.Count(), 4);
    EXPECT_EQ(list.Sink(1), &sinks[0]);
}

TEST(NotifySource, CallsEachSinkOnceWhileSinksComeAndGo)
{
    // Held in an optional so that a sink can destroy the source during an event.
    std::optional<CNumberSource> source(std::in_place);
    CNumberSink first, second, third, late;
    source->Advise(&first, 2);
    source->Advise(&second, 1);
    source->Advise(&third, 0);

    // A sink can leave an event that was sent from inside another one.
    first.OnCall = [&] {
        second.OnCall = [&] {
            source->Unadvise(&first);
            source->Unadvise(&second);
        };
        // The nested event is delivered in full before the outer one goes on. The second sink gets
        // 2 and leaves, so it never sees 1, while the third gets 2 and then 1.
        source->Send(2);
    };
    source->Send(1);
    third.OnCall = [&] { source->Advise(&late, 3); };
    source->Send(3);
    source->Send(4);
    EXPECT_EQ(first.Numbers, (std::vector{ 1, 2 }));
    EXPECT_EQ(second.Numbers, (std::vector{ 2 }));
    EXPECT_EQ(third.Numbers, (std::vector{ 2, 1, 3, 4 }));
    EXPECT_EQ(late.Numbers, (std::vector{ 4 }));

    // The source is gone after the first sink's call, so the third sink must not receive 5.
    late.OnCall = [&] { source.reset(); };
    source->Send(5);
    EXPECT_EQ(third.Numbers.back(), 4);
}

TEST(BinaryAttributes, ChangeSetsBitsOutsideTheMaskToo)
{
    IBinaryAttributes attributes;
    EXPECT_EQ(attributes.GetAllAttributes(), 0u);
    attributes.ChangeAttributes(0, 0x0F);
    // Clears the mask bits, 0x0F to 0x0C, then sets all of 0x30, giving 0x3C.
    attributes.ChangeAttributes(0x03, 0x30);
    EXPECT_EQ(attributes.GetAllAttributes(), 0x3Cu);
}
