/*
 * Tests how animation names are put together from configured parts and which fixed values the view
 * uses for circles and running speeds. Names fills a configuration with short, distinct words, so
 * that an expected name shows which parts were chosen. The animation tests wrap it in an
 * RVAnimationConfig and query that, while the last test calls static functions and needs no
 * configuration.
 */
#include <gtest/gtest.h>

#include "match/tuning/animation_config.h"
#include "match/tuning/view_tuning.h"

static AnimationConfig Names() {
    AnimationConfig names;
    // A direction can be given by its name or its number, as "F" and "4" show. The other two keys
    // match no direction and must do no harm.
    names.runAniNameMap = {{"F", "_F"}, {"4", "_FL"}, {"fr", "_FR"}, {"99", "_?"}};
    names.toHitMoveStr = "Move_";
    names.distanceShort = "Short";
    names.distanceLong = "Long";
    names.moveTiredStr = "Tired";
    names.toCenter = "Back_";
    names.blinkStr = "Blink";
    names.forwardSharkStr = "Lunge";
    names.idle = "Ready";
    names.badAnimLeft = "BadL";
    names.badAnimRight = "BadR";
    names.badDropLeft = "BadDropL";
    names.dropFarRight = "Far";
    names.dropFarBackHand = "FarBack";
    names.standSmash = "Smash";
    names.prevSmash = "PrevSmash";
    // The same name appears twice on purpose: the later entry wins, so the blend time is 4.
    names.blendConfigs = {{"Smash", 3}, {"Smash", 4}};
    return names;
}

TEST(AnimationNames, RunAnimationDependsOnTheDirection) {
    const RVAnimationConfig names(Names());
    const Fix64_3 ahead(0, 5), diagonal(-5, 5), other(5, 5);
    EXPECT_EQ(names.GetShortRunAnimation({}, ahead, false), "Move_Short_F");
    EXPECT_EQ(names.GetBlinkAnimation({}, diagonal, false), "Move_Blink_FL");
    EXPECT_EQ(names.GetRunAnimation({}, ahead, false, false, false), "Move_Long_F");
    EXPECT_EQ(names.GetRunAnimation({}, ahead, false, false, true), "Back_Long_F");
    // Tiredness takes precedence over the way back to the center and also drops the word for the
    // distance.
    EXPECT_EQ(names.GetRunAnimation({}, ahead, false, true, true), "Tired_F");
    // No valid key covers this direction, because "fr" in lower case is not accepted. The name
    // then simply has no suffix.
    EXPECT_EQ(names.GetRunAnimation({}, other, false, false, false), "Move_Long");
}

TEST(AnimationNames, HitAnimationDependsOnShotHandAndQuality) {
    using enum ShotType;
    const RVAnimationConfig names(Names());
    // Quality 2 selects a bad animation by direction, while 0 and 1 keep the normal one. A coach
    // and a forehand smash keep the normal one even with quality 2, but a backhand smash does not.
    const std::tuple<ShotType, Direction, int, bool, const char*> cases[] = {
        {Drop_Far, Direction::R, 0, false, "Far"},
        {Drop_Far_BackHand, Direction::R, 1, false, "FarBack"},
        {Drop_Far, Direction::L, 2, false, "BadL"},
        {Drop_Near_BackHand, Direction::L, 2, false, "BadDropL"},
        {Drop_Near, Direction::R, 2, false, "BadR"},  // there is no "BadDropR"
        {Drop_Far, Direction::L, 2, true, "Far"},
        {Stand_Smash, Direction::L, 2, false, "Smash"},
        {Stand_Smash_BackHand, Direction::R, 2, false, "BadR"},
    };
    for (const auto& [shot, direction, quality, isCoach, name] : cases)
        EXPECT_EQ(names.GetAnimation(shot, direction, quality, isCoach), name);
    EXPECT_EQ(names.GetPrevHitAnimation(Drop_Far), "PrevSmash");
    EXPECT_EQ(names.GetAnimationBlendTime("Smash"), 4);
    // Without an entry of its own, an animation gets the default of 7.
    EXPECT_EQ(names.GetAnimationBlendTime("Far"), 7);
    // The blink animation starts with "Move_" like the run animations but must not count as one of
    // them.
    for (const auto& [name, isCross] : {std::pair{"Move_Long_F", true},
                                        {"Ready", true},
                                        {"Lunge_L", true},
                                        {"Move_Blink_F", false},
                                        {"Smash", false},
                                        {"", false}})
        EXPECT_EQ(names.IsCrossAni(name), isCross) << name;
}

TEST(ViewTuning, FindsCircleRadiusAndRunSpeed) {
    // The expected values are float literals because the comparison is exact, and a double such as
    // 1.6 would differ from the float.
    EXPECT_EQ(BadmintonViewConfig::GetRadius(ShotType::Miss, 1, false), 1.6f);
    EXPECT_EQ(BadmintonViewConfig::GetRadius(ShotType::Drop_Far, 2, true), 2.47f);
    EXPECT_EQ(BadmintonViewConfig::GetRadius(ShotType::Serve, 2, false), 0.5f);
    EXPECT_EQ(BadmintonViewConfig::GetBaseMoveSpeedRate("Tired_Short"), 1.63f);
    // A name that is no run animation leaves the speed unchanged.
    EXPECT_EQ(BadmintonViewConfig::GetBaseMoveSpeedRate("Smash"), 1);
}
