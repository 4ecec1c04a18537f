// A text of a page, made from what was recognized in a block, or for the header or the footer.
//
//   recognizedText   the letters that the paragraphs refer to, character by character
//   orientation      shared with the recognized text: nobody changes the object itself
//   bookmarks        name -> the paragraph that has it; null while no paragraph is there: the first
//                    one inserted gets the name
//
// Inline pictures refer to elements of the storage. From its first one on, the text listens to the
// storage: when a picture is created or deleted, the characters that stand for it are announced as
// changed. A text of a block keeps silent while the storage doesn't have it.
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
    // Null after the storage has gone, and with it the page that the recognized text reads from.
    IRecognizedText* GetRecognizedText() const override { return LinkToStorage().IsBroken() ? nullptr : recognizedText.Ptr(); }
    bool HasOverflowedHead() const override { return hasFlag(overflowedHead); }
    bool HasOverflowedTail() const override { return hasFlag(overflowedTail); }
    bool IsReadOnly() const override { return hasFlag(readOnly); }
    // Before one that began in an earlier text, the paragraph stands alone; behind one that goes on, it does so
    // now.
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
    // As a text has none that was loaded with a recognized text without one.
    void ClearTextOrientation();
    int FindParagraphWithBookmark(const Brv::CUnicodeString& name) const override;
    void SetTextRole(TTextRole newRole) override;
    TTextRole GetTextRole() const override { return role; }
    bool IsModifiedByUser() const override { return hasFlag(modifiedByUser); }
    void SetModifiedByUser(bool isModified) override;

    TPageElementType GetPageElementType() const override { return PET_TEXT; }
    void SetColumnNum(int column) override;

    void Serialize(Brv::CArchive& archive) override;

    // A text of a page asks the storage, also when it was deleted: undo events hold it then, and it must not
    // hold their stack.
    IUndoStack* GetUndoStack() const override;
    void RecordLikeStorage() { recordsLikeStorage = true; }

    void NotifyBeforeDeletePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyAfterDeletePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyBeforeCreatePageElement(ITextStorage* sender, CPageElementId element) override;
    void NotifyAfterCreatePageElement(ITextStorage* sender, CPageElementId element) override;

    void InsertParagraphImpl(CAbstractTextParagraph* paragraph, int index) override;
    void DeleteParagraphImpl(int index) override;
    CTextParagraph* CreateParagraph() override;

    // For the list of a block's texts. Appends the source's paragraphs from this one on.
    void MoveParagraphsFrom(CText* source, int from);
    // The paragraph at the index now follows the one before it in one text: if it went on from there, they become
    // one.
    void CloseJunction(int index);
    // Of the paragraphs before this one, and of those from this one on; -1 when none has one.
    int GetMaxRecognizedPos(int end) const;
    int GetMinRecognizedPos(int first) const;

    // For the paragraphs. Registering takes the name from the paragraph that had it; it can't fail
    // once there is room for the name.
    void MakeRoomForBookmark(const Brv::CUnicodeString& name) { bookmarks.GetOrCreateValue(name); }
    void RegisterBookmark(const Brv::CUnicodeString& name, CTextParagraph* paragraph);
    // Only if it is that paragraph's.
    void UnregisterBookmark(const Brv::CUnicodeString& name, const CTextParagraph* paragraph);
    // Null when no paragraph has it.
    CTextParagraph* FindBookmark(const Brv::CUnicodeString& name) const;
    CRecognizedTextId GetRecognizedTextId() const;
    // An inline picture came into the text.
    void ListenToStorage();
    // An empty text to copy ranges into. It never listens to the storage.
    Brv::CPtr<CText> CreateForCopies() const { return new CText(*this, TListening::Never); }

    // For the page structure, which joins texts over pages: neither notifies nor can be undone.
    void SetOverflowedHead(bool hasHead) { setFlag(overflowedHead, hasHead); }
    void SetOverflowedTail(bool hasTail) { setFlag(overflowedTail, hasTail); }

    // Raises an internal error when the data is not as described above, or that of a paragraph is
    // not as described there.
    void Check() const;

private:
    enum class TListening { NotYet, Yes, Never };
    using TSendInlineElementChange = void (CTextParagraph::*)(const CPageElementId&);

    static constexpr unsigned overflowedHead = 0x1;
    static constexpr unsigned overflowedTail = 0x2;
    static constexpr unsigned readOnly = 0x4;
    static constexpr unsigned modifiedByUser = 0x8;

    Brv::CPtr<IRecognizedText> recognizedText;
    Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    TTextRole role = TR_DEFAULT;
    Brv::CMap<Brv::CUnicodeString, CTextParagraph*> bookmarks;
    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    TListening listening = TListening::NotYet;
    bool recordsLikeStorage = false;

    // Empty, with the same storage and recognized text, and without identifiers.
    CText(const CText& model, TListening listening);
    bool hasFlag(unsigned flag) const { return (flags & flag) != 0; }
    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
    void cleanOrientation();
    void bindRecognizedText(const CRecognizedTextId& id);
    bool isInStorage() const;
    void sendInlineElementChange(const ITextStorage* sender, const CPageElementId& element, TSendInlineElementChange send);
    // Notifies of a change of how the text stands on its page, with an event for the undo stack.
    template<class T>
    void changeParam(T& param, const T& value);
};
