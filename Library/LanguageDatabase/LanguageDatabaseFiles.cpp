// The files of a database's folder, and the whole folder carried in one archive:
//
//   version 0 | content of textlang.dat | small count of files
//     | each file: name, int32 length, that many bytes

#include "LanguageDatabase/LanguageDatabase.h"

#include "LanguageDatabase/StdSimpleLanguage.h"
#include "ObjectLibrary/FileReplacement.h"

#include <algorithm>
#include <climits>
#include <memory>

using Brv::CArchive;
using Brv::CArray;
using Brv::CFile;
using Brv::CPtr;
using Brv::CUnicodeString;
namespace FileSystem = Brv::FileSystem;

namespace {

constexpr Brv::CErrorUnit unitName(L"LanguageDatabase/LanguageDatabaseImpl", 1);
constexpr int currentVersion = 0;

// Moves the bytes through one small block; `read` and `write` take a place and a size.
template<class TRead, class TWrite>
void copyBytes(int length, TRead read, TWrite write)
{
    // A fixed block on the stack keeps memory use the same for a file of any length. A length of
    // 70000 goes through as 32768, 32768 and 4464 bytes; zero copies nothing.
    constexpr int blockSize = 32768;
    char block[blockSize];
    while (length > 0) {
        const int size = std::min(length, blockSize);
        read(block, size);
        write(block, size);
        length -= size;
    }
}

// Writes an int32 length and then the bytes. A missing file is written as length 0, so loading
// makes an empty file of it.
void storeFile(CArchive& archive, const CUnicodeString& path)
{
    if (!FileSystem::AccessFile(path, FileSystem::FileExists)) {
        archive << 0;
        return;
    }
    // A dictionary that is there but can't be read must not arrive empty.
    CFile file(path, CFile::ReadExisting);
    // The archive holds the length as an int32, so a longer file is refused here, before the cast
    // could cut its length.
    const long long length = file.GetLength();
    Brv::Require(length <= INT_MAX, unitName);
    archive << static_cast<int>(length);
    // The length is already in the archive by now. A short read has to fail, or the loader would
    // take the bytes that follow for the rest of this file.
    copyBytes(
        static_cast<int>(length), [&](char* data, int size) { Brv::Require(file.Read(data, size) == size, unitName); },
        [&](const char* data, int size) { archive.Write(data, size); });
}

} // namespace

Brv::CObjectArray<CUserDictionaryFile> CLanguageDatabase::userDictionaries() const
{
    Brv::CObjectArray<CUserDictionaryFile> files;
    for (const CPtr<CStdLanguage>& language : languages->All()) {
        language->AddUserDictionaryFiles(files);
    }
    return files;
}

// Goes by what the languages refer to, not by what lies in the folder, so a name may be listed
// here without a file.
void CLanguageDatabase::AddAllDatabaseFiles(CArray<CUnicodeString>& files) const
{
    for (const CPtr<CUserDictionaryFile>& file : userDictionaries()) {
        files.Add(file->Name());
    }
    files.Add(DATABASE_FILE_NAME);
}

// Goes by what lies in the folder, whether a language refers to it or not. The database's own file
// is added after the filter, which demands the dictionary extension of every name it gets.
void CLanguageDatabase::GetDatabaseFilesInFolder(const CUnicodeString& anyFolder, CArray<CUnicodeString>& files) const
{
    FileSystem::GetFilesInDir(anyFolder, USER_DIC_MASK, files);
    CNewUserDictionaryGenerator::FilterNotUserDictionaryNames(files);
    if (FileSystem::AccessFile(FileSystem::Merge(anyFolder, DATABASE_FILE_NAME), FileSystem::FileExists)) {
        files.Add(DATABASE_FILE_NAME);
    }
}

void CLanguageDatabase::removeUnusedDictionaries()
{
    // It serves one period of editing only.
    newUserDictionaryGenerator = nullptr;
    for (int i = newDictionaries.GetFirstPosition(); i != Brv::NotFound;) {
        // The next position is taken first, because the entry at i may be gone by the end of this
        // pass.
        const int next = newDictionaries.GetNextPosition(i);
        // A count of 1 is the map's own reference: no language took the dictionary.
        if (newDictionaries.GetValue(i)->ReferenceCount() == 1) {
            newDictionaries.DeleteAt(i);
        }
        i = next;
    }
}

