/*
 * Keeps a group as a list of member names, with its letter sets in a text language of its own. A
 * change of members is prepared on copies of both and then put in place by Apply, so a failure
 * during the preparation leaves the group as it was. Punctuators and common letters follow the
 * members only while they equal what the members yield; a set that differs stays. Members are
 * looked up in the database by name whenever their letters or base languages are needed.
 */
#include "LanguageDatabase/StdGroupLanguage.h"

#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/StdSimpleLanguage.h"

#include <algorithm>

using Brv::CArchive;
using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeSet;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/StdGroupLanguage";
constexpr int currentVersion = 5;

// The set of the text language in which a set of the group is kept.
TTextLanguageCharacterSet textSet(TStdGroupLanguageLetterSet set)
{
    // The cast keeps the number, so the sets in this range must have the same numbers in both
    // enumerations.
    Brv::Require(set >= SGS_InterwordPunctuators && set <= SGS_Suffixes, unitName);
    return static_cast<TTextLanguageCharacterSet>(set);
}

// A set that still is what the old members made of it becomes what the new ones make of it.
void follow(
    ITextLanguage* language, TTextLanguageCharacterSet set, const CUnicodeSet& ofOldMembers, const CUnicodeSet& ofNewMembers)
{
    // Equality is the only sign that nobody has edited the set. If the old members give "ab" and
    // the new ones "abc", a set "ab" becomes "abc", while "abx" stays.
    if (language->GetLetterSet(set) == ofOldMembers) {
        language->SetLetterSet(set, ofNewMembers);
    }
}

} // namespace

CStdGroupLanguage::CStdGroupLanguage(CLanguageDatabase* database) :
    CStdLanguage(database, Brv::CreateObject<ITextLanguage>(L"TextLanguage"))
{
}

void CStdGroupLanguage::InitializeFromPredefined(const IPredefinedLanguage* predefined)
{
    CStdLanguage::InitializeFromPredefined(predefined);
    predefined->GetGroupedLanguages(members);
    Brv::Require(!members.IsEmpty(), unitName);
}

CUnicodeString CStdGroupLanguage::GetLetterSet(TStdGroupLanguageLetterSet set) const
{
    return GetTextLetterSet(textSet(set));
}

void CStdGroupLanguage::SetLetterSet(TStdGroupLanguageLetterSet set, const CUnicodeString& letters)
{
    requireEditable();
    setTextLetterSet(textSet(set), letters);
}

bool CStdGroupLanguage::HasMember(const CUnicodeString& internalName) const
{
    return std::find(members.begin(), members.end(), internalName) != members.end();
}

const CStdSimpleLanguage& CStdGroupLanguage::findMember(const CUnicodeString& name) const
{
    const CStdSimpleLanguage* const member = Database().StdLanguages().FindSimpleLanguage(name);
    Brv::Require(member != nullptr, unitName);
    return *member;
}

void CStdGroupLanguage::Add(const CUnicodeString& internalName)
{
    requireEditable();
    const CStdSimpleLanguage& member = findMember(internalName);
    // The given name may have a suffix that the lookup ignores.
    Brv::Require(!HasMember(member.InternalName()), unitName);
    ReplaceLangReference(nullptr, &member);
}

void CStdGroupLanguage::Delete(const CUnicodeString& internalName)
{
    requireEditable();
    Brv::Require(HasMember(internalName), unitName);
    ReplaceLangReference(&findMember(internalName), nullptr);
}

void CStdGroupLanguage::ReplaceLangReference(const CStdSimpleLanguage* oldMember, const CStdSimpleLanguage* newMember)
{
    // Without an old member this is a plain addition, and there is no membership to test.
    if (oldMember == nullptr || HasMember(oldMember->InternalName())) {
        CMemberChange change = PrepareMemberChange(oldMember, newMember);
        Apply(change);
    }
}

void CStdGroupLanguage::DeleteAll()
{
    requireEditable();
    // The new list is empty, while `members` still has the old names, from which the calls below
    // work out what the sets were.
    CMemberChange change = { this, {}, Brv::DuplicateObject<ITextLanguage>(TextLanguage()) };
    follow(change.TextLanguage, TLC_InterwordPunctuators, allPunctuators(members, nullptr), CUnicodeSet());
    follow(change.TextLanguage, TLC_Common, commonLetters(members, nullptr), CUnicodeSet());
    Apply(change);
}

