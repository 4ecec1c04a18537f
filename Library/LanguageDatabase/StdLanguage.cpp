/*
 * Implements a language that stands either on a predefined language of the engine or on a text
 * language that it owns; TextLanguage picks the one that is set, and the getters for names,
 * letters and direction build on it. Most setters first require an editable language, which a
 * predefined one is not. Copies are made in two steps: the record first, then dictionary files of
 * their own, which are removed again if that step fails. Each language is also counted in its
 * database as editable from its construction until MakeNonEditable.
 */
#include "LanguageDatabase/StdLanguage.h"

#include "Interfaces/Recognizer/RecognizerInfo.h"
#include "LanguageDatabase/EditableDictionaries.h"
#include "LanguageDatabase/LanguageDatabase.h"
#include "Languages/Languages.h"
#include "Mosswick/SpecialCharacters.h"

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

constexpr const wchar_t* unitName = L"LanguageDatabase/StdLanguage";

// It is in the list below too, so that a '%' in a name is covered itself and can't be taken for
// the start of an escape.
constexpr wchar_t escapeCharacter = L'%';
// '@' and '!' make up the names of text languages in several languages.
constexpr const wchar_t* specialCharacters = L"%\\;,!@";

} // namespace

CStdLanguage::CStdLanguage(CLanguageDatabase* database, ITextLanguage* textLanguage) :
    database(LinkTo(database, unitName)),
    textLanguage(textLanguage),
    prohibitingGrammarsLanguage(Languages::GetUserDefaultLanguage())
{
    SetVisible(true);
    // Paired with the decrement in MakeNonEditable. A language that becomes predefined later is
    // counted as well, since `isEditable` starts as true for all.
    database->IncrementEditableLanguagesCount();
}

CStdLanguage::~CStdLanguage()
{
    Brv::WarnOnError([this] { MakeNonEditable(); });
}

void CStdLanguage::MakeNonEditable()
{
    if (!isEditable) {
        return;
    }
    // Cleared before the count goes down, so a language is counted down once at most, even though
    // the destructor calls this again.
    isEditable = false;
    // A client may keep its copy longer than the database.
    if (CLanguageDatabase* const owner = database.Find()) {
        owner->DecrementEditableLanguagesCount();
    }
}

void CStdLanguage::requireEditable() const
{
    Brv::Require(IsEditableLanguage(), unitName);
}

void CStdLanguage::InitializeFromPredefined(const IPredefinedLanguage* predefined)
{
    predefinedLanguage = predefined;
    // TextLanguage accepts only one source, so the text language from the constructor has to go.
    // This also makes IsEditableLanguage false.
    textLanguage = nullptr;
    SetVisible((predefined->GetAllAttributes() & IPredefinedLanguage::Visible) != 0);
}

ILanguageDatabase* CStdLanguage::LanguageDatabase() const
{
    return &Database();
}

void CStdLanguage::ChangeAttributes(unsigned mask, unsigned values)
{
    Brv::Require(!Database().IsReadOnly(), unitName);
    const unsigned attributes = GetAllAttributes();
    const unsigned newAttributes = (attributes & ~mask) | values;
    if (newAttributes == attributes) {
        return;
    }
    // The exclusive or leaves the bits that differ, as 0110 and 0010 give 0100; the only one that
    // may differ is Visible.
    Brv::Require((attributes ^ newAttributes) == Visible, unitName);
    if (IsEditableLanguage()) {
        IBinaryAttributes::ChangeAttributes(mask, values);
        return;
    }
    // A language that isn't editable announces the change to the database before and after. The
    // early return above spares it calls that change nothing.
    Database().BeforeChange();
    IBinaryAttributes::ChangeAttributes(mask, values);
    Database().AfterChange();
}

TStdLanguageCategory CStdLanguage::GetLanguageCategory() const
{
    if (predefinedLanguage == nullptr) {
        return SLC_User;
    }
    // The engine's categories are shifted to follow the user one: its category 0 becomes
    // SLC_FirstPredefined. The range is checked before the cast.
    const int category = SLC_FirstPredefined + predefinedLanguage->GetCategory();
    Brv::Require(category >= SLC_FirstPredefined && category <= SLC_LastPredefined, unitName);
    return static_cast<TStdLanguageCategory>(category);
}

CUnicodeString CStdLanguage::InternalName() const
{
    const CUnicodeString name = TextLanguage()->GetInternalName();
    // A user language's name was covered when it was set, and covering it twice would cover its
    // escapes too.
    return GetLanguageCategory() == SLC_User ? name : CoverSpecialCharacters(name);
}

CUnicodeString CStdLanguage::ExternalName() const
{
    if (GetLanguageCategory() != SLC_User) {
        return predefinedLanguage->ExternalName();
    }
    const CUnicodeString name = textLanguage->GetInternalName();
    // An empty name is allowed, but any other must begin with the mark that sets user languages
    // apart.
    Brv::Require(name.IsEmpty() || name[0] == UserNameMark, unitName);
    return GetMostAccurateExternalName(name);
}

