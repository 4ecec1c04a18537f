/*
 * Answers questions about fonts, scrolling and the system with fixed values, except for the
 * version numbers, which come from uname. GetStockObject hands out the address of a constant font
 * as its handle, and GetObjectW recognises that address and copies the record.
 */
#include "ObjectLibrary/UserInterface.h"

#include "ObjectLibrary/LastError.h"

#include <sys/utsname.h>

#include <algorithm>
#include <cstdio>

namespace {

constexpr LOGFONTW makeDefaultFont()
{
    LOGFONTW font = {};
    font.lfHeight = -12;
    font.lfWeight = 400;
    // The rest of the array is zero already, which terminates the name.
    std::copy_n(L"Sans", 4, font.lfFaceName);
    return font;
}

constexpr LOGFONTW defaultFont = makeDefaultFont();

} // namespace

void* GetStockObject(int number)
{
    return number == DEFAULT_GUI_FONT ? const_cast<LOGFONTW*>(&defaultFont) : nullptr;
}

int GetObjectW(void* object, int size, void* record)
{
    if (object != &defaultFont || size != sizeof(defaultFont)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    *static_cast<LOGFONTW*>(record) = defaultFont;
    return size;
}

bool GetVersionExW(OSVERSIONINFOW* version)
{
    // The platform whose user interface has every setting asked for here.
    constexpr unsigned fullPlatform = 2;
    if (version->dwOSVersionInfoSize != sizeof(*version)) {
        return Brv::FailWith(ERROR_INVALID_PARAMETER);
    }
    *version = {};
    // Clearing the record wiped the length too, so it is set again.
    version->dwOSVersionInfoSize = sizeof(*version);
    version->dwPlatformId = fullPlatform;
    utsname system = {};
    uname(&system);
    // A release like "1.2.3-x" gives 1, 2 and 3; numbers that cannot be read stay 0.
    std::sscanf(system.release, "%u.%u.%u", &version->dwMajorVersion, &version->dwMinorVersion, &version->dwBuildNumber);
    return true;
}

bool SystemParametersInfoW(unsigned action, unsigned, void* value, unsigned)
{
    constexpr unsigned usualScrollLines = 3;
    if (action != SPI_GETWHEELSCROLLLINES) {
        return Brv::FailWith(ERROR_INVALID_PARAMETER);
    }
    *static_cast<unsigned*>(value) = usualScrollLines;
    return true;
}
