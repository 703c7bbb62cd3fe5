/*
 * Checks how a swipe becomes a complete hit with direction, speed, start point and quality. The
 * fixture enters a match with a player and a robot, and Hit() sends a swipe through
 * ConvertHitOp2Info() with the shuttle beside the chosen actor. Random deviations come from the
 * generator of the match, so the number of draws is part of the checked behavior.
 */
#include "match/flight/hit_info_creator.h"

#include "match/rally/game_logic.h"
#include "support/engine_test.h"

class HitInfoCreatorTest : public EngineTest {
  protected:
    HitInfoCreatorTest() {
        ActorInfo robot;
        robot.id = 1;
        robot.robotBehaviors.resize(3);
        for (ActorInfo* info : {&player, &robot}) {
            info->attribute[Configs::Attribute::AttributeStamina] = 100;
            info->attribute[Configs::Attribute::AttributeSpeed] = 2;
        }
        logic.EnterGame(player, robot, 5);
        // Without this, the first hit would be treated as a serve, whatever shot the swipe asks
        // for.
        logic.badmintonLogic.hasBeenServed = true;
    }

    static std::shared_ptr<const MatchTuning> Tuning() {
        auto tuning = std::make_shared<MatchTuning>();
        EXPECT_TRUE(tuning->Load("content").empty());
        return tuning;
    }
    // Returns the hit that a swipe of medium length causes. The shuttle is right beside the player.
    HitInfo Hit(bool isHome, ShotType type, Fix64 angle = 90, int forceLevel = -1) {
        HitOp op;
        op.shotType = type;
        op.angle = angle;
        // Half strength puts speed and height angle in the middle between the limits of the
        // settings.
        op.velocityRate = Fix64::Half;
        op.swipeTimeType = SwipeTimeType::Middle;
        Actor& actor = *logic.actorMgr.GetActor(isHome);
        const Fix64_3 shuttle = actor.props.position + Fix64_3(0, 1, 0);
        logic.badmintonLogic.curPosition = shuttle;
        return creator.ConvertHitOp2Info(op, actor, shuttle, true, forceLevel);
    }

    ActorInfo player;
    RVGameLogic logic{std::make_shared<EventDispatcher>(), [] {}, Tuning()};
    RVHitInfoCreator& creator = logic.hitInfoCreator;
};

TEST_F(HitInfoCreatorTest, DirectionsAreBitExact) {
    // The angles are in degrees and only approximate: the diagonal (1, 0, 1) gives about 45.24
    // instead of 45. The exact bits matter, not the accuracy.
    const std::pair<Fix64_3, int64_t> cases[] = {
        {{1, 0, 1}, 194294325079}, {{1, 0, 2}, 271554770419}, {{-1, 0, 1}, 578799797194}};
    for (const auto& [target, raw] : cases)
        EXPECT_EQ(RVHitInfoCreator::GetDirectorAngle({}, target).GetRaw(), raw);
}

TEST_F(HitInfoCreatorTest, HalvesTheAngleBetweenSwipeAndStraightDirection) {
    // The straight direction is 90, so a swipe of 130 gives (130 + 90) / 2 = 110.
    EXPECT_EQ(Hit(true, ShotType::Drop_Far, 130).launchDirection, 110);
    EXPECT_EQ(Hit(true, ShotType::Drop_Far, 30).launchDirection, 60);

    logic.badmintonLogic.hasBeenServed = false;
    Actor& server = *logic.actorMgr.GetHomeFieldActor();
    // A serve goes diagonally, so the angle is averaged with 110 instead of 90 from x = 1: a swipe
    // of 90 gives 100. From x = -1 the middle is 70, and a swipe of 50 gives 60.
    server.SetPosition({1, -3});
    EXPECT_EQ(Hit(true, ShotType::Drop_Far, 110).launchDirection, 110);
    EXPECT_EQ(Hit(true, ShotType::Drop_Far, 90).launchDirection, 100);
    server.SetPosition({-1, -3});
    const HitInfo serve = Hit(true, ShotType::Drop_Far, 50);
    EXPECT_EQ(serve.launchDirection, 60);
    EXPECT_EQ(serve.shotType, ShotType::Serve);
    // A serve starts exactly at the shuttle, without the racket offset that other shots have.
    EXPECT_EQ(serve.hitPoint, Fix64_3(-1, 1, -3));
}

