// The dictionaries behind the languages, and the lists of words and files.

#include "LanguageDatabase/DatabaseTest.h"
#include "LanguageDatabase/EnumCustomDictionaryWords.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/MorphologyHolder.h"
#include "LanguageDatabase/NewUserDictionaryGenerator.h"
#include "LanguageDatabase/RegExpCompiler.h"
#include "ObjectLibrary/MessageBox.h"
#include "Support/Bytes.h"

#include <cstdlib>

using Testing::TWords;

namespace {

// The word lists further down write such identifiers in decimal: 0x0407 is the 1031 of their
// "#lid" lines.
constexpr unsigned short english = 0x0409;
constexpr unsigned short german = 0x0407;

// Stands in for the user: it gives its fixed answer to whatever is asked and counts the calls, so
// that a test can tell a question that was asked from a choice made without one.
class CAnswer : public Brv::CMessageHandler {
public:
    explicit CAnswer(int answer) : answer(answer) {}

    int Questions = 0;

    int ShowMessage(void*, const wchar_t*, const wchar_t*, unsigned) override
    {
        Questions++;
        return answer;
    }

private:
    int answer;
};

class Dictionaries : public DatabaseTest {
protected:
    // Turns what GetDictionaries finds for a name into plain word lists, in the same order. A
    // dictionary without words still gives a list, an empty one, so the size of the result counts
    // dictionaries and not words.
    std::vector<TWords> dictionariesOf(const wchar_t* name)
    {
        Brv::CArray<CPtr<Morphology::ILanguageProcessor>> dictionaries;
        database->GetDictionaries(name, dictionaries);
        std::vector<TWords> result;
        for (const CPtr<Morphology::ILanguageProcessor>& dictionary : dictionaries) {
            // The result is empty only on the first pass, because each pass appends a list. So the
            // first dictionary of a name without "@" is read as the standard one and those after
            // it as user dictionaries. With a client's words set, "English" gives standard, then
            // user, while "@Mine" gives a user dictionary at once.
            const bool isStandard = result.empty() && name[0] != L'@';
            const CPtr<Morphology::IEnumWordForms> words =
                isStandard ? dictionary->EnumStandardDictionary() : dictionary->EnumUserDictionary();
            result.push_back(Testing::AllWords(*words));
        }
        return result;
    }
};

TNames namesOf(IEditableDictionaries* dictionaries)
{
    TNames names;
    for (int i = 0; i < dictionaries->Count(); i++) {
        names.emplace_back(dictionaries->Item(i)->ExternalName().Ptr());
    }
    return names;
}

} // namespace

TEST_F(Dictionaries, AreListedForTheUser)
{
    AddWithWords(*database, L"Mine", { L"word" });
    const CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
    group->SetExternalName(L"Group");
    group->SetUseProhibitingDictionary(true);
    database->Languages()->Add(group);
    IEditableDictionaries* const dictionaries = database->EditableDictionaries();
    // The order is alphabetical, so the two added dictionaries land between German and Russian, at
    // 2 and 3. The indexes below depend on this. Nothing is written to the prohibited words, so
    // Item(3) is empty.
    EXPECT_EQ(namesOf(dictionaries),
        (TNames{ L"English (United States)", L"German (Germany)", L"Mine", L"Prohibited words of Group", L"Russian (Russia)" }));
    EXPECT_FALSE(dictionaries->Item(0)->IsEmpty());
    EXPECT_FALSE(dictionaries->Item(2)->IsEmpty());
    EXPECT_TRUE(dictionaries->Item(3)->IsEmpty());
}

