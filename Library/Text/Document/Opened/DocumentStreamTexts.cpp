// The logical texts of a document stream, made of the page texts that follow one another in it.
#include "Text/Document/Opened/DocumentStream.h"

#include "BrevoObjects/RaisedFlag.h"
#include "Text/Document/Opened/DocumentStreamObject.h"
#include "Text/Document/Opened/DocumentStructure.h"

#include <utility>

using namespace Brv;

// The code below passes this to Require and to document.Get.
constexpr Brv::CErrorUnit unitName(L"Text/DocumentStream", 2);

// Whether two neighbours are read as one text.
static bool areOneText(const CDocumentStreamUnit* before, const CDocumentStreamUnit* behind)
{
    // Equal indices count too, so several page texts of one page are read together. When page 7
    // stands before page 5, two texts result. A table or an unloaded page has no page text and so
    // ends the text before it.
    return before->PageText() != nullptr && behind->PageText() != nullptr
        && before->Page->GetIndex() <= behind->Page->GetIndex();
}

static CDocumentStreamUnit* findNeighbour(const CDocumentStreamUnit* unit, bool isForward)
{
    // The search starts beside the unit, not at it, and passes over deleted elements and the units
    // of loaded pages. An unloaded page is found, and so keeps the texts on its two sides apart.
    return FindThere(NeighbourOf(unit, isForward), isForward);
}

// Changes of pages and their elements don't fail for want of memory: the texts then follow later.
template<class TChange>
void CDocumentStream::rearrange(TChange change)
{
    // MakeTexts builds from the units as they stand when it is called, so there is nothing to keep
    // up to date before.
    if (!hasTexts) {
        return;
    }
    try {
        changeTexts(change);
    } catch (CMemoryException* exception) {
        // changeTexts has dropped all texts by now, so the next MakeTexts builds them anew. Other
        // exceptions go on to the caller.
        exception->Delete();
    }
}

template<class TChange>
void CDocumentStream::changeTexts(TChange change)
{
    const CRaisedFlag rearranging(isRearranging);
    try {
        change();
        // The objects follow only after the whole change: on the way, units can be without their
        // logical text.
        for (int i = objects.GetFirstPosition(); i != NotFound; i = objects.GetNextPosition(i)) {
            objects.GetValue(i)->FollowElement();
        }
    } catch (...) {
        // A change that stopped halfway can leave units, logical texts and unitsOfTexts at odds,
        // so all of it goes.
        dropTexts();
        throw;
    }
}

void CDocumentStream::dropTexts()
{
    hasTexts = false;
    // The objects come first: they hold their element as a plain pointer, and a paragraph can go
    // with its logical text below.
    for (int i = objects.GetFirstPosition(); i != NotFound; i = objects.GetNextPosition(i)) {
        objects.GetValue(i)->LoseElement();
    }
    for (CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
        unit->LogicalText = nullptr;
    }
    unitsOfTexts.DeleteAll();
}

void CDocumentStream::MakeTexts()
{
    if (hasTexts) {
        return;
    }
    // Set before the work, since dropTexts takes it back when that fails. Here a lack of memory
    // reaches the caller, unlike in rearrange.
    hasTexts = true;
    changeTexts([&] {
        for (CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
            takeUp(unit);
        }
        // A second pass, because what follows a text is known only when all its page texts have
        // been appended.
        for (const CDocumentStreamUnit* unit = units.First(); unit != nullptr; unit = unit->Next()) {
            markEnds(unit);
        }
    });
}

void CDocumentStream::takeUpPage(CDocumentStreamUnit* pageUnit)
{
    rearrange([&] {
        CDocumentStreamUnit* last = pageUnit;
        while (last->Next() != nullptr && last->Next()->Page == pageUnit->Page) {
            last = last->Next();
            takeUp(last);
        }
        const CDocumentStreamUnit* const behind = findNeighbour(last, true);
        // takeUp joins only backwards, so the text behind is joined here. If nothing on the page
        // is there, the search from its last unit ends on an earlier page, and the texts on both
        // sides of the page become one.
        joinNeighbours(FindThere(last, false), behind);
        // The neighbours' ends change too: where they were open towards the unloaded page, its
        // content now stands.
        markEnds(findNeighbour(pageUnit, false));
        for (const CDocumentStreamUnit* unit = pageUnit; unit != last->Next(); unit = unit->Next()) {
            markEnds(unit);
        }
        markEnds(behind);
    });
}

