#include "Text/Formatting/ListHelper.h"

constinit Brv::CArray<Brv::CUnicodeString, Brv::RuntimeHeap> CListHelper::numberTextByStyle[numberingStyleCount];
constinit bool CListHelper::isInitialized = false;

void CListHelper::Deinitialize()
{
    for (auto& texts : numberTextByStyle) {
        texts.FreeBuffer();
    }
    isInitialized = false;
}
