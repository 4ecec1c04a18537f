/*
 * Keeps an area as a list of rectangles and computes unions, intersections and containment on it.
 * The list has one form for each area: bands from top to bottom, runs from left to right within a
 * band, no touching runs, and no adjoining bands with the same runs. CBands reads such a list band
 * by band and CBandWriter writes one, with unite and intersect sweeping between them. Comparison,
 * binary search and bounds rely on this form, so code that changes the list must keep it.
 */
#include "Modules/Image/RectangleSet.h"

#include <climits>

using Brv::CArray;
using Brv::CRect;

namespace {

// A run of rectangles in reading order, taken band by band.
class CBands {
public:
    // The current band reaches from first up to last, and the two are equal only at the end. The
    // constructor has to look for the first band itself, since Next has not run yet.
    CBands(const CRect* begin, const CRect* end) : first(begin), last(begin), end(end) { findLast(); }

    bool IsAtEnd() const { return first == end; }
    int Top() const { return first->top; }
    int Bottom() const { return first->bottom; }
    const CRect* begin() const { return first; }
    const CRect* pastLast() const { return last; }
    void Next()
    {
        first = last;
        findLast();
    }

private:
    const CRect* first;
    const CRect* last;
    const CRect* end;

    void findLast()
    {
        // Only the tops are compared, because in a well-formed set equal tops mean equal bottoms;
        // Bottom relies on that and asks the first rectangle alone.
        while (last != end && last->top == first->top) {
            last++;
        }
    }
};

// Builds a well-formed set from runs that come in reading order.
class CBandWriter {
public:
    // Writes straight into the caller's array, which must outlive the writer. Each band takes
    // StartBand, its runs by ascending left side, then EndBand.
    explicit CBandWriter(CArray<CRect>& rects) : rects(rects) {}

    void StartBand(int newTop, int newBottom)
    {
        top = newTop;
        bottom = newBottom;
        start = rects.Size();
    }
    void AddRun(int left, int right)
    {
        // Touching runs are joined as well: 0 to 5 and 5 to 9 become 0 to 9. The size test keeps
        // the first run of a band from growing a rectangle of the band above.
        if (rects.Size() > start && left <= rects.Last().right) {
            rects.Last().right = std::max(rects.Last().right, right);
        } else {
            rects.Add({ left, top, right, bottom });
        }
    }
    // Joins the band with the one above when both hold the same runs.
    void EndBand()
    {
        if (rects.Size() == start) {
            return;
        }
        if (!continuesPrevious()) {
            previous = start;
            return;
        }
        // Runs 5 to 8 in rows 0 to 10 and again in rows 10 to 20 become one rectangle down to 20.
        // The previous start stays where it is, so a third equal band can join too.
        for (int i = previous; i < start; i++) {
            rects[i].bottom = bottom;
        }
        rects.DeleteAt(start, rects.Size() - start);
    }

private:
    CArray<CRect>& rects;
    int top = 0;
    int bottom = 0;
    int start = 0;
    int previous = 0;

