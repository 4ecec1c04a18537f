/*
 * Checks a set of non-negative integers kept as sorted, separate intervals that include their
 * begin and exclude their end. Small cases pin down how intervals join and which arguments are
 * refused. A long random run then applies the same changes to the array and to a plain std::set
 * and compares the two after each step. The last test lets memory run out during a change and
 * expects either the complete change or none.
 */
#include "Interfaces/IntervalArray.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <random>
#include <set>
#include <vector>

namespace {

using CIntervals = std::vector<CInterval>;

// Runs the array's own consistency check first, so each comparison of contents also tests its
// inner state.
CIntervals contents(const CIntervalArray& array)
{
    array.Check();
    return CIntervals(array.Intervals().begin(), array.Intervals().end());
}

CIntervalArray makeArray(const CIntervals& intervals)
{
    CIntervalArray array;
    for (const CInterval& interval : intervals) {
        array.Add(interval);
    }
    return array;
}

} // namespace

// Stands outside the unnamed namespace, beside CInterval, because the test library finds PrintTo
// by the namespace of its argument.
void PrintTo(const CInterval& interval, std::ostream* out)
{
    *out << '[' << interval.Begin << ", " << interval.End << ')';
}

TEST(IntervalArray, JoinsWhatTouches)
{
    CIntervalArray array;
    for (const int value : { 5, 6, 4, 8 }) {
        array.Add(value);
    }
    EXPECT_EQ(contents(array), (CIntervals{ { 4, 7 }, { 8, 9 } }));
    // 7 closes the gap between [4, 7) and [8, 9), leaving one interval. Adding it a second time
    // must not raise the count, which is 5 for the values 4 to 8.
    array.Add(7);
    array.Add(7);
    EXPECT_EQ(contents(array), (CIntervals{ { 4, 9 } }));
    EXPECT_EQ(array.Count(), 5);
    // The end 4 is excluded, yet it touches the begin of [4, 9), which is enough to join them.
    array.Add({ 2, 4 });
    EXPECT_EQ(contents(array), (CIntervals{ { 2, 9 } }));
    EXPECT_FALSE(array.Has(9));
}

TEST(IntervalArray, RefusesIntegersOutsideItsRange)
{
    constexpr const wchar_t* unitName = L"src/IntervalArray";
    CIntervalArray array = makeArray({ { 2, 4 } });
    EXPECT_INTERNAL_ERROR(array.Add(-1), unitName, 18);
    // INT_MAX can't be an element, since the excluded end after it wouldn't fit an int.
    EXPECT_INTERNAL_ERROR(array.Add(INT_MAX), unitName, 18);
    EXPECT_INTERNAL_ERROR(array.Add({ -1, 2 }), unitName, 54);
    EXPECT_INTERNAL_ERROR(array.Add({ 5, 3 }), unitName, 54);
    EXPECT_INTERNAL_ERROR(array.Has(-1), unitName, 102);
    EXPECT_INTERNAL_ERROR(array.Invert(4, 3), unitName, 171);
    // The range has to cover what the array holds: 3 starts after the element 2, and in the next
    // call 2 ends before the element 3.
    EXPECT_INTERNAL_ERROR(array.Invert(3, 10), unitName, 172);
    EXPECT_INTERNAL_ERROR(array.Invert(0, 2), unitName, 172);
    // An empty interval changes nothing and is accepted even with negative bounds.
    array.Add({ -2, -2 });
    EXPECT_EQ(contents(array), (CIntervals{ { 2, 4 } }));
}

TEST(IntervalArray, InvertAcceptsItsLimitAsTheLastElement)
{
    CIntervalArray array = makeArray({ { 2, 4 }, { 6, 8 } });
    // The last element is 7, equal to the limit, and that is accepted. The limit itself is
    // excluded from the result, which is just the gap [4, 6).
    array.Invert(2, 7);
    EXPECT_EQ(contents(array), (CIntervals{ { 4, 6 } }));
}

TEST(IntervalArray, AgreesWithAPlainSet)
{
    constexpr int limit = 60;
    // A fixed seed makes a failing step repeatable.
    std::mt19937 random(20260115);
    const auto below = [&](int end) { return static_cast<int>(random() % end); };
    const auto randomInterval = [&] {
        const int begin = below(limit);
        // The length is 0 to 5 and is cut at the limit, so empty intervals occur too.
        return CInterval{ begin, std::min(limit, begin + below(6)) };
    };
    CIntervalArray array;
    std::set<int> expected;
    const auto expectInterval = [&](const CInterval& interval) {
        for (int value = interval.Begin; value < interval.End; value++) {
            expected.insert(value);
        }
    };

    for (int step = 0; step < 20000; step++) {
        switch (below(12)) {
        case 0: {
            const CIntervals others = { randomInterval(), randomInterval(), randomInterval() };
            array.Merge(makeArray(others));
            std::for_each(others.begin(), others.end(), expectInterval);
            break;
        }
        case 1: {
            array.Invert(0, limit);
            std::set<int> inverse;
            for (int value = 0; value < limit; value++) {
                if (!expected.contains(value)) {
                    inverse.insert(value);
                }
            }
            expected.swap(inverse);
            break;
        }
        case 2:
            // Merging an array into itself must change nothing, so the set is left as it is.
            array.Merge(array);
            break;
        case 3:
            // Clears in about one step of 48, so that the array has time to fill between
            // clearings.
            if (below(4) == 0) {
                array.DeleteAll();
                expected.clear();
            }
            break;
        case 4:
        case 5: {
            const CInterval interval = randomInterval();
            array.Add(interval);
            expectInterval(interval);
            break;
        }
        default: {
            const int value = below(limit);
            array.Add(value);
            expected.insert(value);
        }
        }
        array.Check();
        ASSERT_EQ(array.Count(), static_cast<int>(expected.size()));
        // Includes the limit, which is never added and so must never be found.
        for (int value = 0; value <= limit; value++) {
            ASSERT_EQ(array.Has(value), expected.contains(value)) << "value " << value << ", step " << step;
        }
    }
}

TEST(IntervalArray, StaysWholeWhenMemoryRunsOut)
{
    Testing::ExpectSurvivesFailingMemory([](const auto& attempt) {
        CIntervalArray array;
        attempt([&] { array.Add(3); });
        for (const auto& change : std::initializer_list<std::function<void()>>{
                 [&] { array.Add({ 10, 20 }); }, [&] { array.Invert(0, 30); } }) {
            const CIntervals before = contents(array);
            const int count = array.Count();
            bool isDone = false;
            attempt([&] {
                change();
                // Reached only if the change didn't fail; otherwise contents and count must equal
                // those taken before it.
                isDone = true;
            });
            EXPECT_TRUE(isDone || (contents(array) == before && array.Count() == count));
        }
    });
}
