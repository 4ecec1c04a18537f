// What recognition knows of each character of a recognized text.
//
//   records                   r0  r1  r2 ...    44 bytes each: what differs from letter to letter
//   tabInfo, styleIds,
//   pagePdfStyleIds,
//   preFontSizes              runs              what rarely changes along a text
//   languageNames             the names that records refer to
//   loader                    the rarely needed data, in the page's text variants storage
//
// All have one entry for each character. Characters are added and replaced, never removed.
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Text/Content/Recognition/AuxRecognizedCharParamsLoader.h"
#include "Text/Content/Recognition/LanguageNames.h"

class CRecognizedCharParams;

// Baselines, rectangles and shapes are cut to 16 bits here or in the archive.
struct CRecCharParams {
    unsigned Attributes = 0;
    unsigned Color = 0;
    unsigned ClusteredColor = 0xFFFFFFFF;
    int Synthesis1 = 0;
    int Synthesis2 = 0;
    int LetterBinding = 0;
    wchar_t ShapeCode = 0;
    CSRect Rect;
    unsigned short Language = 255;
    short LanguageName = CLanguageNames::NoName;
    short BaseLine = 0;
    unsigned char Synthesis3 = 255;
    unsigned char Synthesis4 = 0;

    // Older archives hold the region and the slant with it.
    void Serialize(Brv::CArchive& archive, int version, CAuxCharData& oldAux);
};
static_assert(sizeof(CRecCharParams) == 44);

template<>
struct Brv::CIsBitwiseMovable<CRecCharParams> : std::true_type {};

struct CStyleIdentifiers {
    int PageStyleId = -1;
    int DocumentStyleId = -1;

    bool operator==(const CStyleIdentifiers&) const = default;
};

// All but the rarely needed data.
class CRecognizedCharParamsArray {
public:
    explicit CRecognizedCharParamsArray(CLanguageNames& languageNames) : languageNames(languageNames) {}

    int Size() const { return records.Size(); }
    void Get(int index, CRecognizedCharParams* character) const;
    void Insert(const CRecognizedCharParams* character, int index);
    void Add(const CRecognizedCharParams* character) { Insert(character, Size()); }
    void Set(int index, const CRecognizedCharParams* character);

    // A part of one character. An index outside is an internal error for each of these.
    const CRecCharParams& Record(int index) const;
    CRecCharParams& Record(int index);
    Brv::CUnicodeString LanguageName(int index) const { return languageNames.NameAt(Record(index).LanguageName); }
    const CStyleIdentifiers& StyleIds(int index) const { return styleIds.GetAt(index); }
    void SetStyleIds(int index, const CStyleIdentifiers& ids) { styleIds.SetAt(ids, index); }
    int PagePdfStyleId(int index) const { return pagePdfStyleIds.GetAt(index); }
    void SetPagePdfStyleId(int index, int id) { pagePdfStyleIds.SetAt(id, index); }
    int PreFontSize(int index) const { return preFontSizes.GetAt(index); }
    // Those that are kept here; the others stay as they are.
    void FillSynthesisParams(int index, CSynthesisCharParams& params) const;
    // Appends those that are not empty.
    void GetAllRects(Brv::CArray<Brv::CRect>& rects) const;

    // The names are the owner's to archive.
    void Serialize(Brv::CArchive& archive, int version);
    // The whole record of a text from before version 7, when it held the rarely needed data too.
    void LoadOld(Brv::CArchive& archive, int version, CAuxRecognizedCharParamsArray& aux);
    void DeleteAll();
    void Check() const;

private:
    CLanguageNames& languageNames;
    Brv::CArray<CRecCharParams> records;
    Brv::CRleArray<CRecognizedTabInfo> tabInfo;
    Brv::CRleArray<CStyleIdentifiers> styleIds;
    Brv::CRleArray<int> pagePdfStyleIds;
    Brv::CRleArray<int> preFontSizes;

    CRecCharParams makeRecord(const CRecognizedCharParams& character);
    // Makes room for one more change of each.
    void reserveRuns();
    void store(Brv::CArchive& archive);
    // What older records hold beyond today's goes to `aux`, if given.
    void loadRecords(Brv::CArchive& archive, int version, CAuxRecognizedCharParamsArray* aux);
    void loadTabInfo(Brv::CArchive& archive, int version);
    void loadStyleIds(Brv::CArchive& archive);
    // Brings the side arrays to the number of records.
    void fitRuns();
};

class CRecognizedCharParamsStorage {
public:
    CRecognizedCharParamsStorage() = default;
    CRecognizedCharParamsStorage(const CRecognizedCharParamsStorage&) = delete;
    CRecognizedCharParamsStorage& operator=(const CRecognizedCharParamsStorage&) = delete;

    // Binds the text to its page; null ends that. Data of its own goes to the page.
    void Init(const IPageData* pageData, const CRecognizedTextId& textId);

    int Size() const { return characters.Size(); }
    // The rarely needed data is fetched when it is first asked of the exchange object.
    void Get(int index, CRecognizedCharParams* character) const;
    void Insert(const CRecognizedCharParams* character, int index);
    void Add(const CRecognizedCharParams* character) { Insert(character, Size()); }
    // An exchange object without rarely needed data leaves that of the character.
    void Set(int index, const CRecognizedCharParams* character);

    CRecognizedCharParamsArray& Characters() { return characters; }
    const CRecognizedCharParamsArray& Characters() const { return characters; }

    // What is loaded is bound to no page. A load that fails leaves part of it: call DeleteAll then.
    void Serialize(Brv::CArchive& archive);
    void DeleteAll();
    void Check() const;

private:
    CLanguageNames languageNames;
    CRecognizedCharParamsArray characters{ languageNames };
    Brv::CPtr<CAuxRecognizedCharParamsLoader> loader;
};
