/*
 * Keeps one run-length list of values for each property name, and moves all lists in step with the
 * characters of the paragraph. Each list must be as long as `length`, so insertions and deletions
 * walk through all properties before the length itself changes. Reading treats a missing property
 * as one run without a value; setting makes the list on demand and drops it again when no value is
 * left. After loading, Fit brings the lists and the length together, and Check verifies that they
 * agree.
 */
#include "OldText/NamedPropertiesStorage.h"

#include "BrevoObjects/RleRange.h"

using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"OldText/NamedPropertiesStorage";

} // namespace

// No action may add or delete properties while the walk is on: InsertAt makes the missing ones
// before its walk, DeleteAt removes the emptied ones after it.
template<class TAction>
void CNamedPropertiesStorage::forEachProperty(TAction action) const
{
    for (int i = properties.GetFirstPosition(); i != Brv::NotFound; i = properties.GetNextPosition(i)) {
        // The caller knows whether it may change the values.
        action(properties.GetKey(i), const_cast<CValues&>(properties.GetValue(i)));
    }
}

const CNamedPropertiesStorage::CValues* CNamedPropertiesStorage::find(const CUnicodeString& name) const
{
    const int position = properties.GetFirstPosition(name);
    return position != Brv::NotFound ? &properties.GetValue(position) : nullptr;
}

CNamedPropertiesStorage::CValues& CNamedPropertiesStorage::getPropertyData(const CUnicodeString& name)
{
    // A new property starts as one empty run over all characters, so that its list is at once as
    // long as the others.
    if (find(name) == nullptr) {
        CValues values;
        values.Add(CUnicodeString(), length);
        properties.Set(name, values);
    }
    return properties.Get(name);
}

bool CNamedPropertiesStorage::isPropertyDataEmpty(const CValues& values)
{
    // A list of several runs counts as having values, so the test relies on adjacent runs of equal
    // value being joined.
    return values.IsEmpty() || (values.Groups().Size() == 1 && values.Groups()[0].Value.IsEmpty());
}

void CNamedPropertiesStorage::removePropertyDataIfEmpty(const CUnicodeString& name)
{
    const CValues* const values = find(name);
    if (values != nullptr && isPropertyDataEmpty(*values)) {
        properties.Delete(name);
    }
}

void CNamedPropertiesStorage::SetLength(int newLength)
{
    properties.DeleteAll();
    length = newLength;
}

void CNamedPropertiesStorage::InsertEmptyString(int pos)
{
    Brv::Require(pos >= 0 && pos <= length && length < INT_MAX, unitName);
    // The new character has no value even inside a run: at 4, (3, "") (5, "a") (2, "") becomes (3,
    // "") (1, "a") (1, "") (4, "a") (2, "").
    forEachProperty([pos](const CUnicodeString&, CValues& values) { values.InsertAt(CUnicodeString(), pos, 1); });
    length++;
}

void CNamedPropertiesStorage::InsertAt(int pos, const CNamedPropertiesStorage& source, int from, int count)
{
    // The limits are found by subtraction, since a sum could overflow.
    Brv::Require(pos >= 0 && pos <= length && count <= INT_MAX - length, unitName);
    Brv::Require(from >= 0 && count >= 1 && from <= source.length - count, unitName);
    // Properties that only the source has get an empty list first, still of the old length; the
    // second walk then lengthens all lists alike.
    source.forEachProperty([this](const CUnicodeString& name, CValues&) { getPropertyData(name); });
    forEachProperty([&](const CUnicodeString& name, CValues& values) {
        const CValues* const sourceValues = source.find(name);
        if (sourceValues != nullptr) {
            values.InsertAt(*sourceValues, pos, from, count);
        } else {
            // A property that the source lacks must grow too, or its later values would stand at
            // the wrong characters.
            values.InsertAt(CUnicodeString(), pos, count);
        }
    });
    length += count;
}

void CNamedPropertiesStorage::DeleteAt(int pos, int count)
{
    Brv::Require(pos >= 0 && count >= 1 && pos <= length - count, unitName);
    // Names are gathered here and deleted after the walk, which goes by positions in the map.
    Brv::CArray<CUnicodeString> emptied;
    forEachProperty([&](const CUnicodeString& name, CValues& values) {
        values.DeleteAt(pos, count);
        if (isPropertyDataEmpty(values)) {
            emptied.Add(name);
        }
    });
    for (const CUnicodeString& name : emptied) {
        properties.Delete(name);
    }
    length -= count;
}

