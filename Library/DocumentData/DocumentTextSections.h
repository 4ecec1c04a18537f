/*
 * Keeps the flow of a document's text as sections that hold streams, and streams that hold
 * paragraph identifiers in reading order. A search for a paragraph goes down the same levels, and
 * the sections and the section each remember a place to begin the next one. Beside the order, a
 * stream records which paragraph continues which other, in two maps that must change together. The
 * classes stand from the innermost outwards, because the covariant `Item` of CItemCollection needs
 * a complete item type.
 */
#pragma once

#include "BrevoObjects/Map.h"
#include "DocumentData/IDocumentTextSections.h"
#include "DocumentData/ItemCollection.h"

namespace OldText {

// The value of a pair map: the partner of the paragraph that is the key, with the style of the
// pair.
struct CPairedParagraphWithStyleId {
    Brv::CUnicodeString Paragraph;
    int StyleId = 0;

    void Serialize(Brv::CArchive& archive);
};

class CDocumentTextStreamImpl : public IDocumentTextStream {
public:
    TTextStreamRole GetTextStreamRole() const override { return role; }
    void SetTextStreamRole(TTextStreamRole newRole) override { role = newRole; }
    unsigned GetRunningTitleId() const override { return runningTitleId; }
    void SetRunningTitleId(unsigned id) override { runningTitleId = id; }

    int GetParagraphIdsCount() const override { return paragraphIds.Size(); }
    Brv::CUnicodeString GetParagraphId(int index) const override { return paragraphIds[index]; }
    void InsertParagraphId(Brv::CUnicodeString id, int index) override { paragraphIds.InsertAt(id, index); }
    void DeleteParagraphIdAt(int index) override { paragraphIds.DeleteAt(index); }
    void DeleteAllParagraphIds() override { paragraphIds.DeleteAll(); }
    // -1 when the paragraph isn't there.
    int FindParagraphIndexById(const Brv::CUnicodeString& id) const;

    // The neighbours are set by the caller. Inserting or deleting identifiers leaves them as they
    // are.
    Brv::CUnicodeString GetPrevParagraphId() const override { return prevParagraphId; }
    void SetPrevParagraphId(Brv::CUnicodeString id) override { prevParagraphId = id; }
    Brv::CUnicodeString GetNextParagraphId() const override { return nextParagraphId; }
    void SetNextParagraphId(Brv::CUnicodeString id) override { nextParagraphId = id; }

    Brv::CUnicodeString GetPreviousCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const override;
    Brv::CUnicodeString GetNextCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const override;
    void GetAllCarriedParagraphPairs(Brv::CArray<CParagraphPair>& pairs) const override;
    // With A-B and C-D recorded, setting A-D removes both, since A may have one follower and D one
    // predecessor. B-C could stay beside A-B, because B has a different role in each.
    void SetCarriedParagraphPair(const CParagraphPair& pair) override;
    void DeleteAllCarriedParagraphPairs() override;
    void DeleteCarriedParagraphPair(const Brv::CUnicodeString& first, const Brv::CUnicodeString& second) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    using CPairs = Brv::CMap<Brv::CUnicodeString, CPairedParagraphWithStyleId>;

    TTextStreamRole role = {};
    unsigned runningTitleId = 0;
    Brv::CArray<Brv::CUnicodeString> paragraphIds;
    Brv::CUnicodeString prevParagraphId;
    Brv::CUnicodeString nextParagraphId;
    // Every pair stands in both. Only the first is archived.
    CPairs pairsBySecond;
    // The pair A-B with style 7 stands here as A -> {B, 7} and in the other map as B -> {A, 7}. As
    // it is not archived, loading has to derive it from the other.
    CPairs pairsByFirst;
};

class CDocumentTextSectionImpl : public CItemCollection<IDocumentTextSection, CDocumentTextStreamImpl> {
public:
    IDocumentTextStream* AddNewTextStream() override { return add(new CDocumentTextStreamImpl); }
    // Not part of the interface. The sections can call it because they hold their items by
    // implementation type.
    IDocumentTextStream* FindStreamByParagraphId(const Brv::CUnicodeString& id);

    void Serialize(Brv::CArchive& archive) override;

private:
    // An index into `items`, so it loses its meaning when they are replaced.
    int lastFound = 0;
};

class CDocumentTextSectionsImpl : public CItemCollection<IDocumentTextSections, CDocumentTextSectionImpl> {
public:
    IDocumentTextSection* AddNewSection() override { return add(new CDocumentTextSectionImpl); }
    void DeleteAll() override;
    using IDocumentTextSections::FindStreamByParagraphId;
    // The using line keeps the const overload visible, which this override would hide. That
    // overload casts const away and comes here, so a const search can move `lastFound` too.
    IDocumentTextStream* FindStreamByParagraphId(const Brv::CUnicodeString& id) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    int lastFound = 0;
};

} // namespace OldText
