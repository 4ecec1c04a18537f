// Untyped notification: a sink learns that an object is about to change, has changed, or goes.
//
// Sinks may come and go while an event is sent (see NotifySource.h). Events sent from inside an
// event are dropped. The event of the object's end is sent exactly once.
#pragma once

#include "Interfaces/NotifySource.h"

class IGenericNotifySink {
public:
    virtual void NotifyBeforeChange(Brv::IObject*) {}
    virtual void NotifyAfterChange(Brv::IObject*) {}
    // The object may already be in its destructor: no sink can keep it alive.
    virtual void NotifyDelete(Brv::IObject*) {}

protected:
    ~IGenericNotifySink() = default;
};

class IGenericNotifySource : public virtual Brv::IObject {
public:
    virtual void GenericAdvise(IGenericNotifySink* sink, int priority) const = 0;
    virtual void GenericUnadvise(IGenericNotifySink* sink) const = 0;
};

class CGenericNotifySourceImpl : public IGenericNotifySource {
public:
    void GenericAdvise(IGenericNotifySink* sink, int priority) const override;
    void GenericUnadvise(IGenericNotifySink* sink) const override { sinks.Delete(sink); }
    ~CGenericNotifySourceImpl() override;

    // The owner sends these around each of its changes. An owner that is counted lives at least
    // until the call ends, even when a sink drops the last reference to it.
    void SendGenericBeforeChangeNotify();
    void SendGenericAfterChangeNotify();
    // For the owner's destructor, while the object is still whole. Sinks can't stop the end of
    // the object: an error of one is reported, and the others are told all the same.
    void SendGenericDeleteNotify();

private:
    mutable CNotifyList<IGenericNotifySink> sinks;
    bool isDeleted = false;
    bool isSending = false;

    void sendChange(void (IGenericNotifySink::*event)(Brv::IObject*), const wchar_t* nestedTrace);
};
