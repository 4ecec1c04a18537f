// Whatever fails while a database is edited and saved: its folder holds all languages and words as
// they were before, or all as they are after.

#include "LanguageDatabase/DatabaseTest.h"
#include "Support/Bytes.h"
#include "Support/FailingDisk.h"
#include "Support/FailingMemory.h"

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <functional>
#include <map>
#include <random>
#include <thread>

namespace {

// The words of each user language.
using TContent = std::map<std::wstring, Testing::TWords>;

// Loads the folder afresh, so the result tells what is on the disk and not what some database
// still has in memory.
TContent contentOf(const CUnicodeString& folder)
{
    const CPtr<ILanguageDatabase> database = LoadedDatabase(folder);
    TContent content;
    for (const std::wstring& name : UserLanguages(*database)) {
        content[name] = Testing::ReadDictionary(DictionaryPath(Find(*database, name.c_str())));
    }
    return content;
}

void replaceWords(ILanguageDatabase& database, const wchar_t* name, const Testing::TWords& words)
{
    // The name must begin with "@", which "name + 1" skips because a copy is given its external
    // name; left in, the sign would be escaped into the new name. The words are written before
    // Replace, so the collection takes over a language that is already complete.
    const int index = database.Languages()->FindIndexByInternalName(name);
    const CPtr<IStdLanguage> copy = CopyOf(database, name, name + 1);
    Testing::WriteDictionary(DictionaryPath(copy), 0x0409, words);
    database.Languages()->Replace(index, copy);
}

void copyFolder(const CUnicodeString& from, const CUnicodeString& to)
{
    const std::filesystem::path target = Brv::FileSystem::NativePath(to).Ptr();
    // Without this, files left by the failed round before would mix with the fresh copy.
    std::filesystem::remove_all(target);
    // Without further options this copies the files directly in the folder and no subfolders, so
    // the database folder has to be flat.
    std::filesystem::copy(Brv::FileSystem::NativePath(from).Ptr(), target);
}

// False when a system call or an allocation failed.
bool succeeds(const std::function<void()>& action)
{
    try {
        action();
        return true;
    } catch (Brv::CException* exception) {
        // Exceptions of this library are thrown as pointers, and whoever catches one has to delete
        // it. Those of other kinds pass through and fail the test.
        exception->Delete();
        return false;
    }
}

// Runs the change on copies of a folder, on each with the next failure of the disk.
void expectWholeOrNothing(
    const CUnicodeString& folder, const std::function<void(ILanguageDatabase&)>& change, const TContent& after)
{
    // The original folder is only read, so each round starts from the same content, and the caller
    // can use the folder again afterwards.
    const TContent before = contentOf(folder);
    const Testing::CTemporaryFolder copy;
    bool hasFailed = true;
    int failing = 0;
    // Round n lets the n-th change of the disk fail, and the first round without a failure is the
    // last. A save of eight changes thus takes nine rounds.
    while (hasFailed) {
        failing++;
        copyFolder(folder, copy.Path());
        bool isSaved = false;
        {
            // Loaded before the disk starts to fail, so that loading doesn't use up the count. At
            // the end of the block the failing disk goes first, and both the closing of the
            // database and the reading below meet a working one.
            const CPtr<ILanguageDatabase> database = LoadedDatabase(copy.Path());
            const Testing::CFailingDisk disk(failing);
            isSaved = succeeds([&] { change(*database); });
            hasFailed = disk.HasFailed();
        }
        const TContent now = contentOf(copy.Path());
        // New content is right even after a reported failure, which may come once the save has
        // taken effect. Old content is right only if the failure was reported; otherwise the
        // caller would believe in a save that was lost.
        ASSERT_TRUE(now == after || (now == before && !isSaved)) << "change " << failing << " of the disk failed";
    }
    // Guards the test itself: if no failure ever struck, the loop would end after one round and
    // prove nothing. More than five means that at least five rounds failed.
    EXPECT_GT(failing, 5);
}

} // namespace

