// An opened document stream, as a list of units in reading order:
//
//   pages           1          2              3         4
//   units           [1]        [2] [T] [T]    [3] [T]   [4] [T] [x] [T] [#] [T]
//   logical texts   not            \_________________________________/     \_/
//                   loaded
//
// Each page has a unit, and behind it one for each element of its page streams. That of a page stands for it
// while it isn't loaded, and is passed over else.
//
// Texts that follow one another are read as one logical text, over any number of pages, so that a paragraph
// cut by a page break is one paragraph. It ends at a table, a picture or a barcode (#), and at a page that
// isn't loaded. Where pages were moved in the document since the stream was put together, a text can stand
// behind one of a later page: these two aren't joined.
//
// The stream follows the storages of its pages. An element that is deleted (x) leaves its unit, which is passed
// over: the texts around it are joined. So whoever stands on it finds the way on, and the element returns to its
// place when the deletion is undone.
//
// The logical texts can always be made anew of the units. That is done, when they are next needed, after memory
// ran out while they changed.
#pragma once

#include "BrevoObjects/HashTable.h"
#include "Text/Document/Archived/DocumentSerializableStream.h"
#include "Text/Document/IDocumentStream.h"
#include "Text/Document/Opened/DocumentStreamUnit.h"

class CDocumentSection;
class CDocumentStreamObject;
class CDocumentStructure;

class CDocumentStream : public IDocumentStream {
public:
    CDocumentStream(const CDocumentSection& section, CDocumentSerializableStream* archived, TStreamType type);
    ~CDocumentStream() override;

    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return archived->TextOrientation(); }
    TStreamType StreamType() const override { return type; }
    bool IsEmpty() const override { return GetFirstPage() == nullptr; }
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
    // The page's storage has other elements than before; when an identifier is given, only that one changed.
    void FollowStorage(const CPage* page, const CPageElementId& changed);
    // The stream is no longer part of the document.
    void Close();

    // For the objects that clients hold.
    void RegisterObject(CDocumentStreamObject* object) { objects.Set(object); }
    void UnregisterObject(CDocumentStreamObject* object) { objects.Delete(object); }
    CDocumentStreamUnit* UnitOf(const CText& text) const { return unitsOfTexts.Get(&text); }
    // Not one of a logical text that is no longer used.
    bool HasParagraph(const COverflowedTextParagraph& paragraph) const;
    // Paragraphs that go now may be there as others afterwards.
    bool IsRearranging() const { return isRearranging; }
    // The logical texts, should they be missing.
    void MakeTexts();

    void Check() const;

private:
    // What the stream has on a page.
    struct CPagePart {
        Brv::CArray<CPageStreamId> PageStreams;
        CDocumentStreamUnit* Unit = nullptr;
    };

    COwnerLink<const CDocumentStructure> document;
    const COwnerLink<CDocumentSection> section;
    const Brv::CPtr<const CPages> pages;
    const Brv::CPtr<CDocumentSerializableStream> archived;
    const TStreamType type;
    Brv::CMap<unsigned, CPagePart> parts;
    Brv::CList<CDocumentStreamUnit> units;
    Brv::CMap<const CText*, CDocumentStreamUnit*> unitsOfTexts;
    Brv::CHashTable<CDocumentStreamObject*> objects;
    bool hasTexts = true;
    bool isRearranging = false;

    // Pages and their elements (DocumentStream.cpp)
    static IPageElement* elementOf(const CPage* page, const CPageElementId& id);
    const CPagePart* findPart(unsigned pageId) const;
    void addPageStream(CPage* page, const CPageStreamId& pageStream);
    void takeOrientation(const DocumentProcessing::ITextOrientation* orientation);

    // Logical texts (DocumentStreamTexts.cpp)
    template<class TChange>
    void rearrange(TChange change);
    template<class TChange>
    void changeTexts(TChange change);
    void dropTexts();
    void takeUpPage(CDocumentStreamUnit* pageUnit);
    void takeOutPage(const CDocumentStreamUnit* pageUnit);
    void replaceElement(CDocumentStreamUnit* unit, IPageElement* element);
    void takeUp(CDocumentStreamUnit* unit);
    void takeOut(CDocumentStreamUnit* unit);
    void putBack(CDocumentStreamUnit* unit);
    void joinNeighbours(const CDocumentStreamUnit* before, const CDocumentStreamUnit* behind);
    void joinTexts(Brv::CPtr<COverflowedText> before, Brv::CPtr<COverflowedText> behind);
    void separate(const CDocumentStreamUnit* before, const CDocumentStreamUnit* behind);
    void cutOut(Brv::CPtr<COverflowedText> text, int index, int count);
    void markEnds(const CDocumentStreamUnit* unit) const;
    Brv::CPtr<COverflowedText> newText() const;
    void checkTexts() const;

    // Walking (DocumentStreamWalking.cpp)
    bool isAutoLoading() const;
    Brv::CPtr<IDocumentStreamObject> step(const IDocumentStreamObject* object, bool isForward);
    void addPageElementIds(const CPage* page, Brv::CArray<CPageElementId>& ids) const;
    bool loadAutomatically(const CDocumentStreamUnit* unit);
    Brv::CPtr<IDocumentStreamObject> makeObject(CDocumentStreamUnit* unit, bool isFirst);
    Brv::CPtr<IDocumentStreamObject> makeObject(CTextParagraph* piece);
    void completeParagraph(const CDocumentStreamObject& object, bool isForward);
};
