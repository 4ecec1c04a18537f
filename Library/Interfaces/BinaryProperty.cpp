#include "Interfaces/BinaryProperty.h"

#include "BrevoObjects/ClassRegistrar.h"

static const Brv::CClassRegistrar<CBinaryProperty> registrar(L"Properties.BinaryProperty");

void CBinaryProperty::Set(const void* data, int size)
{
    Brv::Require(size == 0 || (size > 0 && data != nullptr), L"src/BinaryProperty", 41);
    bytes.SetSize(size);
    if (size > 0) {
        // The data may be a part of these very bytes: then the size did not grow, and they
        // are all still in place.
        std::memmove(bytes.Ptr(), data, size);
    }
}

void CBinaryProperty::Serialize(Brv::CArchive& archive)
{
    if (archive.SerializeVersion(1) < 1) {
        archive.RaiseBadVersion();
    }
    bytes.Serialize(archive);
}
