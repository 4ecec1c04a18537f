/*
 * Turns bytes into hexadecimal text and compares it with the named file, which is first created
 * from the same bytes if it is missing and WRITE_GOLDEN is set.
 */
#include "Support/Golden.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

using Testing::CBytes;

std::string HexText(const CBytes& bytes)
{
    constexpr std::size_t bytesInLine = 32;
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i++) {
        char digits[4];
        // Two digits, a separator and the closing null fill the 4 characters. 33 bytes give a line
        // of 32 and a line of 1, both ended by a line break.
        std::snprintf(digits, sizeof(digits), "%02X%c", bytes[i], (i + 1) % bytesInLine == 0 || i + 1 == bytes.size() ? '\n' : ' ');
        text += digits;
    }
    return text;
}

} // namespace

void Testing::ExpectGolden(const std::string& name, const CBytes& bytes)
{
    const std::filesystem::path path = std::filesystem::path(GOLDEN_FOLDER) / (name + ".hex");
    if (!std::filesystem::exists(path) && std::getenv("WRITE_GOLDEN") != nullptr) {
        std::ofstream(path) << HexText(bytes);
    }
    std::ifstream file(path);
    ASSERT_TRUE(file) << "no golden file " << path;
    std::stringstream expected;
    expected << file.rdbuf();
    EXPECT_EQ(HexText(bytes), expected.str());
}
