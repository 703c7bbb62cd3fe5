// A player who has come far: from the button of each mode through its match to its result, and
// back.
#include <nlohmann/json.hpp>

#include "client/init_steps.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/tasks/clock.h"
#include "game_test.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

class ModesTest : public GameTest {
  protected:
    ModesTest() {
        const std::string file = texts + "/game/Player.EnterMainViewRsp.json";
        nlohmann::json account = nlohmann::json::parse(*engine::ReadFile(file));
        constexpr int Far = 20;
        account["playerLv"] = {{"curLv", Far}, {"bestLv", Far}};
        account["sex"] = 0;
        account["Chairperson"] = {{"id", 1}, {"attention", 10}, {"end_at", "4000000000"}};
        EXPECT_EQ(engine::WriteFile(file, account.dump()), "");
        LogInWithoutAccount(address);
        EXPECT_TRUE(Live([&] { return player.userData->hasEnterView; }));
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(Live([&] { return lobby.Done() && UIMain::IsOpen(); }));
    }

    // Whatever the story wants to say meanwhile is skipped.
    static bool Reach(const std::function<bool()>& there) {
        return Live([&] {
            if (UIStory::IsOpen()) Tap<UIStory>("mask");
            return there();
        });
    }
    // Until nobody has anything to say any more.
    static void Listen() {
        for (int quiet = 0; quiet < 60; ++quiet) {
            Live(1 / 60.0);
            if (!UIStory::IsOpen()) continue;
            Tap<UIStory>("mask");
            quiet = 0;
        }
    }
    static void GiveUp() {
        ASSERT_TRUE(Reach([] { return BattleManager::GetInstance().isInBattle; }));
        Live(1);
        Tap<UIGameTips>("btnExist");
        ASSERT_TRUE(Live([] { return UIPopupTip::IsOpen(); }));
        Tap<UIPopupTip>("confirm");
    }
    static void ExpectNothingHeld() {
        EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
        EXPECT_EQ(PauseUtils::PauseCount() + InputUtils::InputBlock(), 0);
        EXPECT_EQ(engine::Clock::TimeScale(), 1);
    }
    template <class Page>
    static void Enter(const char* button) {
        UIBottomMenu::OnClickGameTab();
        Page::Open();
        ASSERT_TRUE(Reach([] { return Page::IsOpen(); }));
        Listen();
        Tap<Page>(button);
    }
    template <class Result, class Page>
    static void Leave() {
        ASSERT_TRUE(Reach([] { return Result::IsOpen(); }));
        Live(2);
        Tap<Result>("confirmBtn");
        EXPECT_TRUE(Reach([] { return Page::IsOpen() && UIBottomMenu::IsOpen(); }));
        EXPECT_FALSE(Result::IsOpen());
        ExpectNothingHeld();
    }

    GameMatches matches;
};

TEST_F(ModesTest, TheTowerLeadsBackToTheTower) {
    Enter<UIInfinite>("enterBtn");
    GiveUp();
    Leave<UIResultScoreTower, UIInfinite>();

    // What the server does not count has no result.
    Enter<UIInfinite>("enterBtn");
    ASSERT_TRUE(Reach([] { return BattleManager::GetInstance().isInBattle; }));
    server::Behaviour refusing;
    EXPECT_EQ(server::Parse("code 102 for EndTowerChallengeReq", refusing), "");
    server.Behave(refusing);
    GiveUp();
    EXPECT_TRUE(Reach([] { return UIInfinite::IsOpen() && UIBottomMenu::IsOpen(); }));
    EXPECT_FALSE(UIResultScoreTower::IsOpen());
    ExpectNothingHeld();
}

TEST_F(ModesTest, ThePresidentLeadsBackToTheLevels) {
    Enter<UIPresidentChallenge>("startBtn");
    GiveUp();
    Leave<UIResultPresidentChallenge, UISelectLv>();
}

}  // namespace
