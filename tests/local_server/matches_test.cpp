// Tests the rules for levels, duels and challenges.
#include <ranges>
#include <set>

#include "common/errors.common.pb.h"
#include "config/tables/badminton_consumption.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/rank_score.h"
#include "config/tables/task.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/mission.h"
#include "gameserver/mission.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/rules_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;
using CommonProtocol::Commonshare::MISSION_DAY;

namespace {

using MatchRulesTest = RulesTest;

// Fixture for levels. FinishLevel() sends the result of the level that the player has started.
class LevelTest : public ConnectedPlayerTest {
  protected:
    Battle::EndLevelChallengeRsp FinishLevel(Battle::BattleResult result) {
        Battle::EndLevelChallengeReq request;
        request.set_result(result);
        return Ask(Root().Battle().EndLevelChallengeAsync(std::move(request)));
    }
};

// Returns how many items with this ID a reward contains. `ids` and `counts` are parallel lists.
int CountIn(const std::vector<int>& ids, const std::vector<int>& counts, int id) {
    // An ID that occurs several times is added up, and an ID that does not occur gives 0. `counts`
    // must be at least as long as `ids`.
    int sum = 0;
    for (std::size_t i = 0; i < ids.size(); ++i)
        if (ids[i] == id) sum += counts[i];
    return sum;
}

TEST_F(LevelTest, WonLevelCostsStaminaAndUnlocksTheNext) {
    const Configs::LevelConf& level = *server::Row<LevelConfManager>(1);
    EXPECT_EQ(snapshot.playerlv().bestlv(), 1);
    EXPECT_GT(snapshot.power(), 0);
    auto& battle = Root().Battle();
    // The best level is the next one to play. At 1, level 2 is still locked, and the refused start
    // must not count as a started level.
    EXPECT_EQ(Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL)).code(), UNLOCK_LV);
    EXPECT_EQ(FinishLevel(Battle::Win).code(), MISS_DATA);  // refused, because no level was started

    // Stamina is paid at the start of a level and gold is given at its end, so both are read
    // before the start.
    const std::int64_t stamina = items[STAMINA], gold = items[GOLD];
    const auto start = Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    EXPECT_EQ(start.code(), SUCCESS);
    EXPECT_EQ(start.robot().id(), level.RobotId);
    EXPECT_EQ(start.robot().behaviors_size(), 3);
    EXPECT_EQ(items[STAMINA], stamina - level.Consumption);

    const auto end = FinishLevel(Battle::Win);
    EXPECT_EQ(end.playerlv().bestlv(), 2);
    // The first victory pays both the usual reward and the one for the first time. Either list may
    // contain gold.
    EXPECT_EQ(items[GOLD], gold + CountIn(level.ClearAwardId, level.ClearAwardCount, GOLD) +
                               CountIn(level.FirstAwardId, level.FirstAwardCount, GOLD));

    // After a defeat, the next level stays locked. A second victory in the same level gives a
    // smaller reward.
    Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL));
    EXPECT_EQ(FinishLevel(Battle::Lose).playerlv().bestlv(), 2);
    Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    // The repeated victory has as many entries as the usual reward alone, so the reward for the
    // first time is missing.
    EXPECT_EQ(FinishLevel(Battle::Win).reward_size(), static_cast<int>(level.ClearAwardId.size()));

    const auto missions = Ask(Root().Mission().GetMissionListAsync(MISSION_DAY));
    // A mission can be claimed when its progress has reached the number in its table row. The
    // matches above have completed at least one.
    const auto done = std::ranges::find_if(missions.missions(), [](const auto& mission) {
        return mission.do_() == server::Row<TaskManager>(mission.id())->StatisticsNum;
    });
    // This has to stop the test on failure, because `claim` reads the mission through this
    // iterator.
    ASSERT_NE(done, missions.missions().end());
    const auto claim = [&] {
        return Ask(Root().Mission().ReceiveMissionRewardAsync(MISSION_DAY, done->id()));
    };
    EXPECT_EQ(claim().missions_size(), 1);
    EXPECT_EQ(claim().code(), MISS_DATA);
}