TEST_F(Dictionaries, AreGivenToRecognition)
{
    AddWithWords(*database, L"Mine", { L"word" });
    EXPECT_EQ(dictionariesOf(L"@Mine"), std::vector<TWords>{ { L"word" } });
    EXPECT_EQ(dictionariesOf(L"English").size(), 1u);
    EXPECT_TRUE(dictionariesOf(L"EnglishGerman").empty());
    EXPECT_TRUE(dictionariesOf(L"nothing").empty());
    EXPECT_TRUE(database->IsDictionarySupported(0x0809, SDT_Predefined));
    EXPECT_FALSE(database->IsDictionarySupported(0x042D, SDT_Predefined));
    // The answer depends on the kind as well as on the language: 255 is refused for one kind and
    // accepted for the other.
    EXPECT_FALSE(database->IsDictionarySupported(255, SDT_UserDefined));
    EXPECT_TRUE(database->IsDictionarySupported(255, SDT_RegularExpression));
    // Joined to the folder, such names could give the folder itself, its parent or a path
    // elsewhere: "../x" would lie beside the folder. An internal error is expected instead of a
    // path.
    for (const wchar_t* const name : { L"", L".", L"..", L"../x", L"/x" }) {
        EXPECT_INTERNAL_ERROR_IN(database->GetDictionaryPathName(name), L"LanguageDatabase/LanguageDatabaseImpl");
    }
}

TEST_F(Dictionaries, AClientsWordsStandBesideTheOthers)
{
    // Builds a text language anew at each call, so the kinds show the client's words as they are
    // set at that moment. Looking at the first base language is enough, as the group has a single
    // member.
    const auto descriptionsOf = [&](const wchar_t* name) {
        std::vector<int> kinds;
        const CPtr<ITextLanguage> text = database->CreateTextLanguage(ArrayOf({ name }), false);
        IDictionaryDescriptions* const descriptions = text->BaseLanguages()->Item(0)->Dictionaries();
        for (int i = 0; i < descriptions->Count(); i++) {
            kinds.push_back(descriptions->Item(i)->Kind());
        }
        return kinds;
    };
    // Sends temporary files to the test's folder, where the search for "*msword.qlx" at the end
    // can find what was left behind. It has to be set before the client's words are.
    setenv("TMPDIR", Brv::FileSystem::NativePath(folder.Path()).Ptr(), 1);
    const CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
    group->SetExternalName(L"Group");
    Group(group)->Add(L"English");
    database->Languages()->Add(group);
    EXPECT_EQ(descriptionsOf(L"English"), std::vector<int>{ DDK_Standard });

    // The list names 1031, the german above, which does not keep its words from standing beside
    // English.
    Testing::WriteBytes(folder / L"words.txt", "#lid 1031\none two");
    EXPECT_TRUE(database->SetWordCustomDictionary(folder / L"words.txt"));
    EXPECT_EQ(dictionariesOf(L"English").back(), (TWords{ L"one", L"two" }));
    EXPECT_EQ(descriptionsOf(L"English"), (std::vector<int>{ DDK_Standard, DDK_User }));
    EXPECT_EQ(descriptionsOf(L"@Group"), (std::vector<int>{ DDK_Standard, DDK_User }));

    // An empty path takes the client's words away again, and the call answers false where it
    // answered true for a file.
    EXPECT_FALSE(database->SetWordCustomDictionary(L""));
    EXPECT_EQ(dictionariesOf(L"English").size(), 1u);
    EXPECT_EQ(descriptionsOf(L"English"), std::vector<int>{ DDK_Standard });
    Brv::CArray<CUnicodeString> temporaryFiles;
    Brv::FileSystem::GetFilesInDir(folder.Path(), L"*msword.qlx", temporaryFiles);
    EXPECT_TRUE(temporaryFiles.IsEmpty());
    // The environment belongs to the process, so a value left here would send temporary files of
    // later tests to this test's folder.
    unsetenv("TMPDIR");
}

TEST_F(Dictionaries, AreEmptiedForAnotherLanguageOnlyWhenTheUserSaysSo)
{
    const CUnicodeString path = folder / L"7.qlx";
    Testing::WriteDictionary(path, english, { L"word" });
    OpenUserDictionaryExt(path, english);
    // No answer is prepared for this call, and without one the English words have to stay.
    OpenUserDictionaryExt(path, german);
    EXPECT_EQ(Testing::ReadDictionary(path), TWords{ L"word" });
    // The order matters: 7 keeps the word, so there is still something to lose when 6 empties the
    // file. With 6 first, the check for 7 would find the file empty and fail.
    for (const int answer : { 7, 6 }) {
        CAnswer user(answer);
        // Declared after the answer it points to, so it is destroyed first at the end of each
        // pass.
        const Brv::CMessageHandlerSwitcher switcher(&user, false, false);
        OpenUserDictionaryExt(path, german);
        EXPECT_EQ(user.Questions, 1);
        EXPECT_EQ(Testing::ReadDictionary(path).empty(), answer == 6);
    }
}

