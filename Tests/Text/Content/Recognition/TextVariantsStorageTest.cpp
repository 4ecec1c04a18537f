/*
 * Checks the store in which a page keeps the auxiliary data of its recognized characters, in one
 * array for each text id. The fixture takes the store out of a test page, and a text given that
 * page by Init reaches the same store through it, so a test can change the data under the text.
 * Letters are written and read through one shared parameters object. The tests cover the archive
 * form, when the page is asked for the store, emptying and reloading it, and the errors when it is
 * absent or has too many words.
 */
#include "Text/Content/Recognition/TextVariantsStorage.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/PageData.h"
#include "Support/RecognizedWord.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/RecognizedText.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include <gtest/gtest.h>

using Brv::CPtr;

namespace {

CRecognizedTextId makeId(const wchar_t* text)
{
    CRecognizedTextId id;
    id.CreateFromString(text);
    return id;
}

class TextVariantsStorage : public testing::Test {
protected:
    const CRecognizedTextId firstId = makeId(L"{00000001-0000-0000-0000-000000000000}");
    const CRecognizedTextId secondId = makeId(L"{00000002-0000-0000-0000-000000000000}");
    const CPtr<Testing::CPageData> pageData{ new Testing::CPageData };
    // The reference owns nothing: pageData must be declared before it, and a test that sets
    // Variants to null must not use it afterwards.
    CTextVariantsStorage& storage = *Brv::CheckedCast<CTextVariantsStorage>(pageData->Variants.Ptr());
    const CPtr<CRecognizedText> text{ new CRecognizedText(DocumentProcessing::CBlockId()) };
    const CPtr<CRecognizedCharParams> params{ new CRecognizedCharParams };
    CAuxCharData filled;

    TextVariantsStorage()
    {
        const Testing::CAlternatives alternatives = Testing::MakeAlternatives();
        const CPtr<CTextCharacterVariants> variants(new CTextCharacterVariants);
        variants->Create(&alternatives);
        filled.Variants = { variants, 1 };
        filled.WordVariants = new CWordRecognitionVariants;
        filled.Region = Image::CreateRegion({ 1, 2, 3, 4 });
        filled.Italic = { { 1, 2 }, { 3, 4 }, 5, false };
    }
    // With a slant that tells it from others.
    void addLetter(int slant)
    {
        // The parameters are shared with slantOf, which fills them from another character; without
        // cleaning, those values would go into the new letter.
        params->Clean();
        params->SetItalicParams({ { slant, 1 }, {}, 0, true });
        text->AddLetter(L'a', params);
    }
    // Overwrites params, so whatever a test has set there is lost after this call.
    int slantOf(int index)
    {
        text->GetCharParams(index, params);
        return params->GetItalicParams().Ratio.numerator;
    }
};

} // namespace

TEST_F(TextVariantsStorage, KeepsItsForm)
{
    CAuxRecognizedCharParamsArray& first = *storage.GetOrCreateAuxArray(firstId);
    first.Add(filled);
    // An empty entry between two filled ones shows that characters without data keep their place
    // in the form.
    first.Add({});
    // The same filled is added twice, so entries 0 and 2 point to one WordVariants, which the
    // check after loading relies on.
    first.Add(filled);
    const Testing::CBytes bytes = Testing::ExpectArchiveForm("TextVariantsStorage", storage, [] {
        return CPtr<CTextVariantsStorage>(new CTextVariantsStorage);
    });

    // GetAuxArray does not create: an unknown id gives null, and the next line makes the array for
    // it.
    EXPECT_EQ(storage.GetAuxArray(secondId), nullptr);
    EXPECT_NE(storage.GetOrCreateAuxArray(secondId), &first);
    // Adding an array for another id has not moved or replaced the first one.
    EXPECT_EQ(storage.GetOrCreateAuxArray(firstId), &first);

    // The characters of a word share it again; the alternatives to each are its own.
    Testing::LoadBytes(bytes, storage);
    // Loading replaces the contents of the storage, so the array is looked up anew and the earlier
    // reference is not used.
    const CAuxRecognizedCharParamsArray& loaded = *storage.GetAuxArray(firstId);
    ASSERT_EQ(loaded.Size(), 3);
    EXPECT_EQ(loaded.Get(0).WordVariants, loaded.Get(2).WordVariants);
    EXPECT_NE(loaded.Get(0).Variants.Variants(), loaded.Get(2).Variants.Variants());
    // 300 is 256 + 44, and 44 is what returns from the archive.
    EXPECT_EQ(loaded.Get(2).Variants.Variants()->Item(0)->Number, 44) << "the low byte of 300";
    EXPECT_TRUE(loaded.Get(0).Region->IsEqual(filled.Region));
    EXPECT_EQ(loaded.Get(1), CAuxCharData());

    // The single zero byte is read as a storage without arrays, and the array loaded before is
    // gone.
    Testing::LoadBytes(Testing::Hex("00"), storage);
    EXPECT_EQ(storage.GetAuxArray(firstId), nullptr);
}

