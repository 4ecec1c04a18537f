#pragma once

#include "DocumentData/IDocumentFootNotes.h"
#include "DocumentData/ItemCollection.h"

namespace OldText {

class CDocumentFootNoteImpl : public IDocumentFootNote {
public:
    int GetNumber() const override { return number; }
    void SetNumber(int newNumber) override { number = newNumber; }
    int GetAnchorsIdsCount() const override { return anchorsIds.Size(); }
    const Brv::CUnicodeString& GetAnchorsId(int index) const override { return anchorsIds[index]; }
    void AddAnchorsId(const Brv::CUnicodeString& id) override { anchorsIds.Add(id); }
    int GetContentsIdsCount() const override { return contentsIds.Size(); }
    const Brv::CUnicodeString& GetContentsId(int index) const override { return contentsIds[index]; }
    void AddContentsId(const Brv::CUnicodeString& id) override { contentsIds.Add(id); }

    void Serialize(Brv::CArchive& archive) override;

private:
    int number = -1;
    Brv::CArray<Brv::CUnicodeString> anchorsIds;
    Brv::CArray<Brv::CUnicodeString> contentsIds;
};

class CDocumentFootNoteSeriesImpl : public CItemCollection<IDocumentFootNoteSeries, CDocumentFootNoteImpl> {
public:
    TFootNoteNumberFormat GetNumberFormat() const override { return numberFormat; }
    void SetNumberFormat(TFootNoteNumberFormat format) override { numberFormat = format; }
    IDocumentFootNote* AddFootNote() override { return add(new CDocumentFootNoteImpl); }

    void Serialize(Brv::CArchive& archive) override;

private:
    TFootNoteNumberFormat numberFormat = {};
};

class CDocumentFootNoteSeriesArrayImpl : public CItemCollection<IDocumentFootNoteSeriesArray, CDocumentFootNoteSeriesImpl> {
public:
    IDocumentFootNoteSeries* AddItem() override { return add(new CDocumentFootNoteSeriesImpl); }
    void DeleteAll() override { items.DeleteAll(); }

    void Serialize(Brv::CArchive& archive) override;
};

} // namespace OldText
