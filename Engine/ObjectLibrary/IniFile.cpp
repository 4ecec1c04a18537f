/*
 * Reads the file in the constructor into a flat list of entries, each with the section that was
 * open at its line. Lookups search that list from the start and do not touch the file again. Names
 * are trimmed when read, not when looked up.
 */
#include "ObjectLibrary/IniFile.h"

#include "ObjectLibrary/CodePage.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"

namespace Brv {

CIniFile::CIniFile(const CUnicodeString& path)
{
    if (!FileSystem::AccessFile(path, FileSystem::FileExists)) {
        return;
    }
    CArray<CUnicodeString> lines;
    CFile::ReadText(path, lines, LosslessCodePage);
    CUnicodeString section;
    for (CUnicodeString& line : lines) {
        line.Trim();
        const int equals = line.Find(L'=');
        if (line.IsEmpty() || line[0] == L';') {
            continue;
        }
        if (line[0] == L'[') {
            section = line.Mid(1, line.ReverseFindOneOf(L"]") - 1);
            section.Trim();
        } else if (equals >= 0) {
            // Splits at the first equals sign: "a=b=c" gives the key "a" and the value "b=c".
            CEntry entry = { section, line.Mid(0, equals), line.Mid(equals + 1, line.Length()) };
            entry.Key.Trim();
            entry.Value.Trim();
            entries.Add(std::move(entry));
        }
    }
}

CUnicodeString CIniFile::GetString(
    const CUnicodeString& section, const CUnicodeString& key, const CUnicodeString& defaultValue) const
{
    for (const CEntry& entry : entries) {
        if (entry.Section.CompareNoCase(section) == 0 && entry.Key.CompareNoCase(key) == 0) {
            // A key with nothing after its equals sign gives an empty value, not the default.
            return entry.Value;
        }
    }
    return defaultValue;
}

} // namespace Brv
