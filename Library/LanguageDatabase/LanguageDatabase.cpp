/*
 * Keeps the languages of a database in memory and moves them to and from its file. Loading,
 * detaching and clearing build the new content with makeContent, which swaps an empty content in,
 * fills it and swaps it out again; the result is then swapped in between two notifications. A set
 * folder with a closed file means read-only, so the file must be open while languages are built
 * for a folder. Editing runs from BeginEditDatabase, which first takes in what others have saved,
 * to EndEditDatabase, which writes a whole new file. A digest of the file tells whether somebody
 * else has changed it.
 */
#include "LanguageDatabase/LanguageDatabase.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/MemoryArchive.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/StdGroupLanguage.h"
#include "LanguageDatabase/StdSimpleLanguage.h"
#include "ObjectLibrary/FileReplacement.h"

#include <algorithm>
#include <utility>

using Brv::CFile;
using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/LanguageDatabaseImpl";
constexpr int currentVersion = 0;

const Brv::CClassRegistrar<CLanguageDatabase> registrar(L"LanguageDatabase");

} // namespace

CLanguageDatabase::CLanguageDatabase()
{
    // Set here and not in an initializer: the anchor behind Link() is declared after this member
    // and doesn't exist before the body runs.
    languages = new CStdLanguages(Link());
    initialize();
}

CLanguageDatabase::~CLanguageDatabase()
{
    // An exception that leaves a destructor ends the process, so the sinks are called inside
    // WarnOnError.
    Brv::WarnOnError([this] { SendGenericDeleteNotify(); });
}

CPtr<CStdLanguage> CLanguageDatabase::NewLanguage(TStdLanguageType type)
{
    // initialize() comes through here as well, so even predefined languages can't be made while
    // the database is read-only.
    Brv::Require(!IsReadOnly() && (type == SLT_Simple || type == SLT_Group), unitName);
    if (type == SLT_Group) {
        return new CStdGroupLanguage(this);
    }
    return new CStdSimpleLanguage(this);
}

CPtr<IStdLanguage> CLanguageDatabase::CreateGroupEditableLanguage()
{
    return NewLanguage(SLT_Group);
}

void CLanguageDatabase::DecrementEditableLanguagesCount()
{
    // Each call must pair with an earlier IncrementEditableLanguagesCount: from 0 the count goes
    // to -1 and the check fails.
    editableLanguagesCount--;
    Brv::Require(editableLanguagesCount >= 0, unitName);
}

void CLanguageDatabase::BeforeChange()
{
    Brv::Require(!IsReadOnly(), unitName);
    // Text languages in the cache were made from the old languages.
    languagesCache.Reset();
    SendGenericBeforeChangeNotify();
}

void CLanguageDatabase::AfterChange()
{
    Brv::Require(!IsReadOnly(), unitName);
    // Sinks may have asked for text languages before the change.
    languagesCache.Reset();
    // Before the sinks are told, so that they find dictionaries that fit the changed languages.
    editableDictionaries->Initialize(*this);
    SendGenericAfterChangeNotify();
}

// Its own inverse: a second call with the same content restores the first state, which is how the
// callers roll back. It must not throw, since it runs in their catch blocks. The open file, its
// digest and the new dictionaries are no part of the content and stay.
void CLanguageDatabase::swapContent(CContent& other) noexcept
{
    languagesCache.Reset();
    folder.Swap(other.Folder);
    if (other.HasProperties) {
        CPropertySetImpl::Swap(other.Properties);
    }
    languages->Swap(other.Languages);
    editableDictionaries->Swap(other.EditableDictionaries);
    std::swap(predefinedVisibility, other.PredefinedVisibility);
    std::swap(standardDictionaries, other.StandardDictionaries);
}

template<class TLoad>
void CLanguageDatabase::makeContent(CContent& content, const CUnicodeString& contentFolder, TLoad load)
{
    // Languages find each other through the database, so the new ones grow in the place of the old.
    content.Folder = contentFolder;
    // From here `content` holds the old state and the members an empty one. The folder was copied
    // before, because callers may pass the member `folder` itself, which this swap changes.
    swapContent(content);
    try {
        // Before `load`, which sets the visibility of predefined languages and so must find them
        // in place.
        initialize();
        load();
        editableDictionaries->Initialize(*this);
    } catch (...) {
        // Brings the old state back; the half-made one goes with `content`.
        swapContent(content);
        throw;
    }
    swapContent(content);
}

// The sinks hear of one change; when one of them fails, nothing has changed.
void CLanguageDatabase::showContent(CContent& content)
{
    BeforeChange();
    swapContent(content);
    try {
        // Not AfterChange(): makeContent has already initialized the dictionaries, and the swap
        // has reset the cache.
        SendGenericAfterChangeNotify();
    } catch (...) {
        swapContent(content);
        throw;
    }
}

