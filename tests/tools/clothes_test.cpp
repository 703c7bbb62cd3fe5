#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/files.h"

// If this fails, the output contains the commands that draw the faults.
TEST(Clothes, CoverTheBodyInAllMovements) {
    const std::string tool = engine::BesideProgram("bin/plumora_dev");
    EXPECT_EQ(std::system(("'" + tool + "' clothes").c_str()), 0);
}
