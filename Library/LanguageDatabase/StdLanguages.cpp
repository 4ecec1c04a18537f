/*
 * Keeps the languages sorted by internal name, so that a binary search serves both lookup and
 * insertion. Add and Replace copy what the client gives, check the copy against the list and only
 * then put it in. Delete and Replace end in the same private step, which also updates the groups
 * that name the outgoing language. Changes by clients stand between BeforeChange and AfterChange
 * of the database. Store writes the user languages alone, and Load merges them into the list,
 * trims groups whose members are missing and makes the languages non-editable at the end.
 */
#include "LanguageDatabase/StdLanguages.h"

#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/StdGroupLanguage.h"
#include "LanguageDatabase/StdSimpleLanguage.h"

#include <algorithm>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/StdLanguages";

// Begins what a name may carry behind the language's own.
constexpr wchar_t suffixMark = L'!';

// The language must not be null here, unlike in asSimple.
CStdGroupLanguage* asGroup(const CPtr<CStdLanguage>& language)
{
    return language->GetType() == SLT_Group ? static_cast<CStdGroupLanguage*>(language.Ptr()) : nullptr;
}

// Null gives null, which replace needs when Delete passes it no new language.
CStdSimpleLanguage* asSimple(const CPtr<CStdLanguage>& language)
{
    const bool isSimple = language.Ptr() != nullptr && language->GetType() == SLT_Simple;
    return isSimple ? static_cast<CStdSimpleLanguage*>(language.Ptr()) : nullptr;
}

} // namespace

ILanguageDatabase* CStdLanguages::LanguageDatabase()
{
    return database.Get(unitName);
}

// Gives the index of the first name that is not less than the sought one. With A, C and E in the
// list, C gives 1, D gives 2 and F gives 3, which is Count(). The name must come without a suffix,
// as the suffix is no part of the sort key.
int CStdLanguages::findInsertionPoint(const CUnicodeString& name) const
{
    Brv::Require(name.Find(suffixMark) < 0, unitName);
    const auto* const place = std::lower_bound(languages.begin(), languages.end(), name,
        [](const CPtr<CStdLanguage>& language, const CUnicodeString& sought) { return language->InternalName() < sought; });
    return static_cast<int>(place - languages.begin());
}

// Whatever follows the suffix mark is cut off first, so "Abc!x" finds "Abc". The index is compared
// with Count() before the element is touched, because the insertion point may lie behind the last
// one.
int CStdLanguages::FindIndexByInternalName(const CUnicodeString& name) const
{
    const int suffix = name.Find(suffixMark);
    const CUnicodeString key = suffix < 0 ? name : name.Mid(0, suffix);
    const int index = findInsertionPoint(key);
    return index < Count() && languages[index]->InternalName() == key ? index : -1;
}

CStdLanguage* CStdLanguages::Find(const CUnicodeString& internalName) const
{
    const int index = FindIndexByInternalName(internalName);
    return index >= 0 ? languages[index].Ptr() : nullptr;
}

// Null as well when the name belongs to a group.
CStdSimpleLanguage* CStdLanguages::FindSimpleLanguage(const CUnicodeString& internalName) const
{
    return asSimple(Find(internalName));
}

// The list must be sorted before the call, and the name must not change afterwards, or later
// searches miss the language.
int CStdLanguages::insert(const CPtr<CStdLanguage>& language)
{
    const int index = findInsertionPoint(language->InternalName());
    languages.InsertAt(language, index);
    return index;
}

CPtr<CStdLanguage> CStdLanguages::duplicateForInsert(const IStdLanguage* language) const
{
    return Brv::CheckedCast<CStdLanguage>(language)->DuplicateLanguageWithDictionaries(*database.Get(unitName));
}

// Whether the language can join the list when `replaced`, which may be null, leaves it.
void CStdLanguages::checkInsertable(const CStdLanguage& language, const CStdLanguage* replaced) const
{
    const CUnicodeString name = language.InternalName();
    Brv::Require(!name.IsEmpty() && language.GetLanguageCategory() == SLC_User, unitName);
    // The namesake may be the language that is leaving, so a replacement can keep the old name.
    const CStdLanguage* const namesake = Find(name);
    Brv::Require(namesake == nullptr || namesake == replaced, unitName);
    const auto* const group = dynamic_cast<const CStdGroupLanguage*>(&language);
    for (int i = 0; group != nullptr && i < group->Count(); i++) {
        const CStdLanguage* const member = FindSimpleLanguage(group->Item(i));
        // Members must be simple languages that stay in the list. A group cannot replace a simple
        // language that it names itself, for instance.
        Brv::Require(member != nullptr && member != replaced, unitName);
    }
}

void CStdLanguages::requireUserLanguage(int index) const
{
    const bool isThere = index >= 0 && index < Count();
    Brv::Require(isThere && languages[index]->GetLanguageCategory() == SLC_User, unitName);
}

