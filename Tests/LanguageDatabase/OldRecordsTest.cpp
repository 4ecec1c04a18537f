// Language records of every older version still load.

#include "LanguageDatabase/DatabaseTest.h"
#include "LanguageDatabase/LanguageDatabase.h"
#include "Languages/OldGlossaneSupport.h"
#include "Support/Bytes.h"

using Brv::CArchive;

namespace {

// Builds language records byte by byte in the layouts of older versions, loads them into new
// language objects, and expects the same values whichever version they came from. The writers
// branch on the version, which decides the order, the width and the presence of fields, so they
// have to match what Serialize reads field by field. One writer makes the part that simple
// languages and groups share, and one function checks it for both. Damaged records must end in an
// archive error.
constexpr unsigned short german = 0x0407;
constexpr unsigned short russian = 0x0419;

class OldRecords : public DatabaseTest {
protected:
    CPtr<CStdLanguage> load(TStdLanguageType type, const Testing::CBytes& bytes)
    {
        // NewLanguage belongs to the concrete database class, hence the cast. The language is not
        // put into the collection, so the tests look at nothing but what Serialize read.
        CPtr<CStdLanguage> language = Brv::CheckedCast<CLanguageDatabase>(database.Ptr())->NewLanguage(type);
        Testing::LoadWith(bytes, [&](CArchive& archive) { language->Serialize(archive); });
        return language;
    }
};

// Versions 0 and 1 had numbers of one byte, or of four behind a mark.
void writeLanguage(CArchive& archive, int version, unsigned short id)
{
    const short number = OldGlossaneSupport::GetLanguageIdFromLANGID(id);
    // Version 1 takes the long form and version 0 the short one, so a loop over the versions
    // covers both. The short form holds one byte, so it suits only languages whose old number fits
    // in that.
    if (version >= 2) {
        archive.WriteSmallValue(number);
    } else if (version == 1) {
        archive << static_cast<unsigned char>(0xFF) << static_cast<int>(number);
    } else {
        archive << static_cast<unsigned char>(number);
    }
}

// The part that simple languages and groups share, as a user language has it.
void writeCommonPart(CArchive& archive, int version)
{
    CPropertySetImpl().Serialize(archive);
    archive << 1u;
    if (version <= 2) {
        archive << CUnicodeString(L"@Old");
        archive.WriteSmallValue(STD_RightToLeft);
        // No expectation looks at the extra numbers of version 0. They have to be read over all
        // the same, or each field behind them would be taken from the wrong place.
        if (version == 0) {
            archive.WriteSmallValue(1000);
        }
        writeLanguage(archive, version, russian);
        if (version == 0) {
            archive << static_cast<unsigned char>(1);
            archive.WriteSmallValue(1000);
        }
        // Up to version 2 the file name comes before the expression; from version 3 on it is the
        // other way round. Both are strings, so a mix-up would load without an error and show only
        // in the values.
        archive << CUnicodeString(L"5.qlx") << CUnicodeString(L"x+");
        return;
    }
    archive << false << CUnicodeString(L"unused");
    writeLanguage(archive, version, russian);
    archive << CUnicodeString(L"x+") << CUnicodeString(L"5.qlx") << true;
    // From version 3 on the name and the direction aren't fields of their own: they travel inside
    // a text language.
    const CPtr<ITextLanguage> text = Brv::CreateObject<ITextLanguage>(L"TextLanguage");
    text->SetInternalName(L"@Old");
    text->ChangeAttributes(0, ITextLanguage::RightToLeft);
    text->BaseLanguages()->Add(Brv::CreateObject<IBaseLanguage>(L"BaseLanguage"));
    archive << text;
    // Both a text language and a predefined one: the text language counts.
    archive << true << CUnicodeString(L"English");
}

Testing::CBytes simpleRecord(int version, TStdDictionaryType type)
{
    return Testing::StoreWith([&](CArchive& archive) {
        archive.SerializeVersion(version);
        writeCommonPart(archive, version);
        // Version 3 goes without this value, and OfSimpleLanguages expects a language loaded from
        // it not to be natural.
        if (version != 3) {
            archive << 1u;
        }
        // Version 0 has seven letter sets, versions 1 and 2 have eight, later ones none. Each set
        // holds just U+03B1, which German lacks, so stored letters can be told from those the
        // language brings.
        const int setCount = version == 0 ? 7 : version <= 2 ? 8 : 0;
        for (int set = 0; set < setCount; set++) {
            archive << CUnicodeString(L"\x3B1");
        }
        writeLanguage(archive, version, german);
        archive.WriteSmallValue(type);
        // From version 3 on both strings are written for each type, empty if not needed. Before
        // that, just the one the type calls for follows, and nothing for the other two types.
        if (version >= 3) {
            archive << CUnicodeString(type == SDT_RegularExpression ? L"[0-9]" : L"");
            archive << CUnicodeString(type == SDT_UserDefined ? L"6.qlx" : L"");
        } else if (type == SDT_RegularExpression) {
            archive << CUnicodeString(L"[0-9]");
        } else if (type == SDT_UserDefined) {
            if (version == 0) {
                archive.WriteSmallValue(1000);
            }
            archive << CUnicodeString(L"6.qlx");
        }
    });
}

void expectCommonPart(const CStdLanguage& language)
{
    // "@Old" rather than "English" also proves which of the two languages in the later records was
    // used.
    EXPECT_EQ(language.InternalName(), L"@Old");
    EXPECT_EQ(language.GetLanguageCategory(), SLC_User);
    EXPECT_EQ(language.GetTextDirection(), STD_RightToLeft);
    EXPECT_EQ(language.GetProhibitingGrammarsLanguage(), russian);
    EXPECT_EQ(language.GetProhibitingDictionaryFile(), L"5.qlx");
    EXPECT_EQ(language.GetProhibitingRegularExpression(), L"x+");
}

} // namespace

