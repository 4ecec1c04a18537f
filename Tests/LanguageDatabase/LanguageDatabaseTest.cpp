// The life of a language database: its folder, editing, notifications and other processes.

#include "Interfaces/GenericNotifySource.h"
#include "LanguageDatabase/DatabaseTest.h"
#include "LanguageDatabase/Messages.h"
#include "Support/Bytes.h"
#include "Support/Damaged.h"
#include "Support/Golden.h"
#include "Support/Properties.h"

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <functional>

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/LanguageDatabaseImpl";

const TNames predefinedNames = { L"Basque", L"English", L"EnglishGerman", L"German", L"Russian", L"WorldEnglish" };

TNames allNames(ILanguageDatabase& database)
{
    TNames names;
    for (int i = 0; i < database.Languages()->Count(); i++) {
        names.emplace_back(database.Languages()->Item(i)->InternalName().Ptr());
    }
    return names;
}

// Notes what a client would see in each notification.
class CSink : public IGenericNotifySink {
public:
    // Holds the database by a counted pointer, since the destructor has to withdraw the sink from
    // that same database.
    explicit CSink(const CPtr<ILanguageDatabase>& database) : database(database)
    {
        Brv::CheckedCast<IGenericNotifySource>(database.Ptr())->GenericAdvise(this, 0);
    }
    ~CSink() { Brv::CheckedCast<IGenericNotifySource>(database.Ptr())->GenericUnadvise(this); }

    std::vector<std::wstring> Events;
    // Functions that do nothing, because calling a std::function without a target would throw
    // std::bad_function_call.
    std::function<void()> OnBefore = [] {};
    std::function<void()> OnAfter = [] {};

    void NotifyBeforeChange(Brv::IObject*) override
    {
        // Noted before the callback runs, so the event is on record even when the callback throws.
        note(L"before");
        OnBefore();
    }
    void NotifyAfterChange(Brv::IObject*) override
    {
        note(L"after");
        OnAfter();
    }

private:
    CPtr<ILanguageDatabase> database;

    void note(const std::wstring& event)
    {
        Events.push_back(event + L" " + std::to_wstring(database->Languages()->Count()) + L" languages");
    }
};

void expectUserException(const std::function<void()>& action)
{
    Testing::ExpectException<Brv::CUserException>("the action", action, [](const Brv::CUserException&) {});
}

// Runs the action in a process of its own; false when it raised an exception.
bool succeedsElsewhere(const std::function<void()>& action)
{
    const pid_t child = fork();
    // The child works on copies of everything in memory and shares just the files, so what it does
    // reaches the test through the folder alone. It leaves by _exit, so that the copied objects of
    // the test and the test runner don't do their cleaning up a second time.
    if (child == 0) {
        try {
            action();
        } catch (Brv::CException*) {
            _exit(1);
        }
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // An end by a signal gives a status other than 0 too, so a crash also counts as a failure.
    return status == 0;
}

void setRights(const CUnicodeString& path, mode_t rights)
{
    EXPECT_EQ(chmod(Brv::FileSystem::NativePath(path).Ptr(), rights), 0);
}

} // namespace

TEST(LanguageDatabase, BeginsDetachedWithThePredefinedLanguages)
{
    const CPtr<ILanguageDatabase> database = NewDatabase();
    EXPECT_FALSE(database->IsReadOnly());
    EXPECT_TRUE(database->GetDatabaseFolder().IsEmpty());
    EXPECT_EQ(database->EditableDictionaries()->Count(), 0);
    // A group whose members are not all there is left out.
    EXPECT_EQ(allNames(*database), predefinedNames);
    // Editing is tied to a folder, so beginning and ending are both errors here. Adding a language
    // works all the same, because a detached database isn't read-only.
    EXPECT_INTERNAL_ERROR_IN(database->BeginEditDatabase(), unitName);
    EXPECT_INTERNAL_ERROR_IN(database->EndEditDatabase(), unitName);

    AddCopy(*database, L"English", L"Mine");
    EXPECT_EQ(UserLanguages(*database), TNames{ L"@Mine" });
    IPropertySet* const properties = Brv::CheckedCast<IPropertySet>(database.Ptr());
    properties->SetProperty(L"number", Testing::NewInt(7));
    database->DeleteAll();
    EXPECT_EQ(allNames(*database), predefinedNames);
    EXPECT_EQ(Testing::ReadInt(*properties, L"number"), 7) << "the client's properties are no languages";
}

