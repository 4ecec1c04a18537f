/*
 * Holds the parts of a page and ties them to a text storage while one is loaded. Load accepts a
 * storage whose page identifier equals the structure's own, which Init sets; it binds the parts
 * and then listens to the storage, and Unload undoes this. In between, a block that is created or
 * about to be deleted is passed to the sections as element identifiers, while clearing or loading
 * the whole storage unbinds the parts before and binds them again after. Conversions between page
 * units and pixels need no storage, just the page rectangle.
 */
#include "Text/Structure/PageStructure.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/MulDiv.h"
#include "Text/Content/IRunningTitleText.h"
#include "Text/Content/PageTexts/ITextsOfTextBlock.h"
#include "Text/Structure/PageStructurePositionFinder.h"
#include "Text/Structure/RunningTitles/IRunningTitleSeries.h"

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStructure";
// At 300 pixels to the inch, one pixel is 24 of these units.
constexpr int punctsInInch = 7200;

const Brv::CClassRegistrar<CPageStructure> registrar(L"Text::PageStructure");

// The first part with the identifier, or null.
template<class TParts, class TId>
auto findById(const TParts& parts, const TId& id)
{
    for (const auto& part : parts) {
        if (part->GetId() == id) {
            return &*part;
        }
    }
    // Gives auto the same pointer type as the return above. parts[0] is not evaluated inside
    // decltype, so an empty list does no harm.
    return static_cast<decltype(&*parts[0])>(nullptr);
}

// In place, by the form for one rectangle.
template<class TConvert>
void convertRegion(Image::IRegion* region, TConvert convert)
{
    Brv::Require(region != nullptr, unitName);
    Brv::CArray<Brv::CRect> rects;
    region->GetRects(rects);
    for (Brv::CRect& rect : rects) {
        convert(rect);
    }
    region->SetRects(rects);
}

} // namespace

CPageStructure::CPageStructure() = default;

CPageStructure::~CPageStructure()
{
    // A client may hold a title for longer than the structure lives, so the titles are unloaded
    // here too. StorageSource can fail, and an exception that left the destructor would end the
    // program.
    if (IsLoaded()) {
        Brv::WarnOnError([this] {
            StorageSource().Unadvise(this);
            dropRunningTitle(header);
            dropRunningTitle(footer);
        });
    }
}

IPageStream* CPageStructure::GetStreamById(CPageStreamId id)
{
    Brv::CArray<IPageStream*> streams;
    GetAllStreams(streams);
    return findById(streams, id);
}

void CPageStructure::GetAllStreams(Brv::CArray<IPageStream*>& streams) const
{
    streams.DeleteAll();
    Brv::CArray<IPageStream*> streamsOfSection;
    for (const CPtr<CPageSection>& section : sections) {
        section->GetAllStreams(streamsOfSection);
        streams.InsertAt(streamsOfSection, streams.Size());
    }
    for (const CPtr<CArtefact>& artefact : artefacts) {
        streams.Add(artefact->PageStream());
    }
}

IPageSection* CPageStructure::GetSectionById(CPageSectionId id)
{
    return findById(sections, id);
}

void CPageStructure::RemoveFramesOnlySection(CPageSectionId id)
{
    int index = sections.Size() - 1;
    while (index >= 0 && sections[index]->GetId() != id) {
        index--;
    }
    Brv::Require(index >= 0 && sections[index]->GetMainText() == nullptr, unitName);
    // Before the section goes, since the footnotes that the targets lead to may go with it.
    targets.Delete(sections[index]->Footnotes());
    sections.DeleteAt(index);
}

void CPageStructure::Clean()
{
    // The titles go while storage is still set, as otherwise they wouldn't be unloaded. The
    // storage and the series stay: Serialize calls Clean and only then notes the storage that it
    // loads again.
    dropRunningTitle(header);
    dropRunningTitle(footer);
    targets.DeleteAll();
    sections.DeleteAll();
    artefacts.DeleteAll();
    blackSeparators.DeleteAll();
    titleSeriesId = {};
    pageRect = {};
    margins = {};
    pageBorderFlags = 0;
    isPageOdd = false;
}

