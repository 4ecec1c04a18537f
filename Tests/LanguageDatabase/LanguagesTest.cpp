// Languages, edited as clients do it: what all have in common, simple languages, groups, and the
// collection that holds them.

#include "LanguageDatabase/DatabaseTest.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/StdLanguage.h"

namespace {

// Each test takes an editable copy of a language out of a database, changes it through its
// interface, and puts it into the collection with Add or Replace. Lookups by internal name then
// show what the collection made of it. Simple languages carry their own letters and one
// dictionary, groups derive their letters from the members they name, and the collection keeps
// groups and members in step. Where a call has to be refused, the test also names the unit that
// must refuse it. The order of the calls matters, since later expectations build on the state that
// earlier ones left.
constexpr unsigned short english = 0x0409;
constexpr unsigned short german = 0x0407;
constexpr unsigned short russian = 0x0419;

// These names go to EXPECT_INTERNAL_ERROR_IN, so a test fails if the right error comes from the
// wrong unit.
constexpr const wchar_t* languageUnit = L"LanguageDatabase/StdLanguage";
constexpr const wchar_t* simpleUnit = L"LanguageDatabase/StdSimpleLanguage";
constexpr const wchar_t* groupUnit = L"LanguageDatabase/StdGroupLanguage";
constexpr const wchar_t* collectionUnit = L"LanguageDatabase/StdLanguages";

bool contains(const CUnicodeString& letters, wchar_t letter)
{
    // Index 0 is a hit too, so the comparison is with "not negative" and not with "not zero".
    return letters.Find(letter) >= 0;
}

class StdLanguages : public DatabaseTest {
protected:
    // Adds a simple language with these punctuators and common letters.
    void addSimple(const wchar_t* name, const wchar_t* punctuators, const wchar_t* common)
    {
        // Only two letter sets are overwritten; the others stay as the Basque copy had them. The
        // name is given without the "@" that lookups by internal name need: "X" here is found as
        // "@X".
        const CPtr<IStdLanguage> language = CopyOf(*database, L"Basque", name);
        Simple(language)->SetLetterSet(SLS_InterwordPunctuators, punctuators);
        Simple(language)->SetLetterSet(SLS_Common, common);
        database->Languages()->Add(language);
    }

    CPtr<IStdLanguage> newGroup(const wchar_t* name, const TNames& members)
    {
        // Members are internal names, so a user language needs its "@", and each must be in the
        // collection already because Add refuses unknown ones. The group that comes back isn't in
        // the collection yet; the caller adds it where the test needs that.
        CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
        group->SetExternalName(name);
        for (const std::wstring& member : members) {
            Group(group)->Add(member.c_str());
        }
        return group;
    }

    // Gives -1 for an unknown name. Indexes shift when languages are added, deleted or renamed, so
    // tests ask anew before each use.
    int indexOf(const wchar_t* name) { return database->Languages()->FindIndexByInternalName(name); }
};

} // namespace

TEST_F(StdLanguages, CarryAnyNameInsideTheirInternalOne)
{
    // Special characters become "%" and four hexadecimal digits: ";" is 0x3B and turns into
    // "%003B". The percent sign is escaped as well, as "%0025", or decoding would be ambiguous.
    // "!" has to be escaped because a bare one ends the name in lookups. Blanks and letters such
    // as U+0444 pass unchanged, a tab doesn't.
    const struct {
        const wchar_t* External;
        const wchar_t* Internal;
    } cases[] = {
        { L"a;b", L"@a%003Bb" },
        { L"100% @home!", L"@100%0025 %0040home%0021" },
        { L"\x444\t", L"@\x444%0009" },
        { L"", L"@" },
    };
    // A fresh copy has no external name, so its internal one is the bare "@".
    const CPtr<IStdLanguage> copy = Find(*database, L"English")->CreateEditableUserCopy();
    EXPECT_EQ(copy->InternalName(), L"@");
    for (const auto& test : cases) {
        copy->SetExternalName(test.External);
        EXPECT_EQ(copy->ExternalName(), test.External);
        EXPECT_EQ(copy->InternalName(), test.Internal);
        // Decoding needs no language object, just the internal name.
        EXPECT_EQ(CStdLanguage::GetMostAccurateExternalName(test.Internal), test.External);
    }
    EXPECT_EQ(CStdLanguage::GetMostAccurateExternalName(L""), L"");
}

