// An object of the program's own, edited the way all objects of the library are: it records
// the edit for undo, changes, and tells its sinks.
#pragma once

#include "Interfaces/IPropertySet.h"
#include "Interfaces/NotifySource.h"
#include "Interfaces/SerializationUndoEvent.h"
#include "Interfaces/Undoable.h"
#include "ObjectLibrary/ClassRegistry.h"

class CDocumentNotes;

class INotesNotification {
public:
    virtual void NotifyAfterChange(const CDocumentNotes& notes) = 0;

protected:
    ~INotesNotification() = default;
};

// Notes about a scanned document, kept in one of the library's property sets.
class CDocumentNotes : public CNotifySourceImpl<INotifySource<INotesNotification>>, public IUndoable {
public:
    void AttachUndoStack(IUndoStack* stack) override { undoStack = stack; }
    IUndoStack* GetUndoStack() const override { return undoStack; }

    const IPropertySet* Properties() const { return properties; }

    void Set(const Brv::CUnicodeString& name, Brv::IObject* value)
    {
        CSerializationUndoEvent<CDocumentNotes>::AddToStack(undoStack, this);
        properties->SetProperty(name, value);
        notifySinks(&INotesNotification::NotifyAfterChange, *this);
    }

    void Serialize(Brv::CArchive& archive) override { properties->Serialize(archive); }

    // The undo event saves the notes before an edit and loads them again to take it back.
    void SerializeForUndo(Brv::CArchive& archive)
    {
        Serialize(archive);
        if (archive.IsLoading()) {
            notifySinks(&INotesNotification::NotifyAfterChange, *this);
        }
    }

private:
    const Brv::CPtr<IPropertySet> properties = Brv::CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
    Brv::CPtr<IUndoStack> undoStack;
};
