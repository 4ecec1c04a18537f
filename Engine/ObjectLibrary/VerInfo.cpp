/*
 * Keeps a table of version data by canonical file path, which SetVersionInfo fills and CVerInfo
 * reads. Both sides canonicalize the path, so different spellings of it can meet in one entry. A
 * lock guards the table, and a CVerInfo works on its own copy from then on.
 */
#include "ObjectLibrary/VerInfo.h"

#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/ProcessWide.h"

#include <map>
#include <mutex>

namespace Brv {

namespace {

struct CVersionTable {
    std::mutex Lock;
    std::map<CUnicodeString, CVersionInfo> Files;
};

CVersionTable& versionTable()
{
    return ProcessWide<CVersionTable>();
}

struct CNamedText {
    const wchar_t* Name;
    CUnicodeString CVersionInfo::* Text;
};

// Serves GetString and also the copying in SetVersionInfo: a text field missing here would keep
// sharing the caller's body.
constexpr CNamedText namedTexts[] = {
    { L"InternalName", &CVersionInfo::InternalName },
    { L"FileDescription", &CVersionInfo::FileDescription },
    { L"LegalCopyright", &CVersionInfo::LegalCopyright },
    { L"PrivateBuild", &CVersionInfo::PrivateBuild },
    { L"ProductName", &CVersionInfo::ProductName },
};

// Version 3.5 gives 0x00030005. The mask keeps a low part beyond 16 bits out of the high half.
unsigned packed(int high, int low)
{
    return static_cast<unsigned>(high) << 16 | (static_cast<unsigned>(low) & 0xFFFF);
}

bool find(const CUnicodeString& file, CVersionInfo& info)
{
    const CUnicodeString path = FileSystem::CanonicalizePath(file);
    const std::lock_guard lock(versionTable().Lock);
    const auto found = versionTable().Files.find(path);
    if (found == versionTable().Files.end()) {
        return false;
    }
    info = found->second;
    return true;
}

} // namespace

void SetVersionInfo(const CUnicodeString& file, const CVersionInfo& info)
{
    // The entries may outlive the caller's memory manager, so the path and texts get bodies of
    // their own while this switch is in force.
    const CMemoryManagerSwitcher defaultManager(nullptr);
    const CUnicodeString path = FileSystem::CanonicalizePath(file).OwnCopy();
    CVersionInfo kept = info;
    for (const CNamedText& text : namedTexts) {
        kept.*text.Text = (info.*text.Text).OwnCopy();
    }
    const std::lock_guard lock(versionTable().Lock);
    // Registering a file again replaces its entry.
    versionTable().Files.insert_or_assign(path, kept);
}

// The order of the members matters: info is declared first, so it is constructed before find fills
// it.
CVerInfo::CVerInfo(const CUnicodeString& file) :
    isKnown(find(file, info))
{
}

bool CVerInfo::GetFixedFileInfo(CFixedFileInfo& result) const
{
    if (isKnown) {
        const CVersion& version = info.ProductVersion;
        result = { packed(version.Major, version.Minor), packed(version.Build, version.Revision) };
    }
    return isKnown;
}

bool CVerInfo::GetFileVersion(const CUnicodeString& file, CVersion& version)
{
    const CVerInfo verInfo(file);
    if (verInfo.isKnown) {
        version = verInfo.info.FileVersion;
    }
    return verInfo.isKnown;
}

bool CVerInfo::GetProductVersion(const CUnicodeString& file, CVersion& version)
{
    const CVerInfo verInfo(file);
    if (verInfo.isKnown) {
        version = verInfo.info.ProductVersion;
    }
    return verInfo.isKnown;
}

CUnicodeString CVerInfo::GetString(const CUnicodeString& name) const
{
    for (const CNamedText& text : namedTexts) {
        if (name == text.Name) {
            return info.*text.Text;
        }
    }
    return CUnicodeString();
}

} // namespace Brv
