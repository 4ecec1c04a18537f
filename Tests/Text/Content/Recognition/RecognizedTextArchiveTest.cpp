/*
 * Checks that recognized texts can be read from records of every version from 0 to the newest, and
 * that contradictory data is either mended or refused. CStoredText writes a record by hand; its
 * public fields select the versions and spoil single values. load turns such a record into a text
 * and runs its own check, so the tests start from a text that has passed it. The text and its
 * characters have separate versions, and the main test raises them together until the text reaches
 * its newest.
 */
#include "Text/Content/Recognition/RecognizedText.h"

#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/PageData.h"
#include "Text/Content/Recognition/RecognizedCharParams.h"
#include "Text/Content/Recognition/TextCharacterVariants.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

#include <gtest/gtest.h>

#include <algorithm>

using Brv::CArchive;
using Brv::CPtr;
using Brv::CRect;
using Brv::CUnicodeString;

namespace {

// Also the bounds of the refusal tests, which ask for one version more than these.
constexpr int newestText = 6;
constexpr int newestParams = 11;
constexpr const wchar_t* guidText = L"{00112233-4455-6677-8899-AABBCCDDEEFF}";
constexpr CRecognizedTabInfo tab{ 1, 2, 3, 4 };

// Serves both as the identifier of the text and, by its GUID, as that of its block.
CRecognizedTextId storedId()
{
    CRecognizedTextId id;
    id.CreateFromString(guidText);
    return id;
}

// The characters "a", "b" and "\n" as each version stored them.
class CStoredText {
public:
    // The defaults describe a valid record of the newest versions, and a test names only what
    // differs. Such initializers need a class without constructors or private data, and they must
    // follow the order of the fields.
    int TextVersion = newestText;
    int ParamsVersion = newestParams;
    CUnicodeString Text = L"ab\n";
    int CharacterCount = 3;
    // An index into the table of names, which has the single entry "English" at 0.
    short LanguageName = 0;
    int FirstLineLength = 3;

    Testing::CBytes Bytes() const
    {
        return Testing::StoreWith([this](CArchive& archive) { store(archive); });
    }

private:
    void store(CArchive& archive) const
    {
        archive.SerializeVersion(TextVersion);
        if (TextVersion >= 4) {
            archive << CPropertySetImpl();
        }
        if (TextVersion >= 3) {
            // A new orientation object is undefined and reads back as kind -1. The small value 2
            // of older versions reads back as kind 0.
            archive << *Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
        } else {
            archive.WriteSmallValue(2);
        }
        if (TextVersion >= 1) {
            archive << 7;
        }
        const GUID session{ 1, 2, 3, { 4 } };
        // The session is written as raw bytes, without a version or a length.
        archive.Write(&session, sizeof(session));
        if (TextVersion >= 5) {
            archive.WriteSmallValue(9);
        }
        if (TextVersion >= 6) {
            archive << 10;
        }
        // Two identifiers follow each other, the text's own and its block's. Before version 2 they
        // were strings.
        for (int i = 0; i < 2; i++) {
            if (TextVersion >= 2) {
                archive << storedId();
            } else {
                archive << CUnicodeString(guidText);
            }
        }
        archive << Text << 1 << CRect(0, 0, 20, 20) << 15 << 0;
        // The last value of the only line. The default 3 covers "ab\n" exactly, and other lengths
        // contradict the text.
        archive.WriteSmallValue(FirstLineLength);
        storeCharacters(archive);
    }

    void storeCharacters(CArchive& archive) const
    {
        archive.SerializeVersion(ParamsVersion);
        // First the table of language names with one entry, then the number of characters.
        archive << 1 << CUnicodeString(L"English") << CharacterCount;
        for (int i = 0; i < CharacterCount; i++) {
            storeCharacter(archive, i);
        }
        // One run that covers all characters, so the tab values are stored once. Versions before 4
        // lack two of the four, which read back as 0 and -1.
        archive << 1 << CharacterCount << tab.Value4;
        archive.WriteSmallValue(tab.Value2);
        if (ParamsVersion >= 4) {
            archive << tab.Value3;
            archive.WriteSmallValue(tab.Value1);
        }
        if (ParamsVersion < 7) {
            storeVariants(archive);
        }
        // Two runs of equal values become one.
        archive << 2 << 1 << 20 << 21 << CharacterCount - 1 << 20 << 21;
        // Each line gives the total, the number of runs, the length of the run and its value: 3,
        // 1, 3, 22 for three characters.
        if (ParamsVersion >= 9) {
            archive << CharacterCount << 1 << CharacterCount << 22;
            archive << CharacterCount << 1 << CharacterCount << 23;
        }
    }