TEST_F(HitInfoCreatorTest, ShotsStartAtTheRacketAndFlyTowardsTheNet) {
    for (const bool isHome : {true, false}) {
        const HitInfo info = Hit(isHome, ShotType::Drop_Far);
        const Fix64_3& body = logic.actorMgr.GetActor(isHome)->props.position;
        // The two players face each other, so the racket arm is on opposite sides in court
        // coordinates.
        EXPECT_EQ(info.hitPoint.x, body.x + (isHome ? Fix64(0.4) : Fix64(-0.4)));
        EXPECT_EQ(info.hitPoint.y, Fix64(1.6));
        EXPECT_GT(info.velocity.y, 0);
        EXPECT_GT(info.velocity.z * (isHome ? 1 : -1), 0);
        // The settings contain a minimum and a maximum speed for this position. The speed is half
        // way between them, plus a value from the player's attributes.
        const auto& row = logic.gameData.baseConfig.GetHitParam(ShotType::Drop_Far, 1)
                              .GetNormalParamsBySwipeTime(SwipeTimeType::Middle);
        // The added 2 is the speed attribute that the fixture gives both players. Columns 2 and 3
        // hold the speed limits, 0 and 1 those of the height angle.
        EXPECT_EQ(info.speed, Fix64::Lerp(row[2], row[3], Fix64::Half) + 2);
        EXPECT_EQ(info.heightAngle, Fix64::Lerp(row[0], row[1], Fix64::Half));
        EXPECT_LE(Fix64::Abs(info.velocity.Magnitude() - info.speed), Fix64(1e-5));
        EXPECT_LT(info.deflectionAngle, 1);
    }
}

TEST_F(HitInfoCreatorTest, QualityDependsOnTimingShotTypeAndStamina) {
    using enum ShotType;
    // Level 0 is the best and 2 the worst. A standing smash improves a forced level of 2 by one, a
    // jump smash by two. Without stamina, even a forced 0 becomes 2.
    EXPECT_EQ(Hit(true, Drop_Far).shotQualityLevel, 0);
    EXPECT_EQ(Hit(true, Drop_Far, 90, 2).shotQualityLevel, 2);
    EXPECT_EQ(Hit(true, Stand_Smash, 90, 2).shotQualityLevel, 1);
    EXPECT_EQ(Hit(true, Fly_Smash, 90, 2).shotQualityLevel, 0);
    logic.actorMgr.GetHomeFieldActor()->props.hp = 0;
    EXPECT_EQ(Hit(true, Drop_Far, 90, 0).shotQualityLevel, 2);
    EXPECT_EQ(Hit(true, Stand_Smash).shotQualityLevel, 2);
}

TEST_F(HitInfoCreatorTest, PlayersNeverAimBetterWithLessStamina) {
    const auto averageError = [&](Fix64 hp, int timing) {
        logic.actorMgr.GetHomeFieldActor()->props.hp = hp;
        Fix64 sum;
        constexpr int Hits = 1000;
        for (int i = 0; i < Hits; ++i) {
            const HitInfo info = Hit(true, ShotType::Drop_Far, 90, timing);
            // The distance between the actual and the intended velocity, divided by the speed,
            // measures the error independently of how hard the shot is.
            sum = sum + Fix64_3::Distance(info.velocity, info.GetBaseVelocity()) / info.speed;
        }
        return static_cast<float>(sum) / Hits;
    };
    for (const int timing : {0, 1, 2}) {
        const float fresh = averageError(100, timing), exhausted = averageError(0, timing);
        EXPECT_GT(fresh, 0);
        // The averages come from random samples, so the factor 0.8 leaves room for noise.
        EXPECT_GT(averageError(15, timing), 0.8f * fresh) << timing;
        // With timing 2 the quality is already the worst, so exhaustion need not add to the error.
        // For better timings it must grow by at least a tenth.
        EXPECT_GT(exhausted, (timing == 2 ? 0.8f : 1.1f) * fresh) << timing;
    }
}

TEST_F(HitInfoCreatorTest, ChoosesRandomShotsByWeight) {
    const ShotWeight equal[] = {{ShotType::Drop_Far, 1}, {ShotType::Drop_Near, 1}};
    // Both shots are equally likely. With the seed of a new match, the first random number selects
    // the first shot, the second number selects the second one.
    EXPECT_EQ(creator.ShotRandom().GetRandomShot(equal), ShotType::Drop_Far);
    EXPECT_EQ(creator.ShotRandom().GetRandomShot(equal), ShotType::Drop_Near);
    const ShotWeight onlySmash[] = {{ShotType::Drop_Far, 0}, {ShotType::Stand_Smash, 1}};
    EXPECT_EQ(creator.ShotRandom().GetRandomShot(onlySmash), ShotType::Stand_Smash);
    // Without candidates the result is Miss.
    EXPECT_EQ(creator.ShotRandom().GetRandomShot({}), ShotType::Miss);
}

// A hit must always take the same number of random numbers. Otherwise a change to one kind of hit
// would change all later hits of a recorded match.
TEST_F(HitInfoCreatorTest, EachHitUsesAFixedNumberOfRandomDraws) {
    const auto draws = [this](auto&& action) {
        // The generator's state is its seed. The copy keeps the state from before the action and
        // is advanced until it catches up with the original. The number of steps is the number of
        // draws.
        Fix64Random copy = logic.random;
        action();
        int count = 0;
        for (; copy.GetSeed() != logic.random.GetSeed(); ++count) copy.NextFix64();
        return count;
    };
    EXPECT_EQ(draws([&] { Hit(true, ShotType::Drop_Far); }), 2);
    EXPECT_EQ(draws([&] { creator.GenRandomOp(ShotType::Drop_Near, 0); }), 3);
    EXPECT_EQ(draws([&] { creator.GetServeHitInfo(*logic.actorMgr.GetAwayFieldActor()); }), 4);
}