TEST(MorphologyHolder, IsOneUntilItIsFreed)
{
    const CPtr<Morphology::IEngine> engine = GetMorphologyEngine();
    EXPECT_EQ(GetMorphologyEngine(), engine);
    FreeMorphologyEngine();
    // The holder has given up its reference, so the one left is this test's. It also keeps the old
    // engine's address taken, so a new engine can't come to lie there and look like the old one in
    // the next comparison.
    EXPECT_EQ(engine->ReferenceCount(), 1);
    EXPECT_NE(GetMorphologyEngine(), engine);
}

TEST_F(Dictionaries, GetNamesThatNobodyHas)
{
    Testing::WriteBytes(folder / L"1.qlx", "");
    CNewUserDictionaryGenerator generator(folder.Path());
    generator.SetExistingDictionaries(ArrayOf({ L"2.QLX", L"0.qlx" }));
    // Taken numbers come from both sources: 0 and 2 are in the given list, whatever the case of
    // the extension, and 1 is a file in the folder, so 3 is next. Nobody creates 3.qlx, yet the
    // second call gives 4, so the generator has to remember what it gave out.
    EXPECT_EQ(generator.CreateNewDictionaryName(), L"3.qlx");
    EXPECT_EQ(generator.CreateNewDictionaryName(), L"4.qlx");

    Testing::WriteBytes(folder / L"abc.qlx", "");
    Testing::WriteBytes(folder / L"17.QLX", "");
    Brv::CArray<CUnicodeString> files;
    // A number with the extension in either case belongs to the database; "abc.qlx" does not.
    database->GetDatabaseFilesInFolder(folder.Path(), files);
    EXPECT_EQ(NamesIn(files), (TNames{ L"1.qlx", L"17.QLX", L"textlang.dat" }));
    // The array still holds three names from the call before, so this also shows that a missing
    // folder clears it.
    database->GetDatabaseFilesInFolder(folder / L"missing", files);
    EXPECT_TRUE(files.IsEmpty());
}

TEST_F(Dictionaries, GoWhenNoLanguageNeedsThemAfterEditing)
{
    // No language refers to this file and the database didn't make it, so it has to outlast each
    // cleaning below.
    Testing::WriteBytes(folder / L"0.qlx", "");
    AddWithWords(*database, L"Mine", { L"word" });
    // The returned copy is dropped at once, so nobody holds its dictionary when the edit is saved.
    // The next copy is held without being added to the database, and that alone has to keep its
    // file.
    CopyOf(*database, L"@Mine", L"Dropped");
    CPtr<IStdLanguage> copy = CopyOf(*database, L"@Mine", L"Edited");
    const CUnicodeString used = Brv::FileSystem::GetNameExt(DictionaryPath(Find(*database, L"@Mine")));
    const CUnicodeString copied = Brv::FileSystem::GetNameExt(DictionaryPath(copy));
    const auto files = [&] {
        Brv::CArray<CUnicodeString> names;
        Brv::FileSystem::GetFilesInDir(folder.Path(), L"*.qlx", names);
        return NamesIn(names);
    };
    saveAndEdit();
    EXPECT_EQ(files(), (TNames{ L"0.qlx", used.Ptr(), copied.Ptr() })) << "a client still edits its copy";
    copy = nullptr;
    saveAndEdit();
    EXPECT_EQ(files(), (TNames{ L"0.qlx", used.Ptr() }));

    AddWithWords(*database, L"Lost", { L"lost" });
    copy = CopyOf(*database, L"@Lost", L"Edited");
    database->DetachDatabase();
    // "Lost" was not saved and goes with the detaching, but the copy made from it is still held.
    // That leaves 0.qlx, the file of "Mine" and the file of the copy.
    EXPECT_EQ(files().size(), 3u);
    EXPECT_EQ(WordsOf(*Simple(copy)->GetUserDictionary()), TWords{ L"lost" });
    database = nullptr;
    EXPECT_EQ(WordsOf(*Simple(copy)->GetUserDictionary()), TWords{ L"lost" });
    // No database is left at this point, so letting go of the copy has to remove its file by
    // itself.
    copy = nullptr;
    EXPECT_EQ(files(), (TNames{ L"0.qlx", used.Ptr() }));
    EXPECT_EQ(Testing::ReadDictionary(folder / used), TWords{ L"word" });
}

