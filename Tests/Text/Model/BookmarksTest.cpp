/*
 * Follows bookmarks through edits of the text they mark, through copying between collections and
 * through storing. Ranges are written as begin and exclusive end, while the class itself takes a
 * position and a length, and the two helpers convert between them. The last test loads ranges no
 * valid collection could hold and edits them.
 */
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Text/Model/Bookmarks.h"

#include <gtest/gtest.h>

#include <array>
#include <climits>

namespace {

CBookmarks makeBookmark(int begin, int end)
{
    CBookmarks bookmarks;
    bookmarks.AddBookmark(L"a", begin, end - begin);
    return bookmarks;
}

void expectRange(const CBookmarks& bookmarks, const wchar_t* name, int begin, int end)
{
    int position = -1;
    int length = -1;
    EXPECT_TRUE(bookmarks.FindBookmark(name, position, length));
    EXPECT_EQ(position, begin);
    EXPECT_EQ(position + length, end);
}

} // namespace

// Text inserted at a bookmark's begin pushes it along, and text inserted at its end stays outside.
// Only an insertion strictly inside makes it longer: 2 to 8 becomes 2 to 11.
TEST(Bookmarks, FollowInsertions)
{
    // Three characters at 5.
    for (const auto& [begin, end, newBegin, newEnd] : { std::array{ 5, 8, 8, 11 }, { 2, 5, 2, 5 }, { 2, 8, 2, 11 },
             { 5, 5, 8, 8 } }) {
        CBookmarks bookmarks = makeBookmark(begin, end);
        bookmarks.Insert(5, 3);
        expectRange(bookmarks, L"a", newBegin, newEnd);
    }
}

// Ends up to 3 stay, ends from 5 on move back by 2, and an end at 4 falls to 3. A bookmark whose
// characters are all deleted remains as an empty one.
TEST(Bookmarks, FollowDeletions)
{
    // The characters 3 and 4.
    for (const auto& [begin, end, newBegin, newEnd] : { std::array{ 0, 10, 0, 8 }, { 0, 4, 0, 3 }, { 4, 6, 3, 4 }, { 3, 4, 3, 3 },
             { 4, 5, 3, 3 }, { 3, 9, 3, 7 }, { 5, 6, 3, 4 }, { 0, 3, 0, 3 } }) {
        CBookmarks bookmarks = makeBookmark(begin, end);
        bookmarks.Delete(3, 2);
        expectRange(bookmarks, L"a", newBegin, newEnd);
    }
}

TEST(Bookmarks, ComeWithHalfOfTheirCharacters)
{
    CBookmarks source;
    source.AddBookmark(L"half", 0, 4);
    source.AddBookmark(L"less", 0, 3);
    source.AddBookmark(L"empty", 6, 0);
    source.AddBookmark(L"a", 3, 1);
    CBookmarks bookmarks = makeBookmark(11, 12);
    bookmarks.AddBookmark(L"later", 12, 1);
    // Characters 2 to 5 of the source arrive at 10. "half" has two of its four characters there
    // and is cut to them; "less" has one of three and stays behind. The source's "a" replaces the
    // existing one, and "later" moves by 4.
    bookmarks.InsertAt(source, 10, 2, 4);
    expectRange(bookmarks, L"half", 10, 12);
    EXPECT_FALSE(bookmarks.HasBookmark(L"less"));
    expectRange(bookmarks, L"empty", 14, 14);
    expectRange(bookmarks, L"a", 11, 12);
    expectRange(bookmarks, L"later", 16, 17);
}

TEST(Bookmarks, HoldEachNameOnce)
{
    CBookmarks bookmarks = makeBookmark(5, 6);
    bookmarks.AddBookmark(L"b", 5, 2);
    bookmarks.AddBookmark(L"c", 1, 1);
    const Testing::CBytes bytes = Testing::StoredBytes(bookmarks);
    Testing::ExpectGolden("Bookmarks", bytes);

    bookmarks.AddBookmark(L"a", 9, 4);
    expectRange(bookmarks, L"a", 9, 13);
    EXPECT_TRUE(bookmarks.DeleteBookmark(L"a"));
    EXPECT_FALSE(bookmarks.DeleteBookmark(L"a"));
    EXPECT_INTERNAL_ERROR_IN(bookmarks.AddBookmark(L"", 0, 0), L"Text/Bookmarks");
    EXPECT_INTERNAL_ERROR_IN(bookmarks.AddBookmark(L"d", -1, 0), L"Text/Bookmarks");
    EXPECT_INTERNAL_ERROR_IN(bookmarks.AddBookmark(L"d", 0, -1), L"Text/Bookmarks");

    // Loading replaces what the collection holds, so the bytes saved before the edits come out
    // again unchanged.
    Testing::LoadBytes(bytes, bookmarks);
    EXPECT_EQ(Testing::StoredBytes(bookmarks), bytes);
    Testing::ExpectSurvivesDamage(bytes, [](Brv::CArchive& archive) {
        CBookmarks loaded;
        archive >> loaded;
    });
}

TEST(Bookmarks, DamagedRangesCanStillBeEdited)
{
    for (const auto& [position, length] : { std::array{ INT_MAX, INT_MAX }, { -5, INT_MAX }, { 3, -1 }, { INT_MIN, INT_MIN } }) {
        CBookmarks bookmarks;
        Testing::LoadWith(Testing::StoreWith([&](Brv::CArchive& archive) {
            // Written by hand in the order the collection reads: version, count, name, position,
            // length.
            archive.SerializeVersion(0);
            archive << 1 << Brv::CUnicodeString(L"a") << position << length;
        }), [&](Brv::CArchive& archive) { archive >> bookmarks; });
        ASSERT_EQ(bookmarks.Count(), 1);
        // Added to a position of INT_MAX as it was stored, these insertions would overflow.
        bookmarks.Insert(0, 1000);
        bookmarks.Insert(2000, 1000);
        EXPECT_GE(bookmarks.Item(0).Position, 0);
        EXPECT_GE(bookmarks.Item(0).End(), bookmarks.Item(0).Position);
        bookmarks.DeleteAll();
        EXPECT_INTERNAL_ERROR_IN(bookmarks.Item(0), L"Text/Bookmarks");
    }
}
