// The pages of a document, in their order. They stay the same as long as the document is open.
#pragma once

#include "BrevoObjects/Object.h"

class IPageData;
class IPageInfo;
class IPageStructure;
class IPropertySet;
class ITextStorage;

class IPage : public virtual Brv::IObject {
public:
    virtual unsigned GetId() const = 0;
    // The place in the document.
    virtual int GetIndex() const = 0;
    // Null at the ends of the document.
    virtual IPage* Prev() = 0;
    virtual IPage* Next() = 0;
    virtual bool CanBeLoaded() const = 0;
    virtual bool IsLoaded() const = 0;

    // A locked page is not unloaded as unused. Unloading takes all locks from it.
    virtual bool IsLocked() const = 0;
    // Adds a lock to the loaded page, or takes one away.
    virtual void AddLock(bool isUnlocking) const = 0;

    // How the page stands to the document as it was when it was last opened for writing.
    virtual bool IsNewPage() const = 0;
    virtual bool IsPrevPageChanged() const = 0;
    virtual bool IsNextPageChanged() const = 0;
    // Always false.
    virtual bool IsPageStructureUpdated() const = 0;
    // The page is no longer new or updated.
    virtual void MarkAsProcessed() = 0;

    // Null while the page isn't loaded, and the writable ones also for a page that can only be read.
    virtual ITextStorage* GetTextStorageRW() = 0;
    virtual const ITextStorage* GetTextStorage() const = 0;
    virtual IPageStructure* GetStructureRW() = 0;
    // After unloading it is still there, without content, until it is released.
    virtual const IPageStructure* GetStructure() const = 0;
    // What the document knows of the page without loading it.
    virtual IPageInfo* GetPageInfo() = 0;
    virtual IPageData* GetPageDataRW() = 0;
    virtual const IPageData* GetPageData() const = 0;
    // Of a loaded page; the first only if it can be written.
    virtual IPropertySet* GetExtendedDataRW() = 0;
    virtual const IPropertySet* GetExtendedData() const = 0;
};

class IPages : public virtual Brv::IObject {
public:
    virtual int Count() const = 0;
    virtual IPage* Page(int index) = 0;
    // Null when there is none.
    virtual IPage* PageById(unsigned pageId) = 0;
};
