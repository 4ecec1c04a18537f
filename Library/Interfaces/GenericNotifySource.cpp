#include "Interfaces/GenericNotifySource.h"

#include "BrevoObjects/RaisedFlag.h"

namespace {

constexpr const wchar_t* unitName = L"src/NotifyImpl";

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
    Brv::Require(!isDeleted, unitName, 52);
    sinks.Add(sink, priority);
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
    Brv::Require(!isDeleted, unitName, 101);
    const CObjectHold hold(this);
    isDeleted = true;
    sinks.ForEach([this](IGenericNotifySink* sink) { Brv::WarnOnError([&] { sink->NotifyDelete(this); }); });
    sinks.DeleteAll();
}

void CGenericNotifySourceImpl::sendChange(void (IGenericNotifySink::*event)(Brv::IObject*), const wchar_t* nestedTrace)
{
    if (isSending) {
        Brv::Trace(nestedTrace);
        return;
    }
    Brv::Require(!isDeleted, unitName, 21);
    const CObjectHold hold(this);
    const Brv::CRaisedFlag sending(isSending);
    sinks.ForEach([&](IGenericNotifySink* sink) { (sink->*event)(this); });
}
