/*
 * Checks that links made by LinkTo and by an owner's anchor both lead to the owner while it lives,
 * and that afterwards Find gives null and Get raises an internal error.
 */
#include "Interfaces/OwnerLink.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <optional>

namespace {

struct COwner {
    const COwnerAnchor<COwner> Anchor{ this };

    COwnerLink<COwner> Link() const { return Anchor.Link(); }
};

} // namespace

TEST(OwnerLink, LeadsToItsOwnerAsLongAsThatLives)
{
    std::optional<COwner> owner(std::in_place);
    const COwnerLink<COwner> first = LinkTo(&*owner, L"Test");
    const COwnerLink<COwner> second = owner->Link();
    EXPECT_EQ(first.Find(), &*owner);
    EXPECT_EQ(second.Get(L"Test"), &*owner);

    owner.reset();
    EXPECT_EQ(first.Find(), nullptr);
    // The error must name the place where Get was called, so this statement has to stay directly
    // above it.
    const int line = __LINE__ + 1;
    EXPECT_INTERNAL_ERROR(second.Get(L"Test"), L"Test", line);
    EXPECT_INTERNAL_ERROR_IN(LinkTo<COwner>(nullptr, L"Test"), L"Test");
    EXPECT_EQ(COwnerLink<COwner>().Find(), nullptr);
}
