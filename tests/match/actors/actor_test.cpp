/*
 * Checks how actors run, get stunned, are thrown back and lose stamina, and how ActorInfo
 * calculates attributes and picks a robot's behaviour. Tests that need a match change home, away
 * or the tuning first, call Start, and then work with the actors from Home() and Away(). Some
 * advance the whole match frame by frame, while others update a single actor or its moveCtrl, so
 * that nothing else interferes. The simulation uses fixed-point numbers, so most results are
 * compared exactly.
 */
#include "support/match_test.h"

using enum Configs::Attribute;

class ActorTest : public MatchTest {
  protected:
    // Returns a reference, so tests can change single values. A running match sees such changes
    // too, which the test for throwing back relies on.
    ActorAttrAboutConfig& Tuning() { return tuning->baseConfig.actorAttrAboutConfig; }
};

TEST_F(ActorTest, ActorRunsToItsTargetWithinItsHalf) {
    Start();
    Actor& actor = Home();
    actor.SetPosition({0.0, -5.0});
    actor.moveCtrl.MoveToTarget({0.0, -2.0}, false);
    int frames = 0;
    for (; actor.moveCtrl.isMoving; ++frames) actor.moveCtrl.UpdateFrame();
    EXPECT_EQ(frames, 34);

    // Only 0.05 away from the actor, so no run starts. The flag passed as true must still be
    // stored.
    actor.moveCtrl.MoveToTarget({0.0, -2.05}, true);
    EXPECT_FALSE(actor.moveCtrl.isMoving) << "too close";
    EXPECT_TRUE(actor.moveCtrl.IsToCenter());

    // The target lies beyond the side line and the net. The actor has to stop at half the court
    // width, 5.18 / 2 = 2.59, and on its own side, where z is negative.
    actor.moveCtrl.MoveToTarget({4.0, 3.0}, false);
    while (actor.moveCtrl.isMoving) actor.moveCtrl.UpdateFrame();
    EXPECT_EQ(actor.props.position.x, Fix64(5.18) * Fix64::Half);
    EXPECT_LT(actor.props.position.z, 0);
}

TEST_F(ActorTest, TapMovesTheActorUnlessItServesOrThePointIsOver) {
    Start();
    logic->AddMoveOp({0.0, -3.0});
    EXPECT_FALSE(Home().moveCtrl.isMoving) << "the player has to serve first";
    // From here on the opponent serves, so the home actor may move before the shuttle is in play.
    logic->gameData.isHomeCourtServe = false;
    // A tap on the actor's own position does not start a run, so the flag for manual movement must
    // stay unset. Nothing would clear it on arrival.
    logic->AddMoveOp(Home().props.position);
    EXPECT_FALSE(Home().isManualMoving);
    logic->AddMoveOp({0.0, -3.0});
    EXPECT_TRUE(Home().isManualMoving);
    while (Home().moveCtrl.isMoving) Frame();
    EXPECT_FALSE(Home().isManualMoving);
    logic->SetState(GameState::SINGLE_FINISH);
    logic->AddMoveOp({0.0, -5.0});
    EXPECT_FALSE(Home().moveCtrl.isMoving);
}

TEST_F(ActorTest, SecondStunExtendsTheFirstAndSlideNeedsADuration) {
    Start();
    Actor& actor = Away();
    // The two times add up: 0.1 s + 0.3 s = 0.4 s, which is 20 frames of 0.02 s. The slightly
    // shorter fixed-point frame makes it 21.
    actor.Stunned(Fix64(0.1));
    actor.Stunned(Fix64(0.3));
    int frames = 0;
    for (; actor.isStunned; ++frames) actor.UpdateFrame();
    EXPECT_EQ(frames, 21) << "a frame is slightly shorter than 0.02 s in fixed point";

    const Fix64_3 start = actor.props.position;
    actor.Stunned(1);
    // A duration of 0 must not move the actor, nor lead to a division by zero.
    actor.moveCtrl.SetStunMoveInfo(start + Fix64_3(0, 0, 1), 0);
    actor.moveCtrl.UpdateFrame();
    EXPECT_EQ(actor.props.position, start);
    actor.moveCtrl.SetStunMoveInfo(start + Fix64_3(0, 0, 1), Fix64(0.1));
    // The slide of 0.1 s takes about five frames. The others check that the actor stops at the
    // target and does not slide past it.
    for (int i = 0; i < 10; ++i) actor.moveCtrl.UpdateFrame();
    EXPECT_EQ(actor.props.position, start + Fix64_3(0, 0, 1));
}

