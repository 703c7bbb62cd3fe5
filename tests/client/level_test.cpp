// Tests the levels of a new player: plays the first one to its result, by taps and swipes.
#include "client/init_steps.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_helper.h"
#include "data/rewards/ad_data.h"
#include "data/user_datas.h"
#include "drive/first_login.h"
#include "engine/device/application.h"
#include "game_test.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

class LevelTest : public GameTest {
  protected:
    LevelTest() {
        LogInWithoutAccount(address);
        EXPECT_TRUE(WaitFor([&] { return player.userData->hasEnterView; }));
        player.userData->ReqSelectSex(0);
        EXPECT_TRUE(WaitFor([] { return PlayerHelper::IsPlayerSelectedSex(); }));
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(WaitFor([&] { return lobby.Done() && UIMain::IsOpen(); }));
        // A new player first sees a story.
        EXPECT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
        for (int taps = 0; UIStory::IsOpen() && taps < 100; ++taps) Tap<UIStory>("mask");
    }

    GameMatches matches;
};

TEST_F(LevelTest, FirstMatchStartsAutomaticallyAndSavesItsResult) {
    EXPECT_TRUE(WaitFor([] { return UIMatchGameLevel::IsOpen(); }));
    ASSERT_TRUE(WaitFor([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_FALSE(UIBottomMenu::IsOpen());
    PlayMatch();
    ASSERT_TRUE(WaitFor([] { return UIResultScoreLv::IsOpen(); }));
    const bool isWon = player.battleLvData->resultInfo.isHomeWin;
    EXPECT_EQ(player.battleLvData->BestLv(), isWon ? 2 : 1);

    Tap<UIResultScoreLv>("confirmBtn");
    if (isWon) {  // after a victory, a panel first shows the unlocked feature
        EXPECT_TRUE(WaitFor([] { return UIFuncUnlock::IsOpen(); }));
        Run(0.5);
        Tap<UIFuncUnlock>("bgClose");
    }
    EXPECT_TRUE(WaitFor([] { return UIBottomMenu::IsOpen() && UISelectLv::IsOpen(); }));
    EXPECT_FALSE(UIResultScoreLv::IsOpen() || player.battleLvData->CloseResult);
    // Back on the map of the levels, the opponent comments on the match in a speech bubble.
    EXPECT_TRUE(WaitFor([] { return engine::SceneObject::FindActive("TipsObj") != nullptr; }));
    if (!isWon) return;
    // After the comment, the opponent has more to tell. A player who does not wait must see this
    // before the next match starts.
    Tap<UISelectLv>("startBtn");
    EXPECT_TRUE(UIStory::IsOpen());
    EXPECT_FALSE(MatchRequest::IsPending());
}

TEST_F(LevelTest, ResultIsSentOnceTheConnectionIsRestored) {
    ASSERT_TRUE(WaitFor([] { return BattleManager::GetInstance().isInBattle; }));
    server.SimulateFaults({.silent = true});
    server.DropWebSockets();
    PlayMatch();
    Run(12);
    EXPECT_FALSE(UIResultScoreLv::IsOpen());
    server.SimulateFaults({});
    EXPECT_TRUE(WaitFor([] { return UIResultScoreLv::IsOpen(); }));
}

TEST_F(GameTest, AdvertisementMustBeWatchedToTheEndForAReward) {
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    LogInWithoutAccount(address);
    ASSERT_TRUE(WaitFor([&] { return player.userData->hasEnterView; }));
    std::string rewards;
    for (const int seconds : {5, 16}) {
        player.adData->CreateAd(AdType::Repeated);
        WaitFor(0.2);
        player.adData->WatchAd(
            AdType::Repeated, [&](const std::string&) { rewards += "paid "; },
            [&] { rewards += "nothing "; });
        ASSERT_TRUE(WaitFor([] { return engine::SceneObject::FindActive("RewardedVideo"); }));
        Run(seconds);
        FirstLogin::Tap("RewardedVideo/btnClose");
        Run(0.2);
    }
    EXPECT_EQ(rewards, "nothing paid ");
}

}  // namespace
