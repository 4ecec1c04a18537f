#include "ObjectLibrary/Mutex.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/Descriptor.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"
#include "ObjectLibrary/String.h"

#include <fcntl.h>
#include <memory>
#include <pthread.h>
#include <sys/mman.h>
#include <sys/stat.h>

#include <atomic>
#include <cerrno>
#include <ctime>
#include <map>
#include <mutex>
#include <string>

namespace {

using Brv::CDescriptor;

// A named mutex lies in a small shared file. Two of the file's bytes are locked, never read:
//   making   by a process while it makes or removes the mutex
//   using    shared, by every process that has the mutex open; whoever can lock it alone
//            knows that no other process uses the file
// The system drops both locks when a process dies, so what it leaves behind is made anew.
enum TLockedByte {
    makingByte = 0,
    usingByte = 1
};

bool lockByte(const CDescriptor& file, TLockedByte byte, short kind, int command)
{
    struct flock lock = {};
    lock.l_type = kind;
    lock.l_whence = SEEK_SET;
    lock.l_start = byte;
    lock.l_len = 1;
    int result = 0;
    do {
        result = fcntl(file.Number(), command, &lock);
    } while (result != 0 && errno == EINTR);
    return result == 0;
}

// Opens the file with its making byte locked; a failure leaves errno.
CDescriptor openForMaking(const std::string& fileName)
{
    for (;;) {
        CDescriptor file(shm_open(fileName.c_str(), O_RDWR | O_CREAT, 0600));
        struct stat status = {};
        if (!file.IsOpen() || !lockByte(file, makingByte, F_WRLCK, F_OFD_SETLKW) || fstat(file.Number(), &status) != 0) {
            return CDescriptor();
        }
        if (status.st_uid != geteuid()) {
            errno = EACCES;
            return CDescriptor();
        }
        // Its last user may have removed the file while this process waited for it.
        if (status.st_nlink > 0) {
            return file;
        }
    }
}

bool initialize(pthread_mutex_t* mutex)
{
    pthread_mutexattr_t attributes;
    pthread_mutexattr_init(&attributes);
    pthread_mutexattr_settype(&attributes, PTHREAD_MUTEX_RECURSIVE);
    pthread_mutexattr_setpshared(&attributes, PTHREAD_PROCESS_SHARED);
    pthread_mutexattr_setrobust(&attributes, PTHREAD_MUTEX_ROBUST);
    errno = pthread_mutex_init(mutex, &attributes);
    pthread_mutexattr_destroy(&attributes);
    return errno == 0;
}

timespec timeAfter(unsigned milliseconds)
{
    constexpr long nanosecondsInSecond = 1000000000;
    timespec time = {};
    clock_gettime(CLOCK_MONOTONIC, &time);
    time.tv_sec += milliseconds / 1000;
    time.tv_nsec += milliseconds % 1000 * 1000000L;
    if (time.tv_nsec >= nanosecondsInSecond) {
        time.tv_sec++;
        time.tv_nsec -= nanosecondsInSecond;
    }
    return time;
}

// All handles of one mutex in this process share one object, since the lock may be taken
// through one of them and released through another.
class CMutexObject : public Brv::CSystemObject {
public:
    ~CMutexObject() override;

    // For this process only when the name is empty. A failure leaves errno.
    bool Create(const std::string& sharedFile, bool owned, bool& hasExisted);
    unsigned Lock(unsigned milliseconds);
    bool Unlock();

private:
    pthread_mutex_t* mutex = nullptr;
    std::string fileName;
    CDescriptor file;
    // How often the threads of this process hold the mutex.
    std::atomic<int> holds = 0;

