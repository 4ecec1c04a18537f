// The editable text of a block, a running title or a run of blocks read as one.
//
//   text       paragraph*
//   paragraph  character* end?          the end position stands for the paragraph break
//
// A paragraph is closed when it has its end position, and open when its text goes on in the
// next block. Every position, the end included, has its own character parameters, hyperlink,
// text field and start tab. A text never holds U+000A; U+2028 breaks a line inside a paragraph.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IArray.h"
#include "Text/Formatting/IParagraphStyle.h"
#include "Text/Formatting/ITabPositions.h"
#include "Text/Model/ICharParams.h"
#include "Text/Model/IHyperlink.h"
#include "Text/Model/ITextLines.h"

class IAbstractText;

namespace SpecialSymbols {
inline constexpr wchar_t Tab = 0x0009;
inline constexpr wchar_t ParagraphBreak = 0x000A;
inline constexpr wchar_t LineBreak = 0x2028;
inline constexpr wchar_t Object = 0xFFFC;
} // namespace SpecialSymbols

// The kind of a text field; the engine gives the values from 2 on their meaning.
enum TTextField : int {
    TF_NONE = 0,
    TF_HYPERLINK = 1
};

struct CTextPos {
    int Paragraph = 0;
    int Position = 0;

    bool operator==(const CTextPos&) const = default;
};

class IAbstractTextParagraph : public virtual Brv::IObject {
public:
    virtual void CopyParamsFrom(const IAbstractTextParagraph* source) = 0;
    virtual const IParagraphStyle* GetParagraphStyle() const = 0;
    virtual void SetParagraphStyle(const IParagraphStyle* style) = 0;
    virtual IParagraphParams* ParagraphParams() = 0;
    // The parameters that the paragraph sets itself instead of taking them from its style.
    virtual unsigned GetOverriddenFields() const = 0;
    virtual void SetOverriddenFields(unsigned fields) = 0;
    virtual IListParams* ListParams() = 0;
    virtual ITabPositions* TabPositions() = 0;
    virtual int GetStartTabPosition(int position) const = 0;
    virtual void SetStartTabPosition(int position, int value) = 0;
    // The number of leading characters that form the drop cap.
    virtual int GetDropCapLength() const = 0;
    virtual void SetDropCapLength(int length) = 0;
    // Takes only the direction that the paragraph has: ParagraphParams()->SetRTL() changes it.
    virtual void ChangeRTL(bool isRtl) = 0;
    virtual const ITextLines* Lines() const = 0;
    virtual const Brv::CUnicodeString& Text() const = 0;
    virtual int Length() const = 0;

    virtual void GetCharParams(int position, ICharParams* params) const = 0;
    // What a character inserted at the position would take.
    virtual void GetCharParamsForInsert(int position, ICharParams* params) const = 0;
    // `fields` selects parameters, `fontFields` fields of the formatting; `flag` has no effect. A character
    // without font style takes no formatting. To give it one, create a paragraph style in the document's
    // style storage, set it for the paragraph, and set its BaseFont() here, with CPF_FontStyle.
    virtual void SetCharParams(int position, int count, const ICharParams* params, unsigned fields, unsigned fontFields,
        bool flag) = 0;
    // The end of the positions from this one on in which nothing selected changes.
    virtual int NextGroup(int position, unsigned fields, unsigned fontFields) const = 0;

    virtual void InsertText(int position, const IAbstractText* text) = 0;
    // The new paragraph, or null when the break only closed this one.
    virtual IAbstractTextParagraph* InsertParagraphBreak(int position, const ICharParams* params) = 0;
    // Any character but a tab or a paragraph break.
    virtual void Insert(int position, wchar_t character, const ICharParams* params) = 0;
    // The start tab is the client's own value, kept with the tab; -1 stands for none.
    virtual void InsertTab(int position, int startTab, const ICharParams* params) = 0;
    // Deleting the end position joins the next paragraph; deleting everything removes this one.
    virtual void Delete(int position, int count) = 0;
    virtual void ReplaceSymbol(int position, wchar_t character) = 0;

