// The part of every style storage that tells clients about changes of its styles. The styles
// report through it and find each other through its storage.
//
// Role changes reach the storage's own register of styles by role at all times, silent or not.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Text/Formatting/IStyleStorage.h"

class CStyleStorageNotifySource : public CNotifySourceImpl<INotifySource<IStyleStorageNotification>> {
public:
    class CLink;

    explicit CStyleStorageNotifySource(IStyleStorage* storage = nullptr);
    CStyleStorageNotifySource(const CStyleStorageNotifySource&) = delete;
    CStyleStorageNotifySource& operator=(const CStyleStorageNotifySource&) = delete;
    ~CStyleStorageNotifySource() override;

    // The storage that this source is a part of, or null.
    IStyleStorage* Storage() const { return storage; }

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
    const Brv::CPtr<CLink> link;
    bool isStopped = false;

    template<class TEvent, class... TArguments>
    void send(TEvent event, const TArguments&... arguments);
};

// What the styles hold of their storage. Characters, undo events and clients can hold a style
// longer than the storage lives: then there is no source, and asking for it is an internal error.
class CStyleStorageNotifySource::CLink : public Brv::IObject {
public:
    explicit CLink(CStyleStorageNotifySource* source) : source(source) {}

    static const Brv::CPtr<CLink>& Of(const CStyleStorageNotifySource* source, const wchar_t* unitName, int line)
    {
        Brv::Require(source != nullptr, unitName, line);
        return source->link;
    }
    CStyleStorageNotifySource& Source(const wchar_t* unitName, int line) const
    {
        Brv::Require(source != nullptr, unitName, line);
        return *source;
    }
    bool IsOf(const CStyleStorageNotifySource& other) const { return source == &other; }
    void Break() { source = nullptr; }

private:
    CStyleStorageNotifySource* source;
};
