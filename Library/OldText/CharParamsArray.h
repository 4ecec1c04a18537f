// The character parameters of all positions of one paragraph, or of one reading of a word.
//
//   runs        (3, {font 0, size 200 ...}) (2, {font 1, size 240 ...})
//   flags       .. .. .. .. ..               the attributes that change most often, two bytes each
//   rects       empty, or one entry for each position; so are
//   geometry, characterVariants, wordVariants
//
// A paragraph has one position more than characters: that of its end. No rectangle and no geometry
// is read there.
//
// Fonts and languages are kept by the index of their name in the tables of the owner, which is
// the text of the paragraph or the variants of the word.
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Interfaces/OwnerLink.h"
#include "OldText/ICharParams.h"
#include "OldText/IRecognitionVariants.h"

#include <algorithm>

namespace OldText {

class CNameTables;
class CWordRecognitionVariants;

// The value of one run. Names are indexes, -1 for none; a damaged archive may hold any.
struct CRLECharParams {
    unsigned Attributes = 0;
    short LanguageName = -1;
    short FontName = -1;
    int FontSize = 0;
    int HorizontalScale = 1000;
    int BaseSpacing = 0;
    unsigned Color = 0;
    short FontFamily = -1;
    short CharacterHeight = 0;
    short BaseLine = 0;
    unsigned char GeometryByte = 0;
    int FontStyleId = -1;
    int SynthesisStyle = -1;
    int ReservedSynthesisStyle = -1;
    unsigned short Language = 0;
    int DeltaSpacing = 0;
    TCharParamsMask ModifiedByUser = 0;

    // Runs join when their marks are equal too: none may lose or gain some by its neighbours.
    bool operator==(const CRLECharParams& other) const
    {
        return ModifiedByUser == other.ModifiedByUser && IsEqual(*this, other, ~0ULL);
    }
    // Compares the selected parameters.
    static bool IsEqual(const CRLECharParams& a, const CRLECharParams& b, TCharParamsMask mask);

    void Serialize(Brv::CArchive& archive);

private:
    void loadOld(Brv::CArchive& archive, int version);
};

// The value of one run in texts before version 17, and the beginning of the first records after.
struct CRLECharParamsOld {
    unsigned Attributes;
    short LanguageName;
    short FontName;
    int FontSize;
    int HorizontalScale;
    int Spacing;
    unsigned Color;
    short LanguageId;
    short FontFamily;
    short CharacterHeight;
    short BaseLine;

    void Serialize(Brv::CArchive& archive);
    // The values as they stand; the language is converted.
    CRLECharParams Convert() const;
};

// Seven attributes of one position, and the user's marks of the first four.
class CFastCharParams {
public:
    static constexpr TCharParamsMask Mask = 0x9133;

    unsigned Get() const;
    void Set(unsigned attributes, TCharParamsMask mask, TCharParamsMask userMask);
    TCharParamsMask WhatModifiedByUser() const;
    void SetModifiedByUser(TCharParamsMask mask);
    static bool IsEqual(const CFastCharParams& a, const CFastCharParams& b, TCharParamsMask mask);

    // As texts before version 21 hold it: without marks.
    void LoadFlags(Brv::CArchive& archive) { archive >> flags; }

private:
    unsigned char flags = 0;
    unsigned char marks = 0;
};

struct CGeometryCharParams {
    int Value1 = 0;
    int Value2 = 0;
    int Value3 = -1;
    int Value4 = -1;
    int Value5 = 0;

    void Serialize(Brv::CArchive& archive, int textVersion);
};

struct CRecVariantsWithIndex {
    Brv::CPtr<const ITextCharacterVariants> Variants;
    int Index = -1;
};

// One entry for each position, or none at all while every position has the default one.
template<class T>
class CPositionStore {
public:
    bool IsEmpty() const { return entries.IsEmpty(); }
    int Size() const { return entries.Size(); }
    T Get(int pos) const { return IsEmpty() ? T() : entries[pos]; }

    void Fill(int size);
    void Set(int pos, int count, const T& entry);
    void Insert(int pos, const T& entry) { entries.InsertAt(entry, pos); }
    // `size` is that of the whole array before the change.
    void Insert(int pos, const CPositionStore& source, int from, int count, int size);
    void Delete(int pos, int count);
    void Clear() { entries.FreeBuffer(); }
    // Cuts what is too much and fills up what is missing.
    void Fit(int size) { entries.SetSize(IsEmpty() ? 0 : size); }

    // The first position from `pos` to `end` whose entry is another.
    template<class TIsEqual>
    int EndOfEqual(int pos, int end, TIsEqual isEqual) const;

