/*
 * Builds the sorted list of dictionaries behind a database's languages and opens single ones on
 * demand. Initialize sends each user language to addUserDictionaries and each other one to
 * addStandardDictionaries, sorts what they found and swaps it in. An entry made here holds just a
 * name, a type, a language and perhaps a file; IsEmpty, too, has to open the dictionary through
 * GetDictionary.
 */
#include "LanguageDatabase/EditableDictionaries.h"

#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/MorphologyHolder.h"
#include "LanguageDatabase/StdSimpleLanguage.h"
#include "Languages/Languages.h"

#include <algorithm>

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/EditableDictionaries";

bool isBefore(const CPtr<const IEditableDictionary>& a, const CPtr<const IEditableDictionary>& b)
{
    const int order = CUnicodeString::Cmp(a->ExternalName(), b->ExternalName());
    // Under equal names a predefined dictionary comes before a user one, and that before a
    // prohibiting one.
    return order != 0 ? order < 0 : a->Type() < b->Type();
}

void addStandardDictionaries(
    const CStdLanguage& language, Brv::CArray<unsigned short>& knownLanguages, CEditableDictionaries::TDictionaries& dictionaries)
{
    const auto* const simpleLanguage = dynamic_cast<const CStdSimpleLanguage*>(&language);
    if (simpleLanguage == nullptr || simpleLanguage->GetDictionaryType() != SDT_Predefined) {
        return;
    }
    Brv::CArray<unsigned short> ids;
    simpleLanguage->FillPredefinedDictionaryIds(ids);
    // knownLanguages belongs to Initialize and is passed to each call, so an id met under an
    // earlier language is skipped here too.
    for (const unsigned short id : ids) {
        // Several languages may use one dictionary.
        if (std::find(knownLanguages.begin(), knownLanguages.end(), id) == knownLanguages.end()) {
            knownLanguages.Add(id);
            dictionaries.Add(new CEditableDictionary(Languages::GetDisplayName(id), id));
        }
    }
}

void addUserDictionaries(const CStdLanguage& language, CEditableDictionaries::TDictionaries& dictionaries)
{
    const auto* const simpleLanguage = dynamic_cast<const CStdSimpleLanguage*>(&language);
    if (simpleLanguage != nullptr && simpleLanguage->GetDictionaryType() == SDT_UserDefined) {
        dictionaries.Add(simpleLanguage->GetUserDictionary());
    }
    // Every user language is asked for this one, simple or not, so a language can add two
    // dictionaries, one or none.
    const CPtr<IEditableDictionary> prohibiting = language.GetProhibitingDictionary();
    if (prohibiting.Ptr() != nullptr) {
        dictionaries.Add(prohibiting);
    }
}

} // namespace

CEditableDictionary::CEditableDictionary(const CUnicodeString& name, unsigned short language) :
    type(EDT_Predefined),
    externalName(name),
    language(language)
{
}

CEditableDictionary::CEditableDictionary(
    TEditableDictionaryType type, const CUnicodeString& name, CUserDictionaryFile* file, unsigned short language) :
    type(type),
    externalName(type == EDT_Prohibiting ? MSG_EN_PROHIBITING_DICTIONARY_NAME.SubstParam(name) : name),
    language(language),
    file(file)
{
    // A predefined type is refused because GetDictionary would open it by language and ignore the
    // file. The file must not be null, as its path is read here.
    Brv::Require(!file->Path().IsEmpty() && (type == EDT_User || type == EDT_Prohibiting), unitName);
}

CPtr<Morphology::ILanguageProcessor> CEditableDictionary::GetDictionary() const
{
    return type == EDT_Predefined ? OpenStandardDictionary(language) : OpenUserDictionaryExt(file->Path(), language);
}

bool CEditableDictionary::IsEmpty() const
{
    const CPtr<Morphology::ILanguageProcessor> dictionary = GetDictionary();
    const CPtr<Morphology::IEnumWordForms> words =
        type == EDT_Predefined ? dictionary->EnumStandardDictionary() : dictionary->EnumUserDictionary();
    Morphology::CWordForm word;
    // The first word settles it, so the enumeration goes no further.
    return !words->GetNextWordForm(word);
}

void CEditableDictionaries::Initialize(const CLanguageDatabase& database)
{
    TDictionaries found;
    Brv::CArray<unsigned short> standardLanguages;
    for (const CPtr<CStdLanguage>& language : database.StdLanguages().All()) {
        if (language->GetLanguageCategory() == SLC_User) {
            addUserDictionaries(*language, found);
        } else {
            addStandardDictionaries(*language, standardLanguages, found);
        }
    }
    std::stable_sort(found.begin(), found.end(), isBefore);
    // Nothing before this touches the member, and Swap does not throw; the former list is released
    // with found.
    Swap(found);
}
