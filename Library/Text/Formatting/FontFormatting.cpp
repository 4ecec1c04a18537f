/*
 * Holds, compares, hashes, copies and archives character formatting whose bold, scaling, spacing,
 * size and font may differ between the matching modes. A caller's mode is turned into a range of
 * array places, and the setters write that range between SendNotifyBefore and SendNotifyAfter, the
 * hooks through which a derived class tells its sinks. Comparing, copying and hashing take a mask
 * of FF_ fields, so one routine serves any selection of them. Loading an older archive fills the
 * modes it lacks from the one it holds.
 */
#include "Text/Formatting/FontFormatting.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "BrevoObjects/Setup.h"
#include "ObjectLibrary/Archive.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr const wchar_t* unitName = L"Text/FontFormatting";

// Bold is left out because it differs by mode. These four have one bit for all modes, and
// serializeFlags uses the mask to take them out of the stored word.
constexpr unsigned allFlags = FF_ITALIC | FF_UNDERLINED | FF_STRIKEOUT | FF_SMALL_CAPS;

const Brv::CClassRegistrar<CFontFormatting> registrar(L"Text::FontFormatting");

// Made on first use: other units may create formattings while they start up.
Brv::CUnicodeString getDefaultFontName()
{
    // The object is built once, straight into the static, while the switcher is in force. The
    // switcher ends with the lambda, so the rest of the call runs under the caller's manager.
    static Brv::CCacheSetup<Brv::CUnicodeString> setup = [] {
        // The setting outlives any scratch manager in force at the moment.
        const Brv::CMemoryManagerSwitcher defaultManager(nullptr);
        return Brv::CCacheSetup<Brv::CUnicodeString>(L"Engine\\DebugOptions", L"DefaultFontName", L"Times New Roman",
            Brv::UserSetup, Brv::DefaultRegistryView);
    }();
    return setup.Get();
}

// Chosen by the family alone: when SetFont sets all modes, the name it was given doesn't reach the
// PDF font. FFAM_UNDEFINED ends at the default font.
Brv::CUnicodeString getPdfFontName(TFontFamily family)
{
    switch (family) {
        case FFAM_SERIF:
            return L"Times New Roman";
        case FFAM_SANS_SERIF:
            return L"Arial";
        case FFAM_MONOSPACE:
            return L"Courier";
        default:
            return getDefaultFontName();
    }
}

// Style storages compare a formatting with many others, where a dynamic cast would take most of
// the time: the two classes that there are need none.
const CFontFormatting& castFormatting(const IFontFormatting* formatting)
{
    // Has to come before typeid, which throws std::bad_typeid when it looks through a null
    // pointer.
    Brv::Require(formatting != nullptr, unitName);
    const std::type_info& type = typeid(*formatting);
    if (type == typeid(CFontFormattingWithNotify) || type == typeid(CFontFormatting)) {
        return static_cast<const CFontFormatting&>(*formatting);
    }
    // Classes derived from the two above arrive here, since comparing typeid matches exact classes
    // only.
    return *Brv::CheckedCast<CFontFormatting>(formatting);
}

// The modes from First up to End that a caller's mode stands for.
struct CModeRange {
    int First;
    int End;

    explicit CModeRange(TFontMatchingMode mode)
    {
        // The bounds serve as array places without a further check, so a value outside the
        // enumeration has to stop here.
        Brv::Require(mode >= FMM_EDITABLE && mode <= FMM_ALL, unitName);
        // A single mode gives a range of one: FMM_EXACT up to FMM_EXACT + 1. FMM_ALL gives 0 up to
        // FMM_ALL, which thus doubles as the end of the array.
        First = mode == FMM_ALL ? 0 : mode;
        End = mode == FMM_ALL ? FMM_ALL : mode + 1;
    }
};

// The bold of each mode in the flags word of an archive.
constexpr unsigned boldFlag(int mode)
{
    // The modes stand eight bits apart: the bold of mode 2 is 16 bits above that of mode 0. No
    // shifted bit may coincide with one in allFlags, or a load would mix the two up.
    return FF_BOLD << (mode * 8);
}

} // namespace

CFontFormatting::CFontFormatting()
{
    font.Name = getDefaultFontName();
    pdfFont.Name = font.Name;
}

