/*
 * Splits what is known of a character into a fixed-size record and run-length arrays, and puts it
 * together again in an exchange object. One index stands for the same character in the records,
 * the runs and the loader's rarely needed data, so an insertion has to keep them in step. Room is
 * made before the first change, so that a failure doesn't leave them with different lengths. The
 * storage class wraps the array class and adds the loader, which Init ties to a page.
 */
#include "Text/Content/Recognition/RecognizedCharParamsStorage.h"

#include "Text/Content/Recognition/RecognizedCharParams.h"

namespace {

constexpr const wchar_t* unitName = L"Text/RecognizedCharParamsStorage";

} // namespace

// Cuts the character down to what a record has room for: the language name becomes an index into
// languageNames, and the base line keeps its low 16 bits, so it reads back between -32768 and
// 32767.
CRecCharParams CRecognizedCharParamsArray::makeRecord(const CRecognizedCharParams& character)
{
    const CSynthesisCharParams& synthesis = character.GetSynthesisCharParams();
    return {
        .Attributes = character.GetAllAttributes(),
        .Color = character.GetColor(),
        .ClusteredColor = character.GetClusteredColor(),
        .Synthesis1 = synthesis.Value1,
        .Synthesis2 = synthesis.Value2,
        .LetterBinding = synthesis.LetterBinding,
        .ShapeCode = character.GetShapeCode(),
        .Rect = CSRect(character.GetRect()),
        .Language = character.GetLanguage(),
        .LanguageName = languageNames.IndexOf(character.GetLanguageName()),
        .BaseLine = static_cast<short>(character.GetBaseLine()),
        .Synthesis3 = synthesis.Value3,
        .Synthesis4 = synthesis.Value4,
    };
}

void CRecognizedCharParamsArray::reserveRuns()
{
    tabInfo.Reserve(1);
    styleIds.Reserve(1);
    pagePdfStyleIds.Reserve(1);
    preFontSizes.Reserve(1);
}

void CRecognizedCharParamsArray::Insert(const CRecognizedCharParams* character, int index)
{
    // Size() itself is allowed and means behind the last character, which is how Add appends.
    Brv::Require(index >= 0 && index <= Size(), unitName);
    reserveRuns();
    // If this fails, the runs haven't changed yet; the room made above lets them follow the
    // records.
    records.InsertAt(makeRecord(*character), index);
    const CSynthesisCharParams& synthesis = character->GetSynthesisCharParams();
    tabInfo.InsertAt(character->GetTabInfo(), index, 1);
    styleIds.InsertAt({ synthesis.PageStyleId, synthesis.DocumentStyleId }, index, 1);
    pagePdfStyleIds.InsertAt(synthesis.PagePdfStyleId, index, 1);
    preFontSizes.InsertAt(character->GetPreFontSize(), index, 1);
}

void CRecognizedCharParamsArray::Set(int index, const CRecognizedCharParams* character)
{
    // Checks the index before anything changes. The reference stays valid below, as reserveRuns
    // doesn't touch the records.
    CRecCharParams& record = Record(index);
    // A replacement can need room too: a new value for the third of five equal entries splits
    // their run into runs of 2, 1 and 2.
    reserveRuns();
    record = makeRecord(*character);
    const CSynthesisCharParams& synthesis = character->GetSynthesisCharParams();
    tabInfo.SetAt(character->GetTabInfo(), index);
    styleIds.SetAt({ synthesis.PageStyleId, synthesis.DocumentStyleId }, index);
    pagePdfStyleIds.SetAt(synthesis.PagePdfStyleId, index);
    preFontSizes.SetAt(character->GetPreFontSize(), index);
}

void CRecognizedCharParamsArray::Get(int index, CRecognizedCharParams* character) const
{
    const CRecCharParams& record = Record(index);
    // The two masks cover all 32 bits between them, so no attribute of a character read earlier
    // stays behind: for 0x5 they are 0xFFFFFFFA and 0x5.
    character->ChangeAttributes(~record.Attributes, record.Attributes);
    character->SetLanguage(record.Language);
    character->SetLanguageName(languageNames.NameAt(record.LanguageName));
    character->SetBaseLine(record.BaseLine);
    character->SetColor(record.Color);
    character->SetClusteredColor(record.ClusteredColor);
    character->SetPreFontSize(PreFontSize(index));
    character->SetRect(record.Rect);
    character->SetShapeCode(record.ShapeCode);
    character->SetTabInfo(tabInfo.GetAt(index));
    // What is not kept here stays as it is in the exchange object.
    CSynthesisCharParams synthesis = character->GetSynthesisCharParams();
    FillSynthesisParams(index, synthesis);
    character->SetSynthesisCharParams(synthesis);
}

// Overwrites just the fields kept here, so that Get can lay them over what the exchange object
// has. Record checks the index before params is touched.
void CRecognizedCharParamsArray::FillSynthesisParams(int index, CSynthesisCharParams& params) const
{
    const CRecCharParams& record = Record(index);
    params.Value1 = record.Synthesis1;
    params.Value2 = record.Synthesis2;
    params.Value3 = record.Synthesis3;
    params.Value4 = record.Synthesis4;
    params.LetterBinding = record.LetterBinding;
    params.PageStyleId = StyleIds(index).PageStyleId;
    params.DocumentStyleId = StyleIds(index).DocumentStyleId;
    params.PagePdfStyleId = PagePdfStyleId(index);
}

