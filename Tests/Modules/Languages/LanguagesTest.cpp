/*
 * Checks that language descriptions survive serialization and that predefined languages outlive
 * the list they were found in. A helper builds a text language with nested base languages and
 * dictionaries; the first test duplicates it, compares the copy as a whole and by its values, and
 * then loads damaged bytes. The second test finds one language through two separately created
 * lists and asks a recognizer for its letters.
 */
#include "Interfaces/Languages/PredefinedLanguages.h"
#include "Interfaces/Recognizer/RecognizerInfo.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Brv::CreateObject;
using Brv::CUnicodeSet;
using Brv::UnicodeStr;

namespace {

// Sets values at each level, so that a lost one shows up in the copy: attributes, names and letter
// sets in the languages, and a language, a path with a weight, or an expression in the
// dictionaries. A value added here is covered by the byte comparison, but it needs its own
// expectation in the test to show that it is stored at all.
CPtr<ITextLanguage> createFullTextLanguage()
{
    const CPtr<IStandardDictionaryDescription> standard =
        CreateObject<IStandardDictionaryDescription>(L"Recognizer.StandardDictionaryDescription");
    standard->SetLanguage(0x0409);
    const CPtr<IUserDictionaryDescription> user =
        CreateObject<IUserDictionaryDescription>(L"Recognizer.UserDictionaryDescription");
    user->SetPath(L"/folder/0.qlx");
    user->SetWeight(20);
    const CPtr<IRegExpDictionaryDescription> expression =
        CreateObject<IRegExpDictionaryDescription>(L"Recognizer.RegExpDictionaryDescription");
    expression->SetCompiledExpression(L"[0-9]+");

    const CPtr<IBaseLanguage> base = CreateObject<IBaseLanguage>(L"BaseLanguage");
    base->ChangeAttributes(0, IBaseLanguage::NaturalLanguage);
    base->SetInternalName(L"base");
    base->SetLetterSet(BLC_Alphabet, L"abc");
    base->SetLetterSet(BLC_Set5, L"5");
    base->SetLanguage(0x0409);
    base->Dictionaries()->Add(standard);
    base->Dictionaries()->Add(user);

    const CPtr<ITextLanguage> text = CreateObject<ITextLanguage>(L"TextLanguage");
    text->ChangeAttributes(0, ITextLanguage::RightToLeft);
    text->SetInternalName(L"text");
    text->SetLetterSet(TLC_InterwordPunctuators, L"-/");
    // U+FFFF is the highest value that fits in 16 bits, so the set is tried at that boundary as
    // well as with an ordinary character.
    text->SetLetterSet(TLC_Suffixes, L"!\xFFFF");
    text->BaseLanguages()->Add(base);
    // The second base language keeps its default state, so an object with nothing set has to be
    // stored and read too.
    text->BaseLanguages()->Add(CreateObject<IBaseLanguage>(L"BaseLanguage"));
    text->ProhibitingDictionaries()->Add(expression);
    text->SetTextCategory(3);
    return text;
}

} // namespace

TEST(TextLanguage, ReadsBackWhatItWrote)
{
    const CPtr<ITextLanguage> original = createFullTextLanguage();
    const CPtr<ITextLanguage> copy = Brv::DuplicateObject<ITextLanguage>(original);
    EXPECT_TRUE(Brv::IsEqualBySerialization(original, copy));

    // Comparing serialized forms cannot reveal a value that Serialize leaves out, since both sides
    // would lack it. The values are therefore also read back one by one.
    EXPECT_EQ(copy->GetAllAttributes(), ITextLanguage::RightToLeft);
    EXPECT_EQ(copy->GetInternalName(), L"text");
    EXPECT_EQ(UnicodeStr(copy->GetLetterSet(TLC_Suffixes)), L"!\xFFFF");
    EXPECT_EQ(copy->GetTextCategory(), 3);
    ASSERT_EQ(copy->BaseLanguages()->Count(), 2);
    const IBaseLanguage* const base = copy->BaseLanguages()->Item(0);
    EXPECT_EQ(base->GetAllAttributes(), IBaseLanguage::NaturalLanguage);
    EXPECT_EQ(UnicodeStr(base->GetLetterSet(BLC_Alphabet)), L"abc");
    EXPECT_EQ(base->GetLanguage(), 0x0409);
    ASSERT_EQ(base->Dictionaries()->Count(), 2);
    // The order of the dictionaries must be kept: the standard one was added first, so the user
    // dictionary is item 1. The cast is needed to reach its path and weight.
    const auto* const user = Brv::CheckedCast<IUserDictionaryDescription>(base->Dictionaries()->Item(1));
    EXPECT_EQ(user->GetPath(), L"/folder/0.qlx");
    EXPECT_EQ(user->GetWeight(), 20);
    EXPECT_EQ(copy->ProhibitingDictionaries()->Item(0)->Kind(), DDK_RegExp);

    // A fresh language is created for each archive, so nothing left from one damaged load can
    // influence the next.
    Testing::ExpectSurvivesDamage(Testing::StoredBytes(*original),
        [](Brv::CArchive& archive) { CreateObject<ITextLanguage>(L"TextLanguage")->Serialize(archive); });
}

TEST(PredefinedLanguages, StayWhenTheirListIsLetGo)
{
    // The list is a temporary that lets go of its reference at the end of this statement, while
    // the plain pointer found in it is used to the end of the test. The language must therefore
    // not depend on that list.
    const IPredefinedLanguage* const english = CreateObject<IPredefinedLanguages>(L"PredefinedLanguages")->Find(L"English");
    ASSERT_NE(english, nullptr);
    const CPtr<IPredefinedLanguages> again = CreateObject<IPredefinedLanguages>(L"PredefinedLanguages");
    // A new list must give the very same object, not an equal one. The name is matched by case, so
    // the lower-case spelling finds nothing.
    EXPECT_EQ(again->Find(L"English"), english);
    EXPECT_EQ(again->Find(L"english"), nullptr);

    // The recognizer sorts its characters into three sets: letters of both cases are expected in
    // the first, marks such as the bracket in the second and the hyphen in the third.
    CUnicodeSet letters[3];
    CreateObject<IRecognizerInfo>(L"TypographicRecognizerInfo")->GetRecognitionLetters(english->TextLanguage(), letters);
    EXPECT_TRUE(letters[0].Contains(L'q') && letters[0].Contains(L'Q'));
    EXPECT_TRUE(letters[1].Contains(L'(') && letters[1].Contains(L'!'));
    EXPECT_TRUE(letters[2].Contains(L'-'));
}