void CLanguageDatabase::SerializeToStream(CArchive& archive)
{
    // Holds for both directions. Loading ends in LoadDatabase, which takes this object's state
    // from the folder again.
    Brv::Require(IsReadOnly(), unitName);
    archive.SerializeVersion(currentVersion);
    if (archive.IsStoring()) {
        storeToStream(archive);
        return;
    }
    // Made and saved beside this database, which then loads its folder again.
    const CPtr<CLanguageDatabase> carried(new CLanguageDatabase);
    // The folder comes first, as editing and the carried files' paths depend on it. Editing must
    // begin before the load, since changeDictionaryFileName refuses a read-only database. If the
    // load throws, neither EndEditDatabase nor LoadDatabase is reached.
    carried->folder = folder;
    carried->BeginEditDatabase();
    carried->loadFromStream(archive);
    carried->EndEditDatabase();
    LoadDatabase(folder);
}

void CLanguageDatabase::storeToStream(CArchive& archive)
{
    store(archive);
    const Brv::CObjectArray<CUserDictionaryFile> files = userDictionaries();
    archive.WriteSmallValue(files.Size());
    for (const CPtr<CUserDictionaryFile>& file : files) {
        archive << file->Name();
        storeFile(archive, file->Path());
    }
}

// Reads in the order in which storeToStream writes. The languages must come before the files,
// because a file that gets a new name has that name put into the language that refers to it.
void CLanguageDatabase::loadFromStream(CArchive& archive)
{
    Serialize(archive);
    const int count = archive.ReadSmallValue();
    archive.CheckCount(count);
    for (int i = 0; i < count; i++) {
        loadCarriedFile(archive);
    }
}

// Never writes over a file of the folder. If 0.qlx is there already, the carried one becomes, say,
// 5.qlx, and the first language that refers to 0.qlx is changed to 5.qlx. A file carried twice
// thus ends as two files, one for each language.
void CLanguageDatabase::loadCarriedFile(CArchive& archive)
{
    CUnicodeString name;
    int length = 0;
    archive >> name >> length;
    // The name comes from the archive and is joined to the folder, so one with a path in it could
    // lead elsewhere.
    if (!FileSystem::IsPlainName(name)) {
        archive.RaiseBadArchive();
    }
    archive.CheckCount(length);
    if (FileSystem::AccessFile(GetDictionaryPathName(name), FileSystem::FileExists)) {
        const CUnicodeString newName = getNewUserDictionaryGenerator().CreateNewDictionaryName();
        changeDictionaryFileName(name, newName);
        name = newName;
    }
    Brv::CFileReplacement file(GetDictionaryPathName(name));
    copyBytes(
        length, [&](char* data, int size) { archive.Read(data, size); },
        [&](const char* data, int size) { file.File().Write(data, size); });
    // Reached after all bytes are written; a failed read leaves the replacement uncommitted.
    file.Commit();
}

// Only the first use: a file that several languages use is carried once for each.
void CLanguageDatabase::changeDictionaryFileName(const CUnicodeString& oldName, const CUnicodeString& newName)
{
    Brv::Require(!IsReadOnly() && !oldName.IsEmpty() && !newName.IsEmpty(), unitName);
    for (const CPtr<CStdLanguage>& language : languages->All()) {
        // Within a language the prohibiting dictionary is compared before the user dictionary. If
        // no language refers to the old name, nothing changes.
        if (language->GetProhibitingDictionaryFile() == oldName) {
            language->ChangeProhibitingDictionaryFile(newName);
            return;
        }
        auto* const simpleLanguage = dynamic_cast<CStdSimpleLanguage*>(language.Ptr());
        if (simpleLanguage != nullptr && simpleLanguage->UserDictionaryFile() == oldName) {
            simpleLanguage->ChangeUserDictionaryFile(newName);
            return;
        }
    }
}
