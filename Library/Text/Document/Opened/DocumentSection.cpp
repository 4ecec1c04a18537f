/*
 * Keeps an opened section in step with its archived record. Page size and margins are written
 * straight into the record, while main text, incuts and footnotes are opened objects built over
 * its parts. The constructor turns the recorded page ids into page indexes, and AddPageAndSection
 * extends both sides while the document is being built. Closing, checking and listing share one
 * walk over the streams.
 */
#include "Text/Document/Opened/DocumentSection.h"

#include "Text/Document/Opened/DocumentStructure.h"

#include <algorithm>

using namespace Brv;

constexpr const wchar_t* unitName = L"Text/DocumentSection";

CDocumentSection::CDocumentSection(const CDocumentStructure& document, CDocumentSerializableSection* archived) :
    document(document.Link()),
    pages(document.Pages()),
    archived(archived)
{
    for (const CPageAndPageSection& page : archived->PageSections()) {
        pageSections.Set(page.Id);
        // The page may have left the document since.
        const CPage* const found = pages->PageById(page.PageId);
        if (found != nullptr) {
            pageIndexes.insert(found->GetIndex());
        }
    }
    // Without an archived main text, mainText stays null until CreateMainText.
    if (archived->MainText() != nullptr) {
        mainText = new CDocumentMainText(*this, *archived->MainText());
    }
    // Made in the body, when the anchor, declared last, is ready: their constructors call Link().
    incutsGroups = new CDocumentIncutsGroups(*this);
    footnotes = new CDocumentFootnotes(*this);
}

IMainText* CDocumentSection::CreateMainText()
{
    // The new text is complete before the old stream is closed, so an error here leaves mainText
    // as it was.
    const CPtr<CDocumentMainText> created(new CDocumentMainText(*this, archived->CreateMainText()));
    if (mainText != nullptr) {
        mainText->Stream()->Close();
    }
    mainText = created;
    return mainText;
}

void CDocumentSection::GetAllStreams(CArray<IDocumentStream*>& streams) const
{
    streams.DeleteAll();
    forEachStream([&](CDocumentStream* stream) { streams.Add(stream); });
}

void CDocumentSection::SetPageSize(const CSize& size, const CPageSizeParams& params)
{
    archived->Geometry.PageSize = size;
    archived->Geometry.PageSizeParams = params;
}

void CDocumentSection::SetMargins(const CRect& margins, bool areMirroredOnEvenPages)
{
    archived->Geometry.Margins = margins;
    archived->Geometry.AreMarginsMirroredOnEvenPages = areMirroredOnEvenPages;
}

bool CDocumentSection::CanBeLoaded() const
{
    return std::any_of(pageIndexes.begin(), pageIndexes.end(), [this](int index) { return pages->Page(index)->CanBeLoaded(); });
}

void CDocumentSection::AddPageAndSection(const IPage* page, const CPageSectionId& pageSection)
{
    Require(Document().GetLoadMode() == DSM_Building && page != nullptr, unitName);
    pageIndexes.insert(page->GetIndex());
    // Several streams can name the same page section; it is archived once. A null one adds just
    // the page index.
    if (!pageSection.IsNull() && pageSections.GetPosition(pageSection) == NotFound) {
        archived->AddPageSection(page->GetId(), pageSection);
        pageSections.Set(pageSection);
    }
}

void CDocumentSection::Close()
{
    forEachStream([](CDocumentStream* stream) { stream->Close(); });
    // From here on Document() fails, and with it adding members.
    document = {};
}

void CDocumentSection::Check() const
{
    forEachStream([](CDocumentStream* stream) { stream->Check(); });
}

// The order is main text, incuts group by group, then footnotes; GetAllStreams hands it on to its
// callers.
template<class TAction>
void CDocumentSection::forEachStream(TAction action) const
{
    if (mainText != nullptr) {
        action(mainText->Stream());
    }
    for (int i = 0; i < incutsGroups->Count(); i++) {
        CDocumentIncutsGroup* const group = incutsGroups->Item(i);
        for (int k = 0; k < group->Count(); k++) {
            action(group->Item(k)->Stream());
        }
    }
    for (int i = 0; i < footnotes->Count(); i++) {
        action(footnotes->Item(i)->Stream());
    }
}
