// The styles and lists that the texts of a document share.
//
//   styles, lists       see StyleRegister.h and ListRegister.h
//   main styles         role, level -> identifier of a paragraph style
//   placement           on which pages each style is used
//
// Pages make their styles in storages of their own (LocalStyleStorage.h) and bring them here when
// they are saved. From its construction on, and again after each load or store, there is the fake
// style: what stands for "no paragraph style", under an identifier that is the same everywhere.
#pragma once

#include "Text/Formatting/ListRegister.h"
#include "Text/Formatting/StyleRegister.h"
#include "Text/Formatting/StylesPlacementInfo.h"

class CGlobalStyleStorage : public IGlobalStyleStorage, public CStyleStorageNotifySource {
public:
    CGlobalStyleStorage();

    const IParagraphStyle* GetParagraphStyleById(CParagraphStyleId id) const override { return styles.FindParagraphStyle(id); }
    const IFontStyle* GetFontStyleById(CFontStyleId id) const override { return styles.FindFontStyle(id); }
    const IParagraphStyle* AddParagraphStyle(const IParagraphStyle* source) override;
    int GetParagraphStyleCount() const override { return styles.ParagraphStyles().Size(); }
    const IParagraphStyle* GetParagraphStyle(int index) const override;
    void GetAllParagraphStylesByRole(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& found) const override;
    void GetAllParagraphStylesByRole(TParagraphRole role, int level, Brv::CArray<const IParagraphStyle*>& found) const override;
    const IFontStyle* GetFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) const override;
    const IFontStyle* AddFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) override;
    void GetAllFontStylesByParagraphStyle(const IParagraphStyle* style, Brv::CArray<const IFontStyle*>& found) const override;
    void DeleteAllStyles() override;
    const IListInstance* AddListInstance(const IListInstance* source) override;
    const IListInstance* GetListInstanceById(Brv::CUnicodeString id) const override { return lists.Instances().Find(id); }
    const IListTemplate* GetListTemplateById(Brv::CUnicodeString id) const override { return lists.Templates().Find(id); }
    const IGlobalStyleStorage* GetGlobalStyleStorage() const override { return this; }

    IParagraphStyle* GetParagraphStyleRW(const IParagraphStyle* style) override;
    IFontStyle* GetFontStyleRW(const IFontStyle* style) override;
    IParagraphStyle* CreateParagraphStyle() override;
    CParagraphStyleId GetIdForFakeStyle() const override;
    const IParagraphStyle* GetMainParagraphStyleByRole(TParagraphRole role, int level) const override;
    void SetMainParagraphStyleByRole(TParagraphRole role, int level, const IParagraphStyle* style) override;
    IListTemplate* GetListTemplateRW(const IListTemplate* listTemplate) override;
    IListTemplate* CreateListTemplate() override { return lists.CreateTemplate(); }
    bool DeleteListTemplate(const IListTemplate* listTemplate) override { return lists.DeleteTemplate(listTemplate); }
    IListInstance* GetListInstanceRW(const IListInstance* instance) override;
    IListInstance* CreateListInstance() override { return lists.CreateInstance(); }
    bool DeleteListInstance(const IListInstance* instance) override { return lists.DeleteInstance(instance); }
    void DeleteAllLists() override { lists.DeleteAll(); }
    void Clean() override;
    TFontMatchingMode GetFontMatchingMode() const override { return fontMatchingMode; }
    void SetFontMatchingMode(TFontMatchingMode mode) const override { fontMatchingMode = mode; }
    using IGlobalStyleStorage::StylesPlacementInfo;
    IStylesPlacementInfo* StylesPlacementInfo() override { return &placement; }

    void UnregisterStyleRole(IParagraphStyle* style) override;
    void RegisterStyleRole(IParagraphStyle* style) override;
    void Serialize(Brv::CArchive& archive) override;

    // Take over what a page has made, under the same identifiers; sinks hear nothing. What the
    // document has already stays as it is.
    void UpdateFromLocalStorage(const CStyleRegister& pageStyles) { styles.Merge(pageStyles); }
    void UpdateFromLocalStorage(const CListRegister& pageLists) { lists.Merge(pageLists); }

    // Raises an internal error unless everything is found where it belongs.
    void Check() const;

private:
    using TMainStyles = Brv::CMap<int, CParagraphStyleId>;

    CStyleRegister styles{ this };
    CRoleArray<TMainStyles> mainStyles;
    CListRegister lists{ this };
    CStylesPlacementInfo placement;
    mutable TFontMatchingMode fontMatchingMode = FMM_EDITABLE;

    void createFakeStyle();
    void serializeStyles(Brv::CArchive& archive);
    void serializeMainStyles(Brv::CArchive& archive, int version);
};
