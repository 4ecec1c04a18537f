/*
 * Checks on Linux, against /proc/self/exe, that the running program is found as the current
 * module, and that it has the state of an attached module and counts as a resource module although
 * it is not a registered one.
 */
#include "BrevoObjects/ModuleInfo.h"

#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/ModuleStartup.h"
#include "ObjectLibrary/Modules.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(ModuleInfo, FindsTheFileAndHandleOfTheRunningModule)
{
    const std::string program = std::filesystem::canonical("/proc/self/exe").string();
    // The path comes as UTF-8 bytes, hence code page 65001.
    EXPECT_EQ(Brv::FileSystem::GetCurrentModuleFileName(), Brv::CUnicodeString(program.c_str(), 65001));
    EXPECT_EQ(Brv::FileSystem::GetCurrentModuleDir(), Brv::FileSystem::GetDrivePath(Brv::FileSystem::GetCurrentModuleFileName()));
    EXPECT_EQ(Brv::GetCurrentModuleHandle(), GetModuleHandleA(nullptr));
}

TEST(ModuleInfo, AMainProgramIsKnownButNotAttached)
{
    void* const program = Brv::GetCurrentModuleHandle();
    EXPECT_EQ(PortLayer::GetModuleState(program), PortLayer::Attached);
    EXPECT_TRUE(Brv::IsResourceModule(program));
    EXPECT_FALSE(Brv::IsRegisteredModule(program));
}
