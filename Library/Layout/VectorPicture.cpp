#include "Layout/VectorPicture.h"

#include "BrevoObjects/ClassRegistrar.h"

namespace {

constexpr const wchar_t* unitName = L"Layout/VectorPath";

} // namespace

Brv::CArchive& Brv::operator<<(CArchive& archive, const Image::CRationalPoint& point)
{
    Require(archive.IsStoring(), unitName);
    return archive << point.x << point.y;
}

Brv::CArchive& Brv::operator>>(CArchive& archive, Image::CRationalPoint& point)
{
    Require(archive.IsLoading(), unitName);
    return archive >> point.x >> point.y;
}

Brv::CArchive& Brv::operator<<(CArchive& archive, const Image::CPathOperation& operation)
{
    archive << operation.First << operation.Second << operation.Third;
    archive.WriteSmallValue(operation.Kind);
    return archive;
}

Brv::CArchive& Brv::operator>>(CArchive& archive, Image::CPathOperation& operation)
{
    archive >> operation.First >> operation.Second >> operation.Third;
    operation.Kind = static_cast<Image::TPathOperationKind>(archive.ReadSmallValue());
    return archive;
}

void CVectorPath::Serialize(Brv::CArchive& archive)
{
    // Asked first, so that nothing half written is left behind.
    Brv::Require(grState != nullptr, unitName);
    archive.SerializeVersion(0);
    archive.Serialize(operations);
    grState->Serialize(archive);
}

static const Brv::CClassRegistrar<CVectorPath> pathRegistrar(L"VectorPath");
static const Brv::CClassRegistrar<CDAVectorPicture> pictureRegistrar(L"DAVectorPicture");