CFontFormatting::CFontFormatting(const IFontFormatting* source) :
    CFontFormatting()
{
    CopyFromWithoutNotify(source, FF_ALL);
}

bool CFontFormatting::IsBold(TFontMatchingMode mode) const
{
    return modeToRead(mode).IsBold;
}

void CFontFormatting::SetBold(bool isBold, TFontMatchingMode mode)
{
    setInModes(&CMode::IsBold, isBold, mode, FF_BOLD);
}

int CFontFormatting::GetScaling(TFontMatchingMode mode) const
{
    return modeToRead(mode).Scaling;
}

void CFontFormatting::SetScaling(int scaling, TFontMatchingMode mode)
{
    setInModes(&CMode::Scaling, scaling, mode, FF_SCALING);
}

int CFontFormatting::GetSpacing(TFontMatchingMode mode) const
{
    return modeToRead(mode).Spacing;
}

void CFontFormatting::SetSpacing(int spacing, TFontMatchingMode mode)
{
    setInModes(&CMode::Spacing, spacing, mode, FF_SPACING);
}

int CFontFormatting::GetFontSize(TFontMatchingMode mode) const
{
    return modeToRead(mode).FontSize;
}

void CFontFormatting::SetFontSize(int size, TFontMatchingMode mode)
{
    const CModeRange range(mode);
    SendNotifyBefore(FF_FONT_SIZE);
    // Unsigned, since sizes of any archive may be too far apart for the difference.
    const unsigned growth = static_cast<unsigned>(size) - static_cast<unsigned>(modes[range.First].FontSize);
    // With FMM_ALL the modes keep their distances: sizes 200, 220 and 210 set to 240 grow by 40
    // each, to 240, 260 and 250. With one mode the growth leads exactly to the size asked for.
    for (int i = range.First; i < range.End; i++) {
        modes[i].FontSize = static_cast<int>(modes[i].FontSize + growth);
    }
    SendNotifyAfter(FF_FONT_SIZE);
}

Brv::CUnicodeString CFontFormatting::GetFontName(TFontMatchingMode mode) const
{
    return fontToRead(mode).Name;
}

TFontFamily CFontFormatting::GetFontFamily(TFontMatchingMode mode) const
{
    return fontToRead(mode).Family;
}

TCjkDrawingManner CFontFormatting::GetCjkDrawingManner(TFontMatchingMode mode) const
{
    return fontToRead(mode).Manner;
}

void CFontFormatting::SetFont(Brv::CUnicodeString name, TFontFamily family, TCjkDrawingManner manner, TFontMatchingMode mode)
{
    const CModeRange range(mode);
    const CFont newFont{ name, family, manner };
    const CFont newPdfFont{ mode == FMM_ALL ? getPdfFontName(family) : name, family, manner };
    SendNotifyBefore(FF_FONT);
    if (range.First != FMM_PDF) {
        font = newFont;
    }
    // Only FMM_PDF itself and FMM_ALL have a range that ends beyond FMM_PDF.
    if (range.End > FMM_PDF) {
        pdfFont = newPdfFont;
    }
    SendNotifyAfter(FF_FONT);
}

void CFontFormatting::CopyFrom(const IFontFormatting* source, unsigned fields)
{
    // Equal values and an empty set of fields pass without a notification. This matters to a font
    // style, which counts each reported field as overridden.
    if (IsEqual(source, fields, FMM_ALL)) {
        return;
    }
    SendNotifyBefore(fields);
    CopyFromWithoutNotify(source, fields);
    SendNotifyAfter(fields);
}

void CFontFormatting::CopyFromWithoutNotify(const IFontFormatting* source, unsigned fields)
{
    const CFontFormatting& from = castFormatting(source);
    const auto copy = [&](unsigned field, auto& value, const auto& newValue) {
        if ((fields & field) != 0) {
            value = newValue;
        }
    };
    for (int i = 0; i < modeCount; i++) {
        copy(FF_BOLD, modes[i].IsBold, from.modes[i].IsBold);
        copy(FF_SCALING, modes[i].Scaling, from.modes[i].Scaling);
        copy(FF_SPACING, modes[i].Spacing, from.modes[i].Spacing);
        copy(FF_FONT_SIZE, modes[i].FontSize, from.modes[i].FontSize);
    }
    copy(FF_FONT, font, from.font);
    copy(FF_FONT, pdfFont, from.pdfFont);
    // Only the four flag bits can be set in either word, so FF_COLOR and the like change nothing
    // here. With FF_ITALIC alone, underlining stays as it is and the italic bit comes from the
    // source, set or not.
    flags = (flags & ~fields) | (from.flags & fields);
    copy(FF_COLOR, color, from.color);
    copy(FF_BACKGROUND_COLOR, backgroundColor, from.backgroundColor);
    copy(FF_BASE_LINE_RISE, baseLineRise, from.baseLineRise);
}

