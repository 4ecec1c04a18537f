// The record of a language, in all its layouts:
//
//   version 6 | properties | attributes | LANGID | regular expression | dictionary file
//     | 1 | text language          or    | 0 | name of the predefined language
//
// Versions below 5 never stood alone: they were part of the records of simple and group languages
// of the same version.

#include "LanguageDatabase/StdLanguage.h"

#include "LanguageDatabase/LanguageDatabase.h"
#include "Languages/OldGlossaneSupport.h"
#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/FileSystem.h"

using Brv::CArchive;
using Brv::CUnicodeString;

namespace {

// Both Serialize overloads and the loaders below report a broken record through this unit.
constexpr Brv::CErrorUnit unitName(L"LanguageDatabase/StdLanguage", 1);
constexpr int currentVersion = 6;

} // namespace

void CStdLanguage::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(currentVersion);
    // A record that stands alone starts at version 5. Smaller versions come in through the
    // overload below, where the caller passes the version of its own record.
    Brv::Require(version >= 5, unitName);
    Serialize(archive, version);
}

void CStdLanguage::Serialize(CArchive& archive, int version)
{
    // Storing ignores the version argument, because store writes the current layout only.
    if (archive.IsStoring()) {
        store(archive);
        return;
    }
    // Loading overwrites the fields in place, so it must happen before MakeNonEditable is called
    // on the language.
    Brv::Require(isEditable, unitName);
    CPropertySetImpl::Serialize(archive);
    unsigned attributes = 0;
    archive >> attributes;
    // The full mask replaces the attributes as a whole, so none that were set before loading
    // survive.
    IBinaryAttributes::ChangeAttributes(~0u, attributes);
    if (version <= 2) {
        loadOldUserLanguage(archive, version);
        return;
    }
    if (version <= 4) {
        // Versions 3 and 4 have two more fields here. They are read only to bring the archive to
        // the next field.
        bool unusedFlag = false;
        CUnicodeString unusedText;
        archive >> unusedFlag >> unusedText;
    }
    // Up to version 5 the record holds an old language number, which has to be converted; version
    // 6 holds the LANGID itself.
    if (version <= 5) {
        prohibitingGrammarsLanguage = OldGlossaneSupport::GetLANGIDFromLanguage(readOldLanguageNumber(archive, version));
    } else {
        archive >> prohibitingGrammarsLanguage;
    }
    archive >> prohibitingRegularExpression;
    prohibitingDictionary = readDictionaryFile(archive);
    loadLanguageSource(archive, version);
}

void CStdLanguage::store(CArchive& archive)
{
    // The order of the fields here must stay that of the reading branch for version 6 in
    // Serialize.
    CPropertySetImpl::Serialize(archive);
    archive << GetAllAttributes() << prohibitingGrammarsLanguage << prohibitingRegularExpression
            << NameOf(prohibitingDictionary);
    const bool hasTextLanguage = textLanguage.Ptr() != nullptr;
    archive << hasTextLanguage;
    if (hasTextLanguage) {
        archive << textLanguage;
    } else {
        // Only the name of a predefined language is stored, so loading has to find the language in
        // the engine again.
        archive << TextLanguage()->GetInternalName();
    }
}

void CStdLanguage::loadLanguageSource(CArchive& archive, int version)
{
    bool hasTextLanguage = false;
    archive >> hasTextLanguage;
    if (hasTextLanguage) {
        archive >> textLanguage;
        Brv::Require(textLanguage.Ptr() != nullptr, unitName);
        predefinedLanguage = nullptr;
    }
    bool isPredefined = !hasTextLanguage;
    // Versions 3 and 4 have a flag of their own for the name, so both sources or neither may be
    // present. From version 5 on, the second is simply the opposite of the first.
    if (version <= 4) {
        archive >> isPredefined;
    }
    if (!isPredefined) {
        return;
    }
    CUnicodeString name;
    archive >> name;
    // A group has a text language from the start, and keeps it.
    if (textLanguage.Ptr() == nullptr) {
        predefinedLanguage = Brv::CreateObject<IPredefinedLanguages>(L"PredefinedLanguages")->Find(name);
        Brv::Require(predefinedLanguage != nullptr, unitName);
    }
}

void CStdLanguage::loadOldUserLanguage(CArchive& archive, int version)
{
    textLanguage = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
    predefinedLanguage = nullptr;
    // A simple language needs its base language now: loadOldFields goes on to set attributes,
    // letters and LANGID on it. A group gets none.
    if (GetType() == SLT_Simple) {
        textLanguage->BaseLanguages()->Add(Brv::CreateObject<IBaseLanguage>(L"BaseLanguage"));
    }
    CUnicodeString name;
    archive >> name;
    textLanguage->SetInternalName(name);
    SetTextDirection(static_cast<TStdTextDirection>(archive.ReadSmallValue()));
    if (version == 0) {
        archive.ReadSmallValue();
    }
    prohibitingGrammarsLanguage = OldGlossaneSupport::GetLANGIDFromLanguage(readOldLanguageNumber(archive, version));
    // Only version 0 says by a flag whether there is a file. Later versions leave the name empty
    // instead.
    bool hasFile = true;
    if (version == 0) {
        unsigned char flag = 0;
        archive >> flag;
        hasFile = flag != 0;
        if (hasFile) {
            archive.ReadSmallValue();
        }
    }
    // The file comes before the expression here, the reverse of the later layouts.
    prohibitingDictionary = hasFile ? readDictionaryFile(archive) : nullptr;
    archive >> prohibitingRegularExpression;
    Brv::Require(name.IsEmpty() || name[0] == UserNameMark, unitName);
}

// Versions 0 and 1 keep the number in one byte unless that byte is 0x80 or 0xFF, which announce an
// int behind it. So the byte 9 gives 9, while 0x80 followed by the int 300 gives 300.
short CStdLanguage::readOldLanguageNumber(CArchive& archive, int version)
{
    if (version >= 2) {
        return static_cast<short>(archive.ReadSmallValue());
    }
    unsigned char number = 0;
    archive >> number;
    if (number != 0x80 && number != 0xFF) {
        return number;
    }
    int longNumber = 0;
    archive >> longNumber;
    return static_cast<short>(longNumber);
}

// An empty name stands for no file and gives null. Any other name must pass IsPlainName before the
// database looks for it, or the archive is reported as bad.
Brv::CPtr<CUserDictionaryFile> CStdLanguage::readDictionaryFile(CArchive& archive) const
{
    CUnicodeString name;
    archive >> name;
    if (name.IsEmpty()) {
        return nullptr;
    }
    if (!Brv::FileSystem::IsPlainName(name)) {
        archive.RaiseBadArchive();
    }
    return Database().FindDictionaryFile(name);
}
