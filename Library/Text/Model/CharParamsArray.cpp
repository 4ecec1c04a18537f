/*
 * Stores the parameters of a paragraph's characters as two run-length lists of equal total length,
 * one for attribute bits and one for language and font style. The runs hold small indexes into
 * tables of language names and style identifiers, which several arrays can share until one of them
 * changes its own. Styles coming from elsewhere are first turned into styles of this array's
 * storage, then into indexes. Edits follow one pattern: build the new runs aside, reserve memory
 * in both lists, and only then change them, so that a failure on the way doesn't leave the lists
 * with different lengths.
 */
#include "Text/Model/CharParamsArray.h"

#include "BrevoObjects/RleRange.h"
#include "Text/Formatting/FontStyle.h"

#include <algorithm>
#include <climits>

namespace {

constexpr const wchar_t* unitName = L"Text/CharParamsArray";

// Some errors have numbers of their own, up to 429: the lines of the others must not be among them.
void require(bool condition, int line = __builtin_LINE())
{
    Brv::Require(condition, Brv::CErrorUnit(unitName, 1), line);
}

// The parameters that the runs hold, as opposed to the attributes.
constexpr unsigned runFields = CPF_FontStyle | CPF_Language | CPF_LanguageName;

// The same style by its identifier: the page and the document may each have an object for it.
bool isSameStyle(const IParagraphStyle* a, const IParagraphStyle* b)
{
    return a == b || (a != nullptr && b != nullptr && a->GetId() == b->GetId());
}

} // namespace

// Compares indexes, not what they stand for, so both values must belong to the same tables.
bool CRLECharParams::IsEqual(const CRLECharParams& a, const CRLECharParams& b, unsigned fields)
{
    return ((fields & CPF_LanguageName) == 0 || a.LanguageNameIndex == b.LanguageNameIndex)
        && ((fields & CPF_Language) == 0 || a.Language == b.Language)
        && ((fields & CPF_FontStyle) == 0 || a.FontStyleIndex == b.FontStyleIndex);
}

void CRLECharParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.Serialize(Language);
    archive.Serialize(LanguageNameIndex);
    archive.Serialize(FontStyleIndex);
    // Version 0 has one more number here; it must be read and dropped, or all that follows would
    // be read from the wrong place.
    if (version < 1) {
        unsigned short unused = 0;
        archive >> unused;
    }
}

CCharParamsArray::CCharParamsArray(IStyleStorage* storage) :
    storage(storage)
{
}

void CCharParamsArray::InitStyleStorage(IStyleStorage* newStorage)
{
    // A storage can be set when there was none, set again or taken away, but not exchanged
    // directly for another: the identifiers in the tables are looked up in it.
    Brv::Require(newStorage == nullptr || storage == nullptr || storage == newStorage, unitName, 405);
    storage = newStorage;
}

int CCharParamsArray::Size() const
{
    require(runs.Size() == attributeRuns.Size());
    return runs.Size();
}

void CCharParamsArray::Get(int pos, ICharParams* params) const
{
    Brv::Require(params != nullptr, unitName, 86);
    Brv::Require(pos >= 0 && pos < Size(), unitName, 87);
    const unsigned attributes = attributeRuns.GetAt(pos);
    const CRLECharParams& value = runs.GetAt(pos);
    params->ChangeAttributes(~attributes, attributes);
    // A style that the storage doesn't know arrives here as null, just like no style at all.
    params->SetFontStyle(getStyleByIndex(value.FontStyleIndex));
    params->SetLanguageName(getLanguageNameByIndex(value.LanguageNameIndex));
    params->SetLanguage(value.Language);
}

int CCharParamsArray::NextGroup(int pos, unsigned fields, unsigned fontFields) const
{
    const int size = Size();
    Brv::Require(pos >= 0 && pos < size, unitName, 252);
    // The runs set a first limit and the attributes can only shorten it. If runs change at 4 and
    // attributes at 7, the group from 2 ends at 4. With no fields selected it reaches to the end
    // of the text.
    const int end = (fields & runFields) != 0 || fontFields != 0 ? endOfEqualRuns(pos, fields, fontFields) : size;
    return (fields & CPF_Attributes) != 0 ? endOfEqualAttributes(pos, end, fields & CPF_Attributes) : end;
}