TEST_F(DatabaseTest, SurvivesEachFailureOfTheDisk)
{
    // One language to replace, one to delete and one to leave alone; the change also adds a
    // fourth.
    AddWithWords(*database, L"Changed", { L"old" });
    AddWithWords(*database, L"Deleted", { L"deleted" });
    AddWithWords(*database, L"Kept", { L"kept" });
    database->EndEditDatabase();
    expectWholeOrNothing(folder.Path(), [](ILanguageDatabase& edited) {
        edited.BeginEditDatabase();
        replaceWords(edited, L"@Changed", { L"new", L"old" });
        edited.Languages()->Delete(edited.Languages()->FindIndexByInternalName(L"@Deleted"));
        AddWithWords(edited, L"Added", { L"added" });
        edited.EndEditDatabase();
    }, { { L"@Added", { L"added" } }, { L"@Changed", { L"new", L"old" } }, { L"@Kept", { L"kept" } } });

    // A whole folder that arrives is one change too.
    const Testing::CTemporaryFolder other;
    const CPtr<ILanguageDatabase> sender = LoadedDatabase(other.Path());
    sender->BeginEditDatabase();
    AddWithWords(*sender, L"Changed", { L"theirs" });
    sender->EndEditDatabase();
    // Stored once, outside the rounds, so the sender's work isn't counted among the changes that
    // fail.
    const Testing::CBytes carried = Testing::StoreWith([&](Brv::CArchive& archive) { sender->SerializeToStream(archive); });
    // What arrives replaces everything: "@Kept" and "@Deleted" go too, and "@Changed" has the
    // sender's words. The folder still has its first content because the rounds above ran on
    // copies.
    expectWholeOrNothing(folder.Path(), [&](ILanguageDatabase& receiver) {
        Testing::LoadWith(carried, [&](Brv::CArchive& archive) { receiver.SerializeToStream(archive); });
    }, { { L"@Changed", { L"theirs" } } });
}

TEST_F(DatabaseTest, SurvivesEachFailureOfMemoryWhileItIsLoaded)
{
    AddCopy(*database, L"Basque", L"Mine");
    database->EndEditDatabase();
    const Testing::CTemporaryFolder other;
    const CPtr<ILanguageDatabase> writer = LoadedDatabase(other.Path());
    writer->BeginEditDatabase();
    AddCopy(*writer, L"Basque", L"Other");
    writer->EndEditDatabase();
    Testing::ExpectSurvivesFailingMemory([&](const Testing::TAttempt& attempt) {
        // Loaded outside the attempt, so each try starts with the first folder and tests nothing
        // but the switch to the other.
        const CPtr<ILanguageDatabase> loaded = LoadedDatabase(folder.Path());
        attempt([&] { loaded->LoadDatabase(other.Path()); });
        EXPECT_TRUE(loaded->IsReadOnly());
        // Folder and languages must change together. After a failure it is the first folder with
        // "@Mine", otherwise the other with "@Other", and no mixture.
        const bool isOther = loaded->GetDatabaseFolder() == other.Path();
        EXPECT_EQ(UserLanguages(*loaded), TNames{ isOther ? L"@Other" : L"@Mine" });
    });
}

TEST_F(DatabaseTest, SurvivesEachFailureOfMemoryWhileItIsSaved)
{
    AddWithWords(*database, L"Changed", { L"old" });
    saveAndEdit();
    // The bytes of this file tell whether a save that reported a failure has taken effect
    // nevertheless.
    const std::string before = Testing::ReadBytes(folder / L"textlang.dat");
    replaceWords(*database, L"@Changed", { L"new" });
    for (int failing = 1;; failing++) {
        // A failed save may have closed the edit, so it is opened again. The words are not
        // replaced a second time: the change has to outlast the failed rounds.
        if (database->IsReadOnly()) {
            database->BeginEditDatabase();
        }
        Testing::CFailingMemory memory(failing);
        const bool isSaved = succeeds([&] {
            // Lives inside the action, so the usual memory is back before the exception is caught
            // and the file is read.
            const Brv::CMemoryManagerSwitcher switcher(&memory);
            database->EndEditDatabase();
        });
        if (isSaved) {
            break;
        }
        const std::string now = Testing::ReadBytes(folder / L"textlang.dat");
        if (now != before) {
            // Only the tidying up behind the save has failed.
            break;
        }
    }
    EXPECT_EQ(contentOf(folder.Path())[L"@Changed"], Testing::TWords{ L"new" });
}

