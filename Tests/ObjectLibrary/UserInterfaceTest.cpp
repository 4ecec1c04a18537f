/*
 * Asks for the default font, the system version and the wheel's scroll lines, and checks that a
 * null object gives 0.
 */
#include "ObjectLibrary/UserInterface.h"

#include <gtest/gtest.h>

TEST(UserInterface, HasAFontAVersionAndAWheel)
{
    LOGFONTW font = {};
    EXPECT_EQ(GetObjectW(GetStockObject(DEFAULT_GUI_FONT), sizeof(font), &font), 156);
    EXPECT_NE(font.lfFaceName[0], 0);
    EXPECT_EQ(GetObjectW(nullptr, sizeof(font), &font), 0);
    OSVERSIONINFOW version = {};
    EXPECT_FALSE(GetVersionExW(&version));
    // The version call wants the structure's size filled in first and fails without it.
    version.dwOSVersionInfoSize = 532;
    EXPECT_TRUE(GetVersionExW(&version));
    EXPECT_GE(version.dwMajorVersion, 3u);
    unsigned lines = 0;
    EXPECT_TRUE(SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0));
    EXPECT_EQ(lines, 3u);
}
