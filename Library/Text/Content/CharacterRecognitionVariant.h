// One alternative that the recognizer had for a character. What the numbers mean is the
// recognizer's; the document model keeps and archives them.
#pragma once

#include "ObjectLibrary/UnicodeString.h"

struct CCharacterRecognitionVariant {
    unsigned char FirstByte = 0;
    unsigned short Value = 0;
    unsigned char SecondByte = 0;
    // Archives keep only its low byte.
    int Number = 0;
    Brv::CUnicodeString Text;
};