IPageSection* CPageStructure::Add()
{
    sections.Add(new CPageSection(this));
    return sections.Last();
}

IRunningTitle* CPageStructure::CreateRunningTitle(bool isHeader)
{
    Brv::Require(IsLoaded(), unitName);
    CPtr<CRunningTitle>& title = isHeader ? header : footer;
    // The storage can have lost its text while the title stayed.
    storage->CreateRunningTitle(isHeader);
    if (title == nullptr) {
        title = new CRunningTitle(this, isHeader);
    }
    return title;
}

void CPageStructure::DeleteRunningTitles()
{
    Brv::Require(IsLoaded(), unitName);
    // The titles let go of their texts before the storage deletes those.
    dropRunningTitle(footer);
    dropRunningTitle(header);
    storage->DeleteRunningTitle(false);
    storage->DeleteRunningTitle(true);
}

void CPageStructure::SetPageOdd(bool isOdd)
{
    Brv::Require(IsLoaded(), unitName);
    isPageOdd = isOdd;
}

IArtefact* CPageStructure::AddArtefact()
{
    Brv::Require(IsLoaded(), unitName);
    return AddOldArtefact();
}

// Does without the check for a loaded structure, because Serialize unloads the structure before it
// reads the sections.
CArtefact* CPageStructure::AddOldArtefact()
{
    artefacts.Add(new CArtefact(*this));
    return artefacts.Last();
}

IBackgroundLayer* CPageStructure::AddBackgroundLayer()
{
    Brv::Require(IsLoaded(), unitName);
    backgroundLayers.Add(new CBackgroundLayer);
    return backgroundLayers.Last();
}

void CPageStructure::RemoveBackgroundLayer(int index)
{
    Brv::Require(IsLoaded() && index >= 0 && index < backgroundLayers.Size(), unitName);
    backgroundLayers.DeleteAt(index);
}

IPageBlackSeparator* CPageStructure::AddBlackSeparator()
{
    Brv::Require(IsLoaded(), unitName);
    blackSeparators.Add(new CPageBlackSeparator);
    return blackSeparators.Last();
}

void CPageStructure::RemoveBlackSeparator(int index)
{
    Brv::Require(IsLoaded() && index >= 0 && index < blackSeparators.Size(), unitName);
    blackSeparators.DeleteAt(index);
}

void CPageStructure::SetPageRect(const Brv::CRect& rect, const CPageSizeParams& params)
{
    pageRect = rect;
    pageSizeParams = params;
}

void CPageStructure::Init(unsigned newPageId) const
{
    // The identifier can be set once and repeated, but not changed: after Init(5), Init(5) passes
    // and Init(6) fails.
    Brv::Require(newPageId != NoPageId && (pageId == NoPageId || pageId == newPageId), unitName);
    pageId = newPageId;
}

void CPageStructure::Load(ITextStorage* newStorage, const IRunningTitleSeriesArray* newTitleSeries,
    const IFootnoteSeriesArray* newFootnoteSeries)
{
    Brv::Require(newStorage != nullptr, unitName);
    if (IsLoaded()) {
        // Loading again with the same three arguments does nothing; another storage or series
        // needs Unload first.
        Brv::Require(newStorage == storage && newTitleSeries == titleSeries && newFootnoteSeries == footnoteSeries, unitName);
        return;
    }
    notifySinks(&IPageStructureNotification::NotifyBeforePageStructureChange, this);
    Brv::Require(newStorage->GetPageId() == pageId, unitName);
    Brv::Require(newTitleSeries != nullptr && newFootnoteSeries != nullptr, unitName);
    storage = newStorage;
    titleSeries = newTitleSeries;
    footnoteSeries = newFootnoteSeries;
    bind();
    // After bind, so that what the storage reports finds the parts bound already.
    StorageSource().Advise(this, 0);
    notifySinks(&IPageStructureNotification::NotifyAfterPageStructureChange, this);
}

