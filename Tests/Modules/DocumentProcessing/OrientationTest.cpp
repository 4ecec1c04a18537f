/*
 * Checks that a text orientation keeps its kind and its nested rotation and mirroring through
 * copying, storing and loading. One copy serves throughout: it is made equal, changed, and
 * restored from the stored bytes, and then it takes the damaged archives.
 */
#include "Interfaces/DocumentProcessing/Orientation.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

using namespace DocumentProcessing;

TEST(TextOrientation, IsStoredAndCopiedWhole)
{
    const auto orientation = Brv::CreateObject<ITextOrientation>(L"DocumentProcessing.TextOrientation");
    EXPECT_EQ(orientation->GetKind(), -1);
    EXPECT_EQ(orientation->GetOrientation()->GetRotationType(), RT_Undefined);
    EXPECT_FALSE(orientation->GetOrientation()->IsMirrored());
    orientation->SetKind(1);
    orientation->GetOrientation()->SetRotationType(RT_UpsideDown);
    orientation->GetOrientation()->SetMirrored(true);

    const auto copy = orientation->CreateCopy();
    EXPECT_TRUE(copy->IsEqual(orientation));
    // The change goes through the nested object, so the inequality below shows that the copy does
    // not share it with the original.
    copy->GetOrientation()->SetMirrored(false);
    EXPECT_FALSE(copy->IsEqual(orientation));

    const Testing::CBytes bytes = Testing::StoredBytes(*orientation);
    Testing::ExpectGolden("TextOrientation", bytes);
    Testing::LoadBytes(bytes, *copy);
    EXPECT_TRUE(copy->IsEqual(orientation));
    Testing::ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) { archive >> *copy; });
    // Damaged archives were loaded into this same copy, so its rotation may come from altered
    // bytes and must still not exceed RT_UpsideDown.
    EXPECT_LE(copy->GetOrientation()->GetRotationType(), RT_UpsideDown);
}
