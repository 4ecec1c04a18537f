/*
 * Checks a profile that lists modules with their flags and class names, from its stored bytes to
 * the effect of applying it. Applying registers the classes under module paths and loads some of
 * the modules, and both effects are read back through global functions. A temporary folder
 * therefore takes the place of the resources folder during each test, and its modules are links to
 * a library the process already holds. The last test covers the named mutex that a guard holds for
 * a profile.
 */
#include "Interfaces/DelayLoadProfile.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/Mutex.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <dlfcn.h>
#include <unistd.h>

#include <thread>

using Brv::CFileException;
using Brv::CPtr;
using Brv::CUnicodeString;
using DelayLoad::CModuleInfo;
using DelayLoad::CProfile;
namespace FileSystem = Brv::FileSystem;

namespace {

void addModule(CProfile& profile, const wchar_t* moduleName, int flags, const wchar_t* className)
{
    const CPtr<CModuleInfo> module(new CModuleInfo);
    module->ModuleName = moduleName;
    module->Flags = flags;
    module->ClassNames.Add(className);
    module->OtherNames.Add(L"other");
    profile.Modules.Add(module);
}

// A folder of modules that stands in for the resources folder. Every module in it is another
// name of a library that is loaded already, so that loading it succeeds and changes nothing.
class DelayLoadProfile : public testing::Test {
protected:
    DelayLoadProfile() { FileSystem::SetResourcesDir(folder.Path()); }
    // Runs before the folder member is destroyed, so the global setting doesn't outlast the folder
    // it points to.
    ~DelayLoadProfile() override { FileSystem::SetResourcesDir(CUnicodeString()); }

    void makeModule(const wchar_t* fileName)
    {
        // RTLD_NOLOAD yields a handle only if the library is loaded already. It still counts as a
        // reference, which the dlclose below gives back once the path has been read.
        void* const library = dlopen("libBrevoObj.so", RTLD_NOW | RTLD_NOLOAD);
        const Brv::CString target = FileSystem::NativePath(FileSystem::GetModuleFileNameW(library));
        dlclose(library);
        // A failed assertion leaves only this helper; the calling test goes on.
        ASSERT_EQ(symlink(target.Ptr(), FileSystem::NativePath(folder / fileName).Ptr()), 0);
    }

    const Testing::CTemporaryFolder folder;
};

} // namespace

TEST_F(DelayLoadProfile, KeepsItsFileFormForEver)
{
    CProfile profile;
    profile.HeaderValue = 77;
    addModule(profile, L"libFoo.x.dylib", CModuleInfo::OnlyIfExists, L"Foo.Class");
    addModule(profile, L"Bar.DLL", 0, L"Bar.Class");
    const Testing::CBytes bytes = Testing::StoredBytes(profile);
    Testing::ExpectGolden("DelayLoadProfile", bytes);

    profile.Save(folder / L"a.dlp");
    CProfile loaded;
    // Load has to replace this entry: two modules are expected afterwards, not three.
    addModule(loaded, L"old", 0, L"old");
    loaded.Load(folder / L"a.dlp");
    EXPECT_EQ(loaded.HeaderValue, 77);
    ASSERT_EQ(loaded.Modules.Size(), 2);
    EXPECT_EQ(loaded.Modules[0]->ModuleName, CUnicodeString(L"libFoo.x.dylib"));
    EXPECT_EQ(loaded.Modules[0]->Flags, CModuleInfo::OnlyIfExists);
    EXPECT_EQ(loaded.Modules[0]->ClassNames[0], CUnicodeString(L"Foo.Class"));
    EXPECT_EQ(loaded.Modules[0]->OtherNames[0], CUnicodeString(L"other"));
    // The round trip turns a Windows name into the platform's form, Bar.DLL into libBar.dylib, and
    // leaves libFoo.x.dylib as it was.
    EXPECT_EQ(loaded.Modules[1]->ModuleName, CUnicodeString(L"libBar.dylib"));

    // A new profile for each damaged input keeps one failed load from affecting the next.
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CProfile damaged;
        damaged.Serialize(archive);
    });
}

TEST_F(DelayLoadProfile, ReadsOldFilesAndRefusesBadOnes)
{
    CProfile profile;
    // Starts at a value other than the expected 0, so that the check below proves the load has
    // reset it.
    profile.HeaderValue = 1;
    Testing::LoadBytes(Testing::Hex("44 4C 50 46 00 00 00 00 00"), profile);
    EXPECT_EQ(profile.HeaderValue, 0);
    // Storing writes the newer form, 13 bytes where the old input had 9.
    EXPECT_EQ(Testing::StoredBytes(profile), Testing::Hex("44 4C 50 46 01 00 00 00 00 00 00 00 00"));

    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("44 4C 50 47 09"), profile), Brv::ERR_BAD_ARCHIVE);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("44 4C 50 46 02"), profile), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("44 4C 50 46 00 FF FF FF FF"), profile), Brv::ERR_BAD_ARCHIVE);
    EXPECT_INTERNAL_ERROR(DelayLoad::convertModuleName(L"Foo.so"), L"src/DelayLoadProfile", 51);
}

