// The way from a part back to its owner, for parts that clients, undo events or other objects can
// hold longer than the owner lives. The link then leads nowhere, and nothing is kept alive by it.
//
//   class COwner { COwnerAnchor<COwner> anchor{ this }; ... };      hands out anchor.Link()
//   class CPart  { const COwnerLink<COwner> owner; ... };           owner.Get(unitName)->DoThis()
#pragma once

#include "BrevoObjects/Object.h"

// What the anchor and its links share.
template<class T>
struct COwnerPlace : Brv::IObject {
    T* Owner;

    explicit COwnerPlace(T* owner) : Owner(owner) {}
};

template<class T>
class COwnerLink {
public:
    // Leads nowhere.
    COwnerLink() = default;
    explicit COwnerLink(COwnerPlace<T>* place) : place(place) {}

    // Null when there is no owner, or no longer.
    T* Find() const { return place != nullptr ? place->Owner : nullptr; }
    // Whether there was an owner that has gone.
    bool IsBroken() const { return place != nullptr && place->Owner == nullptr; }
    // The owner, which must be there.
    T* Get(Brv::CErrorUnit unit, int line = __builtin_LINE()) const
    {
        T* const owner = Find();
        Brv::Require(owner != nullptr, unit, line);
        return owner;
    }

private:
    Brv::CPtr<COwnerPlace<T>> place;
};

// A member of the owner, best the last one: its end breaks all links before other members go.
template<class T>
class COwnerAnchor {
public:
    explicit COwnerAnchor(T* owner) : owner(owner) {}
    COwnerAnchor(const COwnerAnchor&) = delete;
    COwnerAnchor& operator=(const COwnerAnchor&) = delete;
    ~COwnerAnchor()
    {
        if (place != nullptr) {
            place->Owner = nullptr;
        }
    }

    T* Owner() const { return owner; }
    COwnerLink<T> Link() const
    {
        // Many owners never have a part that asks.
        if (place == nullptr) {
            place = new COwnerPlace<T>(owner);
        }
        return COwnerLink<T>(place);
    }

private:
    T* const owner;
    mutable Brv::CPtr<COwnerPlace<T>> place;
};

// The link to an owner that must be there, and gives it by its own Link().
template<class T>
COwnerLink<T> LinkTo(const T* owner, Brv::CErrorUnit unit, int line = __builtin_LINE())
{
    Brv::Require(owner != nullptr, unit, line);
    return owner->Link();
}