void CPageStructure::Unload() const
{
    if (!IsLoaded()) {
        return;
    }
    // StorageSource needs storage, so listening stops first and the member is cleared last. The
    // series are kept, and Reload passes them on again.
    StorageSource().Unadvise(const_cast<CPageStructure*>(this));
    unbind();
    storage = nullptr;
}

void CPageStructure::Reload()
{
    if (!IsLoaded()) {
        return;
    }
    // Holds the storage across Unload, which clears the member and with it perhaps the last
    // reference.
    const CPtr<ITextStorage> sameStorage = storage;
    Unload();
    Load(sameStorage, titleSeries, footnoteSeries);
}

void CPageStructure::bind()
{
    for (const CPtr<CPageSection>& section : sections) {
        section->Load();
    }
    for (const CPtr<CArtefact>& artefact : artefacts) {
        artefact->PageStream()->Load();
    }
    // Load must have set storage and both series by now: the running titles and the footnotes are
    // bound from these members.
    bindRunningTitle(header);
    bindRunningTitle(footer);
    forEachFootnote([this](CPageFootnote* footnote) { footnote->Params()->Load(footnoteSeries); });
}

void CPageStructure::unbind() const
{
    forEachFootnote([](CPageFootnote* footnote) { footnote->Params()->Unload(); });
    for (CRunningTitle* const title : { header.Ptr(), footer.Ptr() }) {
        if (title != nullptr) {
            // Unloaded but kept: the next bind decides by the storage's texts whether the title
            // stays.
            title->Unload();
        }
    }
    for (const CPtr<CPageSection>& section : sections) {
        section->Unload();
    }
    for (const CPtr<CArtefact>& artefact : artefacts) {
        artefact->PageStream()->Unload();
    }
}

void CPageStructure::bindRunningTitle(CPtr<CRunningTitle>& title)
{
    if (title == nullptr) {
        return;
    }
    IRunningTitleText* const text = storage->GetRunningTitle(title->IsHeader());
    if (text == nullptr) {
        // A title without a text in the storage goes too. The parameter is a reference, so this
        // nulls header or footer itself.
        dropRunningTitle(title);
        return;
    }
    // Such texts come from pages whose storage didn't know the place yet.
    if (text->Count() == 1 && text->Item(0)->Rect() == Brv::CRect()) {
        text->Item(0)->Rect() = title->GetRect();
    }
    title->Load(titleSeries);
}

void CPageStructure::dropRunningTitle(CPtr<CRunningTitle>& title)
{
    // A client that holds the title must not keep it listening to the storage.
    if (title != nullptr && IsLoaded()) {
        title->Unload();
    }
    title = nullptr;
}

const INotifySource<ITextStorageNotification>& CPageStructure::StorageSource() const
{
    // A cast across to another interface of the storage's object. A null storage casts to null and
    // fails the check, so the structure must be loaded.
    const auto* const source = dynamic_cast<const INotifySource<ITextStorageNotification>*>(storage.Ptr());
    Brv::Require(source != nullptr, unitName);
    return *source;
}

bool CPageStructure::FindPosition(CPageElementId element, const CTextPos& textPosition, CPageStructurePosition& found) const
{
    return CPageStructurePositionFinder(this, storage).Find(element, textPosition, found);
}

void CPageStructure::FromLogicalPageToImage(Brv::CRect& rect, int resolution) const
{
    // Shifts by the page's origin, then scales. With pageRect.left 720 and resolution 300, 1440
    // gives (1440 + 720) * 300 / 7200 = 90 pixels. 0LL makes the sum 64-bit, so that it can't
    // overflow before ToCoordinate gets it.
    const auto toPixels = [&](int puncts, int origin) {
        return MulDiv(Brv::ToCoordinate(0LL + puncts + origin), resolution, punctsInInch);
    };
    rect = { toPixels(rect.left, pageRect.left), toPixels(rect.top, pageRect.top),
        toPixels(rect.right, pageRect.left), toPixels(rect.bottom, pageRect.top) };
}

void CPageStructure::FromLogicalPageToImage(CPtr<Image::IRegion> region, int resolution) const
{
    convertRegion(region, [&](Brv::CRect& rect) { FromLogicalPageToImage(rect, resolution); });
}

