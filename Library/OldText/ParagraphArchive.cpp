// The archive form of a paragraph, which follows the version of its text:
//
//   parameters | characters | character parameters | untyped runs, before 13 | tabs, from 4
//   from 19      hyperlinks | named properties | identifier | style
//   11 to 18     hyperlinks | bookmarks
//   12 and 13    runs of objects
//   from 14      pictures
//   lines | rectangle, from 1 | drop cap, from 6 | extended information, from 18

#include "OldText/Paragraph.h"

#include "BrevoObjects/RleRange.h"
#include "Interfaces/RecordHelpers.h"
#include "OldText/Text.h"

namespace OldText {

namespace {

constexpr Brv::CErrorUnit unitName(L"OldText/OldTextParagraph", 2);

// The tabs of texts of version 4.
struct COldTabCharInfo {
    wchar_t Character = 0;
    int Value = 0;

    void Serialize(Brv::CArchive& archive);
};

// The archive holds a character as an unsigned short, so its form doesn't depend on the size of
// wchar_t, which differs between platforms. Only loading writes the character back.
void serializeCharacter(Brv::CArchive& archive, wchar_t& character)
{
    unsigned short code = static_cast<unsigned short>(character);
    archive.Serialize(code);
    if (archive.IsLoading()) {
        character = code;
    }
}

void COldTabCharInfo::Serialize(Brv::CArchive& archive)
{
    serializeCharacter(archive, Character);
    archive.Serialize(Value);
}

} // namespace

void CTabCharInfo::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Value1);
    archive.Serialize(Value2);
    serializeCharacter(archive, Character);
    archive.Serialize(Value4);
}

// One pass serves both directions, so the order of the steps is the format. The characters go
// before the stores because the loaders for old versions fill these by Length(). Saving needs
// version 25 or later, which leaves every branch for older versions to loading alone.
void CParagraph::Serialize(Brv::CArchive& archive, int textVersion)
{
    Brv::Require(archive.IsLoading() || textVersion >= 25, unitName);
    if (archive.IsLoading()) {
        params->LoadWithoutUndo(archive);
    } else {
        params->Serialize(archive);
    }
    archive.Serialize(text);
    charParams.Serialize(archive, textVersion);
    // Version 12 has both kinds of old runs: these are skipped here, and the runs of objects
    // later, in loadWithoutPictures. Version 13 has just the latter.
    if (textVersion <= 12) {
        SkipValue<Brv::CRleArray<void*>>(archive);
    }
    if (textVersion >= 5) {
        archive.Serialize(tabs);
    } else {
        loadOldTabs(archive, textVersion);
    }
    if (textVersion >= 19) {
        archive.Serialize(hyperlinks);
        archive.Serialize(namedProperties);
        archive.Serialize(id);
        archive.SerializeSmallValue(paragraphStyleId);
    } else {
        loadOldLinks(archive, textVersion);
    }
    if (textVersion >= 14) {
        archive.Serialize(pictures);
    } else {
        loadWithoutPictures(archive, textVersion);
    }
    lines->Serialize(archive, textVersion);
    if (textVersion >= 1) {
        archive.Serialize(rect);
    } else {
        rect = {};
    }
    if (textVersion >= 6) {
        // The drop cap is read with the names of the parent text, so the paragraph must have its
        // parent by now.
        dropCap.Serialize(archive, Parent()->Names(), textVersion);
    } else {
        ResetDropCap();
    }
    if (textVersion >= 18) {
        archive.Serialize(extendedInfo);
        Brv::Require(extendedInfo != nullptr, unitName);
    }
    // This comes last, when all stores are filled, whichever branch filled them.
    if (archive.IsLoading()) {
        fitToText();
    }
}

// Old archives tell the number of characters many times. The text decides.
void CParagraph::fitToText()
{
    // A null character becomes a space instead of being removed, so the length and the positions
    // in the other stores stay valid.
    for (int i = text.Find(0); i >= 0; i = text.Find(0, i)) {
        text.SetAt(i, L' ');
    }
    // The extra entry is for the paragraph's end: 5 characters need 6 entries here, but 5 in the
    // stores below.
    charParams.Fit(Length() + 1);
    Brv::FitRuns(tabs, Length());
    Brv::FitRuns(hyperlinks, Length());
    Brv::FitRuns(pictures, Length());
    namedProperties.Fit(Length());
}

void CParagraph::loadOldTabs(Brv::CArchive& archive, int textVersion)
{
    tabs.DeleteAll();
    // Nothing is read for these versions. A single run of empty tabs covers the text.
    if (textVersion < 4) {
        tabs.Add({}, Length());
        return;
    }
    Brv::CRleArray<COldTabCharInfo> oldTabs;
    archive >> oldTabs;
    // Runs are converted whole, so their lengths stay as they were. The two values that old tabs
    // lack become 0.
    oldTabs.ForEachRun(0, oldTabs.Size(), [this](const COldTabCharInfo& tab, int count) {
        tabs.Add({ 0, 0, tab.Character, tab.Value }, count);
    });
}

void CParagraph::loadOldLinks(Brv::CArchive& archive, int textVersion)
{
    id = {};
    paragraphStyleId = -1;
    if (textVersion >= 11) {
        archive >> hyperlinks;
        namedProperties.RestoreBookmarkIdsFromOldArchive(archive);
    } else {
        hyperlinks.DeleteAll();
        hyperlinks.Add(CHyperlink(), Length());
        namedProperties.SetLength(Length());
    }
}

void CParagraph::loadWithoutPictures(Brv::CArchive& archive, int textVersion)
{
    if (textVersion >= 12) {
        SkipValue<Brv::CRleArray<Brv::CPtr<Brv::IObject>>>(archive);
    }
    pictures.DeleteAll();
    pictures.Add(nullptr, Length());
    // No picture is left for these characters, so spaces take their place. With 5 characters and a
    // picture at 2, position 2 becomes a space and the store is one run of 5 nulls.
    for (int i = text.Find(SC_Picture); i >= 0; i = text.Find(SC_Picture, i)) {
        text.SetAt(i, L' ');
    }
}

} // namespace OldText
