#include "Mosswick/BitmapTools.h"

#include "ObjectLibrary/GlobalMemory.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

using BitmapTools::InchesInMeter;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"BitmapTools";
constexpr unsigned colorMasks[] = { 0x7C00, 0x03E0, 0x001F };

int dotsPerInch(int pixelsPerMeter)
{
    Require(pixelsPerMeter >= 0, unitName);
    // In 64 bits: the number comes from a file.
    const long long dots = 1LL * pixelsPerMeter * InchesInMeter.denominator;
    return static_cast<int>((dots + InchesInMeter.numerator - 1) / InchesInMeter.numerator);
}

// From white to black, or the other way round.
void fillColorTable(RGBQUAD* table, int colorCount, bool blackIsZero)
{
    for (int i = 0; i < colorCount; i++) {
        const int grey = i * 255 / (colorCount - 1);
        const auto shade = static_cast<unsigned char>(blackIsZero ? grey : 255 - grey);
        table[i] = { shade, shade, shade, 0 };
    }
}

} // namespace

CBitmapInfoHeader::CBitmapInfoHeader(
    const Brv::CSize& size, int bitsPerPixel, int xPixelsPerMeter, int yPixelsPerMeter, bool bottomUp, bool blackIsZero) :
    block(),
    bitmapInfoSize(0)
{
    Require(size.cx >= 1 && size.cy >= 1, unitName);
    block.header.biWidth = size.cx;
    block.header.biHeight = bottomUp ? size.cy : -size.cy;
    block.header.biPlanes = 1;
    block.header.biBitCount = static_cast<unsigned short>(bitsPerPixel);
    block.header.biXPelsPerMeter = xPixelsPerMeter;
    block.header.biYPelsPerMeter = yPixelsPerMeter;
    fillRest(blackIsZero);
}

CBitmapInfoHeader::CBitmapInfoHeader(const BITMAPINFOHEADER& header) :
    block(),
    bitmapInfoSize(0)
{
    Require(header.biWidth >= 1, unitName);
    block.header = header;
    fillRest(false);
}

void CBitmapInfoHeader::fillRest(bool blackIsZero)
{
    block.header.biSize = sizeof(block.header);
    bitmapInfoSize = sizeof(block.header);
    const int bitsPerPixel = block.header.biBitCount;
    switch (bitsPerPixel) {
    case 1:
    case 4:
    case 8:
        fillColorTable(block.colors, 1 << bitsPerPixel, blackIsZero);
        bitmapInfoSize += static_cast<int>(sizeof(RGBQUAD)) << bitsPerPixel;
        break;
    case 16:
        std::ranges::copy(colorMasks, block.masks);
        bitmapInfoSize += sizeof(colorMasks);
        break;
    case 24:
    case 32:
        break;
    default:
        Brv::InternalError(unitName);
    }
}

CDibHolder::CDibHolder(void* handle) :
    data(GlobalLock(handle)),
    handle(handle)
{
    if (data == nullptr) {
        Brv::GenerateCheck(Brv::ERR_NO_GDI_RESOURCE, L"", L"", L"");
    }
}

CDibHolder::~CDibHolder()
{
    GlobalUnlock(handle);
}

Brv::CSize BitmapTools::GetSize(const BITMAPINFOHEADER& header)
{
    const auto isSide = [](int side) { return side != 0 && side != INT_MIN; };
    Require(isSide(header.biWidth) && isSide(header.biHeight), unitName);
    return { std::abs(header.biWidth), std::abs(header.biHeight) };
}

int BitmapTools::GetXResolution(const BITMAPINFOHEADER& header)
{
    return dotsPerInch(header.biXPelsPerMeter);
}

int BitmapTools::GetYResolution(const BITMAPINFOHEADER& header)
{
    return dotsPerInch(header.biYPelsPerMeter);
}

BITMAPINFOHEADER BitmapTools::BitmapInfoHeader(void* dib)
{
    return *static_cast<const BITMAPINFOHEADER*>(CDibHolder(dib).Data());
}

Brv::CSize BitmapTools::GetSize(void* dib)
{
    return GetSize(BitmapInfoHeader(dib));
}

int BitmapTools::GetXResolution(void* dib)
{
    return GetXResolution(BitmapInfoHeader(dib));
}

int BitmapTools::GetYResolution(void* dib)
{
    return GetYResolution(BitmapInfoHeader(dib));
}
