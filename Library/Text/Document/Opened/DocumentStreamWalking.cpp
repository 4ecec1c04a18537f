// How a client walks a document stream, object by object.
#include "Text/Document/Opened/DocumentStreamObject.h"
#include "Text/Document/Opened/DocumentStructure.h"

using namespace Brv;

constexpr Brv::CErrorUnit unitName(L"Text/DocumentStream", 1);

static CDocumentStreamUnit* neighbourOf(const CDocumentStreamUnit* unit, bool isForward)
{
    return isForward ? unit->Next() : unit->Previous();
}

// Neither a text without paragraphs nor a page of deleted elements has anything to show.
static bool isPassedOver(CDocumentStreamUnit* unit)
{
    return unit->IsText() ? unit->AsText()->Text()->Count() == 0 : unit->IsStub();
}

CPtr<IDocumentStreamObject> CDocumentStream::FindFirstObjectOnPage(const IPage* page)
{
    const CPagePart* const part = findPart(page->GetId());
    if (part == nullptr || part->FirstUnit == nullptr) {
        return nullptr;
    }
    loadAutomatically(part->FirstUnit);
    // Without content, the page has no unit any more, or lies inside a text that has nothing there.
    for (CDocumentStreamUnit* unit = part->FirstUnit; unit != nullptr && unit->HasPage(page->GetIndex()); unit = unit->Next()) {
        if (unit->IsText()) {
            const int paragraph = unit->AsText()->Text()->FindFirstParagraphOnPage(page->GetId());
            if (paragraph != -1) {
                return makeParagraphObject(unit->AsText(), paragraph);
            }
        } else if (!unit->IsStub()) {
            return new CDocumentStreamObject(unit);
        }
    }
    return nullptr;
}

void CDocumentStream::GetAllPageElementIds(CArray<CPageElementId>& ids) const
{
    ids.DeleteAll();
    const bool isLoading = isAutoLoading();
    const CDocumentStructure& owner = *document.Get(unitName);
    CHashTable<unsigned> donePages;
    for (const CPageAndPageStream& pair : archived->PageStreams()) {
        const CPage* const page = pages->PageById(pair.PageId);
        if (page == nullptr || donePages.GetPosition(pair.PageId) != NotFound) {
            continue;
        }
        donePages.Set(pair.PageId);
        const bool isLoadedHere = isLoading && !page->IsLoaded() && owner.LoadPage(page);
        if (page->IsLoaded()) {
            addPageElementIds(page, ids);
        }
        if (isLoadedHere) {
            owner.UnloadPage(page);
        }
    }
}

void CDocumentStream::addPageElementIds(const CPage* page, CArray<CPageElementId>& ids) const
{
    for (const CPageStreamId& id : findPart(page->GetId())->PageStreams) {
        CArray<CPageElementId> idsOfStream;
        page->GetStructure()->GetStreamById(id)->GetAllPageElementIds(idsOfStream);
        for (const CPageElementId& elementId : idsOfStream) {
            ids.Add(elementId);
        }
    }
}

// False when only the client loads pages. While the structure is being built, nobody walks.
bool CDocumentStream::isAutoLoading() const
{
    const TDocumentStructureMode mode = document.Get(unitName)->GetLoadMode();
    Require(mode != DSM_Building, unitName);
    return mode == DSM_AutoLoading;
}

CPtr<IDocumentStreamObject> CDocumentStream::step(const IDocumentStreamObject* object, bool isForward)
{
    Require(document.Get(unitName)->GetLoadMode() != DSM_Building, unitName);
    const auto* const from = object != nullptr ? CheckedCast<CDocumentStreamObject>(object) : nullptr;
    // A page that is loaded on the way can bring more of the same text, other units, or nothing: then the
    // step is taken again from the object, which has followed its element.
    while (true) {
        CDocumentStreamUnit* unit = isForward ? units.First() : units.Last();
        if (from != nullptr) {
            Require(from->Unit() != nullptr && from->Unit()->List() == &units, unitName);
            const CPtr<IDocumentStreamObject> paragraph = stepInText(*from, isForward);
            if (paragraph != nullptr) {
                return paragraph;
            }
            unit = neighbourOf(from->Unit(), isForward);
        }
        while (unit != nullptr && isPassedOver(unit)) {
            unit = neighbourOf(unit, isForward);
        }
        if (unit == nullptr) {
            return nullptr;
        }
        if (loadAutomatically(unit)) {
            continue;
        }
        if (!unit->IsText()) {
            return new CDocumentStreamObject(unit);
        }
        return makeParagraphObject(unit->AsText(), isForward ? 0 : unit->AsText()->Text()->Count() - 1);
    }
}

CPtr<IDocumentStreamObject> CDocumentStream::stepInText(const CDocumentStreamObject& object, bool isForward) const
{
    CTextDocumentStreamUnit* const text = object.Unit()->AsText();
    if (text == nullptr) {
        return nullptr;
    }
    const int index = text->Text()->Find(object.Paragraph());
    Require(index != -1, unitName);
    const int neighbour = isForward ? index + 1 : index - 1;
    const bool isInText = neighbour >= 0 && neighbour < text->Text()->Count();
    return isInText ? makeParagraphObject(text, neighbour) : nullptr;
}

// False when the unit doesn't stand for a page that can be loaded now. Else the unit is gone.
bool CDocumentStream::loadAutomatically(const CDocumentStreamUnit* unit) const
{
    return unit->IsUnloadedPage() && isAutoLoading() && document.Get(unitName)->LoadPage(unit->GetPage(0));
}

CPtr<IDocumentStreamObject> CDocumentStream::makeParagraphObject(CTextDocumentStreamUnit* unit, int paragraph) const
{
    const CPtr<CDocumentStreamObject> object(new CDocumentStreamObject(unit, unit->Text()->Item(paragraph)));
    if (isAutoLoading()) {
        completeParagraph(*object, false);
        completeParagraph(*object, true);
    }
    return object;
}

// Loads the pages on which the paragraph goes on.
void CDocumentStream::completeParagraph(const CDocumentStreamObject& object, bool isForward) const
{
    while (isForward ? object.Paragraph()->HasOverflowedTail() : object.Paragraph()->HasOverflowedHead()) {
        const CDocumentStreamUnit* const unit = object.Unit();
        const CDocumentStreamUnit* const next = neighbourOf(unit, isForward);
        const bool isBeyond = next != nullptr
            && (isForward ? next->FirstPage() > unit->LastPage() : next->LastPage() < unit->FirstPage());
        if (!isBeyond || !loadAutomatically(next)) {
            return;
        }
    }
}
