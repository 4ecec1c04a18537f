/*
 * Gathers the page texts of successive pages in one logical text, and keeps the unit's page range
 * and the clients' objects in step with it. To split a unit, a new one first takes page texts and
 * objects with LoadRest or LoadBeginning, and then the old one drops its share with UnloadTail or
 * UnloadHead. Each of these ends by setting the page range from the outer page texts, so a text
 * must not be left empty.
 */
#include "Text/Document/Opened/DocumentStreamUnits.h"

#include "Text/Document/Opened/DocumentStreamObject.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentStreamUnit";

CDocumentStreamUnit::CDocumentStreamUnit(const CPages* pages, unsigned pageId, IPageElement* element) :
    CMultiPageObject(pages),
    element(element)
{
    SetPages(pageId, pageId);
}

CArray<CDocumentStreamObject*> CDocumentStreamUnit::GetObjects() const
{
    // A copy, so that the objects can be attached elsewhere while the caller goes through them.
    CArray<CDocumentStreamObject*> found;
    for (int i = objects.GetFirstPosition(); i != NotFound; i = objects.GetNextPosition(i)) {
        found.Add(objects.GetValue(i));
    }
    return found;
}

void CDocumentStreamUnit::letObjectsGo()
{
    // Detach must take the object out of this table, or the loop doesn't end.
    while (!objects.IsEmpty()) {
        objects.GetValue(objects.GetFirstPosition())->Detach();
    }
}

CTextDocumentStreamUnit::CTextDocumentStreamUnit(const CPages* pages, IStyleStorage* documentStyles) :
    CDocumentStreamUnit(pages),
    text(new COverflowedText(documentStyles))
{
}

void CTextDocumentStreamUnit::LoadOnTail(const COverflowedText& other)
{
    for (int i = 0; i < other.TextCount(); i++) {
        text->LoadTextOnTail(other.Text(i));
    }
    updatePages();
}

void CTextDocumentStreamUnit::LoadOnHead(const COverflowedText& other)
{
    // Backwards, to keep the order: 4, then 3 go before 5.
    for (int i = other.TextCount() - 1; i >= 0; i--) {
        text->LoadTextOnHead(other.Text(i));
    }
    updatePages();
}

void CTextDocumentStreamUnit::LoadRest(const CTextDocumentStreamUnit& other, int page)
{
    int first = other.text->TextCount();
    // With page texts on pages 3, 4, 4, 5 and page 4 given, only the last is taken.
    while (first > 0 && other.pageOf(first - 1) > page) {
        first--;
    }
    for (int i = first; i < other.text->TextCount(); i++) {
        text->LoadTextOnTail(other.text->Text(i));
    }
    updatePages();
    TakeObjects(other);
}

void CTextDocumentStreamUnit::LoadBeginning(const CTextDocumentStreamUnit& other, int page)
{
    for (int i = 0; i < other.text->TextCount() && other.pageOf(i) < page; i++) {
        text->LoadTextOnTail(other.text->Text(i));
    }
    updatePages();
    TakeObjects(other);
}

void CTextDocumentStreamUnit::UnloadTail(int page)
{
    int count = 0;
    while (count < text->TextCount() && pageOf(text->TextCount() - 1 - count) >= page) {
        count++;
    }
    // Checked before anything is unloaded. From pages 3, 4, 5, page 4 unloads two and leaves one.
    Require(count > 0 && count < text->TextCount(), unitName);
    text->UnloadTextOnTail(count);
    updatePages();
}

void CTextDocumentStreamUnit::UnloadHead(int page)
{
    int count = 0;
    while (count < text->TextCount() && pageOf(count) <= page) {
        count++;
    }
    Require(count > 0 && count < text->TextCount(), unitName);
    text->UnloadTextOnHead(count);
    updatePages();
}

void CTextDocumentStreamUnit::TakeObjects(const CDocumentStreamUnit& other)
{
    for (CDocumentStreamObject* object : other.GetObjects()) {
        // A paragraph that begins outside the page texts taken isn't found by its first piece, and
        // its object stays with the other unit.
        const int index = text->FindParagraph(object->Paragraph()->Piece(0));
        if (index != -1) {
            object->Attach(this, text->Item(index));
        }
    }
}

void CTextDocumentStreamUnit::CloseParagraphOnTail()
{
    // A text can have lost all its paragraphs; then only the page text is marked.
    if (text->Count() > 0) {
        const COverflowedTextParagraph* const last = text->Item(text->Count() - 1);
        last->Piece(last->PieceCount() - 1)->SetOverflowedTail(false);
    }
    text->Text(text->TextCount() - 1)->SetOverflowedTail(false);
}

void CTextDocumentStreamUnit::CloseParagraphOnHead()
{
    if (text->Count() > 0) {
        text->Item(0)->Piece(0)->SetOverflowedHead(false);
    }
    text->Text(0)->SetOverflowedHead(false);
}

int CTextDocumentStreamUnit::pageOf(int textIndex) const
{
    const CPage* const page = pages->PageById(text->Text(textIndex)->GetPageId());
    Require(page != nullptr, unitName);
    // The index gives the page's place in the order, which the comparisons above need; the id only
    // finds the page.
    return page->GetIndex();
}

void CTextDocumentStreamUnit::updatePages()
{
    SetPages(text->Text(0)->GetPageId(), text->Text(text->TextCount() - 1)->GetPageId());
}