// A dialog with a button that applies its changes and leaves it open.
TEST_F(Dictionaries, StayWithACopyThatIsUsedAfterASave)
{
    const auto wordsOf = [&](const wchar_t* name) { return WordsOf(*Simple(Find(*database, name))->GetUserDictionary()); };
    AddWithWords(*database, L"Mine", { L"mine" });
    saveAndEdit();
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"@Mine", L"Mine");
    // Stores the copy in place of "@Mine" while the client keeps it, so the same object is handed
    // over again after a save.
    const auto apply = [&] {
        database->Languages()->Replace(database->Languages()->FindIndexByInternalName(L"@Mine"), copy);
    };
    apply();
    saveAndEdit();
    // This dictionary needs a file name between two uses of the copy. If it got the one the copy
    // still uses, the words written to the copy's path below would turn up in "@Other".
    AddWithWords(*database, L"Other", { L"other" });
    apply();
    EXPECT_EQ(wordsOf(L"@Mine"), TWords{ L"mine" });
    Testing::WriteDictionary(DictionaryPath(copy), english, { L"new" });
    EXPECT_EQ(wordsOf(L"@Other"), TWords{ L"other" });
    copy->SetExternalName(L"Second");
    database->Languages()->Add(copy);
    EXPECT_EQ(wordsOf(L"@Second"), TWords{ L"new" });

    // Another folder, and a database that outlived the copy's own.
    database->EndEditDatabase();
    const Testing::CTemporaryFolder otherFolder;
    database->LoadDatabase(otherFolder.Path());
    database->BeginEditDatabase();
    // This file may have the same name as the copy's, but in another folder. Finding the copy's
    // dictionary by its bare name would then give "theirs" instead of "new".
    AddWithWords(*database, L"Other", { L"theirs" });
    database->Languages()->Add(copy);
    EXPECT_EQ(wordsOf(L"@Second"), TWords{ L"new" });
    database = LoadedDatabase(folder.Path());
    database->BeginEditDatabase();
    copy->SetExternalName(L"Third");
    database->Languages()->Add(copy);
    EXPECT_EQ(wordsOf(L"@Third"), TWords{ L"new" });
}

// Their files have the names of those that were made here last, and that nobody needs any longer.
TEST_F(Dictionaries, StayWithLanguagesThatAreTakenOver)
{
    const Testing::CTemporaryFolder theirs;
    const CPtr<ILanguageDatabase> source = LoadedDatabase(theirs.Path());
    source->BeginEditDatabase();
    AddWithWords(*source, L"First", { L"first" });
    AddWithWords(*source, L"Second", { L"second" });
    source->EndEditDatabase();
    {
        // Makes two dictionaries, one of own words and one of prohibited ones, to match "First"
        // and "Second". The block lets go of the copy at its end, so nobody needs these files when
        // the others are copied in.
        const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
        Simple(copy)->SetUserDefinedDictionary();
        copy->SetUseProhibitingDictionary(true);
        database->EndEditDatabase();
    }

    Brv::CArray<CUnicodeString> files;
    database->GetDatabaseFilesInFolder(theirs.Path(), files);
    for (const CUnicodeString& name : files) {
        Brv::FileSystem::Copy(theirs / name, folder / name);
    }
    // The database that made the earlier files loads the folder and is then released by the next
    // assignment. At neither point may it remove files by names it remembers, since those names
    // now belong to "First" and "Second".
    database->LoadDatabase(folder.Path());
    database = LoadedDatabase(folder.Path());
    EXPECT_EQ(WordsOf(*Simple(Find(*database, L"@First"))->GetUserDictionary()), TWords{ L"first" });
    EXPECT_EQ(WordsOf(*Simple(Find(*database, L"@Second"))->GetUserDictionary()), TWords{ L"second" });
}

