/*
 * Stores the parameters of a row of characters in three forms: runs of equal values, a small
 * record of flags for each character, and separate stores for rectangles, geometry and variants
 * that stay empty until needed. Set and Insert split an ICharParams over these, Get puts one
 * together again, and NextGroup tells how far equal characters reach. In the runs and the first
 * four flags, what is marked as set by the user resists changes made without the user. Runs, flags
 * and each store that isn't empty must cover the same number of characters, which Check tests.
 */
#include "OldText/CharParamsArray.h"

#include "BrevoObjects/RleRange.h"
#include "OldText/RecognitionVariants.h"

#include <functional>

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextCharParamsArray";

// The bit of the word variants is no parameter of a run, but its mark is kept there.
constexpr TCharParamsMask runMask = ~(CFastCharParams::Mask | CP_CharacterVariants | CP_Rect | CP_Geometry);

// Attribute bits of the fast record, by their place in it.
constexpr struct {
    // The bit as ICharParams has it; Flag is its place in the one-byte record.
    unsigned Attribute;
    unsigned char Flag;
} FastFlags[] = {
    { 0x1, 0x01 },
    { 0x2, 0x02 },
    { 0x10, 0x04 },
    { 0x20, 0x08 },
    { 0x100, 0x10 },
    { 0x1000, 0x40 },
    { 0x8000, 0x80 },
};

// Packs the bits listed in FastFlags and drops the others: 0x8021 becomes 0x89, which attributesOf
// turns back into 0x8021.
unsigned char flagsOf(TCharParamsMask attributes)
{
    unsigned char flags = 0;
    for (const auto& pair : FastFlags) {
        flags |= (attributes & pair.Attribute) != 0 ? pair.Flag : 0;
    }
    return flags;
}

unsigned attributesOf(unsigned char flags)
{
    unsigned attributes = 0;
    for (const auto& pair : FastFlags) {
        attributes |= (flags & pair.Flag) != 0 ? pair.Attribute : 0;
    }
    return attributes;
}

// The first four flags have marks, in the same places.
constexpr unsigned char markedFlags = 0x0F;

// Only the first two numbers are taken from the character; the other three are the same for each
// entry.
CGeometryCharParams geometryOf(const ICharParams* params)
{
    const CSynthesisCharParams& synthesis = params->GetSynthesisCharParams();
    return { synthesis.Value1, synthesis.Value2, -1, 0, 0 };
}

CRecVariantsWithIndex characterVariantsOf(const ICharParams* params)
{
    return { params->GetCharacterRecognitionVariants(), params->GetRecognitionVariantsIndex() };
}

} // namespace

// Compares only what the mask selects, so two values that differ in colour are equal to a caller
// who asks for the font size. Names are compared as indexes, which makes sense only for values
// that use the same name tables. User marks aren't compared.
bool CRLECharParams::IsEqual(const CRLECharParams& a, const CRLECharParams& b, TCharParamsMask mask)
{
    const auto isSame = [mask](TCharParamsMask bit, bool isEqual) { return (mask & bit) == 0 || isEqual; };
    return (mask & (a.Attributes ^ b.Attributes)) == 0
        && isSame(CP_LanguageName, a.LanguageName == b.LanguageName)
        && isSame(CP_Font, a.FontName == b.FontName && a.FontFamily == b.FontFamily)
        && isSame(CP_FontSize, a.FontSize == b.FontSize)
        && isSame(CP_HorizontalScale, a.HorizontalScale == b.HorizontalScale)
        && isSame(CP_Spacing, a.BaseSpacing == b.BaseSpacing && a.DeltaSpacing == b.DeltaSpacing)
        && isSame(CP_CharacterHeight, a.CharacterHeight == b.CharacterHeight)
        && isSame(CP_BaseLine, a.BaseLine == b.BaseLine)
        && isSame(CP_Color, a.Color == b.Color)
        && isSame(CP_Language, a.Language == b.Language)
        && isSame(CP_FontStyleId, a.FontStyleId == b.FontStyleId)
        && isSame(CP_SynthesisStyle, a.SynthesisStyle == b.SynthesisStyle)
        && isSame(CP_ReservedSynthesisStyle, a.ReservedSynthesisStyle == b.ReservedSynthesisStyle)
        && isSame(CP_GeometryByte, a.GeometryByte == b.GeometryByte);
}

