/*
 * Checks the course of a match: its states and events, the pauses between rallies, the score and
 * the statistics. The fixture writes a word for each event it receives, so tests can compare the
 * order in which they arrive. Most tests skip the flight of the shuttle and end rallies directly
 * with FinishSingle. The tests of serves go the longer way: DoAccurateHit stores a hit, and a
 * following frame carries it out.
 */
#include "core/events/match_events.h"
#include "support/match_test.h"

using testing::ElementsAre;

class GameLogicTest : public MatchTest {
  protected:
    // Does not start the match, so each test can choose how to start it and the list contains the
    // events from the very beginning.
    GameLogicTest() {
        dispatcher->Register(EventsDef::ON_GAME_START, this, &GameLogicTest::OnGameStart);
        dispatcher->Register(EventsDef::ON_ROUND_START, this, &GameLogicTest::OnRoundStart);
        dispatcher->Register(EventsDef::ON_READY_FROM_SINGLE_FINISH, this, &GameLogicTest::OnNext);
        dispatcher->Register(EventsDef::ON_GAME_STATE_READY, this, &GameLogicTest::OnStateReady);
        dispatcher->Register(EventsDef::ON_SINGLE_FINISH, this, &GameLogicTest::OnSingleFinish);
    }
    void OnGameStart() { events.push_back("start"); }
    void OnRoundStart() { events.push_back("round"); }
    void OnNext() { events.push_back("next"); }
    void OnStateReady() { events.push_back("ready"); }
    void OnSingleFinish() { events.push_back("finish"); }

    std::vector<std::string> events;
};

TEST_F(GameLogicTest, PassesThroughAllStatesFromStartToResult) {
    Start(1);
    EXPECT_EQ(logic->curState, GameState::READY);
    // Without an introduction, the start event comes last. With one it comes first, as the next
    // test shows.
    EXPECT_THAT(events, ElementsAre("round", "ready", "start"));

    events.clear();
    logic->OnServed();
    logic->FinishSingle(true, {}, 1);
    EXPECT_EQ(logic->curState, GameState::SINGLE_FINISH) << "a victory needs a lead of two points";
    // The pause after a rally takes 120 frames. 119 frames and then a single one pin down its
    // exact end.
    Frames(119);
    EXPECT_EQ(logic->curState, GameState::SINGLE_FINISH);
    Frame();
    EXPECT_EQ(logic->curState, GameState::READY);
    EXPECT_THAT(events, ElementsAre("finish", "round", "next", "ready"));

    logic->OnServed();
    // The second point makes it 2:0, which is the lead of two that a match started with 1 needs.
    logic->FinishSingle(true, {}, 1);
    EXPECT_EQ(logic->curState, GameState::ALL_FINISH);
    Frames(119);
    EXPECT_EQ(finished, 0);
    Frame();
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(logic->curState, GameState::SHOW_RESULT);
}

TEST_F(GameLogicTest, WaitsForTheIntroductionBeforeTheFirstServe) {
    // Replaces the logic so that the introduction can be set before the game starts. The handlers
    // stay registered because the dispatcher is the same.
    logic.emplace(
        dispatcher, [] {}, tuning);
    logic->startIntroduction = [] { return true; };
    logic->EnterGame(home, away, 5);
    logic->StartGame();
    EXPECT_EQ(logic->curState, GameState::START_SHOW);
    EXPECT_THAT(events, ElementsAre("start"));
    // Takes the place of the end of the introduction. The start event must not come a second time.
    logic->SetState(GameState::READY);
    EXPECT_THAT(events, ElementsAre("start", "round", "ready"));
}

TEST_F(GameLogicTest, PausedFramesDoNotCount) {
    Start();
    logic->Pause(true);
    Frames(10);
    logic->Pause(false);
    Frames(3);
    // 13 frames have run, but the 10 paused ones are not counted.
    EXPECT_EQ(logic->gameFrame, 3);
}

TEST_F(GameLogicTest, WinnerOfAPointServesNextUnlessTheServeIsLocked) {
    Start();
    logic->FinishSingle(false, {}, 1);
    EXPECT_FALSE(logic->gameData.isHomeCourtServe);
    logic->gameData.isServeLock = true;
    logic->FinishSingle(true, {}, 1);
    EXPECT_FALSE(logic->gameData.isHomeCourtServe);
    // The lock is still set here, but choosing the server explicitly works in spite of it.
    logic->gameData.SetServePlayer(true, true);
    EXPECT_TRUE(logic->gameData.isHomeCourtServe);
}

TEST_F(GameLogicTest, VictoryNeedsALeadOfTwoPoints) {
    const struct {
        int home, away;
        GameState state;
    } cases[] = {{5, 3, GameState::ALL_FINISH},      {5, 4, GameState::SINGLE_FINISH},
                 {6, 4, GameState::ALL_FINISH},      {10, 10, GameState::SINGLE_FINISH},
                 {11, 10, GameState::SINGLE_FINISH}, {10, 12, GameState::ALL_FINISH}};
    for (const auto& [homeScore, awayScore, state] : cases) {
        Start();
        // The scores are written directly, without a rally, so the check for the end of the match
        // has to be called by hand.
        logic->statisticsMgr.homeCourtScore = homeScore;
        logic->statisticsMgr.awayCourtScore = awayScore;
        logic->statisticsMgr.CheckGameFinish();
        EXPECT_EQ(logic->curState, state) << homeScore << ':' << awayScore;
        // The winner is only compared for scores that decide the match.
        if (state != GameState::ALL_FINISH) continue;
        EXPECT_EQ(logic->statisticsMgr.isHomeWin, homeScore > awayScore);
    }
}

