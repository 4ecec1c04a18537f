/*
 * Keeps the series of headers and footers and which page belongs to which. Membership is held
 * twice: the array maps a page to the identifier of its series, and each series lists its own
 * pages. AddPage and DeletePage change the map through the array first and then the list, so the
 * two agree. Only the map is saved; the lists are made from it after loading.
 */
#include "Text/Structure/RunningTitles/RunningTitleSeries.h"

#include "BrevoObjects/ObjectArray.h"

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/RunningTitleSeries";

CRunningTitleSeries::CRunningTitleSeries(const CRunningTitleSeriesArray* array) :
    array(array->Link())
{
    // A new series gets an identifier of its own; loading replaces it with the saved one.
    id.CreateAsGuid();
}

const IRunningTitleSeriesArray* CRunningTitleSeries::GetSeriesArray() const
{
    return array.Find();
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateHeader()
{
    return createForAllPages(headers);
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateHeaderOnOdd()
{
    return create(headers.OnOdd);
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateHeaderOnEven()
{
    return create(headers.OnEven);
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateFooter()
{
    return createForAllPages(footers);
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateFooterOnOdd()
{
    return create(footers.OnOdd);
}

IRunningTitleSeriesText* CRunningTitleSeries::CreateFooterOnEven()
{
    return create(footers.OnEven);
}

void CRunningTitleSeries::AddPage(unsigned pageId) const
{
    // False means that the page is in this series already, so the list gets no duplicates. To move
    // page 7 from series A to B, RegisterPage has A delete it from the map and from A's list, then
    // maps 7 to B, and here B's list gets it.
    if (array.Get(unitName)->RegisterPage(pageId, id)) {
        pages.Add(pageId);
    }
}

bool CRunningTitleSeries::DeletePage(unsigned pageId) const
{
    // The identifier is passed along so that a series can't take out a page that the map gives to
    // another one. The list is left alone then.
    if (!array.Get(unitName)->UnregisterPage(pageId, id)) {
        return false;
    }
    int index = pages.Size() - 1;
    while (index >= 0 && pages[index] != pageId) {
        index--;
    }
    // A page that the map had under this series must be in its list too.
    Require(index >= 0, unitName);
    pages.DeleteAt(index);
    return true;
}

int CRunningTitleSeries::GetPageNumber(unsigned pageId) const
{
    const IPageInfo* const page = findPageInfo(pageId);
    return page != nullptr ? page->GetNumber() : -1;
}

TPageNumberType CRunningTitleSeries::GetPageNumberType(unsigned pageId) const
{
    const IPageInfo* const page = findPageInfo(pageId);
    return page != nullptr ? page->GetNumberType() : TPageNumberType();
}

void CRunningTitleSeries::Serialize(CArchive& archive)
{
    archive.SerializeVersion(1);
    id.Serialize(archive);
    serializeTexts(archive, headers);
    serializeTexts(archive, footers);
}

// Creating a text, or loading one, needs an array that still has its owner.
IStyleStorage* CRunningTitleSeries::styleStorage() const
{
    IRunningTitleSeriesOwner* const document = array.Get(unitName)->FindOwner();
    Require(document != nullptr, unitName);
    return document->GetStyleStorage();
}

IRunningTitleSeriesText* CRunningTitleSeries::create(CPtr<CRunningTitleSeriesText>& text)
{
    Require(text == nullptr, unitName);
    text = new CRunningTitleSeriesText(styleStorage());
    return text;
}

IRunningTitleSeriesText* CRunningTitleSeries::createForAllPages(CTexts& texts)
{
    Require(texts.OnOdd == nullptr && texts.OnEven == nullptr, unitName);
    create(texts.OnOdd);
    // Both members point to one object, and serializeText recognises sharing by that. Creating a
    // text for odd or even pages alone fails from then on, as neither member is null.
    texts.OnEven = texts.OnOdd;
    return texts.OnOdd;
}

const IPageInfo* CRunningTitleSeries::findPageInfo(unsigned pageId) const
{
    // Find is used in place of Get, so a missing array or document gives null here and the callers
    // fall back on their defaults.
    const CRunningTitleSeriesArray* const owner = array.Find();
    IRunningTitleSeriesOwner* const document = owner != nullptr ? owner->FindOwner() : nullptr;
    return document != nullptr ? document->GetPageInfos()->ItemByPageId(pageId) : nullptr;
}

void CRunningTitleSeries::serializeTexts(CArchive& archive, CTexts& texts)
{
    // The text for odd pages goes first, since the one for even pages may refer to it.
    serializeText(archive, texts.OnOdd, nullptr);
    serializeText(archive, texts.OnEven, &texts.OnOdd);
}

// A text without elements is dropped when it is loaded. `shared` is the text of the other pages, which
// may be the same.
void CRunningTitleSeries::serializeText(CArchive& archive, CPtr<CRunningTitleSeriesText>& text,
    const CPtr<CRunningTitleSeriesText>* shared)
{
    bool isThere = text != nullptr;
    archive.Serialize(isThere);
    if (!isThere) {
        text = nullptr;
        return;
    }
    if (shared != nullptr) {
        // When loading, the archive overwrites this value. A header shared by all pages is saved
        // as true and its content for odd pages, then true and true for even pages, without the
        // content again.
        bool isShared = text == *shared;
        archive.Serialize(isShared);
        if (isShared) {
            // If the shared text was dropped for having no elements, this one becomes null as
            // well.
            text = *shared;
            return;
        }
    }
    if (!archive.IsLoading()) {
        text->Serialize(archive);
        return;
    }
    const CPtr<CRunningTitleSeriesText> loaded(new CRunningTitleSeriesText(styleStorage()));
    loaded->Serialize(archive);
    text = loaded->Count() > 0 ? loaded : nullptr;
}

CRunningTitleSeriesArray::CRunningTitleSeriesArray(const COwnerLink<IRunningTitleSeriesOwner>& owner) :
    owner(owner)
{
}

void CRunningTitleSeriesArray::DeleteAll()
{
    series.DeleteAll();
    // The map has to go with the series, or it would name series that are no longer there.
    seriesOfPage.DeleteAll();
}

void CRunningTitleSeriesArray::DeleteEmptySeries()
{
    // The empty ones are gathered first, because deleting from the array inside the loop over it
    // would disturb the loop. The map needs no change, as these series have no pages.
    CObjectArray<CRunningTitleSeries> emptySeries;
    for (const CPtr<CRunningTitleSeries>& item : series) {
        if (item->GetPageCount() == 0) {
            emptySeries.Add(item);
        }
    }
    for (const CPtr<CRunningTitleSeries>& item : emptySeries) {
        series.Delete(item);
    }
}

IRunningTitleSeries* CRunningTitleSeriesArray::ItemByPageId(unsigned pageId)
{
    CRunningTitleSeriesId id;
    // Null for a page that the map lacks, and also where its identifier names no series in the
    // array.
    return seriesOfPage.Lookup(pageId, id) ? series.Find(id) : nullptr;
}

void CRunningTitleSeriesArray::Serialize(CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    if (version >= 1) {
        seriesOfPage.Serialize(archive);
    } else {
        // Version 0 has no map, so its series come out without pages.
        seriesOfPage.DeleteAll();
    }
    SerializeObjects(archive, series, [this] { return new CRunningTitleSeries(this); });
    if (archive.IsLoading()) {
        // This has to wait until both the map and the series are loaded, as it looks up one in the
        // other.
        distributePages();
    }
}

void CRunningTitleSeriesArray::DropUnknownPages()
{
    const CPageInfoArray* const known = owner.Get(unitName)->GetPageInfos();
    for (int i = seriesOfPage.GetFirstPosition(); i != NotFound; i = seriesOfPage.GetNextPosition(i)) {
        if (known->ItemByPageId(seriesOfPage.GetKey(i)) == nullptr) {
            seriesOfPage.DeleteAt(i);
        }
    }
    // The entries were deleted past the series, so the lists are made anew to match. A series that
    // has lost its last page stays in the array.
    distributePages();
}

bool CRunningTitleSeriesArray::RegisterPage(unsigned pageId, const CRunningTitleSeriesId& id) const
{
    CRunningTitleSeriesId oldId;
    if (seriesOfPage.Lookup(pageId, oldId)) {
        if (oldId == id) {
            return false;
        }
        // Archives can name a series that there isn't.
        const CRunningTitleSeries* const old = series.Find(oldId);
        if (old != nullptr) {
            old->DeletePage(pageId);
        }
    }
    seriesOfPage.Set(pageId, id);
    return true;
}

bool CRunningTitleSeriesArray::UnregisterPage(unsigned pageId, const CRunningTitleSeriesId& id) const
{
    CRunningTitleSeriesId noted;
    if (!seriesOfPage.Lookup(pageId, noted) || !(noted == id)) {
        return false;
    }
    // Only the map changes here; the list is left to DeletePage, which calls this.
    seriesOfPage.Delete(pageId);
    return true;
}

// Gives each series the list of its pages.
void CRunningTitleSeriesArray::distributePages()
{
    CMap<CRunningTitleSeries*, CArray<unsigned>> pages;
    for (int i = seriesOfPage.GetFirstPosition(); i != NotFound; i = seriesOfPage.GetNextPosition(i)) {
        // Pages whose series isn't there gather under a null key, which no series asks for. The
        // order in a list is that of the map, not that in which pages were added.
        pages.GetOrCreateValue(series.Find(seriesOfPage.GetValue(i))).Add(seriesOfPage.GetKey(i));
    }
    for (const CPtr<CRunningTitleSeries>& item : series) {
        // A series without pages gets an empty list, which clears what it had before.
        item->SetPages(pages.GetOrCreateValue(item));
    }
}
