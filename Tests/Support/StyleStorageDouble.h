// A style storage that knows nothing, for the tests of what stands below the storages.
#pragma once

#include "Text/Formatting/IStyleStorage.h"

namespace Testing {

class CStyleStorageDouble : public IGlobalStyleStorage {
public:
    const IGlobalStyleStorage* GetGlobalStyleStorage() const override { return this; }

    const IListTemplate* GetListTemplateById(Brv::CUnicodeString) const override { unknown(); }
    const IListInstance* GetListInstanceById(Brv::CUnicodeString) const override { unknown(); }
    IListTemplate* CreateListTemplate() override { unknown(); }
    IListInstance* CreateListInstance() override { unknown(); }
    const IListInstance* AddListInstance(const IListInstance*) override { unknown(); }
    void DeleteAllLists() override { unknown(); }
    const IParagraphStyle* GetParagraphStyleById(CParagraphStyleId) const override { unknown(); }
    const IFontStyle* GetFontStyleById(CFontStyleId) const override { unknown(); }
    const IParagraphStyle* AddParagraphStyle(const IParagraphStyle*) override { unknown(); }
    int GetParagraphStyleCount() const override { unknown(); }
    const IParagraphStyle* GetParagraphStyle(int) const override { unknown(); }
    void GetAllParagraphStylesByRole(TParagraphRole, Brv::CArray<const IParagraphStyle*>&) const override { unknown(); }
    void GetAllParagraphStylesByRole(TParagraphRole, int, Brv::CArray<const IParagraphStyle*>&) const override { unknown(); }
    const IFontStyle* GetFontStyleByFormatting(const IParagraphStyle*, const IFontFormatting*, unsigned) const override { unknown(); }
    const IFontStyle* AddFontStyleByFormatting(const IParagraphStyle*, const IFontFormatting*, unsigned) override { unknown(); }
    void GetAllFontStylesByParagraphStyle(const IParagraphStyle*, Brv::CArray<const IFontStyle*>&) const override { unknown(); }
    void DeleteAllStyles() override { unknown(); }
    IParagraphStyle* GetParagraphStyleRW(const IParagraphStyle*) override { unknown(); }
    IFontStyle* GetFontStyleRW(const IFontStyle*) override { unknown(); }
    IParagraphStyle* CreateParagraphStyle() override { unknown(); }
    CParagraphStyleId GetIdForFakeStyle() const override { unknown(); }
    const IParagraphStyle* GetMainParagraphStyleByRole(TParagraphRole, int) const override { unknown(); }
    void SetMainParagraphStyleByRole(TParagraphRole, int, const IParagraphStyle*) override { unknown(); }
    IListTemplate* GetListTemplateRW(const IListTemplate*) override { unknown(); }
    bool DeleteListTemplate(const IListTemplate*) override { unknown(); }
    IListInstance* GetListInstanceRW(const IListInstance*) override { unknown(); }
    bool DeleteListInstance(const IListInstance*) override { unknown(); }
    void Clean() override { unknown(); }
    TFontMatchingMode GetFontMatchingMode() const override { unknown(); }
    void SetFontMatchingMode(TFontMatchingMode) const override { unknown(); }
    IStylesPlacementInfo* StylesPlacementInfo() override { unknown(); }

private:
    [[noreturn]] static void unknown() { Brv::InternalError(L"Support/StyleStorageDouble", __LINE__); }
};

} // namespace Testing
