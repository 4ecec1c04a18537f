#include "ObjectLibrary/ModuleStartup.h"

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    // Static initialisation is over: from here on errors are raised, not recorded.
    Brv::EndStaticPart();
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
