// Damaged input: stored bytes, cut short, with flipped bits and with forged counts, must
// load or raise an exception of the object library; never crash, hang or take memory out of
// proportion to the input.
//
//   Testing::ExpectSurvivesDamage(Testing::StoredBytes(value), [](Brv::CArchive& archive) {
//       CValue value;
//       archive >> value;
//   });
#pragma once

#include "Support/Bytes.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <random>

namespace Testing {

// Refuses any single block that a damaged input of this size has no right to.
class CProportionateMemory : public Brv::IMemoryManager {
public:
    explicit CProportionateMemory(std::size_t inputSize) : limit((1 << 20) + inputSize * 256) {}

    void* Alloc(int size) override
    {
        if (static_cast<std::size_t>(size) > limit) {
            largestRefused = std::max(largestRefused, size);
            return nullptr;
        }
        return std::malloc(size);
    }
    void Free(void* block) override { std::free(block); }
    int LargestRefused() const { return largestRefused; }

private:
    std::size_t limit;
    int largestRefused = 0;
};

inline void LoadDamaged(const CBytes& bytes, const std::function<void(Brv::CArchive&)>& load)
{
    CProportionateMemory memory(bytes.size());
    try {
        const Brv::CMemoryManagerSwitcher switcher(&memory);
        LoadWith(bytes, load);
    } catch (Brv::CException* exception) {
        exception->Delete();
    }
    EXPECT_EQ(memory.LargestRefused(), 0) << "a damaged input of " << bytes.size() << " bytes asked for this block";
}

inline void ExpectSurvivesDamage(const CBytes& bytes, const std::function<void(Brv::CArchive&)>& load)
{
    constexpr std::size_t fullyTested = 600;
    constexpr int randomDamages = 2000;
    std::mt19937 random(20261225);
    const std::size_t size = bytes.size();
    // Every place of a short input, chance places of a long one.
    const std::size_t places = std::min(size, fullyTested);
    const auto place = [&](std::size_t i) { return size <= fullyTested ? i : random() % size; };

    for (std::size_t i = 0; i < places; i++) {
        LoadDamaged(CBytes(bytes.begin(), bytes.begin() + place(i)), load);
    }
    for (std::size_t i = 0; i < places; i++) {
        for (const unsigned char mask : { 0x01, 0x80, 0xFF }) {
            CBytes damaged = bytes;
            damaged[place(i)] ^= mask;
            LoadDamaged(damaged, load);
        }
    }
    for (std::size_t i = 0; i + sizeof(int) <= places; i++) {
        for (const int forged : { -1, 0x7FFFFFFF, 0x20000001, static_cast<int>(0x80000000), 0 }) {
            CBytes damaged = bytes;
            std::memcpy(&damaged[std::min(place(i), size - sizeof(int))], &forged, sizeof(forged));
            LoadDamaged(damaged, load);
        }
    }
    for (int i = 0; i < randomDamages && size > 0; i++) {
        CBytes damaged = bytes;
        for (int k = 0; k < 3; k++) {
            damaged[random() % size] = static_cast<unsigned char>(random());
        }
        LoadDamaged(damaged, load);
    }
}

template<class T>
void CheckIfPossible(const T& value)
{
    if constexpr (requires { value.Check(); }) {
        try {
            value.Check();
        } catch (Brv::CInternalException* error) {
            // Not to be taken for a refusal of the input.
            ADD_FAILURE() << "unsound after loading: " << testing::PrintToString(error->MessageText());
            error->Delete();
        }
    }
}

// Loads a value that must be sound afterwards, whether that fails or not.
template<class T>
void LoadChecked(Brv::CArchive& archive, T& value)
{
    try {
        archive >> value;
    } catch (Brv::CException*) {
        CheckIfPossible(value);
        throw;
    }
    CheckIfPossible(value);
}

} // namespace Testing