unsigned CFastCharParams::Get() const
{
    return attributesOf(flags);
}

// Changes the flags in the mask, except those that carry a mark and aren't in userMask. With 0x1
// marked, a mask of 0x3 and no userMask, only 0x2 changes; with a full userMask both change and
// both end up marked.
void CFastCharParams::Set(unsigned attributes, TCharParamsMask mask, TCharParamsMask userMask)
{
    Brv::Require((mask & ~Mask) == 0, unitName);
    const unsigned char byUser = flagsOf(userMask) & markedFlags;
    // The flags outside markedFlags have no marks, so the mask alone decides about them.
    const unsigned char selected = flagsOf(mask) & static_cast<unsigned char>(~(marks & markedFlags) | byUser);
    flags = static_cast<unsigned char>((flags & ~selected) | (flagsOf(attributes) & selected));
    marks |= selected & byUser;
}

TCharParamsMask CFastCharParams::WhatModifiedByUser() const
{
    return attributesOf(marks & markedFlags);
}

// Replaces the marks and leaves the flags as they are; bits beyond the first four pairs are
// dropped.
void CFastCharParams::SetModifiedByUser(TCharParamsMask mask)
{
    marks = flagsOf(mask) & markedFlags;
}

// Looks at the flags alone, so records with different marks can be equal. The first test saves the
// walk through the table.
bool CFastCharParams::IsEqual(const CFastCharParams& a, const CFastCharParams& b, TCharParamsMask mask)
{
    return a.flags == b.flags || ((a.flags ^ b.flags) & flagsOf(mask)) == 0;
}

CCharParamsArray::CCharParamsArray(const CNameTables& names) :
    names(names.Link())
{
}

CCharParamsArray::CCharParamsArray(const CWordRecognitionVariants* owner) :
    names(Brv::CPtr<const CWordRecognitionVariants>(owner)->Names().Link()),
    ownerVariants(owner)
{
}

CCharParamsArray::CCharParamsArray(const CNameTables& names, const CCharParamsArray& source) :
    CCharParamsArray(names)
{
    // Insert translates the name indexes from the source's tables to those given here.
    Insert(0, source, 0, source.Size());
}

void CCharParamsArray::Get(int pos, ICharParams* params) const
{
    const CRLECharParams& value = runs.GetAt(pos);
    const CNameTables& table = *names.Get(unitName);
    const CRecVariantsWithIndex variants = characterVariants.Get(pos);
    // A paragraph end gets default geometry, whatever the store holds for it, and an empty
    // rectangle below.
    const CGeometryCharParams position = isParagraphEnd(pos) ? CGeometryCharParams() : geometry.Get(pos);

    // runMask leaves out the bits of CFastCharParams::Mask, so the run and the fast record each
    // supply their own part of the attributes.
    params->ChangeAttributes(~0u, value.Attributes | fast[pos].Get());
    params->SetModifiedByUser(fast[pos].WhatModifiedByUser() | value.ModifiedByUser);
    params->SetLanguage(value.Language);
    params->SetLanguageName(table.GetLanguage(value.LanguageName));
    params->SetFontSize(value.FontSize);
    params->SetFont(table.GetFont(value.FontName), static_cast<TFontFamily>(value.FontFamily));
    params->SetHorizontalScale(value.HorizontalScale);
    params->SetSpacing(value.BaseSpacing, value.DeltaSpacing);
    params->SetCharacterHeight(value.CharacterHeight);
    params->SetBaseLine(value.BaseLine);
    params->SetColor(value.Color);
    params->SetRect(isParagraphEnd(pos) ? Brv::CRect() : GetRect(pos));

    CSynthesisCharParams synthesis;
    synthesis.Value1 = position.Value1;
    synthesis.Value2 = position.Value2;
    synthesis.Value4 = value.GeometryByte;
    synthesis.PageStyleId = value.SynthesisStyle;
    if (variants.Variants != nullptr) {
        // Not stored with the geometry but read from the chosen variant, so the index has to be
        // valid whenever there are variants.
        synthesis.Value3 = variants.Variants->Item(variants.Index)->SecondByte;
    }
    params->SetSynthesisCharParams(synthesis);
    params->SetFontStyleId(value.FontStyleId);
    params->SetCharacterRecognitionVariants(variants.Variants, variants.Index);
    // While no character has word variants of its own, the owner given to the constructor serves
    // for the whole array.
    params->SetWordRecognitionVariants(wordVariants.IsEmpty() ? ownerVariants : wordVariants.Get(pos).Ptr());
}

