// The font styles that a storage keeps for one paragraph style, found by what they override.
//
//   entries   { style, key, next } ...      in the order of their making; a style keeps its place
//   chains    place of a style -> next -> ...      one chain for each remainder of the keys
//
// The key of a style is a hash of its overridden fields and their values. Fields that follow the
// base font have no part in it, so a change of the base font moves no style; a style that
// changes itself tells the list.
#pragma once

#include "BrevoObjects/FastArray.h"
#include "Text/Formatting/FontStyle.h"

class CFontStyleList {
public:
    CFontStyleList() { makeChains(initialChains); }
    CFontStyleList(const CFontStyleList&) = delete;
    CFontStyleList& operator=(const CFontStyleList&) = delete;
    // The styles can be held longer.
    ~CFontStyleList();

    int Size() const { return entries.Size(); }
    bool IsEmpty() const { return entries.IsEmpty(); }
    CFontStyle* operator[](int place) const { return entries[place].Style; }
    // The first style that overrides exactly these fields with the values of the formatting, or
    // null. Never a base font.
    CFontStyle* Find(const IFontFormatting* formatting, unsigned overriddenFields) const;

    void Add(const Brv::CPtr<CFontStyle>& style);
    // What the style at this place overrides has changed.
    void Update(int place);

    void Check() const;

private:
    static constexpr int none = -1;
    static constexpr int initialChains = 8;

    struct CEntry {
        Brv::CPtr<CFontStyle> Style;
        unsigned Key;
        int Next;
    };

    Brv::CArray<CEntry> entries;
    // A power of two.
    Brv::CFastArray<int, initialChains> chains;

    static unsigned keyOf(const CFontStyle& style);
    int& chainOf(unsigned key) { return chains[static_cast<int>(key & (chains.Size() - 1))]; }
    int chainOf(unsigned key) const { return const_cast<CFontStyleList*>(this)->chainOf(key); }
    void makeChains(int count);
    void link(int place);
    void unlink(int place);
};