int CCharParamsArray::endOfEqualRuns(int pos, unsigned fields, unsigned fontFields) const
{
    int end = 0;
    // FindGroup puts the start of the group into `end`, and the loop adds lengths to it. With
    // groups of 3, 4 and 2 characters and pos 5, `end` goes from 3 to 7, and on to 9 if the third
    // group continues the second.
    int group = runs.FindGroup(pos, end);
    const CRuns::CGroups& groups = runs.Groups();
    const CRLECharParams& first = groups[group].Value;
    const IFontStyle* const firstStyle = getStyleByIndex(first.FontStyleIndex);
    const IFontFormatting* const formatting = firstStyle != nullptr && fontFields != 0 ? firstStyle->Formatting() : nullptr;
    const auto continuesGroup = [&](const CRLECharParams& value) {
        if (!CRLECharParams::IsEqual(value, first, fields)) {
            return false;
        }
        // Also covers two runs that both have no style, which the test of the style pointers below
        // would separate.
        if (value.FontStyleIndex == first.FontStyleIndex) {
            return true;
        }
        // Different indexes get here only when the font style itself is not among the fields. Then
        // two styles may still form one group, provided that both can be found and agree in the
        // selected font fields.
        const IFontStyle* const style = getStyleByIndex(value.FontStyleIndex);
        return firstStyle != nullptr && style != nullptr
            && (fontFields == 0 || formatting->IsEqual(style->Formatting(), fontFields, FMM_ALL));
    };
    do {
        end += groups[group].RunLength;
        group++;
    } while (group < groups.Size() && continuesGroup(groups[group].Value));
    return end;
}

// Stops at `end` when the attributes stay equal up to there.
int CCharParamsArray::endOfEqualAttributes(int pos, int end, unsigned fields) const
{
    int start = 0;
    int group = attributeRuns.FindGroup(pos, start);
    const CAttributeRuns::CGroups& groups = attributeRuns.Groups();
    const unsigned attributes = groups[group].Value;
    do {
        // `start < end` must be tested before the next group is read: `end` is never beyond the
        // text, so below it there is another group.
        start += groups[group].RunLength;
        group++;
    } while (start < end && ((groups[group].Value ^ attributes) & fields) == 0);
    // The last group added may reach beyond the limit: with groups of 4 and 6 equal characters and
    // `end` 7, start becomes 10 and the result is 7.
    return std::min(start, end);
}

void CCharParamsArray::Set(int pos, int count, const ICharParams* params, unsigned fields, unsigned fontFields)
{
    Brv::Require(params != nullptr, unitName, 107);
    Brv::Require(pos >= 0 && count >= 0 && pos <= Size() - count, unitName, 108);
    if (count == 0) {
        return;
    }
    const bool changesRuns = (fields & runFields) != 0 || fontFields != 0;
    const bool changesAttributes = (fields & CPF_Attributes) != 0;
    // All that can fail comes before the first change: adopting styles, building the new runs and
    // reserving memory. Until then both lists are as before, though the tables may already have
    // gained entries.
    CRuns newRuns;
    CAttributeRuns newAttributeRuns;
    if (changesRuns) {
        newRuns = Brv::ChangedRange(runs, pos, count, [&](CRLECharParams& value) { set(params, value, fields, fontFields); });
        runs.Reserve(newRuns.Groups().Size());
    }
    if (changesAttributes) {
        const unsigned mask = fields & CPF_Attributes;
        const unsigned newBits = params->GetAllAttributes() & mask;
        // Only selected bits are replaced. Word 6 with mask 3 and new bits 1 becomes 1 | 4 = 5.
        newAttributeRuns = Brv::ChangedRange(attributeRuns, pos, count, [&](unsigned& word) { word = newBits | (word & ~mask); });
        attributeRuns.Reserve(newAttributeRuns.Groups().Size());
    }
    if (changesRuns) {
        Brv::ReplaceRange(runs, pos, count, std::move(newRuns));
    }
    if (changesAttributes) {
        Brv::ReplaceRange(attributeRuns, pos, count, std::move(newAttributeRuns));
    }
}

void CCharParamsArray::Insert(int pos, const ICharParams* params, int count)
{
    Brv::Require(params != nullptr, unitName, 170);
    require(pos >= 0 && pos <= Size() && count >= 0 && count <= INT_MAX - Size());
    CRLECharParams value;
    set(params, value, runFields, FF_ALL);
    // Both lists get their memory before either grows; a failure between the two insertions would
    // leave them with different lengths.
    runs.Reserve(1);
    attributeRuns.Reserve(1);
    runs.InsertAt(value, pos, count);
    attributeRuns.InsertAt(params->GetAllAttributes() & CPF_Attributes, pos, count);
}

