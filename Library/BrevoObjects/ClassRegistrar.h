// Static objects that make a class creatable by name for as long as its module is loaded:
//
//   static const Brv::CClassRegistrar<CMyClass> registrar(L"My.Class");
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/CriticalSection.h"
#include "ObjectLibrary/Memory.h"

#include <typeinfo>
#include <utility>

namespace Brv {

// Every creation gives a new object.
template<class T>
class CClassRegistrar {
public:
    explicit CClassRegistrar(const wchar_t* className) :
        name(className)
    {
        RegisterCreateObjectFunction(createObject, typeid(T), name);
    }
    ~CClassRegistrar() { UnregisterCreateObjectFunction(typeid(T)); }
    CClassRegistrar(const CClassRegistrar&) = delete;
    CClassRegistrar& operator=(const CClassRegistrar&) = delete;

    static CPtr<IObject> createObject() { return CPtr<IObject>(new T); }

private:
    CUnicodeString name;
};

// Every creation gives the one shared object, made on first demand and kept until unload.
template<class T>
class CSingletonClassRegistrar {
public:
    explicit CSingletonClassRegistrar(const wchar_t* className)
    {
        InitializeCriticalSection(&singletonLock);
        RegisterCreateObjectFunction(createObject, typeid(T), className);
    }
    ~CSingletonClassRegistrar()
    {
        if (theObject != nullptr) {
            std::exchange(theObject, nullptr)->ReleaseReference();
        }
        DeleteCriticalSection(&singletonLock);
        UnregisterCreateObjectFunction(typeid(T));
    }
    CSingletonClassRegistrar(const CSingletonClassRegistrar&) = delete;
    CSingletonClassRegistrar& operator=(const CSingletonClassRegistrar&) = delete;

    static CPtr<IObject> createObject()
    {
        const CCriticalSectionLock lock(&singletonLock);
        if (theObject == nullptr) {
            // The object outlives any scratch manager in force at the moment.
            const CMemoryManagerSwitcher defaultManager(nullptr);
            theObject = new T;
            theObject->AddReference();
        }
        return CPtr<IObject>(theObject);
    }

private:
    static inline constinit CRITICAL_SECTION singletonLock = {};
    // Counted by hand: a CPtr could be destroyed before the registrar that lets the object go.
    static inline constinit IObject* theObject = nullptr;
};

} // namespace Brv

// Makes an older name lead to a registered class; never undone.
class CAdditionalClassNameRegistrar {
public:
    CAdditionalClassNameRegistrar(const wchar_t* className, const wchar_t* additionalName)
    {
        Brv::RegisterAdditionalClassName(className, additionalName);
    }
};
