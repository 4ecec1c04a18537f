/*
 * Finds the data of a recognized text's characters by the text's identifier. The index maps an
 * identifier to a position in the list of arrays, so the two must be filled and emptied together.
 */
#include "Text/Content/Recognition/TextVariantsStorage.h"

#include "BrevoObjects/ClassRegistrar.h"

#include <memory>

namespace {

constexpr const wchar_t* unitName = L"Text/TextVariantsStorage";

const Brv::CClassRegistrar<CTextVariantsStorage> registrar(L"Text.TextVariantsStorageClass");

} // namespace

CAuxRecognizedCharParamsArray* CTextVariantsStorage::GetAuxArray(const CRecognizedTextId& id) const
{
    int position = 0;
    if (!index.Lookup(id, position)) {
        return nullptr;
    }
    return arrays[position];
}

CAuxRecognizedCharParamsArray* CTextVariantsStorage::GetOrCreateAuxArray(const CRecognizedTextId& id)
{
    CAuxRecognizedCharParamsArray* array = GetAuxArray(id);
    if (array == nullptr) {
        array = addArray();
        // The new array is the last one, so its position is the size less one: 0 for the first.
        index.Add(id, arrays.Size() - 1);
    }
    return array;
}

CAuxRecognizedCharParamsArray* CTextVariantsStorage::addArray()
{
    // The pointer owns the array until the list has taken it, so a failing Add leaks nothing.
    auto array = std::make_unique<CAuxRecognizedCharParamsArray>();
    arrays.Add(array.get());
    return array.release();
}

void CTextVariantsStorage::Clean()
{
    index.DeleteAll();
    arrays.DeleteAt(0, arrays.Size());
}

void CTextVariantsStorage::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (!archive.IsLoading()) {
        archive << index.Size();
        for (int position = index.GetFirstPosition(); position != Brv::NotFound; position = index.GetNextPosition(position)) {
            // Positions aren't archived: loading numbers the arrays afresh from 0, in the order
            // written here.
            archive << index.GetKey(position) << *arrays[index.GetValue(position)];
        }
        return;
    }
    // Loading replaces the content, and a version 0 archive leaves the storage empty.
    Clean();
    if (version == 0) {
        return;
    }
    const int count = archive.ReadCount(sizeof(void*));
    index.DeleteAllAndReserve(count);
    for (int i = 0; i < count; i++) {
        CRecognizedTextId id;
        archive >> id >> *addArray();
        index.Set(id, arrays.Size() - 1);
    }
}

void CTextVariantsStorage::Check() const
{
    index.Check();
    for (int position = index.GetFirstPosition(); position != Brv::NotFound; position = index.GetNextPosition(position)) {
        const int place = index.GetValue(position);
        Brv::Require(place >= 0 && place < arrays.Size(), unitName);
        // Looks for a further entry with the same key: an identifier may occur only once.
        Brv::Require(index.GetNextPosition(index.GetKey(position), position) == Brv::NotFound, unitName);
        arrays[place]->Check();
    }
}