    bool continuesPrevious() const
    {
        const auto isSameRun = [](const CRect& a, const CRect& b) { return a.left == b.left && a.right == b.right; };
        // At start 0 there is no band above to compare with. A gap between the rows also rules out
        // joining, even if the runs are equal.
        return start > 0 && rects[previous].bottom == top
            && std::equal(rects.begin() + previous, rects.begin() + start, rects.begin() + start, rects.end(), isSameRun);
    }
};

// Merges two sorted rows by their left sides and leaves overlaps to AddRun. When the left sides
// are equal, the order does not matter, since AddRun keeps the larger right side.
void uniteRuns(const CBands& a, const CBands& b, CBandWriter& writer)
{
    const CRect* i = a.begin();
    const CRect* j = b.begin();
    while (i != a.pastLast() || j != b.pastLast()) {
        const bool isFromA = j == b.pastLast() || (i != a.pastLast() && i->left < j->left);
        const CRect* const next = isFromA ? i++ : j++;
        writer.AddRun(next->left, next->right);
    }
}

void copyRuns(const CBands& a, CBandWriter& writer)
{
    for (const CRect* i = a.begin(); i != a.pastLast(); i++) {
        writer.AddRun(i->left, i->right);
    }
}

// The run that ends first can meet nothing further, so it is the one to step on. From 0 to 10
// against 2 to 4 and 6 to 12 come 2 to 4 and 6 to 10.
void intersectRuns(const CBands& a, const CBands& b, CBandWriter& writer)
{
    const CRect* i = a.begin();
    const CRect* j = b.begin();
    while (i != a.pastLast() && j != b.pastLast()) {
        const int left = std::max(i->left, j->left);
        const int right = std::min(i->right, j->right);
        if (left < right) {
            writer.AddRun(left, right);
        }
        (i->right < j->right ? i : j)++;
    }
}

// Sweeps down and cuts the rows wherever a band of either side begins or ends. Rows 0 to 10 and 5
// to 15 give three bands: 0 to 5 from the first, 5 to 10 from both and 10 to 15 from the second.
CArray<CRect> unite(CBands a, CBands b)
{
    CArray<CRect> result;
    CBandWriter writer(result);
    int done = INT_MIN;
    while (!a.IsAtEnd() || !b.IsAtEnd()) {
        // A band that is partly written begins anew where the last one ended. INT_MAX stands for a
        // side that is used up, so the other always comes first.
        const int topOfA = a.IsAtEnd() ? INT_MAX : std::max(a.Top(), done);
        const int topOfB = b.IsAtEnd() ? INT_MAX : std::max(b.Top(), done);
        const int top = std::min(topOfA, topOfB);
        // A side that starts further down limits the band by its top, as from there on both sides
        // have to be united.
        const int bottomOfA = a.IsAtEnd() ? INT_MAX : topOfA == top ? a.Bottom() : topOfA;
        const int bottomOfB = b.IsAtEnd() ? INT_MAX : topOfB == top ? b.Bottom() : topOfB;
        done = std::min(bottomOfA, bottomOfB);
        writer.StartBand(top, done);
        if (topOfA == topOfB) {
            uniteRuns(a, b, writer);
        } else {
            copyRuns(topOfA < topOfB ? a : b, writer);
        }
        writer.EndBand();
        // A side moves on only when its band is written down to its end; otherwise the rest is
        // taken in the next round.
        if (!a.IsAtEnd() && a.Bottom() == done) {
            a.Next();
        }
        if (!b.IsAtEnd() && b.Bottom() == done) {
            b.Next();
        }
    }
    return result;
}

// After each round the band that ends first is left behind. If both end together, b moves first,
// and a follows once a round finds no common rows or b is at its end, which stops the loop.
CArray<CRect> intersect(CBands a, CBands b)
{
    CArray<CRect> result;
    CBandWriter writer(result);
    while (!a.IsAtEnd() && !b.IsAtEnd()) {
        const int top = std::max(a.Top(), b.Top());
        const int bottom = std::min(a.Bottom(), b.Bottom());
        if (top < bottom) {
            writer.StartBand(top, bottom);
            intersectRuns(a, b, writer);
            writer.EndBand();
        }
        (a.Bottom() < b.Bottom() ? a : b).Next();
    }
    return result;
}

// The result points into the array, which must neither change nor go away while it is in use.
CBands bandsOf(const CArray<CRect>& rects)
{
    return { rects.begin(), rects.end() };
}

// Unites neighbours with neighbours, so that each rectangle is copied a few times only.
CArray<CRect> uniteAll(const CRect* begin, const CRect* end)
{
    // None or one rectangle is already well formed, provided it is not empty; the constructor
    // sorts empty ones out beforehand.
    if (end - begin < 2) {
        CArray<CRect> single;
        single.SetBufferSize(static_cast<int>(end - begin));
        if (begin != end) {
            single.Add(*begin);
        }
        return single;
    }
    const CRect* const middle = begin + (end - begin) / 2;
    // The two temporary arrays live until the end of the full expression, so unite can still read
    // them. A thousand rectangles pass through about ten levels of halving.
    return unite(bandsOf(uniteAll(begin, middle)), bandsOf(uniteAll(middle, end)));
}

} // namespace

CRectangleSet::CRectangleSet(const CRect& rect)
{
    // An empty rectangle is dropped, because no well-formed set contains one.
    if (!rect.IsEmpty()) {
        rects.SetBufferSize(1);
        rects.Add(rect);
    }
}

CRectangleSet::CRectangleSet(const CArray<CRect>& anyRects)
{
    CArray<CRect> sorted = anyRects;
    // The array keeps its size; only the part before this end counts from here on.
    CRect* const end = std::remove_if(sorted.begin(), sorted.end(), [](const CRect& rect) { return rect.IsEmpty(); });
    // The union would be the same in any order. Sorting brings rectangles from nearby rows into
    // the same half, so that the halves overlap less.
    std::sort(sorted.begin(), end,
        [](const CRect& a, const CRect& b) { return a.top != b.top ? a.top < b.top : a.left < b.left; });
    rects = uniteAll(sorted.begin(), end);
}

