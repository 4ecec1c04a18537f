// The owner of one object made with `new`, until it hands the object on.
#pragma once

#include "ObjectLibrary/Errors.h"

#include <utility>

template<class T>
class CPtrOwner {
public:
    explicit CPtrOwner(T* object = nullptr) noexcept : object(object) {}
    CPtrOwner(const CPtrOwner&) = delete;
    CPtrOwner& operator=(const CPtrOwner&) = delete;
    ~CPtrOwner() { delete object; }

    T* Ptr() const { return object; }
    // The object belongs to the caller from here on.
    T* Release() noexcept { return std::exchange(object, nullptr); }

    // Only while there is an object.
    T& operator*() const
    {
        Brv::Require(object != nullptr, L"PtrOwner");
        return *object;
    }
    T* operator->() const { return &**this; }

private:
    T* object;
};
