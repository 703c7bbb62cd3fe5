// Tests duels, the ranked matches: from the lobby through the search for an opponent to the result.
#include "advanced_player_test.h"
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "login/login_helper.h"
#include "ui/match/results/after_duel.h"
#include "ui/panels/rewards.h"

namespace {

class DuelTest : public AdvancedPlayerTest {};

TEST_F(DuelTest, ShowsItsResultAndReturnsToTheRankPage) {
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(WaitFor([] { return UIRank::IsOpen(); }));
    Tap<UIRank>("startBtn");
    ASSERT_TRUE(WaitFor([] { return UIMatchGame::IsOpen(); }));
    ASSERT_TRUE(WaitFor([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_FALSE(UIRank::IsOpen() || UIBottomMenu::IsOpen());
    PlayMatch();
    ASSERT_TRUE(WaitFor([] { return UIResultScore::IsOpen(); }));
    const ResultInfo& duel = player.battleResultDatas->resultInfo;
    EXPECT_EQ(duel.rankScore, duel.isHomeWin ? 20 : 0);
    WaitFor(2);                // waits until the new rank score is shown
    UIFirstGiftPack::Close();  // closes the offer that appears after a defeat
    Tap<UIResultScore>("continueBtn");
    EXPECT_TRUE(WaitFor([] { return UIBottomMenu::IsOpen() && UIRank::IsOpen(); }));
    EXPECT_EQ(player.rankData->rankScore, duel.rankScore);
    ExpectNothingPausedOrBlocked();
}

TEST_F(DuelTest, StartsOnceTheConnectionIsRestored) {
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(WaitFor([] { return UIRank::IsOpen(); }));
    server.SimulateFaults({.silent = true});
    Tap<UIRank>("startBtn");
    server.DropWebSockets();
    WaitFor(3);
    EXPECT_FALSE(UIMatchGame::IsOpen());
    server.SimulateFaults({});
    EXPECT_TRUE(WaitFor([] { return BattleManager::GetInstance().isInBattle; }));
}

TEST_F(DuelTest, TrophiesFlyOnceAfterAVictory) {
    std::vector<int> flights;
    UIRewardAnimate::TrophyFly.Use([&](int trophies) {
        flights.push_back(trophies);
        UIRewardAnimate::Close();
    });
    struct Case {
        bool isWin;
        int score, change;
        std::vector<int> flights;
    };
    const Case cases[] = {{true, 110, 20, {20}},  // a new tier
                          {true, 150, 20, {20}},
                          {true, 150, 0, {}},  // the server has refused the result
                          {false, 95, -5, {}}};
    for (const Case& end : cases) {
        flights.clear();
        ResultInfo& duel = player.battleResultDatas->resultInfo;
        duel = {};
        duel.isHomeWin = end.isWin;
        duel.rankScore = end.score;
        duel.rankScoreChange = end.change;
        ContinueAfterDuel();
        WaitFor(5);  // the new tier is shown first
        EXPECT_EQ(flights, end.flights) << end.score;
    }
}

// The player logs out at two moments: during the search for an opponent, and on the page for a new
// tier.
TEST_F(DuelTest, LogoutClosesAllDuelPanels) {
    const auto logout = [this] {
        LoginHelper::LogoutGameServer();
        WaitFor(12);
        EXPECT_FALSE(UIMatchGame::IsOpen() || UIRankShow::IsOpen() || UIBottomMenu::IsOpen());
        ExpectNothingPausedOrBlocked();
    };
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(WaitFor([] { return UIRank::IsOpen(); }));
    Tap<UIRank>("startBtn");
    ASSERT_TRUE(WaitFor([] { return UIMatchGame::IsOpen(); }));
    logout();

    ResultInfo& duel = PlayerDatas::GetInstance().battleResultDatas->resultInfo;
    duel.rankScore = 110;
    duel.rankScoreChange = 20;
    ContinueAfterDuel();
    ASSERT_TRUE(WaitFor([] { return UIRankShow::IsOpen(); }));
    logout();
}

}  // namespace
