/*
 * Computes the visual position of each character in text that mixes left-to-right and
 * right-to-left writing. Characters first get bidirectional categories, which CTypeResolver
 * narrows in place to L, R, EN and AN; these become levels from 0 to 2, and trailing spaces are
 * then put back to the paragraph's level. Reordering reverses runs by level within each line,
 * building a list of logical positions that is finally inverted into the caller's order. The
 * levels must be complete before anything is reordered.
 */
#include "Text/Model/BidiOrderHelper.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Languages/Unicode.h"

#include <algorithm>
#include <climits>
#include <numeric>

namespace {

const Brv::CClassRegistrar<CBidiOrderHelperImpl> registrar(L"Vandrel.BidiOrderHelpper");

using CCategories = Brv::CArray<TBidirectionalCategory>;
using CLevels = Brv::CArray<unsigned char>;

bool isLineEnd(wchar_t character)
{
    return character == 0xA || character == 0x2028;
}

// Relies on the neutral categories standing together in the enumeration from BC_B to BC_ON.
bool isNeutral(TBidirectionalCategory category)
{
    return category >= BC_B && category <= BC_ON;
}

// Explicit embedding and override controls become neutrals and open no levels of their own, which
// is why levelOfType needs no level above 2.
TBidirectionalCategory initialCategory(wchar_t character)
{
    const TBidirectionalCategory category = Unicode::GetBidiCategory(character);
    switch (category) {
        case BC_None:
            return BC_L;
        case BC_LRE:
        case BC_LRO:
        case BC_RLE:
        case BC_RLO:
        case BC_PDF:
        case BC_BN:
            return BC_ON;
        default:
            return category;
    }
}

// The rules of UAX #9 by their names there. Each is one pass over the categories in logical
// order that sees its own changes to the characters before.
class CTypeResolver {
public:
    CTypeResolver(CCategories& categories, TBidirectionalCategory paragraphType) :
        categories(categories), paragraphType(paragraphType)
    {
    }

    // Leaves only L, R, EN and AN.
    void Resolve();

private:
    CCategories& categories;
    const TBidirectionalCategory paragraphType;