void CStdLanguage::SetExternalName(const CUnicodeString& name)
{
    requireEditable();
    if (!(name == ExternalName())) {
        // The mark goes in front after covering, because '@' is itself one of the characters that
        // are covered.
        textLanguage->SetInternalName(UserNameMark + CoverSpecialCharacters(name));
    }
}

CUnicodeString CStdLanguage::GetMostAccurateExternalName(const CUnicodeString& internalName)
{
    // Only one leading mark is skipped, so "@abc" and "abc" both give "abc".
    const int first = !internalName.IsEmpty() && internalName[0] == UserNameMark ? 1 : 0;
    return UncoverSpecialCharacters(internalName.Mid(first, internalName.Length()));
}

CUnicodeString CStdLanguage::CoverSpecialCharacters(const CUnicodeString& text)
{
    return ::CoverSpecialCharacters(text, specialCharacters, escapeCharacter);
}

CUnicodeString CStdLanguage::UncoverSpecialCharacters(const CUnicodeString& text)
{
    return ::UncoverSpecialCharacters(text, escapeCharacter);
}

const ITextLanguage* CStdLanguage::TextLanguage() const
{
    // Comparing the two conditions works as an exclusive or: it fails when both sources are set
    // and also when neither is.
    Brv::Require((predefinedLanguage != nullptr) != (textLanguage.Ptr() != nullptr), unitName);
    return predefinedLanguage != nullptr ? predefinedLanguage->TextLanguage() : textLanguage.Ptr();
}

IBaseLanguage* CStdLanguage::baseLanguage() const
{
    Brv::Require(textLanguage.Ptr() != nullptr && BaseLanguages()->Count() == 1, unitName);
    return textLanguage->BaseLanguages()->Item(0);
}

CUnicodeString CStdLanguage::GetTextLetterSet(TTextLanguageCharacterSet set) const
{
    return Brv::UnicodeStr(TextLanguage()->GetLetterSet(set));
}

void CStdLanguage::setTextLetterSet(TTextLanguageCharacterSet set, const CUnicodeString& letters)
{
    textLanguage->SetLetterSet(set, letters.Ptr());
}

TStdTextDirection CStdLanguage::GetTextDirection() const
{
    return (TextLanguage()->GetAllAttributes() & ITextLanguage::RightToLeft) != 0 ? STD_RightToLeft : STD_LeftToRight;
}

void CStdLanguage::SetTextDirection(TStdTextDirection direction)
{
    requireEditable();
    textLanguage->ChangeAttributes(ITextLanguage::RightToLeft, direction == STD_RightToLeft ? ITextLanguage::RightToLeft : 0);
}

void CStdLanguage::SetProhibitingGrammarsLanguage(unsigned short language)
{
    requireEditable();
    Brv::Require(Languages::IsValidId(language), unitName);
    if (language != prohibitingGrammarsLanguage) {
        prohibitingGrammarsLanguage = language;
        // The dictionary was made for the former language, so a client has to choose the language
        // first and turn the dictionary on afterwards. Setting the same language again keeps it.
        prohibitingDictionary = nullptr;
    }
}

void CStdLanguage::ChangeProhibitingDictionaryFile(const CUnicodeString& name)
{
    // Asks for a writable database and not for an editable language, so a language whose editing
    // has ended can follow a renamed file too.
    Brv::Require(prohibitingDictionary != nullptr && !Database().IsReadOnly(), unitName);
    prohibitingDictionary = Database().FindDictionaryFile(name);
}

void CStdLanguage::SetUseProhibitingDictionary(bool isUsed)
{
    requireEditable();
    // Turning on what is already on must not replace the dictionary with a new one.
    if (isUsed == (prohibitingDictionary != nullptr)) {
        return;
    }
    prohibitingDictionary = isUsed ? Database().CreateNewUserDictionary(prohibitingGrammarsLanguage) : nullptr;
}

CPtr<IEditableDictionary> CStdLanguage::GetProhibitingDictionary() const
{
    if (prohibitingDictionary == nullptr) {
        return nullptr;
    }
    return new CEditableDictionary(EDT_Prohibiting, ExternalName(), prohibitingDictionary, prohibitingGrammarsLanguage);
}

bool CStdLanguage::IsProhibitingDictionaryEmpty() const
{
    // The null test has to come first, because GetProhibitingDictionary returns null without a
    // file.
    return prohibitingDictionary == nullptr || GetProhibitingDictionary()->IsEmpty();
}

void CStdLanguage::SetProhibitingRegularExpression(const CUnicodeString& expression)
{
    requireEditable();
    prohibitingRegularExpression = expression;
}

