// Names new user dictionaries in the folder of a language database: 0.qlx, 1.qlx ...
#pragma once

#include "LanguageDatabase/SortedFileNames.h"

inline constexpr const wchar_t* USER_DIC_EXTENTION = L".qlx";
inline constexpr const wchar_t* USER_DIC_MASK = L"*.qlx";

class CNewUserDictionaryGenerator {
public:
    explicit CNewUserDictionaryGenerator(const Brv::CUnicodeString& folder);

    // Names that are taken, whether there are such files or not.
    void SetExistingDictionaries(const Brv::CArray<Brv::CUnicodeString>& names) { existingNames = CSortedFileNames(names); }
    // Leaves the names that a generator could have made.
    static void FilterNotUserDictionaryNames(Brv::CArray<Brv::CUnicodeString>& names);

    // A free name, never given twice; the caller makes the file.
    Brv::CUnicodeString CreateNewDictionaryName();

private:
    Brv::CUnicodeString folder;
    int counter = 0;
    CSortedFileNames existingNames;
};