    void storeCharacter(CArchive& archive, int index) const
    {
        // The characters stand side by side, each 10 wide: 0 to 10, 10 to 20 and 20 to 30.
        const short left = static_cast<short>(index * 10);
        // Both colours are present in each version, but before version 8 the clustered colour is
        // taken from the first, 0x11, and afterwards from the second, 0x22.
        archive << 5 << short(0x409) << LanguageName << short(15) << 0x11 << 0x22 << 1 << 2;
        // Version 11 no longer has these two. The fifth and sixth synthesis values read back as -1
        // either way.
        if (ParamsVersion <= 10) {
            archive << -1 << -1;
        }
        archive << char(3) << char(4) << 7 << CSRect(left, 5, static_cast<short>(left + 10), 20);
        if (ParamsVersion == 1) {
            archive << 2 << char(1) << char(2);
        } else if (ParamsVersion >= 2 && ParamsVersion < 7) {
            const CPtr<Image::IRegion> region = Image::CreateRegion({ 1, 1, 4, 4 });
            // The first stands where the page counts it.
            region->SetAbsolute(index == 0);
            CAuxRecognizedCharParamsArray::StoreDataRegion(archive, region);
        }
        // Only version 6 keeps the italic parameters with each character.
        if (ParamsVersion == 6) {
            archive << CItalicParams{ { 3, 4 }, { 5, 6 }, 7, false };
        }
        if (ParamsVersion >= 10) {
            // One code per character counted from "A", so the character at index 1 gets "B".
            archive << short(L'A' + index);
        }
    }

    void storeVariants(CArchive& archive) const
    {
        const CPtr<CWordRecognitionVariants> word(new CWordRecognitionVariants);
        // From version 3 word variants stand in a table in front, and characters refer to them by
        // index. Earlier they stood inside the character's own data.
        if (ParamsVersion >= 3) {
            archive << 1 << *word;
        }
        for (int i = 0; i < CharacterCount; i++) {
            archive << (i == 0);
            if (i == 0) {
                // One character variant, and the choice of it.
                archive << char(0) << 1 << CUnicodeString(L"x") << char(0) << char(0) << char(0) << short(0) << 0;
            }
            if (ParamsVersion >= 3) {
                // Gives -1 for the characters 0 and 1, and 0, the only entry of the table, for
                // character 2.
                archive << short(i - 1 > 0 ? 0 : -1);
            } else {
                archive << (i == 1);
                if (i == 1) {
                    archive << *word;
                }
            }
        }
    }
};

CPtr<CRecognizedText> load(const CStoredText& stored)
{
    const CPtr<CRecognizedText> text(new CRecognizedText);
    Testing::LoadBytes(stored.Bytes(), *text);
    // A text that loads but breaks its own rules would fail here, before a test looks at single
    // values.
    text->Check();
    return text;
}

} // namespace

