/*
 * Makes and checks paragraphs, loads and stores them, and passes changes of the style storage on
 * to the parts that use it. Everything rests on one rule: the arrays with an entry per position
 * have End() entries, while the lines cover only Length() characters. The same test, isSound,
 * serves edits through checkEnd and loading through Serialize, but a breach is an internal error
 * in the one and a bad archive in the other. Serialize uses one order of fields for both
 * directions, with branches for data of lower versions.
 */
#include "Text/Model/AbstractTextParagraph.h"

#include "Text/Model/AbstractText.h"

namespace {

constexpr const wchar_t* unitName = L"Text/AbstractTextParagraph";

// Breaks are the ends of paragraphs, and a null would end the text for some of its readers.
bool canHold(const Brv::CUnicodeString& text)
{
    return text.Find(0) == -1 && text.Find(SpecialSymbols::ParagraphBreak) == -1;
}

} // namespace

CAbstractTextParagraph::CAbstractTextParagraph(CAbstractText* text) :
    owner(LinkTo(text, unitName)),
    charParams(text->GetStyleStorage()),
    lines(new CTextLines)
{
}

CAbstractTextParagraph::CSettings CAbstractTextParagraph::releasePlainSettings(const CParagraphParams& plain) const
{
    const CSettings& own = settings();
    // A count of 1 means that the paragraph alone holds the object. Someone else who holds one may
    // still use it as part of this paragraph, so then the settings stay.
    const auto isOurs = [](const Brv::IObject* object) { return object->ReferenceCount() == 1; };
    const bool isPlain = isOurs(own.Params) && isOurs(own.List) && isOurs(own.Tabs) && own.List->IsPlain()
        && own.Tabs->Count() == 0 && own.Params->IsEqual(&plain);
    return isPlain ? releaseSettings() : CSettings();
}

void CAbstractTextParagraph::shareWith(const CAbstractTextParagraph& other)
{
    if (styleId == other.styleId) {
        styleId = other.styleId;
    }
    charParams.ShareTables(other.charParams);
}

void CAbstractTextParagraph::requirePosition(int position) const
{
    Brv::Require(position >= 0 && position < End(), unitName);
}

void CAbstractTextParagraph::requireRange(int position, int count) const
{
    // Written as a difference because position + count could overflow. With End() 5 and position
    // 3, at most 2 positions are left; a position behind End() leaves a negative number, which no
    // count passes.
    Brv::Require(position >= 0 && count >= 0 && count <= End() - position, unitName);
}

// The arrays of single positions are as long as the text says. The lines come last in every edit,
// so they tell whether it went through.
void CAbstractTextParagraph::checkEnd() const
{
    Brv::Require(isSound(), unitName);
}

bool CAbstractTextParagraph::isSound() const
{
    const int end = End();
    // A closed "abc" has End() 4, so each of the four arrays needs 4 entries, while the lines need
    // 3.
    return charParams.Size() == end && hyperlinks.Size() == end && startTabs.Size() == end && textFields.Size() == end
        && lines->TextLength() == Length();
}

void CAbstractTextParagraph::Init()
{
    if (hasSettings()) {
        settings().List->Init();
    }
}

void CAbstractTextParagraph::InitStyleStorage()
{
    IStyleStorage* const storage = OwnerText().GetStyleStorage();
    charParams.InitStyleStorage(storage);
    if (hasSettings()) {
        settings().List->SetStyleStorage(storage);
    }
}

void CAbstractTextParagraph::CleanAllStyles()
{
    if (hasSettings()) {
        settings().List->CleanWithouNotify();
    }
    styleId = CParagraphStyleId();
    charParams.CleanAllStyles();
}

void CAbstractTextParagraph::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(4);
    // Storing leaves a paragraph without settings as it is.
    const CSettings own = archive.IsLoading() || hasSettings() ? settings() : newSettings();
    if (version < 2) {
        styleId.ReadFromArchiveAsString(archive);
    } else {
        archive.Serialize(styleId);
    }
    own.Params->Serialize(archive);
    archive.Serialize(overriddenFields);
    lines->Serialize(archive);
    charParams.Serialize(archive);
    hyperlinks.Serialize(archive);
    startTabs.Serialize(archive);
    own.Tabs->Serialize(archive);
    if (version >= 4) {
        own.List->Serialize(archive);
    } else {
        // Such data holds no list, and the paragraph must not keep one it had before loading.
        own.List->Clean();
    }
    archive.Serialize(dropCapLength);
    archive.Serialize(text);
    if (archive.IsLoading() && !canHold(text)) {
        archive.RaiseBadArchive();
    }
    if (version < 2) {
        // Read only to get past it: what follows would be misread otherwise.
        int unused = 0;
        archive >> unused;
    }
    if (version >= 3) {
        textFields.Serialize(archive);
    } else {
        // Needs End(), which is right only once the lines and the text are loaded, so this can't
        // move further up.
        loadOldTextFields(archive, version);
    }
    if (archive.IsLoading() && (dropCapLength < 0 || !isSound())) {
        archive.RaiseBadArchive();
    }
}

// The fields had no texts once, and before that there were none.
void CAbstractTextParagraph::loadOldTextFields(Brv::CArchive& archive, int version)
{
    textFields.DeleteAt(0, textFields.Size());
    if (version == 0) {
        textFields.InsertAt(CTextFieldAndString(), 0, End());
        return;
    }
    int unusedTotal = 0;
    archive >> unusedTotal;
    const int runCount = archive.ReadCount(sizeof(int) + sizeof(CTextFieldAndString));
    for (int i = 0; i < runCount; i++) {
        int length = 0;
        CTextFieldAndString field;
        archive >> length >> field.Field;
        // With End() 4 and a first run of 3, a second one of 2 exceeds the 1 position left and is
        // refused. Runs that are too short together pass here; isSound finds them at the end of
        // Serialize.
        if (length < 0 || length > End() - textFields.Size()) {
            archive.RaiseBadArchive();
        }
        if (field.Field == TF_HYPERLINK && hyperlinks.Size() > 0) {
            field.String = hyperlinks.GetAt(0).GetTarget();
        }
        textFields.InsertAt(field, textFields.Size(), length);
    }
}

void CAbstractTextParagraph::Check() const
{
    checkEnd();
    lines->CheckValid(text);
    charParams.Check();
    hyperlinks.Check();
    startTabs.Check();
    textFields.Check();
    Brv::Require(dropCapLength >= 0, unitName);
    // A page's storage without a document behind it finds few styles.
    const bool needsStyle = !styleId.IsNull() && OwnerText().GetGlobalStyleStorage() != nullptr;
    Brv::Require(!needsStyle || GetParagraphStyle() != nullptr, unitName);
}
