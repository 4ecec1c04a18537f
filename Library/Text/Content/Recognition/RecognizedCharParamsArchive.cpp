// The archive form of what recognition knows of the characters of a text.
//
//   version 11 | language names | int32 count | records of 42 bytes
//   runs of tab information | runs of style identifiers
//   runs of page-pdf style identifiers | runs of pre-font sizes        each with their total before them
//
// Before version 7 the rarely needed data stood here too: regions and slants in the records, the
// variants before the style identifiers, which came last.
#include "Text/Content/Recognition/RecognizedCharParamsStorage.h"

#include "Interfaces/RecordHelpers.h"
#include "Text/Content/Recognition/RunsArchive.h"
#include "Text/Content/Recognition/WordRecognitionVariants.h"

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedCharParamsArchive";
constexpr int currentVersion = 11;
// Versions 0 to 6 are read by LoadOld, which needs an array for the auxiliary data; later ones by
// Serialize.
constexpr int firstWithoutAux = 7;

// Makes the runs cover exactly size characters. For 10 characters, runs of 12 lose the last 2, and
// runs of 8 get 2 more with the missing value.
template<class T>
void fit(Brv::CRleArray<T>& runs, int size, const T& missing)
{
    if (runs.Size() > size) {
        runs.DeleteAt(size, runs.Size() - size);
    }
    runs.Add(missing, size - runs.Size());
}

// The variants were kept in ways that nobody can use any more.
void skipVariants(Brv::CArchive& archive, int version, int characterCount)
{
    // Nothing is kept, but all of it must be read to reach the style identifiers behind it. From
    // version 3 each character refers to a word through one shared reader; before that, a flag
    // told whether a whole word followed.
    if (version >= 3) {
        const CWordVariantsReader words(archive);
        for (int i = 0; i < characterCount; i++) {
            SkipValue<CRecVariantsWithIndex>(archive);
            words.ReadReference(archive);
        }
        return;
    }
    for (int i = 0; i < characterCount; i++) {
        SkipValue<CRecVariantsWithIndex>(archive);
        bool hasWord = false;
        archive >> hasWord;
        if (hasWord) {
            Brv::CPtr<CWordRecognitionVariants>(new CWordRecognitionVariants)->Serialize(archive);
        }
    }
}

} // namespace

// The order of these calls is the format. Storing passes version 11, so the branches for older
// versions run only when loading.
void CRecCharParams::Serialize(Brv::CArchive& archive, int version, CAuxCharData& oldAux)
{
    archive.Serialize(Attributes);
    archive.Serialize(Language);
    archive.Serialize(LanguageName);
    archive.Serialize(BaseLine);
    archive.Serialize(Color);
    archive.Serialize(ClusteredColor);
    archive.Serialize(Synthesis1);
    archive.Serialize(Synthesis2);
    if (version <= 10) {
        SkipValue<Brv::CPoint>(archive);
    }
    archive.Serialize(Synthesis3);
    archive.Serialize(Synthesis4);
    archive.Serialize(LetterBinding);
    archive.Serialize(Rect);
    // The clustered color of these versions is read to keep the place in the archive, then
    // replaced by the plain color.
    if (version <= 7) {
        ClusteredColor = Color;
    }
    // Needs Rect, so it must stay behind the reading of it.
    if (version < firstWithoutAux) {
        oldAux.Region = CAuxRecognizedCharParamsArray::LoadOldDataRegion(archive, Rect, version);
    }
    if (version == 6) {
        archive >> oldAux.Italic;
    }
    unsigned short shape = static_cast<unsigned short>(ShapeCode);
    if (version >= 10) {
        archive.Serialize(shape);
    }
    if (archive.IsLoading()) {
        ShapeCode = version >= 10 ? shape : 0;
    }
}

void CRecognizedCharParamsArray::store(Brv::CArchive& archive)
{
    // Only fills the parameter: at the current version no record touches it.
    CAuxCharData none;
    archive << Size();
    for (CRecCharParams& record : records) {
        record.Serialize(archive, currentVersion, none);
    }
    // Value4, Value2, Value3, Value1: loadTabInfo must read in this same order.
    StoreRuns(archive, tabInfo, [&](const CRecognizedTabInfo& info) {
        archive << info.Value4;
        archive.WriteSmallValue(info.Value2);
        archive << info.Value3;
        archive.WriteSmallValue(info.Value1);
    });
    StoreRuns(archive, styleIds, [&](const CStyleIdentifiers& ids) { archive << ids.PageStyleId << ids.DocumentStyleId; });
    archive << pagePdfStyleIds << preFontSizes;
}

