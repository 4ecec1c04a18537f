/*
 * Keeps the maps by identifier and by block in step while content comes and goes, and tells the
 * listeners and the undo stack of it. The public operations do the telling, and leave the maps of
 * elements and recognized texts to the private enter and remove methods, which tell nobody.
 * Creating content for a block first deletes what the block has; undoing a deletion enters the
 * same objects again by the same methods. Clearing and moving exchange the content as a whole
 * instead. Blocks can be created or deleted only after Init has set a page.
 */
#include "Text/Content/TextStorage.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Text/Content/Pictures/TextBarcode.h"
#include "Text/Content/Pictures/TextPicture.h"
#include "Text/Content/Tables/TextTable.h"
#include "Text/Content/TextStorageUndoEvents.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextStorage";

const Brv::CClassRegistrar<CTextStorage> registrar(L"Text.TextStorage");

// The object that a map has for the key, or null.
template<class TKey, class T>
T* find(const Brv::CMap<TKey, Brv::CPtr<T>>& map, const TKey& key)
{
    const int position = map.GetFirstPosition(key);
    // The pointer is borrowed from the map. Who needs the object after its entry is deleted must
    // take a CPtr first, as the remove methods do.
    return position != Brv::NotFound ? map.GetValue(position).Ptr() : nullptr;
}

// Whatever the caller's array held is dropped first. The order is that of the map, not that of the
// page, and the pointers don't keep the objects alive.
template<class TMap, class TFound>
void getAllValues(const TMap& map, TFound& found)
{
    found.DeleteAll();
    ForEachObject(map, [&](auto& value) { found.Add(&value); });
}

} // namespace

CTextStorage::CTextStorage() = default;

CTextStorage::~CTextStorage()
{
    // A listener may count the storage for a moment, which must not delete it again.
    AddReference();
    // An error of a listener must not leave the destructor, which would end the program, so it
    // becomes a warning.
    Brv::WarnOnError([this] { notifySinks(&ITextStorageNotification::NotifyBeforeDeleteStorage, this); });
    // Takes back the reference added above without the deletion that an ordinary release to zero
    // would start a second time.
    ReleaseReferenceKeepingObject();
}

void CTextStorage::Init(unsigned newPageId, const IGlobalStyleStorage* globalStorage) const
{
    const bool isBoundAnew = content.StyleStorage->GetGlobalStyleStorage() != globalStorage;
    content.StyleStorage->Init(globalStorage);
    if (isBoundAnew) {
        standInForUnknownStyles();
    }
    const_cast<CTextStorage*>(this)->pageId = newPageId;
    // Their lists are in the document.
    forEachText([](CText& text) { text.Init(); });
    for (CRunningTitleText* const title : { content.Header.Ptr(), content.Footer.Ptr() }) {
        if (title != nullptr) {
            title->Init();
        }
    }
}

void CTextStorage::Init(const IPageData* newPageData) const
{
    const_cast<CTextStorage*>(this)->pageData = newPageData;
    // Reaches only the recognized texts that are in the storage now. Those that come later get the
    // page data in addRecognizedText or ReturnBlock.
    ForEachObject(content.RecognizedTexts, [this](CRecognizedText& text) { text.Init(pageData); });
}

bool CTextStorage::HasStyles() const
{
    // The flag alone isn't enough: without a global storage the page counts as having no styles,
    // whatever SetHasStyles was told.
    return content.HasStyles && content.StyleStorage->GetGlobalStyleStorage() != nullptr;
}

IPageElement* CTextStorage::GetPageElement(CPageElementId id)
{
    return find(content.Elements, id);
}

IRecognizedText* CTextStorage::GetRecognizedText(CRecognizedTextId id)
{
    return find(content.RecognizedTexts, id);
}

ITextsOfTextBlock* CTextStorage::GetTextsOfTextBlock(CBlockId block)
{
    return find(content.TextsOfBlocks, block);
}

// Answers only when the block has exactly one element. A table block gives its table; a text block
// cut into two texts gives null, like a block that is unknown, since neither text stands for the
// whole block.
IPageElement* CTextStorage::GetPageElementByBlock(CBlockId block)
{
    const auto& ids = content.ElementsOfBlocks;
    const int position = ids.GetFirstPosition(block);
    const bool isOne = position != Brv::NotFound && ids.GetNextPosition(block, position) == Brv::NotFound;
    return isOne ? find(content.Elements, ids.GetValue(position)) : nullptr;
}

