// A disk that fails once: the tests' own pwrite, ftruncate, fdatasync and rename stand before those
// of the system, for the libraries too.
//
//   for (int failing = 1; ...; failing++) {
//       const Testing::CFailingDisk disk(failing);
//       ... the change of that number fails, a write of data when half of it is written ...
//       if (!disk.HasFailed()) return;
//   }
#pragma once

namespace Testing {

class CFailingDisk {
public:
    explicit CFailingDisk(int failing);
    ~CFailingDisk();
    CFailingDisk(const CFailingDisk&) = delete;
    CFailingDisk& operator=(const CFailingDisk&) = delete;

    bool HasFailed() const;
};

} // namespace Testing
