// The languages that texts can be recognized in. Class name "LanguageDatabase".
//
//   const Brv::CPtr<ILanguageDatabase> database = Brv::CreateObject<ILanguageDatabase>(L"LanguageDatabase");
//   database->LoadDatabase(folder);
//   database->BeginEditDatabase();
//   const Brv::CPtr<IStdLanguage> language = database->Languages()->Item(0)->CreateEditableUserCopy();
//   language->SetExternalName(L"My language");
//   database->Languages()->Add(language);
//   database->EndEditDatabase();
//
// The user's part lives in a folder: the file textlang.dat and the dictionaries beside it. A
// database without a folder is detached: it can be edited, and nothing is saved. With a folder it
// can be edited between BeginEditDatabase and EndEditDatabase, by one program at a time.
//
// The object is an IGenericNotifySource, which tells of every change, and an IPropertySet, which
// is saved with the languages.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/Languages/TextLanguage.h"
#include "LanguageDatabase/IStdLanguages.h"
#include "LanguageDatabase/IStdSimpleLanguage.h"

class ILanguageDatabase : public IBinaryAttributes {
public:
    virtual IStdLanguages* Languages() = 0;
    // New, editable and without members.
    virtual Brv::CPtr<IStdLanguage> CreateGroupEditableLanguage() = 0;

    // What recognition takes for a text in these languages, given by their internal names. On
    // demand languages written in Latin letters get those of all Latin languages. The object
    // may be shared: copy it to change it.
    virtual Brv::CPtr<ITextLanguage> CreateTextLanguage(
        const Brv::CArray<Brv::CUnicodeString>& names, bool addAdditionalCharacters) const = 0;
    virtual bool IsAdditionalCharactersAllowed(const Brv::CArray<Brv::CUnicodeString>& names) = 0;
    // The languages by whose names CreateTextLanguage named its result.
    virtual void ParseTextLanguageName(const Brv::CUnicodeString& name, Brv::CArray<Brv::CUnicodeString>& names) const = 0;

    virtual bool IsDictionarySupported(unsigned short language, TStdDictionaryType type) const = 0;
    virtual IEditableDictionaries* EditableDictionaries() const = 0;
    virtual void GetDictionaries(const Brv::CUnicodeString& internalName,
        Brv::CArray<Brv::CPtr<Morphology::ILanguageProcessor>>& dictionaries) const = 0;
    // The names of the database's files in any folder.
    virtual void GetDatabaseFilesInFolder(
        const Brv::CUnicodeString& folder, Brv::CArray<Brv::CUnicodeString>& files) const = 0;

    // A folder without a database gets an empty one, and the client's properties stay. After a failure
    // the database is as it was.
    virtual void LoadDatabase(const Brv::CUnicodeString& folder) = 0;
    virtual Brv::CUnicodeString GetDatabaseFolder() const = 0;
    virtual bool IsReadOnly() const = 0;
    // Words that all languages get beside their own, from a plain-text list; false when there are none now. They
    // are not saved. Recognition gets them only for languages with a standard dictionary.
    //
    // The first line can name the language of the list by its locale identifier, "#lid 1049"; otherwise it is the
    // user's. The file is in UTF-8, or else in the code page of that language.
    virtual bool SetWordCustomDictionary(const Brv::CUnicodeString& file) const = 0;
    // The whole folder in one archive, but not between the two operations of editing. Loading adds the
    // dictionaries to those of the folder and replaces the languages.
    virtual void SerializeToStream(Brv::CArchive& archive) = 0;
    virtual void AddAllDatabaseFiles(Brv::CArray<Brv::CUnicodeString>& files) const = 0;
    // Leaves the predefined languages, and an empty database in the folder. The client's properties
    // stay here, and are saved with the next edits.
    virtual void DeleteAll() = 0;
    virtual Brv::CUnicodeString GetDictionaryPathName(const Brv::CUnicodeString& fileName) const = 0;

    // Fails when another edits the folder or nobody can save there. Languages that another has saved
    // meanwhile are taken over, in one change; the client's properties stay its own.
    virtual void BeginEditDatabase() = 0;
    // Saves all changes or none. After a failure they are still here: begin and end once more.
    virtual void EndEditDatabase() = 0;
    // Lets the folder go, with all changes of languages that are not saved.
    virtual void DetachDatabase() = 0;
};
