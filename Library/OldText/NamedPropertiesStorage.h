// Named texts for the characters of one paragraph of the earlier text model, as its bookmarks.
//
//   "Bookmark"  ->  (3, "") (5, "chapter 1") (2, "")          length = 10
//
// An empty value means that the character has none; a property without any value goes. The
// storage follows the characters of its paragraph. It must not be used by two threads at once,
// not even for reading.
#pragma once

#include "BrevoObjects/Map.h"
#include "BrevoObjects/RleArray.h"

class CNamedPropertiesStorage {
public:
    int Length() const { return length; }
    // Removes every property.
    void SetLength(int newLength);

    void InsertEmptyString(int pos);
    // Inserts the values of `count` characters of another storage that begin at `from`.
    void InsertAt(int pos, const CNamedPropertiesStorage& source, int from, int count);
    void Add(const CNamedPropertiesStorage& source, int from, int count) { InsertAt(length, source, from, count); }
    void DeleteAt(int pos, int count);
    void CopyFrom(const CNamedPropertiesStorage& source);

    void SetNamedProperty(const Brv::CUnicodeString& name, int pos, int count, const Brv::CUnicodeString& value);
    // Removes the value from the whole run of characters that have it.
    void RemoveNamedProperty(const Brv::CUnicodeString& name, int pos);
    // The position at the end has no values.
    Brv::CUnicodeString GetNamedProperty(const Brv::CUnicodeString& name, int pos) const;
    // The run of characters with the same value.
    Brv::CUnicodeString GetNamedPropertyRange(const Brv::CUnicodeString& name, int pos, int& start, int& count) const;
    // Where the runs with a value begin.
    void GetNamedPropertyPositions(const Brv::CUnicodeString& name, Brv::CArray<int>& positions) const;
    void GetNamedPropertiesForSymbol(int pos, Brv::CArray<Brv::CUnicodeString>& names) const;

    void Serialize(Brv::CArchive& archive);
    // From the time when paragraphs had bookmarks only.
    void RestoreBookmarkIdsFromOldArchive(Brv::CArchive& archive);
    // Makes loaded properties cover so many characters, whatever the archive says.
    void Fit(int newLength);

    // Raises an internal error when the data is not as described above. A property may be left
    // without values by an insertion.
    void Check() const;

private:
    using CValues = Brv::CRleArray<Brv::CUnicodeString>;

    Brv::CMap<Brv::CUnicodeString, CValues> properties;
    int length = 0;

    const CValues* find(const Brv::CUnicodeString& name) const;
    // Makes the property when it is missing.
    CValues& getPropertyData(const Brv::CUnicodeString& name);
    void removePropertyDataIfEmpty(const Brv::CUnicodeString& name);
    static bool isPropertyDataEmpty(const CValues& values);
    template<class TAction>
    void forEachProperty(TAction action) const;
};
