/*
 * Ties a list to its template by identifier. Only identifiers are stored; resolveTemplate looks
 * the object up after loading and again when Init is called. As long as the storage has no global
 * storage behind it, the lookup is put off and the identifier kept.
 */
#include "Text/Formatting/ListInstance.h"

#include "Interfaces/GuidHelper.h"
#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/ListInstance";

} // namespace

CListInstance::CListInstance(const COwnerLink<IStyleStorage>& storage) :
    CListInstance(storage, CGuidHelper::CreateGuidString())
{
}

CListInstance::CListInstance(const COwnerLink<IStyleStorage>& storage, Brv::CUnicodeString id) :
    storage(storage),
    id(id)
{
    storage.Get(unitName);
}

IStyleStorage* CListInstance::boundStorage() const
{
    IStyleStorage* const found = storage.Find();
    return found != nullptr && found->GetGlobalStyleStorage() != nullptr ? found : nullptr;
}

const IListTemplate* CListInstance::GetListTemplate() const
{
    IStyleStorage* const bound = boundStorage();
    // A failed lookup keeps the template held so far, so a list in use goes on with a template
    // that the storage has deleted.
    if (listTemplate != nullptr && bound != nullptr) {
        const IListTemplate* const current = bound->GetListTemplateById(templateId);
        if (current != nullptr) {
            listTemplate = current;
        }
    }
    return listTemplate;
}

void CListInstance::SetListTemplate(const IListTemplate* newTemplate)
{
    Brv::Require(newTemplate != nullptr, unitName);
    const Brv::CUnicodeString newId = newTemplate->GetId();
    // Later lookups go by identifier alone, so a mere copy with the same identifier is refused
    // here.
    Brv::Require(storage.Get(unitName)->GetListTemplateById(newId) == newTemplate, unitName);
    templateId = newId;
    listTemplate = newTemplate;
}

void CListInstance::Init()
{
    storage.Get(unitName);
    // A bound instance that already has its template must not be resolved again.
    Brv::Require(listTemplate == nullptr || boundStorage() == nullptr, unitName);
    resolveTemplate();
}

void CListInstance::resolveTemplate()
{
    listTemplate = nullptr;
    const IStyleStorage* const bound = boundStorage();
    // Returning here leaves the identifier in place; clearing it would cut a page's lists off from
    // their templates before Init can find them.
    if (bound == nullptr) {
        return;
    }
    if (!templateId.IsEmpty()) {
        listTemplate = bound->GetListTemplateById(templateId);
    }
    // Templates can be deleted while lists use them: such a list goes on without.
    if (listTemplate == nullptr) {
        templateId = UndefinedListTemplateId;
    }
}

void CListInstance::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(templateId);
    if (archive.IsLoading()) {
        resolveTemplate();
    }
    archive.Serialize(id);
}