void CTextStorage::GetAllPageElements(Brv::CArray<IPageElement*>& found)
{
    getAllValues(content.Elements, found);
}

void CTextStorage::GetAllPageElements(Brv::CArray<const IPageElement*>& found) const
{
    getAllValues(content.Elements, found);
}

void CTextStorage::GetAllTexts(Brv::CArray<ITextsOfTextBlock*>& found)
{
    getAllValues(content.TextsOfBlocks, found);
}

void CTextStorage::GetAllTexts(Brv::CArray<const ITextsOfTextBlock*>& found) const
{
    getAllValues(content.TextsOfBlocks, found);
}

// A block that has content loses it first, with its own notifications and undo event, so calling
// this twice leaves one set of texts and not two. That deletion also checks the page, before
// anything is changed.
ITextsOfTextBlock* CTextStorage::CreateText(CBlockId block)
{
    DeleteBlock(block);
    Record<CTextStorageCreateBlockUndoEvent>(this, block);
    notifySinks(&ITextStorageNotification::NotifyBeforeCreateBlock, this, block);
    Brv::CPtr<CTextsOfTextBlock> texts;
    try {
        // Comes before AddText, which finds the recognized text through the block.
        CRecognizedText* const recognizedText = addRecognizedText(block);
        texts = new CTextsOfTextBlock(this, recognizedText, AddText(block));
        content.TextsOfBlocks.Set(block, texts);
    } catch (...) {
        // Takes out whatever was already entered, be it only the recognized text or the element
        // too, so that no half-made block stays behind.
        removeBlock(block);
        throw;
    }
    notifySinks(&ITextStorageNotification::NotifyAfterCreateBlock, this, block);
    return texts;
}

IPageElement* CTextStorage::CreateTable(CBlockId block)
{
    return createElementOfBlock<CTextTable>(block);
}

IPageElement* CTextStorage::CreatePicture(CBlockId block)
{
    return createElementOfBlock<CTextPicture>(block);
}

IPageElement* CTextStorage::CreateBarcode(CBlockId block)
{
    return createElementOfBlock<CTextBarcode>(block);
}

template<class TElement>
IPageElement* CTextStorage::createElementOfBlock(const CBlockId& block)
{
    DeleteBlock(block);
    // Made before the notifications because they need its identifier. It is not in the maps until
    // enterElement, so a listener that looks for it in the notifications before gets null.
    const Brv::CPtr<TElement> element(new TElement(this, block));
    const CPageElementId id = element->GetPageElementId();
    notifySinks(&ITextStorageNotification::NotifyBeforeCreateBlock, this, block);
    notifySinks(&ITextStorageNotification::NotifyBeforeCreatePageElement, this, id);
    Record<CTextStorageCreateBlockUndoEvent>(this, block);
    enterElement(element);
    notifySinks(&ITextStorageNotification::NotifyAfterCreatePageElement, this, id);
    notifySinks(&ITextStorageNotification::NotifyAfterCreateBlock, this, block);
    return element;
}

CRecognizedText* CTextStorage::addRecognizedText(const CBlockId& block)
{
    const Brv::CPtr<CRecognizedText> text(new CRecognizedText(block));
    text->Init(pageData);
    enterRecognizedText(text);
    return text;
}

// The block must already have its recognized text, and the new text is tied to it. Several calls
// for one block give several elements that share this recognized text.
CText* CTextStorage::AddText(const CBlockId& block)
{
    requirePage();
    CRecognizedText* const recognizedText = find(content.RecognizedTexts, content.RecognizedOfBlocks.Get(block));
    const Brv::CPtr<CText> text(new CText(this, recognizedText));
    ReturnText(text);
    return text;
}

// New texts from AddText and deleted ones that come back both pass through here, so listeners
// can't tell them apart. The list of the block's texts is not changed.
void CTextStorage::ReturnText(CText* text)
{
    const CPageElementId id = text->GetPageElementId();
    notifySinks(&ITextStorageNotification::NotifyBeforeCreatePageElement, this, id);
    text->RecordLikeStorage();
    enterElement(text);
    notifySinks(&ITextStorageNotification::NotifyAfterCreatePageElement, this, id);
}

