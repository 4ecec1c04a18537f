// What changes of a page's content leave on the client's undo stack. Each event holds the storage and
// what was taken from it. Undoing one is a change like any other: it leaves the opposite event.
#pragma once

#include "Interfaces/MergingUndoEvent.h"
#include "Text/Content/TextStorage.h"

#include <list>

// Keeps who follows the texts among some elements from changing others when these go: while an event replays, what
// was changed then comes back with events of its own.
class CWholeEdits {
public:
    template<class TElements>
    explicit CWholeEdits(const TElements& elements)
    {
        for (const auto& element : elements) {
            if (auto* const text = dynamic_cast<CText*>(&*element)) {
                edits.emplace_back(text);
            }
        }
    }

private:
    struct CEdit {
        const Brv::CPtr<CText> Text;
        const CAbstractText::CWholeEdit Edit;

        explicit CEdit(CText* text) : Text(text), Edit(*text) {}
    };

    std::list<CEdit> edits;
};

class CTextStorageCreateBlockUndoEvent : public IUndoEvent {
public:
    CTextStorageCreateBlockUndoEvent(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
        storage(storage),
        block(block)
    {
    }

    void Undo() override
    {
        const CWholeEdits edits(storage->ContentOfBlock(block).Elements);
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

    void Undo() override
    {
        Brv::CArray<IPageElement*> elements;
        object->GetAllPageElements(elements);
        const CWholeEdits edits(elements);
        savedContent->MoveTo(*object);
    }

private:
    const Brv::CPtr<CTextStorage> savedContent{ new CTextStorage };
};
