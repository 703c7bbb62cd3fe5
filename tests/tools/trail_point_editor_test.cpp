/*
 * Tests the editor for trail parameters on a copy of the game's real configuration. The editor
 * reads the values for its current row, shot type and swipe class into params, and writes them
 * back from there. Its functions for files return an empty string on success and a message
 * otherwise. The tests therefore select first, then read, change and write.
 */
#include "trajectory/trail_point_editor.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/files/files.h"
#include "support/engine_test.h"

namespace {

class TrailPointEditorTest : public EngineTest {
  protected:
    TrailPointEditorTest() {
        const std::string part = "/AssetRaw/Config/ingameConfs";
        std::filesystem::create_directories(folder + "/content/AssetRaw/Config");
        // The source path is relative, so the tests must run in the folder that contains content.
        // The copy keeps the editor's writes away from the original files.
        std::filesystem::copy("content" + part, folder + "/content" + part,
                              std::filesystem::copy_options::recursive);
        editor.folder = folder + "/content";
    }
    std::string File() const {
        return *engine::ReadFile(folder +
                                 "/content/AssetRaw/Config/ingameConfs/hit/hitAreaParam.json");
    }

    TrailPointEditor editor;
};

TEST_F(TrailPointEditorTest, SavesOnlyChangedParameters) {
    // Remembers a value of the long swipes, to show at the end that a change to the middle ones
    // has not touched it.
    editor.swipeTimeType = SwipeTimeType::Long;
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    const float longSwipeSpeed = editor.params.maxSpeed;
    editor.swipeTimeType = SwipeTimeType::Middle;
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    const std::string before = File();
    ASSERT_EQ(editor.WriteParamsToConfig(), "");
    // Writing unchanged values must keep the file identical in each byte, including its
    // formatting.
    EXPECT_EQ(File(), before);

    editor.params.maxSpeed += 1.5f;
    const float newSpeed = editor.params.maxSpeed;
    ASSERT_EQ(editor.WriteParamsToConfig(), "");
    // Clears the values in memory, so the new speed can only come from the file.
    editor.params = {};
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    EXPECT_FLOAT_EQ(editor.params.maxSpeed, newSpeed);
    editor.swipeTimeType = SwipeTimeType::Long;
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    EXPECT_FLOAT_EQ(editor.params.maxSpeed, longSwipeSpeed) << "another class of swipes";
}

TEST_F(TrailPointEditorTest, ShiftsAllRowsAtOnce) {
    std::vector<float> before;
    // The editor's own row is the counter, because reading depends on it. After the loop it is 3,
    // so it must be set back.
    for (editor.currentRow = 0; editor.currentRow < 3; ++editor.currentRow) {
        ASSERT_EQ(editor.ReadParamsFromConfig(), "");
        before.push_back(editor.params.badMinAngle);
    }
    editor.currentRow = 0;
    // Called for row 0, but the loop below expects the shift of -2 in all three rows.
    ASSERT_EQ(editor.AdjustConfigBySwipeTime({.isMaximum = false, .badAngleDelta = -2}), "");
    for (editor.currentRow = 0; editor.currentRow < 3; ++editor.currentRow) {
        ASSERT_EQ(editor.ReadParamsFromConfig(), "");
        EXPECT_FLOAT_EQ(editor.params.badMinAngle, before[editor.currentRow] - 2);
    }
    editor.currentRow = 0;
    editor.shotType = ShotType::Serve;
    // A serve can't be adjusted this way, and the editor must say so.
    EXPECT_NE(editor.AdjustConfigBySwipeTime({.angleDelta = 1}), "");
}

TEST_F(TrailPointEditorTest, FindsTheSpeedForARow) {
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    for (const int row : {0, 2}) {
        // The angle must equal the one passed to the calculation. The first trail is drawn from
        // the two minimum values.
        editor.params.minAngle = 50;
        editor.params.minSpeed = editor.CalculateSpeedForTargetRow(50, row);
        const TrailPointEditor::Trail trail = editor.DisplayTrail().front();
        EXPECT_TRUE(trail.isOverNet);
        EXPECT_EQ(trail.landingRow, row);
        EXPECT_NEAR(trail.points.back().z, editor.DistanceOfRow(row), 0.1f);
    }
    // Keeps the speed for row 2, so only the flat angle brings the shuttle into the net.
    editor.params.minAngle = 0;
    EXPECT_FALSE(editor.DisplayTrail().front().isOverNet) << "into the net";
}

TEST_F(TrailPointEditorTest, RefusesInvalidParameters) {
    const std::string before = File();
    ASSERT_EQ(editor.ReadParamsFromConfig(), "");
    editor.params.minSpeed = -5;
    EXPECT_NE(editor.WriteParamsToConfig(), "");
    // A refused write must leave the file as it was.
    EXPECT_EQ(File(), before);
    editor.currentRow = 9;
    EXPECT_NE(editor.ReadParamsFromConfig(), "");
}

}  // namespace