bool CTextStorage::DeleteText(const CPageElementId& id)
{
    requirePage();
    // Holds the element past its removal from the maps, until the last notification is out.
    const Brv::CPtr<CPageElement> element(find(content.Elements, id));
    if (element == nullptr) {
        // An unknown identifier is no error: nothing is changed and no listener hears of it.
        return false;
    }
    notifySinks(&ITextStorageNotification::NotifyBeforeDeletePageElement, this, id);
    removeElement(id);
    notifySinks(&ITextStorageNotification::NotifyAfterDeletePageElement, this, id);
    return true;
}

bool CTextStorage::DeleteBlock(CBlockId block)
{
    requirePage();
    // Holds the elements until all listeners know that they went.
    const CBlockContent deleted = ContentOfBlock(block);
    if (deleted.IsEmpty()) {
        return false;
    }
    notifySinks(&ITextStorageNotification::NotifyBeforeDeleteBlock, this, block);
    for (const Brv::CPtr<CPageElement>& element : deleted.Elements) {
        notifySinks(&ITextStorageNotification::NotifyBeforeDeletePageElement, this, element->GetPageElementId());
    }
    // Recorded while the block still has its content, since the event has to get hold of the
    // objects before removeBlock takes them out.
    Record<CTextStorageDeleteBlockUndoEvent>(this, block);
    removeBlock(block);
    for (const Brv::CPtr<CPageElement>& element : deleted.Elements) {
        notifySinks(&ITextStorageNotification::NotifyAfterDeletePageElement, this, element->GetPageElementId());
    }
    notifySinks(&ITextStorageNotification::NotifyAfterDeleteBlock, this, block);
    return true;
}

// Only collects, and the result shares ownership, so the objects outlive their removal from the
// maps. A block that is unknown or only partly entered is allowed and gives an empty or partial
// result, which removeBlock relies on when a creation fails.
CTextStorage::CBlockContent CTextStorage::ContentOfBlock(const CBlockId& block) const
{
    CBlockContent found;
    CRecognizedTextId recognizedTextId;
    if (content.RecognizedOfBlocks.Lookup(block, recognizedTextId)) {
        // The index by block promises that the object is there, so this uses Get and not find; the
        // same holds for the elements below.
        found.RecognizedText = content.RecognizedTexts.Get(recognizedTextId);
    }
    found.Texts = find(content.TextsOfBlocks, block);
    const auto& ids = content.ElementsOfBlocks;
    for (int i = ids.GetFirstPosition(block); i != Brv::NotFound; i = ids.GetNextPosition(block, i)) {
        found.Elements.Add(content.Elements.Get(ids.GetValue(i)));
    }
    return found;
}

// Puts the same objects back, with their old identifiers, so that references by identifier are
// valid again. Unlike the Create methods it doesn't delete the block's present content first. It
// leaves a creation event, which makes the undoing itself undoable.
void CTextStorage::ReturnBlock(const CBlockId& block, const CBlockContent& returned)
{
    notifySinks(&ITextStorageNotification::NotifyBeforeCreateBlock, this, block);
    for (const Brv::CPtr<CPageElement>& element : returned.Elements) {
        notifySinks(&ITextStorageNotification::NotifyBeforeCreatePageElement, this, element->GetPageElementId());
    }
    Record<CTextStorageCreateBlockUndoEvent>(this, block);
    try {
        if (returned.RecognizedText != nullptr) {
            // The page data may have been set anew while the text was out of the storage, where
            // Init didn't reach it.
            returned.RecognizedText->Init(pageData);
            enterRecognizedText(returned.RecognizedText);
        }
        for (const Brv::CPtr<CPageElement>& element : returned.Elements) {
            enterElement(element);
        }
        if (returned.Texts != nullptr) {
            content.TextsOfBlocks.Set(block, returned.Texts);
        }
    } catch (...) {
        removeBlock(block);
        throw;
    }
    for (const Brv::CPtr<CPageElement>& element : returned.Elements) {
        notifySinks(&ITextStorageNotification::NotifyAfterCreatePageElement, this, element->GetPageElementId());
    }
    notifySinks(&ITextStorageNotification::NotifyAfterCreateBlock, this, block);
}

void CTextStorage::DeleteAll()
{
    notifySinks(&ITextStorageNotification::NotifyBeforeDeleteAll, this);
    deleteAll();
    notifySinks(&ITextStorageNotification::NotifyAfterDeleteAll, this);
}

