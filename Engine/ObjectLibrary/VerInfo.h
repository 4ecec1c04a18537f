// What a program or module says of its own version.
//
// The files of this system carry no such data: each program registers its own at start-up,
//   SetVersionInfo(FileSystem::GetEXEFileName(), info);
// and everybody in the process can then ask by the file's path.
#pragma once

#include "ObjectLibrary/Version.h"

namespace Brv {

struct CVersionInfo {
    CVersion FileVersion;
    CVersion ProductVersion;
    CUnicodeString InternalName;
    CUnicodeString FileDescription;
    CUnicodeString LegalCopyright;
    CUnicodeString PrivateBuild;
    CUnicodeString ProductName;
};

void SetVersionInfo(const CUnicodeString& file, const CVersionInfo& info);

// The product version with two parts of 16 bits in each half.
struct CFixedFileInfo {
    unsigned ProductVersionHigh = 0;
    unsigned ProductVersionLow = 0;
};

class CVerInfo {
public:
    explicit CVerInfo(const CUnicodeString& file);

    // The questions are false, and leave the answer as it was, when nothing is known of the file.
    bool GetFixedFileInfo(CFixedFileInfo& result) const;
    static bool GetFileVersion(const CUnicodeString& file, CVersion& version);
    static bool GetProductVersion(const CUnicodeString& file, CVersion& version);
    // The text by the name of its field in CVersionInfo, empty when absent.
    CUnicodeString GetString(const CUnicodeString& name) const;

private:
    CVersionInfo info;
    bool isKnown;
};

} // namespace Brv
