// What a paragraph and its characters look like: parameters, styles, links, fields, redaction and
// visual order.
#include "Text/Model/AbstractTextParagraph.h"

#include "Text/Model/AbstractText.h"
#include "Text/Model/BidiOrderHelper.h"
#include "Text/Model/CharParams.h"
#include "Text/Model/TextUndoEvents.h"

#include <algorithm>

namespace {

constexpr Brv::CErrorUnit unitName(L"Text/AbstractTextParagraph", 2);

// The default argument is evaluated where require is called, so a failure reports the line of the
// failed check and not the line of this wrapper.
void require(bool condition, int line = __builtin_LINE())
{
    Brv::Require(condition, unitName, line);
}

constexpr wchar_t notSign = 0x00AC;
constexpr wchar_t redactedCharacter = L'.';

// The bit by which NextGroup selects a special character, or 0.
unsigned fieldOf(wchar_t character)
{
    switch (character) {
        case SpecialSymbols::LineBreak:
            return CPF_LineBreakChar;
        case SpecialSymbols::Object:
            return CPF_ObjectChar;
        case SpecialSymbols::Tab:
            return CPF_TabChar;
        case notSign:
            return CPF_NotSignChar;
        case L' ':
            return CPF_SpaceChar;
        case SpecialSymbols::ParagraphBreak:
            return CPF_ParagraphEndChar;
        default:
            return 0;
    }
}

CParagraphStyleId idOf(const IParagraphStyle* style)
{
    return style != nullptr ? style->GetId() : CParagraphStyleId();
}

// The end is exclusive: a run that starts at 4 with length 3 ends at 7.
template<class T>
int runEnd(const CSparseRuns<T>& runs, int position)
{
    int start = 0;
    int length = 0;
    runs.GetRange(position, start, length);
    return start + length;
}

} // namespace

void CAbstractTextParagraph::GetCharParams(int position, ICharParams* params) const
{
    charParams.Get(position, params);
    FormatDropCap(position, params);
}

// The drop cap formatting goes only into what the caller reads; charParams keeps the stored
// values. With dropCapLength 2, positions 0 and 1 get it and position 2 does not. The copied
// fields replace the stored ones, so GetCharParams must read charParams before this call.
void CAbstractTextParagraph::FormatDropCap(int position, ICharParams* params) const
{
    if (position < dropCapLength) {
        const IDropCapParams* const dropCap = ParagraphParams()->DropCap();
        params->FontFormatting()->CopyFrom(dropCap->Formatting(), dropCap->GetOverriddenFields());
    }
}

// Inserted text continues the character before it: position 5 reads the parameters at 4, and
// position 0, with nothing before it, reads those of the first character. Drop cap formatting is
// not laid over them, unlike in GetCharParams.
void CAbstractTextParagraph::GetCharParamsForInsert(int position, ICharParams* params) const
{
    requireInsertionPoint(position);
    if (Length() > 0) {
        charParams.Get(std::max(position - 1, 0), params);
        return;
    }
    // Cleaning comes first because an empty paragraph without a style sets nothing more.
    params->Clean();
    if (const IParagraphStyle* const style = GetParagraphStyle()) {
        params->SetFontStyle(style->BaseFont());
    }
}

// SetCharParamsImpl neither checks the range nor opens the range change on the owner text, so code
// that calls it directly, such as MakeRedactionImpl, has to check the range itself.
void CAbstractTextParagraph::SetCharParams(int position, int count, const ICharParams* params, unsigned fields,
    unsigned fontFields, bool flag)
{
    requireRange(position, count);
    require(params != nullptr);
    OwnerText().ChangeRange(this, position, position + count,
        [&] { SetCharParamsImpl(position, count, params, fields, fontFields, flag); });
}

void CAbstractTextParagraph::SetCharParamsImpl(int position, int count, const ICharParams* params, unsigned fields,
    unsigned fontFields, bool)
{
    if (count >= 1) {
        // The undo event is created before charParams changes, while the old parameters are still
        // in place. An empty range leaves no event.
        record<CAbstractParagraphChangeCharParamsUndoEvent>(position, count);
    }
    charParams.Set(position, count, params, fields, fontFields);
}

void CAbstractTextParagraph::UpdateCharParamsArray(const CCharParamsArray& source, int position)
{
    const int count = source.Size();
    requireRange(position, count);
    OwnerText().ChangeRange(this, position, position + count, [&] {
        if (count >= 1) {
            record<CAbstractParagraphChangeCharParamsUndoEvent>(position, count);
        }
        charParams.Replace(position, source);
    });
}

