#include "Text/Formatting/ListRegister.h"

#include "ObjectLibrary/Archive.h"

using Brv::CPtr;

CListInstance* CListRegister::AddInstance(const IListInstance* original)
{
    const CPtr<CListInstance> instance(new CListInstance(storage, original->GetId()));
    // A list can have lost its template.
    const IListTemplate* const originalTemplate = original->GetListTemplate();
    if (originalTemplate != nullptr) {
        const IListTemplate* listTemplate = storage->GetListTemplateById(originalTemplate->GetId());
        if (listTemplate == nullptr) {
            listTemplate = templates.Add(new CListTemplate(originalTemplate));
        }
        instance->SetListTemplate(listTemplate);
    }
    return instances.Add(instance);
}

void CListRegister::Merge(const CListRegister& page)
{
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
    const CPtr<CListInstance> own(instance != nullptr ? instances.Find(instance->GetId()) : nullptr);
    if (own == nullptr || own != instance) {
        return false;
    }
    // Paragraphs can hold it longer than the storage lives.
    own->ForgetStorage();
    return instances.Delete(own);
}

void CListRegister::DeleteAll()
{
    for (const CPtr<CListInstance>& instance : instances) {
        instance->ForgetStorage();
    }
    instances.DeleteAll();
    templates.DeleteAll();
}

template<class T, class TMake>
void CListRegister::serialize(Brv::CArchive& archive, CIdentifiedObjects<T>& objects, TMake make)
{
    if (!archive.IsLoading()) {
        archive << objects.Size();
        for (const CPtr<T>& object : objects) {
            object->Serialize(archive);
        }
        return;
    }
    const int count = archive.ReadCount(sizeof(CPtr<T>));
    for (int i = 0; i < count; i++) {
        const CPtr<T> object(make());
        object->Serialize(archive);
        objects.Add(object);
    }
}

void CListRegister::Serialize(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        DeleteAll();
    }
    serialize(archive, templates, [] { return new CListTemplate; });
    serialize(archive, instances, [&] { return new CListInstance(storage); });
}

void CListRegister::Check() const
{
    templates.Check();
    instances.Check();
}
