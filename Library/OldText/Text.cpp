#include "OldText/Text.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/UndoStackGroup.h"
#include "OldText/TextUndoEvents.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextImpl";

const Brv::CClassRegistrar<CText> textRegistrar(L"Text");

constexpr TCharParamsMask synthesisStyles = CP_SynthesisStyle | CP_ReservedSynthesisStyle;

void addPart(Brv::CArray<Brv::CRect>& part, const Brv::CRect& rect)
{
    if (!rect.IsEmpty()) {
        part.Add(rect);
    }
}

void splitRegionHorz(const Brv::CArray<Brv::CRect>& region, int y, IText* upper, IText* lower)
{
    Brv::CArray<Brv::CRect> upperPart;
    Brv::CArray<Brv::CRect> lowerPart;
    for (const Brv::CRect& rect : region) {
        addPart(upperPart, { rect.left, rect.top, rect.right, std::min(rect.bottom, y) });
        addPart(lowerPart, { rect.left, std::max(rect.top, y), rect.right, rect.bottom });
    }
    upper->SetSynthesisRegion(upperPart);
    lower->SetSynthesisRegion(lowerPart);
}

void splitRegionVert(const Brv::CArray<Brv::CRect>& region, int x, IText* left, IText* right)
{
    Brv::CArray<Brv::CRect> leftPart;
    Brv::CArray<Brv::CRect> rightPart;
    for (const Brv::CRect& rect : region) {
        addPart(leftPart, { rect.left, rect.top, std::min(rect.right, x), rect.bottom });
        addPart(rightPart, { std::max(rect.left, x), rect.top, rect.right, rect.bottom });
    }
    left->SetSynthesisRegion(leftPart);
    right->SetSynthesisRegion(rightPart);
}

} // namespace

void CText::AttachUndoStack(IUndoStack* stack)
{
    CUndoableImpl::AttachUndoStack(stack);
    paragraphs->AttachUndoStack(stack);
}

void CText::requirePosition(const CTextPos& pos) const
{
    Brv::Require(pos.Paragraph >= 0 && pos.Paragraph < paragraphs->Count(), unitName);
    Brv::Require(pos.Character >= 0 && pos.Character <= paragraphs->Item(pos.Paragraph)->Length(), unitName);
}

void CText::DoNotifyBeforeTextRangeInsert()
{
    notifySinks(&ITextNotification::BeforeTextRangeInsert, this);
}

// Sinks may change the positions, which are copies.
void CText::notifyRange(TRangeEvent event, CTextPos from, CTextPos to)
{
    notifySinks(event, this, from, to);
}

void CText::DoNotifyTextAttributesChanged()
{
    notifySinks(&ITextNotification::TextAttributesChanged, this);
}

void CText::SetBackgroundColor(unsigned color)
{
    if (color == backgroundColor) {
        return;
    }
    Record<CTextColorUndoEvent>(this);
    backgroundColor = color;
    DoNotifyTextAttributesChanged();
}

void CText::SetTextOrientation(TTextOrientation newOrientation)
{
    if (newOrientation == orientation) {
        return;
    }
    Record<CTextOrientationUndoEvent>(this);
    orientation = newOrientation;
    DoNotifyTextAttributesChanged();
}

// An insertion is recorded when the content is in its place, with what the paragraph that took it
// was before.
class CText::CInsertion {
public:
    CInsertion(CText& text, const CTextPos& from) :
        text(text),
        from(from),
        group(text.GetUndoStack())
    {
        if (text.GetUndoStack() != nullptr) {
            frames = CParagraphFrames(text, from.Paragraph, from.Paragraph);
        }
        text.DoNotifyBeforeTextRangeInsert();
    }

    void Finish(const CTextPos& to, const Brv::CArray<Brv::CRect>* oldRegion = nullptr)
    {
        text.Record<CInsertTextUndoEvent>(&text, from, to, std::move(frames), oldRegion);
        text.DoNotifyTextRangeInsert(from, to);
    }

private:
    CText& text;
    const CTextPos from;
    const CUndoStackGroup group;
    CParagraphFrames frames;
};