TEST_F(DelayLoadProfile, RegistersClassesAndLoadsWhatMustBeThere)
{
    makeModule(L"libAtOnce.dylib");
    makeModule(L"libLater.dylib");
    makeModule(L"libDisabled.dylib");
    CProfile profile;
    // No file is made for this module. With OnlyIfExists it is passed over without an error, and
    // its class stays unregistered.
    addModule(profile, L"libMissing.dylib", CModuleInfo::OnlyIfExists, L"Test.Missing");
    // Disabled outweighs LoadAtOnce: the file exists, yet the class isn't registered and the
    // module isn't loaded.
    addModule(profile, L"libDisabled.dylib", CModuleInfo::Disabled | CModuleInfo::LoadAtOnce, L"Test.Disabled");
    addModule(profile, L"libAtOnce.dylib", CModuleInfo::LoadAtOnce, L"Test.AtOnce");
    addModule(profile, L"libLater.dylib", 0, L"Test.Later");
    profile.Apply(false, CUnicodeString());
    EXPECT_TRUE(Brv::GetDelayLoadedObjectModule(L"Test.Missing").IsEmpty());
    EXPECT_TRUE(Brv::GetDelayLoadedObjectModule(L"Test.Disabled").IsEmpty());
    EXPECT_EQ(Brv::GetDelayLoadedObjectModule(L"Test.AtOnce"), folder / L"libAtOnce.dylib");
    EXPECT_EQ(Brv::GetDelayLoadedObjectModule(L"Test.Later"), folder / L"libLater.dylib");
    EXPECT_TRUE(Brv::IsLoadedModule(folder / L"libAtOnce.dylib"));
    EXPECT_FALSE(Brv::IsLoadedModule(folder / L"libLater.dylib"));

    // With true, modules without LoadAtOnce are loaded as well, but a disabled one is still left
    // out.
    profile.Apply(true, CUnicodeString());
    EXPECT_TRUE(Brv::IsLoadedModule(folder / L"libLater.dylib"));
    EXPECT_FALSE(Brv::IsLoadedModule(folder / L"libDisabled.dylib"));
}

TEST_F(DelayLoadProfile, RegistersEverythingBeforeItLoads)
{
    CProfile profile;
    // Loading this module fails because it has no file. The class of the module after it must be
    // registered nevertheless, so registration has to be finished for the whole list before the
    // first load.
    addModule(profile, L"libNowhere.dylib", CModuleInfo::LoadAtOnce, L"Test.Nowhere");
    addModule(profile, L"libSecond.dylib", 0, L"Test.Second");
    EXPECT_FILE_ERROR(profile.Apply(false, L"sub"), CFileException::OpenFailed);
    EXPECT_EQ(Brv::GetDelayLoadedObjectModule(L"Test.Second"), folder / L"sub/libSecond.dylib");
}

TEST_F(DelayLoadProfile, IsFoundBesideItsModule)
{
    // Only the extension of the file name is replaced; the dot in the folder name a.b is left
    // alone.
    EXPECT_EQ(CProfile::GetModuleProfileFileName(L"/a.b/Foo.dylib"), CUnicodeString(L"/a.b/Foo.dlp"));
    EXPECT_FILE_ERROR(CProfile::ApplyModuleProfile(folder / L"Foo.dylib", false), CFileException::OpenFailed);

    CProfile profile;
    addModule(profile, L"libFoo.dylib", 0, L"Test.Foo");
    profile.Save(folder / L"Foo.dlp");
    CProfile::ApplyModuleProfile(folder / L"Foo.dylib", false);
    EXPECT_EQ(Brv::GetDelayLoadedObjectModule(L"Test.Foo"), folder / L"libFoo.dylib");
}

TEST_F(DelayLoadProfile, IsGuardedByAMutexOfItsName)
{
    // Tries the mutex from another thread, because a thread that owns a mutex can take it again
    // and would find it free. The zero timeout makes the wait return at once, and the starting
    // value WAIT_FAILED can't be mistaken for success.
    const auto isFree = [] {
        unsigned result = WAIT_FAILED;
        std::thread([&] {
            void* const mutex = CreateMutexW(nullptr, false, L"Talvo.DelayLoadProfilingActive.Foo.dlp");
            result = WaitForSingleObject(mutex, 0);
            if (result == WAIT_OBJECT_0) {
                ReleaseMutex(mutex);
            }
            CloseHandle(mutex);
        }).join();
        return result == WAIT_OBJECT_0;
    };
    {
        // The mutex is named after the file name alone, so the folder part x/.. makes no
        // difference.
        const CProfile::CGuard guard(folder / L"x/../Foo.dlp");
        EXPECT_FALSE(isFree());
    }
    EXPECT_TRUE(isFree());
}
