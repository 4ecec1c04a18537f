#pragma once

#include "Layout/IDAPictures.h"

class CVectorPath : public IVectorPath {
public:
    const Brv::CArray<Image::CPathOperation>& GetOperations() const override { return operations; }
    Brv::CPtr<const Brv::IObject> GetGrState() const override { return grState; }
    void AddOperation(const Image::CPathOperation& operation) override { operations.Add(operation); }
    Brv::CPtr<Brv::IObject> GetGrStateForModification() override { return grState; }

    // A path without a graphic state has no archive form.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CArray<Image::CPathOperation> operations;
    Brv::CPtr<Brv::IObject> grState;
};

class CDAVectorPicture : public IDAVectorPicture {
public:
    int GetPathsCount() const override { return paths.Size(); }
    const IVectorPath* GetPathAt(int index) const override { return paths[index]; }
    void AddPath(Brv::CPtr<const IVectorPath> path) override { paths.Add(path); }

    // Without a version.
    void Serialize(Brv::CArchive& archive) override { archive.Serialize(paths); }

private:
    Brv::CObjectArray<const IVectorPath> paths;
};

namespace Brv {

CArchive& operator<<(CArchive& archive, const Image::CRationalPoint& point);
CArchive& operator>>(CArchive& archive, Image::CRationalPoint& point);
// The three points, then the kind.
CArchive& operator<<(CArchive& archive, const Image::CPathOperation& operation);
CArchive& operator>>(CArchive& archive, Image::CPathOperation& operation);

} // namespace Brv