TEST_F(StdLanguages, AreEditedOnlyAsCopies)
{
    IStdLanguage* const predefined = Find(*database, L"English");
    EXPECT_EQ(predefined->GetLanguageCategory(), SLC_FirstPredefined);
    EXPECT_FALSE(predefined->IsEditableLanguage());
    // Setters on a language that isn't editable raise an error instead of being ignored.
    EXPECT_INTERNAL_ERROR_IN(predefined->SetExternalName(L"x"), languageUnit);
    EXPECT_INTERNAL_ERROR_IN(predefined->SetTextDirection(STD_RightToLeft), languageUnit);
    EXPECT_INTERNAL_ERROR_IN(predefined->SetUseProhibitingDictionary(true), languageUnit);

    const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
    EXPECT_TRUE(copy->IsEditableLanguage());
    EXPECT_EQ(copy->GetLanguageCategory(), SLC_User);
    EXPECT_EQ(Simple(copy)->GetLetterSet(SLS_Alphabet), Simple(predefined)->GetLetterSet(SLS_Alphabet));
    EXPECT_EQ(copy->GetRecognitionLetters(), predefined->GetRecognitionLetters());
    copy->SetTextDirection(STD_RightToLeft);
    EXPECT_EQ(copy->GetTextDirection(), STD_RightToLeft);
    // 5 is no text direction. It falls back to left to right without an error, which shows here
    // because the direction was right to left before.
    copy->SetTextDirection(static_cast<TStdTextDirection>(5));
    EXPECT_EQ(copy->GetTextDirection(), STD_LeftToRight);

    // Add stores an object of its own and returns its index. The stored one is read-only, while
    // the copy stays editable and can be changed further or added again under another name.
    IStdLanguage* const stored = database->Languages()->Item(database->Languages()->Add(copy));
    EXPECT_NE(stored, copy);
    EXPECT_FALSE(stored->IsEditableLanguage());
    EXPECT_TRUE(copy->IsEditableLanguage());
    // A copied group still names the predefined members, hence no "@" in front of them.
    EXPECT_EQ(MembersOf(Group(CopyOf(*database, L"EnglishGerman", L"Both"))), (TNames{ L"English", L"German" }));
    // One language in two base languages can't be changed in all.
    EXPECT_FALSE(Find(*database, L"WorldEnglish")->CanMakeEditableCorrectly());
}

TEST_F(StdLanguages, HaveProhibitedWords)
{
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
    // Until its use is switched on there is no dictionary at all, which counts as empty.
    EXPECT_EQ(copy->GetProhibitingDictionary().Ptr(), nullptr);
    EXPECT_TRUE(copy->IsProhibitingDictionaryEmpty());
    copy->SetUseProhibitingDictionary(true);
    const CUnicodeString file = copy->GetProhibitingDictionaryFile();
    // Switching on what is on already, or setting the language it already has, must keep the file
    // name; a new one would cut the language off from its words.
    copy->SetUseProhibitingDictionary(true);
    copy->SetProhibitingGrammarsLanguage(copy->GetProhibitingGrammarsLanguage());
    EXPECT_EQ(copy->GetProhibitingDictionaryFile(), file);
    EXPECT_TRUE(copy->IsProhibitingDictionaryEmpty());
    // The language gives a bare file name, so the test joins it to the folder. The file is written
    // past the language, and the next question has to notice it.
    Testing::WriteDictionary(folder / file, english, { L"no" });
    EXPECT_FALSE(copy->IsProhibitingDictionaryEmpty());
    EXPECT_EQ(copy->GetProhibitingDictionary()->ExternalName(), MSG_EN_PROHIBITING_DICTIONARY_NAME.SubstParam(L"Mine"));

    // The setter takes a broken expression as it is; the check is what reports it.
    copy->SetProhibitingRegularExpression(L"(");
    EXPECT_FALSE(copy->CheckProhibitingRegularExpression()->IsExpressionValid());
    copy->SetProhibitingRegularExpression(L"x+");
    EXPECT_TRUE(copy->CheckProhibitingRegularExpression()->IsExpressionValid());
    database->Languages()->Add(copy);
    const CPtr<ITextLanguage> text = database->CreateTextLanguage(ArrayOf({ L"@Mine" }), false);
    // The file of words and the expression become two dictionaries of the text language, in this
    // order.
    ASSERT_EQ(text->ProhibitingDictionaries()->Count(), 2);
    EXPECT_EQ(text->ProhibitingDictionaries()->Item(0)->Kind(), DDK_User);
    EXPECT_EQ(text->ProhibitingDictionaries()->Item(1)->Kind(), DDK_RegExp);

    // 255 is refused, so the language is still English when the next line changes it to German.
    EXPECT_INTERNAL_ERROR_IN(copy->SetProhibitingGrammarsLanguage(255), languageUnit);
    copy->SetProhibitingGrammarsLanguage(german);
    // The words belonged to English, so the language lets go of the file name, but the file itself
    // stays on the disk.
    EXPECT_TRUE(copy->GetProhibitingDictionaryFile().IsEmpty());
    EXPECT_TRUE(Brv::FileSystem::AccessFile(folder / file, Brv::FileSystem::FileExists));
}

