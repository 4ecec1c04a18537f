/*
 * Keeps the auxiliary data of a text's characters in four parallel arrays, one plain and three
 * run-length coded, where index i means the same character in each. Changes reserve memory first
 * and then touch all four, so that they stay equal in length. In archives each distinct word is
 * written once and characters refer to it by number; CWordVariantsReader turns the numbers back
 * into shared objects. Regions pass through one image services object, created on first use and
 * released by Deinitialize.
 */
#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"

#include "BrevoObjects/Map.h"
#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"
#include "ObjectLibrary/Memory.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include <climits>

namespace {

constexpr const wchar_t* unitName = L"Text/AuxRecognizedCharParamsArray";
constexpr short noWord = -1;

// Created when the first region is stored or loaded.
constinit Brv::CPtr<Image::IImageServices> sharedImageServices;

Image::IImageServices& imageServices()
{
    if (sharedImageServices == nullptr) {
        // They outlive any scratch manager in force at the moment.
        const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
        sharedImageServices = Brv::CreateObject<Image::IImageServices>(L"Image.ImageServices");
    }
    return *sharedImageServices;
}

// The words of a text, numbered in the order in which they appear there.
class CWordNumbers {
public:
    // Looks at runs and not at single characters, and skips a word that already has a number.
    // Characters with the words A A null B A give the list A, B and the numbers 0 0 -1 1 0.
    explicit CWordNumbers(const Brv::CRleArray<Brv::CPtr<const IWordRecognitionVariants>>& words)
    {
        for (const auto& group : words.Groups()) {
            if (group.Value != nullptr && numbers.GetFirstPosition(group.Value) == Brv::NotFound) {
                // Checked before the cast to short: the last number that fits is 32767, which
                // makes room for 32768 words.
                Brv::Require(ordered.Size() <= SHRT_MAX, unitName);
                numbers.Add(group.Value, static_cast<short>(ordered.Size()));
                ordered.Add(group.Value);
            }
        }
    }

    const Brv::CArray<const IWordRecognitionVariants*>& Words() const { return ordered; }
    // The word must come from the array given to the constructor. Null becomes -1, which a reader
    // takes for no word.
    short NumberOf(const IWordRecognitionVariants* word) const { return word != nullptr ? numbers.Get(word) : noWord; }

private:
    Brv::CArray<const IWordRecognitionVariants*> ordered;
    Brv::CMap<const IWordRecognitionVariants*, short> numbers;
};

} // namespace

// The plain array needs a place for each character. A run array gets one change at a time,
// whatever number of equal values it adds, hence 1 and not the count.
void CAuxRecognizedCharParamsArray::Reserve(int count)
{
    variants.Reserve(count);
    wordVariants.Reserve(1);
    regions.Reserve(1);
    italicParams.Reserve(1);
}

void CAuxRecognizedCharParamsArray::SetSize(int size)
{
    const int added = size - Size();
    Brv::Require(added >= 0, unitName);
    if (added > 0) {
        // Done before the first array grows, so that a lack of memory shows while all four still
        // have the old size. Going from 3 to 5 characters adds 2 defaults to each.
        Reserve(added);
        variants.SetSize(size);
        wordVariants.Add(nullptr, added);
        regions.Add(nullptr, added);
        italicParams.Add({}, added);
    }
}

CAuxCharData CAuxRecognizedCharParamsArray::Get(int index) const
{
    // For an empty array the last index is -1, so any index is refused.
    requireIndex(index, Size() - 1);
    return { variants[index], wordVariants.GetAt(index), regions.GetAt(index), italicParams.GetAt(index) };
}

void CAuxRecognizedCharParamsArray::Set(int index, const CAuxCharData& data)
{
    requireIndex(index, Size() - 1);
    // The number of characters stays, but a new value in the middle of a run can split it, so the
    // run arrays still need room.
    Reserve(0);
    variants[index] = data.Variants;
    wordVariants.SetAt(data.WordVariants, index);
    regions.SetAt(data.Region, index);
    italicParams.SetAt(data.Italic, index);
}

void CAuxRecognizedCharParamsArray::Insert(const CAuxCharData& data, int index)
{
    // An index equal to Size is allowed here and appends, which Add relies on.
    requireIndex(index, Size());
    Reserve(1);
    variants.InsertAt(data.Variants, index);
    wordVariants.InsertAt(data.WordVariants, index, 1);
    regions.InsertAt(data.Region, index, 1);
    italicParams.InsertAt(data.Italic, index, 1);
}

void CAuxRecognizedCharParamsArray::requireIndex(int index, int last) const
{
    Brv::Require(index >= 0 && index <= last, unitName);
}

