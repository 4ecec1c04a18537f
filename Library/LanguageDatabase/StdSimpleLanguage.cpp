/*
 * Manages the letters, the LANGID and the dictionary of a simple language and keeps them in step.
 * The letters live in the text language and its base languages, while the dictionary is held here
 * and joins a text language only in CreateTextLanguage. A new LANGID exchanges the letters that
 * belonged to the old one and renews or drops a dictionary that cannot stay. Predefined languages
 * may have several base languages, so the reading methods go through them all, whereas changes are
 * made to a single base language.
 */
#include "LanguageDatabase/StdSimpleLanguage.h"

#include "LanguageDatabase/EditableDictionaries.h"
#include "LanguageDatabase/LanguageDatabase.h"
#include "LanguageDatabase/Messages.h"
#include "LanguageDatabase/MorphologyHolder.h"
#include "Languages/Languages.h"

#include <algorithm>
#include <utility>

using Brv::CPtr;
using Brv::CUnicodeSet;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/StdSimpleLanguage";

// Marks a place that a set does not have; it must differ from the numbers of the real sets.
constexpr int noSet = -1;

// Where the sets of a simple language are kept, by their numbers.
struct CLetterSetPlaces {
    int TextSet;
    int BaseSet;
};
// The value of TStdSimpleLanguageLetterSet is the index, so the rows must stay in the order of
// that enumeration. A row needs at least one real place, as SetLetterSet writes to the text set
// when there is no base set.
constexpr CLetterSetPlaces letterSetPlaces[] = {
    { noSet, BLC_Alphabet },
    { TLC_Prefixes, BLC_Prefixes },
    { TLC_Suffixes, BLC_Suffixes },
    { noSet, BLC_IgnorableSymbols },
    { TLC_InterwordPunctuators, noSet },
    { noSet, BLC_Set4 },
    { noSet, BLC_Set5 },
    { TLC_Common, noSet },
};

const CLetterSetPlaces& placesOf(TStdSimpleLanguageLetterSet set)
{
    // The set may come straight from a client, and it is used as an index into the table.
    Brv::Require(set >= SLS_Alphabet && set <= SLS_Common, unitName);
    return letterSetPlaces[set];
}

// The sets that follow the LANGID, in the order in which they do.
struct CLanguageLetters {
    TStdSimpleLanguageLetterSet Set;
    CUnicodeSet (*OfLanguage)(unsigned short id);
};
// Sets not listed here, such as SLS_Common, keep their letters when the LANGID changes.
constexpr CLanguageLetters languageLetters[] = {
    { SLS_Alphabet, Languages::GetAlphabet },
    { SLS_Prefixes, Languages::GetPrefixes },
    { SLS_Suffixes, Languages::GetSuffixes },
    { SLS_InterwordPunctuators, Languages::GetInterwordPunctuators },
    { SLS_IgnorableSymbols, Languages::GetIgnorableSymbols },
};

// The description is filled in by the caller after it has been added, so the pointer returned must
// be the very object that was passed to Add.
template<class TDescription>
CPtr<TDescription> addDescription(IDictionaryDescriptions* descriptions, const wchar_t* className)
{
    CPtr<TDescription> description = Brv::CreateObject<TDescription>(className);
    descriptions->Add(description);
    return description;
}

} // namespace

void CStdSimpleLanguage::InitializeFromPredefined(const IPredefinedLanguage* predefined)
{
    CStdLanguage::InitializeFromPredefined(predefined);
    // Starts from no dictionary, which also remains the answer when there are several base
    // languages or none.
    setDictionary(SDT_None, L"", nullptr);
    if (BaseLanguages()->Count() != 1) {
        return;
    }
    IDictionaryDescriptions* const dictionaries = BaseLanguages()->Item(0)->Dictionaries();
    for (int i = 0; i < dictionaries->Count(); i++) {
        // One standard description is enough; other kinds do not count.
        if (dynamic_cast<const IStandardDictionaryDescription*>(dictionaries->Item(i)) != nullptr) {
            dictionaryType = SDT_Predefined;
        }
    }
}