TEST_F(StdLanguages, LettersFollowTheLanguage)
{
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
    IStdSimpleLanguage* const simple = Simple(copy);
    // U+03B1 is not an English letter; it stands for whatever a user adds by hand and has to
    // outlive the change to Russian below.
    simple->SetLetterSet(SLS_Alphabet, simple->GetLetterSet(SLS_Alphabet) + L"\x3B1");
    // "\x61" is "a", so the set goes in as "ba" and comes back sorted as "ab".
    simple->SetLetterSet(SLS_BaseSet4, L"b\x61");
    EXPECT_EQ(simple->GetLetterSet(SLS_BaseSet4), L"ab");
    EXPECT_INTERNAL_ERROR_IN(simple->GetLetterSet(static_cast<TStdSimpleLanguageLetterSet>(8)), simpleUnit);

    simple->SetLanguage(russian);
    EXPECT_EQ(simple->GetLanguage(), russian);
    // The change swaps the letters that come from the language and keeps the added ones: "w" goes,
    // U+0436 arrives, U+03B1 stays.
    const CUnicodeString alphabet = simple->GetLetterSet(SLS_Alphabet);
    EXPECT_TRUE(contains(alphabet, 0x3B1) && contains(alphabet, 0x436));
    EXPECT_FALSE(contains(alphabet, L'w'));
    EXPECT_TRUE(contains(simple->GetLetterSet(SLS_Prefixes), 0xAB));
    // This set was given by hand as a whole, so the new language leaves it alone.
    EXPECT_EQ(simple->GetLetterSet(SLS_BaseSet4), L"ab");

    EXPECT_TRUE(simple->IsNaturalLanguage());
    simple->SetNaturalLanguage(false);
    EXPECT_FALSE(simple->IsNaturalLanguage());

    // A Windows language identifier has the primary language in its low ten bits: 0x0409 is 0x0400
    // plus 0x09, and 0x0009 is English without any region.
    EXPECT_EQ(Simple(Find(*database, L"WorldEnglish"))->GetLanguage(), 0x0009);
}

