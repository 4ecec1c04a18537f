/*
 * Checks a font formatting that keeps some values separately for the editable, exact and PDF
 * modes, and the variant of it that reports changes as masks of fields. Most comparisons go
 * through fill, which makes a formatting unlike a new one in each field, and through stored, which
 * turns the state into bytes. The sink collects one mask for a report, and Take hands the masks
 * over and empties it, so each Take covers what happened since the one before. Older archive
 * versions are written by hand and must load to the same state as a record of version 3.
 */
#include "Text/Formatting/FontFormatting.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/MaskSink.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

constexpr const wchar_t* unitName = L"Text/FontFormatting";
constexpr TFontMatchingMode badMode = static_cast<TFontMatchingMode>(4);
constexpr TCjkDrawingManner someManner = static_cast<TCjkDrawingManner>(3);

// A new field belongs here and in fill; without the entry here the field by field test passes it
// over.
constexpr TFontFormattingField allFields[] = { FF_BOLD, FF_ITALIC, FF_UNDERLINED, FF_STRIKEOUT, FF_SMALL_CAPS, FF_FONT_SIZE,
    FF_FONT, FF_SCALING, FF_SPACING, FF_COLOR, FF_BACKGROUND_COLOR, FF_BASE_LINE_RISE };

// Each field differs from a new formatting; the numbers differ between the modes too.
void fill(IFontFormatting& formatting)
{
    formatting.SetBold(true, FMM_EXACT);
    formatting.SetItalic(true);
    formatting.SetUnderlined(true);
    formatting.SetStrikeout(true);
    formatting.SetSmallCaps(true);
    // The mode is part of the number, so a value that strays into another mode is noticed. For
    // FMM_PDF, which is 2, this gives 902, -7 and 241.
    for (const TFontMatchingMode mode : { FMM_EDITABLE, FMM_EXACT, FMM_PDF }) {
        formatting.SetScaling(900 + mode, mode);
        formatting.SetSpacing(-5 - mode, mode);
        formatting.SetFontSize(200 + 20 * mode + 1, mode);
    }
    // The editable and exact modes share one font, so two calls cover the three modes.
    formatting.SetFont(L"Georgia", FFAM_SERIF, someManner, FMM_EDITABLE);
    formatting.SetFont(L"Verdana", FFAM_SANS_SERIF, CDM_DEFAULT, FMM_PDF);
    formatting.SetColor(0x112233);
    formatting.SetBackgroundColor(0x445566);
    formatting.SetBaseLineRise(-40);
}

using CSink = Testing::CMaskSink<IFontFormattingNotification, IFontFormatting>;

// Comparing the bytes covers the whole archived state at once, with no getter called for each
// value.
Testing::CBytes stored(const CFontFormatting& formatting)
{
    return Testing::StoredBytes(formatting);
}

} // namespace

TEST(FontFormatting, StartsPlain)
{
    const Brv::CPtr<IFontFormatting> formatting = Brv::CreateObject<IFontFormatting>(L"Text::FontFormatting");
    for (const TFontMatchingMode mode : { FMM_EDITABLE, FMM_EXACT, FMM_PDF, FMM_ALL }) {
        EXPECT_FALSE(formatting->IsBold(mode));
        EXPECT_EQ(formatting->GetScaling(mode), 1000);
        EXPECT_EQ(formatting->GetSpacing(mode), 0);
        EXPECT_EQ(formatting->GetFontSize(mode), 200);
        EXPECT_EQ(formatting->GetFontName(mode), L"Times New Roman");
        // A new formatting names a font but doesn't claim a family for it.
        EXPECT_EQ(formatting->GetFontFamily(mode), FFAM_UNDEFINED);
        EXPECT_EQ(formatting->GetCjkDrawingManner(mode), CDM_DEFAULT);
    }
    EXPECT_FALSE(formatting->IsItalic() || formatting->IsUnderlined() || formatting->IsStrikeout() || formatting->IsSmallCaps());
    EXPECT_EQ(formatting->GetColor(), 0u);
    EXPECT_EQ(formatting->GetBackgroundColor(), 0xFFFFFFFF);
    EXPECT_EQ(formatting->GetBaseLineRise(), 0);
}