    // No type before the first character and after the last.
    TBidirectionalCategory typeAt(int index) const
    {
        return index >= 0 && index < categories.Size() ? categories[index] : BC_None;
    }
    void resolveMarks();
    void resolveArabicNumbers();
    void resolveSeparators();
    void resolveTerminators();
    void resolveLatinNumbers();
    void resolveNeutrals();
};

// Later passes count on earlier ones: AL is gone after resolveArabicNumbers, and a number after
// Arabic letters is already AN when separators are compared with it. Latin numbers come after
// terminators, so a terminator joined to a number can turn into L with it.
void CTypeResolver::Resolve()
{
    resolveMarks();
    resolveArabicNumbers();
    resolveSeparators();
    resolveTerminators();
    resolveLatinNumbers();
    resolveNeutrals();
}

// W1
void CTypeResolver::resolveMarks()
{
    TBidirectionalCategory previous = paragraphType;
    for (TBidirectionalCategory& category : categories) {
        if (category == BC_NSM) {
            category = previous;
        }
        previous = category;
    }
}

// W2, W3
void CTypeResolver::resolveArabicNumbers()
{
    bool isAfterArabic = false;
    for (TBidirectionalCategory& category : categories) {
        if (category == BC_L || category == BC_R) {
            isAfterArabic = false;
        } else if (category == BC_AL) {
            category = BC_R;
            isAfterArabic = true;
        } else if (category == BC_EN && isAfterArabic) {
            category = BC_AN;
        }
    }
}

// W4
void CTypeResolver::resolveSeparators()
{
    for (int i = 0; i < categories.Size(); i++) {
        const TBidirectionalCategory previous = typeAt(i - 1);
        // EN CS EN becomes EN EN EN, but EN CS CS EN stays as it is, since neither separator has a
        // number on both sides.
        if (previous != typeAt(i + 1)) {
            continue;
        }
        const bool isEuropean = previous == BC_EN && (categories[i] == BC_ES || categories[i] == BC_CS);
        const bool isArabic = previous == BC_AN && categories[i] == BC_CS;
        if (isEuropean || isArabic) {
            categories[i] = previous;
        }
    }
}

// W5, W6
void CTypeResolver::resolveTerminators()
{
    for (int i = 0; i < categories.Size(); i++) {
        if (categories[i] == BC_ET && (typeAt(i - 1) == BC_EN || typeAt(i + 1) == BC_EN)) {
            categories[i] = BC_EN;
        } else if (categories[i] == BC_ES || categories[i] == BC_ET || categories[i] == BC_CS) {
            categories[i] = BC_ON;
        }
    }
}

// W7
void CTypeResolver::resolveLatinNumbers()
{
    const bool isLatinParagraph = paragraphType == BC_L;
    bool isAfterLatin = isLatinParagraph;
    for (TBidirectionalCategory& category : categories) {
        if (category == BC_L) {
            isAfterLatin = true;
        } else if (category == BC_R) {
            isAfterLatin = false;
        } else if (category == BC_B) {
            isAfterLatin = isLatinParagraph;
        } else if (category == BC_EN && isAfterLatin) {
            category = BC_L;
        }
    }
}

// N1, N2
void CTypeResolver::resolveNeutrals()
{
    const int size = categories.Size();
    TBidirectionalCategory previous = paragraphType;
    int runStart = 0;
    for (int i = 0; i <= size; i++) {
        if (i < size && isNeutral(categories[i])) {
            continue;
        }
        // Numbers count as R here, and both ends of the text as the paragraph's type. In a
        // left-to-right paragraph R WS EN gives the space R, while L WS R gives it L. The extra
        // step at i == size closes a run that reaches the end.
        const TBidirectionalCategory next = i == size ? paragraphType : categories[i] == BC_L ? BC_L : BC_R;
        std::fill(categories.begin() + runStart, categories.begin() + i, previous == next ? next : paragraphType);
        previous = next;
        runStart = i + 1;
    }
}

// I1, I2
unsigned char levelOfType(TBidirectionalCategory category, bool isRtl)
{
    if (category == BC_R) {
        return 1;
    }
    return category == BC_L && !isRtl ? 0 : 2;
}

// L1: separators, and the spaces before them and at the ends of lines, go with the paragraph.
void levelTrailingSpaces(const Brv::CUnicodeString& text, unsigned char paragraphLevel, CLevels& levels)
{
    bool isTrailing = true;
    for (int i = text.Length() - 1; i >= 0; i--) {
        const TBidirectionalCategory category = Unicode::GetBidiCategory(text[i]);
        const bool isSeparator = category == BC_B || category == BC_S;
        isTrailing = isSeparator || isLineEnd(text[i]) || (isTrailing && category == BC_WS);
        if (isTrailing) {
            levels[i] = paragraphLevel;
        }
    }
}

// L2 for the line [start, end): reverses the runs of each level and above, from the highest
// level to the lowest odd one. `logical` holds the logical position at each visual one. A run
// holds the runs of higher levels whole, so the levels need not move along.
void reorderLine(const CLevels& levels, int start, int end, Brv::CArray<int>& logical)
{
    int highest = 0;
    // One above the highest possible level, so a line without odd levels is not reversed at all.
    int lowestOdd = UCHAR_MAX + 1;
    for (int i = start; i < end; i++) {
        highest = std::max<int>(highest, levels[i]);
        if (levels[i] % 2 != 0) {
            lowestOdd = std::min<int>(lowestOdd, levels[i]);
        }
    }
    // With levels 0 1 1 2 2, positions 0 1 2 3 4 become 0 1 2 4 3 at level 2 and 0 3 4 2 1 at
    // level 1, so the last two read forwards inside the reversed run.
    for (int level = highest; level >= lowestOdd; level--) {
        int runStart = start;
        for (int i = start; i <= end; i++) {
            if (i == end || levels[i] < level) {
                std::reverse(logical.begin() + runStart, logical.begin() + i);
                runStart = i + 1;
            }
        }
    }
}

void setLogicalOrder(int size, Brv::CArray<int>& logical)
{
    logical.SetSize(size);
    std::iota(logical.begin(), logical.end(), 0);
}

// Goes from the logical position at each visual one to the visual position of each logical one: 0
// 3 4 2 1 becomes 0 4 3 1 2.
void invert(const Brv::CArray<int>& logical, Brv::CArray<int>& order)
{
    order.SetSize(logical.Size());
    for (int i = 0; i < logical.Size(); i++) {
        order[logical[i]] = i;
    }
}

} // namespace

void CBidiOrderHelperImpl::GetVisualOrder(Brv::CUnicodeString& text, bool isRtl, Brv::CArray<int>& order) const
{
    CLevels levels;
    GetBidiLevels(text, isRtl, levels);
    Brv::CArray<int> logical;
    setLogicalOrder(text.Length(), logical);
    int lineStart = 0;
    for (int i = 0; i <= text.Length(); i++) {
        // A line end belongs to no line and keeps its own place, so characters do not move from
        // one line to another.
        if (i == text.Length() || isLineEnd(text[i])) {
            reorderLine(levels, lineStart, i, logical);
            lineStart = i + 1;
        }
    }
    invert(logical, order);
    // Mirroring waits until the levels are computed from the unchanged text. It uses logical
    // indexes, as the text itself is not reordered.
    for (int i = 0; i < text.Length(); i++) {
        if (levels[i] % 2 != 0) {
            text.SetAt(i, Unicode::GetMirroredPair(text[i]));
        }
    }
}

void CBidiOrderHelperImpl::GetBidiLevels(const Brv::CUnicodeString& text, bool isRtl, CLevels& levels) const
{
    CCategories categories;
    categories.SetSize(text.Length());
    std::transform(text.Ptr(), text.Ptr() + text.Length(), categories.begin(), initialCategory);
    CTypeResolver(categories, isRtl ? BC_R : BC_L).Resolve();
    levels.SetSize(text.Length());
    std::transform(categories.begin(), categories.end(), levels.begin(),
        [isRtl](TBidirectionalCategory category) { return levelOfType(category, isRtl); });
    levelTrailingSpaces(text, isRtl ? 1 : 0, levels);
}

// Without a text there are no line ends to find, so the levels are treated as one line, and no
// characters are mirrored.
void CBidiOrderHelperImpl::GetVisualOrderByBidiLevels(const CLevels& levels, Brv::CArray<int>& order) const
{
    Brv::CArray<int> logical;
    setLogicalOrder(levels.Size(), logical);
    reorderLine(levels, 0, levels.Size(), logical);
    invert(logical, order);
}
