/*
 * Adds two resources with the same name and type to different modules, then follows one from
 * search through size, load and lock to release, and checks that an unknown type is not found.
 */
#include "ObjectLibrary/Resources.h"

#include "ObjectLibrary/LastError.h"

#include <gtest/gtest.h>

TEST(Resources, AreFoundByNameAndType)
{
    static int modules[2];
    Brv::AddResource(&modules[0], L"Logo", L"Picture", "first", 5);
    // The 6 bytes take in the terminator of "other", which EXPECT_STREQ needs below.
    Brv::AddResource(&modules[1], L"Logo", L"Picture", "other", 6);
    EXPECT_EQ(Brv::FindResourceW(L"Logo", L"Picture"), &modules[0]);
    void* const resource = FindResourceW(&modules[1], L"Logo", L"Picture");
    ASSERT_NE(resource, nullptr);
    EXPECT_EQ(SizeofResource(&modules[1], resource), 6u);
    void* const loaded = LoadResourceW(&modules[1], resource);
    EXPECT_STREQ(static_cast<const char*>(LockResource(loaded)), "other");
    EXPECT_TRUE(FreeResource(loaded));
    EXPECT_EQ(FindResourceW(&modules[1], L"Logo", L"Text"), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_RESOURCE_NAME_NOT_FOUND);
    EXPECT_EQ(Brv::FindResourceW(L"Logo", L"Text"), nullptr);
}