TEST(LanguageDatabase, SavesWhatWasEdited)
{
    const Testing::CTemporaryFolder folder;
    const CPtr<ILanguageDatabase> database = NewDatabase();
    CSink sink(database);
    // An empty folder leaves it to be saved.
    Brv::CheckedCast<IPropertySet>(database.Ptr())->SetProperty(L"number", Testing::NewInt(7));
    database->LoadDatabase(folder.Path());
    // Loading an empty folder leaves the languages as they were, so the sink hears nothing. It
    // does create textlang.dat, without a byte in it, and makes the database read-only until an
    // edit begins.
    EXPECT_TRUE(sink.Events.empty());
    EXPECT_TRUE(database->IsReadOnly());
    EXPECT_EQ(database->GetDatabaseFolder(), folder.Path());
    EXPECT_EQ(Testing::ReadBytes(folder / L"textlang.dat"), "");
    EXPECT_INTERNAL_ERROR_IN(Find(*database, L"English")->CreateEditableUserCopy(), unitName);

    database->BeginEditDatabase();
    EXPECT_INTERNAL_ERROR_IN(database->BeginEditDatabase(), unitName);
    EXPECT_INTERNAL_ERROR_IN(database->LoadDatabase(folder.Path()), unitName);
    EXPECT_INTERNAL_ERROR_IN(database->DeleteAll(), unitName);
    AddCopy(*database, L"English", L"Mine");
    // The first argument says which attributes change, the second gives their new values: Visible
    // with 0 hides the language, and 0 is read back after loading.
    Find(*database, L"German")->ChangeAttributes(IStdLanguage::Visible, 0);
    database->EndEditDatabase();
    EXPECT_TRUE(database->IsReadOnly());

    const CPtr<ILanguageDatabase> again = LoadedDatabase(folder.Path());
    EXPECT_EQ(UserLanguages(*again), TNames{ L"@Mine" });
    EXPECT_EQ(Find(*again, L"German")->GetAllAttributes(), 0u);
    EXPECT_EQ(Find(*again, L"English")->GetAllAttributes(), IStdLanguage::Visible);
    EXPECT_EQ(Testing::ReadInt(*Brv::CheckedCast<IPropertySet>(again.Ptr()), L"number"), 7);

    again->DeleteAll();
    EXPECT_TRUE(again->IsReadOnly());
    EXPECT_EQ(Testing::ReadBytes(folder / L"textlang.dat"), "");
    // Until now this database has "@Mine" in memory; loading brings it the emptied file, which
    // stands for the predefined languages alone.
    database->LoadDatabase(folder.Path());
    EXPECT_EQ(allNames(*database), predefinedNames);
}

TEST_F(DatabaseTest, DetachingForgetsWhatWasNotSaved)
{
    AddCopy(*database, L"English", L"Saved");
    saveAndEdit();
    // Added after the save, so the file doesn't know of it and a new load gives "@Saved" alone.
    AddWithWords(*database, L"Lost", { L"word" });
    database->DetachDatabase();
    EXPECT_FALSE(database->IsReadOnly());
    EXPECT_TRUE(database->GetDatabaseFolder().IsEmpty());
    EXPECT_EQ(allNames(*database), predefinedNames);
    EXPECT_EQ(UserLanguages(*LoadedDatabase(folder.Path())), TNames{ L"@Saved" });
}

