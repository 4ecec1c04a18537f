/*
 * Keeps a paragraph's place in a list: the list's identifier, the instance found under it and one
 * number per level. The setters and CopyFrom first compare, then wrap a real change in the two
 * notifications, while the methods ending in WithouNotify leave the reporting to their caller.
 * Loading and Init both go through resolveInstance, which needs a storage with a global one behind
 * it.
 */
#include "Text/Formatting/ListParams.h"

#include "ObjectLibrary/ClassRegistry.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const wchar_t* unitName = L"Text/ListParams";

} // namespace

void CListParams::Clean()
{
    SendNotifyBeforeChange();
    CleanWithouNotify();
    SendNotifyAfterChange();
}

void CListParams::CleanWithouNotify()
{
    listInstance = nullptr;
    instanceId = UndefinedListInstanceId;
    // The level is derived from the count of numbers, so this also sets it to -1.
    realListNumbers.SetSize(0);
}

void CListParams::CopyFrom(const IListParams* source)
{
    if (IsEqual(source)) {
        return;
    }
    SendNotifyBeforeChange();
    CopyFromWithouNotify(source);
    SendNotifyAfterChange();
}

void CListParams::CopyFromWithouNotify(const IListParams* source)
{
    if (source == this) {
        return;
    }
    Brv::Require(source != nullptr, unitName);
    const int level = source->GetLevelIndex();
    Brv::Require(level >= -1, unitName);
    // The numbers are gathered in a local array, and the fields change only after the source has
    // been read and its list found or copied. A failed check before that leaves them as they were.
    CNumbers numbers;
    numbers.SetSize(level + 1);
    for (int i = 0; i <= level; i++) {
        numbers[i] = source->GetRealListNumber(i);
    }
    const Brv::CUnicodeString newId = instanceIdOf(source);
    listInstance = ownInstance(source->GetListInstance(), newId);
    instanceId = newId;
    realListNumbers = std::move(numbers);
}

// An unresolved list has an identifier too.
Brv::CUnicodeString CListParams::instanceIdOf(const IListParams* params)
{
    if (const IListInstance* const instance = params->GetListInstance()) {
        return instance->GetId();
    }
    // An instance that is missing hides the identifier behind the interface; only this class can
    // still tell it.
    const auto* const unresolved = dynamic_cast<const CListParams*>(params);
    return unresolved != nullptr ? unresolved->instanceId : UndefinedListInstanceId;
}

// The storage's instance under the identifier, a copy of the given one when it has none yet. Null
// when there is nothing to copy either.
const IListInstance* CListParams::ownInstance(const IListInstance* instance, const Brv::CUnicodeString& id) const
{
    if (id.IsEmpty() || storage == nullptr) {
        return nullptr;
    }
    // Looking first lets paragraphs of one list share one instance instead of each bringing a
    // copy.
    const IListInstance* own = storage->GetListInstanceById(id);
    if (own == nullptr && instance != nullptr) {
        own = storage->AddListInstance(instance);
        Brv::Require(own != nullptr, unitName);
    }
    Brv::Require(own == nullptr || own->GetId() == id, unitName);
    return own;
}

bool CListParams::IsEqual(const IListParams* other) const
{
    const auto* const params = dynamic_cast<const CListParams*>(other);
    if (params == nullptr) {
        return Brv::IsEqualBySerialization(this, other);
    }
    // The level needs no comparison of its own: the numbers 1, 2 and 1, 2, 1 already differ in
    // count.
    return instanceId == params->instanceId && std::ranges::equal(realListNumbers, params->realListNumbers);
}

const IListInstance* CListParams::GetListInstance() const
{
    // When the storage no longer finds the list, the instance held so far stays in use.
    if (listInstance != nullptr && storage != nullptr) {
        const IListInstance* const current = storage->GetListInstanceById(instanceId);
        if (current != nullptr) {
            listInstance = current;
        }
    }
    return listInstance;
}

void CListParams::SetListInstance(const IListInstance* instance)
{
    Brv::Require(storage != nullptr && instance != nullptr, unitName);
    // A list of another storage is copied: nobody would find it when the text is opened again.
    const bool isBound = storage->GetGlobalStyleStorage() != nullptr;
    const IListInstance* const own = isBound ? ownInstance(instance, instance->GetId()) : instance;
    // The getter first swaps in the storage's current object. Compared with the bare field, the
    // same list could pass for a new one and be reported as a change.
    if (own == GetListInstance()) {
        return;
    }
    SendNotifyBeforeChange();
    listInstance = own;
    instanceId = instance->GetId();
    SendNotifyAfterChange();
}

void CListParams::SetLevelIndex(int level)
{
    Brv::Require(level >= 0 && level < maximumLevels, unitName);
    const int oldLevel = GetLevelIndex();
    if (level == oldLevel) {
        return;
    }
    SendNotifyBeforeChange();
    // Outer numbers stay and deeper ones are cut off. Going from level 0 with the number 4 to
    // level 2 gives 4, -1, -1; going back to 0 leaves 4, and the loop does not run.
    realListNumbers.SetSize(level + 1);
    for (int i = oldLevel + 1; i <= level; i++) {
        realListNumbers[i] = -1;
    }
    SendNotifyAfterChange();
}

int CListParams::GetRealListNumber(int level) const
{
    Brv::Require(level >= 0 && level <= GetLevelIndex(), unitName);
    return realListNumbers[level];
}

void CListParams::SetRealListNumber(int level, int number)
{
    // This call also checks the level, so the write below needs no check of its own.
    if (GetRealListNumber(level) == number) {
        return;
    }
    SendNotifyBeforeChange();
    realListNumbers[level] = number;
    SendNotifyAfterChange();
}

void CListParams::Init()
{
    Brv::Require(storage != nullptr, unitName);
    resolveInstance();
}

void CListParams::resolveInstance()
{
    listInstance = nullptr;
    // Without a global storage the identifier and the numbers stay, so that Init can still find
    // the list.
    if (instanceId.IsEmpty() || storage == nullptr || storage->GetGlobalStyleStorage() == nullptr) {
        return;
    }
    listInstance = storage->GetListInstanceById(instanceId);
    if (listInstance == nullptr) {
        // The list is gone for good, so its identifier and numbers go too. Nothing is reported
        // here: Serialize sends its own notifications around this call, and Init sends none.
        CleanWithouNotify();
    }
}

void CListParams::Serialize(Brv::CArchive& archive)
{
    // Storing changes nothing and so is not reported.
    if (!archive.IsLoading()) {
        archive.SerializeVersion(0);
        archive << GetLevelIndex() << instanceId << realListNumbers;
        return;
    }
    SendNotifyBeforeChange();
    archive.SerializeVersion(0);
    int level = -1;
    Brv::CUnicodeString id;
    CNumbers numbers;
    archive >> level >> id >> numbers;
    // The stored level must agree with the count of numbers: -1 goes with none, 2 with exactly
    // three, and 8 is the highest. The fields are set only after this check.
    if (level < -1 || level >= maximumLevels || numbers.Size() != level + 1) {
        archive.RaiseBadArchive();
    }
    instanceId = id;
    realListNumbers = std::move(numbers);
    resolveInstance();
    SendNotifyAfterChange();
}
