// A style storage that knows lists only, for the tests of what stands below the storages.
#pragma once

#include "Text/Formatting/IStyleStorage.h"
#include "Text/Formatting/ListInstance.h"
#include "Text/Formatting/ListTemplate.h"

namespace Testing {

// Lists are kept in two arrays and looked up by identifier, while whatever concerns styles ends in
// unknown(). Each instance is given a pointer to this storage when it is created.
class CStyleStorageDouble : public IGlobalStyleStorage {
public:
    // A page's storage has no document behind it until it is bound.
    bool IsBound = true;
    Brv::CObjectArray<CListTemplate> Templates;
    Brv::CObjectArray<CListInstance> Instances;

    // With IsBound false, callers that go through this method get null, while the lookups below
    // still work on the object itself.
    const IGlobalStyleStorage* GetGlobalStyleStorage() const override { return IsBound ? this : nullptr; }
    const IListTemplate* GetListTemplateById(Brv::CUnicodeString id) const override { return find(Templates, id); }
    const IListInstance* GetListInstanceById(Brv::CUnicodeString id) const override { return find(Instances, id); }
    // The array holds the new object and the caller gets a plain pointer to it, so DeleteAllLists
    // ends the array's hold on what was returned here.
    IListTemplate* CreateListTemplate() override
    {
        Templates.Add(new CListTemplate);
        return Templates.Last();
    }
    IListInstance* CreateListInstance() override
    {
        Instances.Add(new CListInstance(this));
        return Instances.Last();
    }
    // Adds an instance with the identifier of the source, and with it the template if there is
    // one. The source may belong to another storage, so templates are matched by identifier and
    // not by pointer.
    const IListInstance* AddListInstance(const IListInstance* source) override
    {
        const IListTemplate* const sourceTemplate = source->GetListTemplate();
        // A template already known by its identifier is used again. For two sources that share a
        // template, the first call copies it and the second finds the copy: one template, two
        // instances.
        if (sourceTemplate != nullptr && GetListTemplateById(sourceTemplate->GetId()) == nullptr) {
            Templates.Add(new CListTemplate(sourceTemplate));
        }
        Instances.Add(new CListInstance(this, source->GetId()));
        if (sourceTemplate != nullptr) {
            // The lookup yields the template held by this storage, not the one of the source. It
            // relies on the copy made above having the same identifier.
            Instances.Last()->SetListTemplate(GetListTemplateById(sourceTemplate->GetId()));
        }
        return Instances.Last();
    }
    void DeleteAllLists() override
    {
        // Instances refer to templates, so they go first.
        Instances.DeleteAll();
        Templates.DeleteAll();
    }

    // From here to the end of the public part each method stops the test through unknown() rather
    // than return a made-up answer. That includes some list methods, such as GetListTemplateRW and
    // DeleteListInstance.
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
    // A linear search that returns the first match, or null when no object has the identifier. The
    // array keeps its hold on the object.
    template<class T>
    static T* find(const Brv::CObjectArray<T>& objects, const Brv::CUnicodeString& id)
    {
        for (const Brv::CPtr<T>& object : objects) {
            if (object->GetId() == id) {
                return object;
            }
        }
        return nullptr;
    }
    // Being noreturn, it lets the methods above do without a return value. The line it reports is
    // its own, whichever method was called.
    [[noreturn]] static void unknown() { Brv::InternalError(L"Support/StyleStorageDouble", __LINE__); }
};

} // namespace Testing
