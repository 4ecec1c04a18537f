// The pages of a document stream and their elements. DocumentStreamTexts.cpp makes logical texts of them.
#include "Text/Document/Opened/DocumentStream.h"

#include "Text/Document/Opened/DocumentStreamObject.h"
#include "Text/Document/Opened/DocumentStructure.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStream";

// The units follow the order of the archived pairs. Pairs for pages 1, 1, 2 give two units, the
// first with two page streams. Each page starts as not loaded, even if it is loaded already; its
// elements come with LoadPage.
CDocumentStream::CDocumentStream(const CDocumentSection& section, CDocumentSerializableStream* archived, TStreamType type) :
    document(section.Document().Link()),
    section(section.Link()),
    pages(section.Document().Pages()),
    archived(archived),
    type(type)
{
    for (const CPageAndPageStream& pair : archived->PageStreams()) {
        // The page may have left the document since; it may come back.
        CPage* const page = pages->PageById(pair.PageId);
        if (page != nullptr) {
            addPageStream(page, pair.Id);
        }
    }
}

CDocumentStream::~CDocumentStream()
{
    // No error may leave a destructor. After an earlier Close this finds an empty link and empty
    // lists, and does nothing more.
    WarnOnError([this] { Close(); });
}

const IPage* CDocumentStream::GetFirstPage() const
{
    const CDocumentStreamUnit* const first = FindThere(units.First(), true);
    return first != nullptr ? first->Page.Ptr() : nullptr;
}

const IPage* CDocumentStream::GetLastPage() const
{
    const CDocumentStreamUnit* const last = FindThere(units.Last(), false);
    return last != nullptr ? last->Page.Ptr() : nullptr;
}

bool CDocumentStream::CanBeLoaded() const
{
    for (const CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
        if (unit->Page->CanBeLoaded()) {
            return true;
        }
    }
    return false;
}

void CDocumentStream::AddPageStream(unsigned pageId, const CPageStreamId& pageStream,
    const DocumentProcessing::ITextOrientation* orientation, const CPageSectionId& pageSection)
{
    // These conditions are checked before anything changes, so a refused call leaves stream and
    // archive as they were.
    CPage* const page = pages->PageById(pageId);
    Require(page != nullptr && !pageStream.IsNull(), unitName);
    Require(document.Get(unitName)->GetLoadMode() == DSM_Building, unitName);
    // A loaded page speaks for itself, and the given orientation is ignored. For one that isn't
    // loaded it may be null; the question then stays open until LoadPage.
    if (page->IsLoaded()) {
        const IPageStream* const loaded = page->GetStructure()->GetStreamById(pageStream);
        Require(loaded != nullptr, unitName);
        takeOrientation(loaded->GetTextOrientation());
    } else if (orientation != nullptr) {
        takeOrientation(orientation);
    }
    addPageStream(page, pageStream);
    // Recorded so that a stream opened over this archive later gets the same page streams in the
    // same order.
    archived->AddPageStream(pageId, pageStream);
    if (!pageSection.IsNull()) {
        section.Get(unitName)->AddPageAndSection(page, pageSection);
    }
}

void CDocumentStream::LoadPage(CPage* page, const TPageStreams& pageStreams)
{
    const CPagePart* const part = findPart(page->GetId());
    // Pages that the stream doesn't have, or has taken up already, are passed over, so a repeated
    // call does no harm.
    if (part == nullptr || !part->Unit->IsUnloadedPage) {
        return;
    }
    // Nothing changes before all units are there.
    CList<CDocumentStreamUnit> loaded;
    CArray<CPageElementId> ids;
    for (const CPageStreamId& id : part->PageStreams) {
        const int position = pageStreams.GetFirstPosition(id);
        Require(position != NotFound, unitName);
        const IPageStream* const pageStream = pageStreams.GetValue(position);
        takeOrientation(pageStream->GetTextOrientation());
        pageStream->GetAllPageElementIds(ids);
        for (const CPageElementId& elementId : ids) {
            loaded.AddLast(new CDocumentStreamUnit(page, elementId));
            // May be null for a deleted element; its unit is made all the same and keeps the
            // place.
            loaded.Last()->Element = elementOf(page, elementId);
        }
    }

    part->Unit->IsUnloadedPage = false;
    // Each unit goes behind the one inserted before it. With T1 and T2 the list becomes [2] T1 T2;
    // inserting always behind [2] would turn them round.
    CDocumentStreamUnit* last = part->Unit;
    while (!loaded.IsEmpty()) {
        CDocumentStreamUnit* const unit = loaded.First();
        units.InsertAfter(unit, last);
        last = unit;
    }
    // Comes last, because the logical texts are made from units that already stand in the list.
    takeUpPage(part->Unit);
}

