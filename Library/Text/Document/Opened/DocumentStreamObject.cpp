#include "Text/Document/Opened/DocumentStreamObject.h"

#include "Text/Document/Opened/DocumentStreamUnits.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStreamObject";

CDocumentStreamObject::CDocumentStreamObject(CDocumentStreamUnit* unit) :
    CMultiPageObject(*unit)
{
    Require(!unit->IsText() && !unit->IsStub(), unitName);
    attach(unit, unit->IsUnloadedPage() ? nullptr : CheckedCast<CDocumentElement>(unit->Element()));
}

CDocumentStreamObject::CDocumentStreamObject(CTextDocumentStreamUnit* unit, COverflowedTextParagraph* paragraph) :
    CMultiPageObject(*unit)
{
    attach(unit, paragraph);
}

CDocumentStreamObject::~CDocumentStreamObject()
{
    WarnOnError([this] { Detach(); });
}

bool CDocumentStreamObject::IsUnloadedPage() const
{
    return unit != nullptr && unit->IsUnloadedPage();
}

void CDocumentStreamObject::NotifyBeforeChange(IObject*)
{
    leavePages();
}

void CDocumentStreamObject::NotifyAfterChange(IObject*)
{
    countOnPages();
}

void CDocumentStreamObject::NotifyDelete(IObject*)
{
    // The element ends: there is nothing to unadvise from.
    element = nullptr;
    Detach();
}

COverflowedTextParagraph* CDocumentStreamObject::Paragraph() const
{
    return CheckedCast<COverflowedTextParagraph>(element);
}

void CDocumentStreamObject::Attach(CTextDocumentStreamUnit* newUnit, COverflowedTextParagraph* paragraph)
{
    Detach();
    attach(newUnit, paragraph);
}

void CDocumentStreamObject::Detach()
{
    leavePages();
    if (element != nullptr) {
        element->Unadvise(this);
        element = nullptr;
    }
    if (unit != nullptr) {
        std::exchange(unit, nullptr)->UnregisterObject(this);
    }
}

void CDocumentStreamObject::attach(CDocumentStreamUnit* newUnit, CDocumentElement* newElement)
{
    newUnit->RegisterObject(this);
    unit = newUnit;
    if (newElement != nullptr) {
        newElement->Advise(this);
        element = newElement;
        countOnPages();
    }
}

void CDocumentStreamObject::countOnPages()
{
    const auto* const paragraph = dynamic_cast<COverflowedTextParagraph*>(element);
    if (paragraph == nullptr) {
        countOn(GetPage(0));
        return;
    }
    for (int i = 0; i < paragraph->PieceCount(); i++) {
        const CPage* const page = pages->PageById(paragraph->Piece(i)->Owner().GetPageId());
        Require(page != nullptr, unitName);
        if (countedPages.IsEmpty() || countedPages.Last() != page) {
            countOn(page);
        }
    }
    if (countedPages.IsEmpty()) {
        MakeEmpty();
    } else {
        SetPages(countedPages[0]->GetId(), countedPages.Last()->GetId());
    }
}

void CDocumentStreamObject::countOn(const CPage* page)
{
    page->RegisterObject();
    countedPages.Add(page);
}

void CDocumentStreamObject::leavePages()
{
    for (const CPtr<const CPage>& page : countedPages) {
        page->UnregisterObject();
    }
    countedPages.DeleteAll();
}
