/*
 * Finds a style by the values it overrides, through chains of entries with the same hash slot.
 * Places in the entries stay fixed, and each style knows its own, so a changed style can ask for
 * its entry to be moved to another chain.
 */
#include "Text/Formatting/FontStyleList.h"

#include <algorithm>

CFontStyleList::~CFontStyleList()
{
    for (const CEntry& entry : entries) {
        // A style held elsewhere may outlive the list and would otherwise still call Update on it.
        entry.Style->list = nullptr;
    }
}

CFontStyle* CFontStyleList::Find(const IFontFormatting* formatting, unsigned overriddenFields) const
{
    const unsigned key = CFontFormatting::HashKey(formatting, overriddenFields);
    int found = none;
    for (int place = chainOf(key); place != none; place = entries[place].Next) {
        // Chain order changes with each Update, so the lowest place decides: if 5 and 2 both
        // match, 2 is returned.
        const bool isEarlier = found == none || place < found;
        if (isEarlier && entries[place].Key == key && entries[place].Style->Overrides(formatting, overriddenFields)) {
            found = place;
        }
    }
    return found != none ? entries[found].Style.Ptr() : nullptr;
}

void CFontStyleList::Add(const Brv::CPtr<CFontStyle>& style)
{
    // Keeps at least as many chains as entries: with 16 of each, the next style brings 32 chains.
    if (entries.Size() == chains.Size()) {
        makeChains(2 * chains.Size());
    }
    entries.Add({ style, keyOf(*style), none });
    style->list = this;
    style->placeInList = entries.Size() - 1;
    link(style->placeInList);
}

void CFontStyleList::Update(int place)
{
    // Has to come before the new key, since the old one leads to the chain.
    unlink(place);
    entries[place].Key = keyOf(*entries[place].Style);
    link(place);
}

unsigned CFontStyleList::keyOf(const CFontStyle& style)
{
    return CFontFormatting::HashKey(style.formatting, style.overriddenFields);
}

void CFontStyleList::makeChains(int count)
{
    chains.SetSize(count);
    std::ranges::fill(chains, none);
    for (int place = 0; place < entries.Size(); place++) {
        link(place);
    }
}

void CFontStyleList::link(int place)
{
    int& first = chainOf(entries[place].Key);
    entries[place].Next = first;
    first = place;
}

void CFontStyleList::unlink(int place)
{
    // Points at the head or at a Next, so both are relinked alike. The place must be in this
    // chain.
    int* link = &chainOf(entries[place].Key);
    while (*link != place) {
        link = &entries[*link].Next;
    }
    *link = entries[place].Next;
}

void CFontStyleList::Check() const
{
    const auto require = [](bool condition, int line = __builtin_LINE()) { Brv::Require(condition, L"Text/FontStyleList", line); };
    int linked = 0;
    for (const int first : chains) {
        for (int place = first; place != none; place = entries[place].Next) {
            // The count also ends the walk if a chain runs in a circle.
            linked++;
            require(linked <= entries.Size() && chainOf(entries[place].Key) == first);
        }
    }
    require(linked == entries.Size());
    for (int place = 0; place < entries.Size(); place++) {
        const CFontStyle& style = *entries[place].Style;
        require(style.list == this && style.placeInList == place && entries[place].Key == keyOf(style));
    }
}
