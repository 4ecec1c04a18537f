// A paragraph and what its characters carry. With n characters, every store has n entries, but
// for the character parameters with one more, that of the paragraph's end.
//
// There are two kinds of edits. The operations of the interface are whole edits: they tell the
// listeners of the text and can be undone. The others only change the paragraph; the text calls
// them as parts of its own edits.
#pragma once

#include "BrevoObjects/RleArray.h"
#include "Layout/IDAPictures.h"
#include "OldText/CharParamsArray.h"
#include "OldText/DropCapInfo.h"
#include "OldText/IText.h"
#include "OldText/NamedPropertiesStorage.h"
#include "OldText/ParagraphLines.h"
#include "OldText/ParagraphParams.h"

#include <optional>

namespace OldText {

class CText;
class IFontFormattingStyle;

class CParagraph;

// What an edit changes of the paragraph where it begins, besides its characters. Undoing the edit
// gives back just this: whatever else has been set since stays.
struct CParagraphFrame {
    // When the edit changes the large initial.
    std::optional<CDropCapInfo> DropCap;

    // When it divides the paragraph or joins it with others, which can make another object of it. The
    // parameters are the object itself: events before this one hold it.
    Brv::CPtr<CParagraphParams> Params;
    Brv::CUnicodeString Id;
    Brv::CUnicodeString IdAfterEdit;
    // The one that is cut.
    Brv::CPtr<CParagraphLine> Line;

    CParagraphFrame() = default;
    // Of a paragraph that is cut at a position.
    CParagraphFrame(const CParagraph& paragraph, int pos);
    void KeepDropCap(const CParagraph& paragraph);
};

class CParagraph : public IParagraph {
public:
    explicit CParagraph(CText* text);
    CParagraph(CText* text, const CParagraph* source);
    // `count` characters of the source that begin at `from`.
    CParagraph(CText* text, const CParagraph* source, int from, int count);
    COwnerLink<CParagraph> Link() const { return anchor.Link(); }

    IText* ParentText() override;
    IParagraphParams* Params() override { return params; }
    Brv::CUnicodeString GetId() const override { return id; }
    void SetId(const Brv::CUnicodeString& newId) override { id = newId; }
    int GetParagraphStyleId() const override { return paragraphStyleId; }
    void SetParagraphStyleId(int newId) override { paragraphStyleId = newId; }
    CParagraphLines* Lines() override { return lines; }
    Brv::CRect GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    const wchar_t* Text() const override { return text.Ptr(); }
    int Length() const override { return text.Length(); }

    void GetCharParams(int pos, ICharParams* result, const IFontFormattingStyles* styles) const override;
    void SetCharParams(int pos, int count, const ICharParams* newParams, TCharParamsMask mask, bool byUser) override;
    void CleanModifiedByUser(int pos, int count, TCharParamsMask mask) override;
    int NextGroup(int pos, TCharParamsMask mask, const IFontFormattingStyles* styles) const override;

    const CTabCharInfo& TabCharInfo(int pos) const override;
    void Insert(int pos, wchar_t character, const ICharParams* newParams, const IHyperlink* hyperlink) override;
    void InsertTab(int pos, const CTabCharInfo& tab, const ICharParams* newParams) override;
    void ChangeLetterCode(int pos, wchar_t character) override;
    const IDropCapInfo* GetDropCapInfo() const override { return &dropCap; }
    IDropCapInfo* GetDropCapInfo() override { return &dropCap; }

    Brv::CPtr<IHyperlink> GetHyperlink(int pos) const override;
    void GetHyperlinkRange(int pos, int& start, int& count) const override;
    void SetHyperlink(int pos, int count, const IHyperlink* hyperlink) override;

    Brv::CUnicodeString GetBookmarkId(int pos) const override;
    void GetBookmarkIdRange(int pos, int& start, int& count) const override;
    void SetBookmarkId(int pos, int count, const Brv::CUnicodeString& bookmark) override;
    Brv::CUnicodeString GetNamedProperty(Brv::CUnicodeString name, int pos) const override;
    Brv::CUnicodeString GetNamedPropertyRange(Brv::CUnicodeString name, int pos, int& start, int& count) const override;
    void GetNamedPropertyPositions(Brv::CUnicodeString name, Brv::CArray<int>& positions) const override;
    void SetNamedProperty(Brv::CUnicodeString name, int pos, int count, Brv::CUnicodeString value) override;
    void RemoveNamedProperty(Brv::CUnicodeString name, int pos) override;
    void GetNamedPropertiesForSymbol(int pos, Brv::CArray<Brv::CUnicodeString>& names) const override;