// Sends no notifications, because its callers announce different things: DeleteAll a deletion,
// MoveTo a loading.
void CTextStorage::deleteAll()
{
    Record<CTextStorageDeleteAllUndoEvent>(this);
    // The old content goes when the storage is whole again: its elements may still ask it.
    const CContent deleted = std::exchange(content, emptyContent());
}

// Everything starts at its default except the binding to the global style storage, which is
// carried over. Without that, HasStyles would stay false after clearing until the next Init, even
// with the flag set.
CTextStorage::CContent CTextStorage::emptyContent() const
{
    CContent empty;
    if (const IGlobalStyleStorage* const globalStorage = content.StyleStorage->GetGlobalStyleStorage()) {
        empty.StyleStorage->Init(globalStorage);
    }
    return empty;
}

void CTextStorage::MoveTo(CTextStorage& target)
{
    target.notifySinks(&ITextStorageNotification::NotifyBeforeLoadFromArchive, &target);
    // Built before the target is cleared, so that a failure here leaves the content of both
    // storages in place.
    CContent remaining = emptyContent();
    target.deleteAll();
    target.content = std::exchange(content, std::move(remaining));
    // The recognized texts still have the page data of the storage they came from.
    target.Init(target.pageData);
    target.notifySinks(&ITextStorageNotification::NotifyAfterLoadFromArchive, &target);
}

IRunningTitleText* CTextStorage::CreateRunningTitle(bool isHeader)
{
    // A reference to the member, so the assignment below puts the title into the storage. An
    // existing title is returned as it is, without notifications.
    Brv::CPtr<CRunningTitleText>& title = runningTitle(isHeader);
    if (title == nullptr) {
        notifySinks(&ITextStorageNotification::NotifyBeforeCreateRunningTitle, this, isHeader);
        title = new CRunningTitleText(this);
        notifySinks(&ITextStorageNotification::NotifyAfterCreateRunningTitle, this, isHeader);
    }
    return title;
}

void CTextStorage::DeleteRunningTitle(bool isHeader)
{
    // A copy, unlike in CreateRunningTitle: it keeps the title alive after the member is set to
    // null.
    const Brv::CPtr<CRunningTitleText> title = runningTitle(isHeader);
    if (title == nullptr) {
        return;
    }
    for (int i = 0; i < title->Count(); i++) {
        const CPageElementId id = title->Item(i)->Text()->GetPageElementId();
        notifySinks(&ITextStorageNotification::NotifyBeforeDeletePageElement, this, id);
        title->DeleteElement(i);
        notifySinks(&ITextStorageNotification::NotifyAfterDeletePageElement, this, id);
    }
    notifySinks(&ITextStorageNotification::NotifyBeforeDeleteRunningTitle, this, isHeader);
    runningTitle(isHeader) = nullptr;
    notifySinks(&ITextStorageNotification::NotifyAfterDeleteRunningTitle, this, isHeader);
}

void CTextStorage::SendNotifyAfterMergeTexts(const CBlockId& block, int textIndex)
{
    notifySinks(&ITextStorageNotification::NotifyAfterMergeTexts, this, block, textIndex);
}

void CTextStorage::SendNotifyAfterSplitText(const CBlockId& block, int textIndex)
{
    notifySinks(&ITextStorageNotification::NotifyAfterSplitText, this, block, textIndex);
}

void CTextStorage::Check() const
{
    // Equal sizes complete the checks below. These show that each element has its entry by block;
    // with 3 elements and 3 entries, no entry can be left over for an element that is gone.
    Brv::Require(content.ElementsOfBlocks.Size() == content.Elements.Size(), unitName);
    forEachElement([this](CPageElement& element) {
        const CPageElementId id = element.GetPageElementId();
        Brv::Require(find(content.Elements, id) == &element, unitName);
        Brv::Require(findElementOfBlock(element.GetBlockId(), id) != Brv::NotFound, unitName);
        if (element.GetPageElementType() == PET_TEXT) {
            static_cast<CText&>(element).Check();
        } else if (element.GetPageElementType() == PET_TABLE) {
            static_cast<CTextTable&>(element).Check();
        }
    });
    Brv::Require(content.RecognizedOfBlocks.Size() == content.RecognizedTexts.Size(), unitName);
    ForEachObject(content.RecognizedTexts, [this](const CRecognizedText& text) {
        // Also rules out two recognized texts for one block: the block gives a single identifier,
        // which can't equal both of theirs.
        Brv::Require(content.RecognizedOfBlocks.Get(text.GetBlockId()) == text.GetId(), unitName);
        text.Check();
    });
    ForEachObject(content.TextsOfBlocks, [this](CTextsOfTextBlock& texts) {
        const CBlockId block = texts.GetBlockId();
        Brv::Require(find(content.TextsOfBlocks, block) == &texts, unitName);
        Brv::Require(find(content.RecognizedTexts, content.RecognizedOfBlocks.Get(block)) == texts.GetRecognizedText(), unitName);
        for (int i = 0; i < texts.Count(); i++) {
            // Compares the objects and not just the identifiers: the list and the map must share
            // one text, or changes made through one would not be seen through the other.
            Brv::Require(find(content.Elements, texts.Item(i)->GetPageElementId()) == texts.Item(i), unitName);
        }
        texts.Check();
    });
    content.StyleStorage->Check();
}