TEST_F(DatabaseTest, TellsOfEachChangeOnce)
{
    CSink sink(database);
    AddCopy(*database, L"English", L"Mine");
    EXPECT_EQ(sink.Events, (TNames{ L"before 6 languages", L"after 7 languages" }));
    sink.Events.clear();

    IStdLanguage* const english = Find(*database, L"English");
    english->ChangeAttributes(IStdLanguage::Visible, 0);
    // The attribute is 0 already, so this call announces nothing; the two events are the before
    // and after of the first call.
    english->ChangeAttributes(IStdLanguage::Visible, 0);
    EXPECT_EQ(sink.Events.size(), 2u);
    EXPECT_INTERNAL_ERROR_IN(english->ChangeAttributes(2, 2), L"LanguageDatabase/StdLanguage");
    sink.Events.clear();
    // This copy was not added to the database, so changing it is no event for the sink, and
    // neither is the save that follows.
    CopyOf(*database, L"English", L"Other")->ChangeAttributes(IStdLanguage::Visible, IStdLanguage::Visible);
    database->EndEditDatabase();
    EXPECT_TRUE(sink.Events.empty());

    // Stored visibility is part of the one change.
    database->LoadDatabase(folder.Path());
    EXPECT_EQ(sink.Events, (TNames{ L"before 7 languages", L"after 7 languages" }));
}

// A sink that asks before a change gets the old text language, which must not be given after it.
TEST_F(DatabaseTest, GivesNoOldTextLanguageAfterAChange)
{
    AddCopy(*database, L"English", L"Mine");
    saveAndEdit();
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"@Mine", L"Mine");
    Simple(copy)->SetLetterSet(SLS_Alphabet, L"xyz");
    // Builds a text language and counts the letters of its alphabet. The copy has the three
    // letters "xyz", so 3 stands for the new state.
    const auto alphabetSize = [&] {
        const CPtr<ITextLanguage> text = database->CreateTextLanguage(ArrayOf({ L"@Mine" }), false);
        return text->BaseLanguages()->Item(0)->GetLetterSet(BLC_Alphabet).Count();
    };
    const int oldSize = alphabetSize();
    CSink sink(database);
    // Asking in the middle of a change is what could leave an old text language behind for later
    // callers.
    sink.OnBefore = [&] { alphabetSize(); };
    sink.OnAfter = [&] { EXPECT_EQ(alphabetSize(), 3); };
    database->Languages()->Replace(database->Languages()->FindIndexByInternalName(L"@Mine"), copy);
    // Shows that the callbacks ran at all; without a notification the check inside OnAfter would
    // be skipped unnoticed.
    EXPECT_EQ(sink.Events.size(), 2u);

    const Testing::CTemporaryFolder older;
    // Copied while the replaced language is not saved yet, so this file still has the old
    // alphabet. After EndEditDatabase it would have "xyz", and loading it would bring back nothing
    // old.
    std::filesystem::copy_file(Brv::FileSystem::NativePath(folder / L"textlang.dat").Ptr(),
        Brv::FileSystem::NativePath(older / L"textlang.dat").Ptr());
    database->EndEditDatabase();
    sink.OnAfter = [&] { EXPECT_EQ(alphabetSize(), oldSize); };
    database->LoadDatabase(older.Path());
    EXPECT_EQ(sink.Events.size(), 4u);
}