TEST_F(MatchRulesTest, LastLevelCompletesItsChapter) {
    const Configs::LevelConf& last = *server::Rows<LevelConfManager>().back();
    // The last level can be played but is not won yet, and all earlier chapters count as rewarded.
    // So there is nothing to collect at first.
    account.Snapshot().mutable_playerlv()->set_bestlv(last.LevelId);
    account.progress.rewardedChapters = last.ChapterId - 1;
    const auto reward = [&] { return Ask(Battle::ReceiveChapterRewardReq()).reward_size(); };
    EXPECT_EQ(reward(), 0);
    Battle::StartLevelChallengeReq start;
    start.set_levelid(last.LevelId);
    EXPECT_EQ(Ask(start).code(), SUCCESS);
    // Without a result, the request reports a victory.
    const Share::PlayerLv progress = Ask(Battle::EndLevelChallengeReq()).playerlv();
    EXPECT_EQ(progress.bestlv(), last.LevelId + 1)
        << "one past the end: the client sees that the level was won";
    EXPECT_EQ(progress.curlv(), last.LevelId + 1);
    EXPECT_FALSE(progress.hasnewchapter());
    // The client has missed the end of the previous chapter. So it gets both rewards now.
    --account.progress.rewardedChapters;
    EXPECT_GT(reward(), 0);
    EXPECT_EQ(account.progress.rewardedChapters, last.ChapterId);
    EXPECT_EQ(reward(), 0);
}