Brv::CRect CCharParamsArray::GetRect(int pos) const
{
    Brv::Require(pos >= 0 && pos < Size(), unitName);
    return rects.Get(pos);
}

// Gives the first position after pos where one of the comparisons below finds a difference, or
// Size(). Each step can only bring `end` nearer, so later ones search no further than the earlier
// ones allow.
int CCharParamsArray::NextGroup(int pos, TCharParamsMask mask) const
{
    int end = Size();
    Brv::Require(pos >= 0 && pos < end, unitName);
    if ((mask & CP_Rect) != 0) {
        end = rects.EndOfEqual(pos, end, std::equal_to<>());
    }
    if ((mask & CP_CharacterVariants) != 0) {
        end = characterVariants.EndOfEqual(pos, end, [](const CRecVariantsWithIndex& a, const CRecVariantsWithIndex& b) {
            // The same variants with another index still count as equal.
            return a.Variants.Ptr() == b.Variants.Ptr();
        });
    }
    if ((mask & CP_WordVariants) != 0) {
        end = wordVariants.EndOfEqual(pos, end, [](const auto& a, const auto& b) { return a.Ptr() == b.Ptr(); });
    }
    if ((mask & runMask) != 0) {
        // FindGroup gives the group that holds pos and, in `next`, where that group starts. With
        // runs of 5, 3 and 4 characters and font sizes 10, 10 and 12, a search for the font size
        // from position 2 moves `next` to 5, then to 8, and stops.
        int next = 0;
        int group = runs.FindGroup(pos, next);
        const CRuns::CGroups& groups = runs.Groups();
        const CRLECharParams& first = groups[group].Value;
        // `next < end` has to be tested before the values: at the end of the array there is no
        // further group to look at.
        do {
            next += groups[group].RunLength;
            group++;
        } while (next < end && CRLECharParams::IsEqual(groups[group].Value, first, mask));
        end = std::min(end, next);
    }
    if ((mask & CFastCharParams::Mask) != 0) {
        int next = pos + 1;
        // Goes character by character, which is why it comes last, when `end` is already as near
        // as the other steps can bring it.
        while (next < end && CFastCharParams::IsEqual(fast[next], fast[pos], mask)) {
            next++;
        }
        end = std::min(end, next);
    }
    return end;
}

