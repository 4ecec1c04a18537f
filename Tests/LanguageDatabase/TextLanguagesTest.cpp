// Text languages as recognition gets them from the database.

#include "LanguageDatabase/DatabaseTest.h"
#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/Messages.h"

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/LanguageDatabaseImpl";

class TextLanguages : public DatabaseTest {
protected:
    CPtr<ITextLanguage> create(const TNames& names, bool addAdditionalCharacters = false)
    {
        return database->CreateTextLanguage(ArrayOf(names), addAdditionalCharacters);
    }
    TNames parse(const wchar_t* name)
    {
        Brv::CArray<CUnicodeString> names;
        database->ParseTextLanguageName(name, names);
        return NamesIn(names);
    }
    void addWithAlphabet(const wchar_t* name, const wchar_t* alphabet, unsigned baseAttributes = 0)
    {
        const CPtr<IStdLanguage> language = CopyOf(*database, L"Basque", name);
        Brv::CheckedCast<CStdLanguage>(language.Ptr())->BaseLanguages()->Item(0)->ChangeAttributes(0, baseAttributes);
        Simple(language)->SetLetterSet(SLS_Alphabet, alphabet);
        Simple(language)->SetLetterSet(SLS_Common, alphabet);
        database->Languages()->Add(language);
    }
};

TNames baseNames(const CPtr<ITextLanguage>& language)
{
    TNames names;
    for (int i = 0; i < language->BaseLanguages()->Count(); i++) {
        names.emplace_back(language->BaseLanguages()->Item(i)->GetInternalName().Ptr());
    }
    return names;
}

} // namespace

TEST_F(TextLanguages, AreSharedUntilTheDatabaseChanges)
{
    const CPtr<ITextLanguage> english = create({ L"English" });
    EXPECT_EQ(create({ L"English", L"English" }), english);
    EXPECT_NE(create({ L"English" }, true), english);
    AddCopy(*database, L"English", L"Mine");
    EXPECT_NE(create({ L"English" }), english);
    EXPECT_EQ(create({})->BaseLanguages()->Count(), 0);
    Testing::ExpectException<Brv::CCheckException>("an unknown language", [&] { create({ L"English", L"@a%003Bb" }); },
        [](const Brv::CCheckException& error) {
            EXPECT_EQ(error.Message(), ERR_EN_LANGUAGE_NOT_FOUND);
            EXPECT_EQ(error.Text(0), L"a;b");
        });
}

TEST_F(TextLanguages, OfSeveralLanguagesHoldEachBaseLanguageOnce)
{
    addWithAlphabet(L"a", L"xyz");
    addWithAlphabet(L"b", L"yz1", IBaseLanguage::RightToLeft);
    const CPtr<ITextLanguage> both = create({ L"@b", L"@a", L"@b" });
    EXPECT_EQ(both->GetInternalName(), L"@@@a!@b");
    EXPECT_EQ(baseNames(both), (TNames{ L"@a", L"@b" }));
    EXPECT_EQ(Brv::UnicodeStr(both->GetLetterSet(TLC_Common)), L"yz");
    EXPECT_EQ(both->GetAllAttributes(), ITextLanguage::RightToLeft);

    const CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
    group->SetExternalName(L"group");
    Group(group)->Add(L"@b");
    Group(group)->Add(L"@a");
    EXPECT_FALSE(group->GetRecognitionLetters().IsEmpty());
    database->Languages()->Add(group);
    EXPECT_EQ(baseNames(create({ L"@group" })), (TNames{ L"@b", L"@a" }));
    EXPECT_EQ(create({ L"@group" })->GetAllAttributes(), ITextLanguage::RightToLeft);
    EXPECT_EQ(baseNames(create({ L"@a", L"@group" })), (TNames{ L"@a", L"@b" }));
}

TEST_F(TextLanguages, HaveTheCategoryThatAllShare)
{
    const struct {
        std::vector<int> Categories;
        int Common;
    } cases[] = { { { 0, 3, 3 }, 3 }, { { 3, 0, 4 }, 0 }, { { 0, 0 }, 0 }, { {}, 0 } };
    for (const auto& test : cases) {
        Brv::CArray<CPtr<const ITextLanguage>> languages;
        for (const int category : test.Categories) {
            const CPtr<ITextLanguage> language = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
            language->SetTextCategory(category);
            languages.Add(language);
        }
        EXPECT_EQ(CLanguageDatabase::GetCommonTextCategory(languages), test.Common);
    }
}

TEST_F(TextLanguages, TakeMoreLettersWhenMostAreLatin)
{
    addWithAlphabet(L"26", L"abcdefghijklmnopqrstuvwxyz");
    addWithAlphabet(L"27", L"abcdefghijklmnopqrstuvwxyzA");
    EXPECT_FALSE(database->IsAdditionalCharactersAllowed(ArrayOf({ L"@26" })));
    EXPECT_TRUE(database->IsAdditionalCharactersAllowed(ArrayOf({ L"@26", L"@27" })));
    const CPtr<ITextLanguage> both = create({ L"@26", L"@27" }, true);
    constexpr wchar_t oWithSlash = 0xF8;
    EXPECT_FALSE(both->BaseLanguages()->Item(0)->GetLetterSet(BLC_Alphabet).Contains(oWithSlash));
    EXPECT_TRUE(both->BaseLanguages()->Item(1)->GetLetterSet(BLC_Alphabet).Contains(oWithSlash));
    EXPECT_FALSE(create({ L"@27" })->BaseLanguages()->Item(0)->GetLetterSet(BLC_Alphabet).Contains(oWithSlash));
}

TEST_F(TextLanguages, NamesLeadBackToTheLanguages)
{
    EXPECT_EQ(parse(L""), TNames());
    EXPECT_EQ(parse(L"@@"), TNames());
    EXPECT_EQ(parse(L"@a!b"), TNames{ L"@a!b" });
    EXPECT_EQ(parse(L"@@a!b"), (TNames{ L"a", L"b" }));
    EXPECT_EQ(parse(L"@@@a!"), TNames{ L"@a" });
    EXPECT_INTERNAL_ERROR_IN(parse(L"@@!a"), unitName);
    EXPECT_INTERNAL_ERROR_IN(parse(L"@@a!!b"), unitName);
}
