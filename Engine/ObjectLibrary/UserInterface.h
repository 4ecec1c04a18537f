// Settings of the user interface, as a system without one answers.
#pragma once

inline constexpr int DEFAULT_GUI_FONT = 17;
inline constexpr unsigned SPI_GETWHEELSCROLLLINES = 104;

struct LOGFONTW {
    int lfHeight;
    int lfWidth;
    int lfEscapement;
    int lfOrientation;
    int lfWeight;
    unsigned char lfItalic;
    unsigned char lfUnderline;
    unsigned char lfStrikeOut;
    unsigned char lfCharSet;
    unsigned char lfOutPrecision;
    unsigned char lfClipPrecision;
    unsigned char lfQuality;
    unsigned char lfPitchAndFamily;
    wchar_t lfFaceName[32];
};
static_assert(sizeof(LOGFONTW) == 156);

struct OSVERSIONINFOW {
    // The caller sets the length of the record, 532.
    unsigned dwOSVersionInfoSize;
    unsigned dwMajorVersion;
    unsigned dwMinorVersion;
    unsigned dwBuildNumber;
    unsigned dwPlatformId;
    wchar_t szCSDVersion[128];
};
static_assert(sizeof(OSVERSIONINFOW) == 532);

// The default font is the one object in stock.
void* GetStockObject(int number);
// Fills the record of a font; gives its size, or 0 as a failure.
int GetObjectW(void* object, int size, void* record);
bool GetVersionExW(OSVERSIONINFOW* version);
// The lines that a step of the mouse wheel scrolls are the one setting known.
bool SystemParametersInfoW(unsigned action, unsigned, void* value, unsigned);
