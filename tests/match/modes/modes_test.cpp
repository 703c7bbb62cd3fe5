/*
 * Plays matches of each mode through the BattleManager, with a headless match in place of the app,
 * and checks how a result is stored, reported and confirmed, and when a match and its logic end.
 * Begin() prepares a match for tests that jump straight to the result, while Play() runs one to
 * its end. The remaining tests check the loaded tables for balance and for hints that match the
 * opponents, so a change of data alone can make them fail.
 */
#include <gmock/gmock.h>
#include <ranges>

#include "config/csv.h"
#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/robot.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/tower_conf.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "engine/files/files.h"
#include "headless/headless_match.h"
#include "match/ai/shot_selection.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "support/engine_test.h"

using testing::Each;
using testing::IsEmpty;

// A match whose result is reported to the test instead of the server. The test calls `respond` to
// confirm the result.
struct PlayedMatch : HeadlessMatch {
    // The callback is stored before it is called, so a test can call it again later, or for the
    // first time if `isResponding` is false.
    void ReportResult(const MatchReport& result, std::function<void()> onResponse) override {
        report = result;
        ++reports;
        respond = std::move(onResponse);
        if (isResponding) respond();
    }
    // The check relies on the counter of reports, so tests that play several matches set it back
    // to 0 before each one. Otherwise the report of the previous match would fail it.
    void StoreResult(const MatchReport& result) override {
        stored = result;
        ++storedCount;
        EXPECT_EQ(reports, 0) << "the result must be stored before it is reported";
    }
    void OnDestroyGame(const RVGameLogic&) override { ++destroyed; }

    bool isResponding = true;
    std::function<void()> respond;
    MatchReport stored;
    int reports = 0, destroyed = 0, storedCount = 0;
};

class ModesTest : public EngineTest, public engine::Owner {
  protected:
    // The tables are loaded again for each test, so a test may replace one of them.
    ModesTest() { EXPECT_THAT(LoadContent(), IsEmpty()); }

    // SetMatch() fills in the player, the opponent and the plan, which the manager needs before it
    // can preload. The logic, and with it the dispatcher, is available after PreloadGame(), so the
    // listener is registered between that call and the start.
    RVGameLogic& Begin(MatchMode mode, int id) {
        EXPECT_TRUE(match.SetMatch(mode, id, 1003));
        manager.myInfo = match.player;
        manager.rivalInfo = match.robot;
        EXPECT_TRUE(manager.PreloadGame(match.plan));
        manager.Logic()->Dispatcher().Register(EventsDef::ON_BATTLE_END, this, &ModesTest::OnEnd);
        manager.StartGame();
        return *manager.Logic();
    }
    void OnEnd() { ++ends; }

    PlayedMatch match;
    BattleManager& manager = BattleManager::GetInstance();
    int ends = 0;
};

TEST_F(ModesTest, EachModeCanBePlayedAndReportsItsResult) {
    const struct {
        MatchMode mode;
        // The score is a lower bound for the better side. It is 0 or 1 where the end of a match
        // does not depend on reaching a score.
        int id, score;
    } cases[] = {{MatchMode::Level, 1, 3},       {MatchMode::Level, 7, 7},
                 {MatchMode::Duel, 3, 5},        {MatchMode::Tower, 1, 3},
                 {MatchMode::Tower, 2, 0},       {MatchMode::President, 1, 5},
                 {MatchMode::Training, 1001, 1}, {MatchMode::Training, 2002, 1}};
    for (const auto& [mode, id, score] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", NameOf(mode), id));
        ASSERT_TRUE(match.SetMatch(mode, id, 1003));
        match.reports = match.storedCount = 0;
        ASSERT_TRUE(match.Play());
        const MatchReport& report = match.report;
        EXPECT_EQ(match.reports, 1);
        EXPECT_EQ(match.storedCount, 1);
        EXPECT_EQ(match.stored.mode, mode);
        EXPECT_EQ(match.stored.result, report.result);
        EXPECT_EQ(match.stored.selfMatchScore, report.selfMatchScore);
        EXPECT_EQ(match.stored.hits, report.hits);
        EXPECT_EQ(report.mode, mode);
        EXPECT_GE(std::max(report.selfMatchScore, report.rivalMatchScore), score);
        if (mode == MatchMode::Training) {
            // A drill reports a fixed minute and a win, however it went. In the other modes the
            // duration comes from the frames, at 50 per second.
            EXPECT_EQ(report.duration, 60);
            EXPECT_EQ(report.result, MatchResult::Win);
            EXPECT_THAT(report.hits, Each(1));
        } else {
            EXPECT_EQ(report.duration, match.frames / 50);
            EXPECT_EQ(report.result == MatchResult::Win, match.isHomeWin);
        }
        EXPECT_GT(report.hitNum, 0);
        EXPECT_GE(report.leftHp, 0);
        EXPECT_LE(report.leftHp, 1);
    }
    // An unknown id is refused instead of starting some other match.
    EXPECT_FALSE(match.SetMatch(MatchMode::Tower, 99, 1003));
}

