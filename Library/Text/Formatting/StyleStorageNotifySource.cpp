/*
 * Passes the reports of styles on to the sinks, with the storage as the first argument of each
 * event. A role change takes two calls as a pair: the first reports and then takes the style out
 * of the register of roles, the second files it again and then reports. The role and level have to
 * change between the two.
 */
#include "Text/Formatting/StyleStorageNotifySource.h"

namespace {

constexpr const wchar_t* unitName = L"Text/StyleStorageNotifySource";

} // namespace

void CStyleStorageNotifySource::StopSendNotify()
{
    // Stops don't nest: a second one before a resume is an internal error.
    Brv::Require(!isStopped, unitName);
    isStopped = true;
}

void CStyleStorageNotifySource::ResumeSendNotify()
{
    Brv::Require(isStopped, unitName);
    isStopped = false;
}

template<class TEvent, class... TArguments>
void CStyleStorageNotifySource::send(TEvent event, TArguments... arguments)
{
    // Reports made while stopped are dropped, not kept for later.
    if (!isStopped) {
        notifySinks(event, storage, arguments...);
    }
}

void CStyleStorageNotifySource::SendNotifyAfterFontStyleChange(IFontStyle* style, unsigned formattingFields,
    unsigned overriddenFields)
{
    send(&IStyleStorageNotification::NotifyAfterFontStyleChange, style, formattingFields, overriddenFields);
}

void CStyleStorageNotifySource::SendNotifyAfterFontStyleAdd(IFontStyle* style)
{
    send(&IStyleStorageNotification::NotifyAfterFontStyleAdd, style);
}

void CStyleStorageNotifySource::SendNotifyAfterParagraphStyleChange(IParagraphStyle* style, unsigned fields)
{
    send(&IStyleStorageNotification::NotifyAfterParagraphStyleChange, style, fields);
}

void CStyleStorageNotifySource::SendNotifyAfterParagraphStyleAdd(IParagraphStyle* style)
{
    send(&IStyleStorageNotification::NotifyAfterParagraphStyleAdd, style);
}

// Sinks see the register as it is while the style still has its old role ...
void CStyleStorageNotifySource::SendNotifyBeforeParagraphRoleChange(IParagraphStyle* style)
{
    send(&IStyleStorageNotification::NotifyBeforeParagraphRoleChange, style);
    // Not part of send, so it happens also while reports are stopped. Otherwise the style would
    // stay filed under its old role.
    UnregisterStyleRole(style);
}

// ... and as it is with the new one.
void CStyleStorageNotifySource::SendNotifyAfterParagraphRoleChange(IParagraphStyle* style)
{
    RegisterStyleRole(style);
    send(&IStyleStorageNotification::NotifyAfterParagraphRoleChange, style);
}

void CStyleStorageNotifySource::SendNotifyAfterNameChange(IParagraphStyle* style)
{
    send(&IStyleStorageNotification::NotifyAfterNameChange, style);
}
