// Typed notification: an object tells the sinks advised on it about its changes, each through
// one method of the sink interface T.
//
//   class CText : public IText, public CNotifySourceImpl<INotifySource<ITextNotification>> { ... };
//
//   sinks   { Sink, Priority } ...     priorities descending, older first among equals
//
// Sinks are plain pointers: a sink unadvises itself before it goes. Use GenericNotifySource.h
// where sinks only need to know that something changed.
#pragma once

#include "BrevoObjects/Array.h"

#include <functional>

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

    int Count() const { return entries.Size(); }
    T* Sink(int index) const { return entries[index].Sink; }

    // Gives the index of the new entry. A sink that is there already is an internal error.
    int Add(T* sink, int priority);
    // Gives the index that the sink had, or -1.
    int Delete(T* sink);
    void DeleteAll() { entries.DeleteAll(); }

private:
    Brv::CArray<CListEntry> entries;

    int find(const T* sink) const;
};

template<class I>
class CNotifySourceImpl : public I {
public:
    void Advise(typename I::TSink* sink, int priority) const override { sinks.Add(sink, priority); }
    void Unadvise(typename I::TSink* sink) const override { sinks.Delete(sink); }

protected:
    // Sends one event: notifySinks(&ITextNotification::NotifyBeforeChange, this, index).
    // The list is read as it stands at every step. So when a sink unadvises itself while it is
    // called, the next one misses this event; when it advises a sink that goes before it, it is
    // called twice.
    template<class TEvent, class... TArguments>
    void notifySinks(TEvent event, const TArguments&... arguments) const
    {
        for (int i = 0; i < sinks.Count(); i++) {
            std::invoke(event, sinks.Sink(i), arguments...);
        }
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
    return index;
}

template<class T>
int CNotifyList<T>::Delete(T* sink)
{
    const int index = find(sink);
    if (index != -1) {
        entries.DeleteAt(index);
    }
    return index;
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