void CAuxRecognizedCharParamsArray::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(CurrentRecParamsVersion);
    if (!archive.IsLoading()) {
        store(archive);
        return;
    }
    *this = {};
    // Records below version 7 are refused after the array has been emptied, so the old characters
    // are gone in that case too.
    if (version < 7) {
        archive.RaiseBadArchive();
    }
    // The arrays differ in length while load runs. Reading into a separate object keeps that state
    // out of this one if the archive fails midway.
    CAuxRecognizedCharParamsArray loaded;
    loaded.load(archive);
    *this = std::move(loaded);
}

// The order is the archive format and must match load: both counts, the words, variants with word
// numbers for all characters, then all regions, then all slants.
void CAuxRecognizedCharParamsArray::store(Brv::CArchive& archive)
{
    const CWordNumbers numbers(wordVariants);
    archive << Size() << numbers.Words().Size();
    for (const IWordRecognitionVariants* const word : numbers.Words()) {
        archive << *word;
    }
    for (int i = 0; i < Size(); i++) {
        archive << variants[i] << numbers.NumberOf(wordVariants.GetAt(i));
    }
    for (int i = 0; i < Size(); i++) {
        StoreDataRegion(archive, regions.GetAt(i));
    }
    for (int i = 0; i < Size(); i++) {
        archive << italicParams.GetAt(i);
    }
}

// Appends to what is there, so it needs an empty array, which Serialize gives it.
void CAuxRecognizedCharParamsArray::load(Brv::CArchive& archive)
{
    const int count = archive.ReadCount(sizeof(CRecVariantsWithIndex));
    // Reads the word count and the words, which stand between the character count and the first
    // character.
    CWordVariantsReader words(archive);
    for (int i = 0; i < count; i++) {
        CRecVariantsWithIndex characterVariants;
        archive >> characterVariants;
        variants.Add(characterVariants);
        wordVariants.Add(words.ReadReference(archive), 1);
    }
    for (int i = 0; i < count; i++) {
        regions.Add(LoadDataRegion(archive), 1);
    }
    for (int i = 0; i < count; i++) {
        CItalicParams italic;
        archive >> italic;
        italicParams.Add(italic, 1);
    }
}

CWordVariantsReader::CWordVariantsReader(Brv::CArchive& archive)
{
    SerializeObjects(archive, words, [] { return new CWordRecognitionVariants; });
}

Brv::CPtr<const IWordRecognitionVariants> CWordVariantsReader::ReadReference(Brv::CArchive& archive) const
{
    short number = noWord;
    archive >> number;
    if (number == noWord) {
        return nullptr;
    }
    // Of the negative numbers -1 alone has a meaning. With two words 0 and 1 are valid, while 2
    // and -2 are bad data.
    if (number < 0 || number >= words.Size()) {
        archive.RaiseBadArchive();
    }
    return words[number];
}

Brv::CPtr<const Image::IRegion> CAuxRecognizedCharParamsArray::LoadDataRegion(Brv::CArchive& archive)
{
    return imageServices().ReadRegion(archive);
}

// What is read depends on the version: nothing for 0, a byte array that is dropped for 1, a region
// from 2 on. The rectangle matters for versions 2 to 4 alone, and there only if the region is not
// absolute.
Brv::CPtr<const Image::IRegion> CAuxRecognizedCharParamsArray::LoadOldDataRegion(
    Brv::CArchive& archive, const CSRect& rect, int version)
{
    if (version == 0) {
        return nullptr;
    }
    if (version == 1) {
        // The bytes must still be consumed, or the next read would start inside them.
        SkipValue<Brv::CArray<unsigned char>>(archive);
        return nullptr;
    }
    const Brv::CPtr<const Image::IRegion> region = LoadDataRegion(archive);
    if (region == nullptr || version >= 5 || region->IsAbsolute()) {
        return region;
    }
    // The loaded region is const, so a copy is moved. For a character at left 100, top 50, the
    // point (3, 4) of the region becomes (103, 54).
    const Brv::CPtr<Image::IRegion> moved = region->CreateCopy();
    moved->Offset(rect.left, rect.top);
    return moved;
}

void CAuxRecognizedCharParamsArray::StoreDataRegion(Brv::CArchive& archive, const Image::IRegion* region)
{
    imageServices().WriteRegion(archive, region);
}

void CAuxRecognizedCharParamsArray::Deinitialize()
{
    sharedImageServices = nullptr;
}

void CAuxRecognizedCharParamsArray::Check() const
{
    // Size comes from the plain array, so the three run arrays are compared with it before each
    // checks its own runs.
    Brv::Require(wordVariants.Size() == Size() && regions.Size() == Size() && italicParams.Size() == Size(), unitName);
    wordVariants.Check();
    regions.Check();
    italicParams.Check();
}
