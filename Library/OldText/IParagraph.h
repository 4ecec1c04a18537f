// One paragraph of the earlier text model: characters, and beside them what each one carries.
//
// Four characters have a meaning of their own: U+FFFC an inline picture, U+0009 a tab, U+2028 a
// line break inside the paragraph; U+0000 is never there. The position after the last character
// is the paragraph's end, which has formatting too.
#pragma once

#include "OldText/Hyperlink.h"
#include "OldText/ICharParams.h"
#include "OldText/IParagraphLines.h"
#include "OldText/IParagraphParams.h"

class IDARasterPicture;

namespace OldText {

class IFontFormattingStyles;
class IText;

enum TSpecialCharacter : wchar_t {
    SC_Tab = 0x0009,
    SC_LineBreak = 0x2028,
    SC_Picture = 0xFFFC
};

// What a tab character carries. Records are equal when the last two values are.
struct CTabCharInfo {
    int Value1 = 0;
    int Value2 = 0;
    // Archives keep 16 bits.
    wchar_t Character = 0;
    int Value4 = 0;

    bool operator==(const CTabCharInfo& other) const { return Character == other.Character && Value4 == other.Value4; }
    void Serialize(Brv::CArchive& archive);
};

// The characters of a large initial, each with its formatting.
class IDropCapInfo {
public:
    virtual ICharParams* GetCharParams(int index) = 0;
    virtual const ICharParams* GetCharParams(int index) const = 0;
    virtual int GetCharsCount() const = 0;
    // New characters are copies of the last one.
    virtual void SetCharsCount(int count) = 0;
    virtual void CopyFrom(const IDropCapInfo* source) = 0;

protected:
    ~IDropCapInfo() = default;
};

class IParagraph : public virtual Brv::IObject {
public:
    virtual IText* ParentText() = 0;
    virtual IParagraphParams* Params() = 0;
    virtual Brv::CUnicodeString GetId() const = 0;
    virtual void SetId(const Brv::CUnicodeString& id) = 0;
    virtual int GetParagraphStyleId() const = 0;
    virtual void SetParagraphStyleId(int id) = 0;
    virtual IParagraphLines* Lines() = 0;
    virtual Brv::CRect GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual const wchar_t* Text() const = 0;
    virtual int Length() const = 0;

    // With styles, the font style of the character gives what the user hasn't set.
    virtual void GetCharParams(int pos, ICharParams* params, const IFontFormattingStyles* styles) const = 0;
    // The range may cover the end of the paragraph.
    virtual void SetCharParams(int pos, int count, const ICharParams* params, TCharParamsMask mask, bool byUser) = 0;
    virtual void CleanModifiedByUser(int pos, int count, TCharParamsMask mask) = 0;
    // The end of the characters from `pos` on that have the same selected parameters.
    virtual int NextGroup(int pos, TCharParamsMask mask, const IFontFormattingStyles* styles) const = 0;

    virtual const CTabCharInfo& TabCharInfo(int pos) const = 0;
    // Any character but a picture; a tab gets a default record. A null link is an empty one.
    virtual void Insert(int pos, wchar_t character, const ICharParams* params, const IHyperlink* hyperlink) = 0;
    virtual void InsertTab(int pos, const CTabCharInfo& tab, const ICharParams* params) = 0;
    // Nobody is told, and nothing can be undone. Pictures stay what they are.
    virtual void ChangeLetterCode(int pos, wchar_t character) = 0;
    virtual const IDropCapInfo* GetDropCapInfo() const = 0;
    virtual IDropCapInfo* GetDropCapInfo() = 0;

    // A copy; null without a link.
    virtual Brv::CPtr<IHyperlink> GetHyperlink(int pos) const = 0;
    virtual void GetHyperlinkRange(int pos, int& start, int& count) const = 0;
    virtual void SetHyperlink(int pos, int count, const IHyperlink* hyperlink) = 0;

    // Bookmarks are the named property "Bookmark".
    virtual Brv::CUnicodeString GetBookmarkId(int pos) const = 0;
    virtual void GetBookmarkIdRange(int pos, int& start, int& count) const = 0;
    virtual void SetBookmarkId(int pos, int count, const Brv::CUnicodeString& id) = 0;
    // See NamedPropertiesStorage.h.
    virtual Brv::CUnicodeString GetNamedProperty(Brv::CUnicodeString name, int pos) const = 0;
    virtual Brv::CUnicodeString GetNamedPropertyRange(Brv::CUnicodeString name, int pos, int& start, int& count) const = 0;
    virtual void GetNamedPropertyPositions(Brv::CUnicodeString name, Brv::CArray<int>& positions) const = 0;
    virtual void SetNamedProperty(Brv::CUnicodeString name, int pos, int count, Brv::CUnicodeString value) = 0;
    virtual void RemoveNamedProperty(Brv::CUnicodeString name, int pos) = 0;
    virtual void GetNamedPropertiesForSymbol(int pos, Brv::CArray<Brv::CUnicodeString>& names) const = 0;

    virtual IDARasterPicture* GetPicture(int pos) const = 0;
    virtual void InsertPicture(int pos, Brv::CPtr<IDARasterPicture> picture) = 0;
    // Adds them to the array; one picture that stands at adjacent positions comes once.
    virtual void GetPictures(Brv::CArray<IDARasterPicture*>& pictures) = 0;

    // Held by the paragraph alone: the pointer is good until the paragraph changes.
    virtual const IWordRecognitionVariants* GetWordRecognitionVariants(int pos) const = 0;
    virtual Brv::IObject* GetExtendedParagraphInfo() = 0;
    virtual void SetExtendedParagraphInfo(Brv::CPtr<Brv::IObject> info) = 0;
};

} // namespace OldText
