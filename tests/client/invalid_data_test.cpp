// Tests that the game survives invalid data from the server, while panels open and close and the
// screen is tapped at random. Most faults are found by the sanitizers. To run this for longer, use
// `./dev monkey OUT.png --fuzz`.
#include "client/game_test.h"
#include "data/match/battle_helper.h"
#include "data/user_datas.h"
#include "drive/monkey_tester.h"
#include "drive/panel_fuzzer.h"
#include "match/battle_manager.h"
#include "support/direct_server.h"
#include "ui/lobby/stage/enter_lobby.h"

namespace {

class InvalidDataTest : public FirstSceneTest {
  protected:
    InvalidDataTest() {
        Run(0.5);
        server.emplace();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { server->Answer(); });
        player.OnLogin();
        Run(0.5);
        const engine::Task<> lobby = EnterLobby();
        Run(2);
        EXPECT_TRUE(lobby.Done() && player.userData->hasEnterView);
    }

    void WaitFor(double seconds, int seed) {
        MonkeyTester monkey(static_cast<unsigned>(seed));
        PanelFuzzer panelFuzzer(static_cast<unsigned>(seed));
        server->Faults().fuzz = seed;
        for (double time = 0; time < seconds; time += Frame) {
            monkey.Update(Frame);
            panelFuzzer.Update(Frame);
            engine::Step(Frame);
        }
        server->Faults().fuzz = 0;
    }

    static constexpr double Frame = 1 / 60.0;
    GameMatches matches;
    std::optional<DirectServer> server;
};

TEST_F(InvalidDataTest, DoesNotCrashTheLobbyOrAMatch) {
    for (int seed = 1; seed <= 3; ++seed) WaitFor(10, seed);

    const engine::Task<bool> started = BattleHelper::EnterLevel(1);
    for (int i = 0; i < 60 && !BattleManager::GetInstance().isInBattle; ++i) Run(0.5);
    EXPECT_TRUE(BattleManager::GetInstance().isInBattle);
    WaitFor(10, 4);

    // After a new login with correct data, the game works again.
    App::Instance->StartOver();
    player.OnLogin();
    Run(1);
    EXPECT_TRUE(player.userData->hasEnterView);
}

}  // namespace
