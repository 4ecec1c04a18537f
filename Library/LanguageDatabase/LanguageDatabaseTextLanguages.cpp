// The text languages that recognition takes, made of the database's languages.
//
// One language gives a text language that is built once and shared. Several give a new one, named
// "@@" and their internal names with a '!' between them.

#include "LanguageDatabase/LanguageDatabase.h"

#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/StdSimpleLanguage.h"
#include "Languages/CodePages.h"
#include "Languages/Unicode.h"

#include <algorithm>

using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeSet;
using Brv::CUnicodeString;

namespace {

constexpr Brv::CErrorUnit unitName(L"LanguageDatabase/LanguageDatabaseImpl", 3);

constexpr wchar_t compoundMark = L'@';
// Must equal the number of marks that createCompoundInternalName writes and ParseTextLanguageName
// tests.
constexpr int compoundMarkLength = 2;
// An internal name with this character in it would be split in two by ParseTextLanguageName.
constexpr wchar_t nameSeparator = L'!';

// "English" and "German" give "@@English!German"; no names give an empty string.
// ParseTextLanguageName takes the result apart again, so the two must change together.
CUnicodeString createCompoundInternalName(const CArray<CUnicodeString>& names)
{
    CUnicodeString result;
    for (const CUnicodeString& name : names) {
        if (result.IsEmpty()) {
            result += compoundMark;
            result += compoundMark;
        } else {
            result += nameSeparator;
        }
        result += name;
    }
    return result;
}

// Only a language that is written in Latin letters anyway: one with more than half of them.
bool isAdditionalCharactersAllowed(const IBaseLanguage* language)
{
    const CUnicodeSet latinLetters(L"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz");
    // The set has 52 letters, so at least 27 must be in the alphabet. Capitals alone, 26 of them,
    // are not enough.
    return (language->GetLetterSet(BLC_Alphabet) & latinLetters).Count() > latinLetters.Count() / 2;
}

// Changes the base languages in place, so the caller must pass a text language of its own and not
// one from the cache.
void addAdditionalCharactersTo(ITextLanguage* textLanguage)
{
    // The intersection drops the digits and signs of the code page and keeps its letters.
    const CUnicodeSet additional = CodePages::GetSymbols(CodePages::GetId(L"Latin")) & Unicode::GetLetters();
    IBaseLanguages* const languages = textLanguage->BaseLanguages();
    for (int i = 0; i < languages->Count(); i++) {
        IBaseLanguage* const language = languages->Item(i);
        if (isAdditionalCharactersAllowed(language)) {
            language->SetLetterSet(BLC_Alphabet, language->GetLetterSet(BLC_Alphabet) | additional);
        }
    }
}

bool hasBaseLanguage(const ITextLanguage* textLanguage, const CUnicodeString& name)
{
    IBaseLanguages* const languages = textLanguage->BaseLanguages();
    for (int i = 0; i < languages->Count(); i++) {
        if (languages->Item(i)->GetInternalName() == name) {
            return true;
        }
    }
    return false;
}

void uniteLetters(ITextLanguage* textLanguage, const ITextLanguage* member, TTextLanguageCharacterSet set)
{
    textLanguage->SetLetterSet(set, textLanguage->GetLetterSet(set) | member->GetLetterSet(set));
}

} // namespace

// The internal names in order, each once; an unknown one is a message for the user.
void CLanguageDatabase::sortAndCheck(CArray<CUnicodeString>& names) const
{
    // std::unique removes equal neighbours only, so the sort must come first. It also makes the
    // order of choice irrelevant: "German", "English", "German" and "English", "German" both lead
    // to "@@English!German".
    std::sort(names.begin(), names.end());
    names.SetSize(static_cast<int>(std::unique(names.begin(), names.end()) - names.begin()));
    for (const CUnicodeString& name : names) {
        // Found here, an unknown name is reported to the user; in createTextLanguage it would be a
        // failed Require.
        if (languages->Find(name) == nullptr) {
            Brv::GenerateCheck(ERR_EN_LANGUAGE_NOT_FOUND, CStdLanguage::GetMostAccurateExternalName(name), L"", L"");
        }
    }
}

// With one name and no additional characters the result is the cached object itself, so a change
// made to it would reach everyone else who uses that language.
CPtr<ITextLanguage> CLanguageDatabase::CreateTextLanguage(const CArray<CUnicodeString>& names, bool addAdditionalCharacters) const
{
    CArray<CUnicodeString> checkedNames = names;
    sortAndCheck(checkedNames);
    CPtr<ITextLanguage> result;
    switch (checkedNames.Size()) {
        case 0:
            result = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
            break;
        case 1:
            result = createTextLanguage(checkedNames[0]);
            break;
        default:
            result = createCompoundTextLanguage(checkedNames);
            break;
    }
    if (addAdditionalCharacters) {
        // The others go on sharing the object without them.
        result = Brv::DuplicateObject<ITextLanguage>(result);
        addAdditionalCharactersTo(result);
    }
    return result;
}

// True as soon as one base language qualifies; false for an empty list. The text language is asked
// for without the additional characters, so the test sees the alphabets as they are. An unknown
// name raises the same message as in CreateTextLanguage.
bool CLanguageDatabase::IsAdditionalCharactersAllowed(const CArray<CUnicodeString>& names)
{
    const CPtr<ITextLanguage> textLanguage = CreateTextLanguage(names, false);
    IBaseLanguages* const baseLanguages = textLanguage->BaseLanguages();
    for (int i = 0; i < baseLanguages->Count(); i++) {
        if (isAdditionalCharactersAllowed(baseLanguages->Item(i))) {
            return true;
        }
    }
    return false;
}

