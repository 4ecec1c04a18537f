// How a client walks a document stream, object by object.
#include "Text/Document/Opened/DocumentStream.h"

#include "Text/Document/Opened/DocumentStreamObject.h"
#include "Text/Document/Opened/DocumentStructure.h"

using namespace Brv;

constexpr Brv::CErrorUnit unitName(L"Text/DocumentStream", 1);

// Null where there is nothing to show: a text can have lost all its paragraphs. A client that walks inside a
// notification passes over the one that is coming or going.
static CTextParagraph* outerPiece(const CDocumentStreamUnit* unit, bool isFirst)
{
    CText* const text = unit->PageText();
    const int count = text != nullptr ? text->Count() : 0;
    for (int i = 0; i < count; i++) {
        CTextParagraph* const piece = text->Item(isFirst ? i : count - 1 - i);
        if (unit->Text()->ParagraphOf(piece) != nullptr) {
            return piece;
        }
    }
    return nullptr;
}

static CDocumentStreamUnit* findShown(CDocumentStreamUnit* unit, bool isForward)
{
    while (unit != nullptr && (!unit->IsThere() || (unit->PageText() != nullptr && outerPiece(unit, true) == nullptr))) {
        unit = NeighbourOf(unit, isForward);
    }
    return unit;
}

CPtr<IDocumentStreamObject> CDocumentStream::FindFirstObjectOnPage(const IPage* page)
{
    const CPagePart* const part = findPart(page->GetId());
    if (part == nullptr) {
        return nullptr;
    }
    loadAutomatically(part->Unit);
    MakeTexts();
    CDocumentStreamUnit* const unit = findShown(part->Unit, true);
    return unit != nullptr && unit->Page == part->Unit->Page ? makeObject(unit, true) : nullptr;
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
    Require(from == nullptr || from->Stream() == this, unitName);
    // A page that is loaded on the way can bring more of the same text, other units, or nothing: then the
    // step is taken again from the object, which has followed its element.
    while (true) {
        MakeTexts();
        CDocumentStreamUnit* unit = isForward ? units.First() : units.Last();
        if (from != nullptr) {
            Require(from->Unit() != nullptr, unitName);
            unit = from->Unit();
            if (const COverflowedTextParagraph* const paragraph = from->Paragraph()) {
                if (const COverflowedTextParagraph* const next = isForward ? paragraph->Next() : paragraph->Prev()) {
                    return makeObject(next->Piece(0));
                }
                unit = UnitOf(*unit->Text()->Text(isForward ? unit->Text()->TextCount() - 1 : 0));
            }
            unit = NeighbourOf(unit, isForward);
        }
        unit = findShown(unit, isForward);
        if (unit == nullptr || !loadAutomatically(unit)) {
            return unit != nullptr ? makeObject(unit, isForward) : nullptr;
        }
    }
}

// False when the unit doesn't stand for a page that can be loaded now.
bool CDocumentStream::loadAutomatically(const CDocumentStreamUnit* unit)
{
    if (!unit->IsUnloadedPage || !isAutoLoading()) {
        return false;
    }
    document.Get(unitName)->LoadPage(unit->Page);
    return !unit->IsUnloadedPage;
}

// The first or the last object of the unit.
CPtr<IDocumentStreamObject> CDocumentStream::makeObject(CDocumentStreamUnit* unit, bool isFirst)
{
    if (CTextParagraph* const piece = outerPiece(unit, isFirst)) {
        return makeObject(unit->Text()->ParagraphOf(piece)->Piece(0));
    }
    const CPtr<CDocumentStreamObject> object(new CDocumentStreamObject(pages));
    object->StandOn(this, unit, nullptr);
    return object;
}

CPtr<IDocumentStreamObject> CDocumentStream::makeObject(CTextParagraph* piece)
{
    const CPtr<CDocumentStreamObject> object(new CDocumentStreamObject(pages));
    object->StandOn(this, UnitOf(piece->Owner()), piece);
    if (isAutoLoading()) {
        completeParagraph(*object, false);
        completeParagraph(*object, true);
    }
    return object;
}

// Loads the pages on which the paragraph goes on.
void CDocumentStream::completeParagraph(const CDocumentStreamObject& object, bool isForward)
{
    while (isForward ? object.Paragraph()->HasOverflowedTail() : object.Paragraph()->HasOverflowedHead()) {
        const COverflowedText& text = *object.Unit()->Text();
        const CDocumentStreamUnit* const last = UnitOf(*text.Text(isForward ? text.TextCount() - 1 : 0));
        const CDocumentStreamUnit* const next = FindThere(NeighbourOf(last, isForward), isForward);
        const int distance = next != nullptr ? next->Page->GetIndex() - last->Page->GetIndex() : 0;
        if ((isForward ? distance : -distance) <= 0 || !loadAutomatically(next)) {
            return;
        }
        MakeTexts();
    }
}
