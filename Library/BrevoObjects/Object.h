// Counted objects and the pointers that hold them.
//
// Every object of the document model is an IObject: interfaces derive from it virtually,
// so that an object with several interfaces has one count. A new object, copies included,
// has count 0; the CPtr that drops the last reference destroys it.
#pragma once

#include "BrevoObjects/BitwiseMovable.h"
#include "ObjectLibrary/Errors.h"
#include "ObjectLibrary/Interlocked.h"

#include <type_traits>
#include <utility>

namespace Brv {

class CArchive;

class IObject {
public:
    IObject() noexcept = default;
    IObject(const IObject&) noexcept {}
    IObject& operator=(const IObject&) noexcept { return *this; }

    // Writes or reads the object's own archive form, by the archive's direction.
    virtual void Serialize(CArchive&) { InternalError(L"BrevoObjects/Inc/Object", 23); }
    virtual ~IObject() = default;

    int ReferenceCount() const { return __atomic_load_n(&referenceCount, __ATOMIC_ACQUIRE); }
    void AddReference() const noexcept { InterlockedIncrement(&referenceCount); }
    void ReleaseReference() const
    {
        if (InterlockedDecrement(&referenceCount) == 0) {
            delete this;
        }
    }
    // Gives back a reference that was taken while the object was not owned by anyone, as
    // in its own destructor: never destroys it.
    void ReleaseReferenceKeepingObject() const noexcept { InterlockedDecrement(&referenceCount); }

private:
    mutable int referenceCount = 0;
};

// An intrusive counted reference, possibly null.
template<class T>
class CPtr {
public:
    constexpr CPtr() noexcept = default;
    constexpr CPtr(std::nullptr_t) noexcept {}
    CPtr(T* object) noexcept : object(object) { addReference(); }
    CPtr(const CPtr& other) noexcept : object(other.object) { addReference(); }
    CPtr(CPtr&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    CPtr(const CPtr<U>& other) noexcept : object(other.Ptr())
    {
        addReference();
    }
    ~CPtr() { release(object); }

    // The new reference is taken before the old one goes, so assigning the same object is safe.
    CPtr& operator=(const CPtr& other)
    {
        CPtr(other).Swap(*this);
        return *this;
    }
    CPtr& operator=(CPtr&& other)
    {
        CPtr(std::move(other)).Swap(*this);
        return *this;
    }

    T* Ptr() const { return object; }
    operator T*() const { return object; }
    T* operator->() const
    {
        Require(object != nullptr, L"BrevoObjects/Inc/Object", 272);
        return object;
    }
    T& operator*() const
    {
        Require(object != nullptr, L"BrevoObjects/Inc/Object", 265);
        return *object;
    }
    void Swap(CPtr& other) noexcept { std::swap(object, other.object); }

private:
    T* object = nullptr;

    void addReference() const noexcept
    {
        if (object != nullptr) {
            static_cast<const IObject*>(object)->AddReference();
        }
    }
    static void release(T* object)
    {
        if (object != nullptr) {
            static_cast<const IObject*>(object)->ReleaseReference();
        }
    }
};

template<class T>
struct CIsBitwiseMovable<CPtr<T>> : std::true_type {};

// A reference to a shared body that is made private before a change.
template<class T>
class CCopyOnWritePtr : public CPtr<T> {
public:
    using CPtr<T>::CPtr;

    // The body, held by this pointer alone; cloned first when others hold it too.
    T* CopyOnWrite()
    {
        T* const body = this->Ptr();
        Require(body != nullptr, L"BrevoObjects/Inc/Object", 400);
        if (body->ReferenceCount() != 1) {
            CPtr<T>(new T(*body)).Swap(*this);
        }
        return this->Ptr();
    }
};

template<class T>
struct CIsBitwiseMovable<CCopyOnWritePtr<T>> : std::true_type {};

// A base for objects that are freed through a pointer to it but never counted.
class CFastObject {
public:
    virtual ~CFastObject() = default;
};

// The object as a T; null and any other class are an internal error.
template<class T>
T* CheckedCast(IObject* object)
{
    T* const result = dynamic_cast<T*>(object);
    Require(result != nullptr, L"BrevoObjects/Inc/Errors", 141);
    return result;
}

template<class T>
const T* CheckedCast(const IObject* object)
{
    return CheckedCast<T>(const_cast<IObject*>(object));
}

} // namespace Brv
