/*
 * Holds a text of a page: its paragraphs, a map from bookmark names to the paragraphs that hold
 * them, and its orientation, role and column. A change of these three is announced, recorded for
 * undo, made, and announced again, in that order. The map has to agree with the bookmarks that the
 * paragraphs keep themselves, so inserting and deleting paragraphs updates both sides. A text that
 * listens to its storage passes the creation and deletion of page elements on to its paragraphs.
 * Loading binds the recognized text before it reads the paragraphs.
 */
#include "Text/Content/PageTexts/Text.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Text/Content/PageTexts/PageTextUndoEvents.h"
#include "Text/Content/TextStorage.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/Text";

// The base class is built before the constructor body can check the storage, so a null one must
// get through here without being called.
IStyleStorage* stylesOf(CTextStorage* storage)
{
    return storage != nullptr ? storage->GetStyleStorage() : nullptr;
}

// Without a recognized text the block identifier stays null, which sendInlineElementChange later
// takes as the sign of a header or footer.
DocumentProcessing::CBlockId blockOf(const IRecognizedText* recognizedText)
{
    return recognizedText != nullptr ? recognizedText->GetBlockId() : DocumentProcessing::CBlockId();
}

} // namespace

CText::CText(CTextStorage* storage) :
    CAbstractText(stylesOf(storage)),
    CPageElement(storage)
{
    Brv::Require(storage != nullptr, unitName);
}

CText::CText(CTextStorage* storage, IRecognizedText* recognizedText) :
    CAbstractText(stylesOf(storage)),
    CPageElement(storage, blockOf(recognizedText)),
    recognizedText(recognizedText)
{
    // The orientation of a recognized text is taken as it is, even when null; a text without
    // recognition starts upright.
    if (recognizedText != nullptr) {
        orientation = recognizedText->GetTextOrientation();
    } else {
        cleanOrientation();
    }
}

// Takes over the surroundings of the model but not its content: paragraphs, bookmarks, role and
// column are not copied here.
CText::CText(const CText& model, TListening listening) :
    CAbstractText(model.GetStyleStorage()),
    CPageElement(model.FindStorage()),
    recognizedText(model.GetRecognizedText()),
    orientation(model.orientation),
    listening(listening)
{
}

CText::~CText()
{
    CTextStorage* const storage = FindStorage();
    // Only a text that registered itself has to be taken off; otherwise the storage could go on
    // notifying a destroyed object.
    if (listening == TListening::Yes && storage != nullptr) {
        storage->Unadvise(this);
    }
}

CTextParagraph* CText::Item(int index)
{
    // The cast relies on InsertParagraphImpl, which lets in no paragraph of another class.
    return static_cast<CTextParagraph*>(Paragraph(index));
}

CTextParagraph* CText::InsertEmptyParagraph(int index)
{
    Brv::Require(index >= 0 && index <= Count(), unitName);
    // In a text of 3 paragraphs, index 0 sets first, index 3 sets last, and 1 or 2 sets neither.
    // In an empty text both stay null.
    CTextParagraph* const first = index == 0 && Count() > 0 ? Item(0) : nullptr;
    CTextParagraph* const last = index == Count() && Count() > 0 ? Item(index - 1) : nullptr;
    if (first != nullptr) {
        // With a new paragraph before it, the old first one can no longer be the continuation from
        // the page before.
        first->SetOverflowedHead(false);
    }
    SendNotifyBeforeParagraphInsert(index);
    const Brv::CPtr<CTextParagraph> paragraph(CreateParagraph());
    if (last != nullptr && last->HasOverflowedTail()) {
        // What goes on behind the text looks as before.
        paragraph->SetOverflowedTail(true);
        paragraph->CopyParamsFromImpl(last, false);
    }
    InsertParagraphImpl(paragraph, index);
    SendNotifyAfterParagraphInsert(index);
    // The tail passes to the new last paragraph. It is cleared here only after it was read above;
    // the other way round it would be lost.
    if (last != nullptr) {
        last->SetOverflowedTail(false);
    }
    return paragraph;
}

CTextParagraph* CText::CreateParagraph()
{
    return new CTextParagraph(this);
}