// Gives the value the selected parameters; without `userMask` those that the user has set stay.
void CCharParamsArray::set(const ICharParams* params, CRLECharParams& value, TCharParamsMask mask, TCharParamsMask userMask) const
{
    // Takes out of the mask what the user has marked, unless userMask names it. If the font size
    // is marked, a change without the user leaves it and still applies the rest.
    const TCharParamsMask selected = (~value.ModifiedByUser | userMask) & mask;
    const auto isSelected = [selected](TCharParamsMask bit) { return (selected & bit) != 0; };
    // Only what is really changed gets a mark, and marks are added here, never removed.
    value.ModifiedByUser |= userMask & selected;
    if (isSelected(CP_LanguageName)) {
        // A run holds an index into the name tables, not the name itself.
        value.LanguageName = names.Get(unitName)->GetLanguageIndex(params->GetLanguageName());
    }
    if (isSelected(CP_Font)) {
        value.FontName = names.Get(unitName)->GetFontIndex(params->GetFontName());
        value.FontFamily = static_cast<short>(params->GetFontFamily());
    }
    if (isSelected(CP_FontSize)) {
        value.FontSize = params->GetFontSize();
    }
    if (isSelected(CP_HorizontalScale)) {
        value.HorizontalScale = params->GetHorizontalScale();
    }
    if (isSelected(CP_Spacing)) {
        value.BaseSpacing = params->GetBaseSpacing();
        value.DeltaSpacing = params->GetDeltaSpacing();
    }
    if (isSelected(CP_CharacterHeight)) {
        // Kept as a short, like the base line, so only -32768 to 32767 come back unchanged.
        value.CharacterHeight = static_cast<short>(params->GetCharacterHeight());
    }
    if (isSelected(CP_BaseLine)) {
        value.BaseLine = static_cast<short>(params->GetBaseLine());
    }
    if (isSelected(CP_Color)) {
        value.Color = params->GetColor();
    }
    if (isSelected(CP_Language)) {
        value.Language = params->GetLanguage();
    }
    if (isSelected(CP_FontStyleId)) {
        value.FontStyleId = params->GetFontStyleId();
    }
    if (isSelected(CP_SynthesisStyle)) {
        value.SynthesisStyle = params->GetSynthesisCharParams().PageStyleId;
    }
    if (isSelected(CP_ReservedSynthesisStyle)) {
        // Nothing in `params` supplies this one; selecting it can only reset it.
        value.ReservedSynthesisStyle = -1;
    }
    if (isSelected(CP_GeometryByte)) {
        value.GeometryByte = params->GetSynthesisCharParams().Value4;
    }
    // Attribute bits have the same places in the mask as in the attribute word; those not selected
    // keep their old value.
    const unsigned attributes = static_cast<unsigned>(selected);
    value.Attributes = (value.Attributes & ~attributes) | (params->GetAllAttributes() & attributes);
}

template<class TChange>
void CCharParamsArray::changeRuns(int pos, int count, TChange change)
{
    // The new runs are built apart, and room is made for them, before the old ones are replaced; a
    // failure up to then leaves the runs as they were.
    CRuns changed = Brv::ChangedRange(runs, pos, count, change);
    runs.Reserve(changed.Groups().Size());
    Brv::ReplaceRange(runs, pos, count, std::move(changed));
}

void CCharParamsArray::Set(int pos, int count, const ICharParams* params, TCharParamsMask mask, bool byUser)
{
    if (count < 1) {
        return;
    }
    // Subtracting avoids the overflow that pos + count could run into.
    Brv::Require(pos >= 0 && pos <= Size() - count, unitName);
    const TCharParamsMask userMask = byUser ? ~0ULL : 0;
    if ((mask & runMask) != 0) {
        changeRuns(pos, count, [&](CRLECharParams& value) { set(params, value, mask & runMask, userMask); });
    }
    // A store that isn't there is only made for an entry that differs from its default.
    const auto setInStore = [&](TCharParamsMask bit, auto& store, const auto& entry, bool isDefault) {
        // With 100 characters and no rectangles, setting an empty one does nothing, while a real
        // one for 5 characters first brings the store to 100 entries. Once the store is there, a
        // default entry is written too, to replace what was set before. User marks play no part in
        // the stores.
        if ((mask & bit) != 0 && (!store.IsEmpty() || !isDefault)) {
            store.Fill(Size());
            store.Set(pos, count, entry);
        }
    };
    const Brv::CRect rect = params->GetRect();
    setInStore(CP_Rect, rects, CSRect(rect), rect == Brv::CRect());
    const CGeometryCharParams position = geometryOf(params);
    setInStore(CP_Geometry, geometry, position, position.Value1 == 0 && position.Value2 == 0);
    const CRecVariantsWithIndex variants = characterVariantsOf(params);
    setInStore(CP_CharacterVariants, characterVariants, variants, variants.Variants == nullptr);
    const Brv::CPtr<const IWordRecognitionVariants> words(params->GetWordRecognitionVariants());
    setInStore(CP_WordVariants, wordVariants, words, words == nullptr);

    if ((mask & CFastCharParams::Mask) != 0) {
        // One by one, since neighbours may carry different marks.
        for (int i = pos; i < pos + count; i++) {
            fast[i].Set(params->GetAllAttributes(), mask & CFastCharParams::Mask, userMask);
        }
    }
}

