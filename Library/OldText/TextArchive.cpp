// The archive form of a text. Its version is that of every record inside, but for those with a
// version of their own; all versions from 0 on are read.
//
//   version | attributes, from 2 | names of languages | names of fonts | paragraphs | colour
//   | orientation, from 2 | region, from 7 | recognition session, from 20 | a flag, in 21 and 22

#include "OldText/Text.h"

#include "Interfaces/Image/Region.h"
#include "Interfaces/RecordHelpers.h"

namespace OldText {

namespace {

constexpr Brv::CErrorUnit unitName(L"OldText/OldTextImpl", 1);

} // namespace

void CText::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(26);
    if (version >= 2) {
        SerializeAttributes(archive, *this);
    } else {
        ChangeAttributes(~0u, 0);
    }
    if (archive.IsStoring()) {
        addDropCapNames();
    }
    names.Serialize(archive);
    paragraphs->Serialize(archive, version);
    archive.Serialize(backgroundColor);
    if (version >= 2) {
        archive.SerializeSmallValue(orientation);
    } else {
        orientation = {};
    }
    serializeRegion(archive, version);
    serializeSessionId(archive, version);
    if (version == 21 || version == 22) {
        SkipValue<bool>(archive);
    }
}

// Large initials refer to names by index too, but have them at hand only now.
void CText::addDropCapNames()
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        const IDropCapInfo* const dropCap = paragraphs->Item(i)->GetDropCapInfo();
        for (int k = 0; k < dropCap->GetCharsCount(); k++) {
            names.GetFontIndex(dropCap->GetCharParams(k)->GetFontName());
            names.GetLanguageIndex(dropCap->GetCharParams(k)->GetLanguageName());
        }
    }
}

void CText::serializeRegion(Brv::CArchive& archive, int textVersion)
{
    if (textVersion <= 6) {
        return;
    }
    if (textVersion == 7) {
        const Brv::CPtr<Image::IRegion> image = Image::CreateRegion();
        image->Serialize(archive);
        image->GetRects(region);
        return;
    }
    if (textVersion == 8) {
        archive.Serialize(region);
        return;
    }
    // Coordinates have 16 bits.
    Brv::CArray<CSRect> rects;
    for (const Brv::CRect& rect : region) {
        rects.Add(CSRect(rect));
    }
    archive.Serialize(rects);
    if (archive.IsLoading()) {
        region.DeleteAll();
        for (const CSRect& rect : rects) {
            region.Add(rect);
        }
    }
}

// Recognition sessions were numbered once; old texts all belong to one.
void CText::serializeSessionId(Brv::CArchive& archive, int textVersion)
{
    if (textVersion >= 24) {
        static_assert(sizeof(recognitionSessionId) == 16);
        if (archive.IsLoading()) {
            archive.Read(&recognitionSessionId, sizeof(recognitionSessionId));
        } else {
            archive.Write(&recognitionSessionId, sizeof(recognitionSessionId));
        }
        return;
    }
    recognitionSessionId = GUID_NULL;
    recognitionSessionId.Data1 = 1;
    if (textVersion >= 20) {
        int number = 0;
        archive >> number;
        recognitionSessionId.Data1 = static_cast<unsigned>(number) + 2;
        Brv::Require(recognitionSessionId.Data1 != 0, unitName);
    }
}

} // namespace OldText
