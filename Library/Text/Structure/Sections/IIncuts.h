// Incuts: texts that a section sets apart from its main text, each in a region of the page. They stand
// in groups; the group is what is anchored somewhere.
//
// The region of an incut is counted from the corner of its group's. The region of a group is counted
// from the corner of the page, in a document from the margins of its section.
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/Image/Region.h"

class IDocumentStream;
class IIncutsGroup;
class IPageStream;

// The engine gives the values their meaning.
enum TTextStreamline : int {
    TS_Undefined = -1
};

// What the place of a group is measured from.
enum TIncutGroupVerticalReference : int {
    IGVR_Page = 0,
    IGVR_Margin = 1,
    IGVR_Section = 2,
    IGVR_Paragraph = 3
};

enum TIncutGroupHorizontalReference : int {
    IGHR_Margin = 0,
    IGHR_Page = 1,
    IGHR_Column = 2
};

// Stands for a margin or an offset that is not set.
inline constexpr int UndefinedIncutOffset = static_cast<int>(0x80000000);

class IIncutParams : public virtual Brv::IObject {
public:
    // The incut's own, writable in place.
    virtual Image::IRegion* GetRegion() = 0;
    // A new region, counted from where the group's is.
    virtual Brv::CPtr<Image::IRegion> GetRegionFromPage() = 0;
    virtual unsigned GetBorderFlags() const = 0;
    virtual void SetBorderFlags(unsigned flags) = 0;
    virtual unsigned GetBackgroundColor() const = 0;
    virtual void SetBackgroundColor(unsigned color) = 0;
};

class IIncutsGroupParams : public virtual Brv::IObject {
public:
    // The group's own, writable in place.
    virtual Image::IRegion* GetRegion() = 0;
    virtual const Image::IRegion* GetRegion() const = 0;
    virtual TTextStreamline GetStreamline() const = 0;
    virtual void SetStreamline(TTextStreamline streamline) = 0;
    virtual int GetLeftMargin() const = 0;
    virtual void SetLeftMargin(int margin) = 0;
    virtual int GetRightMargin() const = 0;
    virtual void SetRightMargin(int margin) = 0;
    virtual int GetTopMargin() const = 0;
    virtual void SetTopMargin(int margin) = 0;
    virtual int GetBottomMargin() const = 0;
    virtual void SetBottomMargin(int margin) = 0;
    // The paragraph that the group is anchored to.
    virtual Brv::CUnicodeString GetReferenceParagraphBookmark() const = 0;
    virtual void SetReferenceParagraphBookmark(Brv::CUnicodeString bookmark) = 0;
    virtual bool IsAfterReferenceParagraph() const = 0;
    virtual void SetIsAfterReferenceParagraph(bool isAfter) = 0;
    // From the section and the paragraph: as set below.
    virtual int GetVerticalOffset(TIncutGroupVerticalReference reference) const = 0;
    virtual int GetHorizontalOffset(TIncutGroupHorizontalReference reference) const = 0;
    // -1 for a group that is bound to no column.
    virtual int GetColumnIndexToBind() const = 0;
    virtual void SetVerticalOffsetFromParagraph(int offset) = 0;
    virtual void SetVerticalOffsetFromSectionTop(int offset) = 0;
    virtual void SetColumnIndexToBind(int index) = 0;
    // On pages with mirrored margins, the left one is that on the right. A page itself knows no
    // mirrored margins, and ignores this.
    virtual void SetMarginsMirrored(bool areMirrored) = 0;
};

class IIncut : public virtual Brv::IObject {
public:
    virtual IIncutParams* Params() = 0;
    // One of the two: see IMainText.
    virtual IDocumentStream* DocumentStream() = 0;
    virtual IPageStream* PageStream() = 0;
    virtual IIncutsGroup* Group() = 0;
};

class IIncutsGroup : public IArray<IIncut> {
public:
    virtual IIncutsGroupParams* Params() = 0;
    // In a document it is empty, and can be given text only in DSM_Building: see IDocumentStream.h.
    virtual IIncut* AddIncut() = 0;
};

class IIncutsGroups : public IArray<IIncutsGroup> {
public:
    virtual IIncutsGroup* AddGroup() = 0;
};
