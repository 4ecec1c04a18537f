// The main text, the incuts and the footnotes of an opened section. Each shares the parameters of its
// archived record and has a document stream over the record's; the lists grow together with the
// archived ones.
#pragma once

#include "Text/Document/Archived/DocumentSerializableSection.h"
#include "Text/Document/Opened/DocumentStream.h"

// Both members are const: a new main text means a new object, and a client may still hold the old
// one, whose stream the section has closed.
class CDocumentMainText : public IMainText {
public:
    CDocumentMainText(const CDocumentSection& section, const CDocumentSerializableMainText& archived);

    IMainTextParams* Params() override { return params; }
    const IMainTextParams* Params() const override { return params; }
    IDocumentStream* DocumentStream() override { return stream; }
    // The content is reached through the document stream, which can run over several pages; no
    // single page stream could stand for it.
    IPageStream* PageStream() override { return nullptr; }

    // Gives the class itself, since the section calls Close and Check, which it reaches through
    // CDocumentStream.
    CDocumentStream* Stream() const { return stream; }

private:
    const Brv::CPtr<IMainTextParams> params;
    const Brv::CPtr<CDocumentStream> stream;
};

class CDocumentFootnote : public IFootnote {
public:
    CDocumentFootnote(const CDocumentSection& section, const CDocumentSerializableFootnote& archived);

    IFootnoteParams* Params() override { return params; }
    IPageStream* PageStream() override { return nullptr; }
    IDocumentStream* DocumentStream() override { return stream; }

    CDocumentStream* Stream() const { return stream; }

private:
    // Shared with the archived record, so changes made through Params() need no copying back.
    const Brv::CPtr<IFootnoteParams> params;
    const Brv::CPtr<CDocumentStream> stream;
};

class CDocumentFootnotes : public IFootnotes {
public:
    // Binds the footnotes to the series of the document.
    explicit CDocumentFootnotes(const CDocumentSection& section);

    using IFootnotes::Item;

    int Count() const override { return footnotes.Size(); }
    // The narrower return type lets the section reach Stream() without a cast.
    CDocumentFootnote* Item(int index) override { return footnotes[index]; }
    IFootnote* AddFootnote() override;

private:
    // A link, because the section holds this list by CPtr: a counted pointer back would keep both
    // alive for good.
    const COwnerLink<CDocumentSection> section;
    Brv::CObjectArray<CDocumentFootnote> footnotes;
};

// Needed by the incut, which links back to its group.
class CDocumentIncutsGroup;

class CDocumentIncut : public IIncut {
public:
    CDocumentIncut(const CDocumentSection& section, const CDocumentIncutsGroup* group, const CDocumentSerializableIncut& archived);

    IIncutParams* Params() override { return params; }
    IDocumentStream* DocumentStream() override { return stream; }
    IPageStream* PageStream() override { return nullptr; }
    IIncutsGroup* Group() override;

    CDocumentStream* Stream() const { return stream; }

private:
    // Doesn't keep the group alive; Group() gives null once it is gone.
    const COwnerLink<CDocumentIncutsGroup> group;
    const Brv::CPtr<IIncutParams> params;
    const Brv::CPtr<CDocumentStream> stream;
};

class CDocumentIncutsGroup : public IIncutsGroup {
public:
    CDocumentIncutsGroup(const CDocumentSection& section, CDocumentSerializableIncutsGroup& archived);

    using IIncutsGroup::Item;

    int Count() const override { return incuts.Size(); }
    CDocumentIncut* Item(int index) override { return incuts[index]; }
    // Asked of the record at each call; the opened group has no parameters of its own.
    IIncutsGroupParams* Params() override { return archived.Params(); }
    IIncut* AddIncut() override;

    COwnerLink<CDocumentIncutsGroup> Link() const { return anchor.Link(); }

private:
    const COwnerLink<CDocumentSection> section;
    // Holds the group.
    const Brv::CPtr<CDocumentSerializableSection> archivedSection;
    // Valid as long as archivedSection lives, which is why that is held beside it.
    CDocumentSerializableIncutsGroup& archived;
    // Item i here wraps record i of archived.Incuts(); AddIncut appends to both.
    Brv::CObjectArray<CDocumentIncut> incuts;
    // Initialised before the constructor's body, where the incuts already take links from it.
    COwnerAnchor<CDocumentIncutsGroup> anchor{ this };
};

class CDocumentIncutsGroups : public IIncutsGroups {
public:
    explicit CDocumentIncutsGroups(const CDocumentSection& section);

    using IIncutsGroups::Item;

    int Count() const override { return groups.Size(); }
    CDocumentIncutsGroup* Item(int index) override { return groups[index]; }
    IIncutsGroup* AddGroup() override;

private:
    // Used by AddGroup, which refuses when the section is gone or closed.
    const COwnerLink<CDocumentSection> section;
    Brv::CObjectArray<CDocumentIncutsGroup> groups;
};
