// How the text of a document flows over its pages:
//
//   IDocumentTextSections
//     IDocumentTextSection
//       IDocumentTextStream       paragraphs by identifier, in reading order
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"

namespace OldText {

// The engine gives the values their meaning.
enum TTextStreamRole : int {};

// The second paragraph continues the first.
struct CParagraphPair {
    Brv::CUnicodeString First;
    Brv::CUnicodeString Second;
    int StyleId = 0;
};

class IDocumentTextStream : public virtual Brv::IObject {
public:
    virtual TTextStreamRole GetTextStreamRole() const = 0;
    virtual void SetTextStreamRole(TTextStreamRole role) = 0;
    virtual unsigned GetRunningTitleId() const = 0;
    virtual void SetRunningTitleId(unsigned id) = 0;

    virtual int GetParagraphIdsCount() const = 0;
    virtual Brv::CUnicodeString GetParagraphId(int index) const = 0;
    virtual void InsertParagraphId(Brv::CUnicodeString id, int index) = 0;
    virtual void DeleteParagraphIdAt(int index) = 0;
    virtual void DeleteAllParagraphIds() = 0;

    // The paragraphs before and behind the stream.
    virtual Brv::CUnicodeString GetPrevParagraphId() const = 0;
    virtual void SetPrevParagraphId(Brv::CUnicodeString id) = 0;
    virtual Brv::CUnicodeString GetNextParagraphId() const = 0;
    virtual void SetNextParagraphId(Brv::CUnicodeString id) = 0;

    // A paragraph continues at most one other and is continued by at most one. Without a pair the
    // result is empty and `styleId`, which may be null, stays as it was.
    virtual Brv::CUnicodeString GetPreviousCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const = 0;
    virtual Brv::CUnicodeString GetNextCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const = 0;
    virtual void GetAllCarriedParagraphPairs(Brv::CArray<CParagraphPair>& pairs) const = 0;
    // Takes the place of the pairs that either paragraph has had in the same role.
    virtual void SetCarriedParagraphPair(const CParagraphPair& pair) = 0;
    virtual void DeleteAllCarriedParagraphPairs() = 0;
    virtual void DeleteCarriedParagraphPair(const Brv::CUnicodeString& first, const Brv::CUnicodeString& second) = 0;
};

class IDocumentTextSection : public IArray<IDocumentTextStream>, public IBinaryAttributes {
public:
    virtual IDocumentTextStream* AddNewTextStream() = 0;
};

class IDocumentTextSections : public IArray<IDocumentTextSection> {
public:
    virtual IDocumentTextSection* AddNewSection() = 0;
    virtual void DeleteAll() = 0;
    // Null when no stream has the paragraph. The search begins where the last one has succeeded.
    virtual IDocumentTextStream* FindStreamByParagraphId(const Brv::CUnicodeString& id) = 0;
    virtual IDocumentTextStream* FindStreamByParagraphId(const Brv::CUnicodeString& id) const
    {
        return const_cast<IDocumentTextSections*>(this)->FindStreamByParagraphId(id);
    }
};

} // namespace OldText