TEST_F(MatchRulesTest, ConsecutiveDuelsHaveDifferentOpponents) {
    for (const int score : {0, 2000, 100'000}) {
        account.Snapshot().mutable_playerdata()->set_rankscore(score);
        std::set<std::int64_t> opponents;
        for (std::int64_t duel = 0, last = 0; duel < 100; ++duel) {
            const std::int64_t opponent = Ask(Battle::StartBattleReq()).robot().id();
            // std::exchange() stores the new opponent and returns the previous one. For the
            // opponents 7 and 9, it compares 7 with 0 and then 9 with 7.
            EXPECT_NE(opponent, std::exchange(last, opponent)) << score;
            opponents.insert(opponent);
        }
        // Two opponents taking turns would pass the check above, so the variety is checked as
        // well.
        EXPECT_GE(opponents.size(), 4u) << score;
    }
    // A duel repeats neither the opponent of a level nor that of the last duel before this level.
    account.Snapshot().mutable_playerdata()->set_rankscore(0);
    account.Snapshot().mutable_playerlv()->set_bestlv(9);
    // The loop starts a level 50 times, and each start costs stamina.
    account.Give({STAMINA}, {500});
    Battle::StartLevelChallengeReq level;
    level.set_levelid(8);
    for (std::int64_t i = 0, last = 0; i < 50; ++i) {
        const std::int64_t opponent = Ask(level).robot().id();
        const std::int64_t next = Ask(Battle::StartBattleReq()).robot().id();
        EXPECT_NE(next, opponent);
        // `last` holds the opponent of the previous duel, not of the level in between. Starting a
        // level must not make the server forget that duel.
        EXPECT_NE(next, std::exchange(last, next));
    }
}

// Each duel begins with the same score for both players.
TEST_F(MatchRulesTest, DuelsChangeTheScoresOfBothPlayers) {
    const Configs::RankScore &first = *server::Row<RankScoreManager>(1),
                             &second = *server::Row<RankScoreManager>(2),
                             &last = *server::Rows<RankScoreManager>().back();
    // `score` and `best` are the player's values before the duel. `change` and `rivalChange` are
    // the expected differences for the player and the opponent.
    struct Case {
        std::string name;
        int score, best;
        Battle::BattleResult result;
        int change, rivalChange, chests;
    };
    // This is the lowest score of the second tier. With a border of 100, a player with 99 wins by
    // the rules of the first tier and enters the second, which gives a chest. A player with 100
    // loses by the rules of the second.
    const int border = second.NeedScore;
    const Case cases[] = {
        {"a victory without trophies", 0, 0, Battle::Win, first.WinScore, 0, 0},
        {"a defeat without trophies", 0, 0, Battle::Lose, 0, first.WinScore, 0},
        {"a new tier", border - 1, border - 1, Battle::Win, first.WinScore, -first.LoseScore, 1},
        {"a drop", border, border, Battle::Lose, -second.LoseScore, second.WinScore, 0},
        {"the same tier again", border - 1, border, Battle::Win, first.WinScore, -first.LoseScore,
         0},
        {"the last tier", last.NeedScore, last.NeedScore, Battle::Win, last.WinScore,
         -last.LoseScore, 0},
    };
    Player::PlayerData& player = *account.Snapshot().mutable_playerdata();
    for (const Case& duel : cases) {
        SCOPED_TRACE(duel.name);
        player.set_rankscore(duel.score);
        player.set_rankscoremax(duel.best);
        EXPECT_EQ(Ask(Battle::StartBattleReq()).rivalscore(), duel.score);
        Battle::ReportBattle3Req report;
        report.set_result(duel.result);
        report.set_keepreturn(1);
        const Battle::ReportBattle3Rsp end = Ask(report);
        EXPECT_EQ(end.rankscore(), duel.score + duel.change);
        EXPECT_EQ(end.rankscorechange(), duel.change);
        EXPECT_EQ(end.rivalscore(), duel.score + duel.rivalChange);
        EXPECT_EQ(end.rivalscorechange(), duel.rivalChange);
        // The best score can rise but not fall, so a defeat leaves it as it was.
        EXPECT_EQ(player.rankscoremax(), std::max(duel.best, end.rankscore()));
        // The address comparison is true for the first case alone, so the order of the cases
        // matters. A record does not mean a higher best score: the victory into a new tier raises
        // that too and is not a record.
        EXPECT_EQ(end.isnewrecord(), &duel == cases) << "the later victories are no better";
        EXPECT_EQ(end.record_size(), duel.result == Battle::Win ? 4 : 1)
            << "a player who gives up after one return is not praised for making no errors";
        constexpr int Chest = 60001;
        EXPECT_EQ(std::ranges::count(end.reward(), Chest, &CommonProtocol::Commonshare::Item::id),
                  duel.chests);
        // The first report has closed the duel. The second is refused and must leave the score
        // unchanged.
        EXPECT_EQ(Ask(report).code(), MISS_DATA) << "a duel counts once";
        EXPECT_EQ(player.rankscore(), end.rankscore());
    }
}

TEST_F(MatchRulesTest, MatchesCountForMissions) {
    // The challenge has to be started before its report counts. The report contains no result,
    // which makes it a victory.
    Ask(Battle::StartTowerChallengeReq());
    Battle::EndTowerChallengeReq report;
    report.set_smash(3);
    report.set_lobball(2);
    Ask(report);
    using enum server::PlayerAction;
    // The lobs of the report are counted as drop shots, and the victory is counted once without
    // being mentioned in the report.
    for (const auto& [action, count] : {std::pair(Win, 1), {Smash, 3}, {DropShot, 2}})
        EXPECT_EQ(account.today.actions[static_cast<int>(action)], count);
}

// The client does not offer these actions, but anybody can send the requests.
TEST_F(MatchRulesTest, PlayersCannotSkipLevelsOrDays) {
    const Configs::LevelConf& level = *server::First<LevelConfManager>(
        [](const Configs::LevelConf& row) { return row.ChapterId == 2; });
    Share::PlayerLv& progress = *account.Snapshot().mutable_playerlv();
    // This is the state after the last level of chapter 1 has been won: the next level belongs to
    // chapter 2, and the new chapter is waiting to be opened.
    progress.set_bestlv(level.LevelId);
    progress.set_hasnewchapter(true);
    EXPECT_EQ(Ask(Battle::UnlockNewChapterReq()).code(), LOCK) << "opens on the second day";
    // A player who registered exactly 24 hours ago is already on the second day.
    account.Snapshot().set_registtime(server::ServerTime() - 24 * 60 * 60);
    EXPECT_EQ(Ask(Battle::UnlockNewChapterReq()).code(), SUCCESS);

    Battle::SweepLevelReq sweep;
    sweep.set_levelid(level.LevelId);
    sweep.set_n(1);
    EXPECT_EQ(Ask(sweep).code(), UNLOCK_LV) << "the level was not won yet";
    // A level counts as won once the best level is above it. Being equal means that it is the next
    // one to play.
    progress.set_bestlv(level.LevelId + 1);
    EXPECT_EQ(Ask(sweep).code(), SUCCESS);
}

TEST_F(MatchRulesTest, PlayersCanRepeatALevelAsOftenAsTheyCanPayFor) {
    constexpr int Times = 1500;
    account.Snapshot().mutable_playerlv()->set_bestlv(2);
    const Configs::LevelConf& level = *server::Row<LevelConfManager>(1);
    const auto own = [&](int item) { return account.CountOf(item); };
    // The player first gives up all stamina and then gets exactly enough for 1500 repetitions.
    // With a cost of 6, that would be 9000. Any leftover stamina would let the last request
    // succeed.
    account.Pay({{ItemConfManager::staminaID, own(ItemConfManager::staminaID)}});
    account.Give({ItemConfManager::staminaID}, {level.Consumption * Times});
    const std::int64_t before = own(level.ClearAwardId[0]);
    Battle::SweepLevelReq sweep;
    sweep.set_levelid(level.LevelId);
    sweep.set_n(Times);
    EXPECT_EQ(Ask(sweep).code(), SUCCESS);
    // One request has to multiply the reward by all repetitions. The first item of the reward
    // stands for the others.
    EXPECT_EQ(own(level.ClearAwardId[0]) - before, level.ClearAwardCount[0] * Times);
    sweep.set_n(1);
    EXPECT_EQ(Ask(sweep).code(), ITEM_NOT_ENOUGH);
}

TEST_F(MatchRulesTest, PresidentCanBeChallengedAfterTenMatches) {
    account.Snapshot().mutable_playerlv()->set_bestlv(15);
    const auto challenge = [&] { return Ask(Battle::StartchairpersonChallengeReq()).code(); };
    for (int i = 0; i < 10; ++i) {
        // The check runs before each of the ten matches, so the challenge must still be locked
        // after nine.
        EXPECT_EQ(challenge(), LOCK);
        Ask(Battle::StartTowerChallengeReq());
        Ask(Battle::EndTowerChallengeReq());
    }
    // Each match sends one notification about the progress towards the challenge.
    EXPECT_EQ(CountNotifications<Battle::NotifychairpersonData>(), 10);
    EXPECT_EQ(challenge(), SUCCESS);
    // The president is remembered like any other opponent, which is what keeps the next duel from
    // repeating them.
    EXPECT_EQ(account.progress.lastOpponent,
              Ask(Battle::StartchairpersonChallengeReq()).robot().id())
        << "the next duel has another opponent";

    // If the time for the challenge ends during a match, the match still counts.
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    // The time is counted in seconds, so 1 lies long in the past, while the challenge started
    // above is still running.
    state.set_end_at(1);
    // Earlier matches have sent notifications of the same kind with the old president. Skipping
    // them leaves those that came with the end of this challenge.
    const std::size_t countBefore = account.notifications.size();
    const auto end = Ask(Battle::EndchairpersonChallengeReq());
    EXPECT_EQ(end.reward_size(), 1);
    EXPECT_EQ(end.chairperson().id(), 2);
    for (const auto& notification : account.notifications | std::views::drop(countBefore)) {
        if (notification->Identity() != Battle::NotifychairpersonData::IDENTITY) continue;
        // The client would fall back to the defeated president if this notification still
        // contained the old ID.
        EXPECT_EQ(notification->As<Battle::NotifychairpersonData>().data().id(), 2)
            << "the client receives it after the response";
    }

    state.set_attention(10);
    state.set_end_at(server::ServerTime() - 1);
    // Starting a match is enough to reset the expired progress. The match does not have to end
    // first.
    Ask(Battle::StartTowerChallengeReq());
    EXPECT_EQ(state.attention(), 0) << "the time for the challenge is over";
}

TEST_F(MatchRulesTest, StaminaRecoversOnlyBelowItsMaximum) {
    const auto isRecovering = [&] { return account.Snapshot().musclecd() != 0; };
    const int maximum = server::Row<BadmintonConsumptionManager>(1)->UpperLimit;
    // This brings the stamina to five above the maximum. With a maximum of 30, the steps below
    // lead from 35 to 30, then to 29 and back to 30. Recovery runs at 29 alone.
    account.Give({STAMINA}, {static_cast<int>(maximum + 5 - account.CountOf(STAMINA))});
    EXPECT_FALSE(isRecovering());
    account.Pay({{STAMINA, 5}});
    EXPECT_FALSE(isRecovering());  // the player still has the maximum stamina
    account.Pay({{STAMINA, 1}});
    EXPECT_TRUE(isRecovering());
    account.Give({STAMINA}, {1});
    EXPECT_FALSE(isRecovering());
}

}  // namespace