// The client stores all languages before it changes them, and loads them again.
TEST_F(Dictionaries, ComeBackWithLanguagesThatWereStored)
{
    AddWithWords(*database, L"Mine", { L"mine" });
    const Testing::CBytes before = Testing::StoreWith([&](Brv::CArchive& archive) { database->Serialize(archive); });
    CPtr<IStdLanguage> removed = Find(*database, L"@Mine");
    database->Languages()->Delete(database->Languages()->FindIndexByInternalName(L"@Mine"));
    saveAndEdit();
    Testing::LoadWith(before, [&](Brv::CArchive& archive) { database->Serialize(archive); });
    // The last holder of the deleted language goes while the restored one needs the same
    // dictionary, so the file has to stay. The words are read through a new database, which shows
    // that they are on disk.
    removed = nullptr;
    database->EndEditDatabase();
    database = LoadedDatabase(folder.Path());
    EXPECT_EQ(WordsOf(*Simple(Find(*database, L"@Mine"))->GetUserDictionary()), TWords{ L"mine" });
}

// The order of calls that IStdSimpleLanguage.h shows, through interfaces alone.
TEST_F(Dictionaries, GetWordsFromAClient)
{
    const CPtr<IStdLanguage> language = CopyOf(*database, L"English", L"Mine");
    Simple(language)->SetUserDefinedDictionary();
    const int index = database->Languages()->Add(language);
    const CPtr<ITextLanguage> text =
        database->CreateTextLanguage(ArrayOf({ database->Languages()->Item(index)->InternalName().Ptr() }), false);
    auto* const description =
        Brv::CheckedCast<IUserDictionaryDescription>(text->BaseLanguages()->Item(0)->Dictionaries()->Item(0));
    // The client writes the words itself, to the path that the description gives. Loading the
    // folder anew shows that nothing else is needed for the language to find them.
    Testing::WriteDictionary(description->GetPath(), Simple(language)->GetLanguage(), { L"word" });
    database->EndEditDatabase();
    database = LoadedDatabase(folder.Path());
    EXPECT_EQ(dictionariesOf(L"@Mine"), std::vector<TWords>{ { L"word" } });
}

TEST_F(Dictionaries, ComeAlongWithALanguageOfAnotherDatabase)
{
    AddWithWords(*database, L"Mine", { L"mine" });
    const Testing::CTemporaryFolder otherFolder;
    CPtr<ILanguageDatabase> other = LoadedDatabase(otherFolder.Path());
    other->BeginEditDatabase();
    const CPtr<IStdLanguage> language = CopyOf(*other, L"English", L"Theirs");
    language->SetUseProhibitingDictionary(true);
    Testing::WriteDictionary(otherFolder / language->GetProhibitingDictionaryFile(), english, { L"no" });
    Simple(language)->SetUserDefinedDictionary();
    Testing::WriteDictionary(DictionaryPath(language), english, { L"theirs" });

    database->Languages()->Add(language);
    other = nullptr;

    IStdLanguage* const taken = Find(*database, L"@Theirs");
    EXPECT_EQ(taken->LanguageDatabase(), database);
    EXPECT_EQ(WordsOf(*Simple(taken)->GetUserDictionary()), TWords{ L"theirs" });
    EXPECT_EQ(WordsOf(*taken->GetProhibitingDictionary()), TWords{ L"no" });
    // File names are chosen within each folder, so the one brought along may equal that of
    // "@Mine", which must not be overwritten.
    EXPECT_EQ(WordsOf(*Simple(Find(*database, L"@Mine"))->GetUserDictionary()), TWords{ L"mine" });
    database->CreateTextLanguage(ArrayOf({ L"@Theirs" }), false);
}

