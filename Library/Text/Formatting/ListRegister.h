// The lists that a style storage owns: templates and instances.
#pragma once

#include "BrevoObjects/IdentifiedObjects.h"
#include "Text/Formatting/ListInstance.h"
#include "Text/Formatting/ListTemplate.h"

class CListRegister {
public:
    // The instances find their templates through the storage.
    explicit CListRegister(IStyleStorage* storage) : storage(storage) {}
    CListRegister(const CListRegister&) = delete;
    CListRegister& operator=(const CListRegister&) = delete;

    bool IsEmpty() const { return templates.IsEmpty() && instances.IsEmpty(); }
    const CIdentifiedObjects<CListTemplate>& Templates() const { return templates; }
    const CIdentifiedObjects<CListInstance>& Instances() const { return instances; }

    CListTemplate* CreateTemplate() { return templates.Add(new CListTemplate); }
    CListInstance* CreateInstance() { return instances.Add(new CListInstance(storage.Link())); }
    // A copy under the same identifier, and one of its template when the storage finds none.
    CListInstance* AddInstance(const IListInstance* original);
    // Takes over what a page has made; lists that are known already stay as they are.
    void Merge(const CListRegister& page);

    // Whether it was there. Instances that use a deleted template keep it until they are loaded.
    bool DeleteTemplate(const IListTemplate* listTemplate) { return templates.Delete(listTemplate); }
    bool DeleteInstance(const IListInstance* instance);
    void DeleteAll();

    void Serialize(Brv::CArchive& archive);
    void Check() const;

private:
    CIdentifiedObjects<CListTemplate> templates;
    CIdentifiedObjects<CListInstance> instances;
    const COwnerAnchor<IStyleStorage> storage;
};
