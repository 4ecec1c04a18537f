/*
 * Keeps a paragraph as parallel sequences: the text, and run-length lists of pictures, tab
 * records, hyperlinks and named properties, with one entry for each character, while the character
 * parameters have one more for the paragraph's end. An edit must change all of them and the lines
 * alike, which Check verifies. Inserting single characters, changing character parameters and
 * setting hyperlinks record an undo event and notify through the parent text. The operations on
 * ranges, from the Insert that takes a source paragraph to PutBack, do neither. CParagraphFrame
 * keeps what an undo returns through GiveBack.
 */
#include "OldText/Paragraph.h"

#include "Interfaces/UndoStackGroup.h"
#include "OldText/IFontFormattingStyles.h"
#include "OldText/ParagraphUndoEvents.h"
#include "OldText/TextUndoEvents.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextParagraph";

// The record of a tab character that was inserted without one.
constexpr CTabCharInfo defaultTabCharInfo = { 0, 0, L' ', 1 };

// Which attribute of a character follows which attribute of its font style.
constexpr struct {
    // The two columns are bits of different sets: a style with 0x30 sets 0x1 and 0x2 of its
    // characters and clears 0x40.
    unsigned Attribute;
    unsigned StyleAttribute;
} StyleAttributes[] = {
    { 0x1, 0x20 },
    { 0x2, 0x10 },
    { 0x40, 0x40 },
};

// All that a font style tells of its characters.
constexpr TCharParamsMask styleMask = 0x43 | CP_FontSize | CP_Font | CP_HorizontalScale | CP_Spacing;

// Writes only what the mask selects; its low bits are attributes of the character, not of the
// style.
void applyStyle(ICharParams* params, const IFontFormattingStyle* style, TCharParamsMask mask)
{
    for (const auto& pair : StyleAttributes) {
        if ((mask & pair.Attribute) != 0) {
            params->ChangeAttributes(pair.Attribute, (style->GetAllAttributes() & pair.StyleAttribute) != 0 ? pair.Attribute : 0);
        }
    }
    if ((mask & CP_Font) != 0) {
        params->SetFont(style->GetFontName(), style->GetFontFamily());
    }
    if ((mask & CP_FontSize) != 0) {
        params->SetFontSize(style->GetFontSize());
    }
    if ((mask & CP_Spacing) != 0) {
        // A style has no delta spacing, so the character keeps its own.
        params->SetSpacing(style->GetSpacing(), params->GetDeltaSpacing());
    }
    if ((mask & CP_HorizontalScale) != 0) {
        params->SetHorizontalScale(style->GetScaling());
    }
}

// Null for characters without a style.
const IFontFormattingStyle* findStyle(const ICharParams& params, const IFontFormattingStyles* styles)
{
    if (styles == nullptr || params.GetFontStyleId() == -1) {
        return nullptr;
    }
    const IFontFormattingStyle* const style = styles->FindItemById(params.GetFontStyleId());
    // A style number that the styles don't contain is an error, and isn't treated as a character
    // without a style.
    Brv::Require(style != nullptr, unitName);
    return style;
}

// Whether two characters look the same as far as styles tell.
bool isSameByStyle(const ICharParams& a, const ICharParams& b, TCharParamsMask mask)
{
    const auto isSame = [mask](TCharParamsMask bit, bool isEqual) { return (mask & bit) == 0 || isEqual; };
    // The exclusive or leaves the attributes in which the two differ: 0x3 and 0x1 leave 0x2, which
    // counts only when the mask selects it.
    return (mask & styleMask & (a.GetAllAttributes() ^ b.GetAllAttributes())) == 0
        && isSame(CP_FontSize, a.GetFontSize() == b.GetFontSize())
        && isSame(CP_Font, a.GetFontName() == b.GetFontName())
        && isSame(CP_HorizontalScale, a.GetHorizontalScale() == b.GetHorizontalScale())
        && isSame(CP_Spacing, a.GetSpacing() == b.GetSpacing());
}

} // namespace

