// The part of every style storage that tells clients about changes of its styles. The styles
// hold a pointer to it and report through it.
//
// While a storage makes a new style out of several steps it is silent, then reports one
// addition:
//
//   {
//       const CStyleStorageNotifySource::CSilence silence(*this);
//       ... create the style, copy, set fields ...
//   }
//   SendNotifyAfterFontStyleAdd(style);
//
// Role changes reach the storage's own register of styles by role at all times, silent or not.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Text/Formatting/IStyleStorage.h"

class CStyleStorageNotifySource : public CNotifySourceImpl<INotifySource<IStyleStorageNotification>> {
public:
    class CSilence;

    // Take a style out of the storage's register of styles by role, and put it in.
    virtual void UnregisterStyleRole(IParagraphStyle*) {}
    virtual void RegisterStyleRole(IParagraphStyle*) {}

    // Stopping does not nest, and what happens meanwhile is never sent. Use CSilence wherever
    // something between the two can fail.
    void StopSendNotify();
    void ResumeSendNotify();

    void SendNotifyAfterFontStyleChange(IFontStyle* style, unsigned formattingFields, unsigned overriddenFields);
    void SendNotifyAfterFontStyleAdd(IFontStyle* style);
    void SendNotifyAfterParagraphStyleChange(IParagraphStyle* style, unsigned fields);
    void SendNotifyAfterParagraphStyleAdd(IParagraphStyle* style);
    void SendNotifyBeforeParagraphRoleChange(IParagraphStyle* style);
    void SendNotifyAfterParagraphRoleChange(IParagraphStyle* style);
    void SendNotifyAfterNameChange(IParagraphStyle* style);

private:
    bool isStopped = false;

    template<class TEvent, class... TArguments>
    void send(TEvent event, const TArguments&... arguments);
};

// Stops the sending for the life of the scope, also when an exception ends it.
class CStyleStorageNotifySource::CSilence {
public:
    explicit CSilence(CStyleStorageNotifySource& source) : source(source) { source.StopSendNotify(); }
    ~CSilence() { source.isStopped = false; }
    CSilence(const CSilence&) = delete;
    CSilence& operator=(const CSilence&) = delete;

private:
    CStyleStorageNotifySource& source;
};