TEST_F(GameLogicTest, CountsThePlayersHitsAndMistakes) {
    RVGameStatistics& statistics = Start().statisticsMgr;
    // Passes hits straight to the statistics. No shuttle flies, so the numbers depend on nothing
    // but the lists of shots.
    const auto hit = [&](const Actor& actor, std::initializer_list<ShotType> types) {
        for (const ShotType type : types) {
            HitInfo info;
            info.hitActorID = actor.id;
            info.shotType = type;
            statistics.OnHit(info);
        }
    };
    using enum ShotType;
    hit(Home(), {Serve, Stand_Smash, Fly_Smash, Drop_Far, Stand_Smash, Fly_Smash_BackHand, Bad});
    hit(Away(), {Stand_Smash, Bad});
    EXPECT_EQ(statistics.playerHitCount, 7);
    // Four of the shots are smashes by name, but three are counted, and one of the two fly
    // smashes.
    EXPECT_EQ(statistics.playerSmashCount, 3);
    EXPECT_EQ(statistics.flySmashCount, 1);
    // The clear in the middle interrupts the smashes, so the longest series is 2 and not 3.
    EXPECT_EQ(statistics.maxSmashCombo, 2);
    EXPECT_EQ(statistics.playerSmashCombo, 0);
    EXPECT_EQ(statistics.playerMissCount, 1);
    EXPECT_EQ(statistics.maxPlayerKeepReturnCount, 6);
    hit(Away(), {Serve});
    EXPECT_EQ(statistics.playerKeepReturnCount, 0);

    // Two smashes before the point and one after it would make a series of 3 if the point did not
    // end it.
    hit(Home(), {Stand_Smash, Stand_Smash});
    logic->FinishSingle(false, {}, 1);
    hit(Home(), {Stand_Smash});
    EXPECT_EQ(statistics.maxSmashCombo, 2) << "smashes of different rallies don't add up";
    EXPECT_EQ(statistics.playerMissCount, 1) << "a point won by the opponent is not a mistake";
    // The last argument decides whose doing the point was: with 1 the number of mistakes stayed
    // the same, with 2 it grows.
    logic->FinishSingle(false, {}, 2);
    EXPECT_EQ(statistics.playerMissCount, 2);
    statistics.ForbiddenScore(true);
    logic->FinishSingle(true, {}, 1);
    // The opponent has won two rallies before, but the sum is 0: earlier points don't show either
    // once scoring is forbidden.
    EXPECT_EQ(statistics.GetCurScore(true) + statistics.GetCurScore(false), 0);
}

TEST_F(GameLogicTest, PerformsAPendingHitAfterTheFrame) {
    Start();
    HitOp op;
    op.shotType = ShotType::Drop_Far;
    op.angle = 110;
    op.velocityRate = Fix64::Half;
    op.swipeTimeType = SwipeTimeType::Middle;
    // This only stores the hit. The shuttle counts as served after the next frame.
    logic->DoAccurateHit(op, true);
    EXPECT_FALSE(logic->hitInfo.IsEmpty());
    EXPECT_FALSE(Shuttle().hasBeenServed);
    Frame();
    EXPECT_TRUE(logic->hitInfo.IsEmpty());
    EXPECT_TRUE(Shuttle().hasBeenServed);
    // The swipe asked for a Drop_Far, but the first hit of a rally becomes a serve.
    EXPECT_EQ(Shuttle().lastHitInfo.shotType, ShotType::Serve);
    EXPECT_EQ(logic->curState, GameState::SINGLE_NORMAL);
    EXPECT_TRUE(Home().isStunned);
}

// New players first try to serve straight ahead or towards the opposite service box. Both must
// work.
TEST_F(GameLogicTest, ServesStraightAheadOrTowardsTheBoxLandInside) {
    // 90 degrees is straight ahead. With an even score the box lies towards negative x, at angles
    // above 90, and with an odd score it is the other way round.
    for (const auto& [score, angle] : {std::pair{0, 90}, {0, 110}, {1, 90}, {1, 70}})
        for (const Fix64 strength : {Fix64::Quarter, Fix64::One}) {
            Start().statisticsMgr.homeCourtScore = score;
            // The match became ready while the score was still 0. It has to become ready again, so
            // that the serve starts from the side that belongs to the new score.
            logic->OnServed();
            logic->SetState(GameState::READY);
            Frame();
            HitOp op;
            op.shotType = ShotType::Drop_Far;
            op.angle = angle;
            op.velocityRate = strength;
            op.swipeTimeType = SwipeTimeType::Middle;
            logic->DoAccurateHit(op, true);
            // The first frame performs the hit, the second predicts where the shuttle lands.
            Frames(2);
            const Fix64_3& landing = Shuttle().GetNextDownPosition();
            EXPECT_TRUE(tuning->baseConfig.GetServeEffectBounds(true, score == 1).Contains(landing))
                << landing.ToString() << " with a score of " << score << " and " << angle;
        }
}

TEST_F(GameLogicTest, PlayerWhoLeavesLosesUnlessTheyHaveAlreadyWon) {
    for (const bool isDecided : {false, true}) {
        Start(1);
        logic->OnServed();
        logic->FinishSingle(true, {}, 1);
        if (isDecided) logic->FinishSingle(true, {}, 1);
        logic->GiveUp();
        EXPECT_EQ(logic->curState, GameState::SHOW_RESULT);
        EXPECT_EQ(logic->statisticsMgr.isHomeWin, isDecided);
    }
    // One report for each match, also for the one that was already decided when the player left.
    EXPECT_EQ(finished, 2);
    // Enters the same logic again right after a won match, so a result left over from it would
    // show up below.
    logic->EnterGame(home, away, 5);
    logic->StartGame();
    logic->GiveUp();
    EXPECT_FALSE(logic->statisticsMgr.isHomeWin) << "only the previous match was won";
}
