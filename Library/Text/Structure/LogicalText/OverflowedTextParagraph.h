// A paragraph as it is read: one or more paragraphs of page texts, its pieces.
//
//   pieces      a b ¶ | c d | e ¶       "¶" is the end position of a closed paragraph
//   logical     a b ⏎ c d e ¶           the end of a piece inside is a line break, U+2028
//   lines       [ab⏎) [cde)             an open piece goes on in the line of the next one
//
// Positions run through all pieces; each operation finds the pieces that it concerns, and changes
// them. Undo events are theirs. The paragraph parameters are the same in all pieces, but the drop cap
// is the first one's.
//
// Every junction of two pieces has both flags set: the overflowed tail of the first piece and the
// overflowed head of the second.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/Elements/DocumentElement.h"
#include "Text/Content/PageTexts/TextParagraph.h"

class COverflowedText;

class COverflowedTextParagraph :
    public ITextParagraph,
    public IAbstractTextParagraph,
    public IParagraphParamsNotification,
    public ITabPositionsNotification,
    public IListParamsNotification,
    public CDocumentElement {
public:
    COverflowedTextParagraph(COverflowedText* text, CTextParagraph* piece);
    ~COverflowedTextParagraph() override;

    using IAbstractTextParagraph::ListParams;
    using IAbstractTextParagraph::ParagraphParams;
    using IAbstractTextParagraph::TabPositions;

    TDocumentElementType GetDocumentElementType() const override { return DET_PARAGRAPH; }
    int GetColumnNum() const override { return -1; }
    IStreamElementParams* StreamElementParams() override { return nullptr; }

    IAbstractTextParagraph* GetAsAbstract() override { return this; }
    // Whether the paragraph goes on beyond the logical text.
    bool HasOverflowedHead() const override;
    bool HasOverflowedTail() const override;
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override;
    int GetRecognizedTextPos(int position) const override;
    void SetRecognizedTextPos(int position, int recognizedPosition) override;
    void SetRecognizedTextPosAndTextId(int position, int recognizedPosition, CRecognizedTextId textId) override;
    const IRecognizedText* GetRecognizedText(int position) const override;
    unsigned GetPageId(int position) const override;
    bool GetRealTextIdAndRealPosition(int position, CPageElementId& textId, CTextPos& realPosition) const override;
    int GetColumnNum(int position) const override;
    void CopyParamsFrom(const IAbstractTextParagraph* source) override;
    const IParagraphStyle* GetParagraphStyle() const override;
    void SetParagraphStyle(const IParagraphStyle* style) override;
    IParagraphParams* ParagraphParams() override;
    unsigned GetOverriddenFields() const override;
    void SetOverriddenFields(unsigned fields) override;
    IListParams* ListParams() override;
    ITabPositions* TabPositions() override;
    int GetStartTabPosition(int position) const override;
    void SetStartTabPosition(int position, int value) override;
    int GetDropCapLength() const override;
    void SetDropCapLength(int length) override;
    // An internal error: the direction is one of the parameters.
    void ChangeRTL(bool isRtl) override;
    const ITextLines* Lines() const override;
    const Brv::CUnicodeString& Text() const override;
    int Length() const override;
    void GetCharParams(int position, ICharParams* params) const override;
    void GetCharParamsForInsert(int position, ICharParams* params) const override;
    void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) override;
    bool GetRecognizedCharParams(int position, IRecognizedCharParams* params) const override;
    int NextGroup(int position, unsigned fields, unsigned fontFields) const override;
    void InsertText(int position, const IAbstractText* source) override;
    COverflowedTextParagraph* InsertParagraphBreak(int position, const ICharParams* params) override;
    void Insert(int position, wchar_t character, const ICharParams* params) override;
    void InsertTab(int position, int startTab, const ICharParams* params) override;
    ITextInlineElement* InsertInlineElement(int position, TTextInlineElementType type, const ICharParams* params) override;
    ITextInlineElement* GetInlineElement(int position) const override;
    void Delete(int position, int count) override;
    void ReplaceSymbol(int position, wchar_t character) override;
    Brv::CPtr<IHyperlink> GetHyperlink(int position) const override;
    void GetHyperlinkRange(int position, int& start, int& length) const override;
    void SetHyperlink(int position, int count, const IHyperlink* link) override;
    TTextField GetTextField(int position) const override;
    const Brv::CUnicodeString& GetTextFieldString(int position) const override;
    void GetTextFieldRange(int position, int& start, int& length) const override;
    void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) override;
    bool FindBookmarkPos(const Brv::CUnicodeString& name, int& position, int& length) const override;
    void SetBookmark(const Brv::CUnicodeString& name, int position, int length) override;
    void DeleteBookmark(const Brv::CUnicodeString& name) override;
    void DeleteAllBookmarks() override;
    int GetBookmarkCount() const override;
    Brv::CUnicodeString GetBookmark(int index) const override;
    COverflowedTextParagraph* SplitParagraphByLine(int line) override;
    bool MergeParagraphWithNext() override;
    TTextRole GetTextRole() const override;
    void GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const override;
    void MakeRedaction(int position, int count) override;

    // The changes that clients make directly in the paragraph's own parameters, list and tab stops.
    void NotifyBeforeChange(IParagraphParams* changed, unsigned fields) override;
    void NotifyAfterChange(IParagraphParams* changed, unsigned fields) override;
    void NotifyBeforeChange(IListParams* changed) override;
    void NotifyAfterChange(IListParams* changed) override;
    void NotifyBeforeAdd(ITabPositions* changed, int index) override;
    void NotifyAfterAdd(ITabPositions* changed, int index) override;
    void NotifyBeforeDeleteAt(ITabPositions* changed, int index) override;
    void NotifyAfterDeleteAt(ITabPositions* changed, int index) override;
    void NotifyBeforeChangeAll(ITabPositions* changed) override;
    void NotifyAfterChangeAll(ITabPositions* changed) override;
    void NotifyBeforeChange(ITabPositions* changed, int index) override;
    void NotifyAfterChange(ITabPositions* changed, int index) override;

    // The neighbours in the logical text, or null.
    COverflowedTextParagraph* Prev() const;
    COverflowedTextParagraph* Next() const;

    int PieceCount() const { return pieces.Size(); }
    CTextParagraph* Piece(int index) const { return pieces[index]; }
    // The index of the piece, or -1.
    int FindParagraph(const CTextParagraph* piece) const;

private:
    const COwnerLink<COverflowedText> text;
    Brv::CObjectArray<CTextParagraph> pieces;
};
