// Compares all panels with their pictures in tests/tools/panels/. docs/look.md explains what to do
// after a change.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/files.h"

TEST(PanelPictures, AllPanelsLookAsBefore) {
    const std::string tool = engine::BesideProgram("bin/plumora_dev");
    EXPECT_EQ(std::system(("'" + tool + "' panel --check").c_str()), 0);
}
