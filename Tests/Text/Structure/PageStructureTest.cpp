/*
 * Checks a page structure over its whole life: created unbound, given a page, bound to a storage,
 * changed and unbound again. The storage owns blocks and running title texts, and the structure
 * follows it by rebinding its streams and titles and telling its own listeners once per change.
 * Other tests cover the links from hyperlink targets to footnotes, parts that clients hold after
 * the page is gone, and the conversion between logical and image coordinates with its limits.
 */
#include "Support/ArchiveForm.h"
#include "Support/Expect.h"
#include "Support/PageSink.h"
#include "Support/Properties.h"
#include "Support/StructuredPage.h"

using Brv::CPtr;
using Testing::Drawing;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStructure";
constexpr Brv::CRect somewhere{ 10, 20, 300, 400 };

class CStructureSink : public IPageStructureNotification {
public:
    // "(" for each notification before a change, ")" for each after it.
    std::string Take() { return std::exchange(log, {}); }

    void NotifyBeforePageStructureChange(IPageStructure*) override { log += "("; }
    void NotifyAfterPageStructureChange(IPageStructure*) override { log += ")"; }

private:
    std::string log;
};

class PageStructure : public testing::Test {
protected:
    const Testing::CStructuredPage page;
    CPageStructure* const structure = page.Structure;
    CStructureSink sink;

    PageStructure() { structure->Advise(&sink, 0); }
    // The structure must forget the sink before the members are destroyed.
    ~PageStructure() override { structure->Unadvise(&sink); }

    static std::vector<std::wstring> targetsOf(const IPageStructure& structure)
    {
        Brv::CArray<Brv::CUnicodeString> targets;
        structure.GetAllFoontoneTargets(targets);
        std::vector<std::wstring> found;
        for (const Brv::CUnicodeString& target : targets) {
            found.emplace_back(target.Ptr());
        }
        return found;
    }
};

} // namespace

TEST_F(PageStructure, StartsEmptyAndUnbound)
{
    const CPtr<IPageStructure> created = Brv::CreateObject<IPageStructure>(L"Text::PageStructure");
    EXPECT_EQ(created->GetPageId(), NoPageId);
    EXPECT_EQ(created->GetPageSizeParams(), (CPageSizeParams{ 5, 0 }));
    EXPECT_EQ(created->Count(), 0);
    EXPECT_EQ(created->GetHeader(), nullptr);
    EXPECT_FALSE(created->IsLoaded());
    // Unloading a structure that isn't bound does nothing.
    created->Unload();
    CPageStructurePosition position;
    // Each of these needs a bound structure, apart from the last two: Init refuses the missing
    // page id, and Load refuses a structure that has had no Init.
    for (const auto& change : std::initializer_list<std::function<void()>>{
            [&] { created->CreateRunningTitle(true); }, [&] { created->DeleteRunningTitles(); },
            [&] { created->SetPageOdd(true); }, [&] { created->AddArtefact(); }, [&] { created->AddBackgroundLayer(); },
            [&] { created->RemoveBackgroundLayer(0); }, [&] { created->AddBlackSeparator(); },
            [&] { created->RemoveBlackSeparator(0); }, [&] { created->Init(NoPageId); },
            [&] { created->Load(page.Storage, page.TitleSeries, page.FootnoteSeries); } }) {
        EXPECT_INTERNAL_ERROR_IN(change(), unitName);
    }
    // The new structure is empty, so 0 is out of range as well as -1.
    for (const int wrongIndex : { -1, 0 }) {
        EXPECT_INTERNAL_ERROR_IN(created->Item(wrongIndex), unitName);
        EXPECT_INTERNAL_ERROR_IN(created->GetArtefact(wrongIndex), unitName);
        // Goes to the bound structure, as the unbound one would refuse the call whatever the
        // index.
        EXPECT_INTERNAL_ERROR_IN(structure->RemoveBlackSeparator(wrongIndex), unitName);
    }
    EXPECT_INTERNAL_ERROR_IN(created->FindPosition({}, {}, position), L"Text/PageStructurePositionFinder");
    created->Init(8);
    // Giving the same page again is allowed; another page is not.
    created->Init(8);
    EXPECT_INTERNAL_ERROR_IN(created->Init(9), unitName);
}

