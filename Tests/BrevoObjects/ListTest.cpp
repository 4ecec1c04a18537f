/*
 * Tests CList, whose nodes carry their own links and belong to the list they are in. Adding a node
 * that is already in a list moves it, so the random test mirrors each move in a plain vector and
 * compares the two after every step. CItem counts its living instances in a counter outside, which
 * shows what the list deletes.
 */
#include "BrevoObjects/List.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <vector>

namespace {

class CItem : public Brv::CListNode<CItem, Brv::CList<CItem>> {
public:
    explicit CItem(int& alive) : alive(alive) { alive++; }
    ~CItem() override { alive--; }

private:
    int& alive;
};

using CItems = Brv::CList<CItem>;

std::vector<CItem*> contents(const CItems& list)
{
    std::vector<CItem*> items;
    for (CItem* item = list.First(); item != nullptr; item = item->Next()) {
        items.push_back(item);
    }
    return items;
}

} // namespace

TEST(List, OwnsItsNodes)
{
    // Declared before the list because the nodes still count down in it when the list deletes
    // them.
    int alive = 0;
    CItem* const detached = new CItem(alive);
    {
        CItems list;
        list.AddLast(new CItem(alive));
        list.AddLast(detached);
        list.AddLast(new CItem(alive));
        detached->Detach();
        EXPECT_EQ(detached->List(), nullptr);
        EXPECT_EQ(list.First()->Next(), list.Last());
        EXPECT_EQ(list.Last()->Previous(), list.First());
    }
    EXPECT_EQ(alive, 1);
    // Detaching a node that is in no list changes nothing; the caller owns it and has to delete
    // it.
    detached->Detach();
    delete detached;
}

TEST(List, KeepsItsOrderThroughRandomMoves)
{
    std::mt19937 random(7);
    int alive = 0;
    CItems list;
    CItems other;
    std::vector<CItem*> expected;
    for (int i = 0; i < 8; i++) {
        expected.push_back(new CItem(alive));
        list.AddLast(expected.back());
    }
    for (int step = 0; step < 2000; step++) {
        CItem* const item = expected[random() % expected.size()];
        CItem* const place = expected[random() % expected.size()];
        // The index is the item's place after it has been taken out, so the callers correct for
        // the gap it leaves.
        const auto moveTo = [&](std::size_t index) {
            std::erase(expected, item);
            expected.insert(expected.begin() + index, item);
        };
        const auto indexOf = [&](CItem* wanted) { return std::find(expected.begin(), expected.end(), wanted) - expected.begin(); };
        switch (random() % 5) {
        case 0:
            list.AddFirst(item);
            moveTo(0);
            break;
        case 1:
            list.AddLast(item);
            moveTo(expected.size() - 1);
            break;
        case 2:
            list.InsertBefore(item, place);
            // Item 2 put before place 5: taking it out shifts the place to 4, and the item goes to
            // index 4. If both are the same node, the order stays.
            moveTo(indexOf(place) - (indexOf(item) < indexOf(place) ? 1 : 0));
            break;
        case 3:
            list.InsertAfter(item, place);
            // Item 2 put after place 5 ends at index 5; item 5 put after place 2 ends at index 3.
            moveTo(indexOf(place) + (indexOf(item) <= indexOf(place) ? 0 : 1));
            break;
        default:
            // Joining another list leaves this one; then the item comes back.
            other.AddFirst(item);
            EXPECT_EQ(list.NumberOfChildren(), 7);
            list.AddLast(item);
            moveTo(expected.size() - 1);
        }
        list.Check();
        ASSERT_EQ(contents(list), expected);
    }
    other.Check();
    EXPECT_TRUE(other.IsEmpty());
}