void CDocumentStream::takeOutPage(const CDocumentStreamUnit* pageUnit)
{
    rearrange([&] {
        CDocumentStreamUnit* unit = pageUnit->Next();
        for (; unit != nullptr && unit->Page == pageUnit->Page; unit = unit->Next()) {
            if (const CPtr<COverflowedText> text = std::exchange(unit->LogicalText, nullptr)) {
                // PageText reads Element, so the entry and the index must be looked up before
                // Element is cleared.
                unitsOfTexts.Delete(unit->PageText());
                cutOut(text, text->FindText(unit->PageText()), 1);
            }
            unit->Element = nullptr;
        }
        const CDocumentStreamUnit* const before = findNeighbour(pageUnit, false);
        const CDocumentStreamUnit* const behind = FindThere(unit, true);
        // A page with nothing but deleted elements can lie inside one logical text. Then cutOut
        // hasn't run for it, and its neighbours are parted here.
        separate(before, behind);
        markEnds(before);
        markEnds(behind);
    });
}

void CDocumentStream::replaceElement(CDocumentStreamUnit* unit, IPageElement* element)
{
    if (unit->Element == element) {
        return;
    }
    // Keeps the old element until the objects have followed, as takeOut gives up the unit's
    // reference.
    const CPtr<IPageElement> replaced(unit->Element);
    rearrange([&] {
        takeOut(unit);
        unit->Element = element;
        putBack(unit);
        markEnds(findNeighbour(unit, false));
        markEnds(unit);
        markEnds(findNeighbour(unit, true));
    });
    // Needed when rearrange did nothing for want of texts, or ran out of memory before the unit
    // got its element.
    unit->Element = element;
}

// The element goes on in the texts that are before it: behind it, nothing is in one yet.
void CDocumentStream::takeUp(CDocumentStreamUnit* unit)
{
    if (unit->Element == nullptr) {
        return;
    }
    const CDocumentStreamUnit* const before = findNeighbour(unit, false);
    if (CText* const text = unit->PageText()) {
        unit->LogicalText = before != nullptr && areOneText(before, unit) ? before->LogicalText : newText();
        unitsOfTexts.Set(text, unit);
        unit->Text()->LoadTextOnTail(text);
    }
}

void CDocumentStream::takeOut(CDocumentStreamUnit* unit)
{
    if (unit->Element == nullptr) {
        return;
    }
    if (const CPtr<COverflowedText> text = std::exchange(unit->LogicalText, nullptr)) {
        unitsOfTexts.Delete(unit->PageText());
        // The only page text isn't unloaded: the logical text is simply let go with it.
        if (text->TextCount() > 1) {
            text->UnloadText(text->FindText(unit->PageText()));
        }
    }
    unit->Element = nullptr;
    // With a table gone from between two page texts, these are neighbours now and can be one text.
    joinNeighbours(findNeighbour(unit, false), findNeighbour(unit, true));
}

void CDocumentStream::putBack(CDocumentStreamUnit* unit)
{
    if (unit->Element == nullptr) {
        return;
    }
    const CDocumentStreamUnit* const before = findNeighbour(unit, false);
    const CDocumentStreamUnit* const behind = findNeighbour(unit, true);
    const bool isInText
        = before != nullptr && behind != nullptr && before->Text() != nullptr && before->Text() == behind->Text();
    // In the middle of a text, the page text goes in before the one behind it, which spares a cut
    // and a join.
    if (isInText && areOneText(before, unit) && areOneText(unit, behind)) {
        unit->LogicalText = before->Text();
        unitsOfTexts.Set(unit->PageText(), unit);
        unit->Text()->LoadText(unit->PageText(), unit->Text()->FindText(behind->PageText()));
        return;
    }
    // takeUp appends on the tail, so the text before must end at this place first. A table that
    // returns thus leaves two texts.
    separate(before, behind);
    takeUp(unit);
    joinNeighbours(unit, behind);
}

// Nothing is between the two.
void CDocumentStream::joinNeighbours(const CDocumentStreamUnit* before, const CDocumentStreamUnit* behind)
{
    if (before != nullptr && behind != nullptr && before->Text() != behind->Text() && areOneText(before, behind)) {
        joinTexts(before->Text(), behind->Text());
    }
}

// The one with fewer page texts moves: pages can be loaded in any order without moving what is there again
// and again.
void CDocumentStream::joinTexts(CPtr<COverflowedText> before, CPtr<COverflowedText> behind)
{
    const bool isBeforeKept = before->TextCount() >= behind->TextCount();
    const CPtr<COverflowedText>& kept = isBeforeKept ? before : behind;
    const COverflowedText& moved = isBeforeKept ? *behind : *before;
    for (int i = 0; i < moved.TextCount(); i++) {
        // On the head, the page texts go in from last to first to keep their order: with 1, 2
        // before 3, 4, 5, first 2 moves, then 1. With equal counts, the text before is kept.
        CText* const text = moved.Text(isBeforeKept ? i : moved.TextCount() - 1 - i);
        if (isBeforeKept) {
            kept->LoadTextOnTail(text);
        } else {
            kept->LoadTextOnHead(text);
        }
        // The moved text loses its units one by one here. The parameters are counted pointers by
        // value, so it lasts until the loop ends.
        UnitOf(*text)->LogicalText = kept;
    }
}