TEST_F(DatabaseTest, LoadsAFolderAsAWholeOrNotAtAll)
{
    AddCopy(*database, L"English", L"Mine");
    database->EndEditDatabase();
    const Testing::CTemporaryFolder other;
    const CPtr<ILanguageDatabase> writer = LoadedDatabase(other.Path());
    writer->BeginEditDatabase();
    AddCopy(*writer, L"German", L"Other");
    writer->EndEditDatabase();

    CSink sink(database);
    const auto expectUnchanged = [&] {
        EXPECT_EQ(database->GetDatabaseFolder(), folder.Path());
        EXPECT_TRUE(database->IsReadOnly());
        EXPECT_EQ(UserLanguages(*database), TNames{ L"@Mine" });
    };
    sink.OnBefore = [] { Brv::ThrowUserException(); };
    expectUserException([&] { database->LoadDatabase(other.Path()); });
    expectUnchanged();
    sink.OnBefore = [] {};
    // By now the new languages are announced as being in place, so the load has to be undone:
    // folder, read-only state and languages must be the earlier ones.
    sink.OnAfter = [] { Brv::ThrowUserException(); };
    expectUserException([&] { database->LoadDatabase(other.Path()); });
    expectUnchanged();
    sink.OnAfter = [] {};

    sink.Events.clear();
    const std::string bytes = Testing::ReadBytes(other / L"textlang.dat");
    Testing::WriteBytes(other / L"textlang.dat", bytes.substr(0, bytes.size() / 2));
    EXPECT_FILE_ERROR(database->LoadDatabase(other.Path()), Brv::CFileException::EndOfFile);
    EXPECT_CHECK(database->LoadDatabase(other / L"missing"), ERR_EN_CANT_OPEN_LANGUAGE_DATABASE);
    expectUnchanged();
    // Half a file and a missing folder are both found out before a change is announced, so the
    // sink hears of neither.
    EXPECT_TRUE(sink.Events.empty());

    // Bytes after the end of the database are passed over, while missing ones are an error.
    Testing::WriteBytes(other / L"textlang.dat", bytes + "left of a longer database");
    database->LoadDatabase(other.Path());
    EXPECT_EQ(UserLanguages(*database), TNames{ L"@Other" });
}

TEST_F(DatabaseTest, IsEditedByOneProcessAtATime)
{
    const auto edit = [&](const wchar_t* name) {
        return succeedsElsewhere([&] {
            const CPtr<ILanguageDatabase> another = LoadedDatabase(folder.Path());
            another->BeginEditDatabase();
            AddCopy(*another, L"English", name);
            another->EndEditDatabase();
        });
    };
    // The database of this process is still being edited, so another process is refused until
    // EndEditDatabase below.
    EXPECT_FALSE(edit(L"Theirs"));
    // Reading goes on beside it.
    EXPECT_TRUE(succeedsElsewhere([&] { LoadedDatabase(folder.Path()); }));
    AddCopy(*database, L"English", L"Mine");
    database->EndEditDatabase();
    EXPECT_TRUE(edit(L"Theirs"));
    database->LoadDatabase(folder.Path());
    EXPECT_EQ(UserLanguages(*database), (TNames{ L"@Mine", L"@Theirs" }));
}

TEST_F(DatabaseTest, KeepsWhatAnotherHasSavedMeanwhile)
{
    AddCopy(*database, L"English", L"Mine");
    database->EndEditDatabase();
    const CPtr<ILanguageDatabase> another = LoadedDatabase(folder.Path());
    another->BeginEditDatabase();
    AddCopy(*another, L"English", L"Theirs");
    another->EndEditDatabase();

    CSink sink(database);
    database->BeginEditDatabase();
    // Beginning an edit first takes over what others have saved since: "Theirs" turns 7 languages
    // into 8.
    EXPECT_EQ(sink.Events, (TNames{ L"before 7 languages", L"after 8 languages" }));
    AddCopy(*database, L"English", L"New");
    saveAndEdit();
    EXPECT_EQ(sink.Events.size(), 4u) << "own edits are not taken over";
    database->EndEditDatabase();
    EXPECT_EQ(UserLanguages(*LoadedDatabase(folder.Path())), (TNames{ L"@Mine", L"@New", L"@Theirs" }));

    another->DeleteAll();
    database->BeginEditDatabase();
    // The file decides: once another has emptied it, "@Mine" and "@New" go from memory too and are
    // not written back.
    EXPECT_EQ(allNames(*database), predefinedNames);
}

