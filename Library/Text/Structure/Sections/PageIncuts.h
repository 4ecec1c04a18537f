#pragma once

#include "Text/Structure/PageStream.h"
#include "Text/Structure/Sections/IncutParams.h"

class CPageIncutsGroup;

class CPageIncut : public IIncut {
public:
    CPageIncut(CPageSection& section, CPageIncutsGroup& group);

    CIncutParams* Params() override { return params; }
    IDocumentStream* DocumentStream() override { return nullptr; }
    CPageStream* PageStream() override { return stream; }
    // Null when the group is gone.
    IIncutsGroup* Group() override;

    void Serialize(Brv::CArchive& archive) override;

private:
    const COwnerLink<CPageIncutsGroup> group;
    const Brv::CPtr<CIncutParams> params;
    const Brv::CPtr<CPageStream> stream;
};

class CPageIncutsGroup : public IIncutsGroup {
public:
    explicit CPageIncutsGroup(CPageSection& section);

    using IIncutsGroup::Item;

    int Count() const override { return incuts.Size(); }
    CPageIncut* Item(int index) override { return incuts[index]; }
    CPageIncutsGroupParams* Params() override { return params; }
    CPageIncut* AddIncut() override;

    void Serialize(Brv::CArchive& archive) override;

    // For its incuts.
    COwnerLink<CPageIncutsGroup> Link() const { return anchor.Link(); }

private:
    const COwnerLink<CPageSection> section;
    const Brv::CPtr<CPageIncutsGroupParams> params;
    Brv::CObjectArray<CPageIncut> incuts;
    COwnerAnchor<CPageIncutsGroup> anchor{ this };

    Brv::CPtr<CPageIncut> makeIncut();
};

class CPageIncutsGroups : public IIncutsGroups {
public:
    explicit CPageIncutsGroups(CPageSection& section);

    using IIncutsGroups::Item;

    int Count() const override { return groups.Size(); }
    CPageIncutsGroup* Item(int index) override { return groups[index]; }
    CPageIncutsGroup* AddGroup() override;

    // Appends what is loaded.
    void Serialize(Brv::CArchive& archive) override;

private:
    const COwnerLink<CPageSection> section;
    Brv::CObjectArray<CPageIncutsGroup> groups;
};