// Each selected field can only pull the end closer, so the result is the nearest boundary. If
// character parameters change at 10 and the drop cap has length 3, position 1 gives 3 with
// CPF_DropCap and 10 without it, when no other field cuts the group.
int CAbstractTextParagraph::NextGroup(int position, unsigned fields, unsigned fontFields) const
{
    requirePosition(position);
    int end = charParams.NextGroup(position, fields, fontFields);
    if ((fields & CPF_SpecialChars) != 0) {
        end = NextSpecialCharacter(text, position, end, fields);
    }
    if ((fields & CPF_DropCap) != 0 && position < dropCapLength) {
        end = std::min(end, dropCapLength);
    }
    if ((fields & CPF_TextField) != 0) {
        end = std::min(end, runEnd(textFields, position));
    }
    if ((fields & CPF_Hyperlink) != 0) {
        end = std::min(end, runEnd(hyperlinks, position));
    }
    return end;
}

// A group is either a run of one repeated special character or a stretch free of selected ones. In
// "ab", two tabs and "c", with CPF_TabChar, position 0 gives 2 and position 2 gives 4. A tab
// followed by a space ends its group even when both are selected. The result is at least position
// + 1, so stepping from group to group moves forward.
int NextSpecialCharacter(const Brv::CUnicodeString& text, int position, int end, unsigned fields)
{
    // The paragraph end is not stored in text, so positions from the text's length on read as a
    // paragraph break instead of indexing past the characters.
    const auto characterAt = [&text](int i) { return i < text.Length() ? text[i] : SpecialSymbols::ParagraphBreak; };
    const wchar_t first = characterAt(position);
    const bool isSpecial = (fieldOf(first) & fields) != 0;
    int next = position + 1;
    while (next < end && (isSpecial ? characterAt(next) == first : (fieldOf(characterAt(next)) & fields) == 0)) {
        next++;
    }
    return next;
}

// The paragraph keeps the identifier and looks the style up on each call. The result is null for a
// null identifier and also when the storage does not know it.
const IParagraphStyle* CAbstractTextParagraph::GetParagraphStyle() const
{
    const CAbstractText& ownerText = OwnerText();
    return styleId.IsNull() ? nullptr : ownerText.styleStorage->GetParagraphStyleById(styleId);
}

// The style as the text's own storage knows it, added there when it is new.
const IParagraphStyle* CAbstractTextParagraph::registered(const IParagraphStyle* style) const
{
    CAbstractText& ownerText = OwnerText();
    if (style == nullptr) {
        return nullptr;
    }
    // Without a document behind it a page's storage takes no new styles, but knows its own.
    const IParagraphStyle* const known = ownerText.styleStorage->GetParagraphStyleById(style->GetId());
    const IParagraphStyle* const own = known != nullptr ? known : ownerText.styleStorage->AddParagraphStyle(style);
    require(own != nullptr);
    return own;
}

void CAbstractTextParagraph::SetParagraphStyle(const IParagraphStyle* style)
{
    CAbstractText& ownerText = OwnerText();
    const IParagraphStyle* const newStyle = registered(style);
    if (GetParagraphStyle() == newStyle) {
        return;
    }
    // The character parameters must change first: ChangeParagraphStyleInCharParamsImpl takes the
    // old style from GetParagraphStyle, which would already give the new one after
    // SetParagraphStyleImpl. Removing the style leaves the character parameters alone.
    if (newStyle != nullptr) {
        ownerText.ChangeRange(this, 0, End(), [&] { ChangeParagraphStyleInCharParamsImpl(newStyle); });
    }
    ownerText.ChangeParagraph(this, [&] { SetParagraphStyleImpl(newStyle); });
    require(newStyle == nullptr || GetParagraphStyle() != nullptr);
}

void CAbstractTextParagraph::SetParagraphStyleImpl(const IParagraphStyle* style)
{
    if (idOf(style) == styleId) {
        return;
    }
    record<CAbstractParagraphChangeParamsUndoEvent>();
    styleId = idOf(registered(style));
}

void CAbstractTextParagraph::ChangeParagraphStyleInCharParamsImpl(const IParagraphStyle* style)
{
    if (End() > 0) {
        record<CAbstractParagraphChangeCharParamsUndoEvent>(0, End());
    }
    charParams.ChangeParagraphStyle(GetParagraphStyle(), style);
}