void CFontFormatting::Clean()
{
    // The assignment below replaces the values of this class only, so the sinks of a
    // CFontFormattingWithNotify stay advised.
    const CFontFormatting clean;
    SendNotifyBefore(FF_ALL);
    *this = clean;
    SendNotifyAfter(FF_ALL);
}

void CFontFormatting::EqualizeModes(TFontMatchingMode mode)
{
    // modeToRead would quietly take FMM_ALL as the first mode, but here the caller has to name the
    // model.
    Brv::Require(mode != FMM_ALL, unitName);
    const CMode& model = modeToRead(mode);
    const CFont& modelFont = fontToRead(mode);
    SendNotifyBefore(FF_ALL);
    std::fill_n(modes, modeCount, CMode(model));
    // modelFont is one of these two fonts. Its assignment to itself changes nothing, and the other
    // font receives its value, whichever of them is the model.
    font = modelFont;
    pdfFont = modelFont;
    SendNotifyAfter(FF_ALL);
}

bool CFontFormatting::IsEqual(const IFontFormatting* other, unsigned fields, TFontMatchingMode mode) const
{
    Brv::Require(other != nullptr, unitName);
    return fields == 0 || (GetDifferences(other, mode) & fields) == 0;
}

// Returns the FF_ bits of the fields that differ. Flags, colours and baseline rise are compared
// whatever the mode, the other fields only within its range.
unsigned CFontFormatting::GetDifferences(const IFontFormatting* other, TFontMatchingMode mode) const
{
    const CFontFormatting& second = castFormatting(other);
    const CModeRange range(mode);
    // The exclusive or leaves the flags that one side has and the other lacks, and these already
    // are FF_ bits.
    unsigned differences = flags ^ second.flags;
    const auto compare = [&](unsigned field, const auto& a, const auto& b) {
        if (!(a == b)) {
            differences |= field;
        }
    };
    compare(FF_COLOR, color, second.color);
    compare(FF_BACKGROUND_COLOR, backgroundColor, second.backgroundColor);
    compare(FF_BASE_LINE_RISE, baseLineRise, second.baseLineRise);
    for (int i = range.First; i < range.End; i++) {
        compare(FF_BOLD, modes[i].IsBold, second.modes[i].IsBold);
        compare(FF_SCALING, modes[i].Scaling, second.modes[i].Scaling);
        compare(FF_SPACING, modes[i].Spacing, second.modes[i].Spacing);
        compare(FF_FONT_SIZE, modes[i].FontSize, second.modes[i].FontSize);
    }
    if (range.First != FMM_PDF) {
        compare(FF_FONT, font, second.font);
    }
    if (range.End > FMM_PDF) {
        compare(FF_FONT, pdfFont, second.pdfFont);
    }
    return differences;
}

unsigned CFontFormatting::HashKey(const IFontFormatting* formatting, unsigned fields)
{
    const CFontFormatting& source = castFormatting(formatting);
    std::uint64_t hash = fields;
    const auto add = [&](unsigned field, unsigned value) {
        if ((fields & field) != 0) {
            hash = (hash ^ value) * 0x9E3779B97F4A7C15;
            // Brings the upper half of the product down into the low 32 bits, the only ones that
            // are returned.
            hash ^= hash >> 32;
        }
    };
    for (const CMode& mode : source.modes) {
        add(FF_BOLD, mode.IsBold ? 1 : 0);
        add(FF_SCALING, mode.Scaling);
        add(FF_SPACING, mode.Spacing);
        add(FF_FONT_SIZE, mode.FontSize);
    }
    if ((fields & FF_FONT) != 0) {
        // Formattings that differ only in family, manner or PDF font get the same key, so a match
        // of keys still needs a comparison.
        add(FF_FONT, Brv::GetUnicodeStringHash(source.font.Name));
    }
    // add lets the flags in if any of the four is asked for. The mask then drops the others, which
    // must not influence the key.
    add(allFlags, source.flags & fields);
    add(FF_COLOR, source.color);
    add(FF_BACKGROUND_COLOR, source.backgroundColor);
    add(FF_BASE_LINE_RISE, source.baseLineRise);
    return static_cast<unsigned>(hash);
}