// The dictionaries come from another folder; what can't be added leaves none of them here.
TEST_F(DatabaseTest, ALanguageThatCannotBeAddedLeavesNoFiles)
{
    AddCopy(*database, L"English", L"Mine");
    const Testing::CTemporaryFolder otherFolder;
    const CPtr<ILanguageDatabase> other = LoadedDatabase(otherFolder.Path());
    other->BeginEditDatabase();
    const CPtr<IStdLanguage> language = CopyOf(*other, L"English", L"Theirs");
    language->SetUseProhibitingDictionary(true);
    Simple(language)->SetUserDefinedDictionary();
    Testing::WriteDictionary(DictionaryPath(language), 0x0409, { L"theirs" });

    // Works only while no other language here has a dictionary file, which is why "@Mine" is a
    // plain copy that keeps the predefined dictionary.
    const auto hasFiles = [&] {
        Brv::CArray<CUnicodeString> names;
        Brv::FileSystem::GetFilesInDir(folder.Path(), L"*.qlx", names);
        return !names.IsEmpty();
    };
    const auto add = [&] { return succeeds([&] { database->Languages()->Add(language); }); };
    // The name is taken, so Add refuses the language with disk and memory both working.
    language->SetExternalName(L"Mine");
    EXPECT_FALSE(add());
    EXPECT_FALSE(hasFiles());
    language->SetExternalName(L"Theirs");
    for (const bool isDisk : { true, false }) {
        bool isAdded = false;
        for (int failing = 1; !isAdded; failing++) {
            if (isDisk) {
                const Testing::CFailingDisk disk(failing);
                isAdded = add();
            } else {
                Testing::CFailingMemory memory(failing);
                const Brv::CMemoryManagerSwitcher switcher(&memory);
                isAdded = add();
            }
            // The collection decides and not the result of add, which may report a failure
            // although the language is in. What counts is that files and language are there
            // together or not at all.
            const bool isThere = Find(*database, L"@Theirs") != nullptr;
            ASSERT_EQ(hasFiles(), isThere) << (isDisk ? "change of the disk " : "allocation ") << failing;
            isAdded = isThere;
        }
        // Deleted and saved, so that the rounds with failing memory start without files again.
        database->Languages()->Delete(database->Languages()->FindIndexByInternalName(L"@Theirs"));
        saveAndEdit();
    }
}

TEST_F(DatabaseTest, GroupsStayWholeWhenMemoryFails)
{
    AddCopy(*database, L"Basque", L"A");
    AddCopy(*database, L"Basque", L"B");
    // Two groups with the same members, so that a failure between updating one and the other would
    // show.
    for (const wchar_t* const name : { L"G1", L"G2" }) {
        const CPtr<IStdLanguage> group = database->CreateGroupEditableLanguage();
        group->SetExternalName(name);
        Group(group)->Add(L"@A");
        Group(group)->Add(L"@B");
        database->Languages()->Add(group);
    }
    bool hasFailed = true;
    for (int failing = 1; hasFailed; failing++) {
        // Swaps "@A" and "@C" back and forth, so a round can start from whatever the last one
        // left, whether it failed or not.
        const bool isC = Find(*database, L"@C") != nullptr;
        const int index = database->Languages()->FindIndexByInternalName(isC ? L"@C" : L"@A");
        const CPtr<IStdLanguage> copy = CopyOf(*database, L"Basque", isC ? L"A" : L"C");
        // Starts after the lookup and the copy, so the count covers the replacement alone.
        Testing::CFailingMemory memory(failing);
        succeeds([&] {
            const Brv::CMemoryManagerSwitcher switcher(&memory);
            database->Languages()->Replace(index, copy);
        });
        hasFailed = memory.HasFailed();
        // Either outcome is allowed, but both groups must name the language that is there. An
        // update that reached only "@G1" would leave "@G2" with a member that is gone.
        const wchar_t* const present = Find(*database, L"@C") != nullptr ? L"@C" : L"@A";
        for (const wchar_t* const name : { L"@G1", L"@G2" }) {
            const TNames members = MembersOf(Group(Find(*database, name)));
            ASSERT_EQ(members.size(), 2u) << "allocation " << failing;
            ASSERT_TRUE(members[0] == present || members[1] == present) << "allocation " << failing;
        }
    }
}