// Takes away marks, not values, so that later changes without the user reach these parameters
// again.
void CCharParamsArray::CleanModifiedByUser(int pos, int count, TCharParamsMask mask)
{
    if (count < 1) {
        return;
    }
    Brv::Require(pos >= 0 && pos <= Size() - count, unitName);
    if ((mask & runMask) != 0) {
        changeRuns(pos, count, [mask](CRLECharParams& value) { value.ModifiedByUser &= ~mask; });
    }
    for (int i = pos; i < pos + count; i++) {
        fast[i].SetModifiedByUser(fast[i].WhatModifiedByUser() & ~mask);
    }
}

void CCharParamsArray::Insert(int pos, const ICharParams* params, bool withoutUserMarks)
{
    const int size = Size();
    Brv::Require(pos >= 0 && pos <= size && size < INT_MAX, unitName);
    // The marks come from the character itself, unlike in Set, where the caller decides for the
    // whole mask at once.
    const TCharParamsMask userMask = withoutUserMarks ? 0 : params->WhatModifiedByUser();
    CRLECharParams value;
    set(params, value, runMask, userMask);
    CFastCharParams attributes;
    attributes.Set(params->GetAllAttributes(), CFastCharParams::Mask, userMask);

    const auto insertInStore = [&](auto& store, const auto& entry, bool isDefault) {
        if (!store.IsEmpty() || !isDefault) {
            // Filled to the old size, because Insert adds the new entry itself.
            store.Fill(size);
            store.Insert(pos, entry);
        }
    };
    const CSRect rect(params->GetRect());
    insertInStore(rects, rect, rect == CSRect());
    // The entry differs from the default one even when it tells of nothing.
    insertInStore(geometry, geometryOf(params), false);
    const CRecVariantsWithIndex variants = characterVariantsOf(params);
    insertInStore(characterVariants, variants, variants.Variants == nullptr);
    const Brv::CPtr<const IWordRecognitionVariants> words(params->GetWordRecognitionVariants());
    insertInStore(wordVariants, words, words == nullptr);
    fast.InsertAt(attributes, pos);
    // Last: a failure leaves the stores too long, never too short.
    runs.InsertAt(value, pos, 1);
}

void CCharParamsArray::Insert(int pos, const CCharParamsArray& source, int from, int count)
{
    if (count < 1) {
        return;
    }
    const int size = Size();
    Brv::Require(pos >= 0 && pos <= size && from >= 0 && from <= source.Size() - count && count <= INT_MAX - size, unitName);
    CNameTables* const ownNames = names.Get(unitName);
    const CNameTables* const sourceNames = source.names.Get(unitName);
    CRuns newRuns;
    // The value is a copy, so translating it leaves the source alone. Index 2 may mean one font in
    // the source's tables and another here, so the name is looked up there and its index found
    // here; with shared tables the index is good as it is.
    source.runs.ForEachRun(from, count, [&](CRLECharParams value, int length) {
        if (ownNames != sourceNames) {
            value.LanguageName = ownNames->GetLanguageIndex(sourceNames->GetLanguage(value.LanguageName));
            value.FontName = ownNames->GetFontIndex(sourceNames->GetFont(value.FontName));
        }
        newRuns.Add(value, length);
    });
    // Building the runs and making room come before the first store changes, so a failure there
    // leaves the contents as they were.
    runs.Reserve(newRuns.Groups().Size());

    // The old size goes along because an empty store can't tell how many characters there are.
    rects.Insert(pos, source.rects, from, count, size);
    geometry.Insert(pos, source.geometry, from, count, size);
    characterVariants.Insert(pos, source.characterVariants, from, count, size);
    wordVariants.Insert(pos, source.wordVariants, from, count, size);
    // Copied first, so that the insertion doesn't read from memory it is moving when the source is
    // this array.
    Brv::CArray<CFastCharParams> newFast;
    newFast.SetSize(count);
    std::copy_n(source.fast.begin() + from, count, newFast.begin());
    fast.InsertAt(newFast, pos);
    // Last, as above.
    runs.InsertAt(newRuns, pos, 0, count);
}