// A text that goes into itself must not change while it is read.
Brv::CPtr<const CText> CText::asSource(const IText* source) const
{
    const CText* const text = Brv::CheckedCast<CText>(source);
    if (text != this) {
        return text;
    }
    const Brv::CPtr<CText> copy(new CText);
    for (int i = 0; i < paragraphs->Count(); i++) {
        copy->paragraphs->Insert(i, paragraphs->Item(i));
    }
    copy->region = region;
    return copy;
}

void CText::Insert(const CTextPos& pos, const IText* source)
{
    const Brv::CPtr<const CText> sourceText = asSource(source);
    const int count = sourceText->paragraphs->Count();
    if (count == 0) {
        return;
    }
    if (pos.Paragraph == paragraphs->Count()) {
        insertAtEnd(pos, *sourceText);
        return;
    }
    requirePosition(pos);
    if (count == 1) {
        insertIntoParagraph(pos, *sourceText);
    } else {
        insertParagraphs(pos, *sourceText);
    }
}

void CText::insertIntoParagraph(const CTextPos& pos, const CText& source)
{
    const CParagraph* const content = source.paragraphs->Item(0);
    if (content->Length() == 0) {
        return;
    }
    CInsertion insertion(*this, pos);
    paragraphs->Item(pos.Paragraph)->Insert(pos.Character, content);
    insertion.Finish({ pos.Paragraph, pos.Character + content->Length() });
}

void CText::insertParagraphs(const CTextPos& pos, const CText& source)
{
    const int count = source.paragraphs->Count();
    CRemovedParagraphs removed;
    CInsertion insertion(*this, pos);
    divide(pos);
    for (int i = 0; i < count; i++) {
        paragraphs->Insert(pos.Paragraph + 1 + i, source.paragraphs->Item(i));
        paragraphs->Item(pos.Paragraph + 1 + i)->SetId({});
    }
    glue(pos.Paragraph + count, SV_Second, removed);
    glue(pos.Paragraph, SV_First, removed);
    insertion.Finish({ pos.Paragraph + count - 1, source.paragraphs->Item(count - 1)->Length() });
}

// The source stands for a range that ends with the break of its last paragraph but one.
void CText::insertAtEnd(const CTextPos& pos, const CText& source)
{
    const int count = source.paragraphs->Count() - 1;
    Brv::Require(pos.Character == 0 && source.paragraphs->Item(count)->Length() == 0, unitName);
    CInsertion insertion(*this, pos);
    for (int i = 0; i < count; i++) {
        paragraphs->Insert(paragraphs->Count(), source.paragraphs->Item(i));
    }
    insertion.Finish({ paragraphs->Count(), 0 });
}

void CText::Append(const IText* source)
{
    const Brv::CPtr<const CText> sourceText = asSource(source);
    CInsertion insertion(*this, { paragraphs->Count(), 0 });
    for (int i = 0; i < sourceText->paragraphs->Count(); i++) {
        paragraphs->Insert(paragraphs->Count(), sourceText->paragraphs->Item(i));
    }
    const Brv::CArray<Brv::CRect> oldRegion = region;
    region.InsertAt(sourceText->region, region.Size());
    insertion.Finish({ paragraphs->Count(), 0 }, &oldRegion);
}

void CText::InsertParagraphBreak(const CTextPos& pos)
{
    const bool isAtEnd = pos.Paragraph == paragraphs->Count();
    if (isAtEnd) {
        Brv::Require(pos.Character == 0, unitName);
    } else {
        requirePosition(pos);
    }
    CInsertion insertion(*this, pos);
    if (isAtEnd) {
        paragraphs->Insert(pos.Paragraph, nullptr);
    } else {
        divide(pos);
    }
    insertion.Finish({ pos.Paragraph + 1, 0 });
}