int CText::Find(const ITextParagraph* paragraph) const
{
    Brv::Require(paragraph != nullptr, unitName);
    return CAbstractText::Find(const_cast<ITextParagraph*>(paragraph)->GetAsAbstract());
}

void CText::Clean()
{
    // Names left in the map would come back as empty bookmarks as soon as InsertParagraphImpl puts
    // a paragraph into the emptied text.
    bookmarks.DeleteAll();
    CAbstractText::Clean();
}

void CText::Delete(const CTextPos& from, const CTextPos& to)
{
    const int last = Count() - 1;
    // The end is adjusted only for a deletion from the very start of a text that does not go on on
    // the next page.
    if (HasOverflowedTail() || last < 0 || from != CTextPos()) {
        CAbstractText::Delete(from, to);
        return;
    }
    const CAbstractTextParagraph* const lastParagraph = Paragraph(last);
    // A deletion that reaches the last paragraph's End() is stretched to its Length(). With 3
    // paragraphs and End() at 5, {2, 4} stays as it is, while {2, 5} becomes {2, Length()}.
    const bool endsBefore = to.Paragraph < last || (to.Paragraph == last && to.Position < lastParagraph->End());
    CAbstractText::Delete(from, endsBefore ? to : CTextPos{ last, lastParagraph->Length() });
}

// How the text stands on its page.

template<class T>
void CText::changeParam(T& param, const T& value)
{
    SendNotifyBeforeTextAttributesChanged();
    // The event reads the old values from the text itself, so it has to be recorded before the
    // assignment.
    Record<CTextChangeParamsUndoEvent>(this);
    param = value;
    SendNotifyAfterTextAttributesChanged();
}

void CText::SetTextOrientation(const DocumentProcessing::ITextOrientation* newOrientation)
{
    Brv::Require(newOrientation != nullptr, unitName);
    // An equal orientation returns here, before the check that it is defined, and leaves no undo
    // event.
    if (orientation != nullptr && orientation->IsEqual(newOrientation)) {
        return;
    }
    Brv::Require(newOrientation->IsDefined(), unitName);
    changeParam(orientation, Brv::CPtr(newOrientation));
}

// The way back to no orientation at all, which SetTextOrientation does not accept; undo needs it.
void CText::ClearTextOrientation()
{
    if (orientation != nullptr) {
        changeParam(orientation, decltype(orientation)());
    }
}

void CText::SetTextRole(TTextRole newRole)
{
    if (newRole != role) {
        changeParam(role, newRole);
    }
}

void CText::SetColumnNum(int newColumn)
{
    if (newColumn == GetColumnNum()) {
        return;
    }
    // The same steps as in changeParam, written out because the column belongs to CPageElement and
    // is reached through its setter.
    SendNotifyBeforeTextAttributesChanged();
    Record<CTextChangeParamsUndoEvent>(this);
    CPageElement::SetColumnNum(newColumn);
    SendNotifyAfterTextAttributesChanged();
}

void CText::SetModifiedByUser(bool isModified)
{
    if (isModified == IsModifiedByUser()) {
        return;
    }
    // Listeners are told, but no undo event is recorded here.
    SendNotifyBeforeTextAttributesChanged();
    setFlag(modifiedByUser, isModified);
    // Works one way only: setting the mark back to false does not make the text read-only again.
    if (isModified) {
        setFlag(readOnly, false);
    }
    SendNotifyAfterTextAttributesChanged();
}

void CText::cleanOrientation()
{
    // Assigned directly, without notification or undo event, since this serves construction and
    // loading rather than editing.
    const auto upright = Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
    upright->SetKind(0);
    upright->GetOrientation()->SetRotationType(DocumentProcessing::RT_NoRotation);
    upright->GetOrientation()->SetMirrored(false);
    orientation = upright.Ptr();
}

// Paragraphs and their bookmarks.