    // A copy of the link, or null.
    virtual Brv::CPtr<IHyperlink> GetHyperlink(int position) const = 0;
    // The run of equal links around the position: its start and its length.
    virtual void GetHyperlinkRange(int position, int& start, int& length) const = 0;
    // Null removes the link.
    virtual void SetHyperlink(int position, int count, const IHyperlink* link) = 0;
    virtual TTextField GetTextField(int position) const = 0;
    virtual const Brv::CUnicodeString& GetTextFieldString(int position) const = 0;
    virtual void GetTextFieldRange(int position, int& start, int& length) const = 0;
    virtual void SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string) = 0;

    // The text with mirrored characters, and the visual position of each of its characters.
    virtual void GetVisualOrder(Brv::CUnicodeString& text, Brv::CArray<int>& order) const = 0;

    const IParagraphParams* ParagraphParams() const { return const_cast<IAbstractTextParagraph*>(this)->ParagraphParams(); }
    const IListParams* ListParams() const { return const_cast<IAbstractTextParagraph*>(this)->ListParams(); }
    const ITabPositions* TabPositions() const { return const_cast<IAbstractTextParagraph*>(this)->TabPositions(); }
};

// The number of positions of a paragraph: its characters, and the end of a closed one.
inline int FullLength(const IAbstractTextParagraph* paragraph)
{
    return paragraph->Length() + (paragraph->Lines()->HasOverflowedTail() ? 0 : 1);
}

// Class name "Text::AbstractText": a text that stands on no page, to be inserted into others.
class IAbstractText : public IArray<IAbstractTextParagraph> {
public:
    virtual IAbstractTextParagraph* InsertEmptyParagraph(int index) = 0;
    virtual void Clean() = 0;
    // The index of the paragraph object, or -1.
    virtual int Find(const IAbstractTextParagraph* paragraph) const = 0;
    // Ranges exclude the position `to`.
    virtual void Delete(const CTextPos& from, const CTextPos& to) = 0;
    // A copy with a style storage of its own.
    virtual Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const = 0;
};

// The listener of a text. Ranges exclude their end.
//
// An edit can be told in several steps: nobody edits texts, deletes blocks or unloads pages before it has returned.
// Whoever reads the document between them listens with a priority below 0, so that its streams have followed.
class ITextNotification {
public:
    virtual void NotifyBeforeParagraphDelete(IAbstractText*, int /*index*/) {}
    virtual void NotifyAfterParagraphDelete(IAbstractText*, int /*index*/) {}
    virtual void NotifyBeforeParagraphInsert(IAbstractText*, int /*index*/) {}
    virtual void NotifyAfterParagraphInsert(IAbstractText*, int /*index*/) {}
    virtual void NotifyBeforeParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph*, int /*from*/, int /*to*/) {}
    // [from, newEnd) took the place of [from, oldEnd).
    virtual void NotifyAfterParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph*, int /*from*/, int /*newEnd*/,
        int /*oldEnd*/) {}
    virtual void NotifyBeforeParagraphRangeChange(IAbstractText*, IAbstractTextParagraph*, int /*from*/, int /*to*/) {}
    virtual void NotifyAfterParagraphRangeChange(IAbstractText*, IAbstractTextParagraph*, int /*from*/, int /*to*/) {}
    virtual void NotifyBeforeTextParagraphChange(IAbstractText*, IAbstractTextParagraph*) {}
    virtual void NotifyAfterTextParagraphChange(IAbstractText*, IAbstractTextParagraph*) {}
    virtual void NotifyBeforeTextAttributesChanged(IAbstractText*) {}
    virtual void NotifyAfterTextAttributesChanged(IAbstractText*) {}
    virtual void NotifyBeforeParagraphOverflowingChange(IAbstractText*, IAbstractTextParagraph*) {}
    virtual void NotifyAfterParagraphOverflowingChange(IAbstractText*, IAbstractTextParagraph*) {}

protected:
    ~ITextNotification() = default;
};