// Older versions hold fewer modes: 0 one for everything, 1 one for the bold. 2 holds the bold
// of the further modes outside the flags.
void CFontFormatting::Serialize(Brv::CArchive& archive)
{
    if (archive.IsLoading()) {
        SendNotifyBefore(FF_ALL);
    }
    // The order of the calls below is the layout of the archive, so moving or adding a value needs
    // a new version.
    const int version = archive.SerializeVersion(3);
    serializeFlags(archive, version);
    serializeModes(archive, version);
    serializeFonts(archive, version);
    archive.Serialize(color);
    archive.Serialize(backgroundColor);
    archive.Serialize(baseLineRise);
    if (archive.IsLoading()) {
        SendNotifyAfter(FF_ALL);
    }
}

void CFontFormatting::serializeFlags(Brv::CArchive& archive, int version)
{
    unsigned word = flags;
    for (int i = 0; i < modeCount; i++) {
        word |= modes[i].IsBold ? boldFlag(i) : 0;
    }
    archive.Serialize(word);
    if (archive.IsStoring()) {
        return;
    }
    // Bold bits left in flags would show up as a difference in GetDifferences even where the modes
    // agree.
    flags = word & allFlags;
    for (int i = 0; i < modeCount; i++) {
        modes[i].IsBold = (word & boldFlag(version < 2 ? 0 : i)) != 0;
    }
    // Here the loop above is right for FMM_EDITABLE only. The two other values follow the word and
    // replace what the loop has set.
    if (version == 2) {
        archive >> modes[FMM_EXACT].IsBold >> modes[FMM_PDF].IsBold;
    }
}

void CFontFormatting::serializeModes(Brv::CArchive& archive, int version)
{
    // All scalings come first, then all spacings, then all sizes. A version 0 archive with the one
    // size 240 gives 240 in each mode; from version 1 on the second inner loop has nothing to do.
    for (int CMode::*const value : { &CMode::Scaling, &CMode::Spacing, &CMode::FontSize }) {
        const int storedModes = version < 1 ? 1 : modeCount;
        for (int i = 0; i < storedModes; i++) {
            archive.Serialize(modes[i].*value);
        }
        for (int i = storedModes; i < modeCount; i++) {
            modes[i].*value = modes[0].*value;
        }
    }
}

void CFontFormatting::serializeFonts(Brv::CArchive& archive, int version)
{
    if (version < 1) {
        archive.Serialize(font.Name);
        archive.SerializeSmallValue(font.Family);
        archive.SerializeSmallValue(font.Manner);
        pdfFont = font;
        return;
    }
    // The two fonts alternate value by value, so neither can be read as a whole.
    archive.Serialize(font.Name);
    archive.Serialize(pdfFont.Name);
    archive.SerializeSmallValue(font.Family);
    archive.SerializeSmallValue(pdfFont.Family);
    archive.SerializeSmallValue(font.Manner);
    archive.SerializeSmallValue(pdfFont.Manner);
}

// A question for FMM_ALL is answered from the first mode, even if the others differ.
const CFontFormatting::CMode& CFontFormatting::modeToRead(TFontMatchingMode mode) const
{
    return modes[CModeRange(mode).First];
}

const CFontFormatting::CFont& CFontFormatting::fontToRead(TFontMatchingMode mode) const
{
    return CModeRange(mode).First == FMM_PDF ? pdfFont : font;
}

template<class T>
void CFontFormatting::setInModes(T CMode::*value, T newValue, TFontMatchingMode mode, TFontFormattingField field)
{
    const CModeRange range(mode);
    SendNotifyBefore(field);
    for (int i = range.First; i < range.End; i++) {
        modes[i].*value = newValue;
    }
    SendNotifyAfter(field);
}

void CFontFormatting::setFlag(TFontFormattingField field, bool isSet)
{
    // setField receives the whole new word, but the notification names only the one bit.
    setField(flags, isSet ? flags | field : flags & ~field, field);
}
