// The units of a document stream (DocumentStream.h). Each knows the objects that clients hold for it,
// and lets go of them when it ends.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "BrevoObjects/List.h"
#include "Text/Document/Opened/MultiPageObject.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

class CDocumentStreamObject;
class CTextDocumentStreamUnit;

// A table, a picture, a barcode, or without element a page that isn't loaded. A stub stands for a loaded page
// of which nothing is left but references to deleted elements.
class CDocumentStreamUnit : public Brv::CListNode<CDocumentStreamUnit, Brv::CList<CDocumentStreamUnit>>, public CMultiPageObject {
public:
    CDocumentStreamUnit(const CPages* pages, unsigned pageId, IPageElement* element);
    ~CDocumentStreamUnit() override { letObjectsGo(); }

    // Null for a text.
    IPageElement* Element() const { return element; }
    bool IsUnloadedPage() const { return element == nullptr && !IsText(); }
    bool IsStub() const { return element != nullptr && element->IsStub(); }
    bool IsText() const { return const_cast<CDocumentStreamUnit*>(this)->AsText() != nullptr; }
    // Null for all others.
    virtual CTextDocumentStreamUnit* AsText() { return nullptr; }

    // For the objects.
    void RegisterObject(CDocumentStreamObject* object) { objects.Set(object); }
    void UnregisterObject(CDocumentStreamObject* object) { objects.Delete(object); }
    Brv::CArray<CDocumentStreamObject*> GetObjects() const;

protected:
    explicit CDocumentStreamUnit(const CPages* pages) : CMultiPageObject(pages) {}

    void letObjectsGo();

private:
    const Brv::CPtr<IPageElement> element;
    Brv::CHashTable<CDocumentStreamObject*> objects;
};

// A logical text of its own over the page texts of one or more pages, in ascending order.
class CTextDocumentStreamUnit : public CDocumentStreamUnit {
public:
    CTextDocumentStreamUnit(const CPages* pages, IStyleStorage* documentStyles);
    ~CTextDocumentStreamUnit() override { letObjectsGo(); }

    CTextDocumentStreamUnit* AsText() override { return this; }
    COverflowedText* Text() const { return text; }

    // The page texts join those that are there; the other logical text keeps them, too.
    void LoadOnTail(const COverflowedText& other);
    void LoadOnHead(const COverflowedText& other);
    // Takes the page texts behind a page from the other unit's, which still has them, with the objects
    // on them.
    void LoadRest(const CTextDocumentStreamUnit& other, int page);
    // The same for those before the page.
    void LoadBeginning(const CTextDocumentStreamUnit& other, int page);
    // The page texts from this page on go, or up to it. At least one must stay.
    void UnloadTail(int page);
    void UnloadHead(int page);

    // The other unit's objects whose paragraphs begin here.
    void TakeObjects(const CDocumentStreamUnit& other);

    // What stands beside the text isn't a text: no paragraph goes on there.
    void CloseParagraphOnTail();
    void CloseParagraphOnHead();

private:
    const Brv::CPtr<COverflowedText> text;

    int pageOf(int textIndex) const;
    void updatePages();
};