void CLanguageDatabase::initialize()
{
    const CPtr<IPredefinedLanguages> predefined = Brv::CreateObject<IPredefinedLanguages>(L"PredefinedLanguages");
    for (int i = 0; i < predefined->Count(); i++) {
        Brv::CArray<CUnicodeString> groupedNames;
        predefined->Item(i)->GetGroupedLanguages(groupedNames);
        // A predefined language that names no others is a simple one; one with at least one name
        // is a group.
        const CPtr<CStdLanguage> language = NewLanguage(groupedNames.IsEmpty() ? SLT_Simple : SLT_Group);
        language->InitializeFromPredefined(predefined->Item(i));
        // Only after it has been filled, and before the collection gets it, where languages can't
        // be edited.
        language->MakeNonEditable();
        languages->InsertPredefined(language);
    }
    // Only after the loop, when all languages that the groups could name have been inserted.
    languages->DeleteIncompleteGroups();
    // Reads the finished collection, so it comes last.
    initializeStandardDictionaries();
}

// A file that can't be opened or locked is a message for the user.
template<class TAction>
void CLanguageDatabase::lockFile(TAction action)
{
    try {
        action();
    } catch (Brv::CFileException* exception) {
        // The exception is thrown as a pointer, so the handler has to free it.
        exception->Delete();
        abandonFile();
        Brv::GenerateCheck(ERR_EN_CANT_OPEN_LANGUAGE_DATABASE, L"", L"", L"");
    } catch (...) {
        abandonFile();
        throw;
    }
}

void CLanguageDatabase::openFile(const CUnicodeString& fileFolder, unsigned flags)
{
    Brv::Require(!databaseFile.IsOpen() && !fileFolder.IsEmpty(), unitName);
    lockFile([&] { databaseFile.Open(Brv::FileSystem::Merge(fileFolder, DATABASE_FILE_NAME), flags); });
}

// After a failure. New dictionaries stay, since the languages here may need them.
void CLanguageDatabase::abandonFile()
{
    // The next edit must collect the names in the folder afresh, since others may add files
    // meanwhile.
    newUserDictionaryGenerator = nullptr;
    databaseFile.Abort();
}

void CLanguageDatabase::LoadDatabase(const CUnicodeString& newFolder)
{
    // A database that is being edited can't be loaded over.
    Brv::Require(folder.IsEmpty() || IsReadOnly(), unitName);
    CContent content;
    openFile(newFolder, CFile::ReadOrCreate);
    try {
        // Taken from the same open file that is loaded next, so that the digest and the languages
        // belong together.
        const CMd5Digest digest = digestOfFile();
        const bool isEmpty = databaseFile.GetLength() == 0;
        // An empty file holds no properties, so the client's own stay. For a file of length 0,
        // loadFile reads nothing and only the predefined languages result.
        content.HasProperties = !isEmpty;
        makeContent(content, newFolder, [this] { loadFile(); });
        if (isEmpty) {
            // Of an empty folder nobody is told.
            swapContent(content);
        } else {
            showContent(content);
        }
        savedFile = digest;
        databaseFile.Close();
    } catch (...) {
        abandonFile();
        throw;
    }
}

CMd5Digest CLanguageDatabase::digestOfFile()
{
    CMd5HashAlgorithm md5;
    md5.ProcessFile(&databaseFile);
    // Hashing has read to the end, and loadFile starts at the current position.
    databaseFile.Seek(0, CFile::Begin);
    return md5.GetResult();
}

void CLanguageDatabase::loadFile()
{
    if (databaseFile.GetLength() > 0) {
        Brv::CArchive archive(&databaseFile, Brv::CArchive::Loading, Brv::MemoryArchiveBufferSize);
        load(archive);
        // What the file names is no longer new, even if it was made here under the same name.
        for (const CPtr<CUserDictionaryFile>& file : userDictionaries()) {
            file->Keep();
        }
    }
}

// Saving replaces the whole file: what others have saved since it was read must be here too.
void CLanguageDatabase::takeOverEdits()
{
    const CMd5Digest digest = digestOfFile();
    // Without a digest the languages here have edits that were never saved, and loading the file
    // would lose them. With an equal digest nobody has written since.
    if (!savedFile.has_value() || digest == *savedFile) {
        return;
    }
    CContent content;
    makeContent(content, folder, [this] { loadFile(); });
    // Set only after loading: until then the properties of the file had to be swapped in and out
    // with the rest, and now the swap leaves the client's own in place.
    content.HasProperties = false;
    showContent(content);
    savedFile = digest;
}

void CLanguageDatabase::BeginEditDatabase()
{
    Brv::Require(IsReadOnly(), unitName);
    // After any failure in the steps below lockFile closes the file, and the database is read-only
    // again.
    openFile(folder, CFile::WriteKeepingContents);
    lockFile([this] {
        // Readers may come in, other writers at no moment.
        databaseFile.ChangeLock(CFile::ReadOrCreate);
        // Where no new file can be made, the edits could not be saved.
        const Brv::CFileReplacement trial(databaseFile.GetFileName());
    });
    lockFile([this] { takeOverEdits(); });
}

