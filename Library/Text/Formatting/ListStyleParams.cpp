/*
 * Changes and stores a paragraph style's list settings; cleaning returns both fields to their
 * initial values, and setting a template takes over nothing but its identifier.
 */
#include "Text/Formatting/ListStyleParams.h"

#include "ObjectLibrary/Archive.h"

void CListStyleParams::Clean()
{
    listTemplateId = UndefinedListTemplateId;
    levelIndex = -1;
}

void CListStyleParams::SetListTemplate(const IListTemplate* listTemplate)
{
    Brv::Require(listTemplate != nullptr, L"Text/ListStyleParams");
    listTemplateId = listTemplate->GetId();
}

void CListStyleParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(listTemplateId);
    archive.Serialize(levelIndex);
}
