// The elements of a page through which one text runs, in the order in which they are read.
//
// Texts that follow one another directly are one element, a logical text.
#pragma once

#include "Interfaces/DocumentProcessing/Orientation.h"
#include "Interfaces/IArray.h"
#include "Text/Content/Elements/IPageElement.h"
#include "Text/Structure/StructureIdentifiers.h"

class IPageSection;
class IPageStructure;

enum TStreamType : int {
    ST_MAIN_TEXT = 0,
    ST_INCUT = 1,
    ST_FOOTNOTE = 2,
    // On pages only: no artefact goes on on the next one.
    ST_ARTEFACT = 3
};

// Also an INotifySource<IPageStreamNotification>.
class IPageStream : public IArray<IPageElement> {
public:
    virtual CPageStreamId GetId() const = 0;
    virtual TStreamType StreamType() const = 0;
    // Null for an artefact.
    virtual IPageSection* GetSection() = 0;
    virtual IPageStructure* GetStructure() = 0;
    virtual const DocumentProcessing::ITextOrientation* GetTextOrientation() const = 0;
    // The stream keeps the object itself.
    virtual void SetTextOrientation(const DocumentProcessing::ITextOrientation* orientation) = 0;
    // Appends an element of the page's storage; a text joins a text before it. Without notification. For another
    // order, the main text is made anew: see IPageSection::RemoveMainText.
    virtual void Add(IPageElement* element) = 0;
    // The page texts of logical texts included, in place of the array's content.
    virtual void GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const = 0;
};

// Loading, unloading, and changes of the storage that the stream follows.
class IPageStreamNotification {
public:
    virtual void NotifyBeforePageStreamChange(IPageStream*) {}
    virtual void NotifyAfterPageStreamChange(IPageStream*) {}

protected:
    ~IPageStreamNotification() = default;
};