void CTextStorage::requirePage() const
{
    Brv::Require(pageId != NoPageId, unitName);
}

void CTextStorage::enterRecognizedText(CRecognizedText* text)
{
    // Keeps the text alive if it is itself the one that the removal below takes out.
    const Brv::CPtr<CRecognizedText> entered(text);
    const CRecognizedTextId id = text->GetId();
    removeRecognizedText(id);
    CRecognizedTextId replaced;
    // A block has one recognized text at most, so one with another identifier gives way too. After
    // both removals neither key is in use, and the two additions can't meet an old entry.
    if (content.RecognizedOfBlocks.Lookup(text->GetBlockId(), replaced)) {
        removeRecognizedText(replaced);
    }
    content.RecognizedTexts.Add(id, entered);
    try {
        content.RecognizedOfBlocks.Add(text->GetBlockId(), id);
    } catch (...) {
        // The two maps must agree, so if the second addition fails the first is taken back.
        content.RecognizedTexts.Delete(id);
        throw;
    }
}

void CTextStorage::removeRecognizedText(const CRecognizedTextId& id)
{
    if (const Brv::CPtr<CRecognizedText> text = find(content.RecognizedTexts, id)) {
        content.RecognizedTexts.Delete(id);
        content.RecognizedOfBlocks.Delete(text->GetBlockId());
    }
}

// Only an element with the same identifier is replaced. Others of the block stay, since a text
// block may have several, unlike with recognized texts.
void CTextStorage::enterElement(CPageElement* element)
{
    const Brv::CPtr<CPageElement> entered(element);
    const CPageElementId id = element->GetPageElementId();
    removeElement(id);
    content.Elements.Add(id, entered);
    try {
        content.ElementsOfBlocks.Add(element->GetBlockId(), id);
    } catch (...) {
        content.Elements.Delete(id);
        throw;
    }
}

void CTextStorage::removeElement(const CPageElementId& id)
{
    // The element is still asked for its block after its entry is deleted, so it has to be held
    // here.
    const Brv::CPtr<CPageElement> element = find(content.Elements, id);
    if (element == nullptr) {
        return;
    }
    content.Elements.Delete(id);
    // Deletes this one entry by its position; deleting by the block would take the identifiers of
    // its other texts too.
    content.ElementsOfBlocks.DeleteAt(findElementOfBlock(element->GetBlockId(), id));
}

// Walks through the identifiers of the block: if a cut text has A, B and C, looking for C passes
// over A and B. Gives NotFound when the block doesn't have the identifier.
int CTextStorage::findElementOfBlock(const CBlockId& block, const CPageElementId& id) const
{
    const auto& ids = content.ElementsOfBlocks;
    int position = ids.GetFirstPosition(block);
    while (position != Brv::NotFound && !(ids.GetValue(position) == id)) {
        position = ids.GetNextPosition(block, position);
    }
    return position;
}

// Changes the maps without notifications or undo event, so it also serves to clean up after a
// failed creation or return.
void CTextStorage::removeBlock(const CBlockId& block)
{
    // Holds the objects while their entries go, and gives the loop below a list that the deletions
    // don't disturb.
    const CBlockContent removed = ContentOfBlock(block);
    if (removed.RecognizedText != nullptr) {
        removeRecognizedText(removed.RecognizedText->GetId());
    }
    for (const Brv::CPtr<CPageElement>& element : removed.Elements) {
        content.Elements.Delete(element->GetPageElementId());
    }
    content.ElementsOfBlocks.Delete(block);
    content.TextsOfBlocks.Delete(block);
}
