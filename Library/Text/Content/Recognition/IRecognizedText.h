// What was recognized in one block: its letters in lines, and what recognition knows of each.
//
//   text = (letter* "\n")* letter*         only the last line may still be open
//
// The recognizer builds it letter by letter. It is also an IPropertySet. Page texts are made from it
// and refer to its letters by their places, so it only grows.
//
// Redaction marks letters and keeps them: Text() and the variants still hold what was blackened.
#pragma once

#include "Interfaces/DocumentProcessing/BlockId.h"
#include "Interfaces/DocumentProcessing/Orientation.h"
#include "ObjectLibrary/Guid.h"
#include "Text/Content/PageElementIdentifiers.h"
#include "Text/Content/Recognition/IRecognizedCharParams.h"

// The recognizer gives the other values their meaning.
enum TTextType : int {
    TT_DEFAULT = 0
};

class IRecognizedTextLine : public IBinaryAttributes {
public:
    // Around its letters.
    virtual const Brv::CRect& GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual int GetBaseLine() const = 0;
    virtual void SetBaseLine(int baseLine) = 0;
    virtual int GetFirstCharIndex() const = 0;
    // With the "\n" that ends it.
    virtual int GetCharactersCount() const = 0;
};

class IRecognizedText : public virtual Brv::IObject {
public:
    virtual CRecognizedTextId GetId() const = 0;
    virtual DocumentProcessing::CBlockId GetBlockId() const = 0;
    // These two do nothing.
    virtual void SeparateHorz(int position, Brv::CPtr<IRecognizedText>& first, Brv::CPtr<IRecognizedText>& second) const = 0;
    virtual void SeparateVert(int position, Brv::CPtr<IRecognizedText>& first, Brv::CPtr<IRecognizedText>& second) const = 0;

    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    // Keeps the object itself. It must be defined.
    virtual void SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation) = 0;
    virtual bool IsInverted() const = 0;
    virtual void SetInverted(bool isInverted) = 0;
    virtual const GUID& GetRecognitionSessionId() const = 0;
    virtual void SetRecognitionSessionId(const GUID& id) = 0;

    virtual const Brv::CUnicodeString& Text() const = 0;
    virtual int Length() const = 0;
    virtual int LineCount() const = 0;
    virtual IRecognizedTextLine* Line(int index) = 0;
    virtual void GetCharParams(int index, IRecognizedCharParams* params) const = 0;
    virtual void SetCharParams(int index, const IRecognizedCharParams* params) = 0;
    // Whether the letter shares its rectangle with one beside it.
    virtual bool IsLigature(int index) const = 0;
    virtual void GetRect(int index, Brv::CRect& rect) const = 0;
    // Appends those that are not empty.
    virtual void GetAllSymbolRects(Brv::CArray<Brv::CRect>& rects) const = 0;

    // Each takes a CRecognizedCharParams, and changes nothing when it refuses its arguments. Letters
    // are added at the end, and inserted before another character.
    virtual void AddLetter(wchar_t letter, const IRecognizedCharParams* params) = 0;
    virtual void InsertLetter(wchar_t letter, const IRecognizedCharParams* params, int index) = 0;
    virtual void ReplaceLetter(wchar_t letter, const IRecognizedCharParams* params, int index) = 0;
    // An empty line, before the one that begins there or at the end.
    virtual void InsertLine(const IRecognizedCharParams* params, int index) = 0;
    virtual void CloseLine(const IRecognizedCharParams* params) = 0;

    virtual TTextType GetTextType() const = 0;
    virtual void SetTextType(TTextType type) = 0;

    // Single values of a character, without the exchange object.
    virtual unsigned GetAttributes(int index) const = 0;
    virtual unsigned short GetLanguage(int index) const = 0;
    virtual Brv::CUnicodeString GetLanguageName(int index) const = 0;
    virtual CSynthesisCharParams GetSynthesisCharParams(int index) const = 0;
    virtual wchar_t GetShapeCode(int index) const = 0;
    virtual Brv::CRect GetRect(int index) const = 0;
    virtual int GetBaseLine(int index) const = 0;
    virtual unsigned GetColor(int index) const = 0;
    virtual unsigned GetClusteredColor(int index) const = 0;
    virtual int GetPreFontSize(int index) const = 0;
    virtual int GetLetterBinding(int index) const = 0;
    virtual int GetPageStyleId(int index) const = 0;
    virtual void SetPageStyleId(int index, int id) = 0;
    virtual int GetDocumentStyleId(int index) const = 0;
    virtual void SetDocumentStyleId(int index, int id) = 0;
    virtual int GetPagePdfStyleId(int index) const = 0;
    virtual void SetPagePdfStyleId(int index, int id) = 0;
    virtual bool GetRedaction(int index) = 0;
    virtual void SetRedaction(int index, bool isRedacted) = 0;

    virtual int GetTrashProbability() const = 0;
    virtual void SetTrashProbability(int probability) = 0;
};
