// The record of a simple language:
//
//   version 6 | record of StdLanguage | version 5 | attributes | dictionary type
//     | regular expression | dictionary file

#include "LanguageDatabase/StdSimpleLanguage.h"

#include "Languages/OldGlossaneSupport.h"
#include "ObjectLibrary/Archive.h"

using Brv::CArchive;
using Brv::CUnicodeString;

namespace {

constexpr Brv::CErrorUnit unitName(L"LanguageDatabase/StdSimpleLanguage", 1);
// The record carries two versions: this one in front, and the inner one behind the nested record
// of the base class.
constexpr int currentVersion = 6;
constexpr int currentInnerVersion = 5;

} // namespace

void CStdSimpleLanguage::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(currentVersion);
    // Up to version 4 the base class's part has no version of its own and is read with this one.
    // From version 5 on it is a complete record that begins with its own version.
    if (version <= 4) {
        CStdLanguage::Serialize(archive, version);
        loadOldFields(archive, version);
        return;
    }
    CStdLanguage::Serialize(archive);
    const int innerVersion = archive.SerializeVersion(currentInnerVersion);
    Brv::Require(innerVersion >= currentInnerVersion, unitName);
    // Filled beforehand for storing; on loading the next line overwrites it, and the new value is
    // applied further down.
    unsigned attributes = IStdSimpleLanguage::GetAllAttributes();
    archive.Serialize(attributes);
    archive.SerializeSmallValue(dictionaryType);
    archive.Serialize(regularExpression);
    if (archive.IsStoring()) {
        archive << UserDictionaryFile();
        return;
    }
    IStdSimpleLanguage::ChangeAttributes(~0u, attributes);
    userDictionary = readDictionaryFile(archive);
    checkDictionary(archive);
}

// The old records name a few things that the text language holds today.
void CStdSimpleLanguage::loadOldFields(CArchive& archive, int version)
{
    const bool isUserLanguage = GetLanguageCategory() == SLC_User;
    // Version 3 has no attributes at this place.
    if (version != 3) {
        unsigned attributes = 0;
        archive >> attributes;
        IStdSimpleLanguage::ChangeAttributes(~0u, attributes);
        if (isUserLanguage) {
            // In these old records the lowest bit says whether the language is natural; today the
            // base language holds that.
            SetNaturalLanguage((attributes & 1) != 0);
        }
    }
    if (version <= 2) {
        // Version 0 ends one set earlier, without SLS_Common. The loop relies on the enumeration
        // having the order of the record.
        const int lastSet = version == 0 ? SLS_BaseSet5 : SLS_Common;
        for (int set = SLS_Alphabet; set <= lastSet; set++) {
            CUnicodeString letters;
            archive >> letters;
            SetLetterSet(static_cast<TStdSimpleLanguageLetterSet>(set), letters);
        }
    }
    // Read for predefined languages too, although they do not use it, to bring the archive to the
    // dictionary.
    const short number = readOldLanguageNumber(archive, version);
    if (isUserLanguage) {
        // The number 0 stands for no language and gives the default one.
        SetLanguage(number == 0 ? DefaultLanguage() : OldGlossaneSupport::GetLANGIDFromLanguage(number));
    }
    // Must follow SetLanguage, which would create a new file if a user-defined dictionary were
    // already set.
    loadOldDictionary(archive, version);
}

// From version 3 on, the expression and the file name are both present whatever the type is. Older
// records hold only the one that the type calls for, and version 0 has one more value before the
// file name, which is skipped.
void CStdSimpleLanguage::loadOldDictionary(CArchive& archive, int version)
{
    const auto type = static_cast<TStdDictionaryType>(archive.ReadSmallValue());
    CUnicodeString expression;
    Brv::CPtr<CUserDictionaryFile> file;
    if (version >= 3 || type == SDT_RegularExpression) {
        archive >> expression;
    }
    if (version == 0 && type == SDT_UserDefined) {
        archive.ReadSmallValue();
    }
    if (version >= 3 || type == SDT_UserDefined) {
        file = readDictionaryFile(archive);
    }
    setDictionary(type, expression, file);
    checkDictionary(archive);
}

// Damaged data must not make a language that fails when it is used.
void CStdSimpleLanguage::checkDictionary(const CArchive& archive) const
{
    // The type was cast from a number in the archive, so it may lie outside the enumeration.
    const bool isKnownType = dictionaryType >= SDT_None && dictionaryType <= SDT_RegularExpression;
    if (!isKnownType || (dictionaryType == SDT_UserDefined && userDictionary == nullptr)) {
        archive.RaiseBadArchive();
    }
}