void CCharParamsArray::Delete(int pos, int count)
{
    if (count < 1) {
        return;
    }
    // First here, while Insert leaves the runs for last: either way a failure in between leaves
    // the stores too long rather than too short.
    runs.DeleteAt(pos, count);
    rects.Delete(pos, count);
    geometry.Delete(pos, count);
    characterVariants.Delete(pos, count);
    wordVariants.Delete(pos, count);
    fast.DeleteAt(pos, count);
}

void CCharParamsArray::Discard(TCharParamsMask mask)
{
    // An empty store stands for the default at each position, so clearing it discards for the
    // whole array at once.
    if ((mask & CP_Rect) != 0) {
        rects.Clear();
    }
    if ((mask & CP_Geometry) != 0) {
        geometry.Clear();
    }
    if ((mask & CP_CharacterVariants) != 0) {
        characterVariants.Clear();
    }
    if ((mask & CP_WordVariants) != 0) {
        wordVariants.Clear();
    }
    // Of the run parameters only these four can be discarded; without one of them in the mask the
    // runs aren't rebuilt.
    if ((mask & (CP_SynthesisStyle | CP_ReservedSynthesisStyle | CP_FontStyleId | CP_GeometryByte)) == 0) {
        return;
    }
    changeRuns(0, Size(), [mask](CRLECharParams& value) {
        // The values go back to -1, or to 0 for the geometry byte, but their user marks stay.
        value.SynthesisStyle = (mask & CP_SynthesisStyle) != 0 ? -1 : value.SynthesisStyle;
        value.ReservedSynthesisStyle = (mask & CP_ReservedSynthesisStyle) != 0 ? -1 : value.ReservedSynthesisStyle;
        value.FontStyleId = (mask & CP_FontStyleId) != 0 ? -1 : value.FontStyleId;
        value.GeometryByte = (mask & CP_GeometryByte) != 0 ? 0 : value.GeometryByte;
    });
}

void CCharParamsArray::DiscardAllFormatting()
{
    changeRuns(0, Size(), [](CRLECharParams& value) {
        // A copy, so that the result can be compared with the old value before replacing it.
        // Attributes, colour, language, character height and base line aren't reset.
        CRLECharParams reset = value;
        reset.FontName = 0;
        reset.FontFamily = 0;
        reset.FontSize = DefaultFontSize;
        reset.HorizontalScale = 1000;
        reset.BaseSpacing = 0;
        reset.DeltaSpacing = 0;
        reset.FontStyleId = -1;
        reset.ModifiedByUser = 0;
        // Characters that look like this already keep their marks.
        if (!CRLECharParams::IsEqual(reset, value, ~0ULL)) {
            value = reset;
        }
    });
    for (CFastCharParams& attributes : fast) {
        // Has to come before Set: with a mark still on 0x1, a change without the user would pass
        // it by and the flag would stay.
        attributes.SetModifiedByUser(0);
        attributes.Set(0, 0x1, 0);
    }
}

void CCharParamsArray::Check() const
{
    runs.Check();
    Brv::Require(fast.Size() == Size(), unitName);
    // An empty store is valid for any size, since it stands for defaults.
    const auto check = [this](const auto& store) { Brv::Require(store.IsEmpty() || store.Size() == Size(), unitName); };
    check(rects);
    check(geometry);
    check(characterVariants);
    check(wordVariants);
}

} // namespace OldText
