// The flow of a main text, an incut or a footnote through the pages of a document.
//
//   for (auto object = stream->First(); object != nullptr; object = stream->Next(object)) { ... }
//
// Each step gives a new object for one element of the stream. As long as the client holds it, its
// pages are not unloaded, and it follows its element: a paragraph grows and shrinks with the pages
// that are loaded around it.
//
// What is deleted from a page is passed over at once, and is there again when that is undone. A client can
// delete the block that it stands on and go on from there. New blocks appear when they are in a page stream and
// the structure is built anew.
//
// A paragraph goes on on the next page when its end is deleted while both pages are loaded:
//
//   paragraph->Delete(paragraph->Length(), 1);         MergeParagraphWithNext() leaves a line break
#pragma once

#include "Text/Structure/IPageStream.h"

class IDocumentElement;
class IPage;

class IDocumentStreamObject : public virtual Brv::IObject {
public:
    // The pages on which the element stands.
    virtual int PageCount() const = 0;
    virtual IPage* Page(int index) const = 0;
    // Whether the object stands for a page that isn't loaded.
    virtual bool IsUnloadedPage() const = 0;
    // A paragraph is also an ITextParagraph, the others are ITextTable, ITextPicture and ITextBarcode.
    // Null for an unloaded page, and while the element isn't there. Hold this object rather than the element, and
    // ask again after pages were loaded or unloaded: a paragraph can be another one then, and the one before takes
    // no more edits.
    virtual IDocumentElement* GetElement() = 0;
};

class IDocumentStream : public virtual Brv::IObject {
public:
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    virtual TStreamType StreamType() const = 0;
    virtual bool IsEmpty() const = 0;

    // Null when there is no such object. An object that is given must come from this stream and still have its
    // place. It loses that when its page is unloaded by UnloadAllPages; a paragraph also when it alone is deleted,
    // or joined to another one. None of these while the structure is being built.
    virtual Brv::CPtr<IDocumentStreamObject> First() = 0;
    virtual Brv::CPtr<IDocumentStreamObject> Last() = 0;
    // Behind nothing is the first, before nothing the last.
    virtual Brv::CPtr<IDocumentStreamObject> Next(const IDocumentStreamObject* object) = 0;
    virtual Brv::CPtr<IDocumentStreamObject> Prev(const IDocumentStreamObject* object) = 0;
    // A paragraph that goes on on the page counts, too.
    virtual Brv::CPtr<IDocumentStreamObject> FindFirstObjectOnPage(const IPage* page) = 0;

    // Null for an empty stream: its pages, if it has any, are loaded and have nothing for it.
    virtual const IPage* GetFirstPage() const = 0;
    virtual const IPage* GetLastPage() const = 0;
    // Whether one of its pages can.
    virtual bool CanBeLoaded() const = 0;
    // Of the loaded pages; of all, when pages are loaded automatically. In place of the array's content.
    virtual void GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const = 0;

    // Leads the stream on through a page stream. Only while the structure is being built. The orientation
    // may be null; the section of the page, when given, becomes part of the stream's section.
    virtual void AddPageStream(unsigned pageId, const CPageStreamId& pageStream,
        const DocumentProcessing::ITextOrientation* orientation, const CPageSectionId& pageSection) = 0;
};
