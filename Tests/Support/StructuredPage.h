// A page with a structure that is bound to its storage, and short words for what a stream holds.
//
//   Testing::CStructuredPage page;
//   CPageStream* const stream = page.NewMainText();
//   stream->Add(page.NewPicture());
//   EXPECT_EQ(Testing::Drawing(*stream), "P");       capitals for what is bound, small letters for stubs
#pragma once

#include "Support/PageTables.h"
#include "Text/Document/Archived/FootnoteSeries.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Structure/LogicalText/OverflowedText.h"
#include "Text/Structure/PageStructure.h"
#include "Text/Structure/RunningTitles/RunningTitleSeries.h"

#include <string>

namespace Testing {

class CStructuredPage {
public:
    static constexpr unsigned PageId = 7;

    const Brv::CPtr<CGlobalStyleStorage> Document{ new CGlobalStyleStorage };
    const Brv::CPtr<CRunningTitleSeriesArray> TitleSeries{ new CRunningTitleSeriesArray({}) };
    const Brv::CPtr<CFootnoteSeriesArray> FootnoteSeries{ new CFootnoteSeriesArray };
    const Brv::CPtr<CTextStorage> Storage{ new CTextStorage };
    const Brv::CPtr<CPageStructure> Structure{ new CPageStructure };

    CStructuredPage()
    {
        Storage->Init(PageId, Document);
        Structure->Init(PageId);
        Bind();
    }

    void Bind() const { Structure->Load(Storage, TitleSeries, FootnoteSeries); }
    IPageElement* NewPicture() const { return Storage->CreatePicture(NewBlock()); }
    // With an open paragraph.
    Brv::CPtr<CText> NewText() const
    {
        const Brv::CPtr<CText> text = Brv::CheckedCast<CText>(Storage->CreateText(NewBlock())->Item(0));
        text->InsertEmptyParagraph(0);
        return text;
    }
    // Of a new section.
    CPageStream* NewMainText() const
    {
        return Brv::CheckedCast<CPageStream>(Structure->Add()->CreateMainText()->PageStream());
    }
};

// A letter for each element of the storage; those of one logical text stand in brackets.
inline std::string Drawing(CPageStream& stream)
{
    std::string drawing;
    for (int i = 0; i < stream.Count(); i++) {
        IPageElement* const element = stream.Item(i);
        const int type = element->GetPageElementType();
        if (element->IsStub()) {
            drawing += "xtpb"[type];
        } else if (type != PET_TEXT) {
            drawing += "XTPB"[type];
        } else {
            drawing += "(" + std::string(dynamic_cast<COverflowedText&>(*element).TextCount(), 'X') + ")";
        }
    }
    return drawing;
}

} // namespace Testing
