// A store of settings for one test: a file in a temporary folder, named by the environment.
#pragma once

#include "Support/TemporaryFolder.h"

#include <cstdlib>

namespace Testing {

class CTemporarySettings {
public:
    CTemporarySettings() { setenv("BREVO_SETTINGS", Brv::FileSystem::NativePath(File()).Ptr(), 1); }
    ~CTemporarySettings() { unsetenv("BREVO_SETTINGS"); }
    CTemporarySettings(const CTemporarySettings&) = delete;
    CTemporarySettings& operator=(const CTemporarySettings&) = delete;

    Brv::CUnicodeString File() const { return folder / L"settings.txt"; }

private:
    CTemporaryFolder folder;
};

} // namespace Testing
