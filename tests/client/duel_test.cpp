// A duel, from the lobby through the search for an opponent to its result and back to the ranks.
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "login/login_helper.h"
#include "ui/match/rank/after_duel.h"
#include "ui/panels/rewards.h"
#include "veteran_test.h"

namespace {

class DuelTest : public VeteranTest {};

TEST_F(DuelTest, LeadsFromTheLobbyToItsResultAndBackToTheRanks) {
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(Live([] { return UIRank::IsOpen(); }));
    Tap<UIRank>("startBtn");
    ASSERT_TRUE(Live([] { return UIMatchGame::IsOpen(); }));
    ASSERT_TRUE(Live([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_FALSE(UIRank::IsOpen() || UIBottomMenu::IsOpen());
    PlayMatch();
    ASSERT_TRUE(Live([] { return UIResultScore::IsOpen(); }));
    const ResultInfo& duel = player.battleResultDatas->resultInfo;
    EXPECT_EQ(duel.rankScore, duel.isHomeWin ? 20 : 0);
    Live(2);                   // until both ranks have counted up
    UIFirstGiftPack::Close();  // a reminder that appears after a defeat
    Tap<UIResultScore>("continueBtn");
    EXPECT_TRUE(Live([] { return UIBottomMenu::IsOpen() && UIRank::IsOpen(); }));
    EXPECT_EQ(player.rankData->rankScore, duel.rankScore);
    ExpectNothingHeld();
}

TEST_F(DuelTest, BeginsOnceALostLinkIsBack) {
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(Live([] { return UIRank::IsOpen(); }));
    server.Behave({.silent = true});
    Tap<UIRank>("startBtn");
    server.CutLinks();
    Live(3);
    EXPECT_FALSE(UIMatchGame::IsOpen());
    server.Behave({});
    EXPECT_TRUE(Live([] { return BattleManager::GetInstance().isInBattle; }));
}

// Logs out during the search for an opponent, and while a higher tier is celebrated.
TEST_F(DuelTest, ALogoutLeavesNothingBehind) {
    const auto logout = [this] {
        LoginHelper::LogoutGameServer();
        Live(12);
        EXPECT_FALSE(UIMatchGame::IsOpen() || UIRankShow::IsOpen() || UIBottomMenu::IsOpen());
        ExpectNothingHeld();
    };
    Tap<UIMain>("BtnPvp");
    ASSERT_TRUE(Live([] { return UIRank::IsOpen(); }));
    Tap<UIRank>("startBtn");
    ASSERT_TRUE(Live([] { return UIMatchGame::IsOpen(); }));
    logout();

    ResultInfo& duel = PlayerDatas::GetInstance().battleResultDatas->resultInfo;
    duel.rankScore = 110;
    duel.rankScoreChange = 20;
    GoOnFromDuel();
    ASSERT_TRUE(Live([] { return UIRankShow::IsOpen(); }));
    logout();
}

}  // namespace