TEST(FontFormatting, SetsOneModeOrAll)
{
    CFontFormatting formatting;
    formatting.SetScaling(800, FMM_EXACT);
    formatting.SetSpacing(7, FMM_PDF);
    formatting.SetBold(true, FMM_EDITABLE);
    const auto scalings = [&] {
        return std::vector{ formatting.GetScaling(FMM_EDITABLE), formatting.GetScaling(FMM_EXACT),
            formatting.GetScaling(FMM_PDF) };
    };
    EXPECT_EQ(scalings(), (std::vector{ 1000, 800, 1000 }));
    // Reading with FMM_ALL gives the value of the editable mode: spacing 0 although the PDF mode
    // has 7, and bold although the other two modes are not.
    EXPECT_EQ(formatting.GetSpacing(FMM_ALL), 0);
    EXPECT_EQ(formatting.GetSpacing(FMM_PDF), 7);
    EXPECT_TRUE(formatting.IsBold(FMM_ALL));
    EXPECT_FALSE(formatting.IsBold(FMM_EXACT) || formatting.IsBold(FMM_PDF));

    formatting.SetScaling(500, FMM_ALL);
    formatting.SetBold(true, FMM_ALL);
    EXPECT_EQ(scalings(), (std::vector{ 500, 500, 500 }));
    EXPECT_TRUE(formatting.IsBold(FMM_EXACT) && formatting.IsBold(FMM_PDF));
}

TEST(FontFormatting, SizeOfAllModesKeepsTheirDifferences)
{
    CFontFormatting formatting;
    formatting.SetFontSize(220, FMM_EXACT);
    formatting.SetFontSize(180, FMM_PDF);
    // The editable size moves to 300 and the others move by the same amount. It was 200, so the
    // shift is 100: 220 becomes 320 and 180 becomes 280.
    formatting.SetFontSize(300, FMM_ALL);
    EXPECT_EQ(formatting.GetFontSize(FMM_EDITABLE), 300);
    EXPECT_EQ(formatting.GetFontSize(FMM_EXACT), 320);
    EXPECT_EQ(formatting.GetFontSize(FMM_PDF), 280);
    // The shift from INT_MAX to INT_MIN doesn't fit an int, so it can't be computed as a plain
    // difference. What the other modes get is left open; the editable size must be exact.
    formatting.SetFontSize(INT_MAX, FMM_EDITABLE);
    formatting.SetFontSize(INT_MIN, FMM_ALL);
    EXPECT_EQ(formatting.GetFontSize(FMM_ALL), INT_MIN);
}

TEST(FontFormatting, FontOfAllModesTakesThePdfFontOfItsFamily)
{
    // Setting the editable or the exact mode changes the font of both and leaves the PDF font
    // alone, and the PDF mode does the reverse. FMM_ALL sets the named font for the first two,
    // while the PDF mode gets a standard font chosen by family, Times New Roman if the family is
    // undefined.
    const struct {
        TFontMatchingMode Mode;
        TFontFamily Family;
        const wchar_t* Font;
        const wchar_t* PdfFont;
    } cases[] = {
        { FMM_EDITABLE, FFAM_SERIF, L"Some", L"Old" },
        { FMM_EXACT, FFAM_SERIF, L"Some", L"Old" },
        { FMM_PDF, FFAM_SERIF, L"Old", L"Some" },
        { FMM_ALL, FFAM_SERIF, L"Some", L"Times New Roman" },
        { FMM_ALL, FFAM_SANS_SERIF, L"Some", L"Arial" },
        { FMM_ALL, FFAM_MONOSPACE, L"Some", L"Courier" },
        { FMM_ALL, FFAM_UNDEFINED, L"Some", L"Times New Roman" },
    };
    for (const auto& [mode, family, font, pdfFont] : cases) {
        CFontFormatting formatting;
        // Both fonts start with a name of their own, so a font that was left alone can be told
        // from one that was set.
        formatting.SetFont(L"Old", FFAM_UNDEFINED, CDM_DEFAULT, FMM_EDITABLE);
        formatting.SetFont(L"Old", FFAM_UNDEFINED, CDM_DEFAULT, FMM_PDF);
        formatting.SetFont(L"Some", family, someManner, mode);
        EXPECT_EQ(formatting.GetFontName(FMM_EDITABLE), font);
        EXPECT_EQ(formatting.GetFontName(FMM_EXACT), font);
        EXPECT_EQ(formatting.GetFontName(FMM_PDF), pdfFont);
        EXPECT_EQ(formatting.GetFontFamily(mode), family);
        EXPECT_EQ(formatting.GetCjkDrawingManner(mode), someManner);
    }
}

TEST(FontFormatting, CopiesAndComparesFieldByField)
{
    const CFontFormatting plain;
    CFontFormatting source;
    fill(source);
    for (const TFontFormattingField field : allFields) {
        CFontFormatting copy;
        // Fails too when fill gives a field the value it has in a new formatting, which would make
        // the rest of the loop prove nothing.
        EXPECT_FALSE(copy.IsEqual(&source, field, FMM_ALL)) << std::hex << field;
        copy.CopyFrom(&source, field);
        // The difference to a plain formatting is the copied field alone, so the copy touched no
        // neighbour.
        EXPECT_EQ(copy.GetDifferences(&plain, FMM_ALL), field);
        EXPECT_TRUE(copy.IsEqual(&source, field, FMM_ALL));
        // The other eleven fields still differ.
        EXPECT_FALSE(copy.IsEqual(&source, FF_ALL, FMM_ALL));
    }
    EXPECT_EQ(stored(CFontFormatting(&source)), stored(source));
    source.Clean();
    EXPECT_EQ(stored(source), stored(plain));
}

