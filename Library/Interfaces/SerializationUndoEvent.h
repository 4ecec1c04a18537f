// Undoes any change of a small object by bringing back a snapshot of the whole object.
//
// T is counted and writes and reads its whole undoable state in a virtual
// SerializeForUndo(Brv::CArchive&). It records just before each change:
//
//   CSerializationUndoEvent<CMyParams>::AddToStack(GetUndoStack(), this);
#pragma once

#include "BrevoObjects/MemoryArchive.h"
#include "Interfaces/MergingUndoEvent.h"

template<class T>
class CSerializationUndoEvent : public CMergingUndoEvent<CSerializationUndoEvent<T>, T> {
public:
    explicit CSerializationUndoEvent(T* object);

    // A run of changes to one object costs one snapshot: nothing is recorded when the last
    // event of the stack is a snapshot of the object already.
    static void AddToStack(IUndoStack* stack, T* object);

    void Undo() override;

private:
    Brv::CArray<unsigned char> snapshot;

    bool takeIn(const CSerializationUndoEvent&, bool) override { return true; }
    static bool isSnapshotOf(IUndoEvent* event, const T* object);
};

template<class T>
CSerializationUndoEvent<T>::CSerializationUndoEvent(T* object) :
    CMergingUndoEvent<CSerializationUndoEvent, T>(object),
    snapshot(Brv::StoreInMemory([this](Brv::CArchive& archive) { this->object->SerializeForUndo(archive); }))
{
}

template<class T>
void CSerializationUndoEvent<T>::AddToStack(IUndoStack* stack, T* object)
{
    if (stack == nullptr) {
        return;
    }
    Brv::CPtr<IUndoEvent> last;
    int unused = 0;
    if (stack->GetLastEvent(last, unused) != 0 && isSnapshotOf(last, object)) {
        return;
    }
    stack->AddEvent(new CSerializationUndoEvent(object));
}

template<class T>
void CSerializationUndoEvent<T>::Undo()
{
    Brv::LoadFromMemory(snapshot, [this](Brv::CArchive& archive) { this->object->SerializeForUndo(archive); });
}

template<class T>
bool CSerializationUndoEvent<T>::isSnapshotOf(IUndoEvent* event, const T* object)
{
    const auto* const snapshotEvent = dynamic_cast<const CSerializationUndoEvent*>(event);
    return snapshotEvent != nullptr && snapshotEvent->object.Ptr() == object;
}
