// Sets of small numbers, one bit each: a fixed one, and a paged one for large ranges of
// which little is used.
//
//   CBitSet<256>                          8 words
//   CPagedBitSet<65536, 1024, TAllocator> 64 pages -> 32 words each, or null for none of the page
//
// Element e is bit e % 32 of word e / 32, counted from the start of its page.
#pragma once

#include <algorithm>
#include <bit>
#include <iterator>
#include <new>

namespace Brv {

// The first bit behind `from` that is set, or -1; -1 asks for the first of all.
inline int FindNextBit(const unsigned* words, int wordCount, int from)
{
    int bit = from + 1;
    while (bit < wordCount * 32) {
        const unsigned rest = words[bit / 32] >> (bit % 32);
        if (rest != 0) {
            return bit + std::countr_zero(rest);
        }
        bit = (bit / 32 + 1) * 32;
    }
    return -1;
}

template<int Size>
class CBitSet {
    static_assert(Size % 32 == 0);

public:
    // Elements are from 0 to Size - 1.
    bool Contains(int element) const { return (words[element / 32] >> (element % 32) & 1) != 0; }
    void Add(int element) { words[element / 32] |= 1u << (element % 32); }
    // The smallest element above `from`, or -1; -1 asks for the smallest of all.
    int FindNextElement(int from) const { return FindNextBit(words, Size / 32, from); }

    friend bool operator==(const CBitSet&, const CBitSet&) = default;

private:
    unsigned words[Size / 32] = {};
};

// A set of 8-bit characters; elements are character codes as unsigned numbers.
using CCharSet = CBitSet<256>;

// The allocator gives blocks of exactly one page. No operator leaves a page without elements.
template<int Size, int PageSize, class TAllocator>
class CPagedBitSet {
    static_assert(Size % PageSize == 0 && PageSize % 32 == 0);

public:
    constexpr CPagedBitSet() noexcept = default;
    CPagedBitSet(const CPagedBitSet& other) : CPagedBitSet(other, CPagedBitSet(), [](unsigned a, unsigned) { return a; }) {}
    CPagedBitSet(CPagedBitSet&& other) noexcept { std::swap(pages, other.pages); }
    ~CPagedBitSet() { std::for_each(std::begin(pages), std::end(pages), TAllocator::Free); }
    CPagedBitSet& operator=(CPagedBitSet other) noexcept
    {
        std::swap(pages, other.pages);
        return *this;
    }

    // A number outside the range is in no set, and adding it changes nothing.
    bool Contains(int element) const;
    void Add(int element);
    int Count() const;
    bool IsEmpty() const { return FindNextElement(-1) < 0; }
    // The smallest element above `from`, or -1; -1 asks for the smallest of all.
    int FindNextElement(int from) const;
    // The pages in use; each takes memory.
    int PageCount() const { return static_cast<int>(std::size(pages) - std::count(std::begin(pages), std::end(pages), nullptr)); }

    CPagedBitSet operator|(const CPagedBitSet& other) const { return { *this, other, [](auto a, auto b) { return a | b; } }; }
    CPagedBitSet operator&(const CPagedBitSet& other) const { return { *this, other, [](auto a, auto b) { return a & b; } }; }
    CPagedBitSet operator-(const CPagedBitSet& other) const
    {
        return { *this, other, [](unsigned a, unsigned b) { return a & ~b; } };
    }
    bool operator==(const CPagedBitSet& other) const;

private:
    struct CPage {
        unsigned Words[PageSize / 32] = {};

        bool operator==(const CPage&) const = default;
    };

    CPage* pages[Size / PageSize] = {};

    static constexpr CPage emptyPage = {};

    const CPage& pageAt(int index) const { return pages[index] == nullptr ? emptyPage : *pages[index]; }

    // The set whose words are made from those of two others.
    template<class TCombine>
    CPagedBitSet(const CPagedBitSet& first, const CPagedBitSet& second, TCombine combine);
};

template<int Size, int PageSize, class TAllocator>
template<class TCombine>
CPagedBitSet<Size, PageSize, TAllocator>::CPagedBitSet(const CPagedBitSet& first, const CPagedBitSet& second, TCombine combine) :
    CPagedBitSet()
{
    for (int i = 0; i < Size / PageSize; i++) {
        if (first.pages[i] == nullptr && second.pages[i] == nullptr) {
            continue;
        }
        CPage page;
        const CPage& a = first.pageAt(i);
        std::transform(std::begin(a.Words), std::end(a.Words), second.pageAt(i).Words, page.Words, combine);
        if (page != emptyPage) {
            pages[i] = new (TAllocator::Alloc(sizeof(CPage))) CPage(page);
        }
    }
}

template<int Size, int PageSize, class TAllocator>
bool CPagedBitSet<Size, PageSize, TAllocator>::Contains(int element) const
{
    if (element < 0 || element >= Size) {
        return false;
    }
    return (pageAt(element / PageSize).Words[element % PageSize / 32] >> (element % 32) & 1) != 0;
}

template<int Size, int PageSize, class TAllocator>
void CPagedBitSet<Size, PageSize, TAllocator>::Add(int element)
{
    if (element < 0 || element >= Size) {
        return;
    }
    CPage*& page = pages[element / PageSize];
    if (page == nullptr) {
        page = new (TAllocator::Alloc(sizeof(CPage))) CPage;
    }
    page->Words[element % PageSize / 32] |= 1u << (element % 32);
}

template<int Size, int PageSize, class TAllocator>
int CPagedBitSet<Size, PageSize, TAllocator>::Count() const
{
    int count = 0;
    for (const CPage* const page : pages) {
        if (page != nullptr) {
            for (const unsigned word : page->Words) {
                count += std::popcount(word);
            }
        }
    }
    return count;
}

template<int Size, int PageSize, class TAllocator>
int CPagedBitSet<Size, PageSize, TAllocator>::FindNextElement(int from) const
{
    for (int index = (from + 1) / PageSize; index < Size / PageSize; index++) {
        if (pages[index] == nullptr) {
            continue;
        }
        const int pageStart = index * PageSize;
        const int found = FindNextBit(pages[index]->Words, PageSize / 32, std::max(from - pageStart, -1));
        if (found >= 0) {
            return pageStart + found;
        }
    }
    return -1;
}

template<int Size, int PageSize, class TAllocator>
bool CPagedBitSet<Size, PageSize, TAllocator>::operator==(const CPagedBitSet& other) const
{
    for (int i = 0; i < Size / PageSize; i++) {
        if (pageAt(i) != other.pageAt(i)) {
            return false;
        }
    }
    return true;
}

} // namespace Brv
