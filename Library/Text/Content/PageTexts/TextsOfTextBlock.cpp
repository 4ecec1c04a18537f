/*
 * Keeps the list of texts that share the recognized text of one block, and cuts a text in two or
 * joins two neighbours. Paragraphs move between the texts, and the regions are divided between two
 * recognized lines or united. The page storage and this list must gain and lose a text together,
 * so both change in the same operation. Each split or merge records an event that restores the
 * list and the regions, while the paragraphs' moves are undone by their own events. The place of
 * that event among the others therefore matters.
 */
#include "Text/Content/PageTexts/TextsOfTextBlock.h"

#include "Interfaces/CoordsConverter.h"
#include "Text/Content/TextStorage.h"

#include <algorithm>

namespace {

constexpr const wchar_t* unitName = L"Text/TextsOfTextBlock";

constexpr int noLine = -1;

} // namespace

CTextsOfTextBlock::CTextsOfTextBlock(CTextStorage* storage) :
    storage(LinkTo(storage, unitName))
{
}

CTextsOfTextBlock::CTextsOfTextBlock(CTextStorage* storage, IRecognizedText* recognizedText, IPageElement* firstText) :
    storage(LinkTo(storage, unitName)),
    recognizedText(recognizedText)
{
    Brv::Require(recognizedText != nullptr, unitName);
    texts.Add(Brv::CPtr(Brv::CheckedCast<CText>(firstText)));
}

CText* CTextsOfTextBlock::Item(int index)
{
    Brv::Require(index >= 0 && index < Count(), unitName);
    return texts[index];
}

DocumentProcessing::CBlockId CTextsOfTextBlock::GetBlockId() const
{
    return recognizedText != nullptr ? recognizedText->GetBlockId() : DocumentProcessing::CBlockId();
}

void CTextsOfTextBlock::SplitText(int textIndex, int paragraphIndex)
{
    CText* const first = Item(textIndex);
    Brv::Require(paragraphIndex >= 0 && paragraphIndex < first->Count(), unitName);
    // Regions that can't be cut must show before anything has changed.
    const int lastLineAbove = lineOf(first->GetMaxRecognizedPos(paragraphIndex));
    const int firstLineBelow = lineOf(first->GetMinRecognizedPos(paragraphIndex));
    const CCutRegion region = cutRegion(*first->GetRegion(), lastLineAbove, firstLineBelow);
    const CCutRegion exactRegion = cutRegion(*first->GetExactRegion(), lastLineAbove, firstLineBelow);
    // Room is made before the page gets the new text, so that the insertion below needn't grow the
    // list halfway through the change.
    texts.SetBufferSize(Count() + 1);

    CTextStorage& page = *storage.Get(unitName);
    CText* const second = page.AddText(first->GetBlockId());
    texts.InsertAt(Brv::CPtr(second), textIndex + 1);
    // Recorded after the insertion, because the event looks the text up by index, and before the
    // regions change, because it copies the old ones. Being older than the paragraphs' events, it
    // is undone after them, when the second text has given its paragraphs back.
    page.Record<CTextsOfTextBlockUndoEvent>(this, textIndex + 1, true);
    second->MoveParagraphsFrom(first, paragraphIndex);
    first->GetRegion()->CopyFrom(region.Upper);
    second->GetRegion()->CopyFrom(region.Lower);
    first->GetExactRegion()->CopyFrom(exactRegion.Upper);
    second->GetExactRegion()->CopyFrom(exactRegion.Lower);
    page.SendNotifyAfterSplitText(GetBlockId(), textIndex);
}

void CTextsOfTextBlock::MergeTexts(int textIndex)
{
    CText* const first = Item(textIndex);
    CText* const second = Item(textIndex + 1);
    CTextStorage& page = *storage.Get(unitName);
    // The index that the second text's first paragraph will have: 3 if the first text has
    // paragraphs 0 to 2.
    const int junction = first->Count();
    first->MoveParagraphsFrom(second, 0);
    first->CloseJunction(junction);
    // Here the event follows the paragraphs' moves, so undoing returns the second text to the list
    // before paragraphs go back into it. The text must still be listed and the region not yet
    // united.
    page.Record<CTextsOfTextBlockUndoEvent>(this, textIndex + 1, false);
    first->GetRegion()->Unite(second->GetRegion());
    RemoveText(textIndex + 1);
    page.SendNotifyAfterMergeTexts(GetBlockId(), textIndex);
}

void CTextsOfTextBlock::RemoveText(int textIndex)
{
    // The page comes first, since the text is found through its index in the list.
    storage.Get(unitName)->DeleteText(Item(textIndex)->GetPageElementId());
    texts.DeleteAt(textIndex);
}

void CTextsOfTextBlock::ReturnText(CText* text, int textIndex)
{
    // An index equal to Count() puts the text at the end. The index and the room are settled
    // before the page takes the text back.
    Brv::Require(textIndex >= 0 && textIndex <= Count(), unitName);
    texts.SetBufferSize(Count() + 1);
    storage.Get(unitName)->ReturnText(text);
    texts.InsertAt(Brv::CPtr(text), textIndex);
}

int CTextsOfTextBlock::lineOf(int recognizedPosition) const
{
    if (recognizedPosition == -1) {
        return noLine;
    }
    for (int i = 0; i < recognizedText->LineCount(); i++) {
        const IRecognizedTextLine* const line = recognizedText->Line(i);
        if (recognizedPosition < line->GetFirstCharIndex() + line->GetCharactersCount()) {
            return i;
        }
    }
    Brv::InternalError(unitName);
}

