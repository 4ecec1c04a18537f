/*
 * Checks the rules that tie the parameters of a stream element together: alignment and indents
 * exclude each other, and space before and after can't be negative. Copying, loading and cleaning
 * are judged by the stored bytes, which cover the indents and spaces at once.
 */
#include "Text/Content/Elements/StreamElementParams.h"

#include "Support/Bytes.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

namespace {

constexpr auto center = static_cast<TStreamElementAlignment>(2);

} // namespace

TEST(StreamElementParams, AreAlignedOrIndented)
{
    CStreamElementParams params;
    params.SetLeftIndent(-3);
    params.SetRightIndent(4);
    params.SetAlignment(SEA_BY_INDENTS);
    EXPECT_EQ(params.GetLeftIndent(), -3);
    // Another alignment than SEA_BY_INDENTS clears both indents, here -3 and 4.
    params.SetAlignment(center);
    EXPECT_EQ(params.GetLeftIndent(), 0);
    EXPECT_EQ(params.GetRightIndent(), 0);
    // Setting an indent works the other way and brings SEA_BY_INDENTS back.
    params.SetRightIndent(5);
    EXPECT_EQ(params.GetAlignment(), SEA_BY_INDENTS);
    EXPECT_EQ(params.GetRightIndent(), 5);
}

TEST(StreamElementParams, RefuseNegativeSpace)
{
    CStreamElementParams params;
    params.SetSpaceBefore(1);
    params.SetSpaceAfter(2);
    EXPECT_INTERNAL_ERROR_IN(params.SetSpaceBefore(-1), L"Text/StreamElementParams");
    EXPECT_INTERNAL_ERROR_IN(params.SetSpaceAfter(-1), L"Text/StreamElementParams");
    // A refused value must leave the earlier one in place.
    EXPECT_EQ(params.GetSpaceBefore(), 1);
    EXPECT_EQ(params.GetSpaceAfter(), 2);
}

TEST(StreamElementParams, AreCopiedAndStored)
{
    CStreamElementParams params;
    params.SetLeftIndent(1);
    params.SetRightIndent(2);
    params.SetSpaceBefore(3);
    params.SetSpaceAfter(4);
    // The four numbers follow two zero bytes, each in four bytes with the low one first. They all
    // differ, so fields that change places would be noticed.
    const auto bytes = Testing::Hex("00 00 01 00 00 00 02 00 00 00 03 00 00 00 04 00 00 00");
    EXPECT_EQ(Testing::StoredBytes(params), bytes);

    CStreamElementParams loaded;
    Testing::LoadBytes(bytes, loaded);
    CStreamElementParams copy;
    copy.CopyFrom(&loaded);
    EXPECT_EQ(Testing::StoredBytes(copy), bytes);
    copy.Clean();
    EXPECT_EQ(Testing::StoredBytes(copy), Testing::StoredBytes(CStreamElementParams()));
}