TEST_F(Dictionaries, TravelWithTheDatabase)
{
    AddWithWords(*database, L"Mine", { L"word" });
    AddWithWords(*database, L"Other", { L"other" });
    database->EndEditDatabase();
    // A language whose dictionary file is missing still travels, and arrives with an empty
    // dictionary.
    Brv::FileSystem::RemoveIgnoreErrors(DictionaryPath(Find(*database, L"@Other")));
    const Testing::CBytes carried = Testing::StoreWith([&](Brv::CArchive& archive) { database->SerializeToStream(archive); });

    const Testing::CTemporaryFolder target;
    const CUnicodeString taken = Brv::FileSystem::GetNameExt(DictionaryPath(Find(*database, L"@Mine")));
    // The target already has a file of this name with other words. The carried dictionary must
    // neither be mistaken for it nor overwrite it, so both are checked: "word" through the
    // language, "theirs" in the file.
    Testing::WriteDictionary(target / taken, english, { L"theirs" });
    const CPtr<ILanguageDatabase> copy = LoadedDatabase(target.Path());
    Testing::LoadWith(carried, [&](Brv::CArchive& archive) { copy->SerializeToStream(archive); });
    EXPECT_TRUE(copy->IsReadOnly());
    EXPECT_EQ(UserLanguages(*copy), (TNames{ L"@Mine", L"@Other" }));
    EXPECT_EQ(WordsOf(*Simple(Find(*copy, L"@Mine"))->GetUserDictionary()), TWords{ L"word" });
    EXPECT_TRUE(Simple(Find(*copy, L"@Other"))->IsUserDictionaryEmpty());
    EXPECT_EQ(Testing::ReadDictionary(target / taken), TWords{ L"theirs" });

    // A stream that ends early changes no language.
    const Testing::CBytes cut(carried.begin(), carried.end() - 20);
    // The languages loaded above have to go first, or the empty list expected below would say
    // nothing about the failed load.
    copy->DeleteAll();
    EXPECT_FILE_ERROR(Testing::LoadWith(cut, [&](Brv::CArchive& archive) { copy->SerializeToStream(archive); }),
        Brv::CFileException::EndOfFile);
    EXPECT_TRUE(UserLanguages(*LoadedDatabase(target.Path())).empty());

    // Names that lead out of the folder, and lengths that can't be.
    for (const auto& [name, length] : { std::pair(L"../evil", 0), std::pair(L"/tmp/evil", 0), std::pair(L"5.qlx", -1) }) {
        const Testing::CBytes forged = Testing::StoreWith([&](Brv::CArchive& archive) {
            // Writes by hand what SerializeToStream reads: a version, a database, the number of
            // dictionaries, then a name and a length. One thing is wrong at a time: the bad names
            // come with length 0, and -1 comes with a good name.
            archive.SerializeVersion(0);
            NewDatabase()->Serialize(archive);
            archive.WriteSmallValue(1);
            archive << CUnicodeString(name) << length;
        });
        EXPECT_CHECK(
            Testing::LoadWith(forged, [&](Brv::CArchive& archive) { copy->SerializeToStream(archive); }), Brv::ERR_BAD_ARCHIVE);
    }
    EXPECT_FALSE(Brv::FileSystem::AccessFile(target / L"../evil", Brv::FileSystem::FileExists));

    // A dictionary that can't be read must not be carried as an empty one.
    const Brv::CFile writer(DictionaryPath(Find(*database, L"@Mine")), Brv::CFile::WriteKeepingContents);
    // A file in use raises an error that has to reach the caller, unlike a missing one, which is
    // stored as empty.
    EXPECT_FILE_ERROR(Testing::StoreWith([&](Brv::CArchive& archive) { database->SerializeToStream(archive); }),
        Brv::CFileException::SharingViolation);
}

TEST_F(Dictionaries, WithoutANameHinderNoExpression)
{
    const CPtr<IStdLanguage> nameless = Find(*database, L"English")->CreateEditableUserCopy();
    Simple(nameless)->SetUserDefinedDictionary();
    database->Languages()->Add(nameless);
    const CPtr<IStdLanguage> language = CopyOf(*database, L"English", L"Mine");
    Simple(language)->SetRegularExpression(L"a|b");
    EXPECT_TRUE(Simple(language)->CheckRegularExpression()->IsExpressionValid());
    // An unbalanced expression can be set and added; it is refused when a text language is made
    // from it.
    Simple(language)->SetRegularExpression(L"a)");
    database->Languages()->Add(language);
    EXPECT_CHECK(database->CreateTextLanguage(ArrayOf({ L"@Mine" }), false), ERR_EN_CANT_COMPILE_REGULAR_EXPRESSION);
}

