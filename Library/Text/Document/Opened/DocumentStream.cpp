#include "Text/Document/Opened/DocumentStream.h"

#include "Text/Document/Opened/DocumentStructure.h"

#include <algorithm>
#include <memory>

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStream";

CDocumentStream::CDocumentStream(const CDocumentSection& section, CDocumentSerializableStream* archived, TStreamType type) :
    document(section.Document().Link()),
    section(section.Link()),
    pages(section.Document().Pages()),
    archived(archived),
    type(type)
{
    for (const CPageAndPageStream& pair : archived->PageStreams()) {
        // The page may have left the document since; it may come back.
        const CPage* const page = pages->PageById(pair.PageId);
        if (page != nullptr) {
            addPageStream(page, pair.Id);
        }
    }
}

CDocumentStream::~CDocumentStream()
{
    WarnOnError([this] { Close(); });
}

const IPage* CDocumentStream::GetFirstPage() const
{
    return units.IsEmpty() ? nullptr : pages->Page(units.First()->FirstPage());
}

const IPage* CDocumentStream::GetLastPage() const
{
    return units.IsEmpty() ? nullptr : pages->Page(units.Last()->LastPage());
}

bool CDocumentStream::CanBeLoaded() const
{
    for (const CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
        if (!unit->IsUnloadedPage() || unit->GetPage(0)->CanBeLoaded()) {
            return true;
        }
    }
    return false;
}

void CDocumentStream::AddPageStream(unsigned pageId, const CPageStreamId& pageStream,
    const DocumentProcessing::ITextOrientation* orientation, const CPageSectionId& pageSection)
{
    const CPage* const page = pages->PageById(pageId);
    Require(page != nullptr && !pageStream.IsNull(), unitName);
    Require(document.Get(unitName)->GetLoadMode() == DSM_Building, unitName);
    if (page->IsLoaded()) {
        const IPageStream* const loaded = page->GetStructure()->GetStreamById(pageStream);
        Require(loaded != nullptr, unitName);
        takeOrientation(loaded->GetTextOrientation());
    } else if (orientation != nullptr) {
        takeOrientation(orientation);
    }
    addPageStream(page, pageStream);
    archived->AddPageStream(pageId, pageStream);
    if (!pageSection.IsNull()) {
        section.Get(unitName)->AddPageAndSection(page, pageSection);
    }
}

void CDocumentStream::LoadPage(CPage* page, const TPageStreams& pageStreams)
{
    CPagePart* const part = findPart(page->GetId());
    if (part == nullptr || !part->IsUnloaded()) {
        return;
    }
    // Nothing changes before all page streams are found.
    CObjectArray<const IPageStream> found;
    for (const CPageStreamId& id : part->PageStreams) {
        const int position = pageStreams.GetFirstPosition(id);
        Require(position != NotFound, unitName);
        found.Add(pageStreams.GetValue(position));
        takeOrientation(found.Last()->GetTextOrientation());
    }

    try {
        replaceUnit(*part, page, found);
    } catch (...) {
        buildAgainWithout(page);
        throw;
    }
}

void CDocumentStream::UnloadPage(CPage* page)
{
    CPagePart* const part = findPart(page->GetId());
    if (part == nullptr || part->FirstUnit == nullptr || part->IsUnloaded()) {
        return;
    }
    const int index = page->GetIndex();
    CDocumentStreamUnit* const first = part->FirstUnit;
    auto* const unloaded = new CDocumentStreamUnit(pages, page->GetId(), nullptr);
    part->FirstUnit = unloaded;
    if (first->FirstPage() == index) {
        units.InsertBefore(unloaded, first);
    } else {
        units.InsertAfter(unloaded, first);
        cutTailFrom(first, page);
    }
    // What the page has is behind the unit that stands for it now.
    for (CDocumentStreamUnit* unit = unloaded->Next(); unit != nullptr && !unit->IsUnloadedPage() && unit->FirstPage() == index;) {
        CDocumentStreamUnit* const next = unit->Next();
        if (unit->LastPage() == index) {
            delete unit;
        } else {
            cutHeadUpTo(unit, page);
        }
        unit = next;
    }
}

void CDocumentStream::Close()
{
    const CDocumentStructure* const owner = document.Find();
    if (owner != nullptr) {
        for (int i = parts.GetFirstPosition(); i != NotFound; i = parts.GetNextPosition(i)) {
            owner->UnregisterStream(parts.GetKey(i), this);
        }
    }
    document = {};
    parts.DeleteAll();
    units.DeleteAll();
}