// Breaks a paragraph in two. The second part is the paragraph itself, the first a copy.
void CText::divide(const CTextPos& pos)
{
    requirePosition(pos);
    paragraphs->Insert(pos.Paragraph, paragraphs->Item(pos.Paragraph));
    CParagraph* const first = paragraphs->Item(pos.Paragraph);
    CParagraph* const second = paragraphs->Item(pos.Paragraph + 1);
    first->Remove(pos.Character, false);
    second->Remove(pos.Character, true);
    (pos.Character == 0 ? first : second)->ResetDropCap();
    // The longer part stays the paragraph that it was.
    (first->Length() > second->Length() ? second : first)->SetId({});
}

// Joins two paragraphs; one of them stays. It keeps its identifier, unless it has none or is the
// second and shorter than the first.
void CText::glue(int index, TSurvivor survivor, CRemovedParagraphs& removed)
{
    Brv::Require(index >= 0 && index <= paragraphs->Count() - 2, unitName);
    CParagraph* const first = paragraphs->Item(index);
    CParagraph* const second = paragraphs->Item(index + 1);
    if (survivor == SV_First) {
        if (first->GetId().IsEmpty()) {
            first->SetId(second->GetId());
        }
        first->Append(second, false);
        paragraphs->Delete(index + 1, 1, removed);
        return;
    }
    if (!first->GetId().IsEmpty() && (second->GetId().IsEmpty() || second->Length() < first->Length())) {
        second->SetId(first->GetId());
    }
    second->Append(first, true);
    if (first->Length() > 0) {
        second->GetDropCapInfo()->CopyFrom(first->GetDropCapInfo());
    }
    paragraphs->Delete(index, 1, removed);
}

// Gives whether the range reaches the end position, from the beginning of a paragraph.
bool CText::requireRange(const CTextPos& from, const CTextPos& to) const
{
    Brv::Require(from <= to, unitName);
    requirePosition(from);
    if (to.Paragraph == paragraphs->Count()) {
        Brv::Require(to.Character == 0 && from.Character == 0, unitName);
        return true;
    }
    requirePosition(to);
    return false;
}

void CText::Delete(const CTextPos& from, const CTextPos& to)
{
    if (from == to) {
        return;
    }
    const bool isUpToEnd = requireRange(from, to);
    const CUndoStackGroup group(GetUndoStack());
    CRemovedParagraphs removed;
    notifyRange(&ITextNotification::BeforeTextRangeDelete, from, to);
    const Brv::CPtr<IUndoEvent> undoEvent(GetUndoStack() != nullptr ? new CDeleteTextUndoEvent(this, from, to) : nullptr);
    if (isUpToEnd) {
        paragraphs->Delete(from.Paragraph, to.Paragraph - from.Paragraph, removed);
    } else if (from.Paragraph == to.Paragraph) {
        paragraphs->Item(from.Paragraph)->Delete(from.Character, to.Character - from.Character);
    } else {
        divide(to);
        divide(from);
        paragraphs->Delete(from.Paragraph + 1, to.Paragraph - from.Paragraph + 1, removed);
        glue(from.Paragraph, SV_First, removed);
    }
    if (GetUndoStack() != nullptr) {
        Brv::Require(undoEvent != nullptr, unitName);
        GetUndoStack()->AddEvent(undoEvent);
    }
    notifyRange(&ITextNotification::AfterTextRangeDelete, from, to);
}

Brv::CPtr<IText> CText::GetRange(const CTextPos& from, const CTextPos& to) const
{
    const Brv::CPtr<CText> range(new CText);
    if (from == to) {
        return range;
    }
    const bool isUpToEnd = requireRange(from, to);
    if (!isUpToEnd && from.Paragraph == to.Paragraph) {
        range->paragraphs->Insert(0, paragraphs->Item(from.Paragraph), from.Character, to.Character - from.Character);
        return range;
    }
    for (int i = from.Paragraph; i <= std::min(to.Paragraph, paragraphs->Count() - 1); i++) {
        range->paragraphs->Insert(i - from.Paragraph, paragraphs->Item(i));
    }
    if (isUpToEnd) {
        range->paragraphs->Insert(range->paragraphs->Count(), nullptr);
        return range;
    }
    CParagraph* const last = range->paragraphs->Item(to.Paragraph - from.Paragraph);
    last->Delete(to.Character, last->Length() - to.Character);
    range->paragraphs->Item(0)->Delete(0, from.Character);
    return range;
}

