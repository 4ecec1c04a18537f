// A language database in a folder of its own, being edited, and short forms for what tests do
// with its languages.
#pragma once

#include "LanguageDatabase/ILanguageDatabase.h"
#include "LanguageDatabase/IStdGroupLanguage.h"
#include "LanguageDatabase/StdSimpleLanguage.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"
#include "Support/Words.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using Brv::CPtr;
using Brv::CUnicodeString;

using TNames = std::vector<std::wstring>;

inline Brv::CArray<CUnicodeString> ArrayOf(const TNames& names)
{
    Brv::CArray<CUnicodeString> result;
    for (const std::wstring& name : names) {
        result.Add(name.c_str());
    }
    return result;
}

inline TNames NamesIn(const Brv::CArray<CUnicodeString>& names)
{
    TNames result;
    for (const CUnicodeString& name : names) {
        result.emplace_back(name.Ptr());
    }
    return result;
}

inline CPtr<ILanguageDatabase> NewDatabase()
{
    return Brv::CreateObject<ILanguageDatabase>(L"LanguageDatabase");
}

inline CPtr<ILanguageDatabase> LoadedDatabase(const CUnicodeString& folder)
{
    // The database is loaded but not yet open for editing; the fixture below sees to that.
    const CPtr<ILanguageDatabase> database = NewDatabase();
    database->LoadDatabase(folder);
    return database;
}

// Gives null for an unknown name. The pointer carries no reference, so put it into a CPtr if the
// language may leave the database while it is in use.
inline IStdLanguage* Find(ILanguageDatabase& database, const wchar_t* internalName)
{
    const int index = database.Languages()->FindIndexByInternalName(internalName);
    return index >= 0 ? database.Languages()->Item(index) : nullptr;
}

// Like Group below, this gives the same object through another interface, without a reference of
// its own.
inline IStdSimpleLanguage* Simple(IStdLanguage* language)
{
    return Brv::CheckedCast<IStdSimpleLanguage>(language);
}

inline IStdGroupLanguage* Group(IStdLanguage* language)
{
    return Brv::CheckedCast<IStdGroupLanguage>(language);
}

// Lists the members in the order of the group, so tests can compare order as well as content.
inline TNames MembersOf(const IStdGroupLanguage* group)
{
    TNames members;
    for (int i = 0; i < group->Count(); i++) {
        members.emplace_back(group->Item(i).Ptr());
    }
    return members;
}

// The user languages by their internal names.
inline TNames UserLanguages(ILanguageDatabase& database)
{
    TNames names;
    for (int i = 0; i < database.Languages()->Count(); i++) {
        // The list also holds languages of other categories, which are passed over; the rest keep
        // their order.
        if (database.Languages()->Item(i)->GetLanguageCategory() == SLC_User) {
            names.emplace_back(database.Languages()->Item(i)->InternalName().Ptr());
        }
    }
    return names;
}

// A copy of a language, editable and named.
inline CPtr<IStdLanguage> CopyOf(ILanguageDatabase& database, const wchar_t* internalName, const wchar_t* externalName)
{
    // The name must be that of a language in the database, since the result of Find is used at
    // once. The copy is not part of the database until it is added.
    CPtr<IStdLanguage> copy = Find(database, internalName)->CreateEditableUserCopy();
    copy->SetExternalName(externalName);
    return copy;
}

// The copy has its new name before it is added.
inline void AddCopy(ILanguageDatabase& database, const wchar_t* internalName, const wchar_t* externalName)
{
    database.Languages()->Add(CopyOf(database, internalName, externalName));
}

// The file of a language's user dictionary.
inline CUnicodeString DictionaryPath(IStdLanguage* language)
{
    // The path is asked of the class itself and not of the interface, so this works only for
    // simple languages of that class.
    return Brv::CheckedCast<CStdSimpleLanguage>(language)->GetUserDictionaryFileFullPath();
}

// Adds a language whose user dictionary holds these words.
inline void AddWithWords(ILanguageDatabase& database, const wchar_t* externalName, const Testing::TWords& words)
{
    const CPtr<IStdLanguage> language = CopyOf(database, L"English", externalName);
    // The language must be set to a user dictionary before the path of its file is asked for and
    // the words are written there. It is added last, when its dictionary is complete.
    Simple(language)->SetUserDefinedDictionary();
    Testing::WriteDictionary(DictionaryPath(language), Simple(language)->GetLanguage(), words);
    database.Languages()->Add(language);
}

// Reads the words through the dictionary object and not from its file.
inline Testing::TWords WordsOf(const IEditableDictionary& dictionary)
{
    return Testing::AllWords(*dictionary.GetDictionary()->EnumUserDictionary());
}

class DatabaseTest : public testing::Test {
protected:
    // Has to stand before the database: members are initialised in this order, and the database is
    // loaded from the path of this folder. They are destroyed in reverse, so the database goes
    // before its folder does.
    const Testing::CTemporaryFolder folder;
    CPtr<ILanguageDatabase> database = LoadedDatabase(folder.Path());

    // Each test starts with editing begun and can add or change languages at once.
    DatabaseTest() { database->BeginEditDatabase(); }

    // Ends one round of editing and begins the next, so that a test can go on with the same
    // database as if it had just started.
    void saveAndEdit()
    {
        database->EndEditDatabase();
        database->BeginEditDatabase();
    }
};
