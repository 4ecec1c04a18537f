// What changes of a page's content leave on the client's undo stack. Each event holds the storage and
// what was taken from it. Undoing one is a change like any other: it leaves the opposite event.
#pragma once

#include "Interfaces/IUndoStack.h"
#include "Text/Content/TextStorage.h"

class CTextStorageCreateBlockUndoEvent : public IUndoEvent {
public:
    CTextStorageCreateBlockUndoEvent(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    void Undo() override;

private:
    const Brv::CPtr<CTextStorage> storage;
    const DocumentProcessing::CBlockId block;
};

// To be made while the storage still has the block.
class CTextStorageDeleteBlockUndoEvent : public IUndoEvent {
public:
    CTextStorageDeleteBlockUndoEvent(CTextStorage* storage, const DocumentProcessing::CBlockId& block);

    void Undo() override;

private:
    const Brv::CPtr<CTextStorage> storage;
    const DocumentProcessing::CBlockId block;
    const CTextStorage::CBlockContent content;
};

// Making it already empties the storage.
class CTextStorageDeleteAllUndoEvent : public IUndoEvent {
public:
    explicit CTextStorageDeleteAllUndoEvent(CTextStorage* storage);

    void Undo() override;
    bool MergeWithNext(IUndoEvent* next, int isAllowed, Brv::CPtr<IUndoEvent>& merged) override;

private:
    const Brv::CPtr<CTextStorage> storage;
    const Brv::CPtr<CTextStorage> savedContent;
};