void CNamedPropertiesStorage::CopyFrom(const CNamedPropertiesStorage& source)
{
    source.properties.CopyTo(properties);
    length = source.length;
}

void CNamedPropertiesStorage::SetNamedProperty(const CUnicodeString& name, int pos, int count, const CUnicodeString& value)
{
    Brv::Require(pos >= 0 && count >= 1 && pos <= length - count, unitName);
    // Without this, clearing a missing property would build a list only to drop it.
    if (value.IsEmpty() && find(name) == nullptr) {
        return;
    }
    CValues& values = getPropertyData(name);
    // Deleting and inserting the same count keeps the list's size. When the range covers all
    // characters the list is empty in between, but the property stays in the map, so the reference
    // holds.
    values.DeleteAt(pos, count);
    values.InsertAt(value, pos, count);
    removePropertyDataIfEmpty(name);
}

void CNamedPropertiesStorage::RemoveNamedProperty(const CUnicodeString& name, int pos)
{
    int start = 0;
    int count = 0;
    // An empty result means that there is nothing to remove, as at the paragraph's end.
    if (!GetNamedPropertyRange(name, pos, start, count).IsEmpty()) {
        SetNamedProperty(name, start, count, CUnicodeString());
    }
}

CUnicodeString CNamedPropertiesStorage::GetNamedProperty(const CUnicodeString& name, int pos) const
{
    int start = 0;
    int count = 0;
    return GetNamedPropertyRange(name, pos, start, count);
}

CUnicodeString CNamedPropertiesStorage::GetNamedPropertyRange(const CUnicodeString& name, int pos, int& start, int& count) const
{
    Brv::Require(pos >= 0 && pos <= length, unitName);
    if (pos == length) {
        start = length;
        count = 0;
        return CUnicodeString();
    }
    const CValues* const values = find(name);
    if (values == nullptr) {
        start = 0;
        count = length;
        return CUnicodeString();
    }
    // FindGroup returns the index of the run that covers `pos` and puts the run's first position
    // into `start`.
    const CValues::CGroup& run = values->Groups()[values->FindGroup(pos, start)];
    count = run.RunLength;
    return run.Value;
}

void CNamedPropertiesStorage::GetNamedPropertyPositions(const CUnicodeString& name, Brv::CArray<int>& positions) const
{
    positions.DeleteAll();
    const CValues* const values = find(name);
    if (values == nullptr) {
        return;
    }
    // Run lengths are summed up to get positions: (3, "") (5, "a") (2, "") gives just 3.
    int start = 0;
    values->ForEachRun(0, values->Size(), [&](const CUnicodeString& value, int count) {
        if (!value.IsEmpty()) {
            positions.Add(start);
        }
        start += count;
    });
}

void CNamedPropertiesStorage::GetNamedPropertiesForSymbol(int pos, Brv::CArray<CUnicodeString>& names) const
{
    Brv::Require(pos >= 0 && pos <= length, unitName);
    names.DeleteAll();
    if (pos == length) {
        return;
    }
    forEachProperty([&](const CUnicodeString& name, const CValues& values) {
        if (!values.GetAt(pos).IsEmpty()) {
            names.Add(name);
        }
    });
}

void CNamedPropertiesStorage::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(properties);
    archive.Serialize(length);
}

void CNamedPropertiesStorage::RestoreBookmarkIdsFromOldArchive(Brv::CArchive& archive)
{
    CValues ids;
    archive >> ids;
    // The old form is a single list of bookmark values, and its size gives the length. SetLength
    // also drops whatever properties were there.
    SetLength(ids.Size());
    if (!isPropertyDataEmpty(ids)) {
        properties.Set(L"Bookmark", ids);
    }
}

void CNamedPropertiesStorage::Fit(int newLength)
{
    forEachProperty([newLength](const CUnicodeString&, CValues& values) { Brv::FitRuns(values, newLength); });
    length = newLength;
}

void CNamedPropertiesStorage::Check() const
{
    forEachProperty([this](const CUnicodeString&, const CValues& values) {
        values.Check();
        Brv::Require(values.Size() == length, unitName);
    });
}
