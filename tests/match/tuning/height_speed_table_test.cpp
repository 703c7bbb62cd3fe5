/*
 * Tests the tables that give the speed a shot needs to fly a certain distance. Tables are read
 * from bytes or JSON and written back, so that a comparison of bytes shows exactly which ones were
 * kept. Other tests look up speeds between entries, or build a table step by step and check it by
 * simulating a flight. The last test covers the simpler SpeedTable, which has a grid of angles and
 * distances.
 */
#include "match/tuning/height_speed_table.h"

#include <gtest/gtest.h>

#include "match/flight/badminton_simulation.h"
#include "match/tuning/game_config.h"
#include "match/tuning/speed_table.h"

namespace {

using Bytes = std::vector<std::byte>;

// Converts pairs of hexadecimal digits. Spaces are only for readability.
Bytes Hex(std::string text) {
    // The spaces must go first, because the loop takes two characters at a time and needs an even
    // number of digits.
    std::erase(text, ' ');
    Bytes bytes;
    for (std::size_t i = 0; i < text.size(); i += 2)
        bytes.push_back(static_cast<std::byte>(std::stoi(text.substr(i, 2), nullptr, 16)));
    return bytes;
}

// The bytes of a speed table with one entry: to fly 1 m far, a shot from a height of 1.5 m at an
// angle of 45 degrees needs a speed of 10 m/s.
const std::string OneTable =
    "04 000000002d000000 0000008001000000 01000000 0000000001000000 01000000 000000000a000000";

HeightSpeedTableManager Loaded(const std::string& hex) {
    HeightSpeedTableManager tables;
    EXPECT_EQ(tables.LoadBinary(Hex(hex)), "");
    return tables;
}

}  // namespace

TEST(HeightSpeedTables, BinaryFileCanBeReadAndWrittenUnchanged) {
    const std::string file = "01 01000000" + OneTable;
    const HeightSpeedTableManager tables = Loaded(file);
    // The distance of 3 lies beyond the only entry, so the speed of that entry is used.
    EXPECT_EQ(tables.TryGetSpeed(45, Fix64(1.5), 3, true), 10);
    EXPECT_EQ(tables.ToBinary(), Hex(file));
    EXPECT_EQ(Loaded("01 00000000").ToBinary(), Hex("01 00000000"));
    // A single zero byte is also accepted as a file without tables, but it is written back in the
    // longer form.
    EXPECT_EQ(Loaded("00").ToBinary(), Hex("01 00000000"));
}

TEST(HeightSpeedTables, SkipsInvalidTablesAndRejectsDamagedFiles) {
    const std::string noSpeeds = "04 000000001e000000 0000008001000000 01000000 0000000001000000 ";
    // The file announces four tables, and only the last is complete. The first is a lone ff, the
    // second has ffffffff in place of its speeds and the third stops before its distances.
    HeightSpeedTableManager tables = Loaded("01 04000000 ff" + noSpeeds + "ffffffff" +
                                            "02 0000000014000000 0000008001000000" + OneTable);
    EXPECT_EQ(tables.ToBinary(), Hex("01 01000000" + OneTable));

    for (const std::string file :
         {"", "ff", "02 00000000", "01 0100", "01 01000000", "01 01000000 05", "01 ffffff7f",
          "01 feffffff", "01 01000000 04 000000002d000000 0000008001000000 ffffff7f 00"}) {
        EXPECT_NE(tables.LoadBinary(Hex(file)), "") << file;
        // A failed load must leave the earlier tables untouched.
        EXPECT_EQ(tables.ToBinary(), Hex("01 01000000" + OneTable)) << file;
    }
}

TEST(HeightSpeedTables, JsonContainsTheSameTables) {
    HeightSpeedTableManager tables;
    EXPECT_EQ(tables.LoadJson(Loaded("01 01000000" + OneTable).ToJson()), "");
    EXPECT_EQ(tables.ToBinary(), Hex("01 01000000" + OneTable));
    EXPECT_NE(tables.LoadJson(R"({"tableEntries": 5})"), "");
    EXPECT_EQ(tables.ToBinary(), Hex("01 01000000" + OneTable));
    // An incomplete entry is skipped without an error. The load still succeeds and replaces the
    // old tables, so none are left.
    EXPECT_EQ(tables.LoadJson(R"({"tableEntries": [{"tableBuilder": {"distances": [1]}}]})"), "");
    EXPECT_EQ(tables.ToBinary(), Hex("01 00000000"));
}

