// The parameters of a group of incuts. What they are measured from differs between a page and a
// document: each has a class of its own.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "ObjectLibrary/Geometry.h"
#include "Text/Structure/Sections/IIncuts.h"

class CPageSection;
class IMainTextParams;

class CIncutsGroupParams : public IIncutsGroupParams {
public:
    Image::IRegion* GetRegion() override { return region; }
    const Image::IRegion* GetRegion() const override { return region; }
    TTextStreamline GetStreamline() const override { return streamline; }
    void SetStreamline(TTextStreamline newStreamline) override { streamline = newStreamline; }
    int GetLeftMargin() const override { return margins.left; }
    void SetLeftMargin(int margin) override { margins.left = margin; }
    int GetRightMargin() const override { return margins.right; }
    void SetRightMargin(int margin) override { margins.right = margin; }
    int GetTopMargin() const override { return margins.top; }
    void SetTopMargin(int margin) override { margins.top = margin; }
    int GetBottomMargin() const override { return margins.bottom; }
    void SetBottomMargin(int margin) override { margins.bottom = margin; }
    Brv::CUnicodeString GetReferenceParagraphBookmark() const override { return referenceParagraph; }
    void SetReferenceParagraphBookmark(Brv::CUnicodeString bookmark) override { referenceParagraph = std::move(bookmark); }
    bool IsAfterReferenceParagraph() const override { return isAfterReferenceParagraph; }
    void SetIsAfterReferenceParagraph(bool isAfter) override { isAfterReferenceParagraph = isAfter; }
    int GetColumnIndexToBind() const override { return columnToBind; }
    void SetVerticalOffsetFromParagraph(int offset) override { offsetFromParagraph = offset; }
    void SetVerticalOffsetFromSectionTop(int offset) override { offsetFromSectionTop = offset; }
    void SetColumnIndexToBind(int index) override { columnToBind = index; }
    void SetMarginsMirrored(bool areMirrored) override { areMarginsMirrored = areMirrored; }

    void Serialize(Brv::CArchive& archive) override;

protected:
    CIncutsGroupParams();

    bool AreMarginsMirrored() const { return areMarginsMirrored; }
    int OffsetFromParagraph() const { return offsetFromParagraph; }
    int OffsetFromSectionTop() const { return offsetFromSectionTop; }
    // Undefined without main text, for which the parameters are null, and without such a column there.
    int OffsetFromColumn(const IMainTextParams* mainText) const;

private:
    const Brv::CPtr<Image::IRegion> region;
    TTextStreamline streamline = TS_Undefined;
    Brv::CRect margins{ UndefinedIncutOffset, UndefinedIncutOffset, UndefinedIncutOffset, UndefinedIncutOffset };
    int offsetFromParagraph = UndefinedIncutOffset;
    int offsetFromSectionTop = UndefinedIncutOffset;
    int columnToBind = -1;
    bool areMarginsMirrored = false;
    Brv::CUnicodeString referenceParagraph;
    bool isAfterReferenceParagraph = false;
};

class CPageIncutsGroupParams : public CIncutsGroupParams {
public:
    explicit CPageIncutsGroupParams(CPageSection& section);

    int GetVerticalOffset(TIncutGroupVerticalReference reference) const override;
    int GetHorizontalOffset(TIncutGroupHorizontalReference reference) const override;
    void SetMarginsMirrored(bool) override {}

private:
    const COwnerLink<CPageSection> section;

    Brv::CRect pageMargins() const;
};

// What the groups of a document's section need to know of it.
class IIncutsSection {
public:
    virtual Brv::CRect GetMargins() const = 0;
    // Null when the section has none.
    virtual const IMainTextParams* FindMainTextParams() const = 0;

protected:
    ~IIncutsSection() = default;
};

class CDocumentSerializableIncutsGroupParams : public CIncutsGroupParams {
public:
    explicit CDocumentSerializableIncutsGroupParams(const COwnerLink<const IIncutsSection>& section);

    int GetVerticalOffset(TIncutGroupVerticalReference reference) const override;
    int GetHorizontalOffset(TIncutGroupHorizontalReference reference) const override;

private:
    const COwnerLink<const IIncutsSection> section;
};
