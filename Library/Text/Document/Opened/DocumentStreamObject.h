// What a client holds while it walks a document stream: a place in it, with the element that stands there.
//
//   page that isn't loaded            unit
//   table, picture, barcode           unit, element
//   paragraph                         unit, piece, element       one of its pieces, and the page text's unit
//
// The object is counted on the element's pages, and follows a paragraph over more and fewer pages. When its
// block is deleted, the object is left without element, but keeps its place, and has the element again when
// it returns. When a paragraph is joined to another one or deleted by an edit, or its page is unloaded for
// all, nothing remains but the pages on which it last stood.
#pragma once

#include "Text/Content/Elements/DocumentElement.h"
#include "Text/Document/IDocumentStream.h"
#include "Text/Document/Opened/Pages.h"

class COverflowedTextParagraph;
class CDocumentStream;
class CTextParagraph;
struct CDocumentStreamUnit;

class CDocumentStreamObject : public IDocumentStreamObject, public IDocumentElementNotification {
public:
    // Nowhere yet.
    explicit CDocumentStreamObject(const CPages* pages) : pages(pages) {}
    ~CDocumentStreamObject() override;

    int PageCount() const override { return lastPage - firstPage + 1; }
    IPage* Page(int index) const override;
    bool IsUnloadedPage() const override;
    IDocumentElement* GetElement() override;

    void NotifyAfterChange(Brv::IObject* sender) override;
    void NotifyDelete(Brv::IObject* sender) override;

    // For the stream. The piece is null for what isn't a paragraph.
    void StandOn(CDocumentStream* newStream, CDocumentStreamUnit* newUnit, CTextParagraph* newPiece);
    // The element can be another one, or gone, or there again.
    void FollowElement();
    // Until it follows.
    void LoseElement();
    // The page is unloaded. The object loses its place if that is there.
    void LeavePage(const CPage* page);
    void LeaveStream();
    // Null when the object has left it.
    CDocumentStream* Stream() const { return stream; }
    CDocumentStreamUnit* Unit() const { return unit; }
    // Null for other elements, and for none.
    COverflowedTextParagraph* Paragraph() const;

private:
    // Counted: a client can keep the object longer than the document.
    const Brv::CPtr<const CPages> pages;
    int firstPage = 0;
    int lastPage = -1;
    CDocumentStream* stream = nullptr;
    CDocumentStreamUnit* unit = nullptr;
    Brv::CPtr<CTextParagraph> piece;
    CDocumentElement* element = nullptr;
    // The stream changed the paragraph that the object has.
    bool isOutOfDate = false;
    // Pages between those of a paragraph's pieces need not be loaded.
    Brv::CObjectArray<const CPage> countedPages;

    CDocumentElement* findElement() const;
    void setElement(CDocumentElement* newElement);
    void standOnFirstPiece();
    void leavePlace();
    void countOnPages();
    void leavePages();
};
