// The character parameters of all positions of one paragraph.
//
//   runs            (3, {language, name 0, style 1}) (2, {language, name 0, style 0})
//   attributeRuns   (1, 0x400) (4, 0)
//   tables          languageNames "", "Sorbian"        fontStyles {GUID}, {GUID}
//
// Both run arrays cover the same positions, with borders of their own. The indexes of the runs
// lead into the two tables, which only grow. Paragraphs with the same few entries share them.
// Font styles are held by identifier and found in the storage on every reading: a style that the
// storage doesn't know reads as none.
//
// Formatting is never kept for a character alone: it becomes a font style of the storage.
//
// Every change first finds all it needs and then changes the runs, which cannot fail: a
// failure leaves the parameters as they were; at most styles and names have been added.
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Text/Formatting/IStyleStorage.h"
#include "Text/Model/ICharParams.h"
#include "Text/Model/IndexTable.h"

class CFontStyle;

// The value of one run.
struct CRLECharParams {
    static constexpr unsigned short NoIndex = CIndexTable<CFontStyleId>::NoIndex;

    unsigned short Language = UndefinedLanguage;
    unsigned short LanguageNameIndex = NoIndex;
    unsigned short FontStyleIndex = NoIndex;

    bool operator==(const CRLECharParams&) const = default;
    // `fields` selects which of the three are compared.
    static bool IsEqual(const CRLECharParams& a, const CRLECharParams& b, unsigned fields);

    void Serialize(Brv::CArchive& archive);
};

class CCharParamsArray {
public:
    // The storage may be null until InitStyleStorage.
    explicit CCharParamsArray(IStyleStorage* storage);
    // Null, or the storage that the array has already, unless it has none.
    void InitStyleStorage(IStyleStorage* newStorage);
    IStyleStorage* StyleStorage() const { return storage; }
    // Every font style that the parameters name, whether or not the storage knows it; perhaps others too.
    const CIndexTable<CFontStyleId>& FontStyleIds() const { return readTables().FontStyles; }

    int Size() const;
    bool IsEmpty() const { return Size() == 0; }

    void Get(int pos, ICharParams* params) const;
    // The end of the positions from `pos` on that have the same selected parameters. `fields`
    // are TCharParamsField bits, `fontFields` TFontFormattingField bits.
    int NextGroup(int pos, unsigned fields, unsigned fontFields) const;

    // Changes the selected parameters of a range. Selected formatting gives each run the font
    // style of its own paragraph style that has it.
    void Set(int pos, int count, const ICharParams* params, unsigned fields, unsigned fontFields);
    void Insert(int pos, const ICharParams* params, int count);
    // Finds or makes what inserting the parameters will need: where they can't be, it fails here.
    void Prepare(const ICharParams* params);
    // Inserts `count` positions of another array, of any storage, that begin at `from`.
    void Insert(int pos, const CCharParamsArray& source, int from, int count);
    // Puts the whole source in the place of as many positions.
    void Replace(int pos, const CCharParamsArray& source);
    void Delete(int pos, int count);

    // The characters of one paragraph style follow another, with the formatting that they have.
    // Without an old style only those that have the new one already do.
    void ChangeParagraphStyle(const IParagraphStyle* oldStyle, const IParagraphStyle* newStyle);
    // Holds equal small tables only once, for the many paragraphs of a text that is loaded.
    void ShareTables(const CCharParamsArray& other);
    // Forgets every font style.
    void CleanAllStyles();

    void Serialize(Brv::CArchive& archive);

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    using CRuns = Brv::CRleArray<CRLECharParams>;
    using CAttributeRuns = Brv::CRleArray<unsigned>;

    struct CTables : Brv::IObject {
        CIndexTable<Brv::CUnicodeString> LanguageNames;
        CIndexTable<CFontStyleId> FontStyles;

        bool IsSmall() const;
    };

    Brv::CPtr<IStyleStorage> storage;
    CRuns runs;
    CAttributeRuns attributeRuns;
    // Null for empty ones.
    Brv::CCopyOnWritePtr<CTables> tables;

    const CTables& readTables() const;
    CTables& changeTables();
    template<class T>
    unsigned short indexOf(const T& value, CIndexTable<T> CTables::*table);
    unsigned short indexOf(const IFontStyle* style) { return indexOf(style->GetId(), &CTables::FontStyles); }
    const IFontStyle* getStyleByIndex(unsigned short index) const;
    Brv::CUnicodeString getLanguageNameByIndex(unsigned short index) const;
    const IFontStyle* adoptStyle(const IFontStyle* style);
    const IFontStyle* adoptLostStyle(const CFontStyle& style);
    void set(const ICharParams* params, CRLECharParams& value, unsigned fields, unsigned fontFields);
    void setFormatting(const ICharParams* params, const IFontStyle* style, CRLECharParams& value, unsigned fontFields);
    CRLECharParams adoptRun(const CCharParamsArray& source, const CRLECharParams& value);
    void replace(int pos, int count, const CCharParamsArray& source, int from, int newCount);
    int endOfEqualRuns(int pos, unsigned fields, unsigned fontFields) const;
    int endOfEqualAttributes(int pos, int end, unsigned fields) const;
    void load(Brv::CArchive& archive, int version);
};