void CText::SeparateHorz(int y, Brv::CPtr<IText>& upper, Brv::CPtr<IText>& lower) const
{
    const Brv::CPtr<CText> upperText(new CText);
    const Brv::CPtr<CText> lowerText(new CText);
    splitRegionHorz(region, y, upperText, lowerText);
    bool isBelow = false;
    for (int i = 0; i < paragraphs->Count(); i++) {
        const CParagraph* const paragraph = paragraphs->Item(i);
        if (isBelow) {
            lowerText->paragraphs->Insert(lowerText->paragraphs->Count(), paragraph);
        } else {
            isBelow = paragraph->SeparateHorz(y, upperText, lowerText);
        }
    }
    upper = upperText;
    lower = lowerText;
}

void CText::SeparateVert(int x, Brv::CPtr<IText>& left, Brv::CPtr<IText>& right) const
{
    const Brv::CPtr<CText> leftText(new CText);
    const Brv::CPtr<CText> rightText(new CText);
    splitRegionVert(region, x, leftText, rightText);
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->SeparateVert(x, leftText, rightText);
    }
    left = leftText;
    right = rightText;
}

// Every step is an edit of its own, here and in the target.
void CText::SplitBeforeParagraph(int y, int paragraphIndex, IText* target)
{
    Brv::Require(target != nullptr && target != this && orientation == 0 && target->Paragraphs()->Count() == 0, unitName);
    Brv::Require(paragraphIndex >= 0 && paragraphIndex < paragraphs->Count(), unitName);
    target->ChangeAttributes(~GetAllAttributes(), GetAllAttributes());
    target->SetBackgroundColor(backgroundColor);
    target->SetTextOrientation({});
    splitRegionHorz(region, y, this, target);
    target->SetRecognitionSessionId(recognitionSessionId);

    // The range up to the end position would bring one paragraph too many.
    const Brv::CPtr<CText> moved(new CText);
    for (int i = paragraphIndex; i < paragraphs->Count(); i++) {
        moved->paragraphs->Insert(i - paragraphIndex, paragraphs->Item(i));
    }
    target->Append(moved);
    Delete({ paragraphIndex, 0 }, { paragraphs->Count(), 0 });
}

void CText::discard(TCharParamsMask mask)
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->Discard(mask);
    }
}

void CText::DiscardRectangles()
{
    region.FreeBuffer();
    discard(CP_Rect | CP_Geometry | CP_GeometryByte);
}

// They are found from the variants of the character and of its word.
void CText::DiscardExtendedRecAttributes()
{
    discard(CP_WordVariants | CP_CharacterVariants);
}

void CText::DiscardRecVariantsAttributes()
{
    discard(CP_CharacterVariants);
}

void CText::DiscardWordVariantsAttributes()
{
    discard(CP_WordVariants);
}

void CText::DiscardSynthesisStyles(bool withFontStyles)
{
    discard(withFontStyles ? synthesisStyles | CP_FontStyleId : synthesisStyles);
    for (int i = 0; withFontStyles && i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->SetParagraphStyleId(-1);
    }
}

void CText::DiscardAllFormatting()
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->DiscardAllFormatting();
    }
}

void CText::CopyFormattingFromStyles(const IFontFormattingStyles* styles)
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->CopyFormattingFromStyles(styles);
    }
}

void CText::Check() const
{
    for (int i = 0; i < paragraphs->Count(); i++) {
        paragraphs->Item(i)->Check();
    }
}

} // namespace OldText
