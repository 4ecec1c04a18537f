/*
 * Checks that module handles are found by file name and that symbols are looked up in the given
 * module alone.
 */
#include "ObjectLibrary/Modules.h"

#include <gtest/gtest.h>

TEST(Modules, HandlesNameLoadedFilesOnly)
{
    void* const program = GetModuleHandleA(nullptr);
    ASSERT_NE(program, nullptr);
    EXPECT_EQ(GetModuleHandleA("/proc/self/exe"), program);
    EXPECT_EQ(GetModuleHandleW(nullptr), program);
    EXPECT_NE(GetModuleHandleW(L"libBrevoObj.so"), program);
    // The Windows name leads to the library that provides these functions here.
    EXPECT_EQ(GetModuleHandleW(L"Kernel32.dll"), GetModuleHandleA("libBrevoObj.so"));
    EXPECT_EQ(GetModuleHandleA("libNowhere.so"), nullptr);
}

TEST(Modules, SymbolsAreTheModulesOwn)
{
    void* const library = GetModuleHandleA("libBrevoObj.so");
    EXPECT_EQ(GetProcAddress(library, "_Z16GetModuleHandleAPKc"), reinterpret_cast<void*>(&GetModuleHandleA));
    // A search that included the library's dependencies would find malloc in the C library.
    EXPECT_EQ(GetProcAddress(library, "malloc"), nullptr);
    EXPECT_EQ(GetProcAddress(library, "GetNativeSystemInfo"), nullptr);
}