CPtr<IRegExpCheckingResult> CStdLanguage::CheckProhibitingRegularExpression() const
{
    Brv::CArray<CUnicodeString> excluded;
    excluded.Add(InternalName());
    return Database().CheckRegularExpression(prohibitingRegularExpression, prohibitingGrammarsLanguage, excluded);
}

CUnicodeString CStdLanguage::GetRecognitionLetters() const
{
    // A group's own text language has no base languages.
    const bool isUserGroup = GetType() == SLT_Group && GetLanguageCategory() == SLC_User;
    const CPtr<ITextLanguage> created = isUserGroup ? CreateTextLanguage() : nullptr;
    Brv::CUnicodeSet letters[3];
    Brv::CreateObject<IRecognizerInfo>(L"TypographicRecognizerInfo")
        ->GetRecognitionLetters(isUserGroup ? created.Ptr() : TextLanguage(), letters);
    return Brv::UnicodeStr(letters[0] | letters[1] | letters[2]);
}

CPtr<ITextLanguage> CStdLanguage::CreateTextLanguage() const
{
    Brv::Require(GetLanguageCategory() == SLC_User, unitName);
    CPtr<ITextLanguage> result = Brv::DuplicateObject<ITextLanguage>(TextLanguage());
    IDictionaryDescriptions* const prohibiting = result->ProhibitingDictionaries();
    // The list is rebuilt from the fields of this language, so whatever the duplicated text
    // language had in it is dropped.
    prohibiting->DeleteAll();
    if (prohibitingDictionary != nullptr) {
        const CPtr<IUserDictionaryDescription> dictionary =
            Brv::CreateObject<IUserDictionaryDescription>(L"Recognizer.UserDictionaryDescription");
        dictionary->SetPath(prohibitingDictionary->Path());
        prohibiting->Add(dictionary);
    }
    if (!prohibitingRegularExpression.IsEmpty()) {
        const CPtr<IRegExpDictionaryDescription> expression =
            Brv::CreateObject<IRegExpDictionaryDescription>(L"Recognizer.RegExpDictionaryDescription");
        // The text language takes the compiled form, which is made from the source text at each
        // call.
        expression->SetCompiledExpression(
            Database().PrecompileRegularExpression(prohibitingRegularExpression, prohibitingGrammarsLanguage));
        prohibiting->Add(expression);
    }
    return result;
}

CPtr<CStdLanguage> CStdLanguage::copyRecord(CLanguageDatabase& target) const
{
    CPtr<CStdLanguage> copy = target.NewLanguage(GetType());
    Brv::CopyObject(this, copy.Ptr());
    return copy;
}

CPtr<IStdLanguage> CStdLanguage::CreateEditableUserCopy()
{
    const CPtr<CStdLanguage> copy = copyRecord(Database());
    // The copy of a predefined language has no text language yet. It gets a duplicate of the
    // engine's, and the predefined one is cleared, which makes it an editable user language.
    if (copy->textLanguage.Ptr() == nullptr) {
        copy->textLanguage = Brv::DuplicateObject<ITextLanguage>(TextLanguage());
        copy->predefinedLanguage = nullptr;
    }
    // The mark alone makes the external name empty until SetExternalName is called.
    copy->textLanguage->SetInternalName(CUnicodeString(&UserNameMark, 1));
    copy->takeDictionaries(*this);
    return copy;
}

CPtr<CStdLanguage> CStdLanguage::DuplicateLanguageWithDictionaries(CLanguageDatabase& target) const
{
    CPtr<CStdLanguage> copy = copyRecord(target);
    copy->takeDictionaries(*this);
    return copy;
}

void CStdLanguage::takeDictionaries(const CStdLanguage& source)
{
    // If the copying throws, this guard removes the files made so far; Keep is reached only when
    // all of them are there.
    CNewDictionaries dictionaries(*this);
    MakeUserDictionariesUniq(source);
    dictionaries.Keep();
}

void CStdLanguage::MakeUserDictionariesUniq(const CStdLanguage& source)
{
    // Cleared before the copy is made: if that fails, CNewDictionaries must not find, and remove,
    // a file that wasn't made here.
    prohibitingDictionary = nullptr;
    if (source.prohibitingDictionary != nullptr) {
        prohibitingDictionary = Database().MakeUserDictionaryCopy(*source.prohibitingDictionary, prohibitingGrammarsLanguage);
    }
}

void CStdLanguage::AddUserDictionaryFiles(Brv::CObjectArray<CUserDictionaryFile>& files) const
{
    if (prohibitingDictionary != nullptr) {
        files.Add(prohibitingDictionary);
    }
}

CNewDictionaries::~CNewDictionaries()
{
    if (language == nullptr) {
        return;
    }
    // Runs while an exception may be on its way, and a second one leaving the destructor would end
    // the program.
    Brv::WarnOnError([this] {
        Brv::CObjectArray<CUserDictionaryFile> files;
        language->AddUserDictionaryFiles(files);
        for (const CPtr<CUserDictionaryFile>& file : files) {
            file->Remove();
        }
    });
}