    bool openFile(const std::string& sharedFile, bool& hasExisted);
    bool map(int flags);
    int tryToLock(unsigned milliseconds);
};

CMutexObject::~CMutexObject()
{
    if (mutex == nullptr) {
        return;
    }
    const int result = pthread_mutex_trylock(mutex);
    if (result == EBUSY && holds > 0) {
        // The system's list of what the holding thread must release leads into this memory:
        // it stays until the process ends.
        file.Release();
        return;
    }
    if (result == EOWNERDEAD) {
        pthread_mutex_consistent(mutex);
    }
    // What this thread holds ends with the last handle.
    while (result != EBUSY && pthread_mutex_unlock(mutex) == 0) {
    }
    munmap(mutex, sizeof(*mutex));
    if (file.IsOpen() && lockByte(file, makingByte, F_WRLCK, F_OFD_SETLKW) && lockByte(file, usingByte, F_WRLCK, F_OFD_SETLK)) {
        shm_unlink(fileName.c_str());
    }
}

bool CMutexObject::map(int flags)
{
    void* const memory = mmap(nullptr, sizeof(*mutex), PROT_READ | PROT_WRITE, flags, file.Number(), 0);
    if (memory == MAP_FAILED) {
        return false;
    }
    mutex = static_cast<pthread_mutex_t*>(memory);
    return true;
}

bool CMutexObject::openFile(const std::string& sharedFile, bool& hasExisted)
{
    fileName = sharedFile;
    file = openForMaking(fileName);
    if (!file.IsOpen()) {
        return false;
    }
    hasExisted = !lockByte(file, usingByte, F_WRLCK, F_OFD_SETLK);
    return hasExisted || ftruncate(file.Number(), sizeof(*mutex)) == 0;
}

bool CMutexObject::Create(const std::string& sharedFile, bool owned, bool& hasExisted)
{
    hasExisted = false;
    const bool isShared = !sharedFile.empty();
    if (isShared && !openFile(sharedFile, hasExisted)) {
        return false;
    }
    if (!map(isShared ? MAP_SHARED : MAP_PRIVATE | MAP_ANONYMOUS)) {
        return false;
    }
    if (!hasExisted) {
        if (!initialize(mutex)) {
            return false;
        }
        if (owned) {
            Lock(INFINITE);
        }
    }
    // Now the others may have it.
    return !isShared || (lockByte(file, usingByte, F_RDLCK, F_OFD_SETLK) && lockByte(file, makingByte, F_UNLCK, F_OFD_SETLK));
}

int CMutexObject::tryToLock(unsigned milliseconds)
{
    if (milliseconds == 0) {
        return pthread_mutex_trylock(mutex);
    }
    if (milliseconds == INFINITE) {
        return pthread_mutex_lock(mutex);
    }
    const timespec end = timeAfter(milliseconds);
    return pthread_mutex_clocklock(mutex, CLOCK_MONOTONIC, &end);
}

unsigned CMutexObject::Lock(unsigned milliseconds)
{
    const int result = tryToLock(milliseconds);
    switch (result) {
        case 0:
            holds++;
            return WAIT_OBJECT_0;
        case EOWNERDEAD:
            pthread_mutex_consistent(mutex);
            holds = 1;
            return WAIT_ABANDONED;
        case EBUSY:
        case ETIMEDOUT:
            return WAIT_TIMEOUT;
        default:
            Brv::SetLastErrorFromErrno(result);
            return WAIT_FAILED;
    }
}

bool CMutexObject::Unlock()
{
    // Counted before another thread can take the mutex.
    holds--;
    if (pthread_mutex_unlock(mutex) != 0) {
        holds++;
        return Brv::FailWith(ERROR_NOT_OWNER);
    }
    return true;
}

// The name as one of a file: each user has names of its own, and a long name ends in its hash.
std::string sharedFileName(const wchar_t* name)
{
    constexpr std::size_t longestName = 180;
    const Brv::CString text(Brv::CUnicodeString(name), Brv::LosslessCodePage);
    std::string result("/brevo-mutex.");
    result += std::to_string(geteuid());
    result += '.';
    for (int i = 0; i < text.Length(); i++) {
        if (text[i] == '/' || text[i] == '%') {
            result += '%';
        }
        result += text[i] == '/' ? '-' : static_cast<char>(text[i]);
    }
    if (result.size() > longestName) {
        result.resize(longestName);
        result += '%';
        result += std::to_string(Brv::GetMBCStringHash(text));
    }
    return result;
}

struct CNamedMutexes {
    std::mutex Lock;
    std::map<std::string, std::weak_ptr<CMutexObject>> Objects;
};

CNamedMutexes& namedMutexes()
{
    return Brv::ProcessWide<CNamedMutexes>();
}

std::shared_ptr<CMutexObject> makeMutex(const std::string& fileName, bool owned, bool& hasExisted)
{
    const auto object = std::make_shared<CMutexObject>();
    if (!object->Create(fileName, owned, hasExisted)) {
        Brv::SetLastErrorFromErrno(errno);
        return nullptr;
    }
    return object;
}

std::shared_ptr<CMutexObject> findOrMakeMutex(const std::string& fileName, bool owned, bool& hasExisted)
{
    CNamedMutexes& named = namedMutexes();
    const std::lock_guard lock(named.Lock);
    std::erase_if(named.Objects, [](const auto& entry) { return entry.second.expired(); });
    const auto known = named.Objects.find(fileName);
    std::shared_ptr<CMutexObject> object = known == named.Objects.end() ? nullptr : known->second.lock();
    if (object != nullptr) {
        hasExisted = true;
        return object;
    }
    object = makeMutex(fileName, owned, hasExisted);
    named.Objects.insert_or_assign(fileName, object);
    return object;
}

} // namespace

void* CreateMutexW(const SECURITY_ATTRIBUTES*, bool owned, const wchar_t* name)
{
    const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
    bool hasExisted = false;
    const bool hasName = name != nullptr && *name != 0;
    const std::shared_ptr<CMutexObject> object =
        hasName ? findOrMakeMutex(sharedFileName(name), owned, hasExisted) : makeMutex(std::string(), owned, hasExisted);
    if (object == nullptr) {
        return nullptr;
    }
    SetLastError(hasExisted ? ERROR_ALREADY_EXISTS : ERROR_SUCCESS);
    return Brv::OpenHandle(object);
}

unsigned WaitForSingleObject(void* mutex, unsigned milliseconds)
{
    const auto object = Brv::ObjectOfHandle<CMutexObject>(mutex);
    return object == nullptr ? WAIT_FAILED : object->Lock(milliseconds);
}

bool ReleaseMutex(void* mutex)
{
    const auto object = Brv::ObjectOfHandle<CMutexObject>(mutex);
    return object != nullptr && object->Unlock();
}
