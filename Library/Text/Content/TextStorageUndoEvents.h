// What changes of a page's content leave on the client's undo stack. Each event holds the storage and
// what was taken from it. Undoing one is a change like any other: it leaves the opposite event.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "Text/Content/TextStorage.h"

#include <list>

class CTextStorageCreateBlockUndoEvent : public IUndoEvent {
public:
    CTextStorageCreateBlockUndoEvent(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
        storage(storage),
        block(block)
    {
    }

    void Undo() override
    {
        // What others changed when the block went comes back with events of its own.
        std::list<CAbstractText::CWholeEdit> edits;
        for (const Brv::CPtr<CPageElement>& element : storage->ContentOfBlock(block).Elements) {
            if (CText* const text = dynamic_cast<CText*>(element.Ptr())) {
                edits.emplace_back(*text);
            }
        }
        storage->DeleteBlock(block);
    }

private:
    const Brv::CPtr<CTextStorage> storage;
    const DocumentProcessing::CBlockId block;
};

// To be made while the storage still has the block.
class CTextStorageDeleteBlockUndoEvent : public IUndoEvent {
public:
    CTextStorageDeleteBlockUndoEvent(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
        storage(storage),
        block(block),
        content(storage->ContentOfBlock(block))
    {
    }

    void Undo() override { storage->ReturnBlock(block, content); }

private:
    const Brv::CPtr<CTextStorage> storage;
    const DocumentProcessing::CBlockId block;
    const CTextStorage::CBlockContent content;
};

// Making it already empties the storage.
class CTextStorageDeleteAllUndoEvent : public CMergingUndoEvent<CTextStorageDeleteAllUndoEvent, CTextStorage> {
public:
    explicit CTextStorageDeleteAllUndoEvent(CTextStorage* storage) :
        CMergingUndoEvent(storage)
    {
        storage->MoveTo(*savedContent);
    }

    void Undo() override { savedContent->MoveTo(*object); }

private:
    const Brv::CPtr<CTextStorage> savedContent{ new CTextStorage };
};
