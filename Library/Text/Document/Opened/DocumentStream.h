// An opened document stream, as a list of units in reading order:
//
//   pages    1           2       3       4            5       6
//   units    [not        [text 2 ............. 4] [table 4] [text 5] [not loaded]
//             loaded]
//
// A page that isn't loaded is one unit. Of loaded pages, all texts that follow one another are one
// text unit, over any number of pages, so that a paragraph cut by a page break is one paragraph. Each
// other element is a unit of its own. Units come and go with the pages that are loaded and unloaded.
//
// A page stream keeps a stub for each element that was deleted. These have no units: the texts around them
// are joined as if they stood side by side. Only where a page has nothing else, one of them keeps its
// place, and is passed over.
//
// The stream knows of each of its pages where its units begin. A loaded page without content has no
// unit; when it lies inside a text unit, this is where it is found. A loaded page that doesn't is out
// of the stream until the structure is built anew: there is nothing to walk to.
//
// Which texts are joined depends on the order in which pages are loaded: a page joins the text before it
// only if that ends on the same page or on the one before, and then the text behind it wherever that
// begins. The order of the page streams is that of the archived stream; where pages were moved in the
// document since, texts are not joined against the order of the pages.
#pragma once

#include "Text/Document/Archived/DocumentSerializableStream.h"
#include "Text/Document/IDocumentStream.h"
#include "Text/Document/Opened/DocumentStreamUnits.h"

class CDocumentSection;
class CDocumentStructure;

class CDocumentStream : public IDocumentStream {
public:
    CDocumentStream(const CDocumentSection& section, CDocumentSerializableStream* archived, TStreamType type);
    ~CDocumentStream() override;

    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return archived->TextOrientation(); }
    TStreamType StreamType() const override { return type; }
    bool IsEmpty() const override { return units.IsEmpty(); }
    Brv::CPtr<IDocumentStreamObject> First() override { return step(nullptr, true); }
    Brv::CPtr<IDocumentStreamObject> Last() override { return step(nullptr, false); }
    Brv::CPtr<IDocumentStreamObject> Next(const IDocumentStreamObject* object) override { return step(object, true); }
    Brv::CPtr<IDocumentStreamObject> Prev(const IDocumentStreamObject* object) override { return step(object, false); }
    Brv::CPtr<IDocumentStreamObject> FindFirstObjectOnPage(const IPage* page) override;
    const IPage* GetFirstPage() const override;
    const IPage* GetLastPage() const override;
    bool CanBeLoaded() const override;
    void GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const override;
    void AddPageStream(unsigned pageId, const CPageStreamId& pageStream,
        const DocumentProcessing::ITextOrientation* orientation, const CPageSectionId& pageSection) override;

    // For the document: the page was loaded, and has these page streams; or it is about to be unloaded.
    void LoadPage(CPage* page, const TPageStreams& pageStreams);
    void UnloadPage(CPage* page);
    // The stream is no longer part of the document.
    void Close();

    void Check() const;

private:
    // What the stream has on a page.
    struct CPagePart {
        Brv::CArray<CPageStreamId> PageStreams;
        // Null when there is none.
        CDocumentStreamUnit* FirstUnit = nullptr;

        bool IsUnloaded() const { return FirstUnit != nullptr && FirstUnit->IsUnloadedPage(); }
    };

    COwnerLink<const CDocumentStructure> document;
    const COwnerLink<CDocumentSection> section;
    const Brv::CPtr<const CPages> pages;
    const Brv::CPtr<CDocumentSerializableStream> archived;
    const TStreamType type;
    Brv::CMap<unsigned, CPagePart> parts;
    Brv::CList<CDocumentStreamUnit> units;

    // Building (DocumentStream.cpp)
    const CPagePart* findPart(unsigned pageId) const;
    CPagePart* findPart(unsigned pageId) { return const_cast<CPagePart*>(std::as_const(*this).findPart(pageId)); }
    void addPageStream(const CPage* page, const CPageStreamId& pageStream);
    void takeOrientation(const DocumentProcessing::ITextOrientation* orientation);
    void takeUpLoadedPages(const CPage* except);
    void replaceUnit(CPagePart& part, CPage* page, const Brv::CObjectArray<const IPageStream>& pageStreams);
    void buildAgainWithout(const CPage* page);
    CDocumentStreamUnit* insertElement(CPage* page, IPageElement* element, CDocumentStreamUnit* place);
    CDocumentStreamUnit* joinTexts(CDocumentStreamUnit* before, CDocumentStreamUnit* behind);
    void cutTailFrom(CDocumentStreamUnit* unit, const CPage* page);
    void cutHeadUpTo(CDocumentStreamUnit* unit, const CPage* page);
    // The pages from one index to another that begin with the unit now begin with the other one, or
    // nowhere if they don't lie inside it.
    void moveParts(int fromPage, int toPage, const CDocumentStreamUnit* unit, CDocumentStreamUnit* other);

    // Walking (DocumentStreamWalking.cpp)
    bool isAutoLoading() const;
    Brv::CPtr<IDocumentStreamObject> step(const IDocumentStreamObject* object, bool isForward);
    // The paragraph beside the object's in the same text. Null when there is none.
    Brv::CPtr<IDocumentStreamObject> stepInText(const CDocumentStreamObject& object, bool isForward) const;
    void addPageElementIds(const CPage* page, Brv::CArray<CPageElementId>& ids) const;
    bool loadAutomatically(const CDocumentStreamUnit* unit) const;
    Brv::CPtr<IDocumentStreamObject> makeParagraphObject(CTextDocumentStreamUnit* unit, int paragraph) const;
    void completeParagraph(const CDocumentStreamObject& object, bool isForward) const;
};
