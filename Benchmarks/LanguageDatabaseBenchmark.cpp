// Language databases of 10 and 1,000 user languages, beside writing and reading a plain file of the
// same size; the import of a million words; expressions on outside text, which must stay linear.

#include "Interfaces/RegularExpressions.h"
#include "LanguageDatabase/EnumCustomDictionaryWords.h"
#include "LanguageDatabase/ILanguageDatabase.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

// Times language databases kept in a temporary folder: making, opening, searching and saving them,
// importing a word list, and checking texts and expressions. Each folder is a fresh directory that
// is deleted with its object; where a benchmark holds a folder and a database, the folder is
// declared first and so outlives the database. makeDatabase opens an empty folder and adds
// numbered user languages within one edit. It is the measured work of one benchmark and the
// preparation of others.
class CFolder {
public:
    CFolder()
    {
        path = (std::filesystem::temp_directory_path() / "benchmark-XXXXXX").string();
        // mkdtemp replaces the six X in place, so the path must be writable, and afterwards it
        // holds the real name.
        if (mkdtemp(path.data()) == nullptr) {
            std::abort();
        }
    }
    ~CFolder() { std::filesystem::remove_all(path); }
    // A copy would delete the same directory a second time, perhaps while the other object still
    // needs it.
    CFolder(const CFolder&) = delete;
    CFolder& operator=(const CFolder&) = delete;

    CUnicodeString Path() const { return CUnicodeString(path.c_str(), 0); }

private:
    std::string path;
};

CUnicodeString languageName(long long number)
{
    return (L"Language " + std::to_wstring(number)).c_str();
}

CPtr<ILanguageDatabase> openDatabase(const CFolder& folder)
{
    CPtr<ILanguageDatabase> database = Brv::CreateObject<ILanguageDatabase>(L"LanguageDatabase");
    database->LoadDatabase(folder.Path());
    return database;
}

// The copy is only named here, not added to the database; callers pass it to Add or Replace, or
// use it alone as checkExpression does.
CPtr<IStdLanguage> newLanguage(ILanguageDatabase& database, long long number)
{
    const int english = database.Languages()->FindIndexByInternalName(L"English");
    CPtr<IStdLanguage> language = database.Languages()->Item(english)->CreateEditableUserCopy();
    language->SetExternalName(languageName(number));
    return language;
}

CPtr<ILanguageDatabase> makeDatabase(const CFolder& folder, long long count)
{
    CPtr<ILanguageDatabase> database = openDatabase(folder);
    // One edit spans all the additions, so the cost of ending an edit is paid once and not for
    // each language.
    database->BeginEditDatabase();
    for (long long i = 0; i < count; i++) {
        database->Languages()->Add(newLanguage(*database, i));
    }
    database->EndEditDatabase();
    return database;
}

void makeLanguages(benchmark::State& state)
{
    for (auto _ : state) {
        // Making and deleting the folder falls within the timed loop, along with the database.
        const CFolder folder;
        benchmark::DoNotOptimize(makeDatabase(folder, state.range(0)));
    }
}

void openLanguages(benchmark::State& state)
{
    const CFolder folder;
    // The returned database is dropped at once; only the files in the folder stay for the loop to
    // open.
    makeDatabase(folder, state.range(0));
    for (auto _ : state) {
        benchmark::DoNotOptimize(openDatabase(folder));
    }
    const CUnicodeString file = Brv::FileSystem::Merge(folder.Path(), L"textlang.dat");
    // Read after the loop, so it adds nothing to the time; it gives the size to compare with the
    // plain file.
    state.counters["bytes"] = Brv::CFile(file, Brv::CFile::ReadExisting).GetLength();
}

void findLanguage(benchmark::State& state)
{
    const CFolder folder;
    const CPtr<ILanguageDatabase> database = makeDatabase(folder, state.range(0));
    // The internal name is the external one with "@" in front. With 1000 languages, numbered from
    // 0, this looks for "@Language 500" in the middle.
    const CUnicodeString name = L"@" + languageName(state.range(0) / 2);
    for (auto _ : state) {
        benchmark::DoNotOptimize(database->Languages()->FindIndexByInternalName(name));
    }
}