// Unites the letters from both places. With a and b in the text set, and b and c in that of a base
// language, the result is a, b and c. For several base languages the sets are united too.
CUnicodeSet CStdSimpleLanguage::Letters(TStdSimpleLanguageLetterSet set) const
{
    const CLetterSetPlaces& places = placesOf(set);
    CUnicodeSet letters;
    if (places.TextSet != noSet) {
        letters = TextLanguage()->GetLetterSet(static_cast<TTextLanguageCharacterSet>(places.TextSet));
    }
    if (places.BaseSet != noSet) {
        for (int i = 0; i < BaseLanguages()->Count(); i++) {
            letters = letters | BaseLanguages()->Item(i)->GetLetterSet(static_cast<TBaseLanguageCharacterSet>(places.BaseSet));
        }
    }
    return letters;
}

void CStdSimpleLanguage::SetLetterSet(TStdSimpleLanguageLetterSet set, const CUnicodeString& letters)
{
    requireEditable();
    const CUnicodeSet newLetters(letters.Ptr());
    // Compares sets rather than strings, so another order or repeated letters are no change.
    if (newLetters == Letters(set)) {
        return;
    }
    const CLetterSetPlaces& places = placesOf(set);
    // Prefixes and suffixes have both places; the one written is that of the base language.
    if (places.BaseSet != noSet) {
        baseLanguage()->SetLetterSet(static_cast<TBaseLanguageCharacterSet>(places.BaseSet), newLetters);
    } else {
        setTextLetterSet(static_cast<TTextLanguageCharacterSet>(places.TextSet), letters);
    }
}

unsigned short CStdSimpleLanguage::GetLanguage() const
{
    return GetLanguageCategory() == SLC_User ? baseLanguage()->GetLanguage() : findCommonLanguage();
}

// The engine is asked for the id on the first call only, and later calls reuse it.
unsigned short CStdSimpleLanguage::DefaultLanguage()
{
    static const unsigned short english = Languages::GetId(L"English");
    return english;
}

// One LANGID for all base languages: their own if they agree, the primary language if only the
// variants differ, and otherwise the default. British and American English give plain English,
// while English with German gives the default. Without base languages the default is returned as
// well.
unsigned short CStdSimpleLanguage::findCommonLanguage() const
{
    IBaseLanguages* const languages = BaseLanguages();
    if (languages->Count() == 0) {
        return DefaultLanguage();
    }
    unsigned short common = languages->Item(0)->GetLanguage();
    const unsigned short primary = Languages::GetPrimaryLanguage(common);
    for (int i = 1; i < languages->Count(); i++) {
        const unsigned short language = languages->Item(i)->GetLanguage();
        if (Languages::GetPrimaryLanguage(language) != primary) {
            return DefaultLanguage();
        }
        if (language != common) {
            common = primary;
        }
    }
    return common;
}

void CStdSimpleLanguage::SetLanguage(unsigned short language)
{
    requireEditable();
    Brv::Require(Languages::IsValidId(language), unitName);
    const unsigned short oldLanguage = GetLanguage();
    // Must return early: going on would give a language with a user dictionary a new file although
    // nothing changed.
    if (language == oldLanguage) {
        return;
    }
    // The new file comes first: it is what can fail.
    if (!Database().IsDictionarySupported(language, dictionaryType)) {
        // The database offers no dictionary of this type for the new language, so the language
        // goes on without one.
        setDictionary(SDT_None, L"", nullptr);
    } else if (dictionaryType == SDT_UserDefined) {
        // The words of the old file are not carried over. A predefined dictionary or a regular
        // expression needs no step here, as neither is kept as a file.
        userDictionary = Database().CreateNewUserDictionary(language);
    }
    moveLetters(oldLanguage, language);
    baseLanguage()->SetLanguage(language);
}

// Takes out the old language's letters, keeps what was added to them and puts in those of the new
// language. If the set is a, b, x, the old letters are a, b and the new ones b, c, then x counts
// as added and the result is b, c, x. A letter that had been removed from the old set returns if
// the new language has it.
void CStdSimpleLanguage::moveLetters(unsigned short oldLanguage, unsigned short newLanguage)
{
    for (const CLanguageLetters& letters : languageLetters) {
        const CUnicodeSet added = Letters(letters.Set) - letters.OfLanguage(oldLanguage);
        SetLetterSet(letters.Set, Brv::UnicodeStr(added | letters.OfLanguage(newLanguage)));
    }
}