// Whoever edits makes a folder, which only one can.
TEST_F(DatabaseTest, IsNeverEditedByTwoThatBeginAtOnce)
{
    constexpr int processes = 3;
    constexpr int edits = 40;
    // The edit has to end before the processes are made, or each would start with a copy of an
    // open edit and could not begin its own.
    database->EndEditDatabase();
    const std::string sign = Brv::FileSystem::NativePath(folder / L"edited").Ptr();
    for (int i = 0; i < processes; i++) {
        // The parent goes on to start the next process. A child does its edits and leaves by
        // _exit, so it makes no children itself.
        if (fork() != 0) {
            continue;
        }
        // Counts finished edits, so a refused beginning is tried again until this process has done
        // its 40. Three processes make 120 in the same folder.
        for (int done = 0; done < edits;) {
            try {
                database->BeginEditDatabase();
            } catch (Brv::CCheckException* exception) {
                // The exception is thrown as a pointer, so whoever catches it and goes on has to
                // delete it.
                exception->Delete();
                continue;
            }
            // mkdir fails when the folder is already there, so a second editor at the same moment
            // would show as a failure. The folder is removed before the edit ends, or the next
            // editor would find it.
            const bool isAlone = mkdir(sign.c_str(), 0777) == 0 && rmdir(sign.c_str()) == 0;
            try {
                database->EndEditDatabase();
            } catch (Brv::CException*) {
                _exit(2);
            }
            if (!isAlone) {
                _exit(1);
            }
            done++;
        }
        _exit(0);
    }
    int status = 0;
    // Once no child is left, wait gives -1 and the loop ends.
    while (wait(&status) > 0) {
        EXPECT_EQ(status, 0);
    }
}

TEST_F(DatabaseTest, BeginsToEditOnlyWhatItCanSave)
{
    database->EndEditDatabase();
    const auto canBegin = [&] {
        // The rights are given up in the child, so the test itself keeps its own for the changes
        // below.
        return succeedsElsewhere([&] {
            // For root there are no rights.
            if (getuid() == 0 && setuid(65534) != 0) {
                Brv::ThrowUserException();
            }
            // The temporary database is released at the end of this statement, which gives up the
            // edit, so a try that succeeds doesn't hinder the next one.
            LoadedDatabase(folder.Path())->BeginEditDatabase();
        });
    };
    setRights(folder / L"textlang.dat", 0666);
    // The file itself may be written by everyone, but not the folder, and editing has to make
    // entries there.
    setRights(folder.Path(), 0555);
    EXPECT_FALSE(canBegin());
    setRights(folder.Path(), 0777);
    EXPECT_TRUE(canBegin());

    // Nobody else may write to what a program has left that was killed.
    const CUnicodeString remains = folder / L"textlang.dat.new";
    {
        const Brv::CFile writer(remains, Brv::CFile::WriteEmptied);
        setRights(remains, 0444);
        EXPECT_FALSE(canBegin()) << "it is still being written";
        EXPECT_TRUE(Brv::FileSystem::AccessFile(remains, Brv::FileSystem::FileExists));
    }
    // The file is still read-only, but its writer is gone. On POSIX systems removing a file takes
    // rights to its folder and not to the file, so the remains can be cleared away.
    EXPECT_TRUE(canBegin());
}

TEST_F(DatabaseTest, IsSavedWhereALinkLeads)
{
    database->EndEditDatabase();
    const Testing::CTemporaryFolder linked;
    std::filesystem::create_symlink(Brv::FileSystem::NativePath(folder / L"textlang.dat").Ptr(),
        Brv::FileSystem::NativePath(linked / L"textlang.dat").Ptr());
    const CPtr<ILanguageDatabase> another = LoadedDatabase(linked.Path());
    another->BeginEditDatabase();
    // The two databases name different folders but reach the same file, so the edit has to be
    // guarded where the link leads. A guard beside the link would let both begin.
    EXPECT_CHECK(database->BeginEditDatabase(), ERR_EN_CANT_OPEN_LANGUAGE_DATABASE);
    AddCopy(*another, L"English", L"Mine");
    another->EndEditDatabase();
    // Read through the real folder: had the save put a new file in place of the link, "@Mine"
    // would be missing here.
    EXPECT_EQ(UserLanguages(*LoadedDatabase(folder.Path())), TNames{ L"@Mine" });
}

