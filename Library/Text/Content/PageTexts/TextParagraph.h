// A paragraph of a page text: a paragraph of any text, with three more values for each position.
//
//   text                  a  b  c  ¶        the paragraph below this one, with its parameters
//   recognizedPositions   0  1 -1  2        where the character stands in its recognized text
//   recognizedTextIds     r  r  r  r        which text that is, when the page text has none itself
//   inlineElements        -  -  -  -        the object that stands for the character
//
//   bookmarks             named ranges; the text knows which paragraph has each name
//
// Each has as many entries as the paragraph has positions. Edits reach them through the operations
// ending in Impl, whoever began the edit.
//
// Bookmarks that clients set can't be undone. But when an edit moves, cuts or takes one, undoing the
// edit puts it back.
//
// The two flags say that the paragraph began in a block before, or goes on in the next one, on this page
// or another. They are not the overflowed tail of the lines, which says that the paragraph is open.
#pragma once

#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/PageTexts/TextInlineElements.h"
#include "Text/Model/AbstractTextParagraph.h"
#include "Text/Model/Bookmarks.h"

class CText;

class CTextParagraph : public ITextParagraph, public CAbstractTextParagraph {
public:
    explicit CTextParagraph(CText* owner);

    using CAbstractTextParagraph::ListParams;
    using CAbstractTextParagraph::ParagraphParams;
    using CAbstractTextParagraph::TabPositions;

    // The page, and what was recognized.
    CAbstractTextParagraph* GetAsAbstract() override { return this; }
    bool HasOverflowedHead() const override { return (flags & overflowedHead) != 0; }
    bool HasOverflowedTail() const override { return (flags & overflowedTail) != 0; }
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override;
    int GetRecognizedTextPos(int position) const override;
    void SetRecognizedTextPos(int position, int recognizedPosition) override;
    void SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId) override;
    const IRecognizedText* GetRecognizedText(int position) const override { return getRecognizedTextRW(position); }
    unsigned GetPageId(int position) const override;
    bool GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const override;
    int GetColumnNum(int position) const override;
    bool GetRecognizedCharParams(int position, IRecognizedCharParams* params) const override;
    TTextRole GetTextRole() const override;
    void MakeRedaction(int position, int count) override;

    // What differs from other paragraphs.
    ITextInlineElement* InsertInlineElement(int position, TTextInlineElementType type, const ICharParams* params) override;
    ITextInlineElement* GetInlineElement(int position) const override;
    void Delete(int position, int count) override;
    bool FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const override;
    void SetBookmark(const Brv::CUnicodeString& name, int position, int length) override;
    void DeleteBookmark(const Brv::CUnicodeString& name) override;
    void DeleteAllBookmarks() override;
    int GetBookmarkCount() const override;
    Brv::CUnicodeString GetBookmark(int index) const override;
    CTextParagraph* SplitParagraphByLine(int line) override;
    bool MergeParagraphWithNext() override;

    // The same as in any paragraph.
    void CopyParamsFrom(const IAbstractTextParagraph* source) override { CAbstractTextParagraph::CopyParamsFrom(source); }
    const IParagraphStyle* GetParagraphStyle() const override { return CAbstractTextParagraph::GetParagraphStyle(); }
    void SetParagraphStyle(const IParagraphStyle* style) override { CAbstractTextParagraph::SetParagraphStyle(style); }
    IParagraphParams* ParagraphParams() override { return CAbstractTextParagraph::ParagraphParams(); }
    unsigned GetOverriddenFields() const override { return CAbstractTextParagraph::GetOverriddenFields(); }
    void SetOverriddenFields(unsigned fields) override { CAbstractTextParagraph::SetOverriddenFields(fields); }
    IListParams* ListParams() override { return CAbstractTextParagraph::ListParams(); }
    ITabPositions* TabPositions() override { return CAbstractTextParagraph::TabPositions(); }
    int GetStartTabPosition(int position) const override { return CAbstractTextParagraph::GetStartTabPosition(position); }
    void SetStartTabPosition(int position, int value) override { CAbstractTextParagraph::SetStartTabPosition(position, value); }
    int GetDropCapLength() const override { return CAbstractTextParagraph::GetDropCapLength(); }
    void SetDropCapLength(int length) override { CAbstractTextParagraph::SetDropCapLength(length); }
    void ChangeRTL(bool isRtl) override { CAbstractTextParagraph::ChangeRTL(isRtl); }
    const ITextLines* Lines() const override { return CAbstractTextParagraph::Lines(); }
    const Brv::CUnicodeString& Text() const override { return CAbstractTextParagraph::Text(); }
    int Length() const override { return CAbstractTextParagraph::Length(); }
    void GetCharParams(int position, ICharParams* params) const override
    {
        CAbstractTextParagraph::GetCharParams(position, params);
    }
    void GetCharParamsForInsert(int position, ICharParams* params) const override
    {
        CAbstractTextParagraph::GetCharParamsForInsert(position, params);
    }
    void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) override
    {
        CAbstractTextParagraph::SetCharParams(position, count, params, fields, fontFields, flag);
    }
    int NextGroup(int position, unsigned fields, unsigned fontFields) const override
    {
        return CAbstractTextParagraph::NextGroup(position, fields, fontFields);
    }
    void InsertText(int position, const IAbstractText* source) override { CAbstractTextParagraph::InsertText(position, source); }
    CTextParagraph* InsertParagraphBreak(int position, const ICharParams* params) override;
    void Insert(int position, wchar_t character, const ICharParams* params) override
    {
        CAbstractTextParagraph::Insert(position, character, params);
    }
    void InsertTab(int position, int startTab, const ICharParams* params) override
    {
        CAbstractTextParagraph::InsertTab(position, startTab, params);
    }
    void ReplaceSymbol(int position, wchar_t character) override
    {
        CAbstractTextParagraph::ReplaceSymbol(position, character);
    }
    Brv::CPtr<IHyperlink> GetHyperlink(int position) const override { return CAbstractTextParagraph::GetHyperlink(position); }
    void GetHyperlinkRange(int position, int& start, int& length) const override
    {
        CAbstractTextParagraph::GetHyperlinkRange(position, start, length);
    }
    void SetHyperlink(int position, int count, const IHyperlink* link) override
    {
        CAbstractTextParagraph::SetHyperlink(position, count, link);
    }
    TTextField GetTextField(int position) const override { return CAbstractTextParagraph::GetTextField(position); }
    const Brv::CUnicodeString& GetTextFieldString(int position) const override
    {
        return CAbstractTextParagraph::GetTextFieldString(position);
    }
    void GetTextFieldRange(int position, int& start, int& length) const override
    {
        CAbstractTextParagraph::GetTextFieldRange(position, start, length);
    }
    void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) override
    {
        CAbstractTextParagraph::SetTextField(position, count, field, string);
    }
    void GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const override
    {
        CAbstractTextParagraph::GetVisualOrder(visualText, order);
    }

    void Serialize(Brv::CArchive& archive) override;

    // A page text that holds a copy of the range, places in the recognized text included. The storage
    // doesn't know it.
    Brv::CPtr<CAbstractText> GetRealRange(int from, int count) const override;
    // A name can stand only once in a paragraph.
    bool CanShareCopies() const override { return GetBookmarkCount() == 0; }

    // An object that stood there goes with its character.
    void ReplaceSymbolImpl(int position, wchar_t character) override;
    void DeleteImpl(int position, int count) override;
    void InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab) override;
    void InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source) override;
    void InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source, int from, int count) override;

    using CAbstractTextParagraph::SetLinesOverflowedHead;

    // For the text, for the undo events and for the page structure.
    CText& Owner() const;
    // Only paragraphs that are written in one direction can be one.
    bool HasOrientationOf(const CTextParagraph& other) const;
    void SetOverflowedHead(bool hasHead) override { setFlag(overflowedHead, hasHead); }
    void SetOverflowedTail(bool hasTail) override { setFlag(overflowedTail, hasTail); }
    // Whether this paragraph goes on in the next one: both have a flag for it.
    void SetGoesOnIn(CTextParagraph* next, bool goesOn)
    {
        SetOverflowedTail(goesOn);
        next->SetOverflowedHead(goesOn);
    }
    // Undoable, without notification.
    void SetInlineElementImpl(int position, CTextInlineElement* element);
    // The marks in the recognized texts alone. Undoable, without notification.
    void SetRedactionFlagToRecTextImpl(int position, int count, bool isRedacted);
    // In the paragraph alone: the text does not learn of it.
    void SetBookmarkImpl(const Brv::CUnicodeString& name, int position, int length)
    {
        bookmarks.AddBookmark(name, position, length);
    }
    void ReserveBookmarks(int count) { bookmarks.Reserve(count); }
    void DeleteBookmarkImpl(const Brv::CUnicodeString& name) { bookmarks.DeleteBookmark(name); }
    const CBookmarks& Bookmarks() const { return bookmarks; }
    // The recognized text that the position refers to, if the page text has none itself.
    const CRecognizedTextId& GetRecognizedTextId(int position) const { return recognizedTextIds.GetAt(position); }
    // Of the positions that have one; -1 when none has.
    int GetMaxRecognizedPos() const;
    int GetMinRecognizedPos() const;
    // A change of the picture is a change of the characters that stand for it.
    void SendNotifyBeforeInlineElementChange(const CPageElementId& pictureId);
    void SendNotifyAfterInlineElementChange(const CPageElementId& pictureId);

    // Raises an internal error when the data is not as described above.
    void Check() const override;

