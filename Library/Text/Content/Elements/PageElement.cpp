/*
 * Gives page elements their identifiers, regions and way to the storage, and serializes the parts
 * that their records share. The serialize functions are told by flags what the record holds: a
 * part that it lacks is set to its default, not left as it was. CStreamElement derives these flags
 * from version numbers and adds the placement, while a stub carries only identifier and kind.
 */
#include "Text/Content/Elements/PageElement.h"

#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/PageElement";
constexpr const wchar_t* stubUnitName = L"Text/PageElementStub";

// Runs in the initialiser lists, so that a null storage is refused before the base is built.
CTextStorage* checked(CTextStorage* storage)
{
    Brv::Require(storage != nullptr, unitName);
    return storage;
}

// The oldest records hold identifiers as text.
template<class TId>
void serializeIdentifier(Brv::CArchive& archive, TId& id, bool isText)
{
    if (isText) {
        id.ReadFromArchiveAsString(archive);
    } else {
        archive.Serialize(id);
    }
}

} // namespace

CPageElement::CPageElement(CTextStorage* storage) :
    storage(storage != nullptr ? storage->Link() : COwnerLink<CTextStorage>())
{
}

CPageElement::CPageElement(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
    CPageElement(storage)
{
    id.CreateAsGuid();
    blockId = block;
}

unsigned CPageElement::GetPageId() const
{
    const CTextStorage* const found = FindStorage();
    return found != nullptr ? found->GetPageId() : NoPageId;
}

void CPageElement::serializeRegions(Brv::CArchive& archive, bool hasRegion, bool hasExactRegion)
{
    if (hasRegion) {
        GetRegion()->Serialize(archive);
    } else {
        GetRegion()->SetRect({});
    }
    if (hasExactRegion) {
        GetExactRegion()->Serialize(archive);
    } else {
        // The region must be settled first, as it is the source here; GetRegion above has also
        // made sure that it exists.
        GetExactRegion()->CopyFrom(region);
    }
}

Image::IRegion* CPageElement::existing(Brv::CPtr<Image::IRegion>& region)
{
    if (region == nullptr) {
        region = Image::CreateRegion();
    }
    return region;
}

void CPageElement::serializeId(Brv::CArchive& archive, bool isText)
{
    serializeIdentifier(archive, id, isText);
}

void CPageElement::serializeBlockId(Brv::CArchive& archive, bool isText)
{
    serializeIdentifier(archive, blockId, isText);
}

void CPageElement::serializeColumn(Brv::CArchive& archive, bool hasColumn)
{
    if (hasColumn) {
        archive.Serialize(column);
    } else {
        column = 0;
    }
}

CStreamElement::CStreamElement(CTextStorage* storage) :
    CPageElement(checked(storage)),
    params(new CStreamElementParams)
{
}

CStreamElement::CStreamElement(CTextStorage* storage, const DocumentProcessing::CBlockId& block) :
    CPageElement(checked(storage), block),
    params(new CStreamElementParams)
{
}

void CStreamElement::serializeHead(Brv::CArchive& archive, int version, const CRecordVersions& versions)
{
    // If RegionAndParams were 2 and ExactRegion 3, a record of version 2 would read region and
    // placement, and its exact region would be copied from the region.
    const bool hasParams = version >= versions.RegionAndParams;
    serializeRegions(archive, hasParams, version >= versions.ExactRegion);
    if (hasParams) {
        params->Serialize(archive);
    } else {
        params->Clean();
    }
    // The order of these calls is the layout of the record: moving one would make stored records
    // unreadable.
    serializeId(archive, version < versions.GuidIds);
    serializeBlockId(archive, version < versions.GuidIds);
    serializeColumn(archive, version >= versions.Column);
}

void CStreamElement::requireIds() const
{
    Brv::Require(!GetPageElementId().IsNull() && !GetBlockId().IsNull(), unitName);
}

CPageElementStub::CPageElementStub(const CPageElementId& id, TPageElementType type) :
    type(type),
    id(id)
{
    Brv::Require(!id.IsNull(), stubUnitName);
}

// Takes the two values and keeps no pointer, so the stub can outlive the element.
CPageElementStub::CPageElementStub(const IPageElement* element) :
    CPageElementStub(element->GetPageElementId(), element->GetPageElementType())
{
}

void CPageElementStub::SetColumnNum(int)
{
    Brv::InternalError(stubUnitName);
}

void CPageElementStub::Serialize(Brv::CArchive& archive)
{
    // Version 0 has the identifier as text, version 1 in its own form.
    const int version = archive.SerializeVersion(1);
    serializeIdentifier(archive, id, version == 0);
    archive.SerializeSmallValue(type);
    // Checked after the transfer, since a stub made for loading gets its identifier only above.
    Brv::Require(!id.IsNull(), stubUnitName);
}