// A process edits without end, each time a number in two places, and is killed somewhere in its
// second edit or the third.
TEST_F(DatabaseTest, SurvivesTheEndOfAProcess)
{
    constexpr int kills = 15;
    AddWithWords(*database, L"Number", { L"0" });
    database->EndEditDatabase();
    // The fixed seed repeats the same draws in each run; the moments of the kills still vary with
    // the clock.
    std::mt19937 random(20261225);
    int last = 0;
    for (int i = 0; i < kills; i++) {
        int saved[2] = {};
        // The child sends one byte after each finished save, which tells the parent when the first
        // is done.
        ASSERT_EQ(pipe(saved), 0);
        const pid_t child = fork();
        // The child doesn't leave this block except by being killed or through _exit, so it can't
        // run on into the rest of the test as a second copy of it.
        if (child == 0) {
            const CPtr<ILanguageDatabase> edited = LoadedDatabase(folder.Path());
            // Goes on from the last number found, so numbers rise across all kills and an old
            // state can't pass for a new one.
            for (int number = last + 1;; number++) {
                edited->BeginEditDatabase();
                const std::wstring text = std::to_wstring(number);
                const CPtr<IStdLanguage> copy = CopyOf(*edited, L"@Number", L"Number");
                // The number goes into the language record here and into the dictionary file
                // below. If the two differ after a kill, the folder holds half a save.
                copy->SetProhibitingRegularExpression(text.c_str());
                Testing::WriteDictionary(DictionaryPath(copy), 0x0409, { text });
                edited->Languages()->Replace(edited->Languages()->FindIndexByInternalName(L"@Number"), copy);
                edited->EndEditDatabase();
                if (write(saved[1], "s", 1) != 1) {
                    _exit(1);
                }
            }
        }
        // With the parent's writing end closed, read returns 0 if the child dies before its first
        // byte, instead of waiting forever.
        close(saved[1]);
        const auto start = std::chrono::steady_clock::now();
        char byte = 0;
        EXPECT_EQ(read(saved[0], &byte, 1), 1);
        // Waits between 0 and 1.98 times as long as loading and the first edit took: after 20 ms,
        // a draw of 75 gives 30 ms.
        std::this_thread::sleep_for((std::chrono::steady_clock::now() - start) * (random() % 100) / 50);
        kill(child, SIGKILL);
        // The child must be gone before the folder is read, and waiting also clears its entry from
        // the process table.
        waitpid(child, nullptr, 0);
        close(saved[0]);

        database->LoadDatabase(folder.Path());
        ASSERT_EQ(UserLanguages(*database), TNames{ L"@Number" });
        IStdLanguage* const language = Find(*database, L"@Number");
        const Testing::TWords words = Testing::ReadDictionary(DictionaryPath(language));
        ASSERT_EQ(words.size(), 1u);
        const int number = std::stoi(words[0]);
        // At least one save was finished, so the number must have risen. If the last was 4 and the
        // child died while saving 6, both 5 and 6 are right, and 4 would be a lost save.
        ASSERT_GT(number, last);
        ASSERT_EQ(language->GetProhibitingRegularExpression(), words[0].c_str());
        last = number;
    }
}
