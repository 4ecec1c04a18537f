#pragma once

#include "Text/Structure/PageStream.h"
#include "Text/Structure/Sections/FootnoteParams.h"

class CPageFootnote : public IFootnote {
public:
    explicit CPageFootnote(CPageSection& section);

    CFootnoteParams* Params() override { return params; }
    CPageStream* PageStream() override { return stream; }
    IDocumentStream* DocumentStream() override { return nullptr; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<CFootnoteParams> params{ new CFootnoteParams };
    const Brv::CPtr<CPageStream> stream;
};

class CPageFootnotes : public IFootnotes {
public:
    explicit CPageFootnotes(CPageSection& section);

    using IFootnotes::Item;

    int Count() const override { return footnotes.Size(); }
    CPageFootnote* Item(int index) override { return footnotes[index]; }
    CPageFootnote* AddFootnote() override;

    // Appends what is loaded.
    void Serialize(Brv::CArchive& archive) override;

private:
    const COwnerLink<CPageSection> section;
    Brv::CObjectArray<CPageFootnote> footnotes;
};
