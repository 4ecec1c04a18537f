// A text of a page, made from what was recognized in a block, or for the header or the footer.
//
//   recognizedText   the letters that the paragraphs refer to, character by character
//   orientation      shared with the recognized text: nobody changes the object itself
//   bookmarks        name -> index of the paragraph that has it. -1 while no paragraph is there: the
//                    next one inserted gets the name
//
// Inline pictures refer to elements of the storage. The text listens to the storage for them: when
// one is created or deleted, the characters that stand for it are announced as changed. A text that
// is removed from the storage itself keeps silent until it returns (isDetached).
#pragma once

#include "BrevoObjects/Map.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Content/ITextStorage.h"
#include "Text/Content/PageTexts/TextParagraph.h"
#include "Text/Content/Recognition/IRecognizedText.h"
#include "Text/Model/AbstractText.h"

class CText :
    public IText,
    public CAbstractText,
    public CPageElement,
    public ITextLayoutParams,
    public ITextStorageNotification {
public:
    // To be loaded.
    explicit CText(CTextStorage* storage);
    // Both may be null. It still has to be entered into the storage.
    CText(CTextStorage* storage, IRecognizedText* recognizedText);
    ~CText() override;

    using CAbstractText::Find;

    int Count() const override { return CAbstractText::Count(); }
    CTextParagraph* Item(int index) override;
    CAbstractText* GetAsAbstract() override { return this; }
    IRecognizedText* GetRecognizedText() const override { return recognizedText; }
    bool HasOverflowedHead() const override { return hasFlag(overflowedHead); }
    bool HasOverflowedTail() const override { return hasFlag(overflowedTail); }
    bool IsReadOnly() const override { return hasFlag(readOnly); }
    CTextParagraph* InsertEmptyParagraph(int index) override;
    void Clean() override;
    int Find(const ITextParagraph* paragraph) const override;
    int Find(const CTextParagraph* paragraph) const { return CAbstractText::Find(paragraph); }
    // Everything up to the end of a text leaves its last end position, unless the text goes on.
    void Delete(const CTextPos& from, const CTextPos& to) override;
    Brv::CPtr<IAbstractText> GetRange(const CTextPos& from, const CTextPos& to) const override
    {
        return CAbstractText::GetRange(from, to);
    }
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return orientation; }
    void SetTextOrientation(const DocumentProcessing::ITextOrientation* newOrientation) override;
    void ClearTextOrientation() override;
    int FindParagraphWithBookmark(const Brv::CUnicodeString& name) const override;
    void SetTextRole(TTextRole newRole) override;
    TTextRole GetTextRole() const override { return role; }
    bool IsModifiedByUser() const override { return hasFlag(modifiedByUser); }
    void SetModifiedByUser(bool isModified) override;

    TPageElementType GetPageElementType() const override { return PET_TEXT; }
    int GetColumnNum() const override { return CPageElement::GetColumnNum(); }
    void SetColumnNum(int column) override;

    void Serialize(Brv::CArchive& archive) override;

    void NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block) override;
    void NotifyBeforeDeletePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyAfterDeletePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyBeforeCreatePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyBeforeDeleteAll(ITextStorage* sender) override;
    void NotifyAfterLoadFromArchive(ITextStorage* sender) override;
    void NotifyBeforeDeleteStorage(ITextStorage* sender) override;

    void InsertParagraphImpl(CAbstractTextParagraph* paragraph, int index) override;
    void DeleteParagraphImpl(int index) override;
    CTextParagraph* CreateParagraph() override;

    // For the list of a block's texts. Appends the source's paragraphs from this one on.
    void MoveParagraphsFrom(CText* source, int from);
    // Of all paragraphs; -1 when none has one.
    int GetMaxRecognizedPos() const;
    int GetMinRecognizedPos() const;

    // For the paragraphs. Registering takes the name from the paragraph that had it.
    void RegisterBookmark(const Brv::CUnicodeString& name, int paragraphIndex);
    // Only if it is that paragraph's.
    void UnregisterBookmark(const Brv::CUnicodeString& name, int paragraphIndex);
    CRecognizedTextId GetRecognizedTextId() const;

    // For the page structure, which joins texts over pages: neither notifies nor can be undone.
    void SetOverflowedHead(bool hasHead) { setFlag(overflowedHead, hasHead); }
    void SetOverflowedTail(bool hasTail) { setFlag(overflowedTail, hasTail); }

    // Raises an internal error when the data is not as described above, or that of a paragraph is
    // not as described there.
    void Check() const;

private:
    static constexpr unsigned overflowedHead = 0x1;
    static constexpr unsigned overflowedTail = 0x2;
    static constexpr unsigned readOnly = 0x4;
    static constexpr unsigned modifiedByUser = 0x8;

    Brv::CPtr<IRecognizedText> recognizedText;
    Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    TTextRole role = TR_DEFAULT;
    Brv::CMap<Brv::CUnicodeString, int> bookmarks;
    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    bool isDetached = false;

    bool hasFlag(unsigned flag) const { return (flags & flag) != 0; }
    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
    void cleanOrientation();
    // Whether the storage has this text under its identifier.
    bool isInStorage() const;
    void requireSender(const ITextStorage* sender) const;
    // Notifies of a change of how the text stands on its page, with an event for the undo stack.
    template<class TChange>
    void changeLayoutParams(TChange change);
};