// The cut is horizontal in the frame in which the lines run from top to bottom. Each part keeps the
// width, and ends with its lines; what lies between them belongs to neither.
CTextsOfTextBlock::CCutRegion CTextsOfTextBlock::cutRegion(const Image::IRegion& region, int lastLineAbove,
    int firstLineBelow) const
{
    const CCutRegion cut{ region.CreateCopy(), region.CreateCopy() };
    const Brv::CRect bounds = region.GetBoundingRect();
    // An empty region can't be cut, so both parts are empty copies and the check at the end is not
    // reached.
    if (bounds.IsEmpty()) {
        return cut;
    }
    const Brv::CRect& page = storage.Get(unitName)->GetPageRect();
    const Brv::CSize pageSize{ page.Width(), page.Height() };
    const CCoordsConverter toText(recognizedText->GetTextOrientation(), false, pageSize);
    const CCoordsConverter toPage(recognizedText->GetTextOrientation(), true, pageSize);
    const Brv::CRect whole = toText.ConvertRect(bounds);
    const auto lineRect = [&](int line) { return toText.ConvertRect(recognizedText->Line(line)->GetRect()); };

    // Without a line on either side the cut goes through the middle: top 100 and bottom 300 give
    // end 199 and start 200. The sum is made in long long so that it can't overflow.
    long long end = (0LL + whole.top + whole.bottom) / 2 - 1;
    long long start = end + 1;
    if (lastLineAbove != noLine) {
        end = lineRect(lastLineAbove).bottom;
        start = end + 1;
    }
    // With lines on both sides, a bottom of 180 and a top of 195 give just those two values. With
    // only the line below, the upper part ends at 194; with only the one above, the lower part
    // starts at 181.
    if (firstLineBelow != noLine) {
        start = lineRect(firstLineBelow).top;
        end = lastLineAbove != noLine ? end : start - 1;
    }
    Brv::CRect upper = whole;
    // The limits leave each part at least one unit high, even if a line reaches past the region.
    // The region may still have nothing there when it isn't a rectangle, which the check below
    // catches.
    upper.bottom = Brv::ToCoordinate(std::max(whole.top + 1LL, end));
    Brv::CRect lower = whole;
    lower.top = Brv::ToCoordinate(std::min(whole.bottom - 1LL, start));
    cut.Upper->IntersectRect(toPage.ConvertRect(upper));
    cut.Lower->IntersectRect(toPage.ConvertRect(lower));
    Brv::Require(!cut.Upper->IsEmpty() && !cut.Lower->IsEmpty(), unitName);
    return cut;
}

void CTextsOfTextBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    // Used only in loading: version 0 kept identifiers as strings. The texts and the recognized
    // text are looked up in the page, which must have them already.
    const auto serializeId = [&](auto& id) {
        if (version == 0) {
            id.ReadFromArchiveAsString(archive);
        } else {
            archive.Serialize(id);
        }
    };
    CRecognizedTextId recognizedTextId;
    if (archive.IsLoading()) {
        CTextStorage& page = *storage.Get(unitName);
        texts.DeleteAll();
        const int count = archive.ReadCount(sizeof(Brv::CPtr<CText>));
        for (int i = 0; i < count; i++) {
            CPageElementId id;
            serializeId(id);
            texts.Add(Brv::CPtr(Brv::CheckedCast<CText>(page.GetPageElement(id))));
        }
        serializeId(recognizedTextId);
        recognizedText = page.GetRecognizedText(recognizedTextId);
    } else {
        archive << texts.Size();
        for (const Brv::CPtr<CText>& text : texts) {
            archive << text->GetPageElementId();
        }
        Brv::Require(recognizedText != nullptr, unitName);
        archive << recognizedText->GetId();
    }
    Check();
}

void CTextsOfTextBlock::Check() const
{
    Brv::Require(!texts.IsEmpty() && recognizedText != nullptr, unitName);
    for (const Brv::CPtr<CText>& text : texts) {
        Brv::Require(text->GetRecognizedText() == recognizedText, unitName);
    }
}

// The index must be at least 1, as the regions are those of the text before.
CTextsOfTextBlockUndoEvent::CTextsOfTextBlockUndoEvent(CTextsOfTextBlock* texts, int textIndex, bool isSplit) :
    texts(texts),
    text(texts->Item(textIndex)),
    textIndex(textIndex),
    isSplit(isSplit),
    oldRegion(texts->Item(textIndex - 1)->GetRegion()->CreateCopy()),
    oldExactRegion(texts->Item(textIndex - 1)->GetExactRegion()->CreateCopy())
{
}

// Undoing records the opposite event, which can be undone in turn. That event needs the text in
// the list and the regions as they are now, so a joined text returns before it is made, and a
// split one leaves only after the regions are restored.
void CTextsOfTextBlockUndoEvent::Undo()
{
    CTextStorage& page = text->Storage();
    if (!isSplit) {
        texts->ReturnText(text, textIndex);
    }
    page.Record<CTextsOfTextBlockUndoEvent>(texts, textIndex, !isSplit);
    CText* const previous = texts->Item(textIndex - 1);
    previous->GetRegion()->CopyFrom(oldRegion);
    previous->GetExactRegion()->CopyFrom(oldExactRegion);
    if (isSplit) {
        texts->RemoveText(textIndex);
        page.SendNotifyAfterMergeTexts(texts->GetBlockId(), textIndex - 1);
    } else {
        page.SendNotifyAfterSplitText(texts->GetBlockId(), textIndex - 1);
    }
}