TEST(CheckedExpression, TellsItsLettersOrItsFirstError)
{
    constexpr const wchar_t* compilerUnit = L"LanguageDatabase/RegExpCompiler";
    constexpr const wchar_t* resultUnit = L"LanguageDatabase/RegExpCheckingResult";
    CRegExpCompiler compiler;
    EXPECT_EQ(compiler.GetCheckingResult().Ptr(), nullptr);
    EXPECT_INTERNAL_ERROR_IN(compiler.GetCompiledExpression(), compilerUnit);
    compiler.Compile(L"b[a-c]*", english);
    const CPtr<IRegExpCheckingResult> valid = compiler.GetCheckingResult();
    // Letters are listed once and in order: "b" and the range from a to c give "abc".
    EXPECT_EQ(valid->GetUsedLetters(RLS_Set0), L"abc");
    EXPECT_INTERNAL_ERROR_IN(valid->GetErrorPos(), resultUnit);
    EXPECT_EQ(compiler.GetCompiledExpression(), L"b[a-c]*");

    compiler.Compile(L"ab(", english);
    // The first error wins: Compile has noted the "(" at index 2, so this one at 0 is passed over.
    compiler.ReportRegExpError(0, L"a later error");
    const CPtr<IRegExpCheckingResult> invalid = compiler.GetCheckingResult();
    EXPECT_FALSE(invalid->IsExpressionValid());
    EXPECT_EQ(invalid->GetErrorPos(), 2);
    EXPECT_INTERNAL_ERROR_IN(invalid->GetUsedLetters(RLS_Set0), resultUnit);
    EXPECT_INTERNAL_ERROR_IN(compiler.GetCompiledExpression(), compilerUnit);
    EXPECT_TRUE(valid->IsExpressionValid());

    compiler.AddDictionaryReference(L"x", L"/x.qlx");
    EXPECT_INTERNAL_ERROR_IN(compiler.AddDictionaryReference(L"x", L"/y.qlx"), compilerUnit);
    // The reference is refused although "x" was added before, and it raises an exception, while
    // the bad "ab(" was just noted in the result.
    EXPECT_CHECK(compiler.Compile(L"@(x)", english), ERR_EN_DICTIONARY_REFERENCES_NOT_SUPPORTED);
}

TEST(WordList, GivesTheFirstWordsOfAllLinesFirst)
{
    const Testing::CTemporaryFolder folder;
    // Words are taken by columns: "one two three" and "four,five" give one, four, two, five,
    // three, and blank lines don't count. Valid UTF-8 is read as such, so C3 AF is U+00EF; EF F0
    // is not valid, and with 1049 it becomes U+043F and U+0440. A "#lid" line needs a separator
    // and a number, in either case of letters and also after a blank line; "#lid1049" and "#lid x"
    // are ordinary words. The apostrophe stays in "don't", while quotes around a word go.
    const struct {
        std::string Text;
        unsigned short Language;
        TWords Words;
    } cases[] = {
        { "one two three\r\n\n  four,five  \n", english, { L"one", L"four", L"two", L"five", L"three" } },
        { "#lid 1049\n\xEF\xF0 don't", 0x0419, { L"\x43F\x440", L"don't" } },
        { "na\xC3\xAFve\n\xD0\x94\xD0\xB0", english, { L"na\xEFve", L"\x414\x430" } },
        { "\n#LID;1031\n", german, {} },
        { "#lid1049\nx", english, { L"#lid1049", L"x" } },
        { "#lid x\n", english, { L"#lid", L"x" } },
        { ",x\n.;:\n\"a\" \x96 (b)", english, { L"x", L"a", L"b" } },
        { "", english, {} },
    };
    for (const auto& test : cases) {
        Testing::WriteBytes(folder / L"words", test.Text);
        const CPtr<CEnumCustomDictionaryWords> words(new CEnumCustomDictionaryWords(folder / L"words"));
        EXPECT_EQ(words->Language(), test.Language) << test.Text;
        EXPECT_EQ(Testing::AllWords(*words), test.Words) << test.Text;
        Morphology::CWordForm word;
        // The enumerator stays at its end until Reset, which starts the same order again.
        EXPECT_FALSE(words->GetNextWordForm(word));
        words->Reset();
        EXPECT_EQ(Testing::AllWords(*words), test.Words) << test.Text;
    }
}
