#include "Mosswick/VersionInfoExtras.h"

#include "BrevoObjects/ModuleInfo.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/VerInfo.h"

using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"VersionInfoExtras";

} // namespace

CUnicodeString UnicodeStr(const Brv::CVersion& version)
{
    Brv::Require(version.IsValid(), unitName);
    return Brv::Format(L"%d.%d.%d.%d", version.Major, version.Minor, version.Build, version.Revision);
}

Brv::CVersion GetCurrentProductVersion()
{
    Brv::CVersion version;
    Brv::CVerInfo::GetProductVersion(Brv::FileSystem::GetCurrentModuleFileName(), version);
    return version;
}

CUnicodeString GetCurrentProductName()
{
    const CUnicodeString file = Brv::FileSystem::GetCurrentModuleFileName();
    const CUnicodeString name = Brv::CVerInfo(file).GetString(L"ProductName");
    return name.IsEmpty() ? Brv::FileSystem::GetName(file) : name;
}

CUnicodeString GetPrivateBuildDescription()
{
    Brv::InternalError(unitName);
}