void CLanguageDatabase::EndEditDatabase()
{
    Brv::Require(databaseFile.IsOpen(), unitName);
    // First of all, so that a failure of it leaves the database being edited.
    const Brv::CArray<unsigned char> bytes = Brv::StoreInMemory([this](Brv::CArchive& archive) { store(archive); });
    const Brv::CObjectArray<CUserDictionaryFile> dictionaries = userDictionaries();
    // From here until the new file is committed a failure leaves edits that no file has. Without a
    // digest the next BeginEditDatabase keeps them and doesn't load the file over them.
    savedFile.reset();
    lockFile([this] { databaseFile.ChangeLock(CFile::WriteKeepingContents); });
    try {
        Brv::CFileReplacement replacement(databaseFile.GetFileName());
        replacement.File().Write(bytes.Ptr(), bytes.Size());
        // Whatever fails from here on, the saved languages have their words.
        for (const CPtr<CUserDictionaryFile>& file : dictionaries) {
            file->Keep();
        }
        replacement.Commit();
        CMd5HashAlgorithm md5;
        // The digest of the bytes just written, so the next BeginEditDatabase finds the file
        // unchanged.
        md5.ProcessData(bytes.Ptr(), bytes.Size());
        savedFile = md5.GetResult();
    } catch (...) {
        abandonFile();
        throw;
    }
    databaseFile.Close();
    removeUnusedDictionaries();
}

void CLanguageDatabase::DetachDatabase()
{
    {
        // In a block of its own: after the swap it holds the old languages, and these must let go
        // of their dictionaries before the unused ones are removed.
        CContent content;
        content.HasProperties = false;
        makeContent(content, L"", [] {});
        // Only when the new content is ready, so that a failure above leaves the editing as it
        // was.
        abandonFile();
        // Not BeforeChange(): the file is closed and the folder still set, which counts as
        // read-only and would be refused.
        SendGenericBeforeChangeNotify();
        swapContent(content);
        SendGenericAfterChangeNotify();
    }
    // The old languages are gone.
    removeUnusedDictionaries();
}

void CLanguageDatabase::DeleteAll()
{
    CContent content;
    content.HasProperties = false;
    if (folder.IsEmpty()) {
        makeContent(content, folder, [] {});
        showContent(content);
        return;
    }
    // Needs a closed file, so this is refused while the database is edited.
    openFile(folder, CFile::WriteKeepingContents);
    try {
        makeContent(content, folder, [] {});
        BeforeChange();
        // After BeforeChange, so that a sink which fails there leaves the file untouched. From
        // here on there is no way back to the old content.
        databaseFile.SetLength(0);
        // The digest of no data, which is what digestOfFile gives for the emptied file.
        savedFile = CMd5HashAlgorithm().GetResult();
        swapContent(content);
        SendGenericAfterChangeNotify();
        databaseFile.Close();
    } catch (...) {
        abandonFile();
        throw;
    }
}

//   version 0 | properties | user languages
//     | each predefined language: internal name, 1 byte whether it is visible | empty name
void CLanguageDatabase::Serialize(Brv::CArchive& archive)
{
    if (archive.IsStoring()) {
        store(archive);
        return;
    }
    Brv::Require(!IsReadOnly(), unitName);
    CContent content;
    makeContent(content, folder, [&] { load(archive); });
    showContent(content);
}

void CLanguageDatabase::store(Brv::CArchive& archive)
{
    archive.SerializeVersion(currentVersion);
    CPropertySetImpl::Serialize(archive);
    languages->Store(archive);
    for (const CPtr<CStdLanguage>& language : languages->All()) {
        if (language->GetLanguageCategory() != SLC_User) {
            // Brings the map up to date with the languages. Names that no language has any more
            // keep their old entry and are written too.
            predefinedVisibility.Set(language->InternalName(), (language->GetAllAttributes() & IStdLanguage::Visible) != 0);
        }
    }
    Brv::CArray<CUnicodeString> names;
    for (int i = predefinedVisibility.GetFirstPosition(); i != Brv::NotFound; i = predefinedVisibility.GetNextPosition(i)) {
        names.Add(predefinedVisibility.GetKey(i));
    }
    // Makes the bytes independent of the order in the map, so that equal content gives an equal
    // digest.
    std::sort(names.begin(), names.end());
    for (const CUnicodeString& name : names) {
        archive << name << predefinedVisibility.Get(name);
    }
    archive << CUnicodeString();
}

void CLanguageDatabase::load(Brv::CArchive& archive)
{
    archive.SerializeVersion(currentVersion);
    CPropertySetImpl::Serialize(archive);
    languages->Load(archive);
    CUnicodeString name;
    for (archive >> name; !name.IsEmpty(); archive >> name) {
        unsigned char isVisible = 0;
        archive >> isVisible;
        // Kept even when no language has the name, so that the next store writes it again.
        predefinedVisibility.Set(name, isVisible != 0);
        if (CStdLanguage* const language = languages->Find(name)) {
            language->SetVisible(isVisible != 0);
        }
    }
}
