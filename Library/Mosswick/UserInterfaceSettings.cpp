#include "Mosswick/UserInterfaceSettings.h"

#include "ObjectLibrary/Errors.h"

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"UserInterfaceSettings";

// Systems before these have no such setting.
bool hasWheelSetting(const OSVERSIONINFOW& version)
{
    constexpr unsigned consumerPlatform = 1;
    constexpr unsigned professionalPlatform = 2;
    if (version.dwPlatformId == professionalPlatform) {
        return version.dwMajorVersion > 3;
    }
    return version.dwPlatformId == consumerPlatform
        && (version.dwMajorVersion > 4 || (version.dwMajorVersion == 4 && version.dwMinorVersion != 0));
}

} // namespace

int GetWheelScrollLines()
{
    constexpr int usualLines = 3;
    OSVERSIONINFOW version = {};
    version.dwOSVersionInfoSize = sizeof(version);
    Require(GetVersionExW(&version), unitName);
    unsigned lines = 0;
    const bool isKnown = hasWheelSetting(version) && SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    return isKnown ? static_cast<int>(lines) : usualLines;
}

void GetGUILogFont(LOGFONTW& font)
{
    void* const stockFont = GetStockObject(DEFAULT_GUI_FONT);
    Require(stockFont != nullptr, unitName);
    Require(GetObjectW(stockFont, sizeof(font), &font) != 0, unitName);
}
