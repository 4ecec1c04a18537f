// The engine's orientation objects. New ones are undefined and not mirrored.

#include "Interfaces/DocumentProcessing/Orientation.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/Archive.h"

using namespace DocumentProcessing;

namespace {

class COrientation : public IOrientation {
public:
    TRotationType GetRotationType() const override { return rotationType; }
    void SetRotationType(TRotationType type) override { rotationType = type; }
    bool IsMirrored() const override { return isMirrored; }
    void SetMirrored(bool newIsMirrored) override { isMirrored = newIsMirrored; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TRotationType rotationType = RT_Undefined;
    bool isMirrored = false;
};

// One path serves loading and saving, so both keep the same order: version, rotation type,
// mirroring.
void COrientation::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // The type travels as an int, so that a number from an archive can be checked before it
    // becomes an enumeration value.
    int type = rotationType;
    archive.Serialize(type);
    archive.Serialize(isMirrored);
    // Relies on RT_Undefined being the lowest value and RT_UpsideDown the highest; a rotation type
    // added outside these bounds would be refused. When saving, the assignment below just puts the
    // same value back.
    if (type < RT_Undefined || type > RT_UpsideDown) {
        archive.RaiseBadArchive();
    }
    rotationType = static_cast<TRotationType>(type);
}

class CTextOrientation : public ITextOrientation {
public:
    int GetKind() const override { return kind; }
    void SetKind(int newKind) override { kind = newKind; }
    IOrientation* GetOrientation() const override { return orientation; }
    Brv::CPtr<ITextOrientation> CreateCopy() const override;
    bool IsEqual(const ITextOrientation* other) const override;

    void Serialize(Brv::CArchive& archive) override;

private:
    int kind = -1;
    // Held as the concrete class and not as the interface, because CreateCopy assigns the whole
    // object at once.
    Brv::CPtr<COrientation> orientation{ new COrientation };
};

// The copy gets its own orientation object and takes over only the values. With a shared pointer,
// turning the copy would turn the original too.
Brv::CPtr<ITextOrientation> CTextOrientation::CreateCopy() const
{
    const Brv::CPtr<CTextOrientation> copy(new CTextOrientation);
    copy->kind = kind;
    *copy->orientation = *orientation;
    return copy;
}

// Works through the interface alone, so the other may be of any implementation. It must not be
// null, and neither may its orientation.
bool CTextOrientation::IsEqual(const ITextOrientation* other) const
{
    const IOrientation* const otherOrientation = other->GetOrientation();
    return kind == other->GetKind() && orientation->GetRotationType() == otherOrientation->GetRotationType()
        && orientation->IsMirrored() == otherOrientation->IsMirrored();
}

// The inner orientation follows the kind and writes a version number of its own, so either class
// can change its format separately.
void CTextOrientation::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(kind);
    orientation->Serialize(archive);
}

const Brv::CClassRegistrar<COrientation> orientationRegistrar(L"DocumentProcessing.Orientation");
const Brv::CClassRegistrar<CTextOrientation> textOrientationRegistrar(L"DocumentProcessing.TextOrientation");

} // namespace
