#include "Interfaces/DelayLoadProfile.h"

#include "BrevoObjects/ModuleInfo.h"
#include "BrevoObjects/ModuleName.h"
#include "BrevoObjects/ObjectArray.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Mutex.h"

#include <cstring>

using Brv::CArchive;
using Brv::CArray;
using Brv::CFile;
using Brv::CUnicodeString;
namespace FileSystem = Brv::FileSystem;

namespace DelayLoad {

namespace {

constexpr char magic[] = { 'D', 'L', 'P', 'F' };
constexpr int currentProfileVersion = 1;
constexpr int currentRecordVersion = 0;
constexpr int archiveBufferSize = 4096;

bool doesFileExist(const CUnicodeString& path)
{
    return FileSystem::AccessFile(path, FileSystem::FileExists);
}

// Undoes convertModuleName, so that a saved profile can be loaded again; other names stay.
CUnicodeString storedModuleName(const CUnicodeString& name)
{
    // The platform puts something before and behind the name.
    const int prefixLength = PortLayer::BuildModuleName(CUnicodeString()).Find(L'.');
    const CUnicodeString plainName = FileSystem::GetName(name);
    const CUnicodeString shortName = plainName.Mid(prefixLength, plainName.Length());
    return name == PortLayer::BuildModuleName(shortName) ? shortName + L".dll" : name;
}

} // namespace

CUnicodeString convertModuleName(CUnicodeString name)
{
    CUnicodeString extension = FileSystem::GetExt(name);
    extension.MakeLower();
    Brv::Require(extension == L".dll", L"src/DelayLoadProfile", 51);
    return PortLayer::BuildModuleName(FileSystem::GetName(name));
}

void CModuleInfo::Serialize(CArchive& archive)
{
    archive.SerializeVersion(currentRecordVersion);
    if (archive.IsLoading()) {
        archive >> ModuleName;
        ModuleName = convertModuleName(ModuleName);
    } else {
        archive << storedModuleName(ModuleName);
    }
    archive.Serialize(Flags);
    ClassNames.Serialize(archive);
    OtherNames.Serialize(archive);
}

void CProfile::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive.Write(magic, sizeof(magic));
        archive.SerializeVersion(currentProfileVersion);
        archive << HeaderValue;
    } else {
        char start[sizeof(magic)];
        archive.Read(start, sizeof(start));
        if (std::memcmp(start, magic, sizeof(magic)) != 0) {
            archive.RaiseBadArchive();
        }
        HeaderValue = 0;
        if (archive.SerializeVersion(currentProfileVersion) >= 1) {
            archive >> HeaderValue;
        }
    }
    SerializeObjects(archive, Modules, [] { return new CModuleInfo; });
}

void CProfile::Save(const CUnicodeString& fileName) const
{
    CFile file(fileName, CFile::WriteEmptied);
    CArchive archive(&file, CArchive::Storing, archiveBufferSize);
    const_cast<CProfile*>(this)->Serialize(archive);
    archive.Close();
    file.Close();
}

void CProfile::Load(const CUnicodeString& fileName)
{
    CFile file(fileName, CFile::ReadExisting);
    CArchive archive(&file, CArchive::Loading, archiveBufferSize);
    Serialize(archive);
    archive.Close();
    file.Close();
}

void CProfile::Apply(bool loadAll, const CUnicodeString& subfolder) const
{
    CUnicodeString folder = FileSystem::GetResourcesDir();
    if (!subfolder.IsEmpty()) {
        folder = FileSystem::MergePath(folder, subfolder);
    }
    CArray<CUnicodeString> toLoad;
    for (const Brv::CPtr<CModuleInfo>& module : Modules) {
        const CUnicodeString path = FileSystem::MergePath(folder, module->ModuleName);
        const int flags = module->Flags;
        if ((flags & CModuleInfo::Disabled) != 0 || ((flags & CModuleInfo::OnlyIfExists) != 0 && !doesFileExist(path))) {
            continue;
        }
        for (const CUnicodeString& className : module->ClassNames) {
            Brv::RegisterDelayLoadedObjectModule(className, path);
        }
        if (loadAll || (flags & CModuleInfo::LoadAtOnce) != 0) {
            toLoad.Add(path);
        }
    }
    // Only now: a module may need the classes of any other while it starts.
    for (const CUnicodeString& path : toLoad) {
        Brv::LoadModule(path);
    }
}

CUnicodeString CProfile::GetModuleProfileFileName(const CUnicodeString& moduleFileName)
{
    return FileSystem::ReplaceExt(moduleFileName, L".dlp");
}

CUnicodeString CProfile::GetCurrentModuleProfileFileName()
{
    return GetModuleProfileFileName(FileSystem::GetCurrentModuleFileName());
}

void CProfile::ApplyModuleProfile(const CUnicodeString& moduleFileName, bool loadAll)
{
    const CUnicodeString profileFileName = GetModuleProfileFileName(moduleFileName);
    if (!doesFileExist(profileFileName)) {
        const CGuard guard(profileFileName);
        // Whoever held the mutex may have been making the file.
        if (!doesFileExist(profileFileName)) {
            tryCreateProfile(profileFileName, moduleFileName);
        }
    }
    const Brv::CPtr<CProfile> profile(new CProfile);
    profile->Load(profileFileName);
    profile->Apply(loadAll, CUnicodeString());
}

void CProfile::ApplyCurrentModuleProfile(bool loadAll)
{
    ApplyModuleProfile(FileSystem::GetCurrentModuleFileName(), loadAll);
}

// Looks for the tool that makes profiles, which does not run on this platform: a missing
// profile stays missing.
void CProfile::tryCreateProfile(const CUnicodeString&, const CUnicodeString& moduleFileName)
{
    doesFileExist(FileSystem::Merge(FileSystem::GetDrivePath(moduleFileName), L"DelayLoadProfiler.exe"));
}

CProfile::CGuard::CGuard(const CUnicodeString& profileFileName)
{
    const CUnicodeString name =
        L"Talvo.DelayLoadProfilingActive." + FileSystem::GetNameExt(FileSystem::CanonicalizePath(profileFileName));
    mutex = CreateMutexW(nullptr, false, name.Ptr());
    if (mutex == nullptr) {
        Brv::RaiseSystemError(GetLastError());
    }
    if (WaitForSingleObject(mutex, INFINITE) == WAIT_FAILED) {
        const unsigned code = GetLastError();
        CloseHandle(mutex);
        Brv::RaiseSystemError(code);
    }
}

CProfile::CGuard::~CGuard()
{
    ReleaseMutex(mutex);
    CloseHandle(mutex);
}

} // namespace DelayLoad