TEST(HeightSpeedTables, UsesASimilarTableWithinTheTolerances) {
    const HeightSpeedTableManager tables = Loaded("01 01000000" + OneTable);
    // The table is for 45 degrees and 1.5 m. Deviations of 2.9 degrees and 0.29 m are accepted
    // together, while 3.1 degrees or 0.31 m alone is too much.
    EXPECT_TRUE(tables.TryGetSpeed(Fix64(47.9), Fix64(1.79), 1, true));
    EXPECT_FALSE(tables.TryGetSpeed(Fix64(48.1), Fix64(1.5), 1, true));
    EXPECT_FALSE(tables.TryGetSpeed(45, Fix64(1.81), 1, true));
}

TEST(HeightSpeedTables, InterpolatesSpeedsAndLimitsTheDistance) {
    // A distance of 3 lies halfway between 2 and 4, which gives 30. Without interpolation the
    // entry before the distance counts, even for exactly 2, which gives 10. Outside the table the
    // first or last speed is used.
    const HeightSpeedTableBuilder table(45, 1, {1, 2, 4}, {10, 20, 40});
    const std::tuple<double, bool, int> cases[] = {
        {0.5, true, 10}, {1.5, true, 15},  {3, true, 30},
        {9, true, 40},   {1.5, false, 10}, {2, false, 10},
    };
    for (const auto& [distance, lerp, speed] : cases)
        EXPECT_EQ(table.GetSpeed(Fix64(distance), lerp), speed) << distance;
}

TEST(HeightSpeedTables, CalculatedSpeedsReachTheirDistance) {
    HeightSpeedTableManager tables;
    // A height of 0 leaves nothing to build.
    tables.RequestBuild(45, 0);
    EXPECT_TRUE(tables.AllBuildFinished());
    tables.RequestBuild(45, 1);
    // The repeated request must not create a second table, which the size below would reveal.
    tables.RequestBuild(45, 1);
    tables.Update();
    // One update is not enough: the table can't be used until it is complete.
    EXPECT_FALSE(tables.TryGetSpeed(45, 1, 5, true));
    for (int i = 1; i < 140; ++i) tables.Update();
    EXPECT_TRUE(tables.AllBuildFinished());
    // A file with one table of one entry has 46 bytes, and each further entry adds 16. So 46 + 139
    // * 16 = 2270 bytes mean 140 entries, one for each update.
    EXPECT_EQ(tables.ToBinary().size(), 2270u);

    Fix64_3 position(0, 1, 0);
    Fix64_3 velocity = BadmintonSimulationCalculator::CalculateInitVelocity(
        45, 0, tables.TryGetSpeed(45, 1, 5, true).value());
    // Motion changes velocity and position in each step, and the loop ends when it returns true.
    while (!BadmintonSimulationCalculator::Motion(velocity, position,
                                                  GameConfig::GetInstance().gameLogicInterval, 1)) {
    }
    EXPECT_NEAR(static_cast<float>(position.x), 5, 0.06);
}

TEST(SpeedTable, InterpolatesBetweenFourEntries) {
    const SpeedTable table{30, 10, 2, 1, {{10, 20, 30}, {20, 30, 40}}};
    EXPECT_EQ(table.Lookup(30, 2), 10);
    // The angle lies halfway between the rows and the distance halfway between the second and
    // third column. The rows give 25 and 35, and their middle is 30.
    EXPECT_EQ(table.Lookup(35, Fix64(3.5)), 30);
    EXPECT_EQ(table.Lookup(0, 0), 10);
    EXPECT_EQ(table.Lookup(90, 90), 40);
    // The second row is missing. Even a lookup exactly at the first entry reads its neighbors and
    // therefore throws.
    EXPECT_THROW((SpeedTable{30, 10, 2, 1, {{10, 20}}}.Lookup(30, 2)), std::out_of_range);
}
