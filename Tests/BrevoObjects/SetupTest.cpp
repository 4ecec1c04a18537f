#include "BrevoObjects/Setup.h"
#include "ObjectLibrary/LastError.h"
#include "Support/Expect.h"
#include "Support/TemporarySettings.h"

#include <gtest/gtest.h>

using Brv::CUnicodeString;

namespace {

template<class TSetup>
TSetup makeSetup()
{
    return TSetup(L"Engine\\DebugOptions", L"DefaultFontName", L"Times New Roman", Brv::UserSetup, Brv::DefaultRegistryView);
}

using CPlainSetup = Brv::CSetup<CUnicodeString>;
using CCachedSetup = Brv::CCacheSetup<CUnicodeString>;

// Serves blocks from one place, which can be wiped as if the manager had gone.
class CScratchManager : public Brv::IMemoryManager {
public:
    CScratchManager() { Brv::RegisterMemoryRange(place, sizeof(place), this); }
    ~CScratchManager() override { Brv::UnregisterMemoryRange(place); }

    void* Alloc(int size) override
    {
        const int start = used;
        used += (size + 15) / 16 * 16;
        return used <= static_cast<int>(sizeof(place)) ? place + start : nullptr;
    }
    void Free(void*) override {}
    void Wipe() { std::fill(std::begin(place), std::end(place), 'x'); }

private:
    alignas(16) char place[4096];
    int used = 0;
};

} // namespace

TEST(Setup, ServesTheStoreAndItsDefault)
{
    const Testing::CTemporarySettings settings;
    auto setup = makeSetup<CPlainSetup>();
    EXPECT_EQ(setup.Get(), CUnicodeString(L"Times New Roman"));
    setup.Set(L"Arial");
    EXPECT_EQ(makeSetup<CPlainSetup>().Get(), CUnicodeString(L"Arial"));
    setup.Set(CUnicodeString());
    EXPECT_EQ(setup.Get(), CUnicodeString());
}

TEST(Setup, CachesTheFirstAnswer)
{
    const Testing::CTemporarySettings settings;
    auto plain = makeSetup<CPlainSetup>();
    auto cached = makeSetup<CCachedSetup>();
    plain.Set(L"First");
    EXPECT_EQ(cached.Get(), CUnicodeString(L"First"));
    plain.Set(L"Second");
    EXPECT_EQ(cached.Get(), CUnicodeString(L"First"));
    cached.Set(L"Third");
    EXPECT_EQ(plain.Get(), CUnicodeString(L"Third"));

    auto unread = makeSetup<CCachedSetup>();
    unread.Set(L"Set");
    plain.Set(L"Other");
    EXPECT_EQ(unread.Get(), CUnicodeString(L"Set"));
}

TEST(Setup, ReadsAgainAfterAFailure)
{
    const Testing::CTemporarySettings settings;
    auto cached = makeSetup<CCachedSetup>();
    const auto expectBadStore = [](auto action) {
        Testing::ExpectException<Brv::CLastErrorException>("the store", action,
            [](const Brv::CLastErrorException& error) { EXPECT_EQ(error.Code(), ERROR_BADDB); });
    };
    Testing::WriteBytes(settings.File(), "damaged");
    expectBadStore([&] { cached.Get(); });
    Testing::WriteBytes(settings.File(), "");
    EXPECT_EQ(cached.Get(), CUnicodeString(L"Times New Roman"));

    // The cache is changed before the store.
    Testing::WriteBytes(settings.File(), "damaged");
    expectBadStore([&] { cached.Set(L"Arial"); });
    EXPECT_EQ(cached.Get(), CUnicodeString(L"Arial"));
}

TEST(Setup, OutlivesTheMemoryOfItsCallers)
{
    const Testing::CTemporarySettings settings;
    CScratchManager scratch;
    auto cached = makeSetup<CCachedSetup>();
    {
        const Brv::CMemoryManagerSwitcher switcher(&scratch);
        cached.Set(L"Arial");
    }
    scratch.Wipe();
    EXPECT_EQ(cached.Get(), CUnicodeString(L"Arial"));
}