TEST_F(OldRecords, OfSimpleLanguages)
{
    for (int version = 0; version <= 4; version++) {
        // Five versions with four dictionary types make twenty records.
        for (const TStdDictionaryType type : { SDT_None, SDT_Predefined, SDT_UserDefined, SDT_RegularExpression }) {
            SCOPED_TRACE(testing::Message() << "version " << version << ", dictionary " << type);
            const CPtr<CStdLanguage> language = load(SLT_Simple, simpleRecord(version, type));
            expectCommonPart(*language);
            const auto* const simple = Brv::CheckedCast<CStdSimpleLanguage>(language.Ptr());
            EXPECT_EQ(simple->GetLanguage(), german);
            EXPECT_EQ(simple->IsNaturalLanguage(), version != 3);
            EXPECT_EQ(simple->GetDictionaryType(), type);
            EXPECT_EQ(simple->UserDictionaryFile(), type == SDT_UserDefined ? L"6.qlx" : L"");
            if (type == SDT_RegularExpression) {
                EXPECT_EQ(simple->GetRegularExpression(), L"[0-9]");
            }
            // The letters moved from no language to German.
            EXPECT_EQ(simple->Letters(SLS_Alphabet).Contains(0x3B1), version <= 2);
            // U+00DF comes from German itself, so it is there whether the record had letters or
            // not.
            EXPECT_TRUE(simple->Letters(SLS_Alphabet).Contains(0xDF));
        }
    }
    // A type outside the four known ones is damage and must not be taken over by a cast.
    EXPECT_CHECK(load(SLT_Simple, simpleRecord(0, static_cast<TStdDictionaryType>(4))), Brv::ERR_BAD_ARCHIVE);
    // A version that is too new has an error of its own, apart from that for damaged records.
    EXPECT_CHECK(load(SLT_Simple, simpleRecord(7, SDT_None)), Brv::ERR_BAD_ARCHIVE_VERSION);
}

TEST_F(OldRecords, OfGroups)
{
    for (int version = 0; version <= 4; version++) {
        SCOPED_TRACE(version);
        const CPtr<CStdLanguage> language = load(SLT_Group, Testing::StoreWith([&](CArchive& archive) {
            archive.SerializeVersion(version);
            writeCommonPart(archive, version);
            if (version != 3) {
                archive << 1u;
            }
            Brv::CArray<CUnicodeString> members = ArrayOf({ L"English", L"German" });
            archive << members;
            // The suffixes come last of the four sets, so finding ")" there shows that the members
            // and all sets before were read in step.
            for (const wchar_t* const letters : { L"-", L"c", L"(", L")" }) {
                if (version <= 2) {
                    archive << CUnicodeString(letters);
                }
            }
        }));
        expectCommonPart(*language);
        const IStdGroupLanguage* const group = Group(language);
        EXPECT_EQ(MembersOf(group), (TNames{ L"English", L"German" }));
        EXPECT_EQ(group->GetLetterSet(SGS_Suffixes), version <= 2 ? L")" : L"");
    }
}

TEST_F(OldRecords, KeepNamesInsideTheFolder)
{
    // These lead to the parent folder, to the root, to a folder instead of a file, and through a
    // backslash, which separates folders on Windows only. A loaded name is joined to the database
    // folder, so each must be refused on loading.
    for (const wchar_t* const name : { L"../5.qlx", L"/5.qlx", L"..", L"a\\5.qlx" }) {
        EXPECT_CHECK(load(SLT_Simple, Testing::StoreWith([&](CArchive& archive) {
            archive.SerializeVersion(6);
            archive.SerializeVersion(6);
            CPropertySetImpl().Serialize(archive);
            // The language goes in as its plain identifier here, not in the old numbering that
            // writeLanguage uses.
            archive << 1u << russian << CUnicodeString() << CUnicodeString(name);
        })), Brv::ERR_BAD_ARCHIVE);
    }
}