void CCharParamsArray::Insert(int pos, const CCharParamsArray& source, int from, int count)
{
    Brv::Require(pos >= 0 && pos <= Size() && count >= 0, unitName, 179);
    replace(pos, 0, source, from, count);
}

void CCharParamsArray::Replace(int pos, const CCharParamsArray& source)
{
    // As many characters are overwritten as the source has, so the size of this array stays the
    // same.
    const int count = source.Size();
    require(pos >= 0 && pos <= Size() - count);
    replace(pos, count, source, 0, count);
}

void CCharParamsArray::replace(int pos, int count, const CCharParamsArray& source, int from, int newCount)
{
    // The callers pass a count of 0 or one equal to newCount, so with nothing to insert there is
    // nothing to remove either.
    if (newCount == 0) {
        return;
    }
    require(newCount <= INT_MAX - (Size() - count));
    // No run refers to the tables of an empty array, so it can take over those of the source. The
    // indexes then mean the same in both arrays and the runs can be copied without translation.
    if (storage == source.storage && runs.IsEmpty() && source.readTables().IsSmall()) {
        tables = source.tables;
    }
    const bool hasSameTables = storage == source.storage && tables == source.tables;
    // The short way copies straight from list to list. An array inserted into itself must not take
    // it, as it would be read while it changes; it goes through the separate runs below.
    if (hasSameTables && count == 0 && &source != this) {
        // A range can't touch more groups than the source has, nor more than it has characters: 3
        // characters out of 50 groups need at most 3.
        runs.Reserve(std::min(source.runs.Groups().Size(), newCount));
        attributeRuns.Reserve(std::min(source.attributeRuns.Groups().Size(), newCount));
        runs.InsertAt(source.runs, pos, from, newCount);
        attributeRuns.InsertAt(source.attributeRuns, pos, from, newCount);
        return;
    }
    CRuns newRuns;
    source.runs.ForEachRun(from, newCount, [&](const CRLECharParams& value, int length) {
        // Translating a run can add styles to the storage and entries to the tables, so it is done
        // for all runs before this array's lists change.
        newRuns.Add(hasSameTables ? value : adoptRun(source, value), length);
    });
    CAttributeRuns newAttributeRuns;
    newAttributeRuns.Add(source.attributeRuns, from, newCount);

    runs.Reserve(newRuns.Groups().Size());
    attributeRuns.Reserve(newAttributeRuns.Groups().Size());
    Brv::ReplaceRange(runs, pos, count, std::move(newRuns));
    Brv::ReplaceRange(attributeRuns, pos, count, std::move(newAttributeRuns));
}

void CCharParamsArray::Delete(int pos, int count)
{
    Brv::Require(pos >= 0 && count >= 0 && pos <= Size() - count, unitName, 242);
    // Only the runs are dropped. The tables stay, and a later insertion can use their entries
    // again.
    if (count == runs.Size()) {
        // Many a paragraph ends empty on an undo stack: it keeps no memory for runs.
        runs = CRuns();
        attributeRuns = CAttributeRuns();
        return;
    }
    runs.DeleteAt(pos, count);
    attributeRuns.DeleteAt(pos, count);
}

bool CCharParamsArray::CTables::IsSmall() const
{
    // So few that an entry that a paragraph doesn't need is no loss.
    constexpr int fewEntries = 8;
    return LanguageNames.Size() <= fewEntries && FontStyles.Size() <= fewEntries;
}

const CCharParamsArray::CTables& CCharParamsArray::readTables() const
{
    // One empty object serves all arrays that have no tables yet, so that reading never has to
    // create any.
    static const CTables empty;
    return tables != nullptr ? *tables : empty;
}

CCharParamsArray::CTables& CCharParamsArray::changeTables()
{
    if (tables == nullptr) {
        tables = new CTables;
    }
    // Tables shared with other arrays are copied before the change, so that the others keep their
    // entries. A reference taken from readTables before this call may therefore no longer show the
    // tables of this array.
    return *tables.CopyOnWrite();
}

