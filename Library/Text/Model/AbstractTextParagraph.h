// One paragraph of an editable text.
//
//   text           a  b  c            the characters
//   charParams     -  -  -  -         one entry per position; a closed paragraph has one position
//   hyperlinks     -  -  -  -         more than characters, its end, which stands for the
//   startTabs      -  -  -  -         paragraph break
//   textFields     -  -  -  -
//   lines          [0, 3)             their overflowed tail says that the paragraph is open
//   settings       paragraph style, parameters, tab stops, list, drop cap
//
// Every edit goes one way. The public operation checks its arguments and has the text notify its
// listeners before and after; the operation ending in Impl puts an event on the undo stack of
// the text, if there is one, and makes the change. Derived paragraphs with data of their own per
// position override the Impl operations.
//
// An Impl operation that fails leaves every array as long as the text says, and an event that
// undoes no more than what happened. A derived one therefore makes room for its own data before it
// calls the one here.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Model/CharParamsArray.h"
#include "Text/Model/Hyperlink.h"
#include "Text/Model/ParagraphSettings.h"
#include "Text/Model/SparseRuns.h"
#include "Text/Model/TextFieldAndString.h"
#include "Text/Model/TextLines.h"

class CAbstractText;

class CAbstractTextParagraph : public IAbstractTextParagraph, public CParagraphSettings {
public:
    using CTextFields = CSparseRuns<CTextFieldAndString>;
    using CHyperlinks = CSparseRuns<CHyperlink>;

    // Empty and open. It belongs to the text for good, but still has to be inserted there.
    explicit CAbstractTextParagraph(CAbstractText* text);
    CAbstractTextParagraph(const CAbstractTextParagraph&) = delete;
    CAbstractTextParagraph& operator=(const CAbstractTextParagraph&) = delete;

    using IAbstractTextParagraph::ListParams;
    using IAbstractTextParagraph::ParagraphParams;
    using IAbstractTextParagraph::TabPositions;

    void CopyParamsFrom(const IAbstractTextParagraph* source) override;
    const IParagraphStyle* GetParagraphStyle() const override;
    void SetParagraphStyle(const IParagraphStyle* style) override;
    IParagraphParams* ParagraphParams() override { return settings().Params; }
    unsigned GetOverriddenFields() const override { return overriddenFields; }
    void SetOverriddenFields(unsigned fields) override;
    IListParams* ListParams() override { return settings().List; }
    ITabPositions* TabPositions() override { return settings().Tabs; }
    int GetStartTabPosition(int position) const override { return startTabs.GetAt(position); }
    void SetStartTabPosition(int position, int value) override { startTabs.Set(value, position, 1); }
    int GetDropCapLength() const override { return dropCapLength; }
    void SetDropCapLength(int length) override;
    void ChangeRTL(bool isRtl) override;
    const ITextLines* Lines() const override { return lines; }
    const Brv::CUnicodeString& Text() const override { return text; }
    int Length() const override { return text.Length(); }