void replaceLanguageAndSave(benchmark::State& state)
{
    const CFolder folder;
    const CPtr<ILanguageDatabase> database = makeDatabase(folder, state.range(0));
    for (auto _ : state) {
        database->BeginEditDatabase();
        const CPtr<IStdLanguage> language = newLanguage(*database, 0);
        // The new copy bears the same name as the one it replaces, so the next iteration finds it
        // again and the number of languages stays the same.
        database->Languages()->Replace(database->Languages()->FindIndexByInternalName(L"@" + languageName(0)), language);
        database->EndEditDatabase();
    }
}

void writeAndReadPlainFile(benchmark::State& state)
{
    const CFolder folder;
    const CUnicodeString path = Brv::FileSystem::Merge(folder.Path(), L"file");
    // One buffer serves for writing and reading, so no allocation of it is timed.
    std::string bytes(state.range(0), 'x');
    for (auto _ : state) {
        Brv::CFile file(path, Brv::CFile::WriteEmptied);
        file.Write(bytes.data(), static_cast<int>(bytes.size()));
        file.Flush();
        file.Close();
        file.Open(path, Brv::CFile::ReadExisting);
        file.Read(bytes.data(), static_cast<int>(bytes.size()));
    }
}

// All words in lines of ten, or in one line.
void importWords(benchmark::State& state)
{
    constexpr int count = 1'000'000;
    const CFolder folder;
    const CUnicodeString path = Brv::FileSystem::Merge(folder.Path(), L"words");
    {
        // The enclosing block ends the stream's life, which flushes and closes the file before the
        // import reads it.
        std::ofstream file(Brv::FileSystem::NativePath(path).Ptr());
        for (int i = 0; i < count; i++) {
            // With 10 the first line ends after word9, as (9 + 1) % 10 is 0. With 1,000,000 only
            // the last word is followed by a line break.
            file << "word" << i << ((i + 1) % state.range(0) == 0 ? '\n' : ' ');
        }
    }
    const CPtr<ILanguageDatabase> database = Brv::CreateObject<ILanguageDatabase>(L"LanguageDatabase");
    for (auto _ : state) {
        database->SetWordCustomDictionary(path);
    }
    database->SetWordCustomDictionary(L"");
    state.SetItemsProcessed(state.iterations() * count);
}

// An expression that a backtracking matcher would try in all ways.
void checkText(benchmark::State& state)
{
    const CPtr<IRegExpChecker> checker = CreateRegExpChecker(L"(a*)*(a|aa)+b", REF_Standard);
    // The text has no b, which the expression demands at its end, so no match exists and the
    // checker can't stop early at a success.
    const std::wstring text(state.range(0), L'a');
    for (auto _ : state) {
        benchmark::DoNotOptimize(checker->Check(text.data(), static_cast<int>(text.size())));
    }
    // Counted in characters: if the time is linear, the rate stays about the same for both
    // lengths.
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void checkExpression(benchmark::State& state)
{
    const CPtr<ILanguageDatabase> database = Brv::CreateObject<ILanguageDatabase>(L"LanguageDatabase");
    const CPtr<IStdLanguage> language = newLanguage(*database, 0);
    std::wstring expression;
    // Whole groups of 12 characters are added, so the length may pass the argument: 10,000 gives
    // 834 groups, or 10,008 characters. The rate below therefore uses the real length.
    while (static_cast<long long>(expression.size()) < state.range(0)) {
        expression += L"(ab|[c-e]*)+";
    }
    auto* const simpleLanguage = Brv::CheckedCast<IStdSimpleLanguage>(language.Ptr());
    simpleLanguage->SetRegularExpression(expression.c_str());
    for (auto _ : state) {
        benchmark::DoNotOptimize(simpleLanguage->CheckRegularExpression());
    }
    state.SetItemsProcessed(state.iterations() * static_cast<long long>(expression.size()));
}

BENCHMARK(makeLanguages)->Arg(10)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(openLanguages)->Arg(10)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(findLanguage)->Arg(10)->Arg(1000);
BENCHMARK(replaceLanguageAndSave)->Arg(10)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(writeAndReadPlainFile)->Arg(20'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(importWords)->Arg(10)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(checkText)->Arg(10'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(checkExpression)->Arg(10'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);

} // namespace
