// A duel, from the lobby through the search of an opponent to its result and back to the ranks.
#include <boost/algorithm/string/replace.hpp>

#include "client/drive/finger_player.h"
#include "client/init_steps.h"
#include "data/battle_result_datas.h"
#include "data/rank_data.h"
#include "data/user_datas.h"
#include "game_test.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

class DuelTest : public GameTest {
  protected:
    DuelTest() {
        // Somebody who has come far enough for the masters.
        const std::string file = texts + "/game/Player.EnterMainViewRsp.json";
        std::string account = engine::ReadFile(file).value;
        boost::replace_first(account, R"("playerLv": {"curLv": 1, "bestLv": 1)",
                             R"("playerLv": {"curLv": 12, "bestLv": 12)");
        boost::replace_first(account, R"("sex": 2)", R"("sex": 0)");
        EXPECT_EQ(engine::WriteFile(file, account), "");
        LogInWithoutAccount(address);
        EXPECT_TRUE(Live([&] { return player.userData->hasEnterView; }));
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(Live([&] { return lobby.Done() && UIMain::IsOpen(); }));
        Live(1);
        for (int taps = 0; UIStory::IsOpen() && taps < 100; ++taps) Tap<UIStory>("mask");
    }
    static void PlayMatch() {
        FingerPlayer finger(1);
        for (int frame = 0; BattleManager::GetInstance().isInBattle && frame < 60 * 600; ++frame) {
            finger.Move(frame / 60.0);
            engine::Step(1 / 60.0);
        }
    }

    GameMatches matches;
};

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
    Live(2);
    Tap<UIResultScore>("continueBtn");
    EXPECT_TRUE(Live([] { return UIBottomMenu::IsOpen() && UIRank::IsOpen(); }));
    EXPECT_FALSE(UIResultScore::IsOpen());
    EXPECT_EQ(player.rankData->rankScore, duel.rankScore);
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

}  // namespace
