// The recognized text that a storage holds for a text block.
//
//   text     a  b \n  c  d  e \n  f         one record in `characters` for each
//   lines    [0, 3)   [3, 7)      [7, 8)    each begins where the one before it ends
#pragma once

#include "Interfaces/PropertySetImpl.h"
#include "Text/Content/Recognition/IRecognizedText.h"
#include "Text/Content/Recognition/RecognizedCharParamsStorage.h"

class CRecognizedTextLine : public IRecognizedTextLine {
public:
    explicit CRecognizedTextLine(int firstCharIndex = -1) : firstCharIndex(firstCharIndex) {}

    const Brv::CRect& GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    int GetBaseLine() const override { return baseLine; }
    void SetBaseLine(int newBaseLine) override { baseLine = newBaseLine; }
    int GetFirstCharIndex() const override { return firstCharIndex; }
    int GetCharactersCount() const override { return charactersCount; }

    void SetFirstCharIndex(int index) { firstCharIndex = index; }
    // The index behind its last character.
    int End() const { return firstCharIndex + charactersCount; }
    // One more character; the rectangle grows around it.
    void Add(const Brv::CRect& characterRect);

    // Part of the text's record, without the attributes.
    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CRect rect;
    int baseLine = 0;
    int firstCharIndex;
    int charactersCount = 0;
};

class CRecognizedText : public IRecognizedText, public CPropertySetImpl {
public:
    // To be loaded.
    CRecognizedText();
    // With a new identifier.
    explicit CRecognizedText(const DocumentProcessing::CBlockId& block);

    CRecognizedTextId GetId() const override { return id; }
    DocumentProcessing::CBlockId GetBlockId() const override { return blockId; }
    void SeparateHorz(int, Brv::CPtr<IRecognizedText>&, Brv::CPtr<IRecognizedText>&) const override {}
    void SeparateVert(int, Brv::CPtr<IRecognizedText>&, Brv::CPtr<IRecognizedText>&) const override {}
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return orientation; }
    void SetTextOrientation(const DocumentProcessing::ITextOrientation* newOrientation) override;
    bool IsInverted() const override { return (flags & inverted) != 0; }
    void SetInverted(bool isInverted) override { flags = isInverted ? flags | inverted : flags & ~inverted; }
    const GUID& GetRecognitionSessionId() const override { return sessionId; }
    void SetRecognitionSessionId(const GUID& newId) override { sessionId = newId; }
    const Brv::CUnicodeString& Text() const override { return text; }
    int Length() const override { return text.Length(); }
    int LineCount() const override { return lines.Size(); }
    CRecognizedTextLine* Line(int index) override;
    void GetCharParams(int index, IRecognizedCharParams* params) const override;
    void SetCharParams(int index, const IRecognizedCharParams* params) override;
    bool IsLigature(int index) const override;
    void GetRect(int index, Brv::CRect& rect) const override { rect = GetRect(index); }
    void GetAllSymbolRects(Brv::CArray<Brv::CRect>& rects) const override { characters().GetAllRects(rects); }
    void AddLetter(wchar_t letter, const IRecognizedCharParams* params) override;
    void InsertLetter(wchar_t letter, const IRecognizedCharParams* params, int index) override;
    void ReplaceLetter(wchar_t letter, const IRecognizedCharParams* params, int index) override;
    void InsertLine(const IRecognizedCharParams* params, int index) override;
    void CloseLine(const IRecognizedCharParams* params) override;
    TTextType GetTextType() const override { return textType; }
    void SetTextType(TTextType type) override { textType = type; }
    unsigned GetAttributes(int index) const override { return characters().Record(index).Attributes; }
    unsigned short GetLanguage(int index) const override { return characters().Record(index).Language; }
    Brv::CUnicodeString GetLanguageName(int index) const override { return characters().LanguageName(index); }
    CSynthesisCharParams GetSynthesisCharParams(int index) const override;
    wchar_t GetShapeCode(int index) const override { return characters().Record(index).ShapeCode; }
    Brv::CRect GetRect(int index) const override { return characters().Record(index).Rect; }
    int GetBaseLine(int index) const override { return characters().Record(index).BaseLine; }
    unsigned GetColor(int index) const override { return characters().Record(index).Color; }
    unsigned GetClusteredColor(int index) const override { return characters().Record(index).ClusteredColor; }
    int GetPreFontSize(int index) const override { return characters().PreFontSize(index); }
    int GetLetterBinding(int index) const override { return characters().Record(index).LetterBinding; }
    int GetPageStyleId(int index) const override { return characters().StyleIds(index).PageStyleId; }
    void SetPageStyleId(int index, int styleId) override;
    int GetDocumentStyleId(int index) const override { return characters().StyleIds(index).DocumentStyleId; }
    void SetDocumentStyleId(int index, int styleId) override;
    int GetPagePdfStyleId(int index) const override { return characters().PagePdfStyleId(index); }
    void SetPagePdfStyleId(int index, int styleId) override;
    bool GetRedaction(int index) override { return (GetAttributes(index) & RecognizedRedactedAttribute) != 0; }
    void SetRedaction(int index, bool isRedacted) override;
    int GetTrashProbability() const override { return trashProbability; }
    void SetTrashProbability(int probability) override { trashProbability = probability; }

    void Serialize(Brv::CArchive& archive) override;

    // Binds the rarely needed data of the letters to the page; null ends that.
    void Init(const IPageData* pageData) { charParams.Init(pageData, id); }

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    static constexpr unsigned inverted = 0x2;

    Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    GUID sessionId = GUID_NULL;
    TTextType textType = TT_DEFAULT;
    Brv::CUnicodeString text;
    Brv::CObjectArray<CRecognizedTextLine> lines;
    CRecognizedCharParamsStorage charParams;
    CRecognizedTextId id;
    DocumentProcessing::CBlockId blockId;
    int trashProbability = 0;

    const CRecognizedCharParamsArray& characters() const { return charParams.Characters(); }
    CRecognizedCharParamsArray& characters() { return charParams.Characters(); }
    bool isLineOpen() const { return !text.IsEmpty() && text[Length() - 1] != L'\n'; }
    // The line that ends behind the position or holds it; LineCount() at the end of the text.
    int getLineIndex(int position) const;
    void insertCharacter(wchar_t character, const CRecognizedCharParams* params, int index);
    // Puts it into the open line or a new one, which doesn't count it yet.
    CRecognizedTextLine& appendCharacter(wchar_t character, const CRecognizedCharParams* params);
    void moveLinesFrom(int lineIndex);
    void calcBaseLine(CRecognizedTextLine& line) const;
    void loadCharacters(Brv::CArchive& archive);
    bool hasLinesOfText() const;
    void makeLines();
};