    void GetCharParams(int position, ICharParams* params) const override;
    void GetCharParamsForInsert(int position, ICharParams* params) const override;
    void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) override;
    int NextGroup(int position, unsigned fields, unsigned fontFields) const override;

    void InsertText(int position, const IAbstractText* source) override;
    IAbstractTextParagraph* InsertParagraphBreak(int position, const ICharParams* params) override;
    void Insert(int position, wchar_t character, const ICharParams* params) override;
    void InsertTab(int position, int startTab, const ICharParams* params) override;
    void Delete(int position, int count) override;
    void ReplaceSymbol(int position, wchar_t character) override;

    Brv::CPtr<IHyperlink> GetHyperlink(int position) const override;
    void GetHyperlinkRange(int position, int& start, int& length) const override;
    void SetHyperlink(int position, int count, const IHyperlink* link) override;
    TTextField GetTextField(int position) const override { return textFields.GetAt(position).Field; }
    const Brv::CUnicodeString& GetTextFieldString(int position) const override { return textFields.GetAt(position).String; }
    void GetTextFieldRange(int position, int& start, int& length) const override;
    void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) override;

    void GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const override;

    void Serialize(Brv::CArchive& archive) override;

    // Whether the paragraph began in a block or on a page before, or goes on behind its text. Only those of
    // page texts do.
    virtual bool HasOverflowedHead() const { return false; }
    virtual bool HasOverflowedTail() const { return false; }
    virtual void SetOverflowedHead(bool) {}
    virtual void SetOverflowedTail(bool) {}
    // All of another paragraph, through its interface alone.
    virtual void InsertTextFromAbstractParagraph(int position, const IAbstractTextParagraph* source);
    // A range of another paragraph of this class.
    virtual void InsertTextFromRealParagraph(int position, const CAbstractTextParagraph* source, int from, int count);
    // A text of one paragraph that holds a copy of the range. None at all leaves it empty and open.
    virtual Brv::CPtr<CAbstractText> GetRealRange(int from, int count) const;
    // Whether copies of several ranges can stand in one paragraph and be told apart again. Not when
    // a derived paragraph has something there that can stand only once in each, as a named place.
    virtual bool CanShareCopies() const { return true; }

    // The changes themselves: undoable, but listeners are the caller's to notify. For the text, for
    // the undo events, and for texts that are put together from paragraphs like this one.
    virtual void CopyParamsFromImpl(const IAbstractTextParagraph* source, bool withDropCap);
    virtual void SetParagraphStyleImpl(const IParagraphStyle* style);
    virtual void SetOverriddenFieldsImpl(unsigned fields);
    // The place for a paragraph class that can change its direction.
    virtual void ChangeRtlImpl(bool isRtl);
    virtual void SetCharParamsImpl(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag);
    // The font styles of the characters move to the new paragraph style.
    virtual void ChangeParagraphStyleInCharParamsImpl(const IParagraphStyle* style);
    virtual void DeleteImpl(int position, int count);
    // A paragraph break closes an open paragraph at its end.
    virtual void InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab);
    virtual void InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source);
    virtual void InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source, int from, int count);
    virtual void ReplaceSymbolImpl(int position, wchar_t character);
    virtual void SetHyperlinkImpl(int position, int count, const IHyperlink* link);
    virtual void SetTextFieldImpl(int position, int count, TTextField field, const Brv::CUnicodeString& string);
    // Blackens the range: the characters are lost, their parameters marked.
    virtual void MakeRedactionImpl(int position, int count);

    // The same, for these alone: the end of a closed paragraph becomes a line break, and a line break
    // at the end of an open one its end.
    void ReplaceParagraphBreakToLineBreak();
    void ReplaceLineBreakToParagraphBreak();
    // For a paragraph that only holds copies: opens it, so that more can follow, with a paragraph
    // break as character in the place of the end. Who copies a range that ends with it gets an end.
    void KeepEndAsCharacter();
    // Fills an empty open paragraph with everything of another one.
    void CopyAbstractParagraph(const IAbstractTextParagraph* source);

    // Notifies, but can't be undone.
    void SetParagraphStyleWhithoutUndo(const IParagraphStyle* style);
    // Puts saved parameters in the place of those from the position on.
    void UpdateCharParamsArray(const CCharParamsArray& source, int position);
    // Without notification or undo, after what became of the storage or its styles.
    void CleanAllStyles();
    void InitStyleStorage();
    void Init();

    // What the drop cap adds to the parameters of a character. A longer paragraph that begins with this one has
    // its drop cap from here, too.
    void FormatDropCap(int position, ICharParams* params) const;
    bool HasParamsOf(const CAbstractTextParagraph& other) const;
    // Takes the memory for so many characters at once.
    void Reserve(int length) { makeTextPrivate(length); }

    // The text that the paragraph belongs to, whether it stands there or was deleted.
    CAbstractText& OwnerText() const { return *owner.Get({ L"Text/AbstractTextParagraph", 3 }); }
    // The number of positions.
    int End() const { return Length() + (IsClosed() ? 1 : 0); }
    bool IsClosed() const { return !lines->HasOverflowedTail(); }
    // As the paragraph names its style, whether or not the storage knows it.
    const CParagraphStyleId& ParagraphStyleId() const { return styleId; }
    const CCharParamsArray& CharParams() const { return charParams; }
    const CHyperlinks& Hyperlinks() const { return hyperlinks; }
    const CTextFields& TextFields() const { return textFields; }

    // Raises an internal error when the data is not as described above.
    virtual void Check() const;