    IDARasterPicture* GetPicture(int pos) const override;
    void InsertPicture(int pos, Brv::CPtr<IDARasterPicture> picture) override;
    void GetPictures(Brv::CArray<IDARasterPicture*>& result) override;

    const IWordRecognitionVariants* GetWordRecognitionVariants(int pos) const override;
    Brv::IObject* GetExtendedParagraphInfo() override { return extendedInfo; }
    void SetExtendedParagraphInfo(Brv::CPtr<Brv::IObject> info) override;

    // Parts of the text's edits.
    void Insert(int pos, const IParagraph* source, int from, int count);
    void Insert(int pos, const IParagraph* source) { Insert(pos, source, 0, source->Length()); }
    void Append(const CParagraph* source, bool atStart);
    void Delete(int pos, int count);
    // Cuts the paragraph at a position.
    void Remove(int pos, bool beforePos);
    void ResetDropCap() { dropCap.SetCharsCount(0); }
    void Discard(TCharParamsMask mask);
    void DiscardAllFormatting();
    void CopyFormattingFromStyles(const IFontFormattingStyles* styles);

    // Whether a deletion or a copy of these characters takes the large initial along.
    bool BeginsWithFirstLine(int from, int count) const;

    // Parts of undoing. The characters from a position on give way to those of another paragraph.
    void ReplaceTail(int pos, const CParagraph& source, int from);
    void PutBack(int pos, const CParagraph& characters, const Brv::CArray<CParagraphLines::CLine>& deletedLines);
    void GiveBack(const CParagraphFrame& frame, int pos);

    // Adds the parts above and below a line to two texts. True when anything went below.
    bool SeparateHorz(int y, CText* upper, CText* lower) const;
    void SeparateVert(int x, CText* left, CText* right) const;

    const Brv::CRleArray<CHyperlink>& Hyperlinks() const { return hyperlinks; }
    CCharParamsArray& CharParams() { return charParams; }
    CText* Parent() const;
    int GetFirstCharIndex(const CParagraphLine* line) const;
    void AttachUndoStack(IUndoStack* stack) { params->AttachUndoStack(stack); }
    void ReleaseUndoStack() { params->ReleaseUndoStack(); }
    // When another paragraph has them too.
    void MakeOwnParams() { copyParams(this); }

    // ParagraphArchive.cpp
    void Serialize(Brv::CArchive& archive, int textVersion);
    using IParagraph::Serialize;

    // Raises an internal error when the data is not as described above.
    void Check() const;

private:
    friend CParagraphFrame;

    using CPictures = Brv::CRleArray<Brv::CPtr<IDARasterPicture>>;
    using CTabs = Brv::CRleArray<CTabCharInfo>;

    const COwnerLink<CText> parent;
    Brv::CPtr<CParagraphParams> params;
    Brv::CUnicodeString id;
    int paragraphStyleId = -1;
    Brv::CPtr<CParagraphLines> lines;
    Brv::CRect rect;
    CDropCapInfo dropCap;
    Brv::CRleArray<CHyperlink> hyperlinks;
    CNamedPropertiesStorage namedProperties;
    Brv::CUnicodeString text;
    CCharParamsArray charParams;
    CPictures pictures;
    CTabs tabs;
    Brv::CPtr<Brv::IObject> extendedInfo;
    const COwnerAnchor<CParagraph> anchor{ this };

    void copyParams(const CParagraph* source);
    void insertCharacter(int pos, wchar_t character, const ICharParams* newParams, IDARasterPicture* picture,
        const CTabCharInfo& tab, const CHyperlink& hyperlink);
    void insertDropCap(int pos, const CParagraph* source, int from, int count);
    void insertData(int pos, const CParagraph* source, int from, int count);
    void deleteData(int pos, int count);
    template<class TChange>
    void changeCharParams(int pos, int count, TChange change);
    CTextPos positionAt(int pos) const;
    Brv::CPtr<CParagraph> createParagraph(CText* newParent, int firstLine, int lineCount) const;

    // ParagraphArchive.cpp
    void loadOldTabs(Brv::CArchive& archive, int textVersion);
    void loadOldLinks(Brv::CArchive& archive, int textVersion);
    void fitToText();
    void loadWithoutPictures(Brv::CArchive& archive, int textVersion);
};

} // namespace OldText
