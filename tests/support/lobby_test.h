// Fixture for panels of the lobby, with the game's own tables, a new player and the built-in
// server, which answers in every frame.
//
//   TEST_F(LobbyTest, ...) {
//       UIStore::Open();
//       Run(0.5);
//       Tap<UIStore>("btnBuy");
//       EXPECT_EQ(TakeRequests(), "BuyShopGoodReq ");
//       SimulateFaults("code 102 for BuyShopGoodReq");   // the server refuses further requests
//
// TakePanelCalls() lists the calls of panel functions, also for panels that this test program does
// not contain.
#pragma once

#include "config/table.h"
#include "config/tables/box.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/timers/time_mgr.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/user_datas.h"
#include "match/match_content.h"
#include "net/network_screen.h"
#include "support/direct_server.h"
#include "support/panel_test.h"
#include "ui/framework/ui_queue_module.h"

class LobbyTest : public PanelTest, public engine::Owner, private NetworkScreen {
  protected:
    LobbyTest() {
        App& app = *App::Instance;
        app.timeMgr = std::make_shared<TimeMgr>();
        app.uiQueueModule = std::make_shared<UIQueueModule>();
        app.redPointModule = std::make_shared<RedPointModule>();
        app.redPointModule->OnInit(*app.globalDispatcher);
        app.audioManager->Init();
        EXPECT_EQ(LoadContent(), "");
        server.emplace();
        NetworkScreen::Use(this);
        player.Init();
        player.OnLogin();
        server->Answer();
        server->requestNames.clear();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { server->Answer(); });
        Panels::Called().Add(GetLife(),
                             [this](const std::string& call) { panelCalls_ += call + " "; });
    }
    ~LobbyTest() override {
        NetworkScreen::Use(nullptr);
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }

    // Makes the server refuse, delay or ignore requests. server::ParseFaults() lists the commands.
    // An empty string ends the simulation.
    void SimulateFaults(const std::string& words) {
        server->Faults() = {};
        EXPECT_EQ(server::ParseFaults(words, server->Faults()), "");
    }
    // Returns the names of the requests since the last call, each followed by a space.
    std::string TakeRequests() {
        std::string names;
        for (const std::string& name : std::exchange(server->requestNames, {})) names += name + " ";
        return names;
    }
    // Returns the calls of panel functions since the last call, such as "UITips::Show ".
    std::string TakePanelCalls() { return std::exchange(panelCalls_, {}); }
    // Returns the messages about failed requests that the player has seen since the last call.
    std::string TakeFailures() { return std::exchange(failures_, {}); }
    // Returns the keys of the sounds since the last call, each followed by a space.
    std::string TakeSounds() { return std::exchange(sounds_, {}); }
    void SetItemCount(int item, std::int64_t count) const {
        player.itemDatas->GenItem(item, count);
    }
    // After a defeat, the game advises players to use the chests and letters that they own.
    void RemoveChests() const {
        SetItemCount(ItemConfManager::recruitID, 0);
        BoxManager::ForEach([this](const Configs::Box* chest) { SetItemCount(chest->Id, 0); });
    }
    // Starts a new day on the server and in the game, then runs the game for this time.
    void BeginDay(double seconds = 0.5) {
        player.adData->nextResetTime = 0;
        server->BeginDay();
        Run(seconds);
    }
    // Gives the player more of an item, in the game and on the server, so that the player can pay
    // with it.
    void GiveItem(int item, int count) {
        server->Player().Give({item}, {count});
        SetItemCount(item, server->Player().CountOf(item));
    }

    PlayerDatas& player = PlayerDatas::GetInstance();
    std::optional<DirectServer> server;

  private:
    void ShowTip(const std::string& text) override { failures_ += text; }

    std::string panelCalls_, failures_, sounds_;
    const engine::Subscription soundLog_ = engine::Log::Listen([this](const engine::LogLine& line) {
        constexpr std::string_view Key = "key: ";
        if (line.tag == "Audio" && line.text.starts_with(Key))
            sounds_ +=
                std::string(line.text.substr(Key.size(), line.text.find(',') - Key.size())) + " ";
    });
};