template<class T>
unsigned short CCharParamsArray::indexOf(const T& value, CIndexTable<T> CTables::*table)
{
    // The search goes through the tables as they are. Only an unknown value calls changeTables, so
    // that using known values doesn't end the sharing.
    const unsigned short known = (readTables().*table).Find(value);
    return known != CRLECharParams::NoIndex ? known : (changeTables().*table).IndexOf(value);
}

void CCharParamsArray::ShareTables(const CCharParamsArray& other)
{
    const CTables& own = readTables();
    const CTables& others = other.readTables();
    // The runs are not touched, so their indexes must lead to the same entries in the other
    // tables. That is why the tables have to be equal and not merely contain the same values that
    // are in use.
    if (own.IsSmall() && own.LanguageNames == others.LanguageNames && own.FontStyles == others.FontStyles) {
        tables = other.tables;
    }
}

const IFontStyle* CCharParamsArray::getStyleByIndex(unsigned short index) const
{
    const CIndexTable<CFontStyleId>& fontStyles = readTables().FontStyles;
    // Null has three causes: no storage, an index outside the table, or an identifier that the
    // storage doesn't know.
    return storage != nullptr && index < fontStyles.Size() ? storage->GetFontStyleById(fontStyles[index]) : nullptr;
}

Brv::CUnicodeString CCharParamsArray::getLanguageNameByIndex(unsigned short index) const
{
    const CIndexTable<Brv::CUnicodeString>& languageNames = readTables().LanguageNames;
    return index < languageNames.Size() ? languageNames[index] : Brv::CUnicodeString();
}

// The storage's equal of a font style of any storage.
const IFontStyle* CCharParamsArray::adoptStyle(const IFontStyle* style)
{
    // Needs a storage; set and adoptRun see to that before they call. The same identifier in two
    // storages can stand for two objects, so the pointers are compared.
    const IFontStyle* const own = storage->GetFontStyleById(style->GetId());
    if (own == style) {
        return own;
    }
    const auto* const real = dynamic_cast<const CFontStyle*>(style);
    // A lost style is not asked for its paragraph style or formatting in the usual way. The one
    // with its identifier is taken if the storage has it; otherwise it is rebuilt from what the
    // style has kept.
    if (real != nullptr && real->IsLost()) {
        return own != nullptr ? own : adoptLostStyle(*real);
    }
    const IParagraphStyle* const paragraphStyle = storage->AddParagraphStyle(style->ParagraphStyle());
    // The base font of a paragraph style becomes the base font of the storage's own one, but only
    // if that has the same identifier. If the storage answered with a different paragraph style,
    // the formatting decides below.
    if (style->IsBaseFont() && isSameStyle(paragraphStyle, style->ParagraphStyle())) {
        return paragraphStyle->BaseFont();
    }
    // An equal identifier alone is not enough: the style found here may override other fields or
    // have other formatting, and the text would change its look.
    if (own != nullptr && own->GetOverriddenFields() == style->GetOverriddenFields()
        && own->Formatting()->IsEqual(style->Formatting(), FF_ALL, FMM_ALL)) {
        return own;
    }
    return storage->AddFontStyleByFormatting(paragraphStyle, style->Formatting(), 0);
}

// Formatting can be remembered longer than the page that it was taken from is loaded.
const IFontStyle* CCharParamsArray::adoptLostStyle(const CFontStyle& style)
{
    const IParagraphStyle* paragraphStyle = storage->GetParagraphStyleById(style.ParagraphStyleId());
    const IGlobalStyleStorage* const document = storage->GetGlobalStyleStorage();
    if (paragraphStyle == nullptr && document != nullptr) {
        // The paragraph style is gone too, so the document's substitute carries the formatting.
        // Without a document there is none, and the null returned here makes the callers raise an
        // error.
        paragraphStyle = storage->GetParagraphStyleById(document->GetIdForFakeStyle());
    }
    return paragraphStyle != nullptr ? storage->AddFontStyleByFormatting(paragraphStyle, style.LastFormatting(), 0) : nullptr;
}

void CCharParamsArray::Prepare(const ICharParams* params)
{
    // The value itself is thrown away. What counts is the side effect: the styles are in the
    // storage and the entries in the tables before an edit needs them.
    CRLECharParams value;
    set(params, value, runFields, FF_ALL);
}