TEST_F(PageStructure, FollowsItsStorage)
{
    const CPtr<CPageStream> stream = page.NewMainText();
    const CPtr<IPageElement> picture = page.NewPicture();
    // Comes from making the main text in a section of its own.
    EXPECT_EQ(sink.Take(), "()");
    stream->Add(picture);
    structure->AddArtefact();
    CPageStream* const artefact = structure->GetArtefact(0)->PageStream();
    artefact->Add(picture);
    const auto content = Testing::StoredBytes(*page.Storage);

    page.Storage->DeleteAll();
    // One pair for the whole deletion, although two streams lost their picture. It also shows that
    // adding the artefact and filling the streams weren't reported.
    EXPECT_EQ(sink.Take(), "()");
    EXPECT_EQ(Drawing(*stream) + Drawing(*artefact), "pp");
    // The loaded blocks have the identifiers that the streams kept, so both pictures are bound
    // again.
    Testing::LoadBytes(content, *page.Storage);
    EXPECT_EQ(sink.Take(), "()");
    EXPECT_EQ(Drawing(*stream) + Drawing(*artefact), "PP");

    page.Bind();
    // Binding to the storage that is already in use has no effect, whereas another storage is
    // refused.
    EXPECT_EQ(sink.Take(), "");
    EXPECT_INTERNAL_ERROR_IN(structure->Load(Testing::CStructuredPage().Storage, page.TitleSeries, page.FootnoteSeries), unitName);
    structure->Reload();
    EXPECT_EQ(sink.Take(), "()");
    structure->Unload();
    structure->Reload();
    page.NewPicture();
    // Neither unloading nor reloading an unbound structure is reported, and new blocks in the
    // storage no longer reach it.
    EXPECT_EQ(sink.Take(), "");
    EXPECT_EQ(Drawing(*stream) + Drawing(*artefact), "pp");
}

// The structure and its running titles leave the list of the storage's listeners while it is told of its loading.
TEST_F(PageStructure, LeavesNoListenerOutWhenTheStorageIsLoaded)
{
    structure->CreateRunningTitle(true);
    structure->CreateRunningTitle(false);
    structure->Reload();
    Testing::CPageSink first;
    Testing::CPageSink second;
    page.Storage->Advise(&first, 0);
    page.Storage->Advise(&second, 0);
    Testing::LoadBytes(Testing::StoredBytes(*page.Storage), *page.Storage);
    // Each sink hears of the loading once before and once after it. Had the walk over the
    // listeners lost its place when others left, one of them would have missed a call.
    EXPECT_EQ(first.Take(), "+load load+ ");
    EXPECT_EQ(second.Take(), "+load load+ ");
    page.Storage->Unadvise(&first);
    page.Storage->Unadvise(&second);
}

TEST_F(PageStructure, FindsItsParts)
{
    // Held by a counted pointer, since its identifier is still asked for after the section was
    // removed.
    const auto section = CPtr<IPageSection>(structure->Add());
    CPageStream* const second = page.NewMainText();
    CPageStream* const artefact = Brv::CheckedCast<CPageStream>(structure->AddArtefact()->PageStream());
    for (CPageStream* const stream : { second, artefact }) {
        EXPECT_EQ(structure->GetStreamById(stream->GetId()), stream);
    }
    EXPECT_EQ(structure->GetStreamById({}), nullptr);
    EXPECT_EQ(structure->GetSectionById(section->GetId()), section);

    // The section has a main text, so it isn't one of frames only and can't be removed this way.
    EXPECT_INTERNAL_ERROR_IN(structure->RemoveFramesOnlySection(second->GetSection()->GetId()), unitName);
    structure->RemoveFramesOnlySection(section->GetId());
    EXPECT_EQ(structure->GetSectionById(section->GetId()), nullptr);
    EXPECT_INTERNAL_ERROR_IN(structure->RemoveFramesOnlySection(section->GetId()), unitName);
}

TEST_F(PageStructure, ATargetLeadsToOneFootnote)
{
    IPageSection* const section = structure->Add();
    IFootnote* const first = section->Footnotes()->AddFootnote();
    IFootnote* const second = section->Footnotes()->AddFootnote();
    structure->AddLinkFromTargetToFootnote(L"a", first);
    structure->AddLinkFromTargetToFootnote(L"b", first);
    // The text can be the one that the first footnote has.
    const auto& targets = first->Params()->GetTargets();
    // Linking "a" to the second footnote takes it away from the first, which keeps "b".
    structure->AddLinkFromTargetToFootnote(targets.GetValue(targets.GetPosition(L"a")), second);
    const auto expectLinks = [&](IPageStructure& tested) {
        // Footnotes are taken from the structure under test, because a loaded one has objects of
        // its own.
        IFootnotes* const footnotes = tested.Item(0)->Footnotes();
        EXPECT_EQ(tested.GetFootnoteByHyperlinkTarget(L"a"), footnotes->Item(1));
        EXPECT_EQ(tested.GetFootnoteByHyperlinkTarget(L"b"), footnotes->Item(0));
        EXPECT_EQ(tested.GetFootnoteByHyperlinkTarget(L"c"), nullptr);
        EXPECT_EQ(targetsOf(tested).size(), 2u);
    };
    expectLinks(*structure);
    const CPtr<CPageStructure> loaded(new CPageStructure);
    Testing::LoadBytes(Testing::StoredBytes(*structure), *loaded);
    // The loaded structure was never bound: the links are rebuilt from the footnotes on loading
    // and need no storage.
    expectLinks(*loaded);

    EXPECT_TRUE(structure->DeleteLinkFromTargetToFootnote(L"a"));
    // The result tells whether there was a link to delete.
    EXPECT_FALSE(structure->DeleteLinkFromTargetToFootnote(L"a"));
    Testing::LoadBytes(Testing::StoredBytes(*structure), *loaded);
    EXPECT_EQ(targetsOf(*loaded), std::vector<std::wstring>{ L"b" });
    EXPECT_INTERNAL_ERROR_IN(structure->AddLinkFromTargetToFootnote(L"a", nullptr), unitName);

    structure->RemoveFramesOnlySection(section->GetId());
    // Removing the section takes its footnotes along, and with them the remaining target "b".
    EXPECT_TRUE(targetsOf(*structure).empty());
}

