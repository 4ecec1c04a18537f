/*
 * Stores a dictionary's language and words in a binary file and reads them back. Writing goes
 * through store into a replacement file, and reading goes through load, which must take the fields
 * in exactly the order in which store puts them. Both compute the checksum from the content in
 * memory, so a file is accepted only if what was read gives the sum that was written.
 */
#include "Modules/Morphology/DictionaryFile.h"

#include "ObjectLibrary/FileReplacement.h"

#include <cstring>

using Morphology::CWordForm;

namespace {

constexpr char signature[] = { 'Q', 'L', 'X', 'D' };
constexpr int bufferSize = 1 << 16;

// Depends on the order of the words and wraps around on overflow. Language 0x0409 (1033) and one
// word with hash 5 and weight 100 give 1033 * 31 + 5 + 100 = 32128. A change in HashKey would make
// existing files count as damaged.
unsigned checksum(const CDictionaryContent& content)
{
    unsigned sum = content.Language;
    for (const CWordForm& word : content.Words) {
        sum = sum * 31 + word.Text.HashKey() + static_cast<unsigned>(word.Weight);
    }
    return sum;
}

void store(Brv::CArchive& archive, const CDictionaryContent& content)
{
    archive.Write(signature, sizeof(signature));
    archive.SerializeVersion(0);
    archive << content.Language << content.Words.Size();
    for (const CWordForm& word : content.Words) {
        archive << word.Text << word.Weight;
    }
    archive << checksum(content);
}

void load(Brv::CArchive& archive, CDictionaryContent& content)
{
    char start[sizeof(signature)] = {};
    archive.Read(start, sizeof(start));
    if (std::memcmp(start, signature, sizeof(signature)) != 0) {
        archive.RaiseBadArchive();
    }
    archive.SerializeVersion(0);
    archive >> content.Language;
    content.Words.SetSize(archive.ReadCount(sizeof(CWordForm)));
    for (CWordForm& word : content.Words) {
        archive >> word.Text >> word.Weight;
    }
    unsigned storedSum = 0;
    archive >> storedSum;
    // Bytes left after the sum also mean damage, even when the sum itself fits.
    if (storedSum != checksum(content) || archive.GetUnreadLength() != 0) {
        archive.RaiseBadArchive();
    }
}

} // namespace

Brv::CPtr<CDictionaryContent> ReadDictionaryFile(const Brv::CUnicodeString& path)
{
    Brv::CPtr<CDictionaryContent> content(new CDictionaryContent);
    Brv::CFile file(path, Brv::CFile::ReadExisting);
    // An empty file has no signature for load to find, so the new content stays as it is: language
    // 0, no words.
    if (file.GetLength() > 0) {
        Brv::CArchive archive(&file, Brv::CArchive::Loading, bufferSize);
        load(archive, *content);
    }
    return content;
}

void WriteDictionaryFile(const Brv::CUnicodeString& path, const CDictionaryContent& content)
{
    Brv::CFileReplacement replacement(path);
    Brv::CArchive archive(&replacement.File(), Brv::CArchive::Storing, bufferSize);
    store(archive, content);
    // Whatever is still in the archive's buffer has to reach the replacement before Commit puts it
    // in the old file's place. If something raises earlier, Commit isn't reached.
    archive.Close();
    replacement.Commit();
}