// Params is the paragraph's own object and not a copy, so that GiveBack can return that very
// object. Of the line at `pos` only what CopyDAParamsFrom takes is kept, in a line of the frame's
// own.
CParagraphFrame::CParagraphFrame(const CParagraph& paragraph, int pos) :
    Params(paragraph.params),
    Id(paragraph.id),
    Line(new CParagraphLine({}))
{
    Line->CopyDAParamsFrom(paragraph.lines->FindLine(pos));
    // The large initial belongs to the start of the paragraph, so a frame for a later position
    // goes without it, and GiveBack then leaves the initial alone.
    if (pos == 0) {
        KeepDropCap(paragraph);
    }
}

void CParagraphFrame::KeepDropCap(const CParagraph& paragraph)
{
    DropCap.emplace().CopyFrom(&paragraph.dropCap);
}

CParagraph::CParagraph(CText* parentText) :
    parent(LinkTo(parentText, unitName)),
    params(new CParagraphParams),
    charParams(parentText->Names()),
    extendedInfo(Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedParagraphInfo"))
{
    // The lines need a link to this paragraph, and are therefore made in the body, once the
    // members are there.
    lines = new CParagraphLines(Link());
    params->AttachUndoStack(parentText->GetUndoStack());
    const CCharParams defaultParams;
    // This entry is for the paragraph's end. It is there from the beginning, so that there is
    // always one entry more than there are characters.
    charParams.Insert(0, &defaultParams, true);
}

// A full copy for a text that may be another one: the character parameters are rebuilt on the name
// tables of the new parent, because their fonts and languages are indexes into these.
CParagraph::CParagraph(CText* parentText, const CParagraph* source) :
    parent(LinkTo(parentText, unitName)),
    id(source->id),
    paragraphStyleId(source->paragraphStyleId),
    rect(source->rect),
    hyperlinks(source->hyperlinks),
    text(source->text),
    charParams(parentText->Names(), source->charParams),
    pictures(source->pictures),
    tabs(source->tabs),
    extendedInfo(Brv::DuplicateObject(source->extendedInfo.Ptr()))
{
    lines = new CParagraphLines(Link(), source->lines);
    copyParams(source);
    dropCap.CopyFrom(&source->dropCap);
    namedProperties.CopyFrom(source->namedProperties);
}

// A new paragraph from a range of characters. The range may be empty; the paragraph's own data,
// such as its id, style number and layout, is copied even then.
CParagraph::CParagraph(CText* parentText, const CParagraph* source, int from, int count) :
    parent(LinkTo(parentText, unitName)),
    id(source->id),
    paragraphStyleId(source->paragraphStyleId),
    rect(source->rect),
    charParams(parentText->Names())
{
    Brv::Require(from >= 0 && count >= 0 && from <= source->Length() - count, unitName);
    copyParams(source);
    lines = new CParagraphLines(Link(), source->lines, from, count);
    text = source->text.Mid(from, count);
    // One entry more than the characters: what follows the range becomes the formatting of the new
    // end. For `from` 2 and `count` 3, entries 2 to 5 are taken, and 5 serves the end.
    charParams.Insert(0, source->charParams, from, count + 1);
    if (source->BeginsWithFirstLine(from, count)) {
        dropCap.CopyFrom(&source->dropCap);
    }
    // The named properties refuse a count of 0.
    if (count > 0) {
        pictures.Add(source->pictures, from, count);
        tabs.Add(source->tabs, from, count);
        hyperlinks.Add(source->hyperlinks, from, count);
        namedProperties.Add(source->namedProperties, from, count);
    }
    extendedInfo = Brv::DuplicateObject(source->extendedInfo.Ptr());
}

// First the copy, then the stack: there is nothing to undo yet.
void CParagraph::copyParams(const CParagraph* source)
{
    const Brv::CPtr<CParagraphParams> copy(new CParagraphParams);
    copy->CopyFrom(source->params);
    params = copy;
    params->AttachUndoStack(Parent()->GetUndoStack());
}

CText* CParagraph::Parent() const
{
    return parent.Get(unitName);
}

IText* CParagraph::ParentText()
{
    return Parent();
}

// The paragraph must still be in its text.
CTextPos CParagraph::positionAt(int pos) const
{
    const int index = Parent()->Paragraphs()->Find(this);
    Brv::Require(index != -1, unitName);
    return { index, pos };
}

// Adds up the lines before the given one: after lines of 4 and 6 characters, the third begins at
// 10. A line of another paragraph is an internal error.
int CParagraph::GetFirstCharIndex(const CParagraphLine* line) const
{
    int index = 0;
    for (int i = 0; i < lines->Count(); i++) {
        if (lines->Item(i) == line) {
            return index;
        }
        index += lines->Item(i)->GetCharactersCount();
    }
    Brv::InternalError(unitName);
}

void CParagraph::GetCharParams(int pos, ICharParams* result, const IFontFormattingStyles* styles) const
{
    Brv::Require(pos >= 0 && pos <= Length(), unitName);
    charParams.Get(pos, result);
    const IFontFormattingStyle* const style = findStyle(*result, styles);
    if (style != nullptr) {
        // What the user has set stays; the style gives the rest. A size set by hand is kept while
        // the font comes from the style.
        applyStyle(result, style, ~result->WhatModifiedByUser());
    }
}

// The common course of parameter changes: check, find the position, record, change, notify.
template<class TChange>
void CParagraph::changeCharParams(int pos, int count, TChange change)
{
    const int length = Length();
    // One more than the characters is allowed, for the paragraph's end: with 10 characters, a
    // range from 8 may count up to 3.
    Brv::Require(pos >= 0 && pos <= length && count >= 0 && count <= length + 1 - pos, unitName);
    if (count == 0) {
        return;
    }
    // Found first, so that a paragraph no longer in its text is refused before anything is
    // recorded or changed.
    const CTextPos from = positionAt(pos);
    // Recorded while the old parameters are still in place.
    Parent()->Record<CChangeParagraphUndoEvent>(this, pos, count);
    change();
    Parent()->DoNotifyTextRangeChange(from, { from.Paragraph, pos + count });
}

void CParagraph::SetCharParams(int pos, int count, const ICharParams* newParams, TCharParamsMask mask, bool byUser)
{
    Brv::Require(newParams != nullptr, unitName);
    changeCharParams(pos, count, [&] { charParams.Set(pos, count, newParams, mask, byUser); });
}

void CParagraph::CleanModifiedByUser(int pos, int count, TCharParamsMask mask)
{
    changeCharParams(pos, count, [&] { charParams.CleanModifiedByUser(pos, count, mask); });
}

int CParagraph::NextGroup(int pos, TCharParamsMask mask, const IFontFormattingStyles* styles) const
{
    const int length = Length();
    Brv::Require(pos >= 0 && pos < length, unitName);
    // Styles need no look when there are none, when the style number is itself selected, or when
    // nothing selected comes from a style. The result is cut to the length, since a group of
    // parameters may run on over the paragraph's end.
    if (styles == nullptr || (mask & CP_FontStyleId) != 0 || (mask & styleMask) == 0) {
        return std::min(charParams.NextGroup(pos, mask), length);
    }
    // Characters of different styles may look the same: each border between styles is examined.
    const int end = std::min(charParams.NextGroup(pos, mask & ~styleMask), length);
    CCharParams before;
    CCharParams after;
    // `next` goes from border to border, where either a selected parameter of the characters
    // themselves or their style number changes.
    int next = charParams.NextGroup(pos, mask | CP_FontStyleId);
    while (next < end) {
        GetCharParams(next - 1, &before, styles);
        GetCharParams(next, &after, styles);
        // A border inside one style counts at once. Between two styles it counts only when the
        // resolved looks differ: if both styles give size 12 and only the size is asked for, the
        // group goes on.
        if (before.GetFontStyleId() == after.GetFontStyleId() || !isSameByStyle(before, after, mask)) {
            return next;
        }
        next = charParams.NextGroup(next, mask | CP_FontStyleId);
    }
    // Here something changes that styles don't tell, or the characters end.
    return end;
}

const CTabCharInfo& CParagraph::TabCharInfo(int pos) const
{
    Brv::Require(pos >= 0 && pos < Length(), unitName);
    const CTabCharInfo& tab = tabs.GetAt(pos);
    // Value4 of 0 marks a missing record. It is replaced on reading, and only for tabs; other
    // characters show the empty record.
    return tab.Value4 == 0 && text[pos] == SC_Tab ? defaultTabCharInfo : tab;
}

void CParagraph::Insert(int pos, wchar_t character, const ICharParams* newParams, const IHyperlink* hyperlink)
{
    Brv::Require(character != 0 && character != SC_Picture, unitName);
    // A tab that comes this way is stored with an empty record, for which TabCharInfo gives the
    // default.
    insertCharacter(pos, character, newParams, nullptr, {}, CHyperlink(hyperlink));
}

void CParagraph::InsertTab(int pos, const CTabCharInfo& tab, const ICharParams* newParams)
{
    insertCharacter(pos, SC_Tab, newParams, nullptr, tab, {});
}

// The picture is formatted as the paragraph's end is.
void CParagraph::InsertPicture(int pos, Brv::CPtr<IDARasterPicture> picture)
{
    Brv::Require(picture != nullptr, unitName);
    CCharParams newParams;
    charParams.Get(Length(), &newParams);
    newParams.SetRect(picture->PictureRegion()->GetBoundingRect());
    insertCharacter(pos, SC_Picture, &newParams, picture, {}, {});
}

// All insertions of one character end here. Whatever kind it is, each sequence gets exactly one
// entry at `pos`, empty where the character has nothing to carry.
void CParagraph::insertCharacter(int pos, wchar_t character, const ICharParams* newParams, IDARasterPicture* picture,
    const CTabCharInfo& tab, const CHyperlink& hyperlink)
{
    Brv::Require(pos >= 0 && pos <= Length() && newParams != nullptr, unitName);
    // A paragraph that was removed is refused before anybody hears of an edit.
    positionAt(pos);
    CText* const parentText = Parent();
    const CUndoStackGroup group(parentText->GetUndoStack());
    // Listeners may edit the text, and even remove the paragraph.
    const Brv::CPtr<CParagraph> self(this);
    parentText->DoNotifyBeforeTextRangeInsert();
    // Position and length are asked for again, because listeners may just have moved the paragraph
    // or shortened it.
    const CTextPos from = positionAt(pos);
    Brv::Require(pos <= Length(), unitName);

    // A line break at the very start puts a new first line before the one to which the large
    // initial belongs, so the initial goes.
    const bool losesDropCap = pos == 0 && character == SC_LineBreak;
    CParagraphFrame old;
    if (losesDropCap) {
        // Must come before ResetDropCap, or there would be nothing left for undo to give back.
        old.KeepDropCap(*this);
    }
    // First, since the names of the text may be full.
    charParams.Insert(pos, newParams, false);
    if (losesDropCap) {
        ResetDropCap();
    }
    lines->Insert(pos, character == SC_LineBreak);
    text.Insert(pos, character);
    pictures.InsertAt(picture, pos, 1);
    tabs.InsertAt(tab, pos, 1);
    hyperlinks.InsertAt(hyperlink, pos, 1);
    // The new character has no named properties, even when it stands in the middle of a bookmark.
    namedProperties.InsertEmptyString(pos);

    const CTextPos to = { from.Paragraph, pos + 1 };
    // The event of the text takes the frame with the lost initial along; the plain one needs just
    // the place and the count.
    if (losesDropCap) {
        parentText->Record<CInsertTextUndoEvent>(parentText, from, to, std::move(old));
    } else {
        parentText->Record<CInsertParagraphUndoEvent>(this, pos, 1);
    }
    parentText->DoNotifyTextRangeInsert(from, to);
}

void CParagraph::ChangeLetterCode(int pos, wchar_t character)
{
    Brv::Require(pos >= 0 && pos < Length(), unitName);
    // A picture character can't become a letter, nor a letter a picture, which keeps the text in
    // agreement with the list of pictures.
    Brv::Require(character != 0 && (character == SC_Picture) == (text[pos] == SC_Picture), unitName);
    text.SetAt(pos, character);
}

Brv::CPtr<IHyperlink> CParagraph::GetHyperlink(int pos) const
{
    Brv::Require(pos >= 0 && pos <= Length(), unitName);
    // The end is tested first, since the hyperlinks have no entry for it.
    if (pos == Length() || hyperlinks.GetAt(pos).IsEmpty()) {
        return nullptr;
    }
    return Brv::CPtr<IHyperlink>(new CHyperlink(hyperlinks.GetAt(pos)));
}

void CParagraph::GetHyperlinkRange(int pos, int& start, int& count) const
{
    Brv::Require(pos >= 0 && pos < Length(), unitName);
    // The whole run is given, not the part from `pos` on: `start` may lie before `pos`.
    count = hyperlinks.Groups()[hyperlinks.FindGroup(pos, start)].RunLength;
}

void CParagraph::SetHyperlink(int pos, int count, const IHyperlink* hyperlink)
{
    Brv::Require(pos >= 0 && pos < Length() && count >= 0 && count <= Length() - pos, unitName);
    if (count == 0) {
        return;
    }
    const CTextPos from = positionAt(pos);
    const CHyperlink newHyperlink(hyperlink);
    // Recorded before the old links are deleted. The deletion and insertion of the same count then
    // leave the list's size as it was.
    Parent()->Record<CParagraphSetHyperlinkUndoEvent>(this, pos, count);
    hyperlinks.DeleteAt(pos, count);
    hyperlinks.InsertAt(newHyperlink, pos, count);
    Parent()->DoNotifyTextRangeChange(from, { from.Paragraph, pos + count });
}

// Bookmarks from old archives are stored under the same name by CNamedPropertiesStorage, so the
// two must stay equal.
static constexpr const wchar_t* bookmarkName = L"Bookmark";

Brv::CUnicodeString CParagraph::GetBookmarkId(int pos) const
{
    return GetNamedProperty(bookmarkName, pos);
}

void CParagraph::GetBookmarkIdRange(int pos, int& start, int& count) const
{
    GetNamedPropertyRange(bookmarkName, pos, start, count);
}

void CParagraph::SetBookmarkId(int pos, int count, const Brv::CUnicodeString& bookmark)
{
    SetNamedProperty(bookmarkName, pos, count, bookmark);
}

Brv::CUnicodeString CParagraph::GetNamedProperty(Brv::CUnicodeString name, int pos) const
{
    return namedProperties.GetNamedProperty(name, pos);
}

Brv::CUnicodeString CParagraph::GetNamedPropertyRange(Brv::CUnicodeString name, int pos, int& start, int& count) const
{
    return namedProperties.GetNamedPropertyRange(name, pos, start, count);
}

void CParagraph::GetNamedPropertyPositions(Brv::CUnicodeString name, Brv::CArray<int>& positions) const
{
    namedProperties.GetNamedPropertyPositions(name, positions);
}

void CParagraph::SetNamedProperty(Brv::CUnicodeString name, int pos, int count, Brv::CUnicodeString value)
{
    // Goes straight to the storage: no undo event is recorded, and no listener is told. The same
    // holds for bookmarks and for removal.
    namedProperties.SetNamedProperty(name, pos, count, value);
}

void CParagraph::RemoveNamedProperty(Brv::CUnicodeString name, int pos)
{
    namedProperties.RemoveNamedProperty(name, pos);
}

void CParagraph::GetNamedPropertiesForSymbol(int pos, Brv::CArray<Brv::CUnicodeString>& names) const
{
    namedProperties.GetNamedPropertiesForSymbol(pos, names);
}

IDARasterPicture* CParagraph::GetPicture(int pos) const
{
    Brv::Require(pos >= 0 && pos < Length() && text[pos] == SC_Picture, unitName);
    return pictures.GetAt(pos);
}

void CParagraph::GetPictures(Brv::CArray<IDARasterPicture*>& result)
{
    // Runs of characters without a picture have a null value. A picture that stands at separate
    // places is added once for each of them.
    for (const CPictures::CGroup& run : pictures.Groups()) {
        if (run.Value != nullptr) {
            result.Add(run.Value.Ptr());
        }
    }
}

const IWordRecognitionVariants* CParagraph::GetWordRecognitionVariants(int pos) const
{
    CCharParams character;
    GetCharParams(pos, &character, nullptr);
    // The local parameters end here, but the paragraph's own still hold the variants, so the
    // pointer stays good.
    return character.GetWordRecognitionVariants();
}

void CParagraph::SetExtendedParagraphInfo(Brv::CPtr<Brv::IObject> info)
{
    Brv::Require(info != nullptr, unitName);
    extendedInfo = info;
}

// A large initial goes with the first line: as long as all of that is among the characters, and
// others follow.
bool CParagraph::BeginsWithFirstLine(int from, int count) const
{
    // With lines of 4 and 6 characters, 4 characters from 0 qualify, while 3 from 0 or 9 from 1
    // don't. A paragraph of a single line never does.
    return from == 0 && lines->Count() >= 2 && lines->Item(0)->GetCharactersCount() <= count;
}

// Takes a range from another paragraph; inserting from itself is refused. The source's entry for
// its end is not among those taken, so this paragraph's end keeps its formatting.
void CParagraph::Insert(int pos, const IParagraph* source, int from, int count)
{
    const auto* const paragraph = Brv::CheckedCast<CParagraph>(source);
    Brv::Require(pos >= 0 && pos <= Length() && paragraph != this, unitName);
    Brv::Require(from >= 0 && count >= 0 && from <= paragraph->Length() - count, unitName);
    if (count < 1) {
        return;
    }
    charParams.Insert(pos, paragraph->charParams, from, count);
    lines->Insert(pos, paragraph->lines, from, count);
    insertDropCap(pos, paragraph, from, count);
    insertData(pos, paragraph, from, count);
}

void CParagraph::Append(const CParagraph* source, bool atStart)
{
    Brv::Require(source != this, unitName);
    if (source->Length() == 0) {
        return;
    }
    // Length() must still be the old one each time it is asked for below, which holds because the
    // text grows only in insertData, the last step.
    charParams.Insert(atStart ? 0 : Length(), source->charParams, 0, source->Length());
    lines->Append(source->lines, atStart);
    insertDropCap(atStart ? 0 : Length(), source, 0, source->Length());
    insertData(atStart ? 0 : Length(), source, 0, source->Length());
}

void CParagraph::insertDropCap(int pos, const CParagraph* source, int from, int count)
{
    if (pos == 0 && source->BeginsWithFirstLine(from, count)) {
        dropCap.CopyFrom(&source->dropCap);
    }
}

// Inserts all but the lines and the character parameters. Those come first, since the names of the
// text may be full.
void CParagraph::insertData(int pos, const CParagraph* source, int from, int count)
{
    if (count == 0) {
        return;
    }
    CTabs newTabs;
    int next = from;
    // Missing tab records are written out on the way. A run of empty records may cover tabs and
    // letters alike, so it is resolved character by character: for "a", tab, "b" only the middle
    // one becomes the default record.
    source->tabs.ForEachRun(from, count, [&](const CTabCharInfo& tab, int length) {
        for (const int end = next + length; next < end; next++) {
            newTabs.Add(tab.Value4 == 0 ? source->TabCharInfo(next) : tab, 1);
        }
    });
    text.Insert(pos, source->text, from, count);
    pictures.InsertAt(source->pictures, pos, from, count);
    // `newTabs` holds just the range, so it is read from 0 and not from `from`.
    tabs.InsertAt(newTabs, pos, 0, count);
    hyperlinks.InsertAt(source->hyperlinks, pos, from, count);
    namedProperties.InsertAt(pos, source->namedProperties, from, count);
}

void CParagraph::Delete(int pos, int count)
{
    Brv::Require(pos >= 0 && count >= 0 && pos <= Length() - count, unitName);
    if (count == 0) {
        return;
    }
    // Asked before the lines change, since the answer depends on the length of the first line.
    const bool losesDropCap = BeginsWithFirstLine(pos, count);
    lines->Delete(pos, count);
    if (losesDropCap) {
        ResetDropCap();
    }
    deleteData(pos, count);
}

// Cuts off one side of `pos`: the characters before it, or those from it to the end. The
// paragraph's end keeps its parameters in both cases.
void CParagraph::Remove(int pos, bool beforePos)
{
    Brv::Require(pos >= 0 && pos <= Length(), unitName);
    const int start = beforePos ? 0 : pos;
    const int count = beforePos ? pos : Length() - pos;
    if (count == 0) {
        return;
    }
    const bool losesDropCap = BeginsWithFirstLine(start, count);
    lines->Remove(pos, beforePos);
    if (losesDropCap) {
        ResetDropCap();
    }
    deleteData(start, count);
}

// Deletes all but the lines.
void CParagraph::deleteData(int pos, int count)
{
    if (count == 0) {
        return;
    }
    text.Delete(pos, count);
    charParams.Delete(pos, count);
    pictures.DeleteAt(pos, count);
    tabs.DeleteAt(pos, count);
    hyperlinks.DeleteAt(pos, count);
    namedProperties.DeleteAt(pos, count);
}

void CParagraph::Discard(TCharParamsMask mask)
{
    charParams.Discard(mask);
    if ((mask & CP_Rect) == 0) {
        return;
    }
    // The lines have rectangles of their own, which go together with those of the characters.
    for (int i = 0; i < lines->Count(); i++) {
        lines->Item(i)->SetRect({});
        lines->Item(i)->SetBaseLine(CParagraphLine::NoBaseLine);
    }
}

void CParagraph::DiscardAllFormatting()
{
    paragraphStyleId = -1;
    id = {};
    charParams.DiscardAllFormatting();
}

void CParagraph::CopyFormattingFromStyles(const IFontFormattingStyles* styles)
{
    if (styles == nullptr) {
        return;
    }
    CCharParams character;
    for (int pos = 0; pos < Length();) {
        // Null styles give groups by the characters' own values. Spacing is among them because
        // applyStyle keeps the delta spacing of the first character, which is then written to the
        // whole group.
        int end = NextGroup(pos, CP_FontStyleId | CP_Spacing, nullptr);
        if (end == Length()) {
            // The end of the paragraph is formatted as the last character.
            end++;
        }
        GetCharParams(pos, &character, nullptr);
        const IFontFormattingStyle* const style = findStyle(character, styles);
        if (style != nullptr) {
            // The full mask also replaces what the user has set, unlike the reading in
            // GetCharParams.
            applyStyle(&character, style, styleMask);
            SetCharParams(pos, end - pos, &character, styleMask, false);
        }
        // When the last group took in the paragraph's end, this is one beyond the length and ends
        // the loop.
        pos = end;
    }
}

// Replaces the characters from `pos` on with those of the source from `from` on. The new ones are
// added behind the old tail, which is deleted last: with 10 characters, `pos` 6 and 3 new ones,
// the length goes to 13 and then to 9. The lines are replaced in a single step, which is why
// deleteData leaves them alone.
void CParagraph::ReplaceTail(int pos, const CParagraph& source, int from)
{
    const int oldLength = Length();
    const int count = source.Length() - from;
    Brv::Require(pos >= 0 && pos <= oldLength && from >= 0 && count >= 0, unitName);
    charParams.Insert(oldLength, source.charParams, from, count);
    lines->ReplaceTail(pos, source.lines, from);
    insertData(oldLength, &source, from, count);
    deleteData(pos, oldLength - pos);
}

// Returns deleted characters, kept in a paragraph of their own, together with their lines. A lost
// initial is not restored here but by GiveBack.
void CParagraph::PutBack(int pos, const CParagraph& characters, const Brv::CArray<CParagraphLines::CLine>& deletedLines)
{
    charParams.Insert(pos, characters.charParams, 0, characters.Length());
    lines->PutBack(pos, deletedLines);
    insertData(pos, &characters, 0, characters.Length());
}

void CParagraph::GiveBack(const CParagraphFrame& frame, int pos)
{
    if (frame.DropCap.has_value()) {
        dropCap.CopyFrom(&*frame.DropCap);
    }
    // A frame that was made only to keep an initial has no parameters, and is finished here.
    if (frame.Params == nullptr) {
        return;
    }
    // An id that was changed again after the edit is left as it is.
    if (id == frame.IdAfterEdit) {
        id = frame.Id;
    }
    lines->FindLine(pos)->CopyDAParamsFrom(frame.Line);
    // Edits that were not recorded can have left the parameters to another paragraph.
    if (!Parent()->Paragraphs()->HasParams(frame.Params)) {
        // The parameters that leave let go of the undo stack, and those that return are released
        // before they are attached to the stack of the present text.
        params->ReleaseUndoStack();
        params = frame.Params;
        params->ReleaseUndoStack();
        params->AttachUndoStack(Parent()->GetUndoStack());
    }
}

void CParagraph::Check() const
{
    const int length = Length();
    lines->Check();
    charParams.Check();
    namedProperties.Check();
    hyperlinks.Check();
    pictures.Check();
    tabs.Check();
    // Only the character parameters count the paragraph's end.
    Brv::Require(charParams.Size() == length + 1 && namedProperties.Length() == length, unitName);
    Brv::Require(hyperlinks.Size() == length && pictures.Size() == length && tabs.Size() == length, unitName);
    for (int i = 0; i < length; i++) {
        // A picture may stand only at a picture character, though such a character may have a null
        // one.
        Brv::Require(text[i] != 0 && (text[i] == SC_Picture || pictures.GetAt(i) == nullptr), unitName);
    }
}

} // namespace OldText
