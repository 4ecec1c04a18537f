// The footnotes of a document, in series with a number format each. Anchors and contents are
// paragraphs, by identifier. The model only keeps the values.
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "ObjectLibrary/UnicodeString.h"

namespace OldText {

// The engine gives the values their meaning.
enum TFootNoteNumberFormat : int {};

class IDocumentFootNote : public virtual Brv::IObject {
public:
    virtual int GetNumber() const = 0;
    virtual void SetNumber(int number) = 0;
    virtual int GetAnchorsIdsCount() const = 0;
    // The texts are good until the next change.
    virtual const Brv::CUnicodeString& GetAnchorsId(int index) const = 0;
    virtual void AddAnchorsId(const Brv::CUnicodeString& id) = 0;
    virtual int GetContentsIdsCount() const = 0;
    virtual const Brv::CUnicodeString& GetContentsId(int index) const = 0;
    virtual void AddContentsId(const Brv::CUnicodeString& id) = 0;
};

// The attributes are not archived.
class IDocumentFootNoteSeries : public IBinaryAttributes, public IArray<IDocumentFootNote> {
public:
    virtual TFootNoteNumberFormat GetNumberFormat() const = 0;
    virtual void SetNumberFormat(TFootNoteNumberFormat format) = 0;
    virtual IDocumentFootNote* AddFootNote() = 0;
};

class IDocumentFootNoteSeriesArray : public IArray<IDocumentFootNoteSeries> {
public:
    virtual IDocumentFootNoteSeries* AddItem() = 0;
    virtual void DeleteAll() = 0;
};

} // namespace OldText