void CDocumentStream::Check() const
{
    units.Check();
    for (CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
        const CDocumentStreamUnit* const next = unit->Next();
        if (unit->IsText()) {
            unit->AsText()->Text()->Check();
        }
        Require(!unit->IsEmpty() && (unit->IsText() || unit->GetPageCount() == 1), unitName);
        const CPagePart* const part = findPart(unit->GetPage(0)->GetId());
        Require(part != nullptr && part->FirstUnit != nullptr, unitName);
        if (unit->IsUnloadedPage()) {
            Require(part->FirstUnit == unit, unitName);
        } else {
            Require(unit->GetPage(0)->IsLoaded() && !part->FirstUnit->IsUnloadedPage(), unitName);
        }
        if (next != nullptr && unit->IsText() && next->IsText()) {
            Require(next->FirstPage() > unit->LastPage() + 1 || next->FirstPage() < unit->LastPage(), unitName);
        }
    }
    for (int i = parts.GetFirstPosition(); i != NotFound; i = parts.GetNextPosition(i)) {
        const CDocumentStreamUnit* const unit = parts.GetValue(i).FirstUnit;
        const int page = pages->PageById(parts.GetKey(i))->GetIndex();
        Require(unit == nullptr || (unit->List() == &units && unit->HasPage(page)), unitName);
    }
}

const CDocumentStream::CPagePart* CDocumentStream::findPart(unsigned pageId) const
{
    const int position = parts.GetFirstPosition(pageId);
    return position != NotFound ? &parts.GetValue(position) : nullptr;
}

void CDocumentStream::addPageStream(const CPage* page, const CPageStreamId& pageStream)
{
    CPagePart& part = parts.GetOrCreateValue(page->GetId());
    part.PageStreams.Add(pageStream);
    if (part.FirstUnit == nullptr) {
        part.FirstUnit = new CDocumentStreamUnit(pages, page->GetId(), nullptr);
        units.AddLast(part.FirstUnit);
        document.Get(unitName)->RegisterStream(page->GetId(), this);
    }
}

void CDocumentStream::takeUpLoadedPages(const CPage* except)
{
    for (const CPageAndPageStream& pair : archived->PageStreams()) {
        CPage* const page = pages->PageById(pair.PageId);
        if (page != nullptr && page != except && page->IsLoaded() && findPart(pair.PageId)->IsUnloaded()) {
            TPageStreams pageStreams;
            page->GetPageStreams(pageStreams);
            LoadPage(page, pageStreams);
        }
    }
}

// The unit that stands for the page makes way for those of what is on it.
void CDocumentStream::replaceUnit(CPagePart& part, CPage* page, const CObjectArray<const IPageStream>& pageStreams)
{
    // New units stand before the one that they replace.
    const std::unique_ptr<CDocumentStreamUnit> place(part.FirstUnit);
    part.FirstUnit = nullptr;
    IPageElement* stub = nullptr;
    for (const CPtr<const IPageStream>& pageStream : pageStreams) {
        for (int i = 0; i < pageStream->Count(); i++) {
            IPageElement* const element = const_cast<IPageElement*>(pageStream->Item(i));
            if (element->IsStub()) {
                stub = element;
                continue;
            }
            CDocumentStreamUnit* const unit = insertElement(page, element, place.get());
            if (part.FirstUnit == nullptr) {
                part.FirstUnit = unit;
            }
        }
    }
    if (part.FirstUnit == nullptr && stub != nullptr) {
        part.FirstUnit = new CDocumentStreamUnit(pages, page->GetId(), stub);
        units.InsertBefore(part.FirstUnit, place.get());
    }
    CDocumentStreamUnit* const joined = joinTexts(place->Previous(), place->Next());
    if (part.FirstUnit == nullptr && joined != nullptr && joined->HasPage(page->GetIndex())) {
        part.FirstUnit = joined;
    }
}

// After a failure in the middle of a page, nobody knows what became of the texts around it. The objects
// that clients hold are lost with the units.
void CDocumentStream::buildAgainWithout(const CPage* page)
{
    units.DeleteAll();
    for (int i = parts.GetFirstPosition(); i != NotFound; i = parts.GetNextPosition(i)) {
        parts.GetValue(i).FirstUnit = nullptr;
    }
    for (const CPageAndPageStream& pair : archived->PageStreams()) {
        CPagePart* const part = findPart(pair.PageId);
        if (part != nullptr && part->FirstUnit == nullptr) {
            part->FirstUnit = new CDocumentStreamUnit(pages, pair.PageId, nullptr);
            units.AddLast(part->FirstUnit);
        }
    }
    takeUpLoadedPages(page);
}

