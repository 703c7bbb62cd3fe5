#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/files.h"

// If this fails, the output contains the commands that draw the faults.
TEST(Clothes, CoverTheBodyInAllMovements) {
    // Through a variable, because the path may contain quotation marks.
    setenv("TOOL", engine::BesideProgram("bin/plumora_dev").c_str(), 1);
    EXPECT_EQ(std::system("\"$TOOL\" clothes"), 0);
}
