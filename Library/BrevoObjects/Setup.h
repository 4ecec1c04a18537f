// Settings with a type and a built-in default.
//
//   static CCacheSetup<CUnicodeString> fontName(L"Engine\\DebugOptions", L"DefaultFontName",
//       L"Times New Roman", UserSetup, DefaultRegistryView);
//
// CSetup asks the store each time. CCacheSetup asks it once: unread -> read, by the first Get
// that succeeds or by any Set, and never back; what others store later is not seen.
#pragma once

#include "ObjectLibrary/Memory.h"
#include "ObjectLibrary/SetupBase.h"

#include <utility>

namespace Brv {

template<class T>
class CSetup : public CSetupBase {
public:
    CSetup(const CUnicodeString& keyPath, const CUnicodeString& valueName, T defaultValue, TSetupType type,
        TSetupRegistryView view) :
        CSetupBase(keyPath, valueName, type, view),
        defaultValue(std::move(defaultValue))
    {
    }

    CUnicodeString GetDefaultString() const override { return ConvertToString(defaultValue); }
    virtual T Get() { return ConvertFromString(GetString()); }
    virtual void Set(T value) { SetString(ConvertToString(std::move(value))); }
    // Texts stand for themselves; another type specialises the two.
    virtual T ConvertFromString(CUnicodeString text) const { return text; }
    virtual CUnicodeString ConvertToString(T value) const { return value; }

private:
    T defaultValue;
};

template<class T>
class CCacheSetup : public CSetup<T> {
public:
    using CSetup<T>::CSetup;

    T Get() override;
    void Set(T value) override;

private:
    T cachedValue = T();
    bool isRead = false;
};

template<class T>
T CCacheSetup<T>::Get()
{
    const CCriticalSectionLock lock(getCacheSetupSection());
    if (!isRead) {
        const CMemoryManagerSwitcher defaultManager(nullptr);
        cachedValue = CSetup<T>::Get();
        isRead = true;
    }
    return cachedValue;
}

template<class T>
void CCacheSetup<T>::Set(T value)
{
    const CCriticalSectionLock lock(getCacheSetupSection());
    const CMemoryManagerSwitcher defaultManager(nullptr);
    // Through its text: the caller's value may lie in memory that goes before the setting.
    cachedValue = this->ConvertFromString(this->ConvertToString(value).OwnCopy());
    isRead = true;
    CSetup<T>::Set(std::move(value));
}

} // namespace Brv
