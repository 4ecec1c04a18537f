/*
 * Reads and writes one text value below the current user's root, going to the store on each call
 * and keeping no copy of the text. The actions always report success themselves, so an error that
 * `check` raises comes from the store's own loading, locking or saving.
 */
#include "ObjectLibrary/SetupBase.h"

#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/LastError.h"
#include "ObjectLibrary/RegistryStore.h"

namespace Brv {

namespace {

constexpr const wchar_t* userRoot = L"HKCU\\";

void check(unsigned error)
{
    if (error != ERROR_SUCCESS) {
        RaiseSystemError(error);
    }
}

} // namespace

CSetupBase::CSetupBase(const CUnicodeString& keyPath, const CUnicodeString& valueName, TSetupType type, TSetupRegistryView view) :
    keyPath(keyPath),
    valueName(valueName),
    type(type),
    view(view)
{
}

// A missing key, a missing value and a value that is not well-formed text all lead to the default;
// none of them is an error.
CUnicodeString CSetupBase::GetString() const
{
    CUnicodeString text;
    bool isStored = false;
    check(ReadRegistryStore([&](CRegistryStore& store) {
        const CRegistryValues* const values = store.Find(userRoot + keyPath);
        if (values != nullptr) {
            const auto value = values->find(valueName);
            isStored = value != values->end() && value->second.GetText(text);
        }
        return ERROR_SUCCESS;
    }));
    return isStored ? text : GetDefaultString();
}

void CSetupBase::SetString(const CUnicodeString& text)
{
    check(ChangeRegistryStore([&](CRegistryStore& store) {
        store.Create(userRoot + keyPath).insert_or_assign(valueName.OwnCopy(), CRegistryValue::OfText(text));
        return ERROR_SUCCESS;
    }));
}

CRITICAL_SECTION* getCacheSetupSection()
{
    static CRITICAL_SECTION section;
    // A static local is initialized once even when threads race, so the section is ready before
    // any caller gets its address.
    static const bool isReady = (InitializeCriticalSection(&section), true);
    static_cast<void>(isReady);
    return &section;
}

} // namespace Brv
