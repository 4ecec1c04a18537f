/*
 * Stores the sections of a document together with its running title and footnote series, and gives
 * titles without a rectangle a new one. The constructor makes empty series, so both pointers are
 * set before Serialize loads into them. RepairRunningTitles needs the sections in place, because
 * it takes the page sizes from them. It reduces the sizes of a series' pages to one smallest size
 * and places the titles on that.
 */
#include "Text/Document/Archived/DocumentSerializableStructure.h"

#include "BrevoObjects/ObjectArray.h"

#include <algorithm>
#include <climits>

using namespace Brv;

// The height of a header or a footer that has lost its own, and the size of a page that nobody knows.
static constexpr int defaultTitleHeight = 1200;
static constexpr CSize defaultPageSize = { 1200, 1200 };

// Width and height are compared separately: 1000 x 2000 and 1500 x 1400 give 1000 x 1400, which
// fits on both.
static CSize smallest(const CSize& a, const CSize& b)
{
    return { std::min(a.cx, b.cx), std::min(a.cy, b.cy) };
}

// A series may lack a title, so null means that there is nothing to repair.
static bool hasNoPlace(const IRunningTitleSeriesText* title)
{
    return title != nullptr && title->GetRect().IsEmpty();
}

static void place(IRunningTitleSeriesText* title, const CSize& page, bool isHeader)
{
    CRect rect(0, 0, page.cx, page.cy);
    if (isHeader) {
        rect.bottom = std::min(page.cy, defaultTitleHeight);
    } else {
        // The maximum keeps the top from becoming negative: a page height of 3000 gives 1800, one
        // of 1000 gives 0.
        rect.top = std::max(page.cy, defaultTitleHeight) - defaultTitleHeight;
    }
    title->SetRect(rect);
    for (int i = 0; i < title->Count(); i++) {
        // Items get the title's full size, but start at 0, 0 and not at the title's place on the
        // page.
        title->Item(i)->SetRect(CRect(0, 0, rect.Width(), rect.Height()));
    }
}

CDocumentSerializableStructure::CDocumentSerializableStructure(const COwnerLink<IRunningTitleSeriesOwner>& document) :
    document(document)
{
    createSeries();
}

CDocumentSerializableSection* CDocumentSerializableStructure::AddNewSection()
{
    sections.Add(new CDocumentSerializableSection);
    return sections.Last();
}

void CDocumentSerializableStructure::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (version >= 1) {
        runningTitles->Serialize(archive);
        footnotes->Serialize(archive);
    } else {
        // Version 0 has no series, so any from before the load must not remain.
        createSeries();
    }
    SerializeObjects(archive, sections, [] { return new CDocumentSerializableSection; });
}

bool CDocumentSerializableStructure::RepairRunningTitles()
{
    TSizesOfPages sizes;
    bool isAnyRepaired = false;
    for (int i = 0; i < runningTitles->Count(); i++) {
        IRunningTitleSeries* const series = runningTitles->Item(i);
        IRunningTitleSeriesText* const titles[] = {
            series->GetHeaderOnOdd(), series->GetHeaderOnEven(), series->GetFooterOnOdd(), series->GetFooterOnEven()
        };
        if (std::none_of(std::begin(titles), std::end(titles), hasNoPlace)) {
            continue;
        }
        // Page sizes are collected at the first series that needs them, and once per call.
        if (!isAnyRepaired) {
            sizes = collectPageSizes();
            isAnyRepaired = true;
        }
        CSize page = { INT_MAX, INT_MAX };
        for (int k = 0; k < series->GetPageCount(); k++) {
            // Starting from the minimum so far, a page that no section names leaves it unchanged.
            CSize size = page;
            sizes.Lookup(series->GetPage(k), size);
            page = smallest(page, size);
        }
        // The start value is still there when the series has no pages or none of known size.
        if (page == CSize{ INT_MAX, INT_MAX }) {
            page = defaultPageSize;
        }
        for (int k = 0; k < 4; k++) {
            // Odd and even pages can share a title.
            if (hasNoPlace(titles[k])) {
                // The two headers come first in the array, so k < 2 picks out the headers.
                place(titles[k], page, k < 2);
            }
        }
    }
    return isAnyRepaired;
}

void CDocumentSerializableStructure::createSeries()
{
    runningTitles = new CRunningTitleSeriesArray(document);
    footnotes = new CFootnoteSeriesArray;
}

// The smallest size that a section gives to each page.
CDocumentSerializableStructure::TSizesOfPages CDocumentSerializableStructure::collectPageSizes() const
{
    TSizesOfPages sizes;
    for (const CPtr<CDocumentSerializableSection>& section : sections) {
        for (const CPageAndPageSection& page : section->PageSections()) {
            CSize size = section->Geometry.PageSize;
            // The first section that names a page finds no entry, and its own size stands.
            sizes.Lookup(page.PageId, size);
            sizes.Set(page.PageId, smallest(size, section->Geometry.PageSize));
        }
    }
    return sizes;
}
