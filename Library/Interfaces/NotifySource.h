// Typed notification: an object tells the sinks advised on it about its changes, each through
// one method of the sink interface T.
//
//   class CText : public IText, public CNotifySourceImpl<INotifySource<ITextNotification>> { ... };
//
//   sinks   { Sink, Priority } ...     priorities descending, older first among equals
//
// Sinks may come and go while an event is sent: every sink that stays is called once, and a new
// one only when it stands after the one being called.
//
// Sinks are plain pointers: a sink unadvises itself before it goes. Use GenericNotifySource.h
// where sinks only need to know that something changed.
#pragma once

#include "BrevoObjects/Array.h"

template<class T>
class INotifySource : public virtual Brv::IObject {
public:
    using TSink = T;

    // Const, since an object that may only be read can be watched too.
    virtual void Advise(T* sink, int priority) const = 0;
    virtual void Unadvise(T* sink) const = 0;
};

template<class T>
class CNotifyList {
public:
    struct CListEntry {
        T* Sink;
        int Priority;
    };

    CNotifyList() = default;
    CNotifyList(const CNotifyList&) = delete;
    CNotifyList& operator=(const CNotifyList&) = delete;
    // A sink may drop the last reference to the object that calls it.
    ~CNotifyList() { DeleteAll(); }

    int Count() const { return entries.Size(); }
    T* Sink(int index) const { return entries[index].Sink; }

    // Gives the index of the new entry. A sink that is there already is an internal error.
    int Add(T* sink, int priority);
    // Gives the index that the sink had, or -1.
    int Delete(T* sink);
    // Ends all calls of ForEach, too.
    void DeleteAll();

    // Calls `action` with each sink, as described above. Calls nest.
    template<class TAction>
    void ForEach(TAction action);

private:
    // A call of ForEach on its way through the list, moved along when sinks before it come and go.
    struct CWalk {
        CNotifyList* List;
        int Index;
        CWalk* Outer;

        explicit CWalk(CNotifyList* list) : List(list), Index(0), Outer(list->innermostWalk) { list->innermostWalk = this; }
        ~CWalk()
        {
            if (List != nullptr) {
                List->innermostWalk = Outer;
            }
        }
        CWalk(const CWalk&) = delete;
        CWalk& operator=(const CWalk&) = delete;
    };

    Brv::CArray<CListEntry> entries;
    CWalk* innermostWalk = nullptr;

    int find(const T* sink) const;
    void moveWalksFrom(int index, int step);
};

template<class I>
class CNotifySourceImpl : public I {
public:
    void Advise(typename I::TSink* sink, int priority) const override { sinks.Add(sink, priority); }
    void Unadvise(typename I::TSink* sink) const override { sinks.Delete(sink); }

protected:
    // Sends one event: notifySinks(&ITextNotification::NotifyBeforeChange, this, index).
    // All sinks get the same arguments, so what one changes by reference the next one sees.
    template<class TEvent, class... TArguments>
    void notifySinks(TEvent event, TArguments&&... arguments) const
    {
        sinks.ForEach([&](typename I::TSink* sink) { (sink->*event)(arguments...); });
    }

private:
    mutable CNotifyList<typename I::TSink> sinks;
};

template<class T>
int CNotifyList<T>::Add(T* sink, int priority)
{
    Brv::Require(find(sink) == -1, L"Interfaces/Implementations/inc/NotifyImpl", 62);
    if (entries.IsEmpty()) {
        // Most objects have their owner as their only sink.
        entries.SetBufferSize(1);
    }
    int index = entries.Size();
    while (index > 0 && entries[index - 1].Priority < priority) {
        index--;
    }
    entries.InsertAt({ sink, priority }, index);
    moveWalksFrom(index, 1);
    return index;
}

template<class T>
int CNotifyList<T>::Delete(T* sink)
{
    const int index = find(sink);
    if (index != -1) {
        entries.DeleteAt(index);
        moveWalksFrom(index, -1);
    }
    return index;
}

template<class T>
void CNotifyList<T>::DeleteAll()
{
    entries.DeleteAll();
    while (innermostWalk != nullptr) {
        innermostWalk->List = nullptr;
        innermostWalk = innermostWalk->Outer;
    }
}

template<class T>
template<class TAction>
void CNotifyList<T>::ForEach(TAction action)
{
    if (entries.IsEmpty()) {
        return;
    }
    CWalk walk(this);
    do {
        action(entries[walk.Index].Sink);
        walk.Index++;
    } while (walk.List != nullptr && walk.Index < entries.Size());
}

template<class T>
int CNotifyList<T>::find(const T* sink) const
{
    int index = entries.Size() - 1;
    while (index >= 0 && entries[index].Sink != sink) {
        index--;
    }
    return index;
}

template<class T>
void CNotifyList<T>::moveWalksFrom(int index, int step)
{
    for (CWalk* walk = innermostWalk; walk != nullptr; walk = walk->Outer) {
        if (index <= walk->Index) {
            walk->Index += step;
        }
    }
}