void CCharParamsArray::set(const ICharParams* params, CRLECharParams& value, unsigned fields, unsigned fontFields)
{
    const IFontStyle* style = nullptr;
    if ((fields & CPF_FontStyle) == 0) {
        // The run keeps its style, which is looked up only when font fields are to be changed on
        // top of it.
        style = fontFields != 0 ? getStyleByIndex(value.FontStyleIndex) : nullptr;
    } else if (params->GetFontStyle() == nullptr) {
        value.FontStyleIndex = CRLECharParams::NoIndex;
    } else {
        Brv::Require(storage != nullptr, unitName, 320);
        style = adoptStyle(params->GetFontStyle());
        // Null means a lost style for which no paragraph style could be found.
        Brv::Require(style != nullptr, unitName, 333);
        value.FontStyleIndex = indexOf(style);
    }
    if ((fields & CPF_Language) != 0) {
        value.Language = params->GetLanguage();
    }
    if ((fields & CPF_LanguageName) != 0) {
        value.LanguageNameIndex = indexOf(params->GetLanguageName(), &CTables::LanguageNames);
    }
    // Comes after the style, so that the font fields are applied to the new style of the run and
    // not to its former one.
    if (fontFields != 0) {
        setFormatting(params, style, value, fontFields);
    }
}

// Gives the run, which has the style now, the one of the same paragraph style with the selected
// formatting. Without a style there is nothing to carry formatting.
void CCharParamsArray::setFormatting(const ICharParams* params, const IFontStyle* style, CRLECharParams& value, unsigned fontFields)
{
    if (style == nullptr) {
        // Reached with a style in the parameters only if `fields` leaves out the font style while
        // the run has none: its formatting would silently get lost, so this is an error.
        Brv::Require(params->GetFontStyle() == nullptr, unitName, 358);
        return;
    }
    const IFontFormatting* const formatting = style->Formatting();
    // The style already looks as wanted in the selected fields, so the run keeps it and no other
    // style is requested.
    if (formatting->IsEqual(params->FontFormatting(), fontFields, FMM_ALL)) {
        return;
    }
    // Starts from all fields of the present style and overwrites the selected ones. If only one
    // field is selected, the rest remain those of the style, as does the paragraph style.
    CFontFormatting newFormatting(formatting);
    newFormatting.CopyFrom(params->FontFormatting(), fontFields);
    const IFontStyle* const newStyle = storage->AddFontStyleByFormatting(style->ParagraphStyle(), &newFormatting, 0);
    require(newStyle != nullptr);
    value.FontStyleIndex = indexOf(newStyle);
}

// The value of a run of another array with the indexes of this one.
CRLECharParams CCharParamsArray::adoptRun(const CCharParamsArray& source, const CRLECharParams& value)
{
    CRLECharParams adopted;
    adopted.Language = value.Language;
    // Goes by way of the name, because the same name can have index 2 in the source and index 0
    // here.
    adopted.LanguageNameIndex = indexOf(source.getLanguageNameByIndex(value.LanguageNameIndex), &CTables::LanguageNames);
    if (storage == nullptr || value.FontStyleIndex == CRLECharParams::NoIndex) {
        return adopted;
    }
    if (source.storage == storage) {
        // Found or not: a page's storage without a document behind it will know the style once it
        // has one.
        adopted.FontStyleIndex = indexOf(source.readTables().FontStyles[value.FontStyleIndex], &CTables::FontStyles);
        return adopted;
    }
    // A style that the source itself can't find has nothing to be adopted from; the run then comes
    // over with its language only.
    if (const IFontStyle* const style = source.getStyleByIndex(value.FontStyleIndex)) {
        const IFontStyle* const own = adoptStyle(style);
        Brv::Require(own != nullptr, unitName, 215);
        adopted.FontStyleIndex = indexOf(own);
    }
    return adopted;
}

void CCharParamsArray::ChangeParagraphStyle(const IParagraphStyle* oldStyle, const IParagraphStyle* newStyle)
{
    Brv::Require(storage != nullptr, unitName, 429);
    // The work is done on a copy of the table. Entries are replaced at their places, so the runs
    // keep their indexes, and the table in use stays whole if adding a style fails halfway.
    CIndexTable<CFontStyleId> newFontStyles = readTables().FontStyles;
    for (int i = 0; i < newFontStyles.Size(); i++) {
        const IFontStyle* const style = storage->GetFontStyleById(newFontStyles[i]);
        // Without an old style, the font styles of the new one itself are made again. Identifiers
        // that the storage doesn't know are left as they are.
        if (style == nullptr || !isSameStyle(style->ParagraphStyle(), oldStyle != nullptr ? oldStyle : newStyle)) {
            continue;
        }
        const IFontStyle* const newFontStyle = storage->AddFontStyleByFormatting(newStyle, style->Formatting(), 0);
        require(newFontStyle != nullptr);
        newFontStyles.SetAt(i, newFontStyle->GetId());
    }
    changeTables().FontStyles = std::move(newFontStyles);
}

