// The names by which objects refer to each other, in memory and across archives: a GUID, with
// a type of its own for each kind of object.
//
//   class CPageElementId : public CGuidBasedIdentifier<CPageElementId> {};
//
// An identifier is one pointer to a counted body. Copies share the body, which is never
// changed while shared and never holds GUID_NULL: that value is the identifier without a body.
#pragma once

#include "BrevoObjects/Object.h"
#include "Interfaces/GuidHelper.h"
#include "ObjectLibrary/Archive.h"

#include <cstring>
#include <type_traits>

class CGuidBasedIdentifierBody : public Brv::IObject {
public:
    GUID Guid;

    explicit CGuidBasedIdentifierBody(const GUID& guid) : Guid(guid) {}
};

template<class TId>
class CGuidBasedIdentifier {
public:
    bool IsNull() const { return body.Ptr() == nullptr; }
    GUID GetGuid() const { return value(); }
    // The identifier as a key of hash maps and sets; decides the order in stored maps.
    unsigned HashKey() const { return value().Data1; }

    bool operator==(const CGuidBasedIdentifier& other) const
    {
        return body.Ptr() == other.body.Ptr() || std::memcmp(&value(), &other.value(), sizeof(GUID)) == 0;
    }
    // Field by field as numbers, not in the order of the stored bytes; null is the smallest.
    bool operator<(const CGuidBasedIdentifier& other) const;

    // A new value that no other identifier has.
    void CreateAsGuid();
    // Reads "{XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}"; any other text gives the null identifier.
    void CreateFromString(const Brv::CUnicodeString& text);

    // Version, then the 16 bytes of the value.
    void Serialize(Brv::CArchive& archive);
    // Older archives hold the text form, without a version.
    void ReadFromArchiveAsString(Brv::CArchive& archive);

private:
    Brv::CCopyOnWritePtr<CGuidBasedIdentifierBody> body;

    const GUID& value() const { return IsNull() ? GUID_NULL : body.Ptr()->Guid; }
    void setValue(const GUID& guid);
};

// A derived identifier adds nothing to the pointer.
template<class TId>
    requires std::is_base_of_v<CGuidBasedIdentifier<TId>, TId>
struct Brv::CIsBitwiseMovable<TId> : std::true_type {};

template<class TId>
bool CGuidBasedIdentifier<TId>::operator<(const CGuidBasedIdentifier& other) const
{
    const GUID& a = value();
    const GUID& b = other.value();
    if (a.Data1 != b.Data1) {
        return a.Data1 < b.Data1;
    }
    if (a.Data2 != b.Data2) {
        return a.Data2 < b.Data2;
    }
    if (a.Data3 != b.Data3) {
        return a.Data3 < b.Data3;
    }
    return std::memcmp(a.Data4, b.Data4, sizeof(a.Data4)) < 0;
}

template<class TId>
void CGuidBasedIdentifier<TId>::CreateAsGuid()
{
    setValue(CGuidHelper::CreateGuid());
}

template<class TId>
void CGuidBasedIdentifier<TId>::CreateFromString(const Brv::CUnicodeString& text)
{
    GUID guid = GUID_NULL;
    setValue(Brv::Value(text, guid) ? guid : GUID_NULL);
}

template<class TId>
void CGuidBasedIdentifier<TId>::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    GUID guid = value();
    if (!archive.IsLoading()) {
        archive.Write(&guid, sizeof(guid));
        return;
    }
    archive.Read(&guid, sizeof(guid));
    setValue(guid);
}

template<class TId>
void CGuidBasedIdentifier<TId>::ReadFromArchiveAsString(Brv::CArchive& archive)
{
    Brv::Require(archive.IsLoading(), L"Interfaces/inc/GuidBasedIdentifier", 202);
    Brv::CUnicodeString text;
    archive >> text;
    CreateFromString(text);
}

template<class TId>
void CGuidBasedIdentifier<TId>::setValue(const GUID& guid)
{
    if (guid == GUID_NULL) {
        body = nullptr;
    } else if (IsNull()) {
        body = new CGuidBasedIdentifierBody(guid);
    } else {
        body.CopyOnWrite()->Guid = guid;
    }
}