void CDocumentStream::UnloadPage(CPage* page)
{
    const CPagePart* const part = findPart(page->GetId());
    if (part == nullptr || part->Unit->IsUnloadedPage) {
        return;
    }
    part->Unit->IsUnloadedPage = true;
    // The texts let go of the page's units while these still exist; they are deleted at the end.
    takeOutPage(part->Unit);
    if (page->HasObjects()) {
        // LeavePage doesn't unregister the object, so the table stays unchanged during the walk.
        for (int i = objects.GetFirstPosition(); i != NotFound; i = objects.GetNextPosition(i)) {
            objects.GetValue(i)->LeavePage(page);
        }
    }
    // The units of a page stand together behind its own unit, so the first one of another page
    // ends the loop. The page's unit stays and stands for the unloaded page.
    while (part->Unit->Next() != nullptr && part->Unit->Next()->Page == page) {
        delete part->Unit->Next();
    }
}

void CDocumentStream::FollowStorage(const CPage* page, const CPageElementId& changed)
{
    const CPagePart* const part = findPart(page->GetId());
    if (part == nullptr || part->Unit->IsUnloadedPage) {
        return;
    }
    // A null identifier means that any element may have changed. Units are neither added nor
    // removed here: a deleted element becomes null in its unit, and comes back into the same unit
    // when the deletion is undone.
    for (CDocumentStreamUnit* unit = part->Unit->Next(); unit != nullptr && unit->Page == page; unit = unit->Next()) {
        if (changed.IsNull() || unit->Id == changed) {
            replaceElement(unit, elementOf(page, unit->Id));
        }
    }
}

void CDocumentStream::Close()
{
    // The document may be gone already; then there is nothing to unregister from.
    const CDocumentStructure* const owner = document.Find();
    if (owner != nullptr) {
        for (int i = parts.GetFirstPosition(); i != NotFound; i = parts.GetNextPosition(i)) {
            owner->UnregisterStream(parts.GetKey(i), this);
        }
    }
    document = {};
    // Objects point to units, so they must leave before the units are deleted. Leaving also clears
    // their stream, which keeps their destructors from calling back here.
    for (int i = objects.GetFirstPosition(); i != NotFound; i = objects.GetNextPosition(i)) {
        objects.GetValue(i)->LeaveStream();
    }
    objects.DeleteAll();
    parts.DeleteAll();
    unitsOfTexts.DeleteAll();
    units.DeleteAll();
}

void CDocumentStream::Check() const
{
    units.Check();
    for (const CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
        const CPagePart* const part = findPart(unit->Page->GetId());
        Require(part != nullptr, unitName);
        // The page's own unit may be marked as not loaded while the page is loaded, which is the
        // state before LoadPage. The reverse is an error.
        if (unit == part->Unit) {
            Require(unit->IsPage() && (unit->IsUnloadedPage || unit->Page->IsLoaded()), unitName);
        } else {
            // Checked for every unit behind a page's own, this proves that the units of a page are
            // contiguous, and that an unloaded page has none.
            Require(unit->Previous()->Page == unit->Page && !part->Unit->IsUnloadedPage, unitName);
            Require(unit->Element == elementOf(unit->Page, unit->Id), unitName);
        }
    }
    for (int i = parts.GetFirstPosition(); i != NotFound; i = parts.GetNextPosition(i)) {
        Require(parts.GetValue(i).Unit->List() == &units, unitName);
    }
    // While the texts are missing there is nothing to compare with the units.
    if (hasTexts) {
        checkTexts();
    }
}

// Null for what the page's storage doesn't have.
IPageElement* CDocumentStream::elementOf(const CPage* page, const CPageElementId& id)
{
    // Whoever may only read a page reads the elements themselves, too.
    return const_cast<ITextStorage*>(page->GetTextStorage())->GetPageElement(id);
}

// The result points into the map, so use it before parts changes.
const CDocumentStream::CPagePart* CDocumentStream::findPart(unsigned pageId) const
{
    const int position = parts.GetFirstPosition(pageId);
    return position != NotFound ? &parts.GetValue(position) : nullptr;
}

void CDocumentStream::addPageStream(CPage* page, const CPageStreamId& pageStream)
{
    CPagePart& part = parts.GetOrCreateValue(page->GetId());
    part.PageStreams.Add(pageStream);
    // The first page stream of a page makes the unit and registers the stream; further ones just
    // add their id. So one registration stands against each key that Close unregisters. A new page
    // goes to the end of the list, whatever its index.
    if (part.Unit == nullptr) {
        part.Unit = new CDocumentStreamUnit(page);
        part.Unit->IsUnloadedPage = true;
        units.AddLast(part.Unit);
        document.Get(unitName)->RegisterStream(page->GetId(), this);
    }
}

// All page streams run the same way; the first one that is defined says which.
void CDocumentStream::takeOrientation(const DocumentProcessing::ITextOrientation* orientation)
{
    // The orientation must not be null. If page 1 leaves it undefined and page 2 defines it, that
    // of page 2 is copied into the archive; page 3 must then be equal or undefined, or the call
    // fails.
    DocumentProcessing::ITextOrientation* const own = archived->TextOrientation();
    if (own->IsDefined()) {
        Require(!orientation->IsDefined() || own->IsEqual(orientation), unitName);
    } else {
        CopyObject(orientation, own);
    }
}