// The texts of these drills promise it, and say nothing about the length of the swipe.
TEST_F(ModesTest, SmashesAlongTheArrowOfADrillLandInItsTargetArea) {
    match.style = PlayStyle::Follows;
    for (const int drill : {1001, 1002})
        for (const float strength : {0.1f, 0.5f, 1.0f}) {
            SCOPED_TRACE(fmt::format("drill {}, swipes of length {}", drill, strength));
            match.habits.strength = strength;
            match.reports = 0;
            ASSERT_TRUE(match.SetMatch(MatchMode::Training, drill, 1003));
            ASSERT_TRUE(match.Play());
            // Each shuttle ends in a point for one side, so the sum of the scores is the number of
            // shuttles.
            const int shuttles = match.result.homeCourtScore + match.result.awayCourtScore;
            // With too few shuttles the ratio below would say little. Of 20 shuttles, 14 have to
            // score.
            EXPECT_GT(shuttles, 15);
            EXPECT_GE(static_cast<double>(match.report.hits.size()), 0.7 * shuttles);
        }
}

TEST_F(ModesTest, ChallengeEndsAfterTheServersResponse) {
    // The test now decides when the server answers.
    match.isResponding = false;
    for (const int floor : {1, 2}) {
        ends = match.destroyed = 0;
        RVGameLogic& logic = Begin(MatchMode::Tower, floor);
        // Jumps to the result without playing. The match has to wait in this state until the
        // response arrives.
        logic.SetState(GameState::SHOW_RESULT);
        EXPECT_TRUE(manager.isInBattle);
        EXPECT_EQ(ends, 0);
        match.respond();
        // A repeated response must not end the match twice, so `ends` stays at 1.
        match.respond();
        EXPECT_FALSE(manager.isInBattle);
        EXPECT_EQ(ends, 1);
    }
    // The counter was reset before the second floor began, so it speaks of that floor alone.
    EXPECT_EQ(match.destroyed, 0) << "the finished match is still visible";
    manager.LeaveCourt();
    EXPECT_EQ(match.destroyed, 1) << "only the training floor has its own logic";

    // The server's response to a result may arrive when the player has already started another
    // match. It must not end that match.
    Begin(MatchMode::President, 1).SetState(GameState::SHOW_RESULT);
    // A copy, because the report of a later match would overwrite `match.respond`.
    const auto late = match.respond;
    // Leaves the match while its response is still outstanding.
    manager.OnGameFinish();
    const RVGameLogic* next = &Begin(MatchMode::Level, 1);
    Run(0.1);
    late();
    EXPECT_TRUE(manager.isInBattle);
    EXPECT_EQ(manager.Logic(), next);

    // `isResponding` is still false here, so nothing but the level itself can have ended the
    // battle.
    manager.Logic()->SetState(GameState::SHOW_RESULT);
    EXPECT_FALSE(manager.isInBattle) << "a level ends without a response";
}

// The pointers show whether a logic is reused, and the counter shows when one is given up: it
// stays at 0 from level to duel, then rises to 1 with the tower match and to 2 with the level
// after it.
TEST_F(ModesTest, LevelsAndDuelsReuseTheirLogicButChallengesDoNot) {
    const auto play = [&](MatchMode mode) {
        RVGameLogic* const logic = &Begin(mode, 1);
        logic->SetState(GameState::SHOW_RESULT);
        return logic;
    };
    RVGameLogic* const first = play(MatchMode::Level);
    EXPECT_EQ(play(MatchMode::Duel), first);
    EXPECT_EQ(match.destroyed, 0);
    RVGameLogic* const tower = play(MatchMode::Tower);
    EXPECT_EQ(match.destroyed, 1);
    EXPECT_NE(play(MatchMode::Level), tower);
    EXPECT_EQ(match.destroyed, 2);
}

