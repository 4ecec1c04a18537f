// A text of a page and its paragraphs: editable like any text, and tied to recognition, character by
// character, and to its place on the page.
#pragma once

#include "Interfaces/DocumentProcessing/Orientation.h"
#include "Text/Content/PageTexts/ITextInlineElement.h"
#include "Text/Model/IAbstractText.h"

class IRecognizedCharParams;
class IRecognizedText;

// The engine gives the values their meaning.
enum TTextRole : int {
    // The role of a new text.
    TR_DEFAULT = 7
};

// All that IAbstractTextParagraph offers stands here again and does the same: see IAbstractText.h.
class ITextParagraph : public virtual Brv::IObject {
public:
    virtual IAbstractTextParagraph* GetAsAbstract() = 0;
    // Whether the paragraph begins on the page before, or goes on on the next one.
    virtual bool HasOverflowedHead() const = 0;
    virtual bool HasOverflowedTail() const = 0;
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;

    // The character of the recognized text that stands at the position, or -1 for one that was not
    // recognized but typed or pasted.
    virtual int GetRecognizedTextPos(int position) const = 0;
    virtual void SetRecognizedTextPos(int position, int recognizedPosition) = 0;
    virtual void SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId) = 0;
    // Null when there is none.
    virtual const IRecognizedText* GetRecognizedText(int position) const = 0;

    virtual unsigned GetPageId(int position) const = 0;
    // Where the position stands in the texts of its page.
    virtual bool GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const = 0;
    virtual int GetColumnNum(int position) const = 0;

    virtual void CopyParamsFrom(const IAbstractTextParagraph* source) = 0;
    virtual const IParagraphStyle* GetParagraphStyle() const = 0;
    virtual void SetParagraphStyle(const IParagraphStyle* style) = 0;
    virtual IParagraphParams* ParagraphParams() = 0;
    virtual unsigned GetOverriddenFields() const = 0;
    virtual void SetOverriddenFields(unsigned fields) = 0;
    virtual IListParams* ListParams() = 0;
    virtual ITabPositions* TabPositions() = 0;
    virtual int GetStartTabPosition(int position) const = 0;
    virtual void SetStartTabPosition(int position, int value) = 0;
    virtual int GetDropCapLength() const = 0;
    virtual void SetDropCapLength(int length) = 0;
    virtual void ChangeRTL(bool isRtl) = 0;
    virtual const ITextLines* Lines() const = 0;
    virtual const Brv::CUnicodeString& Text() const = 0;
    virtual int Length() const = 0;

    virtual void GetCharParams(int position, ICharParams* params) const = 0;
    virtual void GetCharParamsForInsert(int position, ICharParams* params) const = 0;
    virtual void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) = 0;
    // What recognition knows of the character. False, with clean parameters, when it knows nothing.
    virtual bool GetRecognizedCharParams(int position, IRecognizedCharParams* params) const = 0;
    virtual int NextGroup(int position, unsigned fields, unsigned fontFields) const = 0;

    virtual void InsertText(int position, const IAbstractText* text) = 0;
    virtual ITextParagraph* InsertParagraphBreak(int position, const ICharParams* params) = 0;
    virtual void Insert(int position, wchar_t character, const ICharParams* params) = 0;
    virtual void InsertTab(int position, int startTab, const ICharParams* params) = 0;
    virtual ITextInlineElement* InsertInlineElement(int position, TTextInlineElementType type, const ICharParams* params) = 0;
    // Null where none stands, and for a picture that is no longer on the page.
    virtual ITextInlineElement* GetInlineElement(int position) const = 0;
    // The end of the last paragraph stays, unless the text goes on on the next page. An only paragraph that is
    // deleted with its end stays, empty and open: the next paragraph break only ends it.
    virtual void Delete(int position, int count) = 0;
    virtual void ReplaceSymbol(int position, wchar_t character) = 0;

    virtual Brv::CPtr<IHyperlink> GetHyperlink(int position) const = 0;
    virtual void GetHyperlinkRange(int position, int& start, int& length) const = 0;
    virtual void SetHyperlink(int position, int count, const IHyperlink* link) = 0;
    virtual TTextField GetTextField(int position) const = 0;
    virtual const Brv::CUnicodeString& GetTextFieldString(int position) const = 0;
    virtual void GetTextFieldRange(int position, int& start, int& length) const = 0;
    virtual void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) = 0;

    // Each name stands once in a text: setting it takes it from where it was.
    virtual bool FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const = 0;
    virtual void SetBookmark(const Brv::CUnicodeString& name, int position, int length) = 0;
    virtual void DeleteBookmark(const Brv::CUnicodeString& name) = 0;
    virtual void DeleteAllBookmarks() = 0;
    virtual int GetBookmarkCount() const = 0;
    virtual Brv::CUnicodeString GetBookmark(int index) const = 0;

    // The lines from this one on become a paragraph of their own, which is given back.
    virtual ITextParagraph* SplitParagraphByLine(int line) = 0;
    // The next paragraph goes on behind a line break. False when there is none.
    virtual bool MergeParagraphWithNext() = 0;
    virtual TTextRole GetTextRole() const = 0;
    virtual void GetVisualOrder(Brv::CUnicodeString& text, Brv::CArray<int>& order) const = 0;
    // Blackens the characters, and marks the recognized ones behind them; those keep their letters.
    virtual void MakeRedaction(int position, int count) = 0;
};

class IText : public IArray<ITextParagraph> {
public:
    virtual IAbstractText* GetAsAbstract() = 0;
    // What the text was made from; null for one that was not recognized.
    virtual IRecognizedText* GetRecognizedText() const = 0;
    // Whether the text goes on from the page before, or on the next one.
    virtual bool HasOverflowedHead() const = 0;
    virtual bool HasOverflowedTail() const = 0;
    virtual bool IsReadOnly() const = 0;
    virtual ITextParagraph* InsertEmptyParagraph(int index) = 0;
    // Leaves one empty paragraph.
    virtual void Clean() = 0;
    virtual int Find(const ITextParagraph* paragraph) const = 0;
    virtual void Delete(const CTextPos& from, const CTextPos& to) = 0;
    virtual Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const = 0;
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    // The text keeps the object itself. The page is stored with the orientation of the recognized text: set it
    // there, too.
    virtual void SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation) = 0;
    // The index of the paragraph that has it, or -1.
    virtual int FindParagraphWithBookmark(const Brv::CUnicodeString& name) const = 0;
    virtual void SetTextRole(TTextRole role) = 0;
    virtual TTextRole GetTextRole() const = 0;
    virtual bool IsModifiedByUser() const = 0;
    // True ends a text's being read-only.
    virtual void SetModifiedByUser(bool isModified) = 0;
};
