/*
 * Ties the captions of an owner element to the texts that they show, through page elements that
 * may come and go. A caption holds either the element itself or a stub with the same identifier.
 * The list listens to the storage: before elements are deleted it puts stubs in their place, and
 * when they are created again it finds them by identifier. While the owner itself is removed, a
 * flag keeps the captions from being bound by these notifications, until its block returns. An
 * archive holds stubs only, so captions have to be loaded from a storage after they are read.
 */
#include "Text/Content/Pictures/Captions.h"

#include "BrevoObjects/ObjectArray.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/Captions";

void requireText(IPageElement* element)
{
    // The cast is made only for its check of the type.
    Brv::CheckedCast<IText>(element);
}

void unloadIfBound(CCaption& caption)
{
    // Unload requires a bound element, so stubs are passed over.
    if (!caption.GetElement()->IsStub()) {
        caption.Unload();
    }
}

} // namespace

CCaption::CCaption() :
    region(Image::CreateRegion())
{
}

CCaption::CCaption(TCaptionPosition position, IPageElement* element) :
    position(position),
    element(element),
    region(Image::CreateRegion())
{
    requireText(element);
}

void CCaption::Load(ITextStorage* storage)
{
    Brv::Require(storage != nullptr && element != nullptr, unitName);
    // If the storage lacks the element, the caption stays as it is. The type is checked before the
    // replacement, so a wrong element changes nothing.
    if (IPageElement* const found = storage->GetPageElement(element->GetPageElementId())) {
        requireText(found);
        replaceElement(found);
    }
}

void CCaption::Unload()
{
    Brv::Require(element != nullptr && !element->IsStub(), unitName);
    // The stub keeps the identifier, by which Load can find the element again.
    replaceElement(new CPageElementStub(element));
}

void CCaption::replaceElement(IPageElement* newElement)
{
    // Holds the new element while the sinks are told, before the caption itself owns it.
    const Brv::CPtr<IPageElement> replacement(newElement);
    notifySinks(&ICaptionNotification::NotifyBeforeCaptionChange, this);
    element = replacement;
    notifySinks(&ICaptionNotification::NotifyAfterCaptionChange, this);
}

void CCaption::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.SerializeSmallValue(position);
    if (archive.IsLoading()) {
        element = new CPageElementStub;
        element->Serialize(archive);
    } else {
        Brv::Require(element != nullptr, unitName);
        CPageElementStub(element).Serialize(archive);
    }
    if (version >= 1) {
        region->Serialize(archive);
    } else {
        // Older records have no region, so it becomes an empty one.
        region->SetRect({});
    }
}

CCaptions::CCaptions(CTextStorage* storage, IPageElement* owner) :
    storage(LinkTo(storage, unitName)),
    owner(owner)
{
    Brv::Require(owner != nullptr, unitName);
    storage->Advise(this, 0);
}

CCaptions::~CCaptions()
{
    stopListening();
}

ICaption* CCaptions::Create(TCaptionPosition position, IPageElement* element)
{
    requireOwner();
    captions.Add(new CCaption(position, element));
    return captions.Last();
}

void CCaptions::DeleteAll()
{
    requireOwner();
    captions.DeleteAll();
}

void CCaptions::Load(ITextStorage* from)
{
    for (const Brv::CPtr<CCaption>& caption : captions) {
        caption->Load(from);
    }
}

// Tells whether a caption has this identifier, not whether the storage had the element.
bool CCaptions::Load(ITextStorage* from, const CPageElementId& id)
{
    CCaption* const caption = find(id);
    if (caption != nullptr) {
        caption->Load(from);
    }
    return caption != nullptr;
}

void CCaptions::Unload()
{
    for (const Brv::CPtr<CCaption>& caption : captions) {
        unloadIfBound(*caption);
    }
}

bool CCaptions::Unload(const CPageElementId& id)
{
    CCaption* const caption = find(id);
    if (caption != nullptr) {
        unloadIfBound(*caption);
    }
    return caption != nullptr;
}

void CCaptions::ForgetOwner()
{
    // Listening must end before the owner is let go, because the notifications ask the owner for
    // its block. From then on, creating, deleting and serializing captions raise an internal
    // error.
    stopListening();
    isOwnerRemoved = true;
    owner = nullptr;
}

void CCaptions::stopListening()
{
    // The storage may already be gone, and then there is nothing to leave.
    if (const CTextStorage* const found = storage.Find()) {
        found->Unadvise(this);
    }
}

void CCaptions::Serialize(Brv::CArchive& archive)
{
    requireOwner();
    archive.SerializeVersion(0);
    SerializeObjects(archive, captions, [] { return new CCaption; });
}