// Records of older footnotes can hold a target twice.
TEST_F(PageStructure, OfTwoFootnotesWithATargetTheLaterOneKeepsIt)
{
    IFootnotes* const footnotes = structure->Add()->Footnotes();
    for (int i = 0; i < 2; i++) {
        // Setting the target directly on the footnotes passes by the structure, which would have
        // moved it from one to the other.
        footnotes->AddFootnote()->Params()->GetTargets().Set(L"a");
    }
    Testing::LoadBytes(Testing::StoredBytes(*structure), *structure);
    IFootnotes* const loaded = structure->Item(0)->Footnotes();
    EXPECT_EQ(structure->GetFootnoteByHyperlinkTarget(L"a"), loaded->Item(1));
    // Loading also clears the target from the footnote that lost it, so the two sides agree.
    EXPECT_TRUE(loaded->Item(0)->Params()->GetTargets().IsEmpty());
}

TEST_F(PageStructure, RunningTitlesComeAndGoWithTheStorages)
{
    const CPtr<IRunningTitle> header = structure->CreateRunningTitle(true);
    const CPtr<IRunningTitle> footer = structure->CreateRunningTitle(false);
    // Asking for a title that exists gives the same object back.
    EXPECT_EQ(structure->CreateRunningTitle(true), header);
    EXPECT_EQ(header->GetText(), page.Storage->GetRunningTitle(true));
    header->SetRect(somewhere);
    IRunningTitleText* const text = page.Storage->GetRunningTitle(true);
    structure->Reload();
    // Binding again finds the storage's text and puts it into the title that a client already
    // holds.
    EXPECT_EQ(header->GetText(), text);
    page.Storage->DeleteRunningTitle(false);
    // Deleting the text in the storage leaves the title object in place, and creating it again
    // gives that object a new text.
    EXPECT_EQ(structure->CreateRunningTitle(false), footer);
    EXPECT_NE(footer->GetText(), nullptr);
    page.Storage->DeleteRunningTitle(false);
    structure->Reload();
    EXPECT_EQ(structure->GetHeader(), header);
    // Without a text in the storage, a reload drops the footer; the header still has one and
    // stays.
    EXPECT_EQ(structure->GetFooter(), nullptr);

    structure->Clean();
    // Cleaning removes the content but keeps the binding.
    EXPECT_TRUE(structure->IsLoaded());
    EXPECT_EQ(structure->GetHeader(), nullptr);
    structure->CreateRunningTitle(true);
    structure->Reload();
    const CPtr<IRunningTitle> other = structure->GetHeader();
    structure->DeleteRunningTitles();
    // Unlike a deletion in the storage, this goes the other way: the structure removes the text
    // from the storage as well.
    EXPECT_EQ(page.Storage->GetRunningTitle(true), nullptr);
    // A title that a client still has no longer listens to the storage, which would be an error now.
    structure->Unload();
    Testing::LoadBytes(Testing::StoredBytes(*page.Storage), *page.Storage);
}

