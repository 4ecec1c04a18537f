// Device-independent bitmaps: a header, then the palette or the colour masks, then the pixels.
#pragma once

struct BITMAPINFOHEADER {
    unsigned biSize;
    int biWidth;
    // Negative when the first row is the top one.
    int biHeight;
    unsigned short biPlanes;
    unsigned short biBitCount;
    unsigned biCompression;
    unsigned biSizeImage;
    int biXPelsPerMeter;
    int biYPelsPerMeter;
    unsigned biClrUsed;
    unsigned biClrImportant;
};
static_assert(sizeof(BITMAPINFOHEADER) == 40);

struct RGBQUAD {
    unsigned char rgbBlue;
    unsigned char rgbGreen;
    unsigned char rgbRed;
    unsigned char rgbReserved;
};

struct BITMAPINFO {
    BITMAPINFOHEADER bmiHeader;
    // As many as the header says.
    RGBQUAD bmiColors[1];
};
