// The texts that number the paragraphs of lists.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/UnicodeString.h"

class CListHelper {
public:
    // Empties the number texts; they are built again on their next use.
    static void Deinitialize();

private:
    static constexpr int numberingStyleCount = 60;

    // For each numbering style the text of each number; empty until first used.
    static Brv::CArray<Brv::CUnicodeString, Brv::RuntimeHeap> numberTextByStyle[numberingStyleCount];
    static bool isInitialized;
};