TEST_F(PageStructure, PartsOutliveThePage)
{
    CPtr<IPageStream> stream;
    CPtr<IPageSection> section;
    CPtr<IFootnote> footnote;
    CPtr<IIncutsGroup> incuts;
    CPtr<IArtefact> artefact;
    CPtr<IRunningTitle> header;
    {
        const Testing::CStructuredPage gone;
        stream = gone.NewMainText();
        stream->Add(gone.NewPicture());
        section = gone.Structure->Item(0);
        footnote = section->Footnotes()->AddFootnote();
        incuts = section->IncutsGroups()->AddGroup();
        artefact = gone.Structure->AddArtefact();
        header = gone.Structure->CreateRunningTitle(true);
        gone.Structure->Reload();
    }
    EXPECT_EQ(stream->GetStructure(), nullptr);
    // The link from stream to section still works, as the section is held here too.
    EXPECT_EQ(stream->GetSection(), section);
    EXPECT_EQ(stream->Count(), 1);
    EXPECT_FALSE(section->IsFirstOnPage());
    EXPECT_EQ(incuts->Params()->GetVerticalOffset(IGVR_Page), 0);
    // An offset from the page needs no lookup for a new group, but one from the margin has to ask
    // the structure, which is gone.
    EXPECT_INTERNAL_ERROR_IN(incuts->Params()->GetVerticalOffset(IGVR_Margin), L"Text/IncutsGroupParams");
    EXPECT_INTERNAL_ERROR_IN(incuts->Params()->GetHorizontalOffset(IGHR_Margin), L"Text/IncutsGroupParams");
    EXPECT_EQ(artefact->PageStream()->GetStructure(), nullptr);
    EXPECT_EQ(header->GetText(), nullptr);
    EXPECT_EQ(header->GetPageId(), NoPageId);
    EXPECT_EQ(header->GetSeries(), nullptr);
    section = nullptr;
    // The stream doesn't keep its section alive: once the last pointer is dropped, it answers
    // null.
    EXPECT_EQ(footnote->PageStream()->GetSection(), nullptr);
}

TEST_F(PageStructure, ConvertsCoordinates)
{
    structure->SetPageRect({ 7200, 0, 14400, 7200 }, {});
    Brv::CRect rect(0, 0, 7200, 7200);
    // Logical units are 7200 to the inch and count from the page rectangle's corner. The left edge
    // is (0 + 7200) * 300 / 7200 = 300 and the right one (7200 + 7200) * 300 / 7200 = 600.
    structure->FromLogicalPageToImage(rect, 300);
    EXPECT_EQ(rect, Brv::CRect(300, 0, 600, 300));
    // The reverse scales first and then takes off the corner: 300 * 7200 / 300 - 7200 = 0.
    structure->FromImageToLogicalPage(rect, 300);
    EXPECT_EQ(rect, Brv::CRect(0, 0, 7200, 7200));

    const CPtr<Image::IRegion> region = Image::CreateRegion({ 0, 0, 7200, 7200 });
    region->Unite(Image::CreateRegion({ 7200, 0, 14400, 3600 }));
    // Each rectangle of the region is converted as above, so the half-height part from 7200 to
    // 14400 comes to 600 to 900, with a height of 150.
    structure->FromLogicalPageToImage(region, 300);
    const CPtr<Image::IRegion> expected = Image::CreateRegion({ 300, 0, 600, 300 });
    expected->Unite(Image::CreateRegion({ 600, 0, 900, 150 }));
    EXPECT_TRUE(region->IsEqual(expected));
    EXPECT_INTERNAL_ERROR_IN(structure->FromImageToLogicalPage(CPtr<Image::IRegion>(), 300), unitName);
}

// As damaged archives have them.
TEST_F(PageStructure, CoordinatesStayInTheirRange)
{
    structure->SetPageRect({ INT_MAX, INT_MIN, INT_MAX, INT_MAX }, {});
    Brv::CRect rect(7200, -7200, -7200, 7200);
    // At 7200 dots to the inch the scale is 1, which leaves the shift alone. Left is 7200 +
    // INT_MAX and top -7200 + INT_MIN; both pass the range and stop at its ends, while right and
    // bottom stay exact.
    structure->FromLogicalPageToImage(rect, 7200);
    EXPECT_EQ(rect, Brv::CRect(INT_MAX, INT_MIN, INT_MAX - 7200, INT_MIN + 7200));
    rect = { -9, 9, 9, -9 };
    // Here the corner is subtracted: 9 - INT_MIN is too large and becomes INT_MAX, but -9 -
    // INT_MIN just fits, as INT_MAX - 8.
    structure->FromImageToLogicalPage(rect, 7200);
    EXPECT_EQ(rect, Brv::CRect(INT_MIN, INT_MAX, 9 - INT_MAX, INT_MAX - 8));
    // The true height, INT_MAX - INT_MIN, doesn't fit into an int either.
    EXPECT_EQ(structure->GetPageRect().Height(), INT_MAX);

    structure->SetMargins({ INT_MIN, INT_MIN, 0, 0 });
    IIncutsGroupParams* const params = structure->Add()->IncutsGroups()->AddGroup()->Params();
    // Taking INT_MIN away from 0 gives one more than INT_MAX, so both offsets stop there instead
    // of wrapping round to a negative value.
    EXPECT_EQ(params->GetVerticalOffset(IGVR_Margin), INT_MAX);
    EXPECT_EQ(params->GetHorizontalOffset(IGHR_Margin), INT_MAX);
}
