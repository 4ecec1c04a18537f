// Pictures, entry fields and check marks that stand in the flow of a text.
//
//   TIE_PICTURE      the identifier of a picture on the same page, found in the page's storage
//   TIE_ENTRY_FIELD  entry-field parameters of its own
//   TIE_CHECK_MARK   check-mark parameters of its own
//
// The parameters of a type exist exactly while the element is of that type.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/PageTexts/ITextInlineElement.h"

class CTextStorage;

class CEntryFieldParams : public IEntryFieldParams {
public:
    TEntryFieldUnderlineType GetUnderlineType() const override { return underlineType; }
    void SetUnderlineType(TEntryFieldUnderlineType type) override { underlineType = type; }
    int GetStartPos() const override { return startPos; }
    void SetStartPos(int position) override { startPos = position; }
    int GetLength() const override { return length; }
    void SetLength(int newLength) override { length = newLength; }

    void Serialize(Brv::CArchive& archive) override;

private:
    TEntryFieldUnderlineType underlineType = EFU_DEFAULT;
    int startPos = -1;
    int length = -1;
};

class CCheckMarkParams : public ICheckMarkParams {
public:
    int GetSize() const override { return size; }
    void SetSize(int newSize) override { size = newSize; }

    void Serialize(Brv::CArchive& archive) override;

private:
    int size = -1;
};

class CTextInlineElement : public ITextInlineElement {
public:
    TTextInlineElementType GetType() const override { return type; }
    IPageElement* GetPictureElement() const override;
    CPageElementId GetPicturePageElementId() const override { return pictureId; }
    void SetPicturePageElementId(CPageElementId id) override { pictureId = id; }
    IEntryFieldParams* EntryFieldParams() override { return entryFieldParams.Ptr(); }
    ICheckMarkParams* CheckMarkParams() override { return checkMarkParams.Ptr(); }

    // The page's storage; it is to be set after loading too.
    void SetTextStorage(const COwnerLink<CTextStorage>& storage) { textStorage = storage; }
    // Starts the element's data afresh, the picture included.
    void SetType(TTextInlineElementType newType);

    void Serialize(Brv::CArchive& archive) override;

private:
    TTextInlineElementType type = TIE_PICTURE;
    COwnerLink<CTextStorage> textStorage;
    CPageElementId pictureId;
    Brv::CPtr<CEntryFieldParams> entryFieldParams;
    Brv::CPtr<CCheckMarkParams> checkMarkParams;

    void createParams();
};
