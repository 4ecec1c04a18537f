#include "Interfaces/GenericNotifySource.h"

#include "BrevoObjects/RaisedFlag.h"

namespace {

constexpr const wchar_t* source = L"src/NotifyImpl";

// Keeps an object whole while sinks take and drop references to it. An object that nobody
// counts, as one in its destructor or held by value, is not destroyed by the last of them.
class CObjectHold {
public:
    explicit CObjectHold(const Brv::IObject* object) :
        object(object), isCounted(object->ReferenceCount() > 0)
    {
        object->AddReference();
    }
    ~CObjectHold()
    {
        if (isCounted) {
            object->ReleaseReference();
        } else {
            object->ReleaseReferenceKeepingObject();
        }
    }
    CObjectHold(const CObjectHold&) = delete;
    CObjectHold& operator=(const CObjectHold&) = delete;

private:
    const Brv::IObject* object;
    bool isCounted;
};

} // namespace

void CGenericNotifySourceImpl::GenericAdvise(IGenericNotifySink* sink, int priority) const
{
    Brv::Require(!isDeleted, source, 52);
    if (sinks.Add(sink, priority) <= runningIndex) {
        runningIndex++;
    }
}

void CGenericNotifySourceImpl::GenericUnadvise(IGenericNotifySink* sink) const
{
    const int index = sinks.Delete(sink);
    if (index != -1 && index <= runningIndex) {
        runningIndex--;
    }
}

CGenericNotifySourceImpl::~CGenericNotifySourceImpl()
{
    if (!isDeleted) {
        Brv::WarnOnError([this] { SendGenericDeleteNotify(); });
    }
}

void CGenericNotifySourceImpl::SendGenericBeforeChangeNotify()
{
    sendChange(&IGenericNotifySink::NotifyBeforeChange,
        L"CGenericNotifySourceImpl: Ingoring nested SendGenericBeforeChangeNotify()");
}

void CGenericNotifySourceImpl::SendGenericAfterChangeNotify()
{
    sendChange(&IGenericNotifySink::NotifyAfterChange,
        L"CGenericNotifySourceImpl: Ingoring nested SendGenericAfterChangeNotify()");
}

void CGenericNotifySourceImpl::SendGenericDeleteNotify()
{
    if (isSending) {
        Brv::Trace(L"CGenericNotifySourceImpl: Object is destroyed inside notification loop");
    }
    Brv::Require(!isDeleted, source, 101);
    const CObjectHold hold(this);
    isDeleted = true;
    for (runningIndex = 0; runningIndex < sinks.Count(); runningIndex++) {
        Brv::WarnOnError([this] { sinks.Sink(runningIndex)->NotifyDelete(this); });
    }
    sinks.DeleteAll();
}

void CGenericNotifySourceImpl::sendChange(void (IGenericNotifySink::*event)(Brv::IObject*), const wchar_t* nestedTrace)
{
    if (isSending) {
        Brv::Trace(nestedTrace);
        return;
    }
    Brv::Require(!isDeleted, source, 21);
    const CObjectHold hold(this);
    const Brv::CRaisedFlag sending(isSending);
    for (runningIndex = 0; !isDeleted && runningIndex < sinks.Count(); runningIndex++) {
        (sinks.Sink(runningIndex)->*event)(this);
    }
}
