/*
 * Drives the BattleManager singleton through whole matches: physics steps, swipes, taps and
 * logouts go in, and the tests inspect the match logic behind it. The fixture starts a match
 * before each test. Several tests call OnPhysicsStep() after an input, because the logic carries
 * it out in its next frame.
 */
#include "match/battle_manager.h"

#include <gmock/gmock.h>

#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"
#include "support/engine_test.h"

class BattleManagerTest : public EngineTest, public engine::Owner {
  public:
    // The tuning and both player infos must be set before PreloadGame(), which builds the match
    // that StartGame() starts. The rival is a copy of the own player, extended by robot behaviors.
    BattleManagerTest() {
        engine::SceneObject::Create("App").AddComponent<App>();
        auto loaded = std::make_shared<MatchTuning>();
        loaded->Load("content");
        manager.tuning = loaded;
        manager.myInfo.attribute[Configs::Attribute::AttributeStamina] = 100;
        manager.rivalInfo = manager.myInfo;
        manager.rivalInfo.robotBehaviors.resize(3);
        EXPECT_TRUE(manager.PreloadGame({.victoryScore = 5}));
        manager.StartGame();
    }
    void Swipe() {
        manager.DoAccurateHit(110, 0.5, 0.5, ShotType::Drop_Far, 0.5, SwipeTimeType::Middle);
    }
    // Ends the match and replaces the event dispatcher from within a hit event, while the code
    // that raised the event is still running.
    void OnHit(HitInfo) {
        manager.OnLogout();
        App::Instance->InitEvent();
    }
    void OnEnd() { ++ends; }

    BattleManager& manager = BattleManager::GetInstance();
    int ends = 0;
};

TEST_F(BattleManagerTest, ConvertsPhysicsStepsIntoLogicFrames) {
    manager.OnPhysicsStep(0.01f);
    EXPECT_EQ(manager.serverFrame, 0);
    manager.StartGame();
    // A logic frame lasts 0.02 s, so 0.05 s contain two frames and a rest. StartGame() has reset
    // the 0.01 s left from before, otherwise the sum would be 0.06 s.
    manager.OnPhysicsStep(0.05f);
    EXPECT_EQ(manager.serverFrame, 2);
    manager.StartGame();
    // One step of 1/60 s is shorter than a frame. The rests must add up over the steps to give 50
    // frames in a second.
    for (int i = 0; i < 60; ++i) manager.OnPhysicsStep(1 / 60.0f);
    EXPECT_EQ(manager.serverFrame, 50);

    const auto pause = PauseUtils::PauseMatchAndTime();
    manager.OnPhysicsStep(1);
    EXPECT_EQ(manager.serverFrame, 50);
}

TEST_F(BattleManagerTest, SurvivesALogoutDuringAHit) {
    EventDispatcher& old = Events();
    old.Register(EventsDef::ON_PLAYER_HIT, this, &BattleManagerTest::OnHit);
    old.Register(EventsDef::ON_BATTLE_END, this, &BattleManagerTest::OnEnd);
    Swipe();
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(manager.isInBattle);
    EXPECT_EQ(manager.Logic(), nullptr);
    // The match no longer exists here. Later steps must cope with a null Logic().
    manager.OnPhysicsStep(1);
    Run(0.1);

    // A logout replaces the event dispatcher. The next match must send its events to the new one.
    ASSERT_TRUE(manager.PreloadGame({.victoryScore = 5}));
    EXPECT_EQ(&manager.Logic()->Dispatcher(), App::Instance->globalDispatcher.get());
}

TEST_F(BattleManagerTest, IgnoresSwipesAfterTheMatchIsDecided) {
    manager.Logic()->SetState(GameState::ALL_FINISH);
    Swipe();
    EXPECT_TRUE(manager.Logic()->actorMgr.GetHomeFieldActor()->hitMgr.waitToHit.IsEmpty());
    manager.OnGameFinish();
    EXPECT_TRUE(manager.Logic()->IsInitState());
}