TEST_F(DatabaseTest, KeepsItsEditsWhenAReaderIsInTheWay)
{
    AddWithWords(*database, L"Mine", { L"word" });
    {
        const Brv::CFile reader(folder / L"textlang.dat", Brv::CFile::ReadExisting);
        EXPECT_CHECK(database->EndEditDatabase(), ERR_EN_CANT_OPEN_LANGUAGE_DATABASE);
    }
    // The edit is over although the save failed, but the languages stay in memory. The next pair
    // of calls saves them, now that the reader is closed, and the dictionary must have outlasted
    // the failed attempt as well.
    EXPECT_TRUE(database->IsReadOnly());
    database->BeginEditDatabase();
    database->EndEditDatabase();
    const CPtr<ILanguageDatabase> again = LoadedDatabase(folder.Path());
    EXPECT_EQ(WordsOf(*Simple(Find(*again, L"@Mine"))->GetUserDictionary()), Testing::TWords{ L"word" });
}

TEST_F(DatabaseTest, LanguagesOutliveTheDatabase)
{
    const CPtr<IStdLanguage> copy = CopyOf(*database, L"English", L"Mine");
    const CPtr<IStdLanguages> languages = database->Languages();
    database->EndEditDatabase();
    database = nullptr;
    EXPECT_EQ(copy->ExternalName(), L"Mine");
    // What the copy holds itself can still be read, as its name above; a call that needs the
    // database raises an internal error once that is gone.
    EXPECT_INTERNAL_ERROR_IN(copy->LanguageDatabase(), L"LanguageDatabase/StdLanguage");
    EXPECT_INTERNAL_ERROR_IN(languages->Delete(0), L"LanguageDatabase/StdLanguages");
}

// The file of a database with a language of each kind, whose letters are few and its own.
TEST_F(DatabaseTest, KeepsTheFormOfItsFile)
{
    const CPtr<IStdLanguage> simple = CopyOf(*database, L"Basque", L"Codes; old");
    // Gives each set its own number as its letters, so two sets exchanged in the file would change
    // the bytes.
    for (int set = SLS_Alphabet; set <= SLS_Common; set++) {
        Simple(simple)->SetLetterSet(static_cast<TStdSimpleLanguageLetterSet>(set), std::to_wstring(set).c_str());
    }
    Simple(simple)->SetRegularExpression(L"[0-9]+");
    simple->SetProhibitingRegularExpression(L"00");
    Brv::CheckedCast<IPropertySet>(simple.Ptr())->SetProperty(L"number", Testing::NewInt(1));
    database->Languages()->Add(simple);
    const CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
    group->SetExternalName(L"Group");
    // The internal name is "@" and the external name with its semicolon, U+003B, written as %003B.
    // That language was added above, so the group has its member.
    Group(group)->Add(L"@Codes%003B old");
    Group(group)->SetLetterSet(SGS_Prefixes, L"(");
    database->Languages()->Add(group);
    Brv::CheckedCast<IPropertySet>(database.Ptr())->SetProperty(L"number", Testing::NewInt(7));
    database->EndEditDatabase();

    const std::string file = Testing::ReadBytes(folder / L"textlang.dat");
    const Testing::CBytes bytes(file.begin(), file.end());
    Testing::ExpectGolden("LanguageDatabase", bytes);
    const CPtr<ILanguageDatabase> copy = NewDatabase();
    Testing::LoadWith(bytes, [&](Brv::CArchive& archive) { copy->Serialize(archive); });
    // Storing what was just loaded gives the same bytes, so nothing in the file is lost on the way
    // through memory.
    EXPECT_EQ(Testing::StoreWith([&](Brv::CArchive& archive) { copy->Serialize(archive); }), bytes);

    // Each damaged form is loaded into a new database, so that one failed load can't influence the
    // next.
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        const CPtr<ILanguageDatabase> damaged = NewDatabase();
        damaged->Serialize(archive);
    });
}
