/*
 * Holds a client's place in a document stream: a unit, for a paragraph also one of its pieces, and
 * the element found there. StandOn registers the object with the stream, and FollowElement looks
 * the element up again. Notifications that come while the stream rearranges its texts just mark
 * the object as out of date, and the next FollowElement catches up. Meanwhile the object is
 * counted on the pages it stands on, until it leaves its place.
 */
#include "Text/Document/Opened/DocumentStreamObject.h"

#include "Text/Document/Opened/DocumentStream.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStreamObject";

CDocumentStreamObject::~CDocumentStreamObject()
{
    WarnOnError([this] {
        if (stream != nullptr) {
            stream->UnregisterObject(this);
        }
        leavePlace();
    });
}

IPage* CDocumentStreamObject::Page(int index) const
{
    Require(index >= 0 && index < PageCount(), unitName);
    // Index 2 with a firstPage of 4 gives the page at place 6 of the document.
    return pages->Page(firstPage + index);
}

bool CDocumentStreamObject::IsUnloadedPage() const
{
    return unit != nullptr && unit->IsUnloadedPage;
}

IDocumentElement* CDocumentStreamObject::GetElement()
{
    // Making missing texts can change what this object stands on, so the element is read
    // afterwards.
    if (stream != nullptr) {
        stream->MakeTexts();
    }
    return element;
}

COverflowedTextParagraph* CDocumentStreamObject::Paragraph() const
{
    // With a piece, the element is known to be an overflowed paragraph, which is what makes the
    // cast valid.
    return piece != nullptr ? static_cast<COverflowedTextParagraph*>(element) : nullptr;
}

void CDocumentStreamObject::StandOn(CDocumentStream* newStream, CDocumentStreamUnit* newUnit, CTextParagraph* newPiece)
{
    Require(stream == nullptr, unitName);
    newStream->RegisterObject(this);
    stream = newStream;
    unit = newUnit;
    piece = newPiece;
    // On an unloaded page the element found is null, the same as the initial one. Without this
    // mark FollowElement would return before it sets the page range.
    isOutOfDate = true;
    FollowElement();
}

void CDocumentStreamObject::NotifyAfterChange(IObject*)
{
    if (stream->IsRearranging()) {
        isOutOfDate = true;
        return;
    }
    standOnFirstPiece();
    countOnPages();
}

void CDocumentStreamObject::NotifyDelete(IObject*)
{
    // The element ends: there is nothing to unadvise from.
    element = nullptr;
    // Unit and piece are kept during a rearrangement, since FollowElement finds the successor by
    // them. At other times the place is given up.
    if (stream->IsRearranging()) {
        isOutOfDate = true;
    } else {
        leavePlace();
    }
}

void CDocumentStreamObject::FollowElement()
{
    // An object that has left its place doesn't get it back.
    if (unit == nullptr) {
        return;
    }
    CDocumentElement* const found = findElement();
    if (found == element && !isOutOfDate) {
        return;
    }
    setElement(found);
    if (piece != nullptr && found != nullptr) {
        standOnFirstPiece();
    }
    countOnPages();
    isOutOfDate = false;
}

CDocumentElement* CDocumentStreamObject::findElement() const
{
    if (piece == nullptr) {
        return unit->Element != nullptr ? CheckedCast<CDocumentElement>(unit->Element.Ptr()) : nullptr;
    }
    COverflowedTextParagraph* const paragraph = unit->Text() != nullptr ? unit->Text()->ParagraphOf(piece) : nullptr;
    if (paragraph != nullptr || element == nullptr) {
        return paragraph;
    }
    // The paragraph may have lost this piece, but go on.
    return stream->HasParagraph(*Paragraph()) ? element : nullptr;
}

void CDocumentStreamObject::setElement(CDocumentElement* newElement)
{
    if (newElement == element) {
        return;
    }
    // Advising first means that an error leaves the object with its old element, still advised.
    if (newElement != nullptr) {
        newElement->Advise(this);
    }
    if (element != nullptr) {
        element->Unadvise(this);
    }
    element = newElement;
}

void CDocumentStreamObject::standOnFirstPiece()
{
    const COverflowedTextParagraph& paragraph = *Paragraph();
    // Stays put while the paragraph still has the piece, or has none at all.
    if (paragraph.PieceCount() > 0 && paragraph.FindParagraph(piece) == -1) {
        piece = paragraph.Piece(0);
        unit = stream->UnitOf(piece->Owner());
    }
}

void CDocumentStreamObject::LoseElement()
{
    setElement(nullptr);
    // Makes the next FollowElement count the pages again, even if it finds no element.
    isOutOfDate = true;
}

void CDocumentStreamObject::LeavePage(const CPage* page)
{
    // Standing on an element of the page, the object loses its place. A paragraph that merely
    // reaches onto the page keeps it and is just no longer counted there.
    if (unit != nullptr && unit->Page == page && !unit->IsPage()) {
        leavePlace();
        return;
    }
    // Runs backwards, so that DeleteAt doesn't shift entries still to be visited.
    for (int i = countedPages.Size() - 1; i >= 0; i--) {
        if (countedPages[i] == page) {
            page->UnregisterObject();
            countedPages.DeleteAt(i);
        }
    }
}

void CDocumentStreamObject::LeaveStream()
{
    leavePlace();
    stream = nullptr;
}

void CDocumentStreamObject::leavePlace()
{
    leavePages();
    setElement(nullptr);
    unit = nullptr;
    piece = nullptr;
}

// Also where the element is gone: who deletes what it stands on wants to go on from there.
void CDocumentStreamObject::countOnPages()
{
    CObjectArray<const CPage> standsOn;
    if (const COverflowedTextParagraph* const paragraph = Paragraph()) {
        for (int i = 0; i < paragraph->PieceCount(); i++) {
            const CPage* const page = pages->PageById(paragraph->Piece(i)->Owner().GetPageId());
            Require(page != nullptr, unitName);
            // Pieces on pages 3, 3, 4 count as pages 3 and 4.
            if (standsOn.IsEmpty() || standsOn.Last() != page) {
                standsOn.Add(page);
            }
        }
    } else if (!unit->IsPage()) {
        standsOn.Add(unit->Page);
    }
    // The new pages are counted before the old ones are released, so a page in both sets doesn't
    // drop to zero in between.
    for (const CPtr<const CPage>& page : standsOn) {
        page->RegisterObject();
    }
    leavePages();
    standsOn.MoveTo(countedPages);
    // An object on a page's own unit counts on no page, and takes its range from the unit.
    firstPage = countedPages.IsEmpty() ? unit->Page->GetIndex() : countedPages[0]->GetIndex();
    lastPage = countedPages.IsEmpty() ? firstPage : countedPages.Last()->GetIndex();
}

void CDocumentStreamObject::leavePages()
{
    for (const CPtr<const CPage>& page : countedPages) {
        page->UnregisterObject();
    }
    countedPages.DeleteAll();
}
