// One text setting of the current user in the store of settings (see RegistryStore.h).
#pragma once

#include "ObjectLibrary/CriticalSection.h"
#include "ObjectLibrary/UnicodeString.h"

namespace Brv {

enum TSetupType : int {
    UserSetup = 1
};

enum TSetupRegistryView : int {
    DefaultRegistryView = 0
};

class CSetupBase {
public:
    // The key path has its names joined by '\'. The store knows one type and one view.
    CSetupBase(const CUnicodeString& keyPath, const CUnicodeString& valueName, TSetupType type, TSetupRegistryView view);

    virtual CUnicodeString GetDefaultString() const = 0;
    virtual ~CSetupBase() = default;

    // The stored text, or GetDefaultString() when there is none. A store that cannot be read
    // or written raises the system error exception.
    CUnicodeString GetString() const;
    // Writes to the store at once.
    void SetString(const CUnicodeString& text);

private:
    CUnicodeString keyPath;
    CUnicodeString valueName;
    TSetupType type;
    TSetupRegistryView view;
};

// The one lock of all cached settings.
CRITICAL_SECTION* getCacheSetupSection();

} // namespace Brv
