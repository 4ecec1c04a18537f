#include "BrevoObjects/Array.h"
#include "BrevoObjects/Sorting.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string>
#include <vector>

namespace {

// Orders letters without regard to case, so that equal elements can be told apart.
int compareLetters(const char* a, const char* b)
{
    return (*a | 0x20) - (*b | 0x20);
}

class CNamed {
public:
    CNamed(const wchar_t* name) : name(name) {}
    const Brv::CUnicodeString& Name() const { return name; }

private:
    Brv::CUnicodeString name;
};

} // namespace

TEST(Sorting, MovesEqualElementsAlwaysTheSameWay)
{
    const Brv::CCompareByFunction<char> byLetter(compareLetters);
    const auto sorted = [&](std::string text) {
        Brv::doQuickSort(text.data(), static_cast<int>(text.size()), &byLetter);
        return text;
    };
    EXPECT_EQ(sorted(""), "");
    EXPECT_EQ(sorted("baA"), "Aab");

    const Brv::CCompareByFunction<char> allEqual([](const char*, const char*) { return 0; });
    std::string text = "abcdefghi";
    Brv::doQuickSort(text.data(), static_cast<int>(text.size()), &allEqual);
    EXPECT_EQ(text, "fihgeadcb");
}

TEST(Sorting, OrdersArraysOfAnySize)
{
    std::mt19937 random(1);
    const Brv::Ascending<unsigned> ascending;
    for (const int size : { 1, 2, 8, 9, 10, 100, 1000, 20000 }) {
        for (const unsigned kinds : { 2u, 50u, 0xFFFFFFFFu }) {
            std::vector<unsigned> numbers(size);
            std::generate(numbers.begin(), numbers.end(), [&] { return static_cast<unsigned>(random()) % kinds; });
            std::vector<unsigned> expected = numbers;
            std::sort(expected.begin(), expected.end());
            Brv::doQuickSort(numbers.data(), size, &ascending);
            ASSERT_EQ(numbers, expected);
            Brv::doQuickSort(numbers.data(), size, &ascending);
            ASSERT_EQ(numbers, expected);
            std::reverse(numbers.begin(), numbers.end());
            Brv::doQuickSort(numbers.data(), size, &ascending);
            ASSERT_EQ(numbers, expected);
        }
    }
}

// A file can hold such keys: their middle is always the greatest of a range.
TEST(Sorting, TakesNoQuadraticTimeForKeysThatRiseAndFall)
{
    static long long comparisons;
    comparisons = 0;
    const Brv::CCompareByFunction<int> counting([](const int* a, const int* b) {
        comparisons++;
        return *a - *b;
    });
    constexpr int size = 80000;
    std::vector<int> numbers(size);
    for (int i = 0; i < size; i++) {
        numbers[i] = std::min(i, size - i);
    }
    Brv::doQuickSort(numbers.data(), size, &counting);
    EXPECT_TRUE(std::is_sorted(numbers.begin(), numbers.end()));
    EXPECT_LT(comparisons, 30'000'000);
}

TEST(Sorting, OrdersByMethod)
{
    Brv::CArray<CNamed> array;
    for (const wchar_t* const name : { L"b", L"", L"a", L"B" }) {
        array.Add(CNamed(name));
    }
    const Brv::AscendingByMethod<CNamed, const Brv::CUnicodeString&, &CNamed::Name> byName;
    Brv::doQuickSort(array.Ptr(), array.Size(), &byName);
    std::wstring names;
    for (const CNamed& named : array) {
        names += named.Name().Ptr();
        names += L'/';
    }
    EXPECT_EQ(names, L"/B/a/b/");
}
