// An object that stands in the flow of a text at the place of one character.
#pragma once

#include "Text/Content/PageElementIdentifiers.h"

class IPageElement;

enum TTextInlineElementType : int {
    TIE_PICTURE = 0,
    TIE_ENTRY_FIELD = 1,
    TIE_CHECK_MARK = 2
};

// The engine gives the values their meaning.
enum TEntryFieldUnderlineType : int {
    EFU_DEFAULT = 0
};

class IEntryFieldParams : public virtual Brv::IObject {
public:
    virtual TEntryFieldUnderlineType GetUnderlineType() const = 0;
    virtual void SetUnderlineType(TEntryFieldUnderlineType type) = 0;
    virtual int GetStartPos() const = 0;
    virtual void SetStartPos(int position) = 0;
    virtual int GetLength() const = 0;
    virtual void SetLength(int length) = 0;
};

class ICheckMarkParams : public virtual Brv::IObject {
public:
    virtual int GetSize() const = 0;
    virtual void SetSize(int size) = 0;
};

class ITextInlineElement : public virtual Brv::IObject {
public:
    virtual TTextInlineElementType GetType() const = 0;
    // The picture on the element's page, or null.
    virtual IPageElement* GetPictureElement() const = 0;
    virtual CPageElementId GetPicturePageElementId() const = 0;
    virtual void SetPicturePageElementId(CPageElementId id) = 0;
    // Null for an element of another type.
    virtual IEntryFieldParams* EntryFieldParams() = 0;
    virtual ICheckMarkParams* CheckMarkParams() = 0;
};
