/*
 * Takes new GUIDs from COM and turns a failure code into an exception, so a failed call never
 * hands out the GUID_NULL it started from.
 */
#include "Interfaces/GuidHelper.h"

#include "ObjectLibrary/Errors.h"

GUID CGuidHelper::CreateGuid()
{
    GUID guid = GUID_NULL;
    const int result = CoCreateGuid(&guid);
    if (result < 0) {
        Brv::ThrowCOMException(result);
    }
    return guid;
}

Brv::CUnicodeString CGuidHelper::CreateGuidString()
{
    wchar_t text[128];
    const int written = StringFromGUID2(CreateGuid(), text, 128);
    // The terminator counts.
    Brv::Require(written > 1, L"Text/GuidHelper");
    return Brv::CUnicodeString(text, written - 1);
}