// Changes just the identifier: no undo event is recorded here and charParams is not adapted to the
// new style, in contrast to SetParagraphStyle.
void CAbstractTextParagraph::SetParagraphStyleWhithoutUndo(const IParagraphStyle* style)
{
    OwnerText().ChangeParagraph(this, [&] { styleId = idOf(registered(style)); });
}

// The identifier of a paragraph's style as this paragraph can hold it. While a page's storage has no
// document behind it, most styles are not found and none can be added: identifiers are copied as they are.
CParagraphStyleId CAbstractTextParagraph::styleIdFrom(const IAbstractTextParagraph* source) const
{
    if (const IParagraphStyle* const style = source->GetParagraphStyle()) {
        return OwnerText().GetGlobalStyleStorage() != nullptr ? registered(style)->GetId() : style->GetId();
    }
    const auto* const real = dynamic_cast<const CAbstractTextParagraph*>(source);
    return real != nullptr ? real->styleId : CParagraphStyleId();
}

void CAbstractTextParagraph::CopyParamsFrom(const IAbstractTextParagraph* source)
{
    require(source != nullptr);
    OwnerText().ChangeParagraph(this, [&] { CopyParamsFromImpl(source, true); });
}

void CAbstractTextParagraph::CopyParamsFromImpl(const IAbstractTextParagraph* source, bool withDropCap)
{
    require(source != nullptr);
    const auto* const real = dynamic_cast<const CAbstractTextParagraph*>(source);
    // False only when both paragraphs are of this class and neither has settings; comparing and
    // copying settings is then skipped. A source of another class counts as having them.
    const bool hasAnySettings = hasSettings() || real == nullptr || real->hasSettings();
    const CParagraphStyleId newStyleId = styleIdFrom(source);
    // Equal parameters return before the undo event is recorded. The drop cap length is compared
    // only when it would be copied.
    if (newStyleId == styleId && source->GetOverriddenFields() == overriddenFields
        && (!withDropCap || source->GetDropCapLength() == dropCapLength) && (!hasAnySettings || hasSameSettings(source))) {
        return;
    }
    record<CAbstractParagraphChangeParamsUndoEvent>();
    if (source == this) {
        return;
    }
    styleId = newStyleId;
    if (hasAnySettings) {
        // Without the drop cap, its settings are masked out here and dropCapLength is kept below,
        // so the two stay matched.
        settings().CopyFrom(source, withDropCap ? PPF_ALL : PPF_ALL & ~PPF_DROP_CAP);
    }
    // Replaced and not merged: a field overridden here but not in the source loses its mark.
    overriddenFields = source->GetOverriddenFields();
    if (withDropCap) {
        dropCapLength = source->GetDropCapLength();
    }
}

// A paragraph with settings never equals one without, even if the values would be the same.
bool CAbstractTextParagraph::HasParamsOf(const CAbstractTextParagraph& other) const
{
    return styleId == other.styleId && overriddenFields == other.overriddenFields && dropCapLength == other.dropCapLength
        && hasSettings() == other.hasSettings() && (!hasSettings() || hasSameSettings(&other));
}

bool CAbstractTextParagraph::hasSameSettings(const IAbstractTextParagraph* source) const
{
    const CSettings& own = settings();
    return own.Params->IsEqual(source->ParagraphParams()) && own.Tabs->IsEqual(source->TabPositions())
        && own.List->IsEqual(source->ListParams());
}

void CAbstractTextParagraph::SetOverriddenFields(unsigned fields)
{
    OwnerText().ChangeParagraph(this, [&] { SetOverriddenFieldsImpl(fields); });
}

void CAbstractTextParagraph::SetOverriddenFieldsImpl(unsigned fields)
{
    if (fields != overriddenFields) {
        record<CAbstractParagraphChangeParamsUndoEvent>();
        overriddenFields = fields;
    }
}

void CAbstractTextParagraph::ChangeRTL(bool isRtl)
{
    if (ParagraphParams()->IsRTL() == isRtl) {
        return;
    }
    OwnerText().ChangeParagraph(this, [&] { ChangeRtlImpl(isRtl); });
}

void CAbstractTextParagraph::ChangeRtlImpl(bool)
{
    // This implementation fails for either direction. ChangeRTL calls ChangeRtlImpl only when the
    // direction really differs.
    require(false);
}

