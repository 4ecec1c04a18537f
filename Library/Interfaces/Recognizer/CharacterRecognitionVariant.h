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

    // The one form for both text models.
    void Serialize(Brv::CArchive& archive);
    // As the earlier one had it first.
    void SerializeWithoutValue(Brv::CArchive& archive);
};