void CCharParamsArray::CleanAllStyles()
{
    // The runs give up their indexes before the table is emptied; the other way round they would
    // for a moment point outside it.
    if (!runs.IsEmpty()) {
        runs = Brv::ChangedRange(runs, 0, runs.Size(),
            [](CRLECharParams& value) { value.FontStyleIndex = CRLECharParams::NoIndex; });
    }
    changeTables().FontStyles = CIndexTable<CFontStyleId>();
}

void CCharParamsArray::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    if (archive.IsLoading()) {
        load(archive, version);
        return;
    }
    require(runs.Size() == attributeRuns.Size());
    // The order is that of the reading in load; a change here needs a new version number and a
    // branch there.
    archive << runs << attributeRuns << readTables().LanguageNames << readTables().FontStyles;
}

// Version 0 holds no font styles, version 1 their identifiers as texts.
void CCharParamsArray::load(Brv::CArchive& archive, int version)
{
    // Everything is read into a separate array that replaces this one at the very end, so a broken
    // archive leaves the present content as it was.
    CCharParamsArray loaded(storage);
    CTables& newTables = loaded.changeTables();
    archive >> loaded.runs >> loaded.attributeRuns >> newTables.LanguageNames;
    if (version == 1) {
        const int count = archive.ReadCount(sizeof(CFontStyleId));
        // NoIndex is reserved for "none": with exactly that many entries the highest index is
        // NoIndex - 1, and one more entry would collide with it.
        if (count > CRLECharParams::NoIndex) {
            archive.RaiseBadArchive();
        }
        for (int i = 0; i < count; i++) {
            CFontStyleId id;
            id.ReadFromArchiveAsString(archive);
            newTables.FontStyles.Add(id);
        }
    } else if (version > 1) {
        archive >> newTables.FontStyles;
    }
    // Positions are looked up in both lists, so they must cover the same number of characters.
    if (loaded.runs.Size() != loaded.attributeRuns.Size()) {
        archive.RaiseBadArchive();
    }
    // An index that can never lead to anything would keep the run from being copied.
    loaded.runs = Brv::SoundRuns(archive, loaded.runs, [&](CRLECharParams value) {
        // In a table of 3 names the indexes 0 to 2 stay; 3 and above become NoIndex.
        if (value.LanguageNameIndex >= newTables.LanguageNames.Size()) {
            value.LanguageNameIndex = CRLECharParams::NoIndex;
        }
        // The bounds are tested first, since the table is read with the index right after. A null
        // identifier counts as no style.
        if (value.FontStyleIndex >= newTables.FontStyles.Size() || newTables.FontStyles[value.FontStyleIndex].IsNull()) {
            value.FontStyleIndex = CRLECharParams::NoIndex;
        }
        return value;
    });
    loaded.attributeRuns = Brv::SoundRuns(archive, loaded.attributeRuns);
    *this = std::move(loaded);
}

void CCharParamsArray::Check() const
{
    runs.Check();
    attributeRuns.Check();
    const CTables& checked = readTables();
    checked.LanguageNames.Check();
    checked.FontStyles.Check();
    require(runs.Size() == attributeRuns.Size());
    const auto isSound = [](unsigned short index, int tableSize) { return index == CRLECharParams::NoIndex || index < tableSize; };
    for (const CRuns::CGroup& run : runs.Groups()) {
        require(isSound(run.Value.LanguageNameIndex, checked.LanguageNames.Size()));
        require(isSound(run.Value.FontStyleIndex, checked.FontStyles.Size()));
        // Styles must be found only when a document stands behind the storage. Without one,
        // adoptRun may have taken over identifiers that are still unknown, and that is no error.
        const bool isBound = storage != nullptr && storage->GetGlobalStyleStorage() != nullptr;
        const bool needsStyle = isBound && run.Value.FontStyleIndex != CRLECharParams::NoIndex;
        require(!needsStyle || getStyleByIndex(run.Value.FontStyleIndex) != nullptr);
    }
}