void CPageStructure::FromImageToLogicalPage(Brv::CRect& rect, int resolution) const
{
    // Scales first, then takes off the origin: with the same numbers, 90 pixels give 2160 - 720 =
    // 1440. Whole pixels lose the rest, so 1450 also becomes 90 and comes back as 1440. The
    // resolution divides here and must not be 0.
    const auto toPuncts = [&](int pixels, int origin) {
        return Brv::ToCoordinate(0LL + MulDiv(pixels, punctsInInch, resolution) - origin);
    };
    rect = { toPuncts(rect.left, pageRect.left), toPuncts(rect.top, pageRect.top),
        toPuncts(rect.right, pageRect.left), toPuncts(rect.bottom, pageRect.top) };
}

void CPageStructure::FromImageToLogicalPage(CPtr<Image::IRegion> region, int resolution) const
{
    convertRegion(region, [&](Brv::CRect& rect) { FromImageToLogicalPage(rect, resolution); });
}

void CPageStructure::AddLinkFromTargetToFootnote(const Brv::CUnicodeString& target, IFootnote* footnote)
{
    Brv::Require(dynamic_cast<CPageFootnote*>(footnote) != nullptr, unitName);
    targets.Link(target, footnote);
}

void CPageStructure::NotifyAfterCreateBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    Brv::Require(sender == storage, unitName);
    followBlock(block, &CPageSection::Load);
}

void CPageStructure::NotifyBeforeDeleteBlock(ITextStorage* sender, DocumentProcessing::CBlockId block)
{
    Brv::Require(sender == storage, unitName);
    // The storage still has the block at this point, so followBlock can find its elements just as
    // it does after a creation.
    followBlock(block, &CPageSection::Unload);
}

void CPageStructure::followBlock(const DocumentProcessing::CBlockId& block, void (CPageSection::*follow)(const CPageElementId&))
{
    notifySinks(&IPageStructureNotification::NotifyBeforePageStructureChange, this);
    Brv::CArray<CPageElementId> elements;
    // A text block can have several texts, another block gives one element at most. With neither,
    // elements stays empty and no section is called.
    if (ITextsOfTextBlock* const texts = storage->GetTextsOfTextBlock(block)) {
        for (int i = 0; i < texts->Count(); i++) {
            elements.Add(texts->Item(i)->GetPageElementId());
        }
    } else if (const IPageElement* const element = storage->GetPageElementByBlock(block)) {
        elements.Add(element->GetPageElementId());
    }
    for (const CPageElementId& element : elements) {
        for (const CPtr<CPageSection>& section : sections) {
            (section->*follow)(element);
        }
    }
    notifySinks(&IPageStructureNotification::NotifyAfterPageStructureChange, this);
}

void CPageStructure::NotifyBeforeDeleteAll(ITextStorage* sender)
{
    Brv::Require(sender == storage, unitName);
    notifySinks(&IPageStructureNotification::NotifyBeforePageStructureChange, this);
    // Only the parts let go. The structure stays loaded and goes on listening, or it wouldn't hear
    // the call that binds them again.
    unbind();
}

void CPageStructure::NotifyAfterDeleteAll(ITextStorage* sender)
{
    Brv::Require(sender == storage, unitName);
    // Looks everything up in what the storage has now: streams show stubs for what is gone.
    bind();
    notifySinks(&IPageStructureNotification::NotifyAfterPageStructureChange, this);
}

void CPageStructure::NotifyBeforeLoadFromArchive(ITextStorage* sender)
{
    NotifyBeforeDeleteAll(sender);
}

void CPageStructure::NotifyAfterLoadFromArchive(ITextStorage* sender)
{
    NotifyAfterDeleteAll(sender);
}

void CPageStructure::NotifyBeforeDeleteStorage(ITextStorage* sender)
{
    Brv::Require(sender == storage, unitName);
    // No binding follows here, so unlike in the cases above the listening and the reference to the
    // storage end as well.
    Unload();
}