void CText::InsertParagraphImpl(CAbstractTextParagraph* inserted, int index)
{
    auto* const paragraph = Brv::CheckedCast<CTextParagraph>(inserted);
    const Brv::CPtr<CTextParagraph> kept(paragraph);
    // An empty text can still have names in its map, left without a holder by DeleteParagraphImpl.
    // The first paragraph to come in takes them as empty bookmarks at 0, except those it has
    // itself: a returning paragraph with a bookmark at 2 of length 3 keeps that range.
    if (Count() == 0) {
        for (int i = bookmarks.GetFirstPosition(); i != Brv::NotFound; i = bookmarks.GetNextPosition(i)) {
            if (!paragraph->Bookmarks().HasBookmark(bookmarks.GetKey(i))) {
                paragraph->SetBookmarkImpl(bookmarks.GetKey(i), 0, 0);
            }
        }
    }
    const CBookmarks& names = paragraph->Bookmarks();
    // Room is made before the paragraph goes in, so that a failure here comes while the text still
    // has its old paragraphs.
    for (int i = 0; i < names.Count(); i++) {
        MakeRoomForBookmark(names.Item(i).Name);
    }
    CAbstractText::InsertParagraphImpl(paragraph, index);
    // Registering takes each name from its former holder, so this waits until the paragraph is in
    // the text.
    for (int i = 0; i < names.Count(); i++) {
        RegisterBookmark(names.Item(i).Name, paragraph);
    }
}

// The bookmarks stay behind as empty ones of the paragraph before, or of the new first one. The
// deleted paragraph keeps its own, and takes them back when it returns.
void CText::DeleteParagraphImpl(int index)
{
    const CTextParagraph* const deleted = Item(index);
    Brv::CArray<Brv::CUnicodeString> names;
    for (int i = 0; i < deleted->Bookmarks().Count(); i++) {
        const Brv::CUnicodeString& name = deleted->Bookmarks().Item(i).Name;
        // Only names for which the map points to this paragraph are passed on; one that another
        // paragraph holds by now must stay there.
        if (FindBookmark(name) == deleted) {
            names.Add(name);
        }
    }
    // Deleting paragraph 2 makes paragraph 1 the heir, and so does deleting paragraph 0. An only
    // paragraph has no heir.
    CTextParagraph* const heir = Count() > 1 ? Item(index > 0 ? index - 1 : 1) : nullptr;
    if (heir != nullptr) {
        // What fails must fail while the paragraph is still there.
        heir->ReserveBookmarks(names.Size());
    }
    CAbstractText::DeleteParagraphImpl(index);
    // The key stays but loses its holder. Were the deleted paragraph still entered,
    // RegisterBookmark would take the name from it when the heir gets it.
    for (const Brv::CUnicodeString& name : names) {
        bookmarks.Get(name) = nullptr;
    }
    for (int i = 0; heir != nullptr && i < names.Size(); i++) {
        heir->SetBookmark(names[i], index > 0 ? heir->End() : 0, 0);
    }
}

// Null means either that the name is unknown or that it has no holder at present.
CTextParagraph* CText::FindBookmark(const Brv::CUnicodeString& name) const
{
    CTextParagraph* paragraph = nullptr;
    bookmarks.Lookup(name, paragraph);
    return paragraph;
}

int CText::FindParagraphWithBookmark(const Brv::CUnicodeString& name) const
{
    const CTextParagraph* const paragraph = FindBookmark(name);
    return paragraph != nullptr ? Find(paragraph) : -1;
}

void CText::RegisterBookmark(const Brv::CUnicodeString& name, CTextParagraph* paragraph)
{
    CTextParagraph*& holder = bookmarks.GetOrCreateValue(name);
    // The map names the new holder before the old one gives up the bookmark, so an
    // UnregisterBookmark for the old holder finds another paragraph there and leaves the entry
    // alone.
    CTextParagraph* const oldHolder = std::exchange(holder, paragraph);
    if (oldHolder != nullptr && oldHolder != paragraph) {
        oldHolder->DeleteBookmarkImpl(name);
    }
}

void CText::UnregisterBookmark(const Brv::CUnicodeString& name, const CTextParagraph* paragraph)
{
    if (FindBookmark(name) == paragraph) {
        bookmarks.Delete(name);
    }
}

