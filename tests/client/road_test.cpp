// From the lobby through a match and back, as a finger does it, beside a server on its own thread.
#include <thread>

#include "client/drive/finger_player.h"
#include "client/first_scene.h"
#include "client/online.h"
#include "client/services.h"
#include "core/app.h"
#include "data/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/tasks/random.h"
#include "engine/ui/input.h"
#include "local_server/local_server.h"
#include "match/battle_manager.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/match/game_matches.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

class RoadTest : public EngineTest {
  protected:
    // Leads a new player to the lobby: log in, wait for his data, choose the sex, then enter. Each
    // step waits for the one before, as it needs the server's answer. The checks are EXPECT
    // because the fatal ASSERT macros cannot be used in a constructor.
    RoadTest() {
        engine::FinishWorkEveryFrame(true);
        engine::Random::Seed(1);
        engine::Screen::SetSize(540, 960);
        client::StartGame();
        client::BuildFirstScene();
        online.LogIn("http://" + server.Address());
        EXPECT_TRUE(Live([&] { return player.userData->hasEnterView; }));
        player.userData->ReqSelectSex(0);
        EXPECT_TRUE(Live([] { return PlayerHelper::IsPlayerSelectedSex(); }));
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(Live([&] { return lobby.Done() && UIMain::IsOpen(); }));
    }
    // Whether it happened before long; the server answers meanwhile.
    static bool Live(const std::function<bool()>& happened) {
        // Each of up to 1200 steps sleeps one millisecond but advances the game by a sixtieth of a
        // second. The game thus runs faster than real time, while the pauses let the server's
        // thread work.
        for (double time = 0; time < 20 && !happened(); time += 1 / 60.0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine::Step(1 / 60.0);
        }
        return happened();
    }
    // Looks up a node by the name under which the panel's view exports it, and taps on the middle
    // of its place on the screen, so the tap takes the same way as a finger's. The panel must be
    // open, as its view is used unchecked.
    template <class Panel>
    static void Tap(std::string_view name) {
        const UIView* const view = Panels::Find(Panel::Info()).View();
        const auto* node = view->Object().template Get<UIViewProperties>()->GetExportGameObject(name);
        engine::Input::Tap(node->template Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.3);
    }
    // Stops after ten minutes of game time even if the match goes on. It does not report that
    // itself; the caller notices because the page with the result stays closed.
    static void PlayMatch() {
        FingerPlayer finger(1);
        for (int frame = 0; BattleManager::GetInstance().isInBattle && frame < 60 * 600; ++frame) {
            finger.Move(frame / 60.0);
            engine::Step(1 / 60.0);
        }
    }

    PlayerDatas& player = PlayerDatas::GetInstance();
    // Declared before the client's connection, so it is destroyed after it.
    server::LocalServer server{server::LocalServer::Options{}};
    Online online;
    GameMatches matches;
};

TEST_F(RoadTest, TheFirstMatchBeginsByItselfAndItsResultIsKnown) {
    // After the story of how he came here.
    EXPECT_TRUE(Live([] { return UIStory::IsOpen(); }));
    // Each tap turns the story one step further. The story is checked before each tap, because Tap
    // needs an open panel, and the limit of 100 ends a story that does not advance.
    for (int taps = 0; UIStory::IsOpen() && taps < 100; ++taps) Tap<UIStory>("mask");
    EXPECT_TRUE(Live([] { return UIMatchGameLevel::IsOpen(); }));
    ASSERT_TRUE(Live([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_FALSE(UIBottomMenu::IsOpen());
    PlayMatch();
    ASSERT_TRUE(Live([] { return UIResultScoreLv::IsOpen(); }));
    const bool isWon = player.battleLvData->resultInfo.isHomeWin;
    // The first match is level 1, so a win raises the best level to 2.
    EXPECT_EQ(player.battleLvData->BestLv(), isWon ? 2 : 1);
}

}  // namespace
