/*
 * Keeps a link as a target and a scheme and moves both in and out of archives. The stream
 * operators check the direction and leave the work to Serialize, which handles both. ParseTarget
 * changes only the text it is given, never the link itself; the completer it uses is shared by all
 * links.
 */
#include "OldText/Hyperlink.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/RecordHelpers.h"
#include "Text/Model/LinkTargets.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextHyperlink";

const Brv::CClassRegistrar<CHyperlink> hyperlinkRegistrar(L"Hyperlink");

constinit CTargetCompleter targetCompleter(LR"((/|\./|\.\./|[a-zA-Z]:[/\\]).*)");

// Stands before the version of a record; the oldest records begin with the target itself.
constexpr const wchar_t* recordSignature = L"TalvoHyperlink";

} // namespace

CHyperlink::CHyperlink(const IHyperlink* other)
{
    if (other != nullptr) {
        target = other->GetTarget();
        scheme = other->GetScheme();
    }
}

THyperlinkScheme CHyperlink::ParseTarget(Brv::CUnicodeString& targetText, THyperlinkScheme wantedScheme) const
{
    return targetCompleter.Complete(targetText, wantedScheme);
}

void CHyperlink::Serialize(Brv::CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << Brv::CUnicodeString(recordSignature);
    } else {
        // The first string is either the signature or the target of an oldest record. There one
        // more string follows, which must be read past for the next data to be found, and the
        // scheme stays as it was.
        archive >> target;
        if (target != recordSignature) {
            SkipValue<Brv::CUnicodeString>(archive);
            return;
        }
    }
    archive.SerializeVersion(0);
    archive.Serialize(target);
    archive.SerializeSmallValue(scheme);
}

void CHyperlink::Deinitialize()
{
    targetCompleter.Release();
}

Brv::CArchive& operator<<(Brv::CArchive& archive, const CHyperlink& hyperlink)
{
    Brv::Require(archive.IsStoring(), unitName);
    const_cast<CHyperlink&>(hyperlink).Serialize(archive);
    return archive;
}

Brv::CArchive& operator>>(Brv::CArchive& archive, CHyperlink& hyperlink)
{
    Brv::Require(archive.IsLoading(), unitName);
    hyperlink.Serialize(archive);
    return archive;
}

} // namespace OldText
