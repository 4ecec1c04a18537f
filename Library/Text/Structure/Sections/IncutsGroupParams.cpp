#include "Text/Structure/Sections/IncutsGroupParams.h"

#include "Text/Structure/PageStructure.h"

constexpr const wchar_t* unitName = L"Text/IncutsGroupParams";

CIncutsGroupParams::CIncutsGroupParams() :
    region(Image::CreateRegion())
{
}

void CIncutsGroupParams::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    region->Serialize(archive);
    archive.Serialize(referenceParagraph);
    archive.Serialize(isAfterReferenceParagraph);
    archive.Serialize(offsetFromParagraph);
    archive.Serialize(offsetFromSectionTop);
    archive.SerializeSmallValue(columnToBind);
    archive.Serialize(areMarginsMirrored);
    archive.SerializeSmallValue(streamline);
    archive.Serialize(margins);
}

int CIncutsGroupParams::OffsetFromColumn(const IMainTextParams* mainText) const
{
    if (mainText == nullptr || columnToBind < 0 || columnToBind >= mainText->ColumnCount()) {
        return UndefinedIncutOffset;
    }
    return Brv::ToCoordinate(0LL + region->GetBoundingRect().left - mainText->GetColumnBounds(columnToBind).Left);
}

CPageIncutsGroupParams::CPageIncutsGroupParams(CPageSection& section) :
    section(section.Link())
{
}

// The section may have outlived its page structure.
Brv::CRect CPageIncutsGroupParams::pageMargins() const
{
    const CPageStructure* const structure = section.Get(unitName)->FindStructure();
    Brv::Require(structure != nullptr, unitName);
    return structure->GetMargins();
}

int CPageIncutsGroupParams::GetVerticalOffset(TIncutGroupVerticalReference reference) const
{
    const int top = GetRegion()->GetBoundingRect().top;
    switch (reference) {
        case IGVR_Page:
            return top;
        case IGVR_Margin:
            return Brv::ToCoordinate(0LL + top - pageMargins().top);
        case IGVR_Section:
            return OffsetFromSectionTop();
        case IGVR_Paragraph:
            return OffsetFromParagraph();
    }
    Brv::InternalError(unitName);
}

int CPageIncutsGroupParams::GetHorizontalOffset(TIncutGroupHorizontalReference reference) const
{
    const int left = GetRegion()->GetBoundingRect().left;
    switch (reference) {
        case IGHR_Margin:
            return Brv::ToCoordinate(0LL + left - pageMargins().left);
        case IGHR_Page:
            return left;
        case IGHR_Column: {
            IMainText* const mainText = section.Get(unitName)->GetMainText();
            return OffsetFromColumn(mainText != nullptr ? mainText->Params() : nullptr);
        }
    }
    Brv::InternalError(unitName);
}

CDocumentSerializableIncutsGroupParams::CDocumentSerializableIncutsGroupParams(const COwnerLink<const IIncutsSection>& section) :
    section(section)
{
}

int CDocumentSerializableIncutsGroupParams::GetVerticalOffset(TIncutGroupVerticalReference reference) const
{
    const int top = GetRegion()->GetBoundingRect().top;
    switch (reference) {
        case IGVR_Page:
            return Brv::ToCoordinate(0LL + top + section.Get(unitName)->GetMargins().top);
        case IGVR_Margin:
            return top;
        case IGVR_Section:
            return OffsetFromSectionTop();
        case IGVR_Paragraph:
            return OffsetFromParagraph();
    }
    Brv::InternalError(unitName);
}

int CDocumentSerializableIncutsGroupParams::GetHorizontalOffset(TIncutGroupHorizontalReference reference) const
{
    const int left = GetRegion()->GetBoundingRect().left;
    switch (reference) {
        case IGHR_Margin:
            return left;
        case IGHR_Page: {
            const Brv::CRect pageMargins = section.Get(unitName)->GetMargins();
            return Brv::ToCoordinate(0LL + left + (AreMarginsMirrored() ? pageMargins.right : pageMargins.left));
        }
        case IGHR_Column:
            return OffsetFromColumn(section.Get(unitName)->FindMainTextParams());
    }
    Brv::InternalError(unitName);
}