    Brv::CArray<T>& Entries() { return entries; }

private:
    Brv::CArray<T> entries;
};

class CCharParamsArray {
public:
    // For the characters of a paragraph, with the names of its text.
    explicit CCharParamsArray(const CNameTables& names);
    // For the characters of one of the variants.
    explicit CCharParamsArray(const CWordRecognitionVariants* owner);
    CCharParamsArray(const CNameTables& names, const CCharParamsArray& source);
    CCharParamsArray(const CCharParamsArray&) = delete;
    CCharParamsArray& operator=(const CCharParamsArray&) = delete;

    int Size() const { return runs.Size(); }

    void Get(int pos, ICharParams* params) const;
    // The rectangle as it is stored, also at the end.
    Brv::CRect GetRect(int pos) const;
    // The end of the positions from `pos` on that have the same selected parameters. Variants are
    // the same when they are one object; the geometry doesn't count.
    int NextGroup(int pos, TCharParamsMask mask) const;

    // A change that is not the user's leaves alone what the user has set, but for variants,
    // rectangles and geometry.
    void Set(int pos, int count, const ICharParams* params, TCharParamsMask mask, bool byUser);
    void CleanModifiedByUser(int pos, int count, TCharParamsMask mask);
    // Inserts one position, with the marks of its parameters or without marks.
    void Insert(int pos, const ICharParams* params, bool withoutUserMarks);
    // Inserts `count` positions of another array that begin at `from`.
    void Insert(int pos, const CCharParamsArray& source, int from, int count);
    void Delete(int pos, int count);

    // Resets the selected parameters everywhere; only variants, rectangles, geometry and styles
    // can be reset.
    void Discard(TCharParamsMask mask);
    void DiscardAllFormatting();

    void Serialize(Brv::CArchive& archive, int textVersion);
    // Cuts positions at the end, or adds some without names.
    void Fit(int size);

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    using CRuns = Brv::CRleArray<CRLECharParams>;

    CRuns runs;
    CPositionStore<CSRect> rects;
    CPositionStore<CGeometryCharParams> geometry;
    CPositionStore<CRecVariantsWithIndex> characterVariants;
    CPositionStore<Brv::CPtr<const IWordRecognitionVariants>> wordVariants;
    Brv::CArray<CFastCharParams> fast;
    const COwnerLink<CNameTables> names;
    // Live as long as the names do.
    const CWordRecognitionVariants* ownerVariants = nullptr;

    bool isParagraphEnd(int pos) const { return ownerVariants == nullptr && pos == Size() - 1; }
    void set(const ICharParams* params, CRLECharParams& value, TCharParamsMask mask, TCharParamsMask userMask) const;
    template<class TChange>
    void changeRuns(int pos, int count, TChange change);

    // CharParamsArrayArchive.cpp
    void store(Brv::CArchive& archive, int textVersion);
    void load(Brv::CArchive& archive, int textVersion);
};

template<class T>
void CPositionStore<T>::Fill(int size)
{
    if (IsEmpty()) {
        entries.Add(T(), size);
    }
}

template<class T>
void CPositionStore<T>::Set(int pos, int count, const T& entry)
{
    for (int i = pos; i < pos + count; i++) {
        entries[i] = entry;
    }
}

template<class T>
void CPositionStore<T>::Insert(int pos, const CPositionStore& source, int from, int count, int size)
{
    if (IsEmpty() && source.IsEmpty()) {
        return;
    }
    Fill(size);
    if (source.IsEmpty()) {
        entries.InsertAt(T(), pos, count);
        return;
    }
    Brv::CArray<T> copied;
    copied.SetBufferSize(count);
    for (int i = from; i < from + count; i++) {
        copied.Add(source.entries[i]);
    }
    entries.InsertAt(copied, pos);
}

template<class T>
void CPositionStore<T>::Delete(int pos, int count)
{
    if (!IsEmpty()) {
        entries.DeleteAt(pos, count);
    }
}

template<class T>
template<class TIsEqual>
int CPositionStore<T>::EndOfEqual(int pos, int end, TIsEqual isEqual) const
{
    if (IsEmpty()) {
        return end;
    }
    const T& first = entries[pos];
    int next = pos + 1;
    while (next < end && isEqual(entries[next], first)) {
        next++;
    }
    return std::min(next, end);
}

} // namespace OldText

template<>
struct Brv::CIsBitwiseMovable<OldText::CFastCharParams> : std::true_type {};
template<>
inline constexpr bool Brv::IsRawArchived<OldText::CFastCharParams> = true;
template<>
struct Brv::CIsBitwiseMovable<OldText::CGeometryCharParams> : std::true_type {};
template<>
struct Brv::CIsBitwiseMovable<OldText::CRecVariantsWithIndex> : std::true_type {};
template<>
struct Brv::CIsBitwiseMovable<Brv::CRleArray<OldText::CRLECharParams>::CGroup> : std::true_type {};
