// What a client holds while it walks a document stream: an element with the unit that it stands in. The
// object is counted on the element's pages, follows a paragraph over more and fewer pages, and is
// handed on where units are joined and cut. When its element or its unit goes, it is left with nothing
// but the pages on which it last stood.
#pragma once

#include "Text/Content/Elements/DocumentElement.h"
#include "Text/Document/IDocumentStream.h"
#include "Text/Document/Opened/MultiPageObject.h"

class CDocumentStreamUnit;
class COverflowedTextParagraph;
class CTextDocumentStreamUnit;

class CDocumentStreamObject : public IDocumentStreamObject, public IDocumentElementNotification, public CMultiPageObject {
public:
    // For a unit that is no text, nor a stub.
    explicit CDocumentStreamObject(CDocumentStreamUnit* unit);
    CDocumentStreamObject(CTextDocumentStreamUnit* unit, COverflowedTextParagraph* paragraph);
    ~CDocumentStreamObject() override;

    int PageCount() const override { return GetPageCount(); }
    IPage* Page(int index) const override { return GetPage(index); }
    bool IsUnloadedPage() const override;
    IDocumentElement* GetElement() override { return element; }

    void NotifyBeforeChange(Brv::IObject* sender) override;
    void NotifyAfterChange(Brv::IObject* sender) override;
    void NotifyDelete(Brv::IObject* sender) override;

    // For the stream and its units. Null when the unit has gone.
    CDocumentStreamUnit* Unit() const { return unit; }
    // The element, which must be one.
    COverflowedTextParagraph* Paragraph() const;
    void Attach(CTextDocumentStreamUnit* newUnit, COverflowedTextParagraph* paragraph);
    void Detach();

private:
    CDocumentStreamUnit* unit = nullptr;
    CDocumentElement* element = nullptr;
    // Pages between those of a paragraph's pieces need not be loaded.
    Brv::CObjectArray<const CPage> countedPages;

    void attach(CDocumentStreamUnit* newUnit, CDocumentElement* newElement);
    void countOnPages();
    void countOn(const CPage* page);
    void leavePages();
};
