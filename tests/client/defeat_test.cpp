// Tests how a new player gets stronger before and after the first match against a boss.
#include "client/init_steps.h"
#include "data/data_module.h"
#include "data/growth/exercise_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "drive/ui_navigator.h"
#include "engine/ui/text.h"
#include "game_test.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

namespace {

// The first level that is not won in advance: the fixture wins levels 1 to 6.
constexpr int Boss = 7;

class DefeatTest : public GameTest {
  protected:
    DefeatTest() {
        LogInWithoutAccount(address);
        EXPECT_TRUE(WaitFor([&] { return player.userData->hasEnterView; }));
        player.userData->ReqSelectSex(0);
        EXPECT_TRUE(WaitFor([] { return PlayerHelper::IsPlayerSelectedSex(); }));
        // The task is kept in a variable while WaitFor runs the frames in which its requests are
        // answered.
        const engine::Task<> wins = WinAllBefore(Boss);
        EXPECT_TRUE(WaitFor([&] { return wins.Done(); }));
        // The wins were reported by direct requests and not by playing, so the client's own record
        // is set by hand. With levels 1 to 6 won, the next level is 7.
        player.battleLvData->data->bestLv = Boss;
        player.battleLvData->data->curLv = Boss;
    }
    // Tells the server that the player has won all levels before `last` and completed the lessons.
    static engine::Task<> WinAllBefore(int last) {
        Protocol::Proto& server = *ServerProvider::Current().Server();
        // Each request is awaited before the next is sent, so the server sees a level start before
        // it ends, and the levels in rising order.
        for (int level = 1; level < last; ++level) {
            co_await server.Battle().StartLevelChallengeAsync(level, Share::MAIN_LEVEL);
            // Without a result, the request reports a victory.
            co_await server.Battle().EndLevelChallengeAsync(Battle::EndLevelChallengeReq());
        }
        constexpr int LastLesson = 4;
        for (int lesson = 1; lesson <= LastLesson; ++lesson)
            co_await server.Guide().EndGuideAsync(lesson);
    }
    // Lets the navigator press the buttons of the path, given as panel/button, for at most 120
    // seconds of game time. A condition that already holds returns at once without a tap.
    bool NavigateTo(std::vector<std::string> path, const std::function<bool()>& condition) const {
        UiNavigator navigator;
        navigator.buttons = std::move(path);
        for (double time = 0; time < 120 && !condition(); time += 1 / 60.0) {
            navigator.Update(1 / 60.0);
            engine::Step(1 / 60.0);
            // Game time runs faster than real time here, so without this wait many frames could
            // pass before the server has answered.
            server.WaitUntilIdle();
        }
        return condition();
    }

    GameMatches matches;
};

TEST_F(DefeatTest, PlayerIsSentToTheExerciseBeforeTheMatchAndToTheChestsAfterADefeat) {
    const engine::Task<> lobby = EnterLobby();
    ASSERT_TRUE(WaitFor([&] { return lobby.Done() && UIMain::IsOpen(); }));
    // Read before the navigation, because the exercise on the way to the match raises it.
    const std::int64_t power = player.userData->powerCount;
    const auto isInMatch = [] { return BattleManager::GetInstance().isInBattle; };
    ASSERT_TRUE(NavigateTo({"UISelectLv/startBtn", "UIMain/BtnPve"}, isInMatch));
    ASSERT_EQ(player.battleLvData->challengingLvId, Boss);
    // The path names no button of the exercise, so a level above 1 shows that the navigator was
    // led there on its way.
    EXPECT_GT(player.exericeData->data->lv, 1) << "a guide leads to the exercise";
    EXPECT_GT(player.userData->powerCount, power);
    // The match is ready for the exit only when no story covers it and the button itself is
    // active. An open panel alone is not enough.
    ASSERT_TRUE(WaitFor([] {
        if (UIStory::IsOpen()) Tap<UIStory>("mask");
        return !UIStory::IsOpen() && UIGameTips::IsOpen() &&
               Node<UIGameTips>("btnExist").ActiveInHierarchy();
    }));
    // Presses the exit button until a dialog asks whether to give up. Skips stories before that.
    for (int taps = 0; !UIPopupTip::IsOpen() && taps < 20; ++taps) {
        // A story can open between two taps, so each turn looks again. A turn takes 0.3 seconds in
        // Tap and 0.5 in the wait, so 20 turns last about 16 seconds.
        UIStory::IsOpen() ? Tap<UIStory>("mask") : Tap<UIGameTips>("btnExist");
        WaitFor(0.5);
    }
    Tap<UIPopupTip>("confirm");
    ASSERT_TRUE(WaitFor([] { return UIResultScoreLv::IsOpen(); }));
    // Pretends that the player has played on and lost without stamina.
    player.battleLvData->TakeResult({.result = MatchResult::Lose, .lostMostBy = LostBy::Exhausted});
    ASSERT_TRUE(NavigateTo({"UIResultScoreLv/confirmBtn"}, [] { return UISelectLv::IsOpen(); }));
    // Hidden texts do not count, since the advice could be in the scene without being shown.
    const auto isAdvised = [] {
        const auto texts = Node<UISelectLv>("lvParent").GetAllInChildren<engine::Text>();
        return std::ranges::any_of(texts, [](const engine::Text* text) {
            return text->Object().ActiveInHierarchy() &&
                   text->text.find("打开礼盒") != std::string::npos;
        });
    };
    // The path only closes an offer that may cover the page. The advice itself must appear without
    // a tap.
    EXPECT_TRUE(NavigateTo({"UIFirstGiftPack/closeBtn"}, isAdvised));
}

}  // namespace