void CDocumentStream::separate(const CDocumentStreamUnit* before, const CDocumentStreamUnit* behind)
{
    if (before != nullptr && behind != nullptr && before->Text() != nullptr && before->Text() == behind->Text()) {
        cutOut(before->Text(), before->Text()->FindText(behind->PageText()), 0);
    }
}

// So many page texts go from here, and those on their two sides become texts of their own. The shorter side
// moves.
void CDocumentStream::cutOut(CPtr<COverflowedText> text, int index, int count)
{
    const int behind = text->TextCount() - index - count;
    // Nothing would remain on either side, so the text stays as it is, and its units' references
    // decide how long.
    if (index == 0 && behind == 0) {
        return;
    }
    // Of ten page texts with index 2 and count 1, two are before and seven behind: the two move to
    // the new text, and three are unloaded from the head. If a side is empty, nothing moves and
    // only the cut page texts go.
    const bool isHeadMoved = index < behind;
    const int firstMoved = isHeadMoved ? 0 : index + count;
    const int movedCount = isHeadMoved ? index : behind;
    const CPtr<COverflowedText> part(newText());
    for (int i = firstMoved; i < firstMoved + movedCount; i++) {
        part->LoadTextOnTail(text->Text(i));
        UnitOf(*text->Text(i))->LogicalText = part;
    }
    if (isHeadMoved) {
        text->UnloadTextOnHead(movedCount + count);
    } else {
        text->UnloadTextOnTail(movedCount + count);
    }
}

bool CDocumentStream::HasParagraph(const COverflowedTextParagraph& paragraph) const
{
    const CTextParagraph* const piece = paragraph.PieceCount() > 0 ? paragraph.Piece(0) : nullptr;
    CDocumentStreamUnit* unit = nullptr;
    // The paragraph is known by its first piece: the piece's page text must be in a logical text
    // now, and that one must give this very paragraph, not another over the same piece.
    return piece != nullptr && unitsOfTexts.Lookup(&piece->Owner(), unit) && unit->Text()->ParagraphOf(piece) == &paragraph;
}

// Paragraphs can go on only in texts that follow, and on pages that aren't loaded.
void CDocumentStream::markEnds(const CDocumentStreamUnit* unit) const
{
    if (unit == nullptr || unit->AsText() == nullptr) {
        return;
    }
    COverflowedText& text = *unit->Text();
    // The search starts at the text's outer page texts, so any of its units will do as the
    // argument.
    const CDocumentStreamUnit* const before = findNeighbour(UnitOf(*text.Text(0)), false);
    const CDocumentStreamUnit* const behind = findNeighbour(UnitOf(*text.Text(text.TextCount() - 1)), true);
    // With pages 1 and 2 loaded and 3 not, the text begins here but doesn't end here. The stream's
    // edge, a table or another text closes it.
    text.SetBeginsHere(before == nullptr || !before->IsUnloadedPage);
    text.SetEndsHere(behind == nullptr || !behind->IsUnloadedPage);
}

CPtr<COverflowedText> CDocumentStream::newText() const
{
    return new COverflowedText(document.Get(unitName)->GlobalStyles());
}

// Each logical text has the page texts of its units, and ends where it must.
void CDocumentStream::checkTexts() const
{
    int textCount = 0;
    int index = 0;
    const CDocumentStreamUnit* before = nullptr;
    for (const CDocumentStreamUnit* unit = FindThere(units.First(), true); unit != nullptr; unit = findNeighbour(unit, true)) {
        const bool isContinued = before != nullptr && areOneText(before, unit);
        // A run of page texts has ended: its logical text must have exactly as many as were
        // counted, and the next unit must not share it.
        if (before != nullptr && before->Text() != nullptr && !isContinued) {
            Require(before->Text() != unit->Text() && before->Text()->TextCount() == index, unitName);
        }
        index = isContinued ? index : 0;
        if (CText* const text = unit->PageText()) {
            Require(unit->Text() != nullptr && UnitOf(*text) == unit && unit->Text()->Text(index) == text, unitName);
            Require(!isContinued || before->Text() == unit->Text(), unitName);
            if (index == 0) {
                unit->Text()->Check();
            }
            index++;
            textCount++;
        }
        before = unit;
    }
    Require(before == nullptr || before->Text() == nullptr || before->Text()->TextCount() == index, unitName);
    // Each page text was found in the table above, so equal counts mean that no entry is left over
    // from one that is gone.
    Require(unitsOfTexts.Size() == textCount, unitName);
}
