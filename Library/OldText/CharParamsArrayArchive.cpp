// The archive form of character parameters. It follows the version of the text:
//
//   before 15    old runs | rectangles | old attributes | flags
//   15           old runs | rectangles | character variants | word variants | flags
//   16           old runs | rectangles | character variants | word variants | old attributes | flags
//   from 17      runs | rectangles | geometry, from 20 | character variants | word variants | flags
//
// What a damaged archive says about the number of positions is cut to what it holds: texts of old
// archives are mostly read to get past them, and then only the bytes count.

#include "OldText/CharParamsArray.h"

#include "BrevoObjects/RleRange.h"
#include "Languages/OldGlossaneSupport.h"
#include "OldText/RecognitionVariants.h"

namespace OldText {

namespace {

constexpr Brv::CErrorUnit unitName(L"OldText/OldTextCharParamsArray", 1);

// Numbers that are mostly small, in 1, 3 or 5 bytes; negative ones are large.
enum TMediumValuePrefix : unsigned char {
    // A first byte below 0xFE is the number itself, so 253 is the largest that takes one byte.
    MVP_16Bits = 0xFE,
    MVP_32Bits = 0xFF
};

// The value is compared as unsigned: 253 takes one byte, 254 takes three because its own byte
// would be read as a prefix, and -1 becomes 0xFFFFFFFF and takes five.
void writeMediumValue(Brv::CArchive& archive, int value)
{
    const unsigned number = static_cast<unsigned>(value);
    if (number < MVP_16Bits) {
        archive << static_cast<unsigned char>(number);
    } else if (number <= 0xFFFF) {
        archive << static_cast<unsigned char>(MVP_16Bits) << static_cast<unsigned short>(number);
    } else {
        archive << static_cast<unsigned char>(MVP_32Bits) << value;
    }
}

int readMediumValue(Brv::CArchive& archive)
{
    unsigned char first = 0;
    archive >> first;
    if (first < MVP_16Bits) {
        return first;
    }
    if (first == MVP_16Bits) {
        unsigned short number = 0;
        archive >> number;
        return number;
    }
    // Read as signed, which brings back the negative values that were written with the long
    // prefix.
    int number = 0;
    archive >> number;
    return number;
}

void serializeMediumValue(Brv::CArchive& archive, int& value)
{
    if (archive.IsLoading()) {
        value = readMediumValue(archive);
    } else {
        writeMediumValue(archive, value);
    }
}

// Reads past `size` bytes in pieces of at most 4096, so a huge size needs no memory: 5000 is read
// as 4096 and 904. Zero or less reads nothing.
void skip(Brv::CArchive& archive, long long size)
{
    char unused[4096];
    for (; size > 0; size -= sizeof(unused)) {
        archive.Read(unused, static_cast<int>(std::min<long long>(size, sizeof(unused))));
    }
}

// A mark of the user's for each old mask bit: the attributes up to 16, then the parameters.
TCharParamsMask widenOldMask(unsigned mask)
{
    // Bits 0 to 16 stay where they are. Bit 17 moves to 32, which is CP_SynthesisStyle, and bit 31
    // to 46, CP_Color. The cast to 64 bits has to come before the shift, or the upper bits would
    // be lost.
    constexpr unsigned attributeBits = 0x1FFFF;
    return (mask & attributeBits) | (static_cast<TCharParamsMask>(mask & ~attributeBits) << 15);
}

// Consecutive positions with one value.
template<class T>
struct CVariantsGroup {
    int Length;
    T Value;
};

template<class T>
using CVariantsGroups = Brv::CArray<CVariantsGroup<T>>;

// Calls `readValue` for each group.
template<class T, class TRead>
CVariantsGroups<T> loadVariants(Brv::CArchive& archive, TRead readValue)
{
    // The total number of positions comes first, then a length and a value for each group, until
    // the lengths add up to the total: 5, (3, a), (2, b). A total of zero or less has no groups.
    CVariantsGroups<T> groups;
    int rest = 0;
    archive >> rest;
    while (rest > 0) {
        int length = 0;
        archive >> length;
        // A length below 1 would never bring the end nearer, and one above the rest would cover
        // more positions than the total allows.
        if (length < 1 || length > rest) {
            archive.RaiseBadArchive();
        }
        groups.Add({ length, readValue() });
        rest -= length;
    }
    return groups;
}

// Spreads the groups over `size` positions. What goes beyond is cut, and positions without a group
// keep the default entry: lengths 3 and 4 with size 5 set three positions and then two.
template<class T>
CPositionStore<T> expand(const CVariantsGroups<T>& groups, int size)
{
    CPositionStore<T> store;
    // Without groups the store stays empty, which means the default everywhere and takes no
    // memory.
    if (groups.IsEmpty()) {
        return store;
    }
    store.Fill(size);
    int pos = 0;
    for (const CVariantsGroup<T>& group : groups) {
        const int length = std::min(group.Length, size - pos);
        store.Set(pos, length, group.Value);
        pos += length;
    }
    return store;
}

// Calls `writeValue` for each group of positions up to `endOfGroup`.
template<class T, class TFindEnd, class TWrite>
void storeVariants(Brv::CArchive& archive, const CPositionStore<T>& store, TFindEnd endOfGroup, TWrite writeValue)
{
    // Writes the form that loadVariants reads; an empty store is a single 0. `endOfGroup` must
    // give a position after `pos`, or the loop would not end.
    archive << store.Size();
    for (int pos = 0; pos < store.Size();) {
        const int end = endOfGroup(pos);
        archive << end - pos;
        writeValue(store.Get(pos));
        pos = end;
    }
}

CRecVariantsWithIndex readCharacterVariants(Brv::CArchive& archive, int textVersion)
{
    int index = -1;
    archive >> index;
    // -1 stands for no variants, and nothing follows it.
    if (index == -1) {
        return {};
    }
    Brv::CPtr<CTextCharacterVariants> variants;
    // From 17 on the variants stand in place, with the version of the text; before, they are read
    // as an object through the pointer.
    if (textVersion >= 17) {
        variants = new CTextCharacterVariants;
        variants->Serialize(archive, textVersion);
    } else {
        archive >> variants;
    }
    // The index can be checked only now that the variants are read. A wrong one drops them, but
    // the archive already stands at the next group.
    if (variants == nullptr || index < 0 || index >= variants->Count()) {
        return {};
    }
    return { variants, index };
}

void writeCharacterVariants(Brv::CArchive& archive, const CRecVariantsWithIndex& entry, int textVersion)
{
    // Variants of another class can't be written here; they are stored as -1, just like none.
    const auto* const variants = dynamic_cast<const CTextCharacterVariants*>(entry.Variants.Ptr());
    archive << (variants != nullptr ? entry.Index : -1);
    if (variants != nullptr) {
        // The same method also loads, so it is called on an object that is not const.
        const_cast<CTextCharacterVariants*>(variants)->Serialize(archive, textVersion);
    }
}

Brv::CPtr<const IWordRecognitionVariants> readWordVariants(Brv::CArchive& archive, int textVersion,
    const CWordRecognitionVariants* outer)
{
    int flag = -1;
    archive >> flag;
    // The writer puts 0 before variants, but whatever is not -1 is taken to mean that they follow.
    if (flag == -1) {
        return nullptr;
    }
    const Brv::CPtr<CWordRecognitionVariants> variants(new CWordRecognitionVariants);
    // The owner is passed on before the nested variants are read. It is null when this array
    // belongs to a paragraph.
    variants->NestIn(archive, outer);
    variants->Serialize(archive, textVersion);
    return variants;
}

void writeWordVariants(Brv::CArchive& archive, const IWordRecognitionVariants* entry, int textVersion)
{
    const auto* const variants = dynamic_cast<const CWordRecognitionVariants*>(entry);
    archive << (variants != nullptr ? 0 : -1);
    if (variants != nullptr) {
        const_cast<CWordRecognitionVariants*>(variants)->Serialize(archive, textVersion);
    }
}

Brv::CRleArray<CRLECharParams> loadOldRuns(Brv::CArchive& archive)
{
    Brv::CRleArray<CRLECharParamsOld> oldRuns;
    archive >> oldRuns;
    Brv::CRleArray<CRLECharParams> runs;
    oldRuns.ForEachRun(0, oldRuns.Size(), [&](const CRLECharParamsOld& old, int length) {
        CRLECharParams value = old.Convert();
        // All bits set becomes color 0 here; loadOld keeps such a value as it is.
        value.Color = value.Color == ~0u ? 0 : value.Color;
        runs.Add(value, length);
    });
    return runs;
}

// The attributes that are found from the variants since.
void skipOldRecAttributes(Brv::CArchive& archive, int textVersion)
{
    // Before version 3 a full count is followed by entries of 4 bytes. Later the count is a small
    // value and, unless it is 0, two more follow, the second of which is the size of an entry.
    int count = 0;
    int size = 4;
    if (textVersion < 3) {
        archive >> count;
    } else {
        count = archive.ReadSmallValue();
        if (count != 0) {
            archive.ReadSmallValue();
            size = archive.ReadSmallValue();
        }
    }
    // With a negative number skip would read nothing, and all that follows would be read from the
    // wrong place.
    if (count < 0 || size < 0) {
        archive.RaiseBadArchive();
    }
    // Multiplied in 64 bits, since the product of two large numbers may not fit in an int.
    skip(archive, static_cast<long long>(count) * size);
}

Brv::CArray<CFastCharParams> loadFast(Brv::CArchive& archive, int textVersion)
{
    Brv::CArray<CFastCharParams> fast;
    if (textVersion >= 21) {
        archive >> fast;
        return fast;
    }
    fast.SetSize(archive.ReadCount(sizeof(CFastCharParams)));
    for (CFastCharParams& attributes : fast) {
        // Only the flags are in the archive; the marks stay 0, so nothing counts as set by the
        // user.
        attributes.LoadFlags(archive);
    }
    return fast;
}

} // namespace

void CRLECharParamsOld::Serialize(Brv::CArchive& archive)
{
    // The record is read in one piece over the fields, so their order and sizes are the archive
    // form. They add up to 32 bytes without gaps.
    static_assert(sizeof(CRLECharParamsOld) == 32);
    archive.Read(this, sizeof(*this));
}

// What the old record lacks keeps its default: no style, no marks and a delta of 0, so that the
// old spacing becomes the base.
CRLECharParams CRLECharParamsOld::Convert() const
{
    CRLECharParams value;
    value.Attributes = Attributes;
    value.LanguageName = LanguageName;
    value.FontName = FontName;
    value.FontSize = FontSize;
    value.HorizontalScale = HorizontalScale;
    value.BaseSpacing = Spacing;
    value.Color = Color;
    value.FontFamily = FontFamily;
    value.CharacterHeight = CharacterHeight;
    value.BaseLine = BaseLine;
    value.Language = OldGlossaneSupport::GetLANGIDFromLanguage(LanguageId);
    return value;
}

void CRLECharParams::Serialize(Brv::CArchive& archive)
{
    // The order of the fields below is the form of version 6. Records of versions 0 to 5 begin
    // with the old 32 bytes and go to loadOld.
    const int version = archive.SerializeVersion(6);
    if (version < 6) {
        loadOld(archive, version);
        return;
    }
    archive.Serialize(Attributes);
    archive.Serialize(LanguageName);
    archive.Serialize(FontName);
    archive.Serialize(FontSize);
    archive.Serialize(HorizontalScale);
    archive.Serialize(BaseSpacing);
    archive.Serialize(Color);
    archive.Serialize(FontFamily);
    archive.Serialize(CharacterHeight);
    archive.Serialize(BaseLine);
    archive.Serialize(GeometryByte);
    archive.Serialize(FontStyleId);
    archive.Serialize(SynthesisStyle);
    archive.Serialize(ReservedSynthesisStyle);
    archive.Serialize(Language);
    archive.Serialize(DeltaSpacing);
    archive.Serialize(ModifiedByUser);
}

// The fields after the old record don't stand in the order of the versions that added them:
// SynthesisStyle, from 4, comes before ReservedSynthesisStyle, from 1. What a version lacks keeps
// the value from Convert.
void CRLECharParams::loadOld(Brv::CArchive& archive, int version)
{
    CRLECharParamsOld old;
    old.Serialize(archive);
    *this = old.Convert();
    archive >> FontStyleId;
    if (version >= 4) {
        archive >> SynthesisStyle;
    }
    if (version <= 2) {
        Attributes &= ~0x400u;
    }
    if (version >= 1) {
        archive >> ReservedSynthesisStyle;
    }
    if (version >= 2) {
        // Replaces the language that Convert found from the old number.
        archive >> Language;
    }
    if (version >= 3) {
        archive >> DeltaSpacing;
    }
    if (version == 5) {
        archive >> ModifiedByUser;
    } else if (version >= 3) {
        // Versions 3 and 4 have marks of 32 bits; version 5 already has the wide ones.
        unsigned oldMask = 0;
        archive >> oldMask;
        ModifiedByUser = widenOldMask(oldMask);
    }
}

void CGeometryCharParams::Serialize(Brv::CArchive& archive, int textVersion)
{
    serializeMediumValue(archive, Value1);
    archive.SerializeSmallValue(Value2);
    // The unused byte stands up to 21, Value5 from 21 and Value4 from 22. So version 21 has both
    // the byte and Value5, while version 20 leaves Value4 at -1 and Value5 at 0.
    if (textVersion <= 21) {
        unsigned char unused = 0;
        archive.Serialize(unused);
    }
    serializeMediumValue(archive, Value3);
    if (textVersion >= 21) {
        serializeMediumValue(archive, Value5);
    }
    if (textVersion >= 22) {
        archive.SerializeSmallValue(Value4);
    }
}

void CCharParamsArray::Serialize(Brv::CArchive& archive, int textVersion)
{
    if (archive.IsLoading()) {
        load(archive, textVersion);
    } else {
        store(archive, textVersion);
    }
}

void CCharParamsArray::store(Brv::CArchive& archive, int textVersion)
{
    // Older forms are only read.
    Brv::Require(textVersion >= 21, unitName);
    // The order of the parts must be the one in which load reads them.
    archive << runs << rects.Entries();
    archive << geometry.Size();
    for (CGeometryCharParams& entry : geometry.Entries()) {
        entry.Serialize(archive, textVersion);
    }
    storeVariants(archive, characterVariants,
        [&](int pos) {
            // The form has one chosen variant for each group.
            return characterVariants.EndOfEqual(pos, Size(), [](const CRecVariantsWithIndex& a, const CRecVariantsWithIndex& b) {
                return a.Variants.Ptr() == b.Variants.Ptr() && a.Index == b.Index;
            });
        },
        [&](const CRecVariantsWithIndex& entry) { writeCharacterVariants(archive, entry, textVersion); });
    storeVariants(archive, wordVariants, [&](int pos) { return NextGroup(pos, CP_WordVariants); },
        [&](const IWordRecognitionVariants* entry) { writeWordVariants(archive, entry, textVersion); });
    archive << fast;
}

void CCharParamsArray::load(Brv::CArchive& archive, int textVersion)
{
    // Everything is read into local values and moved to the members at the end, so an error while
    // reading leaves the array as it was.
    CRuns newRuns;
    if (textVersion >= 17) {
        archive >> newRuns;
    } else {
        newRuns = loadOldRuns(archive);
    }
    CPositionStore<CSRect> newRects;
    archive >> newRects.Entries();
    CPositionStore<CGeometryCharParams> newGeometry;
    if (textVersion >= 20) {
        newGeometry.Entries().SetSize(archive.ReadCount(sizeof(CGeometryCharParams)));
        for (CGeometryCharParams& entry : newGeometry.Entries()) {
            entry.Serialize(archive, textVersion);
        }
    }
    // Kept as groups until the number of positions is known, since the flags that tell it come
    // last. A damaged length of a billion is still one group here.
    CVariantsGroups<CRecVariantsWithIndex> characterGroups;
    CVariantsGroups<Brv::CPtr<const IWordRecognitionVariants>> wordGroups;
    if (textVersion >= 15) {
        characterGroups = loadVariants<CRecVariantsWithIndex>(archive, [&] { return readCharacterVariants(archive, textVersion); });
        wordGroups = loadVariants<Brv::CPtr<const IWordRecognitionVariants>>(archive,
            [&] { return readWordVariants(archive, textVersion, ownerVariants); });
    }
    if (textVersion <= 14 || textVersion == 16) {
        skipOldRecAttributes(archive, textVersion);
    }
    Brv::CArray<CFastCharParams> newFast = loadFast(archive, textVersion);

    // The flags tell how many positions the archive really holds. Some may be missing.
    constexpr int mostMissing = 16;
    // With 100 flags, runs for 101 positions give 101, but runs for 5000 are cut to 216.
    const int size = static_cast<int>(std::min<long long>(2LL * newFast.Size() + mostMissing, newRuns.Size()));
    CPositionStore<CRecVariantsWithIndex> newCharacterVariants = expand(characterGroups, size);
    CPositionStore<Brv::CPtr<const IWordRecognitionVariants>> newWordVariants = expand(wordGroups, size);

    runs = std::move(newRuns);
    rects = std::move(newRects);
    geometry = std::move(newGeometry);
    characterVariants = std::move(newCharacterVariants);
    wordVariants = std::move(newWordVariants);
    fast = std::move(newFast);
    // The parts may still differ in length; this brings them all to one size.
    Fit(size);
}

// Stores without entries stay empty, while the flags always get one entry for each position.
void CCharParamsArray::Fit(int size)
{
    Brv::FitRuns(runs, size);
    rects.Fit(size);
    geometry.Fit(size);
    characterVariants.Fit(size);
    wordVariants.Fit(size);
    fast.SetSize(size);
}

} // namespace OldText