CRect CRectangleSet::GetBoundingRect() const
{
    if (rects.IsEmpty()) {
        return CRect();
    }
    // Top and bottom follow from the order of the bands, but any band may reach furthest left or
    // right, so those sides need the loop.
    CRect bounds(rects[0].left, rects[0].top, rects[0].right, rects.Last().bottom);
    for (const CRect& rect : rects) {
        bounds.left = std::min(bounds.left, rect.left);
        bounds.right = std::max(bounds.right, rect.right);
    }
    return bounds;
}

// The other set lies inside when cutting it down to this one takes nothing away. An empty set is
// therefore contained in every set.
bool CRectangleSet::Contains(const CRectangleSet& other) const
{
    CRectangleSet common;
    common.rects = intersect(bandsOf(rects), bandsOf(other.rects));
    return common == other;
}

// Comparing the lists is enough, as equal areas have equal lists.
bool operator==(const CRectangleSet& first, const CRectangleSet& second)
{
    return std::equal(first.rects.begin(), first.rects.end(), second.rects.begin(), second.rects.end());
}

void CRectangleSet::Unite(const CRectangleSet& other)
{
    if (other.rects.IsEmpty()) {
        return;
    }
    // The bands that touch the other's rows; those beyond stay as they are.
    const int top = other.rects[0].top;
    const int bottom = other.rects.Last().bottom;
    // Bands that merely touch are included, since they may have to be joined. If the other covers
    // rows 20 to 30, a band 10 to 20 takes part, while 0 to 10 and 50 to 60 do not.
    CRect* const first = std::partition_point(rects.begin(), rects.end(), [&](const CRect& r) { return r.bottom < top; });
    CRect* const last = std::partition_point(first, rects.end(), [&](const CRect& r) { return r.top <= bottom; });
    const int index = static_cast<int>(first - rects.begin());
    const int count = static_cast<int>(last - first);
    CArray<CRect> united = unite({ first, last }, bandsOf(other.rects));
    if (count == rects.Size()) {
        rects = std::move(united);
        return;
    }
    // What lies behind is moved once, by the difference.
    const int common = std::min(count, united.Size());
    // If 3 rectangles become 5, three are overwritten, two inserted and none deleted; if 3 become
    // 2, two are overwritten and one is deleted. From here on the index is used and not the
    // pointer, because inserting may move the array.
    std::copy_n(united.begin(), common, first);
    united.DeleteAt(0, common);
    rects.InsertAt(united, index + common);
    rects.DeleteAt(index + common, count - common);
}

void CRectangleSet::Intersect(const CRectangleSet& other)
{
    rects = intersect(bandsOf(rects), bandsOf(other.rects));
}

void CRectangleSet::Offset(int dx, int dy)
{
    const CRect bounds = GetBoundingRect();
    const auto isInRange = [](long long low, long long high) { return low >= INT_MIN && high <= INT_MAX; };
    // The bounds hold all rectangles, so checking them covers each one, and it happens before the
    // first is moved. The sums are made in long long: a right side of 2147483647 moved by 1 would
    // not fit an int.
    Brv::Require(isInRange(0LL + bounds.left + dx, 0LL + bounds.right + dx)
            && isInRange(0LL + bounds.top + dy, 0LL + bounds.bottom + dy),
        L"Image/RectangleSet", 255);
    for (CRect& rect : rects) {
        rect = { rect.left + dx, rect.top + dy, rect.right + dx, rect.bottom + dy };
    }
}

bool CRectangleSet::isWellFormed() const
{
    // The left side must lie strictly beyond the previous right one, because touching runs would
    // have been joined.
    const auto follows = [](const CRect& next, const CRect& previous) {
        return next.top >= previous.bottom
            || (next.top == previous.top && next.bottom == previous.bottom && next.left > previous.right);
    };
    // The order has to be established first, as unite depends on it. Uniting with nothing then
    // only joins equal bands, so an unchanged count shows that none were left to join.
    for (int i = 0; i < rects.Size(); i++) {
        if (rects[i].IsEmpty() || (i > 0 && !follows(rects[i], rects[i - 1]))) {
            return false;
        }
    }
    // In order; but bands may be left that should be one.
    return unite(bandsOf(rects), { nullptr, nullptr }).Size() == rects.Size();
}

void CRectangleSet::Serialize(Brv::CArchive& archive)
{
    if (!archive.IsLoading()) {
        rects.Serialize(archive);
        return;
    }
    // Loaded into a set of its own, so that a bad archive leaves this one unchanged. The form must
    // be checked because the other methods take it for granted.
    CRectangleSet loaded;
    loaded.rects.Serialize(archive);
    if (!loaded.isWellFormed()) {
        archive.RaiseBadArchive();
    }
    rects = std::move(loaded.rects);
}
