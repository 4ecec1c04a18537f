/*
 * Picks numbered file names for new user dictionaries and recognises such names in a list. The
 * counter only goes up, so a name is not repeated even if the caller never makes its file.
 */
#include "LanguageDatabase/NewUserDictionaryGenerator.h"

#include "ObjectLibrary/Format.h"

using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/NewUserDictionaryGenerator";

} // namespace

CNewUserDictionaryGenerator::CNewUserDictionaryGenerator(const CUnicodeString& folder) :
    folder(folder)
{
    Brv::Require(!folder.IsEmpty(), unitName);
}

void CNewUserDictionaryGenerator::FilterNotUserDictionaryNames(Brv::CArray<CUnicodeString>& names)
{
    // Runs backwards, so that a deletion doesn't shift names still to be looked at.
    for (int i = names.Size() - 1; i >= 0; i--) {
        Brv::Require(Brv::FileSystem::CmpNames(Brv::FileSystem::GetExt(names[i]), USER_DIC_EXTENTION) == 0, unitName);
        int number = 0;
        // "12.qlx" stays and "my.qlx" goes.
        if (!Brv::FileSystem::GetName(names[i]).Value(number, 10)) {
            names.DeleteAt(i);
        }
    }
}

CUnicodeString CNewUserDictionaryGenerator::CreateNewDictionaryName()
{
    while (true) {
        const CUnicodeString name = Brv::UnicodeStr(counter, 10) + USER_DIC_EXTENTION;
        counter++;
        // With 0.qlx in the folder and 1.qlx among the existing names, the result is 2.qlx.
        const bool isTaken = existingNames.Contains(name)
            || Brv::FileSystem::AccessFile(Brv::FileSystem::Merge(folder, name), Brv::FileSystem::FileExists);
        if (!isTaken) {
            return name;
        }
    }
}
