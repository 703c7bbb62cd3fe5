#include "match/records/game_info.h"

#include <gtest/gtest.h>

#include "match/records/prediction_points.h"

TEST(GameInfo, ReadsAStateFromAListOfNumbers) {
    const std::int64_t one = Fix64::One.GetRaw();
    const std::vector<std::int64_t> words = {
        // The game state, the number of actors and a flag for a hit in one number, then the waiting
        // time.
        5 | 2 << 5 | 1 << 8, 7 * one,
        // The shuttle: its position, its velocity, its flight time and who hit it last.
        one, 2 * one, 3 * one, 4 * one, 5 * one, 6 * one, 8 * one, 1,
        // The hit: its speed, two angles, its velocity, and one number for the type of shot and the
        // actor.
        9 * one, 45 * one, 90 * one, 0, one, one, 0x43,
        // The score. Both players get this number of points.
        3,
        // The two actors. The list ends before the data of the second actor is complete.
        one, 2 * one, 50 * one, 100 * one, 3, -4, 0, 0x61, one, -one};
    const GameInfo info = GameInfo::CreateByLongs(words);
    EXPECT_EQ(info.gameState, GameState::SINGLE_NORMAL);
    EXPECT_TRUE(info.isHit);
    EXPECT_EQ(info.waitTime, 7);
    EXPECT_EQ(info.badmintonInfo, (BadmintonInfo{{1, 2, 3}, {4, 5, 6}, 8, true}));
    EXPECT_EQ(info.hitInfo.speed, 9);
    EXPECT_EQ(info.hitInfo.velocity, Fix64_3(0, 1, 1));
    EXPECT_EQ(info.hitInfo.shotType, ShotType::Stand_Smash);
    EXPECT_EQ(info.hitInfo.hitActorID, 2);
    EXPECT_EQ(info.statisticsInfo, (StatisticsInfo{3, 3}));
    const std::vector<ActorFrameInfo> actors = {{{1, 2}, 50, 100, 1, {3, -4}, true, true, 0},
                                                {{1, -1}, 0, 0, 0, {}, false, false, 0}};
    EXPECT_EQ(info.actorInfoList, actors);
    EXPECT_EQ(GameInfo::CreateByLongs({}), GameInfo());
}

TEST(GameInfo, DetectsEmptyHitsAndPredictions) {
    HitInfo hit;
    hit.shotType = ShotType::Serve;
    EXPECT_TRUE(hit.IsEmpty());
    hit.heightAngle = 45;
    hit.launchDirection = 90;
    hit.speed = 10;
    hit.GenBaseVelocity();
    EXPECT_FALSE(hit.IsEmpty());

    PredictionPoints points;
    points.backHandDropFarPoint = Fix64_3::up;
    points.maxHeightPoint = Fix64_3::up;
    EXPECT_TRUE(points.IsEmpty());
    points.missPoint = Fix64_3::up;
    EXPECT_FALSE(points.IsEmpty());
}