TEST_F(ActorTest, ChanceToBeThrownBackRisesWithEachHit) {
    away.attribute[AttributeRepel] = 100;
    // The middle number is the step for each hit: 30, 60, 90 and then 120, which is above 100 and
    // therefore certain.
    Tuning().repelRateParam = {0, 30, 100};
    Tuning().repelTimeParam = {0, 0, 0};  // the actor is thrown back for 0 seconds
    Start();
    HitInfo info;
    info.hitActorID = Home().id;
    info.shotType = ShotType::Drop_Far;
    info.hitPoint = info.velocity = {0, 1, 1};
    bool isThrownBack = false;
    for (int hits = 1; hits <= 4; ++hits) {
        Home().OnDoHit(info);
        // The counter returns to 0 when the actor is thrown back. Chance may cause this before the
        // fourth hit, so the result is collected over all hits.
        isThrownBack |= Home().hitbackCumulativeCount == 0;
    }
    EXPECT_TRUE(isThrownBack) << "with 30 % more each time, the fourth hit is certain";

    Tuning().repelRateParam = {0, 0, 100};
    const std::int64_t seed = logic->random.GetSeed();
    Home().OnDoHit(info);
    EXPECT_EQ(logic->random.GetSeed(), seed) << "a chance of 0 must not use a random number";
}

TEST_F(ActorTest, StunTimeGrowsWithHitsAndWithLowStamina) {
    home.attribute[AttributeReaction] = 25;
    Start().statisticsMgr.playerCurHitCount = 3;
    const auto reaction = [&] { return static_cast<float>(Home().props.GetReactionResult()); };
    EXPECT_NEAR(reaction(), 0.45, 1e-6);
    // Half of the stamina makes the stun 15 % longer: 0.45 * 1.15 = 0.5175.
    Home().props.hp = 50;
    EXPECT_NEAR(reaction(), 0.5175, 1e-6);
}

TEST_F(ActorTest, StaminaCostOfAReturnDependsOnTheReceivedShot) {
    tuning->baseConfig.shotType2HitConfig[ShotType::Drop_Far].shotConsumptionHP = 3;
    tuning->baseConfig.shotType2HitConfig[ShotType::Fly_Smash].shotConsumptionHP = 3;
    tuning->baseConfig.shotType2HitConfig[ShotType::Serve].shotConsumptionHP = 1;
    // Rules out critical hits, which would make the costs below random.
    Tuning().criticalHitRateByCrit = {0, 0, 100};
    // The cost is the power minus the endurance, plus the cost of the shot: 100 - 50 + 3 = 53, and
    // 11 - 0 + 3 = 14. A return by Fly_Smash costs half, 26.5, and a serve only its own 1. With
    // 100 against 95 the cost is 10, more than the sum of 5 + 3, and without any power it is 0.
    const struct {
        int power, endurance;
        ShotType shotType;
        double cost;
    } cases[] = {{100, 95, ShotType::Drop_Far, 10},    {100, 50, ShotType::Drop_Far, 53},
                 {100, 50, ShotType::Fly_Smash, 26.5}, {0, 0, ShotType::Drop_Far, 0},
                 {11, 0, ShotType::Drop_Far, 14},      {100, 0, ShotType::Serve, 1}};
    for (const auto& [power, endurance, shotType, cost] : cases) {
        away.attribute[AttributePower] = power;
        home.attribute[AttributeEndurance] = endurance;
        // A new match for each case takes over the changed attributes and restores the stamina to
        // 100.
        Start();
        Fly(Away(), ShotType::Drop_Far, {0, 2, 3}, {0, 1, -5});
        HitInfo info;
        info.hitActorID = Home().id;
        info.shotType = shotType;
        Home().OnHit(info);
        EXPECT_EQ(Home().GetHP(), 100 - Fix64(cost)) << power << " against " << endurance;
    }

    // From here on, every hit is critical. If such a hit is a smash, it costs the opponent more
    // stamina.
    Tuning().criticalHitRateByCrit = {0, 100, 100};
    // A critical hit doubles the difference of 20 - 10: 10 * 2 + 3 = 23. Against a smash, the
    // extra 0.5 is added to the rate: 10 * 2.5 + 3 = 28.
    Tuning().baseCritDamageRate = 2;
    Tuning().extraCritRateParam = Fix64(0.5);
    away.attribute[AttributePower] = 20;
    away.attribute[AttributeEdmg] = 1;
    home.attribute[AttributeEndurance] = 10;
    for (const auto& [incoming, cost] :
         {std::pair{ShotType::Drop_Far, 23}, {ShotType::Stand_Smash, 28}}) {
        Start();
        Fly(Away(), incoming, {0, 2, 3}, {0, 1, -5});
        HitInfo info;
        info.shotType = ShotType::Drop_Far;
        Home().OnHit(info);
        EXPECT_EQ(Home().GetHP(), 100 - cost);
    }
}

