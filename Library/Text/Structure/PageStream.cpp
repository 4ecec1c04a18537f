/*
 * Holds a stream's page elements as stubs and, while bound, also as the elements of the text
 * storage, with adjacent texts joined into one logical text. Whether elements is empty tells the
 * two states apart, and content() picks the list that clients see. Binding walks the stubs in
 * order and hands what the storage has for each to bind, which looks at the element before to
 * join, begin or end a logical text.
 */
#include "Text/Structure/PageStream.h"

#include "BrevoObjects/ObjectArray.h"
#include "Interfaces/RecordHelpers.h"
#include "Text/Content/Elements/PageElement.h"
#include "Text/Structure/LogicalText/OverflowedText.h"
#include "Text/Structure/PageStructure.h"

#include <algorithm>

using Brv::CPtr;

namespace {

constexpr const wchar_t* unitName = L"Text/PageStream";

CPtr<DocumentProcessing::ITextOrientation> createOrientation()
{
    return Brv::CreateObject<DocumentProcessing::ITextOrientation>(L"DocumentProcessing.TextOrientation");
}

// Null for an element that is none. All texts of a stream are logical ones.
COverflowedText* asLogicalText(IPageElement* element)
{
    // A stub carries the type of what it stands for, PET_TEXT included, so the type alone would
    // let a stub through to the cast.
    const bool isLogicalText = !element->IsStub() && element->GetPageElementType() == PET_TEXT;
    return isLogicalText ? static_cast<COverflowedText*>(element) : nullptr;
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
    if (elements.IsEmpty()) {
        // From here on content() shows elements, so the earlier stubs must be there too: S1 S2
        // unbound, plus a table T, becomes S1 S2 T.
        elements = stubs;
    }
    stubs.Add(StubOf(element));
    try {
        bind(element);
    } catch (...) {
        stubs.DeleteAt(stubs.Size() - 1);
        throw;
    }
}

// Texts A and B, a table, then text C give three entries: A+B, marked as ending here, the table,
// and C, marked as beginning here.
void CPageStream::bind(IPageElement* element)
{
    if (element->IsStub()) {
        elements.Add(element);
        return;
    }
    IPageElement* const before = lastElementThere();
    COverflowedText* const textBefore = before != nullptr ? asLogicalText(before) : nullptr;
    if (element->GetPageElementType() != PET_TEXT) {
        if (textBefore != nullptr) {
            textBefore->SetEndsHere(true);
        }
        elements.Add(element);
        return;
    }
    CText* const text = dynamic_cast<CText*>(element);
    Brv::Require(text != nullptr, unitName);
    // Joins only without a gap. After text A and a stub, text B gets a logical text of its own,
    // though A is still the text before.
    if (textBefore != nullptr && textBefore == elements.Last()) {
        textBefore->LoadTextOnTail(text);
        return;
    }
    // Across such a gap, A ends when B's first item has no overflowed head. An empty B has no
    // first item to ask, and A stays open.
    if (textBefore != nullptr && text->Count() > 0 && !text->Item(0)->HasOverflowedHead()) {
        textBefore->SetEndsHere(true);
    }
    const CPtr<COverflowedText> logicalText(new COverflowedText(text->GetStyleStorage(), 1));
    logicalText->SetBeginsHere(before != nullptr && textBefore == nullptr);
    logicalText->LoadTextOnTail(text);
    elements.Add(logicalText);
}

// Paragraphs go on behind what was deleted. Null when there is nothing else.
IPageElement* CPageStream::lastElementThere() const
{
    int last = elements.Size() - 1;
    while (last >= 0 && elements[last]->IsStub()) {
        last--;
    }
    return last >= 0 ? elements[last].Ptr() : nullptr;
}

void CPageStream::GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const
{
    ids.DeleteAll();
    for (const CPtr<IPageElement>& stub : stubs) {
        // Taken from the stubs, since one logical text in elements can stand for several page
        // elements.
        ids.Add(stub->GetPageElementId());
    }
}

bool CPageStream::hasElement(const CPageElementId& element) const
{
    return std::ranges::any_of(stubs, [&](const CPtr<IPageElement>& stub) { return stub->GetPageElementId() == element; });
}

void CPageStream::Load()
{
    Brv::Require(elements.IsEmpty(), unitName);
    rebind({});
}

void CPageStream::Unload()
{
    notifySinks(&IPageStreamNotification::NotifyBeforePageStreamChange, this);
    elements.DeleteAll();
    notifySinks(&IPageStreamNotification::NotifyAfterPageStreamChange, this);
}

void CPageStream::Load(const CPageElementId& element)
{
    if (hasElement(element)) {
        // With A, a stub and C bound, a text B that arrives in the middle turns three entries into
        // one logical text, so replacing the stub alone wouldn't do.
        rebind({});
    }
}

void CPageStream::Unload(const CPageElementId& element)
{
    if (!hasElement(element)) {
        return;
    }
    // Has to come before rebind, which drops these logical texts. The leaving text is still in the
    // storage and can be found.
    if (CText* const text = dynamic_cast<CText*>(structure.Get(unitName)->GetTextStorage()->GetPageElement(element))) {
        for (const CPtr<IPageElement>& bound : elements) {
            if (COverflowedText* const logicalText = asLogicalText(bound)) {
                logicalText->KeepFormattingBehind(text);
            }
        }
    }
    rebind(element);
}

void CPageStream::rebind(const CPageElementId& leaving)
{
    notifySinks(&IPageStreamNotification::NotifyBeforePageStreamChange, this);
    ITextStorage* const storage = structure.Get(unitName)->GetTextStorage();
    Brv::Require(storage != nullptr, unitName);
    elements.DeleteAll();
    try {
        for (const CPtr<IPageElement>& stub : stubs) {
            const CPageElementId elementId = stub->GetPageElementId();
            // The leaving element is still in the storage, so it is passed over by its identifier
            // and its stub takes the place.
            IPageElement* const element = elementId == leaving ? nullptr : storage->GetPageElement(elementId);
            Brv::Require(element == nullptr || element->GetPageElementType() == stub->GetPageElementType(), unitName);
            bind(element != nullptr ? element : stub.Ptr());
        }
    } catch (...) {
        // Half a list would pass for a bound stream; an empty one means unbound, with the stubs
        // intact.
        elements.DeleteAll();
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
        // Versions 0 to 2 have a small value and a bool in this place; both are read past to reach
        // the stubs.
        archive.ReadSmallValue();
        SkipValue<bool>(archive);
        loaded->SetKind(0);
        loaded->GetOrientation()->SetRotationType(DocumentProcessing::RT_NoRotation);
    }
    orientation = loaded;
    // Otherwise content() would go on showing the elements from before the loading.
    elements.DeleteAll();
    SerializeObjects(archive, stubs, [] { return new CPageElementStub; });
}
