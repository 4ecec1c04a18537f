// The one list of a database's languages, in the order of their internal names. It holds only
// languages that nobody edits: what clients give is copied.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/OwnerLink.h"
#include "LanguageDatabase/IStdLanguages.h"
#include "LanguageDatabase/StdLanguage.h"

class CStdSimpleLanguage;

class CStdLanguages : public IStdLanguages {
public:
    using TLanguages = Brv::CObjectArray<CStdLanguage>;

    explicit CStdLanguages(const COwnerLink<CLanguageDatabase>& database) : database(database) {}

    using IStdLanguages::Item;
    int Count() const override { return languages.Size(); }
    IStdLanguage* Item(int index) override { return languages[index]; }
    int Add(const IStdLanguage* language) override;
    void Delete(int index) override;
    void Replace(int index, const IStdLanguage* language) override;
    int FindIndexByInternalName(const Brv::CUnicodeString& name) const override;
    ILanguageDatabase* LanguageDatabase() override;

    const TLanguages& All() const { return languages; }
    void Swap(TLanguages& others) noexcept { std::swap(languages, others); }
    // Null when there is none.
    CStdLanguage* Find(const Brv::CUnicodeString& internalName) const;
    CStdSimpleLanguage* FindSimpleLanguage(const Brv::CUnicodeString& internalName) const;

    void InsertPredefined(const Brv::CPtr<CStdLanguage>& language) { insert(language); }
    // Predefined groups of which the engine lacks a member.
    void DeleteIncompleteGroups();

    // The user languages: small count, then for each its type as a small value and its record.
    void Store(Brv::CArchive& archive) const;
    // Adds those of the archive to the predefined ones.
    void Load(Brv::CArchive& archive);

private:
    const COwnerLink<CLanguageDatabase> database;
    TLanguages languages;

    int findInsertionPoint(const Brv::CUnicodeString& name) const;
    int insert(const Brv::CPtr<CStdLanguage>& language);
    Brv::CPtr<CStdLanguage> duplicateForInsert(const IStdLanguage* language) const;
    void checkInsertable(const CStdLanguage& language, const CStdLanguage* replaced) const;
    void requireUserLanguage(int index) const;
    void replace(int index, const Brv::CPtr<CStdLanguage>& newLanguage);
};