CStdGroupLanguage::CMemberChange CStdGroupLanguage::PrepareMemberChange(
    const CStdSimpleLanguage* oldMember, const CStdSimpleLanguage* newMember)
{
    CMemberChange change = { this, members, Brv::DuplicateObject<ITextLanguage>(TextLanguage()) };
    CArray<CUnicodeString>& names = change.Members;
    if (oldMember != nullptr) {
        const CUnicodeString* const place = std::find(names.begin(), names.end(), oldMember->InternalName());
        Brv::Require(place != names.end(), unitName);
        // Leaves in `names` just the members that stay, so that the sets before and after differ
        // only by the member passed beside the list.
        names.DeleteAt(static_cast<int>(place - names.begin()));
    }
    // When C replaces B in a group of A and B, `names` is now A alone: the old set comes from A
    // and B, the new one from A and C.
    follow(change.TextLanguage, TLC_InterwordPunctuators, allPunctuators(names, oldMember), allPunctuators(names, newMember));
    follow(change.TextLanguage, TLC_Common, commonLetters(names, oldMember), commonLetters(names, newMember));
    if (newMember != nullptr) {
        // Added only after the sets are worked out, where the new member already counted through
        // its pointer; earlier it would be looked up by name as well.
        names.Add(newMember->InternalName());
    }
    return change;
}

void CStdGroupLanguage::Apply(CMemberChange& change) noexcept
{
    // An exception here would end the program because of noexcept, so whatever can fail belongs in
    // PrepareMemberChange. Afterwards `change` holds the group's former text language.
    change.Members.MoveTo(change.Group->members);
    change.Group->exchangeTextLanguage(change.TextLanguage);
}

void CStdGroupLanguage::DeleteMissingMembers()
{
    // Goes backwards because a deletion moves the later names down. With names 1 and 2 both
    // missing, a forward loop would delete 1, find the other in its place and step over it.
    for (int i = members.Size() - 1; i >= 0; i--) {
        if (Database().StdLanguages().FindSimpleLanguage(members[i]) == nullptr) {
            members.DeleteAt(i);
        }
    }
}

// The union over the named members, with `another` as one more of them unless it is null.
CUnicodeSet CStdGroupLanguage::allPunctuators(const CArray<CUnicodeString>& names, const CStdSimpleLanguage* another) const
{
    CUnicodeSet result;
    for (const CUnicodeString& name : names) {
        result = result | findMember(name).Letters(SLS_InterwordPunctuators);
    }
    return another != nullptr ? result | another->Letters(SLS_InterwordPunctuators) : result;
}

CUnicodeSet CStdGroupLanguage::commonLetters(const CArray<CUnicodeString>& names, const CStdSimpleLanguage* another) const
{
    if (names.IsEmpty()) {
        return another != nullptr ? another->Letters(SLS_Common) : CUnicodeSet();
    }
    // An intersection begun with an empty set would stay empty, so it begins with the first
    // member; meeting that one again in the loop changes nothing. "abc" and "bcd" give "bc".
    CUnicodeSet result = findMember(names[0]).Letters(SLS_Common);
    for (const CUnicodeString& name : names) {
        result = result & findMember(name).Letters(SLS_Common);
    }
    return another != nullptr ? result & another->Letters(SLS_Common) : result;
}

CPtr<ITextLanguage> CStdGroupLanguage::CreateTextLanguage() const
{
    if (GetLanguageCategory() != SLC_User) {
        return Brv::DuplicateObject<ITextLanguage>(TextLanguage());
    }
    CPtr<ITextLanguage> result = CStdLanguage::CreateTextLanguage();
    // The base languages are gathered anew from the present members.
    result->BaseLanguages()->DeleteAll();
    CArray<CPtr<const ITextLanguage>> memberLanguages;
    for (const CUnicodeString& name : members) {
        const CPtr<ITextLanguage> member = Database().CreateSimpleTextLanguage(name);
        // Kept because the common text category can be found only when all members are there.
        memberLanguages.Add(member);
        IBaseLanguages* const bases = member->BaseLanguages();
        for (int i = 0; i < bases->Count(); i++) {
            CLanguageDatabase::AddBaseLanguage(result, bases->Item(i));
        }
    }
    result->SetTextCategory(CLanguageDatabase::GetCommonTextCategory(memberLanguages));
    return result;
}

//   version 5 | record of StdLanguage | version 5 | attributes | int32 count, names
void CStdGroupLanguage::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(currentVersion);
    if (version >= 5) {
        CStdLanguage::Serialize(archive);
        const int innerVersion = archive.SerializeVersion(currentVersion);
        Brv::Require(innerVersion >= 5, unitName);
    } else {
        // Records before version 5 have a single version at the start, so the number just read
        // also tells the layout of the base fields.
        CStdLanguage::Serialize(archive, version);
    }
    if (version != 3) {
        unsigned attributes = IStdGroupLanguage::GetAllAttributes();
        archive.Serialize(attributes);
        IStdGroupLanguage::ChangeAttributes(~0u, attributes);
    }
    members.Serialize(archive);
    // Up to version 2 the letter sets follow the names as strings. SetLetterSet requires an
    // editable language, so the base record must be read before this.
    if (version <= 2) {
        for (int set = SGS_InterwordPunctuators; set <= SGS_Suffixes; set++) {
            CUnicodeString letters;
            archive >> letters;
            SetLetterSet(static_cast<TStdGroupLanguageLetterSet>(set), letters);
        }
    }
}