TEST_F(ModesTest, ReportFieldsDependOnTheMode) {
    // Enters a result by hand and returns a copy of the report, so earlier reports stay comparable
    // after later matches. The values are written just before SHOW_RESULT, because the report is
    // made from them in that state.
    const auto leave = [&](MatchMode mode, int id, int frames, int boss) {
        RVGameLogic& logic = Begin(mode, id);
        logic.actorMgr.GetAwayFieldActor()->actorInfo.bossId = boss;
        // The remaining stamina is reported as a share of the maximum, so a maximum of 0 must not
        // lead to a division by zero.
        logic.actorMgr.GetHomeFieldActor()->props.maxHp = 0;
        logic.gameFrame = frames;
        logic.statisticsMgr.homeCourtScore = 3;
        logic.statisticsMgr.isHomeWin = false;
        logic.SetState(GameState::SHOW_RESULT);
        return match.report;
    };
    const MatchReport duel = leave(MatchMode::Duel, 1, 3000, 7);
    EXPECT_EQ(duel.duration, 60);
    EXPECT_EQ(duel.bossId, 7);
    EXPECT_EQ(duel.selfMatchScore, 3);
    EXPECT_EQ(duel.result, MatchResult::Lose);
    EXPECT_EQ(duel.leftHp, 0) << "the maximum is 0";
    // 3049 frames are 60.98 seconds, which is cut to 60 rather than rounded. The boss is set here
    // too, but is reported for the duel and not for the level.
    const MatchReport level = leave(MatchMode::Level, 1, 3049, 7);
    EXPECT_EQ(level.duration, 60);
    EXPECT_EQ(level.bossId, 0);
    EXPECT_EQ(leave(MatchMode::Tower, 2, 0, 0).result, MatchResult::Lose) << "a training floor";
    // The same defeat is a draw in a drill.
    EXPECT_EQ(leave(MatchMode::Training, 1001, 0, 0).result, MatchResult::Draw);
}

TEST_F(ModesTest, IntroductionDependsOnTheOpponentsSex) {
    struct : MatchView {
        void PreLoadTimeline(int id, std::function<void()> done) override {
            timeline = id;
            done();
        }
        int timeline = 0;
    } show;
    MatchView::Use(&show);
    // The ids are the sex plus 1, so robots 1, 2 and 3 are female, male and unknown. Robot 9 stays
    // missing on purpose.
    std::string robots;
    for (const int sex : {0, 1, 2})  // 0: female, 1: male, 2: unknown
        robots += fmt::format("\n{},0,0,0,0,0,0,0,0,0,0,0,{},0,0,0,0,0,,0,,0,0,,", sex + 1, sex);
    ASSERT_THAT(RobotNumericConfManager::Load(robots), IsEmpty());
    const struct {
        int robot, timelineId, timeline;
    } cases[] = {{1, 0, 2}, {2, 0, 1}, {3, 0, 0}, {3, 5, 5}, {9, 5, 0}};
    // An explicit timeline takes precedence, as for robot 3 with 5. Without one, the sex decides.
    // A missing robot gets no timeline even if one is named.
    for (const auto& [robot, timelineId, timeline] : cases) {
        manager.gameStartShowData = {.RobotId = robot, .timelineId = timelineId};
        // A value of 0 afterwards means that no timeline was requested.
        show.timeline = 0;
        bool called = false;
        manager.PreLoadTimeline([&] { called = true; });
        // The callback must also come when there is nothing to load, since the caller waits for it
        // to go on.
        EXPECT_TRUE(called);
        EXPECT_EQ(show.timeline, timeline) << robot;
    }
    manager.gameStartShowData.reset();
    // `show` is about to go out of scope, so the fixture's match becomes the view again.
    MatchView::Use(&match);
}

