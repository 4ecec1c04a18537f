// The captions of a table or a picture, their owner.
//
//   captions   { position, text or stub, region } ...
//
// A caption refers to its text and does not own it: the text is an element of the same storage. While
// the storage does not have the text, a stub keeps its place; the list listens to the storage and
// takes the text back when it returns, by undo or from an archive.
//
// When the owner itself is removed, all captions become stubs, and nothing can be done with the list
// until the owner returns.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Content/Pictures/ICaptions.h"

class CTextStorage;

class CCaption : public ICaption, public CNotifySourceImpl<INotifySource<ICaptionNotification>> {
public:
    // To be loaded.
    CCaption();
    CCaption(TCaptionPosition position, IPageElement* element);

    IPageElement* GetElement() override { return element; }
    TCaptionPosition GetPosition() const override { return position; }
    Image::IRegion* GetRegion() override { return region; }

    // Takes the element from the storage, if it has it.
    void Load(ITextStorage* storage);
    // Puts a stub in the place of the element.
    void Unload();

    void Serialize(Brv::CArchive& archive) override;

private:
    TCaptionPosition position = CP_UNKNOWN;
    Brv::CPtr<IPageElement> element;
    const Brv::CPtr<Image::IRegion> region;

    void replaceElement(IPageElement* newElement);
};

class CCaptions : public ICaptions, public ITextStorageNotification {
public:
    CCaptions(CTextStorage* storage, IPageElement* owner);
    CCaptions(const CCaptions&) = delete;
    CCaptions& operator=(const CCaptions&) = delete;
    ~CCaptions() override;

    int Count() const override { return captions.Size(); }
    ICaption* Item(int index) override { return captions[index]; }
    ICaption* Create(TCaptionPosition position, IPageElement* element) override;
    void DeleteAll() override;

    void Load(ITextStorage* storage);
    // The first caption of the element only. False when there is none.
    bool Load(ITextStorage* storage, const CPageElementId& id);
    // All that are loaded.
    void Unload();
    bool Unload(const CPageElementId& id);
    // The owner drops the list, which no longer listens. Clients may still hold it.
    void ForgetOwner();

    void Serialize(Brv::CArchive& archive) override;

    void NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyBeforeDeleteAll(ITextStorage* sender) override;
    void NotifyBeforeLoadFromArchive(ITextStorage* sender) override;
    void NotifyAfterLoadFromArchive(ITextStorage* sender) override;
    void NotifyBeforeDeleteStorage(ITextStorage* sender) override;

private:
    const COwnerLink<CTextStorage> storage;
    IPageElement* owner;
    bool isOwnerRemoved = false;
    Brv::CObjectArray<CCaption> captions;

    void requireOwner() const;
    void requireSender(const ITextStorage* sender) const;
    // Whether the storage has the owner for this block.
    bool isOwnersBlock(const DocumentProcessing::CBlockId& block) const;
    CCaption* find(const CPageElementId& id) const;
    void unloadCaptionsIn(const DocumentProcessing::CBlockId& block);
    void stopListening();
};

// The list that an element may have, with its part of the element's record.
class COptionalCaptions {
public:
    explicit COptionalCaptions(IPageElement* owner) : owner(owner) {}
    COptionalCaptions(const COptionalCaptions&) = delete;
    COptionalCaptions& operator=(const COptionalCaptions&) = delete;
    ~COptionalCaptions() { Delete(); }

    ICaptions* Get() const { return captions; }
    ICaptions* GetOrCreate(CTextStorage& storage);
    void Delete();
    // After all elements of the storage are loaded.
    void Load(CTextStorage& storage);

    // A flag, then the list if there is one.
    void Serialize(Brv::CArchive& archive, CTextStorage& storage);

private:
    IPageElement* const owner;
    Brv::CPtr<CCaptions> captions;
};
