/*
 * Destroys a heap and reports it if blocks are left in it. The first, gentle attempt doubles as
 * the test: a handle that is still there afterwards means a leak.
 */
#include "Mosswick/HeapDiagnostics.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/MessageBox.h"

#include <cstdint>

namespace {

constexpr Brv::CMessage MSG_MW_DIAGNOSTIC_TOOLS_MEMORY_LEAK(L"MSG_MW_DIAGNOSTIC_TOOLS_MEMORY_LEAK");

// Whether the user cancelled.
bool reportLeak(const Brv::CHeapManager& heap)
{
    constexpr unsigned okOrCancelWithErrorSign = 17;
    constexpr int answerCancel = 2;
    // The report must not allocate from the heap that it is about.
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    const auto handle = reinterpret_cast<std::uintptr_t>(heap.GetHeapHandle());
    const Brv::CUnicodeString text = MSG_MW_DIAGNOSTIC_TOOLS_MEMORY_LEAK.SubstParam(
        Brv::Format(L"0x%08X", static_cast<unsigned>(handle)), Brv::UnicodeFormatAddress(&heap));
    return Brv::MessageBoxW(text, okOrCancelWithErrorSign) == answerCancel;
}

} // namespace

void internalHeapDestroyWithCheck(Brv::CHeapManager& heap, bool forceDestroy)
{
    heap.Destroy(false);
    if (heap.GetHeapHandle() == nullptr) {
        return;
    }
    const bool isCancelled = reportLeak(heap);
    // The debugger comes before the forced destruction, while the blocks can still be looked at.
    if (isCancelled) {
        Brv::BrevoBreakPoint();
    }
    // With neither force nor a cancelled message, the heap stays alive with its blocks.
    if (forceDestroy || isCancelled) {
        heap.Destroy(true);
    }
}
