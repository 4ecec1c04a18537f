/*
 * Copies, merges, loads and stores the lists of a storage. Templates are handled before instances
 * wherever an instance has to find its template, because it does so through the storage by
 * identifier.
 */
#include "Text/Formatting/ListRegister.h"

#include "BrevoObjects/ObjectArray.h"

using Brv::CPtr;

CListInstance* CListRegister::AddInstance(const IListInstance* original)
{
    const CPtr<CListInstance> instance(new CListInstance(storage.Link(), original->GetId()));
    // A list can have lost its template.
    const IListTemplate* const originalTemplate = original->GetListTemplate();
    if (originalTemplate != nullptr) {
        // The whole storage is asked, not just this register, so a template it already finds is
        // used and not copied.
        const IListTemplate* listTemplate = storage.Owner()->GetListTemplateById(originalTemplate->GetId());
        if (listTemplate == nullptr) {
            // The copy has to be in the register before SetListTemplate, which demands that the
            // storage find this very object.
            listTemplate = templates.Add(new CListTemplate(originalTemplate));
        }
        instance->SetListTemplate(listTemplate);
    }
    return instances.Add(instance);
}

void CListRegister::Merge(const CListRegister& page)
{
    // Going through the templates first also brings over those that no list uses.
    for (const CPtr<CListTemplate>& added : page.templates) {
        if (templates.Find(added->GetId()) == nullptr) {
            templates.Add(new CListTemplate(added.Ptr()));
        }
    }
    for (const CPtr<CListInstance>& added : page.instances) {
        if (instances.Find(added->GetId()) == nullptr) {
            AddInstance(added);
        }
    }
}

bool CListRegister::DeleteInstance(const IListInstance* instance)
{
    return instances.Delete(instance);
}

void CListRegister::DeleteAll()
{
    instances.DeleteAll();
    templates.DeleteAll();
}

void CListRegister::Serialize(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        DeleteAll();
    }
    // A loading instance looks up its template at once, and in a bound storage it drops the
    // identifier if there is none. The templates must therefore be read first.
    SerializeObjects(archive, templates, [] { return new CListTemplate; });
    SerializeObjects(archive, instances, [&] { return new CListInstance(storage.Link()); });
}

void CListRegister::Check() const
{
    templates.Check();
    instances.Check();
}
