/*
 * Keeps the elements of a header or footer, each a text with its rectangle, and archives them.
 * Elements made by Create and by loading both start with a new text on the storage behind the
 * owner link. Init is passed on to the text of each element.
 */
#include "Text/Content/RunningTitleText.h"

#include "BrevoObjects/ObjectArray.h"
#include "Text/Content/TextStorage.h"

namespace {

constexpr const wchar_t* unitName = L"Text/RunningTitleText";

} // namespace

CRunningTitleTextElement::CRunningTitleTextElement(CTextStorage* storage) :
    text(new CText(storage, nullptr))
{
}

CRunningTitleTextElement::CRunningTitleTextElement(IText* text, const Brv::CRect& rect) :
    text(Brv::CheckedCast<CText>(text)),
    rect(rect)
{
}

void CRunningTitleTextElement::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    text->Serialize(archive);
    archive.Serialize(rect);
}

CRunningTitleText::CRunningTitleText(CTextStorage* storage) :
    storage(LinkTo(storage, unitName))
{
}

CRunningTitleTextElement* CRunningTitleText::Create()
{
    elements.Add(new CRunningTitleTextElement(storage.Get(unitName)));
    return elements.Last();
}

void CRunningTitleText::Init()
{
    for (const Brv::CPtr<CRunningTitleTextElement>& element : elements) {
        element->Text()->Init();
    }
}

void CRunningTitleText::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // Loading needs this function to make an element, because its constructor takes the storage.
    SerializeObjects(archive, elements, [this] { return new CRunningTitleTextElement(storage.Get(unitName)); });
}