private:
    static constexpr unsigned overflowedHead = 0x1;
    static constexpr unsigned overflowedTail = 0x2;

    using CInlineElementPtr = Brv::CPtr<CTextInlineElement>;
    using TSendRangeChange = void (CAbstractText::*)(IAbstractTextParagraph*, int, int);

    Brv::CArray<int> recognizedPositions;
    CSparseRuns<CRecognizedTextId> recognizedTextIds;
    CSparseRuns<CInlineElementPtr> inlineElements;
    CBookmarks bookmarks;
    unsigned flags = 0;

    IRecognizedText* getRecognizedTextRW(int position) const;
    bool hasRedaction(int position, bool isRedacted) const;
    void setRedaction(int start, int end, bool isRedacted);
    void setFlag(unsigned flag, bool isSet);
    // `insertData` gives the new positions their values here, then `insertCharacters` makes them.
    template<class TInsertData, class TInsertCharacters>
    void insertPositions(int position, int count, TInsertData insertData, TInsertCharacters insertCharacters);
    // Of characters that were never recognized.
    template<class TInsertCharacters>
    void insertPlainPositions(int position, int count, const CInlineElementPtr& element, TInsertCharacters insertCharacters);
    void insertDataOf(const CTextParagraph& source, int position, int from, int count);
    void recordBookmark(const Brv::CUnicodeString& name) const;
    void sendInlineElementChange(const CPageElementId& pictureId, TSendRangeChange send);
    void loadOldRecognizedPositions(Brv::CArchive& archive);
    void loadOldInlineElements(Brv::CArchive& archive);
    void bindInlineElements();
    void matchDataToPositions();
};
