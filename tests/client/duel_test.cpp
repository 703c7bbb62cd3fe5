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