TEST_F(TextVariantsStorage, IsAskedOnlyWhenATextNeedsIt)
{
    text->Init(pageData);
    // The parameters are still clean, so neither adding the letter nor reading it back has a
    // reason to ask the page.
    text->AddLetter(L'a', params);
    text->GetCharParams(0, params);
    EXPECT_EQ(pageData->VariantsRequests, 0);
    // Asking for the region is what makes the first request, even though there is none to return.
    EXPECT_EQ(params->GetRegion(), nullptr);
    EXPECT_EQ(pageData->VariantsRequests, 1);

    // One value set on a character that was read keeps the others.
    addLetter(7);
    // Reading first ties the parameters to the letter at index 1; only the region is then set, and
    // the slant of 7 must survive the write.
    text->GetCharParams(1, params);
    params->SetRegion(filled.Region);
    text->SetCharParams(1, params);
    EXPECT_EQ(slantOf(1), 7);
    // Without data, that of the character stays.
    params->Aux().Clean();
    text->SetCharParams(1, params);
    EXPECT_EQ(slantOf(1), 7);
    EXPECT_EQ(params->GetRegion(), filled.Region);
    // The one request made above serves all the later reads and writes.
    EXPECT_EQ(pageData->VariantsRequests, 1);
}

TEST_F(TextVariantsStorage, CanBeEmptiedAndLoadedUnderATextInUse)
{
    text->Init(pageData);
    addLetter(7);
    // Taken while the text has one letter, so the bytes hold data for index 0 only.
    const Testing::CBytes bytes = Testing::StoredBytes(storage);
    storage.Clean();
    // A letter whose data is gone stays in the text and reads as having no slant.
    EXPECT_EQ(slantOf(0), 0);
    addLetter(8);
    storage.Clean();
    Testing::LoadBytes(bytes, storage);
    EXPECT_EQ(slantOf(0), 7);
    // The second letter is absent from the loaded bytes, so its slant is 0 and not the 8 it was
    // given.
    EXPECT_EQ(slantOf(1), 0);
    text->Check();
}

TEST_F(TextVariantsStorage, IsMissedOnlyByWhatItWouldKeep)
{
    pageData->Variants = nullptr;
    text->Init(pageData);
    text->AddLetter(L'a', params);
    // A plain letter needs no storage, but one with a slant does. It is refused before the text
    // grows, so the text remains "a".
    EXPECT_INTERNAL_ERROR_IN(addLetter(7), L"BrevoObjects/Inc/Errors");
    EXPECT_EQ(text->Text(), L"a");
    text->Check();

    // The text is taken off the page first, so the next Init starts afresh with a page that has no
    // data.
    text->Init(nullptr);
    pageData->HasData = false;
    EXPECT_INTERNAL_ERROR_IN(text->Init(pageData), L"Text/AuxRecognizedCharParamsLoader");
}

// Archives number the words of a text with 16 bits.
TEST_F(TextVariantsStorage, RefusesToStoreMoreWordsThanItsFormHas)
{
    CAuxRecognizedCharParamsArray characters;
    for (int i = 0; i < 32768; i++) {
        // A new object each time, as characters that share one count as a single word.
        filled.WordVariants = new CWordRecognitionVariants;
        characters.Add(filled);
    }
    // 32768 words can still be stored; the next one added is the first that is refused.
    Testing::StoredBytes(characters);
    filled.WordVariants = new CWordRecognitionVariants;
    characters.Add(filled);
    EXPECT_INTERNAL_ERROR_IN(Testing::StoredBytes(characters), L"Text/AuxRecognizedCharParamsArray");

    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("06 00 00 00 00"), characters), Brv::ERR_BAD_ARCHIVE);
    // A refused load leaves the array empty instead of keeping its 32769 characters.
    EXPECT_EQ(characters.Size(), 0);
}
