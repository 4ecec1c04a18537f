#pragma once

#include "BrevoObjects/Array.h"
#include "LanguageDatabase/IStdGroupLanguage.h"
#include "LanguageDatabase/StdLanguage.h"

class CStdSimpleLanguage;

class CStdGroupLanguage : public CStdLanguage, public IStdGroupLanguage {
public:
    // A group with other members, made ready so that putting it in place can't fail.
    struct CMemberChange {
        CStdGroupLanguage* Group;
        Brv::CArray<Brv::CUnicodeString> Members;
        Brv::CPtr<ITextLanguage> TextLanguage;
    };

    explicit CStdGroupLanguage(CLanguageDatabase* database);

    TStdLanguageType GetType() const override { return SLT_Group; }
    void InitializeFromPredefined(const IPredefinedLanguage* predefined) override;
    Brv::CPtr<ITextLanguage> CreateTextLanguage() const override;
    void Serialize(Brv::CArchive& archive) override;

    int Count() const override { return members.Size(); }
    Brv::CUnicodeString Item(int index) const override { return members[index]; }
    Brv::CUnicodeString GetLetterSet(TStdGroupLanguageLetterSet set) const override;
    void SetLetterSet(TStdGroupLanguageLetterSet set, const Brv::CUnicodeString& letters) override;
    void Add(const Brv::CUnicodeString& internalName) override;
    void Delete(const Brv::CUnicodeString& internalName) override;
    void DeleteAll() override;

    bool HasMember(const Brv::CUnicodeString& internalName) const;
    // Takes `oldMember` out and puts `newMember` at the end; either may be null. Nothing happens
    // when the old one is no member.
    void ReplaceLangReference(const CStdSimpleLanguage* oldMember, const CStdSimpleLanguage* newMember);
    // The same in two steps, for an old member that is there.
    CMemberChange PrepareMemberChange(const CStdSimpleLanguage* oldMember, const CStdSimpleLanguage* newMember);
    static void Apply(CMemberChange& change) noexcept;
    // Drops the members that the database doesn't have, and leaves the letters as they are.
    void DeleteMissingMembers();

private:
    Brv::CArray<Brv::CUnicodeString> members;

    const CStdSimpleLanguage& findMember(const Brv::CUnicodeString& name) const;
    Brv::CUnicodeSet allPunctuators(const Brv::CArray<Brv::CUnicodeString>& names, const CStdSimpleLanguage* another) const;
    Brv::CUnicodeSet commonLetters(const Brv::CArray<Brv::CUnicodeString>& names, const CStdSimpleLanguage* another) const;
};