void CAbstractTextParagraph::SetDropCapLength(int length)
{
    require(length >= 0);
    if (length == dropCapLength) {
        return;
    }
    CAbstractText& ownerText = OwnerText();
    // The range covers the longer of the two drop caps, since characters may lose the formatting
    // as well as gain it. Going from 3 to 1 in a longer paragraph changes positions 0 to 2; going
    // from 0 to 5 with End() at 4 changes 0 to 3.
    ownerText.ChangeParagraph(this, [&] {
        // It can be longer than the paragraph.
        ownerText.ChangeRange(this, 0, std::min(std::max(length, dropCapLength), End()), [&] {
            record<CAbstractParagraphChangeParamsUndoEvent>();
            dropCapLength = length;
        });
    });
}

void CAbstractTextParagraph::requireOwnSettings(bool isOwn) const
{
    require(isOwn);
}

// While a text is loaded, neither its listeners nor its undo stack hear of the paragraphs.
void CAbstractTextParagraph::beforeSettingsChange(unsigned fields)
{
    CAbstractText& ownerText = OwnerText();
    if (!ownerText.IsLoading()) {
        ownerText.SendNotifyBeforeTextParagraphChange(this);
        record<CAbstractParagraphChangeParamsUndoEvent>();
    }
    // Done during loading too, so loaded values also count as overridden. It follows the undo
    // event, which is thus created with the old set of fields.
    overriddenFields |= fields;
}

void CAbstractTextParagraph::afterSettingsChange(const TSettingsChange&)
{
    CAbstractText& ownerText = OwnerText();
    if (!ownerText.IsLoading()) {
        ownerText.SendNotifyAfterTextParagraphChange(this);
    }
}

Brv::CPtr<IHyperlink> CAbstractTextParagraph::GetHyperlink(int position) const
{
    requirePosition(position);
    const CHyperlink& link = hyperlinks.GetAt(position);
    return link.IsEmpty() ? nullptr : new CHyperlink(link);
}

void CAbstractTextParagraph::GetHyperlinkRange(int position, int& start, int& length) const
{
    requirePosition(position);
    hyperlinks.GetRange(position, start, length);
}

void CAbstractTextParagraph::SetHyperlink(int position, int count, const IHyperlink* link)
{
    requireRange(position, count);
    if (count == 0) {
        return;
    }
    OwnerText().ChangeRange(this, position, position + count, [&] { SetHyperlinkImpl(position, count, link); });
}

void CAbstractTextParagraph::SetHyperlinkImpl(int position, int count, const IHyperlink* link)
{
    record<CAbstractParagraphChangeHyperlinkUndoEvent>(position, count);
    hyperlinks.Set(CHyperlink(link), position, count);
}

void CAbstractTextParagraph::GetTextFieldRange(int position, int& start, int& length) const
{
    textFields.GetRange(position, start, length);
}

void CAbstractTextParagraph::SetTextField(int position, int count, TTextField field, const Brv::CUnicodeString& string)
{
    requireRange(position, count);
    // A string belongs to a field, so clearing the range with TF_NONE must come with an empty one.
    require(field != TF_NONE || string.IsEmpty());
    if (count == 0) {
        return;
    }
    OwnerText().ChangeRange(this, position, position + count, [&] { SetTextFieldImpl(position, count, field, string); });
}

void CAbstractTextParagraph::SetTextFieldImpl(int position, int count, TTextField field, const Brv::CUnicodeString& string)
{
    record<CAbstractParagraphChangeTextFieldsUndoEvent>(position, count);
    textFields.Set({ field, string }, position, count);
}

void CAbstractTextParagraph::MakeRedactionImpl(int position, int count)
{
    requireRange(position, count);
    if (count == 0) {
        return;
    }
    CCharParams params;
    params.ChangeAttributes(0, CPF_Redacted);
    SetCharParamsImpl(position, count, &params, CPF_Redacted, 0, true);
    // The range may take in the paragraph end, which has parameters but no character in text. With
    // Length() 5, position 3 and count 3, positions 3 to 5 are marked but only characters 3 and 4
    // are replaced.
    const int end = std::min(position + count, Length());
    for (int i = position; i < end; i++) {
        ReplaceSymbolImpl(i, redactedCharacter);
    }
    checkEnd();
}

// The helper works on the copy, so the paragraph's own text is unchanged. visualText stays in
// logical order with just the mirrored characters swapped; order holds the visual position of each
// logical one.
void CAbstractTextParagraph::GetVisualOrder(Brv::CUnicodeString& visualText, Brv::CArray<int>& order) const
{
    visualText = text;
    CBidiOrderHelperImpl().GetVisualOrder(visualText, ParagraphParams()->IsRTL(), order);
}