TEST(FontFormatting, ComparesWhatTheModeShows)
{
    CFontFormatting first;
    CFontFormatting second;
    // Each difference is put into one mode, so it must show up for that mode and for FMM_ALL and
    // nowhere else.
    second.SetFont(L"Other", FFAM_UNDEFINED, CDM_DEFAULT, FMM_PDF);
    second.SetScaling(1, FMM_EXACT);
    EXPECT_EQ(first.GetDifferences(&second, FMM_EDITABLE), 0u);
    EXPECT_EQ(first.GetDifferences(&second, FMM_EXACT), FF_SCALING);
    EXPECT_EQ(first.GetDifferences(&second, FMM_PDF), FF_FONT);
    EXPECT_EQ(first.GetDifferences(&second, FMM_ALL), FF_FONT | FF_SCALING);
    // No field is asked for, so nothing can differ.
    EXPECT_TRUE(first.IsEqual(&second, 0, FMM_ALL));
}

TEST(FontFormatting, EqualizesModes)
{
    CFontFormatting formatting;
    fill(formatting);
    CFontFormatting equalized(&formatting);
    equalized.EqualizeModes(FMM_PDF);
    for (const TFontMatchingMode mode : { FMM_EDITABLE, FMM_EXACT, FMM_PDF }) {
        // The PDF mode is the source, and fill made just the exact mode bold.
        EXPECT_EQ(equalized.IsBold(mode), false);
        EXPECT_EQ(equalized.GetScaling(mode), 902);
        EXPECT_EQ(equalized.GetSpacing(mode), -7);
        EXPECT_EQ(equalized.GetFontSize(mode), 241);
        EXPECT_EQ(equalized.GetFontName(mode), L"Verdana");
        EXPECT_EQ(equalized.GetFontFamily(mode), FFAM_SANS_SERIF);
    }
    // The source mode itself must come out unchanged.
    EXPECT_EQ(equalized.GetDifferences(&formatting, FMM_PDF), 0u);
}

TEST(FontFormatting, ReportsEveryChange)
{
    const Brv::CPtr<CFontFormattingWithNotify> formatting(new CFontFormattingWithNotify);
    CSink sink;
    formatting->Advise(&sink, 0);

    // Both values are already in place. The setters report all the same, unlike those of the drop
    // cap parameters, which stay silent when nothing changes.
    formatting->SetItalic(false);
    formatting->SetFontSize(200, FMM_ALL);
    EXPECT_EQ(sink.Take(), (Testing::TMasks{ FF_ITALIC, FF_FONT_SIZE }));

    const CFontFormatting plain;
    // A copy does look for differences first: nothing differs here, and the next call names no
    // field.
    formatting->CopyFrom(&plain, FF_ALL);
    formatting->CopyFrom(&plain, 0);
    EXPECT_TRUE(sink.Take().empty());
    formatting->SetColor(1);
    // Only the colour differs, but the report carries the whole mask that was asked for.
    formatting->CopyFrom(&plain, FF_COLOR | FF_BOLD);
    formatting->CopyFromWithoutNotify(&plain, FF_ALL);
    EXPECT_EQ(sink.Take(), (Testing::TMasks{ FF_COLOR, FF_COLOR | FF_BOLD }));

    // Cleaning, equalizing and loading each report all fields at once, even though the formatting
    // is plain already. Storing in between reports nothing.
    formatting->Clean();
    formatting->EqualizeModes(FMM_EXACT);
    const Testing::CBytes bytes = stored(*formatting);
    Testing::LoadBytes(bytes, *formatting);
    EXPECT_EQ(sink.Take(), (Testing::TMasks{ FF_ALL, FF_ALL, FF_ALL }));

    formatting->Unadvise(&sink);
    formatting->SetItalic(true);
    EXPECT_TRUE(sink.Take().empty());
}