// All page streams run the same way; the first one that is defined says which.
void CDocumentStream::takeOrientation(const DocumentProcessing::ITextOrientation* orientation)
{
    DocumentProcessing::ITextOrientation* const own = archived->TextOrientation();
    if (own->IsDefined()) {
        Require(!orientation->IsDefined() || own->IsEqual(orientation), unitName);
    } else {
        CopyObject(orientation, own);
    }
}

// Gives the unit that the element is in now.
CDocumentStreamUnit* CDocumentStream::insertElement(CPage* page, IPageElement* element, CDocumentStreamUnit* place)
{
    CDocumentStreamUnit* const previous = place->Previous();
    CTextDocumentStreamUnit* const textBefore = previous != nullptr ? previous->AsText() : nullptr;
    const auto* const text = dynamic_cast<const COverflowedText*>(element);
    if (text == nullptr) {
        if (textBefore != nullptr) {
            textBefore->CloseParagraphOnTail();
        }
        auto* const unit = new CDocumentStreamUnit(pages, page->GetId(), element);
        units.InsertBefore(unit, place);
        return unit;
    }
    const int index = page->GetIndex();
    if (textBefore != nullptr && (textBefore->LastPage() == index || textBefore->LastPage() == index - 1)) {
        textBefore->LoadOnTail(*text);
        return textBefore;
    }
    auto unit = std::make_unique<CTextDocumentStreamUnit>(pages, document.Get(unitName)->GlobalStyles());
    unit->LoadOnTail(*text);
    if (previous != nullptr && previous->Element() != nullptr && !previous->IsStub()) {
        unit->CloseParagraphOnHead();
    }
    units.InsertBefore(unit.get(), place);
    return unit.release();
}

// Two texts, if they are, become one, which is given back. The one with fewer page texts moves: pages
// can be loaded in any order without moving what is there again and again.
CDocumentStreamUnit* CDocumentStream::joinTexts(CDocumentStreamUnit* before, CDocumentStreamUnit* behind)
{
    if (before == nullptr || behind == nullptr || !before->IsText() || !behind->IsText()
        || behind->FirstPage() <= before->LastPage()) {
        return nullptr;
    }
    const bool isBeforeKept = before->AsText()->Text()->TextCount() >= behind->AsText()->Text()->TextCount();
    CTextDocumentStreamUnit* const kept = (isBeforeKept ? before : behind)->AsText();
    CTextDocumentStreamUnit* const moved = (isBeforeKept ? behind : before)->AsText();
    if (isBeforeKept) {
        kept->LoadOnTail(*moved->Text());
    } else {
        kept->LoadOnHead(*moved->Text());
    }
    kept->TakeObjects(*moved);
    moveParts(moved->FirstPage(), moved->LastPage(), moved, kept);
    delete moved;
    return kept;
}

// What the unit has on the page goes. When it goes on behind the page, it is cut in two around the next unit,
// which stands for the page; the shorter part moves.
void CDocumentStream::cutTailFrom(CDocumentStreamUnit* unit, const CPage* page)
{
    CTextDocumentStreamUnit* const text = unit->AsText();
    const int index = page->GetIndex();
    const int first = text->FirstPage();
    const int last = text->LastPage();
    if (last > index) {
        auto part = std::make_unique<CTextDocumentStreamUnit>(pages, document.Get(unitName)->GlobalStyles());
        if (index - first < last - index) {
            part->LoadBeginning(*text, index);
            units.InsertBefore(text->Next(), text);
            units.InsertBefore(part.get(), text->Previous());
            moveParts(first, index - 1, text, part.release());
            cutHeadUpTo(text, page);
            return;
        }
        part->LoadRest(*text, index);
        units.InsertAfter(part.get(), text->Next());
        moveParts(index + 1, last, text, part.release());
    }
    text->UnloadTail(index);
    moveParts(text->LastPage() + 1, index - 1, text, nullptr);
}

void CDocumentStream::cutHeadUpTo(CDocumentStreamUnit* unit, const CPage* page)
{
    unit->AsText()->UnloadHead(page->GetIndex());
    moveParts(page->GetIndex() + 1, unit->FirstPage() - 1, unit, nullptr);
}

void CDocumentStream::moveParts(int fromPage, int toPage, const CDocumentStreamUnit* unit, CDocumentStreamUnit* other)
{
    for (int i = fromPage; i <= toPage; i++) {
        CPagePart* const part = findPart(pages->Page(i)->GetId());
        if (part != nullptr && part->FirstUnit == unit) {
            part->FirstUnit = other != nullptr && other->HasPage(i) ? other : nullptr;
        }
    }
}