// Sets all three fields at once, so that no expression or file of the former type is left behind.
// The caller passes an empty expression or a null file where the type has none.
void CStdSimpleLanguage::setDictionary(TStdDictionaryType type, const CUnicodeString& expression, CUserDictionaryFile* file)
{
    dictionaryType = type;
    regularExpression = expression;
    userDictionary = file;
}

void CStdSimpleLanguage::SetNoDictionary()
{
    requireEditable();
    setDictionary(SDT_None, L"", nullptr);
}

void CStdSimpleLanguage::SetPredefinedDictionary()
{
    requireEditable();
    Brv::Require(Database().IsDictionarySupported(GetLanguage(), SDT_Predefined), unitName);
    setDictionary(SDT_Predefined, L"", nullptr);
}

void CStdSimpleLanguage::SetUserDefinedDictionary()
{
    requireEditable();
    Brv::Require(Database().IsDictionarySupported(GetLanguage(), SDT_UserDefined), unitName);
    // A second call keeps the present file and its words; only a change of type creates a new
    // file.
    if (dictionaryType != SDT_UserDefined) {
        setDictionary(SDT_UserDefined, L"", Database().CreateNewUserDictionary(GetLanguage()));
    }
}

void CStdSimpleLanguage::SetRegularExpression(const CUnicodeString& expression)
{
    setDictionary(SDT_RegularExpression, expression, nullptr);
}

CUnicodeString CStdSimpleLanguage::GetRegularExpression() const
{
    Brv::Require(dictionaryType == SDT_RegularExpression, unitName);
    return regularExpression;
}

CPtr<IRegExpCheckingResult> CStdSimpleLanguage::CheckRegularExpression() const
{
    Brv::Require(dictionaryType == SDT_RegularExpression, unitName);
    Brv::CArray<CUnicodeString> excluded;
    excluded.Add(InternalName());
    return Database().CheckRegularExpression(regularExpression, GetLanguage(), excluded);
}

// Asks for a writable database rather than an editable language, so it also works for languages in
// the list. The file is looked up by its new name, which the database must already know.
void CStdSimpleLanguage::ChangeUserDictionaryFile(const CUnicodeString& name)
{
    Brv::Require(!Database().IsReadOnly() && dictionaryType == SDT_UserDefined && userDictionary != nullptr, unitName);
    userDictionary = Database().FindDictionaryFile(name);
}

CUnicodeString CStdSimpleLanguage::GetUserDictionaryFileFullPath() const
{
    Brv::Require(userDictionary != nullptr, unitName);
    return userDictionary->Path();
}

// Makes a new editor object on each call, over the file that this language holds.
CPtr<IEditableDictionary> CStdSimpleLanguage::GetUserDictionary() const
{
    Brv::Require(dictionaryType == SDT_UserDefined, unitName);
    return new CEditableDictionary(EDT_User, ExternalName(), userDictionary, GetLanguage());
}

void CStdSimpleLanguage::MakeUserDictionariesUniq(const CStdLanguage& source)
{
    // Cleared first, so that this language no longer points to the source's file if one of the
    // following copies fails.
    userDictionary = nullptr;
    CStdLanguage::MakeUserDictionariesUniq(source);
    const CPtr<CUserDictionaryFile>& words = Brv::CheckedCast<CStdSimpleLanguage>(&source)->userDictionary;
    if (words != nullptr) {
        userDictionary = Database().MakeUserDictionaryCopy(*words, GetLanguage());
    }
}

void CStdSimpleLanguage::AddUserDictionaryFiles(Brv::CObjectArray<CUserDictionaryFile>& files) const
{
    CStdLanguage::AddUserDictionaryFiles(files);
    if (userDictionary != nullptr) {
        files.Add(userDictionary);
    }
}

void CStdSimpleLanguage::SetNaturalLanguage(bool isNatural)
{
    baseLanguage()->ChangeAttributes(IBaseLanguage::NaturalLanguage, isNatural ? IBaseLanguage::NaturalLanguage : 0);
}