int CStdLanguages::Add(const IStdLanguage* language)
{
    database.Get(unitName)->BeforeChange();
    const CPtr<CStdLanguage> copy = duplicateForInsert(language);
    // Keep is called only when the copy is in the list, so a failed check or insertion leaves this
    // scope without it.
    CNewDictionaries dictionaries(*copy);
    checkInsertable(*copy, nullptr);
    const int index = insert(copy);
    dictionaries.Keep();
    copy->MakeNonEditable();
    database.Get(unitName)->AfterChange();
    return index;
}

void CStdLanguages::Delete(int index)
{
    database.Get(unitName)->BeforeChange();
    requireUserLanguage(index);
    replace(index, nullptr);
    database.Get(unitName)->AfterChange();
}

void CStdLanguages::Replace(int index, const IStdLanguage* language)
{
    const CPtr<CStdLanguage> copy = duplicateForInsert(language);
    CNewDictionaries dictionaries(*copy);
    // The index must be checked before the next line uses it to reach into the list.
    requireUserLanguage(index);
    checkInsertable(*copy, languages[index]);
    database.Get(unitName)->BeforeChange();
    replace(index, copy);
    dictionaries.Keep();
    database.Get(unitName)->AfterChange();
}

// Everything that can fail comes first: a group must never name a language that has gone.
void CStdLanguages::replace(int index, const CPtr<CStdLanguage>& newLanguage)
{
    // This pointer keeps the old language alive after DeleteAt, while the prepared group changes
    // are still to be applied.
    const CPtr<CStdLanguage> oldLanguage = languages[index];
    Brv::CArray<CStdGroupLanguage::CMemberChange> groupChanges;
    // Only simple languages can be members, so a leaving group concerns no other group.
    // PrepareMemberChange gets null when the language is deleted or when a group takes its place.
    if (const CStdSimpleLanguage* const oldMember = asSimple(oldLanguage)) {
        for (const CPtr<CStdLanguage>& language : languages) {
            CStdGroupLanguage* const group = asGroup(language);
            if (group != nullptr && group->HasMember(oldMember->InternalName())) {
                groupChanges.Add(group->PrepareMemberChange(oldMember, asSimple(newLanguage)));
            }
        }
    }
    if (newLanguage.Ptr() != nullptr) {
        // Where it belongs while the old one is still there.
        const int newIndex = findInsertionPoint(newLanguage->InternalName());
        newLanguage->MakeNonEditable();
        languages.DeleteAt(index);
        // Removing the old entry moves those behind it down by one. In A, C, E, replacing A with D
        // finds place 2, which becomes 1 and gives C, D, E. Replacing E with B finds place 1,
        // which lies before the gap and stays.
        languages.InsertAt(newLanguage, newIndex > index ? newIndex - 1 : newIndex);
    } else {
        languages.DeleteAt(index);
    }
    for (CStdGroupLanguage::CMemberChange& change : groupChanges) {
        CStdGroupLanguage::Apply(change);
    }
}

// Runs backwards, so that a deletion does not shift the entries still to be visited. The break is
// needed because the group must not be used once it has left the list.
void CStdLanguages::DeleteIncompleteGroups()
{
    for (int i = Count() - 1; i >= 0; i--) {
        const CStdGroupLanguage* const group = asGroup(languages[i]);
        for (int member = 0; group != nullptr && member < group->Count(); member++) {
            if (Find(group->Item(member)) == nullptr) {
                languages.DeleteAt(i);
                break;
            }
        }
    }
}

void CStdLanguages::Store(Brv::CArchive& archive) const
{
    const auto isUserLanguage = [](const CPtr<CStdLanguage>& language) { return language->GetLanguageCategory() == SLC_User; };
    archive.WriteSmallValue(static_cast<int>(std::count_if(languages.begin(), languages.end(), isUserLanguage)));
    for (const CPtr<CStdLanguage>& language : languages) {
        if (isUserLanguage(language)) {
            // The type goes ahead of the record, since Load must create an object of the right
            // class before it can read into it.
            archive.WriteSmallValue(language->GetType());
            language->Serialize(archive);
        }
    }
}

void CStdLanguages::Load(Brv::CArchive& archive)
{
    const int count = archive.ReadSmallValue();
    archive.CheckCount(count);
    for (int i = 0; i < count; i++) {
        const CPtr<CStdLanguage> language =
            database.Get(unitName)->NewLanguage(static_cast<TStdLanguageType>(archive.ReadSmallValue()));
        language->Serialize(archive);
        const CUnicodeString name = language->InternalName();
        // An empty name passes, and testing for it first keeps name[0] from being read. Other
        // names need the user mark in front and no suffix mark, which lookup would cut off.
        const bool isUserName = name.IsEmpty() || (name[0] == CStdLanguage::UserNameMark && name.Find(suffixMark) < 0);
        if (!isUserName) {
            archive.RaiseBadArchive();
        }
        insert(language);
    }
    // This waits until all records are in, because a group may come before its members in the
    // archive.
    for (const CPtr<CStdLanguage>& language : languages) {
        CStdGroupLanguage* const group = asGroup(language);
        if (group != nullptr && group->GetLanguageCategory() == SLC_User) {
            group->DeleteMissingMembers();
        }
    }
    // Comes last, since reading a record requires an editable language.
    for (const CPtr<CStdLanguage>& language : languages) {
        language->MakeNonEditable();
    }
}
