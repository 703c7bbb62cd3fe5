// From the lobby into a drill and back, as a finger does it.
#include <boost/algorithm/string/replace.hpp>

#include "client/drive/finger_player.h"
#include "client/init_steps.h"
#include "data/battle_lv_data.h"
#include "data/player_helper.h"
#include "data/specialty_helper.h"
#include "data/user_datas.h"
#include "engine/ui/text.h"
#include "game_test.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

// Brings a new player to the lobby with drills unlocked. The server's file is edited first, then
// the player logs in, wins eight levels by request and taps the opening stories away.
class DrillRoadTest : public GameTest {
  protected:
    DrillRoadTest() {
        // Drills open after eight levels, of which a new player cannot win the last ones yet.
        const std::string file = texts + "/game/Player.EnterMainViewRsp.json";
        // The file has to be changed before the login, whose response it holds.
        std::string text = *engine::ReadFile(file);
        // Only the first match is replaced. If the spacing or the values in the file change,
        // nothing is found and the text stays as it is, without an error.
        boost::replace_first(text, R"("registTime": "0")", R"("registTime": "1000000000")");
        // The shop test relies on this amount: it starts with 100 and expects 90 after its
        // purchase.
        boost::replace_first(text, R"("id": 10033, "type": 1, "num": "0")",
                             R"("id": 10033, "type": 1, "num": "100")");
        EXPECT_EQ(engine::WriteFile(file, text), "");
        LogInWithoutAccount(address);
        EXPECT_TRUE(Live([&] { return player.userData->hasEnterView; }));
        player.userData->ReqSelectSex(0);
        EXPECT_TRUE(Live([] { return PlayerHelper::IsPlayerSelectedSex(); }));
        WinLevels();
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(Live([&] { return lobby.Done() && UIMain::IsOpen(); }));
        const auto isTold = [] { return UIStory::IsOpen(); };
        // Each story gets three seconds to appear, and the loop ends when none does. The limit of
        // 100 taps stops it if a story never closes.
        for (int taps = 0; Live(isTold, 3) && taps < 100; ++taps) Tap<UIStory>("mask");
    }

    // Sends a request and runs the game until the answer arrives, so that requests written one
    // after another also reach the server one after another.
    template <class Response>
    void Ask(const Protocol::Call<Response>& call) {
        bool isAnswered = false;
        call.Send(GetLife(), [&](const Response&) { isAnswered = true; });
        EXPECT_TRUE(Live([&] { return isAnswered; }));
    }
    void WinLevels() {
        Protocol::Proto& proto = *ServerLink::Current().Server();
        for (int level = 1; level <= 8; ++level) {
            Ask(proto.Battle().StartLevelChallenge(level, Share::MAIN_LEVEL));
            // The empty request carries no result, which the server takes as a victory.
            Ask(proto.Battle().EndLevelChallenge(Battle::EndLevelChallengeReq()));
            Ask(proto.Battle().UnlockNewChapter(Share::MAIN_LEVEL));
        }
        // The client has not played these levels, so its record is set by hand to the level after
        // the last one won: 8 wins lead to 9.
        player.battleLvData->data->set_bestlv(9);
    }

    GameMatches matches;
};

TEST_F(DrillRoadTest, ADrillIsPlayedToItsResult) {
    Tap<UIMain>("trainBtn");
    ASSERT_TRUE(Live([] { return UISpecialty::IsOpen(); }));
    // The button is looked up by its node name among the active objects, not through the panel's
    // properties as Tap does. It must be active, as the result is dereferenced.
    engine::Input::Tap(engine::Rectangle::Of(*engine::SceneObject::FindActive("challengeBtn"))
                           ->ScreenRect()
                           .Center());
    ASSERT_TRUE(Live([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_FALSE(UISpecialty::IsOpen() || UIBottomMenu::IsOpen() || UiSpecialtyGame::IsOpen());
    FingerPlayer finger(1);
    // The finger moves before each step, so the frame handles its touch. The limit of 7200 frames,
    // two minutes of game time, keeps a drill that never ends from hanging the test.
    for (int frame = 0; BattleManager::GetInstance().isInBattle && frame < 60 * 120; ++frame) {
        finger.Move(frame / 60.0);
        engine::Step(1 / 60.0);
    }
    EXPECT_TRUE(Live([] { return UISpecializedTrainingResult::IsOpen(); }));
}

TEST_F(DrillRoadTest, TheirShopIsOpenAndKnowsWhatWasBought) {
    Tap<UIMain>("trainBtn");
    ASSERT_TRUE(Live([] { return UISpecialty::IsOpen(); }));
    Tap<UISpecialty>("shopBtn");
    ASSERT_TRUE(Live([] { return UISpecialtyShop::IsOpen(); }));
    engine::Input::Tap(engine::Rectangle::Of(*engine::SceneObject::FindActive("itemBuyButton"))
                           ->ScreenRect()
                           .Center());
    ASSERT_TRUE(Live([] { return UICommonBuy::IsOpen(); }));
    Tap<UICommonBuy>("addBtn");
    Tap<UICommonBuy>("buyBtn");
    // The closing dialog is the sign that the purchase has gone through. The texts below are read
    // right after it, so the shop must show its new values by then.
    EXPECT_TRUE(Live([] { return !UICommonBuy::IsOpen(); }));
    const auto text = [](const char* node) {
        return engine::SceneObject::FindActive(node)->Get<engine::Text>()->text;
    };
    EXPECT_EQ(text("discountText"), "80%超值");
    EXPECT_EQ(text("currencyNum"), "90");
}

}  // namespace