void CCaptions::NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    requireSender(sender);
    // With the owner's block all captions lose their elements, wherever their texts are. With
    // another block only the captions of its texts do.
    if (isOwnersBlock(block)) {
        isOwnerRemoved = true;
        Unload();
    } else if (!isOwnerRemoved) {
        unloadCaptionsIn(block);
    }
}

void CCaptions::NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    requireSender(sender);
    if (isOwnersBlock(block)) {
        // The list may be younger than the owner's removal, or than the owner's own creation.
        isOwnerRemoved = false;
        Load(sender);
    }
}

void CCaptions::NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element)
{
    requireSender(sender);
    for (const Brv::CPtr<CCaption>& caption : captions) {
        const IPageElement* const held = caption->GetElement();
        // Only a stub waits for an element; a bound caption with the same identifier is left
        // alone.
        if (!isOwnerRemoved && held->IsStub() && held->GetPageElementId() == element) {
            caption->Load(sender);
        }
    }
}

void CCaptions::NotifyBeforeDeleteAll(ITextStorage* sender)
{
    requireSender(sender);
    if (!isOwnerRemoved) {
        // Asked while the storage still has its elements; once they are deleted, the owner could
        // no longer be found there.
        isOwnerRemoved = isOwnersBlock(owner->GetBlockId());
        Unload();
    }
}

// The storage is emptied before it is loaded.
void CCaptions::NotifyBeforeLoadFromArchive(ITextStorage* sender)
{
    NotifyBeforeDeleteAll(sender);
}

void CCaptions::NotifyAfterLoadFromArchive(ITextStorage* sender)
{
    requireSender(sender);
    // An owner that was removed and isn't in the storage after loading stays removed, and its
    // captions remain stubs.
    if (isOwnerRemoved && !isOwnersBlock(owner->GetBlockId())) {
        return;
    }
    isOwnerRemoved = false;
    Load(sender);
}

void CCaptions::NotifyBeforeDeleteStorage(ITextStorage* sender)
{
    requireSender(sender);
    // This is the last notification that the list needs, and the stubs that follow don't depend on
    // the storage.
    stopListening();
    Unload();
}

// A removal that was announced and then failed leaves the owner in its place.
void CCaptions::requireOwner() const
{
    Brv::Require(!isOwnerRemoved || (owner != nullptr && isOwnersBlock(owner->GetBlockId())), unitName);
}

void CCaptions::requireSender(const ITextStorage* sender) const
{
    Brv::Require(sender == storage.Find(), unitName);
}

bool CCaptions::isOwnersBlock(const DocumentProcessing::CBlockId& block) const
{
    // The element itself is compared as well as the block, so another element that now stands for
    // the same block doesn't pass for the owner.
    return owner->GetBlockId() == block && storage.Get(unitName)->GetPageElementByBlock(block) == owner;
}

CCaption* CCaptions::find(const CPageElementId& id) const
{
    for (const Brv::CPtr<CCaption>& caption : captions) {
        if (caption->GetElement()->GetPageElementId() == id) {
            return caption;
        }
    }
    return nullptr;
}

// Those whose texts the storage has for the block. A text can stand in several captions.
void CCaptions::unloadCaptionsIn(const DocumentProcessing::CBlockId& block)
{
    // This runs before the deletion, while the storage can still tell which texts belong to the
    // block. A block without texts gives null, and the loop is not entered.
    ITextsOfTextBlock* const texts = storage.Get(unitName)->GetTextsOfTextBlock(block);
    for (int i = 0; texts != nullptr && i < texts->Count(); i++) {
        const CPageElementId id = texts->Item(i)->GetPageElementId();
        for (const Brv::CPtr<CCaption>& caption : captions) {
            if (caption->GetElement()->GetPageElementId() == id) {
                unloadIfBound(*caption);
            }
        }
    }
}

ICaptions* COptionalCaptions::GetOrCreate(CTextStorage& storage)
{
    if (captions == nullptr) {
        captions = new CCaptions(&storage, owner);
    }
    return captions;
}

void COptionalCaptions::Delete()
{
    if (captions != nullptr) {
        // Others may still hold the list after it is released here, so it must first stop using
        // the owner.
        captions->ForgetOwner();
        captions = nullptr;
    }
}

void COptionalCaptions::Load(CTextStorage& storage)
{
    if (captions != nullptr) {
        captions->Load(&storage);
    }
}

void COptionalCaptions::Serialize(Brv::CArchive& archive, CTextStorage& storage)
{
    bool isThere = captions != nullptr;
    archive.Serialize(isThere);
    if (archive.IsLoading()) {
        // Loading starts from no list at all, so a record without captions leaves none, and one
        // with captions fills a new list.
        Delete();
    }
    if (isThere) {
        GetOrCreate(storage)->Serialize(archive);
    }
}
