// A doubly linked list whose objects are the nodes themselves, for objects that change
// their place or leave the list at any time.
//
//   class CWindow : public Brv::CListNode<CWindow, Brv::CList<CWindow>> { ... };
//
//   list: first -> node <-> node <-> node <- last       each node knows its list
//
// The list owns its nodes and deletes them with itself. A node is in one list at most:
// adding it takes it out of the one before, destroying it takes it out as well.
#pragma once

#include "ObjectLibrary/Errors.h"

#include <utility>

namespace Brv {

class CListBase;

class CListNodeBase {
public:
    CListNodeBase() noexcept = default;
    CListNodeBase(const CListNodeBase&) = delete;
    CListNodeBase& operator=(const CListNodeBase&) = delete;
    virtual ~CListNodeBase() { Detach(); }

    // Takes the node out of its list, if it is in one; the caller owns it from here on.
    void Detach() noexcept;

protected:
    CListBase* list = nullptr;
    CListNodeBase* previous = nullptr;
    CListNodeBase* next = nullptr;

    friend class CListBase;
};

class CListBase {
public:
    CListBase() noexcept = default;
    CListBase(const CListBase&) = delete;
    CListBase& operator=(const CListBase&) = delete;
    virtual ~CListBase() { DeleteAll(); }

    bool IsEmpty() const { return first == nullptr; }
    int NumberOfChildren() const;
    void DeleteAll();

    // Raises an internal error when the links are not as described above.
    void Check() const;

protected:
    CListNodeBase* first = nullptr;
    CListNodeBase* last = nullptr;

    // Puts the node before a node of this list, or at the end when that is null.
    void insert(CListNodeBase* node, CListNodeBase* before) noexcept;

    friend class CListNodeBase;
};

template<class T>
class CList : public CListBase {
public:
    T* First() const { return static_cast<T*>(first); }
    T* Last() const { return static_cast<T*>(last); }

    // The list owns the node from here on. `other` is a node of this list.
    void AddFirst(T* node) { insert(node, first); }
    void AddLast(T* node) { insert(node, nullptr); }
    void InsertBefore(T* node, T* other) { insert(node, other); }
    void InsertAfter(T* node, T* other) { insert(node, other->Next()); }
};

template<class T, class TList>
class CListNode : public CListNodeBase {
public:
    TList* List() const { return static_cast<TList*>(list); }
    T* Previous() const { return static_cast<T*>(previous); }
    T* Next() const { return static_cast<T*>(next); }
};

inline void CListNodeBase::Detach() noexcept
{
    if (list == nullptr) {
        return;
    }
    (previous == nullptr ? list->first : previous->next) = next;
    (next == nullptr ? list->last : next->previous) = previous;
    list = nullptr;
    previous = nullptr;
    next = nullptr;
}

inline int CListBase::NumberOfChildren() const
{
    int count = 0;
    for (const CListNodeBase* node = first; node != nullptr; node = node->next) {
        count++;
    }
    return count;
}

inline void CListBase::DeleteAll()
{
    while (first != nullptr) {
        delete first;
    }
}

inline void CListBase::insert(CListNodeBase* node, CListNodeBase* before) noexcept
{
    if (node == before) {
        return;
    }
    node->Detach();
    node->list = this;
    node->next = before;
    node->previous = std::exchange(before == nullptr ? last : before->previous, node);
    (node->previous == nullptr ? first : node->previous->next) = node;
}

inline void CListBase::Check() const
{
    const CListNodeBase* previous = nullptr;
    for (const CListNodeBase* node = first; node != nullptr; node = node->next) {
        Require(node->list == this && node->previous == previous, L"List");
        previous = node;
    }
    Require(last == previous, L"List");
}

} // namespace Brv
