// Where the styles and lists of texts live and are found by identifier.
//
//   texts of a page -> IStyleStorage (the page's own styles) -> IGlobalStyleStorage (the document's)
//
// Results are read-only; who must change a style asks the document's storage for the writable one.
#pragma once

#include "BrevoObjects/Array.h"
#include "Text/Formatting/IParagraphStyle.h"

class IGlobalStyleStorage;

class IStyleStorage : public virtual Brv::IObject {
public:
    // Null when there is none.
    virtual const IParagraphStyle* GetParagraphStyleById(CParagraphStyleId id) const = 0;
    virtual const IFontStyle* GetFontStyleById(CFontStyleId id) const = 0;
    // The storage's style with the source's identifier. When it has none yet, a copy: name, role, parameters and
    // base font. The other font styles stay where they are, and with them what is bold or italic in a text itself:
    // a whole page that another document takes over loses that. GetRange and InsertText of texts keep it.
    // A page gets no copy of what only stands for a style that another page lost, but the document's fake style.
    virtual const IParagraphStyle* AddParagraphStyle(const IParagraphStyle* source) = 0;
    virtual int GetParagraphStyleCount() const = 0;
    virtual const IParagraphStyle* GetParagraphStyle(int index) const = 0;
    virtual void GetAllParagraphStylesByRole(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& styles) const = 0;
    virtual void GetAllParagraphStylesByRole(TParagraphRole role, int level, Brv::CArray<const IParagraphStyle*>& styles) const = 0;
    // The paragraph style's font style that carries the formatting, or null. Overridden fields
    // of 0 leave it to the storage to work them out.
    virtual const IFontStyle* GetFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) const = 0;
    // The same, created when none matches.
    virtual const IFontStyle* AddFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) = 0;
    // Appends to the array.
    virtual void GetAllFontStylesByParagraphStyle(const IParagraphStyle* style, Brv::CArray<const IFontStyle*>& styles) const = 0;
    virtual void DeleteAllStyles() = 0;
    // Copies a list, and its template when the storage lacks it.
    virtual const IListInstance* AddListInstance(const IListInstance* source) = 0;
    virtual const IListInstance* GetListInstanceById(Brv::CUnicodeString id) const = 0;
    virtual const IListTemplate* GetListTemplateById(Brv::CUnicodeString id) const = 0;
    virtual const IGlobalStyleStorage* GetGlobalStyleStorage() const = 0;
};

// The pages on which each style is used, by page identifier, ascending.
class IStylesPlacementInfo {
public:
    // Forgets every page that is not in the list.
    virtual void AdjustPlacementInfo(const Brv::CArray<unsigned>& pageIds) = 0;
    virtual void GetParagraphStylePlacement(const IParagraphStyle* style, Brv::CArray<unsigned>& pages) const = 0;
    virtual void GetFontStylePlacement(const IFontStyle* style, Brv::CArray<unsigned>& pages) const = 0;

protected:
    ~IStylesPlacementInfo() = default;
};

class IGlobalStyleStorage : public IStyleStorage {
public:
    virtual IParagraphStyle* GetParagraphStyleRW(const IParagraphStyle* style) = 0;
    virtual IFontStyle* GetFontStyleRW(const IFontStyle* style) = 0;
    virtual IParagraphStyle* CreateParagraphStyle() = 0;
    virtual CParagraphStyleId GetIdForFakeStyle() const = 0;
    virtual const IParagraphStyle* GetMainParagraphStyleByRole(TParagraphRole role, int level) const = 0;
    // Null removes the main style.
    virtual void SetMainParagraphStyleByRole(TParagraphRole role, int level, const IParagraphStyle* style) = 0;
    virtual IListTemplate* GetListTemplateRW(const IListTemplate* listTemplate) = 0;
    virtual IListTemplate* CreateListTemplate() = 0;
    // Whether the template was the storage's and is gone.
    virtual bool DeleteListTemplate(const IListTemplate* listTemplate) = 0;
    virtual IListInstance* GetListInstanceRW(const IListInstance* instance) = 0;
    virtual IListInstance* CreateListInstance() = 0;
    virtual bool DeleteListInstance(const IListInstance* instance) = 0;
    virtual void DeleteAllLists() = 0;
    virtual void Clean() = 0;
    // The mode in which consumers read the document's formatting; can be set by readers too.
    virtual TFontMatchingMode GetFontMatchingMode() const = 0;
    virtual void SetFontMatchingMode(TFontMatchingMode mode) const = 0;
    virtual IStylesPlacementInfo* StylesPlacementInfo() = 0;

    const IStylesPlacementInfo* StylesPlacementInfo() const
    {
        return const_cast<IGlobalStyleStorage*>(this)->StylesPlacementInfo();
    }
};

// Clients implement it. The private operations are never called: they keep the others in the
// slots where clients built apart from the library expect them.
class IStyleStorageNotification {
    virtual void reserved1() {}

public:
    virtual void NotifyAfterFontStyleChange(IStyleStorage*, IFontStyle*, unsigned /*formattingFields*/,
        unsigned /*overriddenFields*/) {}
    virtual void NotifyAfterFontStyleAdd(IStyleStorage*, IFontStyle*) {}

private:
    virtual void reserved4() {}

public:
    virtual void NotifyAfterParagraphStyleChange(IStyleStorage*, IParagraphStyle*, unsigned /*fields*/) {}
    virtual void NotifyAfterParagraphStyleAdd(IStyleStorage*, IParagraphStyle*) {}
    virtual void NotifyBeforeParagraphRoleChange(IStyleStorage*, IParagraphStyle*) {}
    virtual void NotifyAfterParagraphRoleChange(IStyleStorage*, IParagraphStyle*) {}

private:
    virtual void reserved9() {}

public:
    virtual void NotifyAfterNameChange(IStyleStorage*, IParagraphStyle*) {}

protected:
    ~IStyleStorageNotification() = default;
};