protected:
    // Whether so much of a text is deleted that the rest must not keep the memory of all.
    static bool isMostOf(int deleted, int length)
    {
        // Taking new memory for less costs more than it gives back.
        constexpr int longText = 1000;
        return deleted > length / 2 && (deleted == length || deleted >= longText);
    }
    // Whether the paragraph is still being made: what it holds is undone with its insertion.
    bool isNew() const { return placeInText == notYetInText; }
    // Whether the lines continue those of a block before. Without notification or undo.
    void SetLinesOverflowedHead(bool hasHead) { lines->SetOverflowedHead(hasHead); }

private:
    // Keeps the place of the paragraph in its list.
    friend class CAbstractText;
    class CInsertion;

    // Undo events and clients can hold a paragraph longer than its text lives.
    const COwnerLink<CAbstractText> owner;
    // Where the paragraph stood in its text when it was last looked up there, or one of these.
    static constexpr int leftText = -1;
    static constexpr int notYetInText = -2;
    mutable int placeInText = notYetInText;
    CParagraphStyleId styleId;
    unsigned overriddenFields = 0;
    int dropCapLength = 0;
    CCharParamsArray charParams;
    const Brv::CPtr<CTextLines> lines;
    CHyperlinks hyperlinks;
    CSparseRuns<int, -1> startTabs;
    CTextFields textFields;
    Brv::CUnicodeString text;

    CSettings newSettings() const override { return CSettings(charParams.StyleStorage()); }
    void requireOwnSettings(bool isOwn) const override;
    void beforeSettingsChange(unsigned fields) override;
    void afterSettingsChange(const TSettingsChange& change) override;
    // Nothing, unless the settings are those of a new paragraph, which needs none.
    CSettings releasePlainSettings(const CParagraphParams& plain) const;
    // Holds equal identifiers and tables only once.
    void shareWith(const CAbstractTextParagraph& other);
    bool hasSameSettings(const IAbstractTextParagraph* source) const;
    // Gives the event of a change to the undo stack, if there is one.
    template<class TEvent, class... TArguments>
    void record(TArguments&&... arguments);
    int placeInOwnerText() const;
    const IParagraphStyle* registered(const IParagraphStyle* style) const;
    CParagraphStyleId styleIdFrom(const IAbstractTextParagraph* source) const;

    void requirePosition(int position) const;
    void requireRange(int position, int count) const;
    void requireInsertionPoint(int position) const;
    void requireSource(int position, const IAbstractTextParagraph* source) const;
    bool isEndInCopies(int position) const;
    void requireSourceRange(int position, const CAbstractTextParagraph* source, int from, int count) const;
    bool isSound() const;
    void checkEnd() const;

    void insertRange(int position, const CAbstractTextParagraph& source, int from, int count);
    void insertCharacter(int position, wchar_t character, const ICharParams* params, int startTab);
    void makeTextPrivate(int length);
    void loadOldTextFields(Brv::CArchive& archive, int version);
};

// Where a run of one selected special character ends, or where a text without any comes to the next one.
int NextSpecialCharacter(const Brv::CUnicodeString& text, int position, int end, unsigned fields);