TEST_F(StdLanguages, HaveOneDictionary)
{
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
    IStdSimpleLanguage* const simple = Simple(copy);
    EXPECT_EQ(simple->GetDictionaryType(), SDT_Predefined);
    // The getters of the other dictionary kinds raise an error rather than return something empty,
    // so callers ask for the type first.
    EXPECT_INTERNAL_ERROR_IN(simple->GetUserDictionary(), simpleUnit);
    EXPECT_INTERNAL_ERROR_IN(simple->GetRegularExpression(), simpleUnit);

    simple->SetUserDefinedDictionary();
    const CUnicodeString path = DictionaryPath(copy);
    // A second call must not start a new file, or the words in the first would drop out of the
    // language.
    simple->SetUserDefinedDictionary();
    EXPECT_EQ(DictionaryPath(copy), path);
    EXPECT_TRUE(simple->IsUserDictionaryEmpty());
    Testing::WriteDictionary(path, english, { L"word" });
    EXPECT_FALSE(simple->IsUserDictionaryEmpty());

    // Words of another language would be no help; they stay in their file.
    simple->SetLanguage(german);
    EXPECT_NE(DictionaryPath(copy), path);
    EXPECT_TRUE(simple->IsUserDictionaryEmpty());
    EXPECT_EQ(Testing::ReadDictionary(path), Testing::TWords{ L"word" });

    // Storing this also ends the use of the user dictionary. The part behind "@" refers to another
    // dictionary, which the setter accepts and the check refuses.
    simple->SetRegularExpression(L"[a-c]+@(x)");
    EXPECT_EQ(simple->GetRegularExpression(), L"[a-c]+@(x)");
    EXPECT_CHECK(simple->CheckRegularExpression(), ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED);
    simple->SetRegularExpression(L"[a-c]+");
    EXPECT_EQ(simple->CheckRegularExpression()->GetUsedLetters(RLS_Set0), L"abc");
    // The predefined dictionary has to be the chosen one here, so that the next change of language
    // takes it away.
    simple->SetPredefinedDictionary();
    // There is no Basque dictionary.
    simple->SetLanguage(0x042D);
    // The type falls back to none by itself, whereas asking for the missing dictionary outright is
    // an error.
    EXPECT_EQ(simple->GetDictionaryType(), SDT_None);
    EXPECT_INTERNAL_ERROR_IN(simple->SetPredefinedDictionary(), simpleUnit);
}

TEST_F(StdLanguages, GroupsFollowTheirMembers)
{
    addSimple(L"X", L"-/", L"abc");
    addSimple(L"Y", L"-+", L"bcd");
    const CPtr<IStdLanguage> language = newGroup(L"Group", { L"@X" });
    IStdGroupLanguage* const group = Group(language);
    const auto expectLetters = [&](const wchar_t* punctuators, const wchar_t* common) {
        EXPECT_EQ(group->GetLetterSet(SGS_InterwordPunctuators), punctuators);
        EXPECT_EQ(group->GetLetterSet(SGS_Common), common);
    };
    expectLetters(L"-/", L"abc");
    // What stands behind the mark is no part of the name.
    group->Add(L"@Y!z");
    // Punctuators are united and common letters intersected: "-/" and "-+" give "+-/", while "abc"
    // and "bcd" share "bc". Results are sorted by character code.
    expectLetters(L"+-/", L"bc");
    EXPECT_EQ(MembersOf(group), (TNames{ L"@X", L"@Y" }));
    // Refused are a member that is there already, with or without a mark behind its name, a group
    // inside a group, an unknown language, and the deletion of one that isn't a member.
    EXPECT_INTERNAL_ERROR_IN(group->Add(L"@Y"), groupUnit);
    EXPECT_INTERNAL_ERROR_IN(group->Add(L"@Y!z"), groupUnit);
    EXPECT_INTERNAL_ERROR_IN(group->Add(L"EnglishGerman"), groupUnit);
    EXPECT_INTERNAL_ERROR_IN(group->Add(L"@Z"), groupUnit);
    EXPECT_INTERNAL_ERROR_IN(group->Delete(L"English"), groupUnit);

    // A set given by hand no longer follows the members: after the deletion "*" stays, while the
    // common letters become those of Y alone.
    group->SetLetterSet(SGS_InterwordPunctuators, L"*");
    group->Delete(L"@X");
    expectLetters(L"*", L"bcd");
    // "-+" is just what Y yields, so the set counts as derived again and empties with the members.
    // Had it still counted as given by hand, it would outlast DeleteAll.
    group->SetLetterSet(SGS_InterwordPunctuators, L"-+");
    group->DeleteAll();
    expectLetters(L"", L"");
    EXPECT_EQ(group->Count(), 0);
}