// Expects a name that has been checked. The object is built on the first request and found in the
// cache afterwards, so it keeps the languages and custom words of the time it was built; a change
// in either takes effect here only once the cache is emptied.
CPtr<ITextLanguage> CLanguageDatabase::createTextLanguage(const CUnicodeString& name) const
{
    CPtr<ITextLanguage> result = languagesCache.Find(name);
    if (result.Ptr() != nullptr) {
        return result;
    }
    const CStdLanguage* const language = languages->Find(name);
    Brv::Require(language != nullptr, unitName);
    result = language->CreateTextLanguage();
    // The members of a user's group bring the words with them.
    const bool isUserGroup = language->GetType() == SLT_Group && language->GetLanguageCategory() == SLC_User;
    if (!wordCustomDictionary.IsEmpty() && !isUserGroup) {
        linkWithWordCustomDictionary(result);
    }
    // Added after the link with the custom words, so that later callers get them too.
    languagesCache.Add(name, result);
    return result;
}

CPtr<ITextLanguage> CLanguageDatabase::CreateSimpleTextLanguage(const CUnicodeString& internalName) const
{
    // Stricter than createTextLanguage, which would accept a group as well.
    Brv::Require(languages->FindSimpleLanguage(internalName) != nullptr, unitName);
    return createTextLanguage(internalName);
}

// Punctuators, prefixes and suffixes are united over the members, while the common letters are
// intersected: "abc" and "bcd" leave "bc". The members come from the cache and are only read. The
// result itself is not cached.
CPtr<ITextLanguage> CLanguageDatabase::createCompoundTextLanguage(const CArray<CUnicodeString>& names) const
{
    CPtr<ITextLanguage> result = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
    result->SetInternalName(createCompoundInternalName(names));
    CArray<CPtr<const ITextLanguage>> members;
    for (const CUnicodeString& name : names) {
        const CPtr<ITextLanguage> member = createTextLanguage(name);
        uniteLetters(result, member, TLC_InterwordPunctuators);
        uniteLetters(result, member, TLC_Prefixes);
        uniteLetters(result, member, TLC_Suffixes);
        const CUnicodeSet common = member->GetLetterSet(TLC_Common);
        // The first member's set is taken whole, since an intersection with the new object's own
        // set could lose letters. It is recognised by the empty list, so members.Add must stay at
        // the end of the pass.
        result->SetLetterSet(TLC_Common, members.IsEmpty() ? common : result->GetLetterSet(TLC_Common) & common);
        IBaseLanguages* const baseLanguages = member->BaseLanguages();
        for (int i = 0; i < baseLanguages->Count(); i++) {
            // Members may share a base language, as a group and one of its languages can. The
            // first copy stays.
            if (!hasBaseLanguage(result, baseLanguages->Item(i)->GetInternalName())) {
                AddBaseLanguage(result, baseLanguages->Item(i));
            }
        }
        members.Add(member);
    }
    result->SetTextCategory(GetCommonTextCategory(members));
    return result;
}

void CLanguageDatabase::AddBaseLanguage(ITextLanguage* textLanguage, const IBaseLanguage* baseLanguage)
{
    // The copy keeps later changes to this text language, such as additional letters, away from
    // the one that the base language came from.
    textLanguage->BaseLanguages()->Add(Brv::DuplicateObject<IBaseLanguage>(baseLanguage));
    if ((baseLanguage->GetAllAttributes() & IBaseLanguage::RightToLeft) != 0) {
        textLanguage->ChangeAttributes(0, ITextLanguage::RightToLeft);
    }
}

// Zero means no category and is passed over, so 0, 3, 0, 3 gives 3. Two different categories, as 3
// and 5, give 0, and so does an empty list.
int CLanguageDatabase::GetCommonTextCategory(const CArray<CPtr<const ITextLanguage>>& textLanguages)
{
    int common = 0;
    for (const CPtr<const ITextLanguage>& textLanguage : textLanguages) {
        const int category = textLanguage->GetTextCategory();
        if (category != 0 && common != 0 && category != common) {
            return 0;
        }
        common = category != 0 ? category : common;
    }
    return common;
}

// The list is cleared first. In "@@English!German" the first name starts at 2 and ends at the
// separator at 9; the next starts at 10 and runs to the end at 16. A name without the marks is
// returned whole, and an empty one or a bare "@@" gives no names.
void CLanguageDatabase::ParseTextLanguageName(const CUnicodeString& name, CArray<CUnicodeString>& names) const
{
    names.DeleteAll();
    const bool isCompound = name.Length() >= compoundMarkLength && name[0] == compoundMark && name[1] == compoundMark;
    if (!isCompound) {
        if (!name.IsEmpty()) {
            names.Add(name);
        }
        return;
    }
    for (int start = compoundMarkLength; start < name.Length();) {
        const int separator = name.Find(nameSeparator, start);
        const int end = separator < 0 ? name.Length() : separator;
        // An empty name between separators, as in "@@A!!B", is refused.
        Brv::Require(end > start, unitName);
        names.Add(name.Mid(start, end - start));
        start = end + 1;
    }
}
