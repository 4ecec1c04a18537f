// Headers of device-independent bitmaps: made for grey and colour pictures, and asked for their size.
#pragma once

#include "ObjectLibrary/Bitmap.h"
#include "ObjectLibrary/Geometry.h"
#include "ObjectLibrary/Rational.h"

// A header with what follows it: a grey palette for 1, 4 and 8 bits per pixel, colour masks for 16,
// nothing for 24 and 32.
class CBitmapInfoHeader {
public:
    CBitmapInfoHeader(
        const Brv::CSize& size, int bitsPerPixel, int xPixelsPerMeter, int yPixelsPerMeter, bool bottomUp, bool blackIsZero);
    // For the bitmap of that header, with 0 as white.
    explicit CBitmapInfoHeader(const BITMAPINFOHEADER& header);

    BITMAPINFO* BitmapInfo() { return reinterpret_cast<BITMAPINFO*>(&block); }
    const BITMAPINFO* BitmapInfo() const { return reinterpret_cast<const BITMAPINFO*>(&block); }
    BITMAPINFOHEADER* BitmapInfoHeader() { return &block.header; }
    const BITMAPINFOHEADER* BitmapInfoHeader() const { return &block.header; }
    // In bytes, with what follows the header.
    int GetBitmapInfoSize() const { return bitmapInfoSize; }

private:
    static constexpr int maximumColorCount = 256;

    struct CBlock {
        BITMAPINFOHEADER header;
        union {
            RGBQUAD colors[maximumColorCount];
            unsigned masks[3];
        };
    };

    CBlock block;
    int bitmapInfoSize;

    void fillRest(bool blackIsZero);
};

// The address of a bitmap in a global memory block, which stays locked as long.
class CDibHolder {
public:
    explicit CDibHolder(void* handle);
    CDibHolder(const CDibHolder&) = delete;
    CDibHolder& operator=(const CDibHolder&) = delete;
    virtual ~CDibHolder();

    void* Data() const { return data; }

private:
    void* data;
    void* handle;
};

// Of a header, or of the bitmap in a global memory block.
namespace BitmapTools {

inline constexpr Brv::rational InchesInMeter(3937, 100);

Brv::CSize GetSize(const BITMAPINFOHEADER& header);
Brv::CSize GetSize(void* dib);
// In dots per inch, rounded up.
int GetXResolution(const BITMAPINFOHEADER& header);
int GetXResolution(void* dib);
int GetYResolution(const BITMAPINFOHEADER& header);
int GetYResolution(void* dib);
BITMAPINFOHEADER BitmapInfoHeader(void* dib);
// This system has no graphics objects.
inline bool IsGdiBitmap(void*) { return false; }

} // namespace BitmapTools
