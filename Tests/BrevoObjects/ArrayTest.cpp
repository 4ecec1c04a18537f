/*
 * Pins down how CArray grows, shifts, copies, moves and archives its elements. The tests build
 * arrays with makeArray and compare them through contents, while CTracked and CCounted make the
 * lifetime of single elements visible. Capacities are compared as exact numbers, so a change in
 * the growth rule shows up here even when the elements stay right.
 */
#include "BrevoObjects/Array.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"

#include <gtest/gtest.h>

using Brv::CArray;
using Brv::CPtr;

namespace {

template<class T>
CArray<T> makeArray(std::initializer_list<T> elements)
{
    CArray<T> array;
    for (const T& element : elements) {
        array.Add(element);
    }
    return array;
}

template<class T>
std::vector<T> contents(const CArray<T>& array)
{
    return std::vector<T>(array.begin(), array.end());
}

// Tells the order in which elements go.
struct CTracked {
    int Number = 0;
    std::vector<int>* Destroyed = nullptr;

    CTracked() = default;
    CTracked(int number, std::vector<int>* destroyed) : Number(number), Destroyed(destroyed) {}
    CTracked(const CTracked&) = default;
    // The source gives up its pointer, so a moved-from element records nothing when it goes.
    CTracked(CTracked&& other) noexcept : Number(other.Number), Destroyed(std::exchange(other.Destroyed, nullptr)) {}
    ~CTracked()
    {
        if (Destroyed != nullptr) {
            Destroyed->push_back(Number);
        }
    }
};

class CCounted : public Brv::IObject {};

} // namespace

TEST(Array, GrowsByHalfWithAFloorOfEight)
{
    CArray<int> array;
    EXPECT_EQ(array.Capacity(), 0);
    std::vector<int> capacities;
    for (int i = 0; i < 300; i++) {
        array.Add(i);
        if (capacities.empty() || capacities.back() != array.Capacity()) {
            capacities.push_back(array.Capacity());
        }
    }
    // Each step adds half the capacity, rounded down, but at least 8: 8 + 8 = 16, 24 + 12 = 36, 81
    // + 40 = 121.
    EXPECT_EQ(capacities, (std::vector<int>{ 8, 16, 24, 36, 54, 81, 121, 181, 271, 406 }));

    CArray<int> sized;
    sized.SetSize(100);
    // A growth step from 0 would give only 8, so the size asked for is taken exactly.
    EXPECT_EQ(sized.Capacity(), 100);
    CArray<int> exact;
    exact.SetBufferSize(10);
    exact.SetSize(11);
    // The step from 10 is max(5, 8), which gives 18 and covers the 11 elements.
    EXPECT_EQ(exact.Capacity(), 18);
}

TEST(Array, InsertsAndDeletesInPlace)
{
    CArray<char> array = makeArray({ 'a', 'b' });
    array.InsertAt('x', 1, 3);
    EXPECT_EQ(contents(array), (std::vector<char>{ 'a', 'x', 'x', 'x', 'b' }));
    // Counts of zero and below are accepted and change nothing.
    array.InsertAt('y', 1, 0);
    array.Add('y', -2);
    array.DeleteAt(1, 3);
    array.InsertAt(makeArray({ 'p', 'q' }), 1);
    // The value is the array's own 'b' in slot 3, which the insertion itself shifts.
    array.InsertAt(array[3], 0);
    EXPECT_EQ(contents(array), (std::vector<char>{ 'b', 'a', 'p', 'q', 'b' }));
    const int capacity = array.Capacity();
    array.DeleteAll();
    EXPECT_EQ(array.Size(), 0);
    EXPECT_EQ(array.Capacity(), capacity);
}

TEST(Array, AcceptsItsOwnElementsWhileItGrows)
{
    CArray<Brv::CUnicodeString> array;
    array.Add(L"first");
    for (int i = 0; i < 100; i++) {
        // The argument refers into the buffer that a growing Add replaces, so its value must be
        // secured before the old buffer goes.
        array.Add(array[0]);
        array.InsertAt(array[i], 0);
    }
    EXPECT_EQ(array.Size(), 201);
    for (const Brv::CUnicodeString& text : array) {
        EXPECT_EQ(text, L"first");
    }
}

TEST(Array, DestroysFromTheHighestSlotDown)
{
    std::vector<int> destroyed;
    CArray<CTracked> array;
    for (int i = 0; i < 4; i++) {
        array.Add(CTracked(i, &destroyed));
    }
    array.DeleteAt(1, 2);
    EXPECT_EQ(destroyed, (std::vector<int>{ 2, 1 }));
    EXPECT_EQ(array[1].Number, 3);
}

TEST(Array, MovesCountedReferencesWithoutCounting)
{
    const CPtr<CCounted> object(new CCounted);
    CArray<CPtr<CCounted>> array;
    array.Add(object, 9);
    EXPECT_EQ(object->ReferenceCount(), 10);
    array.DeleteAt(0, 1);
    // Eight references shift down by one slot, and only the deleted one leaves the count.
    EXPECT_EQ(object->ReferenceCount(), 9);
    array.FreeBuffer();
    EXPECT_EQ(object->ReferenceCount(), 1);
}

TEST(Array, CopiesExactlyAndMovesWhole)
{
    CArray<int> source;
    source.SetSize(40);
    CArray<int> copy = makeArray({ 1, 2 });
    source.CopyTo(copy);
    EXPECT_EQ(copy.Capacity(), 40);
    source.CopyTo(source);
    EXPECT_EQ(source.Size(), 40);

    const int* const buffer = source.Ptr();
    source.MoveTo(copy);
    EXPECT_EQ(copy.Ptr(), buffer);
    EXPECT_EQ(source.Ptr(), nullptr);
    EXPECT_EQ(source.Capacity(), 0);
}

TEST(Array, LeaksNothingWhenItsCopyFails)
{
    CArray<CArray<int>> source;
    source.Add(makeArray({ 1 }), 3);
    // The outer buffer and the three inner arrays each need memory, so the copy can fail with some
    // elements already built, and those have to be released.
    Testing::ExpectSurvivesFailingMemory([&](const auto& attempt) { attempt([&] { const CArray<CArray<int>> copy(source); }); });
}

TEST(Array, HasOneArchiveForm)
{
    const CArray<int> array = makeArray({ 1, -2 });
    // The count 2 in four bytes, low byte first, then the elements; FE FF FF FF is -2.
    const Testing::CBytes bytes = Testing::Hex("02 00 00 00 01 00 00 00 FE FF FF FF");
    EXPECT_EQ(Testing::StoredBytes(array), bytes);

    CArray<int> loaded;
    loaded.SetBufferSize(100);
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(contents(loaded), contents(array));
    EXPECT_EQ(loaded.Capacity(), 100);

    // The count reads as -1.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("FF FF FF FF"), loaded), Brv::ERR_BAD_ARCHIVE);
    EXPECT_EQ(loaded.Size(), 0);
    // The count is 0x7FFFFFFF with one byte behind it: the missing data must be reported as the
    // end of the file, not as a failed allocation.
    EXPECT_FILE_ERROR(Testing::LoadBytes(Testing::Hex("FF FF FF 7F 00"), loaded), Brv::CFileException::EndOfFile);
}
