/*
 * Checks the construction of bitmap headers, with the palette or colour masks behind them, and the
 * reading of size and resolution from a header or a memory handle. Small helpers build input
 * headers and read single words behind a finished one. The tests go from the memory layout to the
 * header fields, then to unit conversion with its limits, and last to a movable memory block that
 * must be locked for access.
 */
#include "Mosswick/BitmapTools.h"

#include "ObjectLibrary/GlobalMemory.h"
#include "Support/Expect.h"

#include <climits>
#include <cstring>

namespace {

// Leaves biSize and biPlanes at zero. The vertical resolution is half the horizontal one, rounded
// down, so that a function reading the wrong field gives a wrong result.
BITMAPINFOHEADER headerOf(int width, int height, int pixelsPerMeter)
{
    BITMAPINFOHEADER header = {};
    header.biWidth = width;
    header.biHeight = height;
    header.biXPelsPerMeter = pixelsPerMeter;
    header.biYPelsPerMeter = pixelsPerMeter / 2;
    header.biBitCount = 24;
    return header;
}

// The words that follow the header.
unsigned wordBehind(const CBitmapInfoHeader& header, int index)
{
    unsigned word = 0;
    // The header proper takes 40 bytes and 4-byte entries follow it. Copying the bytes avoids
    // reading them through a pointer of another type.
    std::memcpy(&word, reinterpret_cast<const unsigned char*>(header.BitmapInfo()) + 40 + 4 * index, sizeof(word));
    return word;
}

TEST(BitmapToolsTest, HeaderIsFollowedByPaletteOrMasks)
{
    // The size is 40 plus 4 bytes for each entry: 2, 16 or 256 colours give 48, 104 and 1064, and
    // three masks give 52. The palettes run from white down to black, in steps of 0x111111 for 4
    // bits and 0x010101 for 8. The 16-bit masks take five bits for each colour.
    const struct {
        int BitsPerPixel;
        int Size;
        unsigned First;
        unsigned Second;
        unsigned Last;
    } cases[] = {
        { 1, 48, 0xFFFFFF, 0, 0 },
        { 4, 104, 0xFFFFFF, 0xEEEEEE, 0 },
        { 8, 1064, 0xFFFFFF, 0xFEFEFE, 0 },
        { 16, 52, 0x7C00, 0x03E0, 0x1F },
    };
    for (const auto& [bits, size, first, second, last] : cases) {
        const CBitmapInfoHeader header({ 10, 5 }, bits, 100, 200, false, false);
        ASSERT_EQ(header.GetBitmapInfoSize(), size);
        EXPECT_EQ(wordBehind(header, 0), first);
        EXPECT_EQ(wordBehind(header, 1), second);
        // The index of the last entry follows from the size: (104 - 40) / 4 - 1 is 15. With 1 bit
        // per pixel it is 1, the same entry as the second.
        EXPECT_EQ(wordBehind(header, (size - 40) / 4 - 1), last);
    }
    // With the last flag set the palette runs from black upwards, so entry 1 is one step above
    // zero. With 32 bits per pixel nothing follows the header.
    EXPECT_EQ(wordBehind(CBitmapInfoHeader({ 1, 1 }, 4, 0, 0, false, true), 1), 0x111111u);
    EXPECT_EQ(CBitmapInfoHeader({ 1, 1 }, 32, 0, 0, false, false).GetBitmapInfoSize(), 40);
}

TEST(BitmapToolsTest, HeaderDescribesTheBitmap)
{
    // The height is stored negative, which marks rows running from the top down. The fifth
    // argument set to true keeps it positive.
    const BITMAPINFOHEADER expected = { 40, 10, -5, 1, 8, 0, 0, 100, 200, 0, 0 };
    const CBitmapInfoHeader topDown({ 10, 5 }, 8, 100, 200, false, false);
    EXPECT_EQ(std::memcmp(topDown.BitmapInfoHeader(), &expected, sizeof(expected)), 0);
    EXPECT_EQ(CBitmapInfoHeader({ 10, 5 }, 8, 100, 200, true, false).BitmapInfoHeader()->biHeight, 5);
    BITMAPINFOHEADER given = expected;
    // A header passed in may lack its own size; the constructor has to fill in 40, or the
    // comparison fails.
    given.biSize = 0;
    EXPECT_EQ(std::memcmp(CBitmapInfoHeader(given).BitmapInfoHeader(), &expected, sizeof(expected)), 0);

    EXPECT_INTERNAL_ERROR_IN(CBitmapInfoHeader({ 10, 5 }, 2, 0, 0, false, false), L"BitmapTools");
    EXPECT_INTERNAL_ERROR_IN(CBitmapInfoHeader({ 0, 5 }, 8, 0, 0, false, false), L"BitmapTools");
    EXPECT_INTERNAL_ERROR_IN(CBitmapInfoHeader(headerOf(0, 5, 0)), L"BitmapTools");
}

TEST(BitmapToolsTest, SizeAndResolutionAreRead)
{
    EXPECT_EQ(BitmapTools::GetSize(headerOf(10, -5, 0)), (Brv::CSize{ 10, 5 }));
    // A metre counts as 39.37 inches and the result is rounded: 11811 / 39.37 is 300, and 11810
    // gives 299.97 and so 300 as well. The vertical value 5905 gives 149.99, which becomes 150.
    EXPECT_EQ(BitmapTools::GetXResolution(headerOf(1, 1, 11811)), 300);
    EXPECT_EQ(BitmapTools::GetXResolution(headerOf(1, 1, 11810)), 300);
    EXPECT_EQ(BitmapTools::GetYResolution(headerOf(1, 1, 11811)), 150);
    EXPECT_EQ(BitmapTools::GetXResolution(headerOf(1, 1, 0)), 0);
    // The quotient is about 54546193.7. Taking an inch as 0.0254 metres would give 54546085
    // instead, so the choice of constant shows here.
    EXPECT_EQ(BitmapTools::GetXResolution(headerOf(1, 1, INT_MAX)), 54546194);
    EXPECT_INTERNAL_ERROR_IN(BitmapTools::GetXResolution(headerOf(1, 1, -1)), L"BitmapTools");
    EXPECT_INTERNAL_ERROR_IN(BitmapTools::GetSize(headerOf(1, 0, 0)), L"BitmapTools");
    // The height is returned without its sign, and INT_MIN has no positive counterpart in an int.
    EXPECT_INTERNAL_ERROR_IN(BitmapTools::GetSize(headerOf(1, INT_MIN, 0)), L"BitmapTools");
}

TEST(BitmapToolsTest, BitmapInMemoryIsLockedWhileItIsRead)
{
    // The block has room for the header and nothing else, so reading the size and the resolution
    // must not depend on a palette or pixels. A movable block is known by a handle, and its
    // address has to be obtained by locking it.
    void* const dib = GlobalAlloc(GMEM_MOVEABLE, sizeof(BITMAPINFOHEADER));
    {
        // The inner scope ends the holder's life before the functions below take the handle and do
        // their own locking.
        const CDibHolder holder(dib);
        const BITMAPINFOHEADER header = headerOf(7, 3, 11811);
        std::memcpy(holder.Data(), &header, sizeof(header));
    }
    EXPECT_EQ(BitmapTools::GetSize(dib), (Brv::CSize{ 7, 3 }));
    EXPECT_EQ(BitmapTools::GetXResolution(dib), 300);
    EXPECT_EQ(BitmapTools::GetYResolution(dib), 150);
    EXPECT_FALSE(BitmapTools::IsGdiBitmap(dib));
    // Nobody holds a lock any more.
    EXPECT_FALSE(GlobalUnlock(dib));
    GlobalFree(dib);
    EXPECT_CHECK(BitmapTools::GetSize(nullptr), Brv::ERR_NO_GDI_RESOURCE);
}

} // namespace
