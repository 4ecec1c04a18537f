#include "Text/Structure/PageStream.h"

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Structure/LogicalText/OverflowedText.h"
#include "Text/Structure/PageStructure.h"

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStream";

using CElements = Brv::CObjectArray<IPageElement>;

CPtr<DocumentProcessing::ITextOrientation> createOrientation()
{
    return Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
}

// Null for an element that is none. All texts of a stream are logical ones.
COverflowedText* asLogicalText(IPageElement* element)
{
    const bool isLogicalText = !element->IsStub() && element->GetPageElementType() == PET_TEXT;
    return isLogicalText ? static_cast<COverflowedText*>(element) : nullptr;
}

// Calls `action` with the elements as the storage has them: the page texts in place of a logical text.
template<class TAction>
void forEachPageElement(const CElements& elements, TAction action)
{
    for (const CPtr<IPageElement>& element : elements) {
        const COverflowedText* const logicalText = asLogicalText(element);
        if (logicalText == nullptr) {
            action(element.Ptr());
            continue;
        }
        for (int i = 0; i < logicalText->TextCount(); i++) {
            action(logicalText->Text(i));
        }
    }
}

CElements stubsOf(const CElements& elements)
{
    CElements stubs;
    forEachPageElement(elements, [&](IPageElement* element) { stubs.Add(StubOf(element)); });
    return stubs;
}

} // namespace

CPageStream::CPageStream(CPageSection* section, TStreamType type) :
    section(LinkTo(section, unitName)),
    structure(LinkTo(section->FindStructure(), unitName)),
    type(type),
    orientation(createOrientation())
{
    id.CreateAsGuid();
}

CPageStream::CPageStream(CPageStructure* structure, TStreamType type) :
    structure(LinkTo(structure, unitName)),
    type(type),
    orientation(createOrientation())
{
    id.CreateAsGuid();
}

IPageSection* CPageStream::GetSection()
{
    return section.Find();
}

IPageStructure* CPageStream::GetStructure()
{
    return structure.Find();
}

void CPageStream::Add(IPageElement* element)
{
    Brv::Require(element != nullptr && !element->IsStub(), unitName);
    if (element->GetPageElementType() != PET_TEXT) {
        elements.Add(element);
        return;
    }
    CText* const text = dynamic_cast<CText*>(element);
    Brv::Require(text != nullptr, unitName);
    COverflowedText* const textBefore = elements.IsEmpty() ? nullptr : asLogicalText(elements.Last());
    if (textBefore != nullptr) {
        textBefore->LoadTextOnTail(text);
        return;
    }
    const CPtr<COverflowedText> logicalText(new COverflowedText(text->GetStyleStorage()));
    logicalText->LoadTextOnTail(text);
    elements.Add(logicalText);
}

void CPageStream::GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const
{
    ids.DeleteAll();
    forEachPageElement(elements, [&](IPageElement* element) { ids.Add(element->GetPageElementId()); });
}

void CPageStream::Load()
{
    for (const CPtr<IPageElement>& element : elements) {
        Brv::Require(element->IsStub(), unitName);
    }
    rebind({});
}

void CPageStream::Unload()
{
    notifySinks(&IPageStreamNotification::NotifyBeforePageStreamChange, this);
    elements = stubsOf(elements);
    notifySinks(&IPageStreamNotification::NotifyAfterPageStreamChange, this);
}

void CPageStream::Load(const CPageElementId& element)
{
    for (const CPtr<IPageElement>& candidate : elements) {
        if (candidate->GetPageElementId() == element) {
            Brv::Require(candidate->IsStub(), unitName);
            rebind({});
            return;
        }
    }
}

void CPageStream::Unload(const CPageElementId& element)
{
    bool isBound = false;
    forEachPageElement(elements, [&](IPageElement* candidate) {
        isBound |= !candidate->IsStub() && candidate->GetPageElementId() == element;
    });
    if (isBound) {
        rebind(element);
    }
}

void CPageStream::rebind(const CPageElementId& leaving)
{
    notifySinks(&IPageStreamNotification::NotifyBeforePageStreamChange, this);
    ITextStorage* const storage = structure.Get(unitName)->GetTextStorage();
    Brv::Require(storage != nullptr, unitName);
    CElements stubs = stubsOf(elements);
    CElements found;
    found.SetBufferSize(stubs.Size());
    for (const CPtr<IPageElement>& stub : stubs) {
        const CPageElementId elementId = stub->GetPageElementId();
        IPageElement* const element = elementId == leaving ? nullptr : storage->GetPageElement(elementId);
        Brv::Require(element == nullptr || element->GetPageElementType() == stub->GetPageElementType(), unitName);
        found.Add(element != nullptr ? element : stub.Ptr());
    }

    elements.DeleteAll();
    try {
        for (const CPtr<IPageElement>& element : found) {
            if (element->IsStub()) {
                elements.Add(element);
            } else {
                Add(element);
            }
        }
    } catch (...) {
        // What the stream doesn't hold would be missing in the archive, too.
        stubs.MoveTo(elements);
        throw;
    }
    notifySinks(&IPageStreamNotification::NotifyAfterPageStreamChange, this);
}

void CPageStream::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    SerializeIdentifier(archive, id, version, 0, 2);
    if (!archive.IsLoading()) {
        // A client can take the orientation away; the record always has one.
        const CPtr<const DocumentProcessing::ITextOrientation> stored = orientation != nullptr ? orientation : createOrientation();
        archive << *stored;
        CElements stubs = stubsOf(elements);
        SerializeObjects(archive, stubs, [] { return new CPageElementStub; });
        return;
    }
    if (version == 0) {
        SkipValue<Brv::CUnicodeString>(archive);
        SkipValue<Brv::CUnicodeString>(archive);
    }
    const CPtr<DocumentProcessing::ITextOrientation> loaded = createOrientation();
    if (version >= 3) {
        loaded->Serialize(archive);
    } else {
        archive.ReadSmallValue();
        SkipValue<bool>(archive);
        loaded->SetKind(0);
        loaded->GetOrientation()->SetRotationType(DocumentProcessing::RT_NoRotation);
    }
    orientation = loaded;
    SerializeObjects(archive, elements, [] { return new CPageElementStub; });
}
