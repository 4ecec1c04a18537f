#include "Text/Formatting/ListInstance.h"

#include "Interfaces/GuidHelper.h"
#include "ObjectLibrary/Archive.h"

namespace {

constexpr const wchar_t* unitName = L"Text/ListInstance";

} // namespace

CListInstance::CListInstance(IStyleStorage* storage) :
    CListInstance(storage, CGuidHelper::CreateGuidString())
{
}

CListInstance::CListInstance(IStyleStorage* storage, Brv::CUnicodeString id) :
    storage(storage),
    id(id)
{
    Brv::Require(storage != nullptr, unitName, __LINE__);
}

const IListTemplate* CListInstance::GetListTemplate() const
{
    if (listTemplate != nullptr && canResolve()) {
        const IListTemplate* const current = storage->GetListTemplateById(templateId);
        if (current != nullptr) {
            listTemplate = current;
        }
    }
    return listTemplate;
}

void CListInstance::SetListTemplate(const IListTemplate* newTemplate)
{
    Brv::Require(newTemplate != nullptr && storage != nullptr, unitName, __LINE__);
    const Brv::CUnicodeString newId = newTemplate->GetId();
    Brv::Require(storage->GetListTemplateById(newId) == newTemplate, unitName, __LINE__);
    templateId = newId;
    listTemplate = newTemplate;
}

void CListInstance::Init()
{
    Brv::Require(storage != nullptr, unitName, __LINE__);
    Brv::Require(listTemplate == nullptr || !canResolve(), unitName, __LINE__);
    resolveTemplate();
}

void CListInstance::resolveTemplate()
{
    listTemplate = nullptr;
    if (!canResolve()) {
        return;
    }
    if (!templateId.IsEmpty()) {
        listTemplate = storage->GetListTemplateById(templateId);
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
