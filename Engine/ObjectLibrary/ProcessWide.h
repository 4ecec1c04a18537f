// State that the whole process shares, such as its tables of classes and handles.
#pragma once

#include "ObjectLibrary/Memory.h"

namespace Brv {

// The one T, made on first demand. It is never destroyed, since static objects of every module
// use it until the very end, and it belongs to the default manager whoever asks first.
template<class T>
T& ProcessWide()
{
    static T* const instance = [] {
        const CMemoryManagerSwitcher defaultManager(nullptr);
        return new T;
    }();
    return *instance;
}

} // namespace Brv