void CText::MoveParagraphsFrom(CText* source, int from)
{
    // At least one paragraph has to move: from must be an index that the source has.
    Brv::Require(source != nullptr && source != this && from >= 0 && from < source->Count(), unitName);
    // A paragraph that goes on in the next block still does, though streams don't know its new text yet.
    const CWholeEdit leaving(*source);
    const CWholeEdit coming(*this);
    for (int i = from; i < source->Count(); i++) {
        CTextParagraph* const moved = source->Item(i);
        // The paragraphs are made anew in this text and filled from the old ones; the originals
        // are deleted from the source afterwards.
        const Brv::CPtr<CTextParagraph> paragraph(CreateParagraph());
        paragraph->SetOverflowedHead(moved->HasOverflowedHead());
        paragraph->SetOverflowedTail(moved->HasOverflowedTail());
        paragraph->CopyParamsFromImpl(moved, true);
        paragraph->InsertTextFromRealParagraphImpl(0, moved, 0, moved->End());
        InsertParagraph(paragraph, Count());
        // What a deleted paragraph still has stays behind in its text.
        for (int bookmark = 0; bookmark < paragraph->GetBookmarkCount(); bookmark++) {
            const Brv::CUnicodeString name = paragraph->GetBookmark(bookmark);
            // Recorded while the bookmark is still in the source, so that undo can put it back
            // there.
            source->Record<CTextBookmarkUndoEvent>(source, name);
            moved->DeleteBookmark(name);
        }
    }
    // Goes backwards so that the remaining indices hold: with 4 paragraphs and from at 2, it
    // deletes 3, then 2.
    for (int i = source->Count() - 1; i >= from; i--) {
        source->DeleteParagraph(i);
    }
}

void CText::CloseJunction(int index)
{
    // The index names the paragraph behind the junction, so 0 and Count() have a neighbour on one
    // side at most and nothing to close.
    if (index == 0 || index == Count()) {
        return;
    }
    CTextParagraph* const before = Item(index - 1);
    CTextParagraph* const behind = Item(index);
    // Only two halves that both go on across the junction are joined. With the mark on one side
    // alone they stay separate paragraphs.
    if (before->HasOverflowedTail() && behind->HasOverflowedHead()) {
        before->MergeParagraphWithNext();
    } else {
        before->SetGoesOnIn(behind, false);
    }
}

// Recognition.

CRecognizedTextId CText::GetRecognizedTextId() const
{
    const IRecognizedText* const text = GetRecognizedText();
    return text != nullptr ? text->GetId() : CRecognizedTextId();
}

int CText::GetMaxRecognizedPos(int end) const
{
    // Starting at -1, below any real position, lets paragraphs without recognized characters drop
    // out: maxima of 4, -1 and 9 with end at 2 give 4.
    int last = -1;
    for (int i = 0; i < end; i++) {
        last = std::max(last, static_cast<const CTextParagraph*>(Paragraph(i))->GetMaxRecognizedPos());
    }
    return last;
}

int CText::GetMinRecognizedPos(int first) const
{
    int lowest = -1;
    for (int i = first; i < Count(); i++) {
        const int position = static_cast<const CTextParagraph*>(Paragraph(i))->GetMinRecognizedPos();
        // Here -1 would win as the smallest, so it is skipped: minima of -1, 12 and 7 give 7. The
        // result is -1 only when no paragraph has a position.
        if (position != -1 && (lowest == -1 || position < lowest)) {
            lowest = position;
        }
    }
    return lowest;
}

IUndoStack* CText::GetUndoStack() const
{
    // A stack of the text's own comes first; that of the storage is used only when there is none
    // and recordsLikeStorage is set.
    if (!recordsLikeStorage || CAbstractText::GetUndoStack() != nullptr) {
        return CAbstractText::GetUndoStack();
    }
    const CTextStorage* const storage = FindStorage();
    return storage != nullptr ? storage->GetUndoStack() : nullptr;
}

// Inline pictures.

void CText::ListenToStorage()
{
    CTextStorage* const storage = FindStorage();
    // Registers once at most. Without a storage the state stays NotYet, so a later call can still
    // succeed.
    if (listening == TListening::NotYet && storage != nullptr) {
        storage->Advise(this, 0);
        listening = TListening::Yes;
    }
}

bool CText::isInStorage() const
{
    // Finding the identifier is not enough, as it could lead to another object; it has to be this
    // very text.
    return Storage().GetPageElement(GetPageElementId()) == this;
}

// Common to the four notifications below, which differ only in the paragraph method they hand over
// as send.
void CText::sendInlineElementChange(const ITextStorage* sender, const CPageElementId& element, TSendInlineElementChange send)
{
    Brv::Require(sender == FindStorage(), unitName);
    // Headers and footers belong to no block, and are never found by identifier.
    if (!GetBlockId().IsNull() && !isInStorage()) {
        return;
    }
    for (int i = 0; i < Count(); i++) {
        (Item(i)->*send)(element);
    }
}