TEST_F(ActorTest, LockedStaminaDoesNotDecrease) {
    Start();
    Home().ReduceHP(30);
    Home().LockHP();
    Home().ReduceHP(30);
    EXPECT_EQ(Home().GetHP(), 70);
    // The lock stops only the loss of stamina. Adding still works and ends at the maximum of 100,
    // although 70 + 90 is more.
    Home().AddHP(90);
    EXPECT_EQ(Home().GetHP(), 100);
}

TEST_F(ActorTest, ActorsAlwaysHaveDifferentIds) {
    const struct {
        // A negative id becomes 0. If both ids are then equal, the away actor gets the next
        // number; different ids stay as they are.
        std::int64_t home, away, homeId, awayId;
    } cases[] = {{-5, 0, 0, 1}, {1, 1, 1, 2}, {9, 3, 9, 3}};
    for (const auto& [homeInfoId, awayInfoId, homeId, awayId] : cases) {
        home.id = homeInfoId;
        away.id = awayInfoId;
        Start();
        EXPECT_EQ(Home().id, homeId);
        EXPECT_EQ(Away().id, awayId);
    }
}

TEST(ActorInfoTest, RatiosScaleAttributesToWholeNumbers) {
    ActorInfoProp prop;
    prop[AttributePower] = 250;
    // Ratios count in thousandths: 250 * 1.120 = 280. After the next change the ratio is 120 - 155
    // = -35, and 250 * 0.965 = 241.25 is rounded up to 242.
    prop.Add(AttributePowerRatio, 120);
    EXPECT_EQ(prop.GetFinalValue(AttributePower), 280);
    prop.Add(AttributePowerRatio, -155);
    EXPECT_EQ(prop.GetFinalValue(AttributePower), 242);
    EXPECT_EQ(prop.GetFinalValue(AttributeSpeedRatio), 0);
}

TEST(ActorInfoTest, RobotBehaviorDependsOnTheStaminaOfBothActors) {
    using enum RobotBehaviorType;
    const struct {
        RobotBehaviorType before;
        int player, robot;
        // The result also depends on the behaviour before: 0 and 5 lead from A to C, but from B to
        // A.
        RobotBehaviorType after;
    } cases[] = {{A, 0, 0, B}, {A, 0, 5, C}, {B, 0, 5, A},
                 {C, 5, 5, A}, {A, 5, 5, A}, {C, 0, 9, C}};
    for (const auto& [before, player, robot, after] : cases) {
        ActorInfo info;
        info.robotBehaviorType = before;
        info.ChangeRobotBehavior(player, robot);
        EXPECT_EQ(info.robotBehaviorType, after);
    }
}

TEST_F(ActorTest, FillsInMissingRobotBehaviors) {
    RobotData data;
    // The fraction of 12.9 is cut off, and the key 99, which is not a known attribute, must do no
    // harm.
    data.attribute = {{1, 12.9f}, {99, 5.0f}};
    data.behaviors = {{.id = 4}, {.id = 5}};
    ActorInfo info;
    info.InitRobot(data);
    EXPECT_EQ(info.attribute.GetFinalValue(AttributePower), 12);
    // Only two behaviours were given, so the last one fills the third place.
    EXPECT_EQ(info.robotBehaviors[2].id, 5);
    data.behaviors.clear();
    info.InitRobot(data);
    EXPECT_NE(info.RobotBehavior(), nullptr) << "a robot always needs a behaviour";
}
