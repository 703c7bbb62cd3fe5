// Compares all panels with their pictures in tests/tools/panels/. docs/look.md explains what to do
// after a change.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/files.h"

TEST(PanelPictures, AllPanelsLookAsBefore) {
    // Through a variable, because the path may contain quotation marks.
    setenv("TOOL", engine::BesideProgram("bin/plumora_dev").c_str(), 1);
    EXPECT_EQ(std::system("\"$TOOL\" panel --check"), 0);
}