void CText::NotifyBeforeDeletePageElement(ITextStorage* sender, CPageElementId element)
{
    sendInlineElementChange(sender, element, &CTextParagraph::SendNotifyBeforeInlineElementChange);
}

void CText::NotifyAfterDeletePageElement(ITextStorage* sender, CPageElementId element)
{
    sendInlineElementChange(sender, element, &CTextParagraph::SendNotifyAfterInlineElementChange);
}

void CText::NotifyBeforeCreatePageElement(ITextStorage* sender, CPageElementId element)
{
    sendInlineElementChange(sender, element, &CTextParagraph::SendNotifyBeforeInlineElementChange);
}

void CText::NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element)
{
    sendInlineElementChange(sender, element, &CTextParagraph::SendNotifyAfterInlineElementChange);
}

// The archive form. The orientation is that of the recognized text.

void CText::Serialize(Brv::CArchive& archive)
{
    // Older layouts are read step by step. A record of version 2, for instance, has no flags,
    // identifiers as text, two values that are dropped, then role and column.
    const int version = archive.SerializeVersion(7);
    if (version >= 4) {
        archive.Serialize(flags);
    } else {
        flags = 0;
    }
    serializeRegions(archive, version >= 4, version >= 7);
    serializeId(archive, version < 3);
    // These two values are no longer used but must be read, or everything behind them would be
    // read from the wrong place.
    if (version < 5) {
        archive.ReadSmallValue();
        bool unused = false;
        archive >> unused;
    }
    if (version >= 2) {
        archive.SerializeSmallValue(role);
    } else {
        role = TR_DEFAULT;
    }
    serializeColumn(archive, version >= 1);
    // Holds the present identifier for saving; loading overwrites it.
    CRecognizedTextId recognizedTextId = GetRecognizedTextId();
    if (version < 3) {
        recognizedTextId.ReadFromArchiveAsString(archive);
    } else {
        archive.Serialize(recognizedTextId);
    }
    // Done before the paragraphs are read, so that they find their recognized text bound, and so
    // that no old bookmark name passes to the first of them.
    if (archive.IsLoading()) {
        bindRecognizedText(recognizedTextId);
        bookmarks.DeleteAll();
    }
    SerializeParagraphs(archive);
    if (archive.IsLoading()) {
        // Records of texts that were joined can have paragraphs that go on inside the text.
        for (int i = 1; i < Count(); i++) {
            Item(i - 1)->SetGoesOnIn(Item(i), false);
        }
    }
    Brv::Require(!GetPageElementId().IsNull(), unitName);
}

void CText::bindRecognizedText(const CRecognizedTextId& id)
{
    CTextStorage* const storage = FindStorage();
    recognizedText = storage != nullptr ? storage->GetRecognizedText(id) : nullptr;
    setBlockId(blockOf(recognizedText));
    if (recognizedText == nullptr) {
        // Only a null identifier may lead to no recognized text. Any other must be found, so the
        // storage needs its recognized texts before the page texts are loaded.
        Brv::Require(id.IsNull(), unitName);
        cleanOrientation();
        return;
    }
    const DocumentProcessing::ITextOrientation* const recognized = recognizedText->GetTextOrientation();
    // SetTextOrientation fails on null or a new undefined orientation, so in these cases the text
    // keeps the one it has.
    if (recognized != nullptr && recognized->IsDefined()) {
        SetTextOrientation(recognized);
    }
}

void CText::Check() const
{
    CAbstractText::Check();
    for (int i = bookmarks.GetFirstPosition(); i != Brv::NotFound; i = bookmarks.GetNextPosition(i)) {
        const CTextParagraph* const paragraph = bookmarks.GetValue(i);
        // A name without a holder is allowed. Checked in one direction only: from the map to the
        // paragraphs, not from their bookmarks back to the map.
        Brv::Require(paragraph == nullptr || (Find(paragraph) != -1 && paragraph->Bookmarks().HasBookmark(bookmarks.GetKey(i))),
            unitName);
    }
}