TEST_F(StdLanguages, AreKeptInTheOrderOfTheirNames)
{
    // Added out of order, so that the sorted result can't come from the order of adding.
    for (const wchar_t* const name : { L"b", L"c", L"a" }) {
        addSimple(name, L"", L"");
    }
    EXPECT_EQ(UserLanguages(*database), (TNames{ L"@a", L"@b", L"@c" }));
    EXPECT_EQ(indexOf(L"@b!anything"), 1);
    EXPECT_EQ(indexOf(L"@d"), -1);
    EXPECT_INTERNAL_ERROR_IN(addSimple(L"b", L"", L""), collectionUnit);
    EXPECT_INTERNAL_ERROR_IN(database->Languages()->Delete(indexOf(L"English")), collectionUnit);
    EXPECT_INTERNAL_ERROR_IN(database->Languages()->Add(Find(*database, L"English")), collectionUnit);
    // The name "@b" belongs to another language than the one being replaced.
    EXPECT_INTERNAL_ERROR_IN(
        database->Languages()->Replace(indexOf(L"@a"), CopyOf(*database, L"Basque", L"b")), collectionUnit);

    // A replacement with a new name moves to its sorted place: "@a" at index 0 becomes "@d" at
    // index 2.
    database->Languages()->Replace(indexOf(L"@a"), CopyOf(*database, L"Basque", L"d"));
    EXPECT_EQ(UserLanguages(*database), (TNames{ L"@b", L"@c", L"@d" }));
    // Keeping the name of the replaced language is no clash.
    database->Languages()->Replace(indexOf(L"@d"), CopyOf(*database, L"Basque", L"d"));
    EXPECT_EQ(UserLanguages(*database), (TNames{ L"@b", L"@c", L"@d" }));
}

TEST_F(StdLanguages, ChangesReachTheGroups)
{
    addSimple(L"X", L"-/", L"abc");
    addSimple(L"Y", L"-+", L"bcd");
    database->Languages()->Add(newGroup(L"Group", { L"@X", L"@Y" }));
    const CPtr<IStdLanguage> newX = CopyOf(*database, L"@X", L"Z");
    Simple(newX)->SetLetterSet(SLS_InterwordPunctuators, L"*");
    // The groups rename their member along with the collection; the test never touches the group
    // itself.
    database->Languages()->Replace(indexOf(L"@X"), newX);
    const IStdGroupLanguage* const group = Group(Find(*database, L"@Group"));
    EXPECT_EQ(MembersOf(group), (TNames{ L"@Y", L"@Z" }));
    // "*" from the new language and "-+" from Y unite to "*+-".
    EXPECT_EQ(group->GetLetterSet(SGS_InterwordPunctuators), L"*+-");
    // The stored group is changed in place, so the pointer fetched before the deletion shows the
    // new members.
    database->Languages()->Delete(indexOf(L"@Y"));
    EXPECT_EQ(MembersOf(group), TNames{ L"@Z" });
    EXPECT_EQ(group->GetLetterSet(SGS_InterwordPunctuators), L"*");
}

TEST_F(StdLanguages, AReplacementThatFailsLeavesTheOldLanguage)
{
    addSimple(L"X", L"", L"");
    database->Languages()->Add(newGroup(L"Group", { L"@X" }));
    // Copied while "@X" exists. Deleting "@X" takes it out of the stored group but not out of this
    // copy, which then names a missing member.
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"@Group", L"Group");
    database->Languages()->Delete(indexOf(L"@X"));
    EXPECT_INTERNAL_ERROR_IN(database->Languages()->Replace(indexOf(L"@Group"), copy), collectionUnit);
    // With "@X" back, the copy's member can be found again, so the next refusal doesn't come from
    // a missing member.
    addSimple(L"X", L"", L"");
    // A group can't take the place of its own member.
    EXPECT_INTERNAL_ERROR_IN(database->Languages()->Replace(indexOf(L"@X"), copy), collectionUnit);
    EXPECT_EQ(UserLanguages(*database), (TNames{ L"@Group", L"@X" }));
}