TEST(FontFormatting, RefusesBadArgumentsBeforeAnyReport)
{
    CFontFormattingWithNotify formatting;
    CSink sink;
    formatting.Advise(&sink, 0);
    const Testing::CBytes before = stored(formatting);
    // Besides unknown modes and null sources, FMM_ALL is refused by EqualizeModes, which needs one
    // mode to copy from. A null source is refused even with an empty mask, where nothing would be
    // copied.
    const std::function<void()> refused[] = {
        [&] { formatting.IsBold(badMode); },
        [&] { formatting.SetBold(true, badMode); },
        [&] { formatting.GetScaling(badMode); },
        [&] { formatting.SetScaling(1, badMode); },
        [&] { formatting.GetSpacing(badMode); },
        [&] { formatting.SetSpacing(1, badMode); },
        [&] { formatting.GetFontSize(badMode); },
        [&] { formatting.SetFontSize(1, badMode); },
        [&] { formatting.GetFontName(badMode); },
        [&] { formatting.GetFontFamily(badMode); },
        [&] { formatting.GetCjkDrawingManner(badMode); },
        [&] { formatting.SetFont(L"", FFAM_SERIF, CDM_DEFAULT, badMode); },
        [&] { formatting.EqualizeModes(FMM_ALL); },
        [&] { formatting.IsEqual(nullptr, 0, FMM_ALL); },
        [&] { formatting.GetDifferences(nullptr, FMM_ALL); },
        [&] { formatting.GetDifferences(&formatting, badMode); },
        [&] { formatting.CopyFrom(nullptr, 0); },
        [&] { formatting.CopyFromWithoutNotify(nullptr, 0); },
    };
    for (const auto& operation : refused) {
        EXPECT_INTERNAL_ERROR_IN(operation(), unitName);
    }
    // The checks must come before the first report, or listeners would hear of a change that never
    // takes place.
    EXPECT_TRUE(sink.Take().empty());
    EXPECT_EQ(stored(formatting), before);
}

TEST(FontFormatting, KeepsItsArchiveForm)
{
    CFontFormatting formatting;
    fill(formatting);
    Testing::ExpectArchiveForm("FontFormatting", formatting, [] { return CFontFormatting(); });
}

TEST(FontFormatting, ReadsOlderVersions)
{
    const auto load = [](int version, unsigned flags, auto storeFields) {
        CFontFormatting formatting;
        // The target is filled beforehand, so a value that the load forgets to set stays visible
        // in the result.
        fill(formatting);
        Testing::LoadWith(Testing::StoreWith([&](Brv::CArchive& archive) {
            archive.WriteSmallValue(version);
            archive << flags;
            storeFields(archive);
            archive << 11u << 12u << 13;
        }), [&](Brv::CArchive& archive) { formatting.Serialize(archive); });
        EXPECT_EQ(formatting.GetColor(), 11u);
        EXPECT_EQ(formatting.GetBaseLineRise(), 13);
        // The bytes are in the current form whatever version was read, which is why results of
        // different versions can be compared.
        return stored(formatting);
    };
    const auto storeModes = [](Brv::CArchive& archive) {
        // Nine different numbers make a swap of modes or fields visible: three values follow one
        // another for each of three fields. Then come two names, for the shared font and the PDF
        // font, and two pairs of small values.
        archive << 1 << 2 << 3 << 4 << 5 << 6 << 7 << 8 << 9 << Brv::CUnicodeString(L"A") << Brv::CUnicodeString(L"B");
        for (const int value : { 0, 1, 2, 3 }) {
            archive.WriteSmallValue(value);
        }
    };
    // Flags: bold, small caps and a bit without meaning.
    const Testing::CBytes oldest = load(0, 0x8011, [](Brv::CArchive& archive) {
        archive << 1 << 4 << 7 << Brv::CUnicodeString(L"A");
        archive.WriteSmallValue(0);
        archive.WriteSmallValue(2);
    });
    EXPECT_EQ(oldest, load(3, 0x010111, [](Brv::CArchive& archive) {
        archive << 1 << 1 << 1 << 4 << 4 << 4 << 7 << 7 << 7 << Brv::CUnicodeString(L"A") << Brv::CUnicodeString(L"A");
        for (const int value : { 0, 0, 2, 2 }) {
            archive.WriteSmallValue(value);
        }
    }));
    // Version 1 has a single flag for bold, which counts for the three modes. Version 3 has two
    // more flags for it, 0x100 and 0x10000, so 0x11 corresponds to 0x010111.
    EXPECT_EQ(load(1, 0x11, storeModes), load(3, 0x010111, storeModes));
    // Version 2 keeps the bold of the other two modes as separate values after the flags. False
    // leaves 0x100 out and true gives 0x10000, hence 0x010011.
    EXPECT_EQ(load(2, 0x11, [&](Brv::CArchive& archive) {
        archive << false << true;
        storeModes(archive);
    }), load(3, 0x010011, storeModes));
    // Version 3 is the newest one known; a higher number is refused.
    EXPECT_CHECK(load(4, 0, storeModes), Brv::ERR_BAD_ARCHIVE_VERSION);
}