const CRecCharParams& CRecognizedCharParamsArray::Record(int index) const
{
    Brv::Require(index >= 0 && index < Size(), unitName);
    return records[index];
}

CRecCharParams& CRecognizedCharParamsArray::Record(int index)
{
    // The cast is allowed because this object isn't const here; it lets both forms share one range
    // check.
    return const_cast<CRecCharParams&>(std::as_const(*this).Record(index));
}

void CRecognizedCharParamsArray::GetAllRects(Brv::CArray<Brv::CRect>& rects) const
{
    for (const CRecCharParams& record : records) {
        const Brv::CRect rect = record.Rect;
        // Because of this, a position in rects is no character index: three characters, the second
        // without a rectangle, add two entries.
        if (!rect.IsEmpty()) {
            rects.Add(rect);
        }
    }
}

void CRecognizedCharParamsArray::DeleteAll()
{
    // languageNames keeps its names, as it belongs to the owner and is merely referred to here.
    records.DeleteAll();
    tabInfo.DeleteAll();
    styleIds.DeleteAll();
    pagePdfStyleIds.DeleteAll();
    preFontSizes.DeleteAll();
}

void CRecognizedCharParamsArray::Check() const
{
    const auto checkRuns = [this](const auto& runs) {
        runs.Check();
        // Both sides count characters, not runs: runs of 3 and 2 go with five records.
        Brv::Require(runs.Size() == Size(), unitName);
    };
    checkRuns(tabInfo);
    checkRuns(styleIds);
    checkRuns(pagePdfStyleIds);
    checkRuns(preFontSizes);
    languageNames.Check();
    for (const CRecCharParams& record : records) {
        // Get looks the name up by this index, so it must be one that languageNames knows.
        Brv::Require(languageNames.Contains(record.LanguageName), unitName);
    }
}

void CRecognizedCharParamsStorage::Init(const IPageData* pageData, const CRecognizedTextId& textId)
{
    // A loader can also exist without a page and then just holds data; a call with null leaves
    // such a loader alone.
    const bool isBound = loader != nullptr && loader->HasPageData();
    if (pageData == nullptr) {
        if (isBound) {
            loader = nullptr;
        }
    } else if (isBound) {
        loader->Init(pageData, textId);
    } else {
        // Becomes the loader only after it has taken over the data held so far, so a failure on
        // the way leaves the old one in place.
        const Brv::CPtr<CAuxRecognizedCharParamsLoader> bound(new CAuxRecognizedCharParamsLoader(Size(), pageData, textId));
        if (loader != nullptr) {
            bound->GetAuxData() = loader->GetAuxData();
        }
        loader = bound;
    }
}

void CRecognizedCharParamsStorage::Get(int index, CRecognizedCharParams* character) const
{
    characters.Get(index, character);
    if (loader != nullptr) {
        character->Aux() = { loader, index };
    }
}

void CRecognizedCharParamsStorage::Insert(const CRecognizedCharParams* character, int index)
{
    const CAuxRecCharParams& data = character->Aux();
    CAuxRecognizedCharParamsArray* aux = nullptr;
    if (loader != nullptr) {
        // The data of the characters behind it must move with them, and so must be there.
        aux = data.IsLoaded() || index < Size() ? &loader->GetAuxData() : loader->FindAuxData();
    }
    if (aux != nullptr) {
        // Done before the characters change, so that a failure here leaves both lengths equal.
        aux->Reserve(1);
    }
    characters.Insert(character, index);
    if (aux != nullptr) {
        // Done for a character without loaded data too, since the array needs an entry for each
        // character.
        aux->Insert(data.LoadedData(), index);
    }
    if (loader != nullptr) {
        // Needed even when there is no aux array, as Check compares the two sizes.
        loader->SetSize(Size());
    }
}

void CRecognizedCharParamsStorage::Set(int index, const CRecognizedCharParams* character)
{
    const CAuxRecCharParams& data = character->Aux();
    CAuxRecognizedCharParamsArray* const aux = loader != nullptr && data.IsLoaded() ? &loader->GetAuxData() : nullptr;
    if (aux != nullptr) {
        aux->Reserve(0);
    }
    characters.Set(index, character);
    if (aux != nullptr) {
        aux->Set(index, data.LoadedData());
    }
}

void CRecognizedCharParamsStorage::DeleteAll()
{
    characters.DeleteAll();
    // The text is bound to no page after this; Init has to bind it again.
    loader = nullptr;
}

void CRecognizedCharParamsStorage::Check() const
{
    characters.Check();
    if (loader == nullptr) {
        return;
    }
    Brv::Require(loader->Size() == Size(), unitName);
    // Null is no error here: without aux data there is nothing to compare.
    if (const CAuxRecognizedCharParamsArray* const aux = loader->FindAuxData()) {
        Brv::Require(aux->Size() == Size(), unitName);
        aux->Check();
    }
}