TEST_F(BattleManagerTest, RecognizesALateSwipeAfterTheLastPoint) {
    RVGameLogic& logic = *manager.Logic();
    // Slightly more than 0.02 s, so that rounding cannot prevent the single logic frame.
    manager.OnPhysicsStep(0.021f);
    logic.statisticsMgr.awayCourtScore = 4;
    logic.badmintonLogic.lastFinishState.lostBy = LostBy::NoSwipe;
    // The away side has 4 points and needs 5, so this point decides the match. The swipe that
    // follows comes too late to hit, but it changes the reason from NoSwipe to Late.
    logic.FinishSingle(false, {}, 1);
    ASSERT_EQ(logic.curState, GameState::ALL_FINISH);
    Swipe();
    EXPECT_EQ(logic.statisticsMgr.LostMostBy(), LostBy::Late);
}

TEST_F(BattleManagerTest, DiscardsThePendingHitOfAnAbandonedMatch) {
    Swipe();
    manager.Logic()->SetState(GameState::SHOW_RESULT);
    ASSERT_TRUE(manager.PreloadGame({.victoryScore = 5}));
    manager.StartGame();
    // The new match runs for several frames. If the old swipe were still stored, it would serve
    // and the state would leave READY.
    manager.OnPhysicsStep(0.1f);
    EXPECT_EQ(manager.Logic()->curState, GameState::READY);
}

TEST_F(BattleManagerTest, TapNearTheHorizonMovesThePlayerToTheNet) {
    manager.Logic()->badmintonLogic.hasBeenServed = true;
    const Actor& home = *manager.Logic()->actorMgr.GetHomeFieldActor();
    // The square of 50000 is 2.5 billion, beyond the Fix64 maximum of about 2.1 billion. The
    // player must still stop on the home side, less than 0.5 from the net at z = 0.
    manager.TryMove({0, 0, 50000});
    EXPECT_TRUE(home.moveCtrl.isMoving);
    manager.OnPhysicsStep(2);
    EXPECT_GT(home.props.position.z, Fix64(-0.5));
    EXPECT_LT(home.props.position.z, 0);
}

TEST_F(BattleManagerTest, OpponentPlaysTheShotsThatTheCallerRequests) {
    RVBadmintonLogic& shuttle = manager.Logic()->badmintonLogic;
    const Actor& away = *manager.Logic()->actorMgr.GetAwayFieldActor();
    const Fix64_3 place = away.props.position + Fix64_3(0, 1, 0);
    // The position and the swipe are passed as raw Fix64 numbers. The point lies 1 m above the
    // away player, within reach.
    manager.UpdateSyncHitPoint(place.x.GetRaw(), place.y.GetRaw(), place.z.GetRaw());
    manager.DoAccurateHitSync(Fix64(90).GetRaw(), Fix64::Half.GetRaw(), 0, ShotType::Drop_Far);
    manager.OnPhysicsStep(0.021f);
    EXPECT_EQ(shuttle.lastHitInfo.hitActorID, away.id);
    EXPECT_LT(shuttle.curVelocity.z, 0);
}

TEST_F(BattleManagerTest, RefusesAMatchWithInvalidTuning) {
    manager.OnLogout();
    // A MatchTuning without loaded content counts as invalid. The match is refused and the problem
    // is logged.
    manager.tuning = std::make_shared<MatchTuning>();
    EXPECT_FALSE(manager.PreloadGame({.victoryScore = 5}));
    EXPECT_FALSE(loggedProblems.empty());
}

TEST_F(BattleManagerTest, SmashLessonAcceptsOnlySmashesAsReturns) {
    struct : MatchGuide {
        bool IsInGuide_5() const override { return true; }
    } lesson;
    MatchGuide::Use(&lesson);
    ASSERT_TRUE(manager.PreloadGame({.victoryScore = 5}));
    manager.StartGame();
    Swipe();
    EXPECT_FALSE(manager.Logic()->hitInfo.IsEmpty()) << "any shot may be the serve";
    manager.OnPhysicsStep(0.021f);

    // This is a reference, so the checks below see each change to the stored swipe.
    const HitOp& waiting = manager.Logic()->actorMgr.GetHomeFieldActor()->hitMgr.waitToHit;
    Swipe();
    EXPECT_TRUE(waiting.IsEmpty());
    manager.DoAccurateHit(90, 0.5, 0.5, ShotType::Fly_Smash, 0.5, SwipeTimeType::Middle);
    EXPECT_FALSE(waiting.IsEmpty());
    // The lesson is a local object, so the guide must let go of it before the test returns.
    MatchGuide::Use(nullptr);
}