TEST(RecognizedTextArchive, ReadsEveryVersionOfATextAndItsCharacters)
{
    // Shared by all rounds, so each call of GetCharParams must overwrite what the previous version
    // left.
    const CPtr<CRecognizedCharParams> params(new CRecognizedCharParams);
    for (int version = 0; version <= newestParams; version++) {
        SCOPED_TRACE(version);
        const CPtr<Testing::CPageData> pageData(new Testing::CPageData);
        // Up to 6 both versions rise together. From 7 to 11 only the characters change, and the
        // text stays at 6.
        const int textVersion = std::min(version, newestText);
        const CPtr<CRecognizedText> text = load({ .TextVersion = textVersion, .ParamsVersion = version });
        text->Init(pageData);
        text->Check();

        EXPECT_EQ(text->IsInverted(), textVersion >= 1);
        EXPECT_EQ(text->GetTextOrientation()->GetKind(), textVersion >= 3 ? -1 : 0);
        EXPECT_EQ(text->GetRecognitionSessionId().Data1, 1u);
        EXPECT_EQ(text->GetTextType(), textVersion >= 5 ? 9 : 0);
        EXPECT_EQ(text->GetTrashProbability(), textVersion >= 6 ? 10 : 0);
        EXPECT_EQ(text->GetId(), storedId());
        EXPECT_EQ(text->GetBlockId().GetGuid(), storedId().GetGuid());
        EXPECT_EQ(text->Text(), L"ab\n");
        EXPECT_EQ(text->Line(0)->GetRect(), CRect(0, 0, 20, 20));

        // The second character is read because its place isn't at the origin, so a region counted
        // from the character differs from one counted from the page.
        text->GetCharParams(1, params);
        EXPECT_EQ(params->GetAllAttributes(), 5u);
        EXPECT_EQ(params->GetLanguage(), 0x409);
        EXPECT_EQ(params->GetLanguageName(), L"English");
        EXPECT_EQ(params->GetBaseLine(), 15);
        EXPECT_EQ(params->GetClusteredColor(), version >= 8 ? 0x22u : 0x11u);
        EXPECT_EQ(params->GetShapeCode(), version >= 10 ? L'B' : 0);
        EXPECT_EQ(params->GetRect(), CRect(10, 5, 20, 20));
        EXPECT_EQ(params->GetTabInfo(), version >= 4 ? tab : (CRecognizedTabInfo{ 0, 2, -1, 4 }));
        const bool hasRunsOfOne = version >= 9;
        EXPECT_EQ(params->GetSynthesisCharParams(),
            (CSynthesisCharParams{ 1, 2, 3, 4, -1, -1, 7, 20, 21, hasRunsOfOne ? 22 : -1 }));
        EXPECT_EQ(params->GetPreFontSize(), hasRunsOfOne ? 23 : 0);

        const CPtr<const Image::IRegion> region = params->GetRegion();
        // Only these versions stored a region in this form. Version 1 wrote other data in its
        // place, which yields none.
        ASSERT_EQ(region != nullptr, version >= 2 && version < 7);
        if (region != nullptr) {
            // Before version 5 the region is moved by the corner of its character: (1, 1, 4, 4) at
            // (10, 5) becomes (11, 6, 14, 9). From version 5 on it is taken as it stands.
            EXPECT_EQ(region->GetBoundingRect(), version < 5 ? CRect(11, 6, 14, 9) : CRect(1, 1, 4, 4));
            // The first region was marked absolute and must not be moved. For versions with
            // regions, the checks below now see character 0.
            text->GetCharParams(0, params);
            EXPECT_EQ(params->GetRegion()->GetBoundingRect(), CRect(1, 1, 4, 4));
        }
        EXPECT_EQ(params->GetItalicParams(), version == 6 ? (CItalicParams{ { 3, 4 }, { 5, 6 }, 7, false }) : CItalicParams());
        // Old records contain variants, but they are read past and not kept.
        EXPECT_EQ(params->GetCharacterRecognitionVariants(), nullptr);
        EXPECT_EQ(params->GetWordRecognitionVariants(), nullptr);
    }
}

TEST(RecognizedTextArchive, KeepsItsForm)
{
    const CPtr<CRecognizedText> text = load({});
    Testing::ExpectArchiveForm("RecognizedText", *text, [] { return CPtr<CRecognizedText>(new CRecognizedText); });
    // This older pair has regions and variants, which the newest form lacks, so damage reaches
    // those parts of the reader too.
    const Testing::CBytes old = CStoredText{ .TextVersion = 2, .ParamsVersion = 4 }.Bytes();
    Testing::ExpectSurvivesDamage(old, [](CArchive& archive) {
        Testing::LoadChecked(archive, *CPtr<CRecognizedText>(new CRecognizedText));
    });
}

TEST(RecognizedTextArchive, BringsDataInLineOrRefusesIt)
{
    // Lines that don't fit the text are made from its letters.
    const CPtr<CRecognizedText> mended = load({ .Text = L"a\nb" });
    // The record claims one line of three characters, but the "\n" stands at index 1. The text is
    // split into "a\n" and "b", and the second line takes the rectangle of character 2.
    ASSERT_EQ(mended->LineCount(), 2);
    EXPECT_EQ(mended->Line(0)->GetBaseLine(), 15);
    EXPECT_EQ(mended->Line(1)->GetRect(), CRect(20, 5, 30, 20));
    // A line longer than the text is cut to the three characters that exist.
    EXPECT_EQ(load({ .FirstLineLength = 7 })->Line(0)->GetCharactersCount(), 3);
    // A name that the table doesn't have.
    EXPECT_EQ(load({ .LanguageName = 1 })->GetLanguageName(0), L"");

    // Text and characters must be equal in number, and here it is 2 against 3, then 3 against 4.
    // No rule could mend that, so loading is refused.
    EXPECT_CHECK(load({ .Text = L"ab" }), Brv::ERR_BAD_ARCHIVE);
    EXPECT_CHECK(load({ .CharacterCount = 4 }), Brv::ERR_BAD_ARCHIVE);
    // A version above the newest is reported by a different error than bad data.
    EXPECT_CHECK(load({ .TextVersion = newestText + 1 }), Brv::ERR_BAD_ARCHIVE_VERSION);
    EXPECT_CHECK(load({ .ParamsVersion = newestParams + 1 }), Brv::ERR_BAD_ARCHIVE_VERSION);
}
