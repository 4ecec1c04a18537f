/*
 * Holds the little state that belongs to the whole process: a flag that the library is started and
 * the caption of messages, the latter guarded by its own lock. Clean resets both, after which
 * Initialize succeeds again.
 */
#include "ObjectLibrary/Application.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <atomic>
#include <mutex>

namespace Brv {

namespace {

constexpr int englishCode = 1033;

constinit std::atomic<bool> isInitialized = false;

struct CAppTitle {
    std::mutex Lock;
    CUnicodeString Text;
};

CAppTitle& appTitle()
{
    return ProcessWide<CAppTitle>();
}

} // namespace

bool Initialize(const CUnicodeString&, const CUnicodeString&)
{
    // The exchange is atomic, so of several simultaneous callers exactly one gets true.
    return !isInitialized.exchange(true);
}

void Clean()
{
    SetAppTitle(CUnicodeString());
    isInitialized = false;
}

void SetAppTitle(const CUnicodeString& title)
{
    // The text outlives this call, so its copy is made under the default manager.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const std::lock_guard lock(appTitle().Lock);
    appTitle().Text = title.OwnCopy();
}

CUnicodeString GetAppTitle()
{
    const std::lock_guard lock(appTitle().Lock);
    return appTitle().Text;
}

int FindLanguageIndex(int code)
{
    return code == englishCode ? 0 : -1;
}

void SetCurrentLanguageCode(int code)
{
    Require(FindLanguageIndex(code) >= 0, L"Application");
}

} // namespace Brv
