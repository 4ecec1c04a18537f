// The part of every style storage that tells clients about changes of its styles. The styles
// report through it and find each other through its storage.
//
// Role changes reach the storage's own register of styles by role at all times, silent or not.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Formatting/IStyleStorage.h"

class CStyleStorageNotifySource : public CNotifySourceImpl<INotifySource<IStyleStorageNotification>> {
public:
    explicit CStyleStorageNotifySource(IStyleStorage* storage = nullptr) : storage(storage) {}
    CStyleStorageNotifySource(const CStyleStorageNotifySource&) = delete;
    CStyleStorageNotifySource& operator=(const CStyleStorageNotifySource&) = delete;

    // The storage that this source is a part of, or null.
    IStyleStorage* Storage() const { return storage; }
    // What the styles hold of their storage: characters, undo events and clients can hold them longer.
    COwnerLink<CStyleStorageNotifySource> Link() const { return anchor.Link(); }

    // Take a style out of the storage's register of styles by role, and put it in.
    virtual void UnregisterStyleRole(IParagraphStyle*) {}
    virtual void RegisterStyleRole(IParagraphStyle*) {}

    // Stopping does not nest, and what happens meanwhile is never sent.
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
    IStyleStorage* const storage;
    bool isStopped = false;
    const COwnerAnchor<CStyleStorageNotifySource> anchor{ this };

    template<class TEvent, class... TArguments>
    void send(TEvent event, TArguments... arguments);
};
