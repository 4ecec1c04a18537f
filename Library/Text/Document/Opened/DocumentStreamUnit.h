// A place in a document stream (DocumentStream.h): a page, or one element of its page streams.
#pragma once

#include "BrevoObjects/List.h"
#include "Text/Document/Opened/Page.h"
#include "Text/Structure/LogicalText/OverflowedText.h"

struct CDocumentStreamUnit : Brv::CListNode<CDocumentStreamUnit, Brv::CList<CDocumentStreamUnit>> {
    const Brv::CPtr<CPage> Page;
    // Null for the page itself.
    const CPageElementId Id;
    // Null while the page's storage doesn't have it.
    Brv::CPtr<IPageElement> Element;
    // Of a page text that is there: the logical text in which it is read.
    Brv::CPtr<COverflowedText> LogicalText;
    // Of the page itself.
    bool IsUnloadedPage = false;

    explicit CDocumentStreamUnit(CPage* page, const CPageElementId& id = {}) : Page(page), Id(id) {}

    bool IsPage() const { return Id.IsNull(); }
    // Whether there is something to walk to. Neither a deleted element is, nor a page whose content stands behind it.
    bool IsThere() const { return IsUnloadedPage || Element != nullptr; }
    COverflowedText* Text() const { return LogicalText; }
    // The unit itself, if it is read in a logical text, or null.
    const CDocumentStreamUnit* AsText() const { return LogicalText != nullptr ? this : nullptr; }
    // Null for all that isn't a page text.
    CText* PageText() const
    {
        const bool isText = Element != nullptr && Element->GetPageElementType() == PET_TEXT;
        return isText ? static_cast<CText*>(Element.Ptr()) : nullptr;
    }
};

inline CDocumentStreamUnit* NeighbourOf(const CDocumentStreamUnit* unit, bool isForward)
{
    return isForward ? unit->Next() : unit->Previous();
}

// The unit, or the nearest one in this direction, that is there. Null when there is none.
inline CDocumentStreamUnit* FindThere(CDocumentStreamUnit* unit, bool isForward)
{
    while (unit != nullptr && !unit->IsThere()) {
        unit = NeighbourOf(unit, isForward);
    }
    return unit;
}
