/*
 * Loads text identifiers from version 0 of their archive form, where they were strings, one of
 * them not even an identifier. What is stored afterwards is compared with a golden file and must
 * survive another round of loading and storing unchanged; both forms are then damaged and read.
 */
#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

TEST(TextIdentifiers, ReadTheirOlderForm)
{
    const Testing::CBytes old = Testing::StoreWith([](Brv::CArchive& archive) {
        archive.SerializeVersion(0);
        archive << Brv::CUnicodeString(L"{00000001-0002-0003-0405-060708090A0B}") << 2;
        archive << Brv::CUnicodeString(L"no identifier") << Brv::CUnicodeString(L"{11111111-0002-0003-0405-060708090A0B}");
    });
    const auto create = [] { return Brv::CreateObject<Brv::IObject>(L"Text::TextIdentifiers"); };
    const Brv::CPtr<Brv::IObject> identifiers = create();
    Testing::LoadBytes(old, *identifiers);
    const Testing::CBytes bytes = Testing::StoredBytes(*identifiers);
    Testing::ExpectGolden("TextIdentifiers", bytes);
    Testing::LoadBytes(bytes, *identifiers);
    EXPECT_EQ(Testing::StoredBytes(*identifiers), bytes);

    for (const Testing::CBytes& form : { old, bytes }) {
        // A new object is made for each call, so no load starts from what another left.
        Testing::ExpectSurvivesDamage(form, [&](Brv::CArchive& archive) { archive >> *create(); });
    }
}