void CRecognizedCharParamsArray::Serialize(Brv::CArchive& archive, int version)
{
    if (!archive.IsLoading()) {
        Brv::Require(version == currentVersion, unitName);
        store(archive);
        return;
    }
    // Records are appended below, so those of an earlier text must go first.
    DeleteAll();
    loadRecords(archive, version, nullptr);
    loadTabInfo(archive, version);
    if (version >= 7) {
        loadStyleIds(archive);
    }
    // Versions 7 and 8 have neither; fitRuns then gives every character -1 as its page-pdf style
    // and 0 as its pre-font size.
    if (version >= 9) {
        LoadRunsWithTotal(archive, pagePdfStyleIds);
        LoadRunsWithTotal(archive, preFontSizes);
    }
    fitRuns();
}

// The order of the steps is that of the old archives. aux gets one entry for each record, so it
// must come in empty for the indexes of both to agree.
void CRecognizedCharParamsArray::LoadOld(Brv::CArchive& archive, int version, CAuxRecognizedCharParamsArray& aux)
{
    DeleteAll();
    loadRecords(archive, version, &aux);
    loadTabInfo(archive, version);
    skipVariants(archive, version, Size());
    loadStyleIds(archive);
    fitRuns();
}

void CRecognizedCharParamsArray::loadRecords(Brv::CArchive& archive, int version, CAuxRecognizedCharParamsArray* aux)
{
    const int count = archive.ReadCount(sizeof(CRecCharParams));
    for (int i = 0; i < count; i++) {
        CRecCharParams record;
        CAuxCharData oldAux;
        record.Serialize(archive, version, oldAux);
        // NameAt treats an index outside the table as an internal error, so a bad one becomes no
        // name here. With 3 names, -1 to 2 are kept and 3 turns into -1.
        if (!languageNames.Contains(record.LanguageName)) {
            record.LanguageName = CLanguageNames::NoName;
        }
        records.Add(record);
        if (aux != nullptr) {
            aux->Add(oldAux);
        }
    }
}

void CRecognizedCharParamsArray::loadTabInfo(Brv::CArchive& archive, int version)
{
    LoadRuns(archive, tabInfo, [&](CRecognizedTabInfo& info) {
        archive >> info.Value4;
        info.Value2 = archive.ReadSmallValue();
        // Before version 4 only Value4 and Value2 were stored.
        if (version >= 4) {
            archive >> info.Value3;
            info.Value1 = archive.ReadSmallValue();
        }
    });
}

void CRecognizedCharParamsArray::loadStyleIds(Brv::CArchive& archive)
{
    LoadRuns(archive, styleIds, [&](CStyleIdentifiers& ids) { archive >> ids.PageStyleId >> ids.DocumentStyleId; });
}

// Archives may hold too few or too many run values, or none; afterwards each run array is as long
// as the records.
void CRecognizedCharParamsArray::fitRuns()
{
    fit(tabInfo, Size(), {});
    fit(styleIds, Size(), {});
    fit(pagePdfStyleIds, Size(), -1);
    fit(preFontSizes, Size(), 0);
}

void CRecognizedCharParamsStorage::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(currentVersion);
    // Must come before the characters, whose name indexes are checked against this table while
    // they load.
    languageNames.Serialize(archive);
    if (archive.IsLoading()) {
        loader = nullptr;
    }
    if (version >= firstWithoutAux) {
        characters.Serialize(archive, version);
        return;
    }
    // Without a page, GetAuxData returns the loader's own array, cut to the size 0 given here, and
    // LoadOld appends to it. The true size must be told afterwards: with 0 still in place, the
    // next GetAuxData would empty the array again.
    loader = new CAuxRecognizedCharParamsLoader(0);
    characters.LoadOld(archive, version, loader->GetAuxData());
    loader->SetSize(Size());
}