// Players with less power are warned. Those who upgrade wherever a red dot is should not be.
TEST_F(ModesTest, LevelsRecommendNineTenthsOfTheUsualPower) {
    const auto players = engine::ReadFile("tools/dev/difficulty.csv");
    ASSERT_TRUE(players) << players.error;
    Configs::CsvReader reader(*players);
    std::vector<std::string_view> cells;
    reader.Next(cells);  // the header
    int before = LevelConfManager::Get(6)->RecommendFight;
    while (reader.Next(cells)) {
        const int id = std::stoi(std::string(cells[0]));
        if (id < 7) continue;  // nobody should be warned there
        constexpr std::size_t Stamina = 3, Skills = 10;
        double power = 0;
        // Column 0 is the level, and columns 1 to 9 add up to the power, with stamina at a tenth
        // of its value. Eight values of 50 and a stamina of 1000 make 400 + 100 = 500, so the
        // level should recommend between 447 and 453.
        for (std::size_t i = 1; i < Skills; ++i)
            power += std::stoi(std::string(cells[i])) * (i == Stamina ? 0.1 : 1);
        const int recommended = LevelConfManager::Get(id)->RecommendFight;
        EXPECT_NEAR(recommended, 0.9 * power, 3) << "level " << id;
        EXPECT_GT(recommended, before) << "level " << id;
        before = recommended;
    }
    // The recommendations rise strictly, so this equality shows that the file goes as far as level
    // 35 and no further.
    EXPECT_EQ(before, LevelConfManager::Get(35)->RecommendFight);
}

// Duels choose opponents of about the power that each range of trophies names.
TEST_F(ModesTest, MoreTrophiesNeverLeadToWeakerOpponents) {
    float before = 0;
    RobotManager::ForEach([&](const Configs::Robot* range) {
        // Bosses and special robots are not part of the ladder of trophies.
        if (range->BossId != 0 || range->RobotType != Configs::RobotType::Common) return;
        const float power = RobotNumericConfManager::Get(range->IndexId)->Power();
        // Compares with the previous range and remembers this one in the same step. Equal power is
        // allowed.
        EXPECT_GE(power, std::exchange(before, power)) << "from " << range->ScoreMin << " on";
    });
    // `before` starts at 0, so this also fails if no range was visited.
    EXPECT_GT(before, 500);
}

// Fresh opponents may play without mistakes while the player leads by two points or more. If
// exhausted ones did so, too, players would hardly ever win the last point.
TEST_F(ModesTest, ExhaustedOpponentsMakeMistakesUntilTheMatchIsOver) {
    const auto check = [this](MatchMode mode, int id) {
        // A failed assertion leaves just this lambda, so the remaining matches are still checked.
        ASSERT_TRUE(match.SetMatch(mode, id, 1003));
        EXPECT_GE(match.robot.robotBehaviors.front().handicapValOffset, 1);
        // The first behaviour is the fresh one and is checked above. An offset of 1 goes with a
        // lead of two points, so in a match to 5 an offset of 4 would need a lead of 5, and by
        // then the match is over.
        for (const RobotBehaviorData& behavior : match.robot.robotBehaviors | std::views::drop(1))
            EXPECT_GE(behavior.handicapValOffset, match.plan.victoryScore - 1)
                << NameOf(mode) << ' ' << id << ", robot_behavior " << behavior.id;
    };
    LevelConfManager::ForEach([&](const auto* level) { check(MatchMode::Level, level->LevelId); });
    TowerConfManager::ForEach([&](const auto* floor) { check(MatchMode::Tower, floor->LayerId); });
    ChallengeClubchairmanConfManager::ForEach(
        [&](const auto* challenge) { check(MatchMode::President, challenge->Id); });
}

// After a defeat, the second line of the hint replaces advice on when to smash if it begins so.
TEST_F(ModesTest, HintsAdviseAgainstSmashesThatTheOpponentReturnsBetterThanClears) {
    LevelConfManager::ForEach([this](const Configs::LevelConf* level) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level->LevelId, 1003));
        // The table holds the line break as a backslash and an "n", hence the escaped backslash.
        // The check works in both directions: a missing warning fails as well as a needless one.
        const bool isAgainst = level->PreviewText.find("\\n别扣") != std::string::npos;
        EXPECT_EQ(isAgainst,
                  RobotBehaviorHelper::ReturnsSmashesBetter(match.robot.robotBehaviors.front()))
            << level->PreviewText;
        if (!isAgainst) return;
        // The first line says where these opponents aim. They must also do so when the player is
        // exhausted.
        EXPECT_EQ(match.robot.robotBehaviors.back().targetType, TargetPointType::Fixed)
            << level->PreviewText;
    });
}