// One natural base language makes the whole language natural.
bool CStdSimpleLanguage::IsNaturalLanguage() const
{
    for (int i = 0; i < BaseLanguages()->Count(); i++) {
        if ((BaseLanguages()->Item(i)->GetAllAttributes() & IBaseLanguage::NaturalLanguage) != 0) {
            return true;
        }
    }
    return false;
}

// For a predefined language with one base language and at least one standard dictionary; anything
// else is an error. Former contents of the array are dropped.
void CStdSimpleLanguage::FillPredefinedDictionaryIds(Brv::CArray<unsigned short>& ids) const
{
    Brv::Require(GetLanguageCategory() != SLC_User && dictionaryType == SDT_Predefined && BaseLanguages()->Count() == 1, unitName);
    ids.DeleteAll();
    IDictionaryDescriptions* const dictionaries = BaseLanguages()->Item(0)->Dictionaries();
    for (int i = 0; i < dictionaries->Count(); i++) {
        if (dictionaries->Item(i)->Kind() == DDK_Standard) {
            ids.Add(Brv::CheckedCast<IStandardDictionaryDescription>(dictionaries->Item(i))->GetLanguage());
        }
    }
    Brv::Require(!ids.IsEmpty(), unitName);
    // The language's own id changes places with the first. With 12 as its own id, 7, 9, 12 becomes
    // 12, 9, 7. If it is not among them, the order stays.
    unsigned short* const own = std::find(ids.begin(), ids.end(), GetLanguage());
    if (own != ids.end()) {
        std::swap(*own, ids[0]);
    }
}

CPtr<ITextLanguage> CStdSimpleLanguage::CreateTextLanguage() const
{
    // A predefined language already has its dictionaries in its text language, so a duplicate will
    // do.
    if (GetLanguageCategory() != SLC_User) {
        return Brv::DuplicateObject<ITextLanguage>(TextLanguage());
    }
    // Has to be asked here as well, because a language loaded from an archive was checked for its
    // type and file only, not for support by the database.
    if (!Database().IsDictionarySupported(GetLanguage(), dictionaryType)) {
        Brv::GenerateCheck(ERR_EN_DICTIONARY_TYPE_NOT_SUPPORTED, ExternalName(), L"", L"");
    }
    CPtr<ITextLanguage> result = CStdLanguage::CreateTextLanguage();
    Brv::Require(result->BaseLanguages()->Count() == 1, unitName);
    IBaseLanguage* const base = result->BaseLanguages()->Item(0);
    linkDictionary(base->Dictionaries());
    base->SetInternalName(InternalName());
    const bool hasExpression = dictionaryType == SDT_RegularExpression;
    // The mask names this one attribute, so it is cleared as well as set and the others stay as
    // they are.
    base->ChangeAttributes(IBaseLanguage::HasRegExpDictionary, hasExpression ? IBaseLanguage::HasRegExpDictionary : 0);
    return result;
}

// Empties the list first, so the text language ends up with one description at most, that of the
// current dictionary type.
void CStdSimpleLanguage::linkDictionary(IDictionaryDescriptions* descriptions) const
{
    descriptions->DeleteAll();
    switch (dictionaryType) {
        case SDT_None:
            return;
        case SDT_Predefined:
            addDescription<IStandardDictionaryDescription>(descriptions, L"Recognizer.StandardDictionaryDescription")
                ->SetLanguage(GetStandardDictionaryLangId(GetLanguage()));
            return;
        case SDT_UserDefined:
            addDescription<IUserDictionaryDescription>(descriptions, L"Recognizer.UserDictionaryDescription")
                ->SetPath(GetUserDictionaryFileFullPath());
            return;
        case SDT_RegularExpression:
            // The expression is kept as text and compiled anew for each text language, with the
            // LANGID of that moment.
            addDescription<IRegExpDictionaryDescription>(descriptions, L"Recognizer.RegExpDictionaryDescription")
                ->SetCompiledExpression(Database().PrecompileRegularExpression(regularExpression, GetLanguage()));
            return;
    }
    // The known types have all returned above, so only a value outside the enumeration gets here.
    Brv::InternalError(unitName);
}
