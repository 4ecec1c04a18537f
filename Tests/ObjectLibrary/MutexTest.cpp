/*
 * Checks mutexes with and without names between threads and processes. A helper thread or a forked
 * child plays the other side, since the thread that holds a mutex could simply take it again. The
 * last error after creation tells a new mutex from one that existed, and the result of a wait
 * tells a regular hand-over from a holder that died. Names carry the process number, and children
 * inherit the finished name through the fork.
 */
#include "ObjectLibrary/Mutex.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <string>
#include <thread>

namespace {

// Named mutexes are the user's: another run of the tests must not meet ours.
std::wstring ownName(const wchar_t* name)
{
    return name + std::to_wstring(getpid());
}

// Joins the thread before it returns, so the result is complete and the thread is gone. With
// releases false the thread ends while holding the mutex, which makes it a dead holder.
unsigned waitInAnotherThread(void* mutex, unsigned milliseconds, bool releases = true)
{
    unsigned result = WAIT_FAILED;
    std::thread([&] {
        result = WaitForSingleObject(mutex, milliseconds);
        if (releases && result != WAIT_TIMEOUT) {
            EXPECT_TRUE(ReleaseMutex(mutex));
        }
    }).join();
    return result;
}

} // namespace

TEST(Mutex, IsRecursiveAndExcludesOtherThreads)
{
    // The empty name gives a mutex without a name. The other has a slash in it, which must not be
    // a hindrance.
    for (const std::wstring& name : { std::wstring(), ownName(L"Recursive/") }) {
        void* const mutex = CreateMutexW(nullptr, true, name.c_str());
        ASSERT_NE(mutex, nullptr);
        EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
        // Created as owned and then waited for, the mutex is held twice, so one release still
        // keeps others out and a third one fails.
        EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_OBJECT_0);
        EXPECT_EQ(waitInAnotherThread(mutex, 0), WAIT_TIMEOUT);
        EXPECT_TRUE(ReleaseMutex(mutex));
        EXPECT_EQ(waitInAnotherThread(mutex, 20), WAIT_TIMEOUT);
        EXPECT_TRUE(ReleaseMutex(mutex));
        EXPECT_FALSE(ReleaseMutex(mutex));
        EXPECT_EQ(GetLastError(), ERROR_NOT_OWNER);
        EXPECT_EQ(waitInAnotherThread(mutex, 0), WAIT_OBJECT_0);
        EXPECT_TRUE(CloseHandle(mutex));
    }
}

TEST(Mutex, PassesFromADeadHolder)
{
    void* const mutex = CreateMutexW(nullptr, false, nullptr);
    EXPECT_EQ(waitInAnotherThread(mutex, 0, false), WAIT_OBJECT_0);
    // An abandoned mutex is nevertheless acquired, so it has to be released, and the next wait
    // reports nothing unusual.
    EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_ABANDONED);
    EXPECT_TRUE(ReleaseMutex(mutex));
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_OBJECT_0);
    EXPECT_TRUE(CloseHandle(mutex));
}

TEST(Mutex, OfOneNameIsOneMutexUntilTheLastHandleGoes)
{
    const std::wstring name = ownName(L"Shared");
    void* const first = CreateMutexW(nullptr, true, name.c_str());
    EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
    void* const second = CreateMutexW(nullptr, true, name.c_str());
    EXPECT_EQ(GetLastError(), ERROR_ALREADY_EXISTS);
    EXPECT_NE(first, second);
    // The hold belongs to the thread, not to the handle it was created with, so it lasts as long
    // as another handle is open.
    EXPECT_TRUE(CloseHandle(first));
    EXPECT_EQ(waitInAnotherThread(second, 0), WAIT_TIMEOUT);
    // The last handle takes the hold with it.
    EXPECT_TRUE(CloseHandle(second));
    void* const third = CreateMutexW(nullptr, false, name.c_str());
    EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
    EXPECT_EQ(waitInAnotherThread(third, 0), WAIT_OBJECT_0);
    EXPECT_TRUE(CloseHandle(third));
}

TEST(Mutex, ExcludesOtherProcesses)
{
    const std::wstring name = ownName(L"Processes");
    int toChild[2];
    int toParent[2];
    // Zero only if both pipes were made.
    ASSERT_EQ(pipe(toChild) | pipe(toParent), 0);
    char signal = 0;

    const pid_t child = fork();
    if (child == 0) {
        CreateMutexW(nullptr, true, name.c_str());
        const bool isNew = GetLastError() == ERROR_SUCCESS;
        // The order matters: the child first reports that it holds the mutex, then blocks until
        // the parent has seen it busy. It exits without a release, which makes it a dead holder.
        _exit(write(toParent[1], &signal, 1) == 1 && read(toChild[0], &signal, 1) == 1 && isNew ? 0 : 1);
    }
    ASSERT_EQ(read(toParent[0], &signal, 1), 1);
    void* const mutex = CreateMutexW(nullptr, true, name.c_str());
    EXPECT_EQ(GetLastError(), ERROR_ALREADY_EXISTS);
    // Asking for ownership has no effect on a mutex that exists, so the parent does not hold it
    // yet.
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_TIMEOUT);
    ASSERT_EQ(write(toChild[1], &signal, 1), 1);
    // Ends when the child dies, even if the wait began before that.
    EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_ABANDONED);
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_TRUE(CloseHandle(mutex));
    for (const int end : { toChild[0], toChild[1], toParent[0], toParent[1] }) {
        close(end);
    }
}

TEST(Mutex, LeavesNothingBehindADeadProcess)
{
    const std::wstring name = ownName(L"Left");
    const pid_t child = fork();
    if (child == 0) {
        _exit(CreateMutexW(nullptr, true, name.c_str()) != nullptr ? 0 : 1);
    }
    int status = -1;
    // The child has to be gone before the name is used again. Its mutex went with its last handle,
    // so the parent gets a new one and no abandoned one.
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    void* const mutex = CreateMutexW(nullptr, false, name.c_str());
    EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_OBJECT_0);
    EXPECT_TRUE(CloseHandle(mutex));
}

TEST(Mutex, RefusesWhatIsNoMutex)
{
    EXPECT_EQ(WaitForSingleObject(nullptr, 0), WAIT_FAILED);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
    void* const mutex = CreateMutexW(nullptr, false, nullptr);
    EXPECT_TRUE(CloseHandle(mutex));
    // A closed handle must be recognised as such, not followed to memory that was freed.
    EXPECT_FALSE(CloseHandle(mutex));
    EXPECT_FALSE(ReleaseMutex(mutex));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
}
