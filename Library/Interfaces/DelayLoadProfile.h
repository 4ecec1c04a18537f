// Which classes a set of modules provides, so that each module is loaded only when an object
// of one of its classes is first needed.
//
//   profile -> module records -> class names
//
// A module's profile is the file beside it with the extension ".dlp":
//   DelayLoad::CProfile::ApplyCurrentModuleProfile(false);
// In the file modules are named "Foo.dll", in memory as the platform names their files.
#pragma once

#include "BrevoObjects/Array.h"
#include "BrevoObjects/Object.h"
#include "ObjectLibrary/UnicodeString.h"

namespace DelayLoad {

class CModuleInfo : public virtual Brv::IObject {
public:
    enum TFlags : int {
        // The record counts only where the module's file exists.
        OnlyIfExists = 1,
        // The module is loaded at once, whoever asks.
        LoadAtOnce = 2,
        Disabled = 4
    };

    Brv::CUnicodeString ModuleName;
    int Flags = 0;
    Brv::CArray<Brv::CUnicodeString> ClassNames;
    // Kept with the record for others; loading does not look at them.
    Brv::CArray<Brv::CUnicodeString> OtherNames;

    void Serialize(Brv::CArchive& archive) override;
};

class CProfile : public virtual Brv::IObject {
public:
    // Kept with the profile for others.
    int HeaderValue = 0;
    Brv::CObjectArray<CModuleInfo> Modules;

    void Serialize(Brv::CArchive& archive) override;
    void Save(const Brv::CUnicodeString& fileName) const;
    void Load(const Brv::CUnicodeString& fileName);

    // Registers the classes of all records, then loads the modules that are to be loaded at
    // once, or all. The modules lie in the subfolder of the resources folder.
    void Apply(bool loadAll, const Brv::CUnicodeString& subfolder) const;

    static Brv::CUnicodeString GetModuleProfileFileName(const Brv::CUnicodeString& moduleFileName);
    static Brv::CUnicodeString GetCurrentModuleProfileFileName();
    // A module without a profile raises the file exception.
    static void ApplyModuleProfile(const Brv::CUnicodeString& moduleFileName, bool loadAll);
    static void ApplyCurrentModuleProfile(bool loadAll);

    // Holds the profile file's mutex, which all processes share, for the life of the scope.
    class CGuard {
    public:
        explicit CGuard(const Brv::CUnicodeString& profileFileName);
        ~CGuard();
        CGuard(const CGuard&) = delete;
        CGuard& operator=(const CGuard&) = delete;

    private:
        void* mutex;
    };

private:
    static void tryCreateProfile(const Brv::CUnicodeString& profileFileName, const Brv::CUnicodeString& moduleFileName);
};

// The platform's file name for a module named "Foo.dll".
Brv::CUnicodeString convertModuleName(Brv::CUnicodeString name);

} // namespace DelayLoad
