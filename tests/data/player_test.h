// Fixture for the player's data alone. The test plays the server and fills the tables. Events and
// tips are only recorded.
#pragma once

#include <gmock/gmock.h>

#include <list>

#include "config/table.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "data/data_module.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/scene/scene_object.h"
#include "support/online_test.h"
#include "ui/panels/messages.h"
#include "ui/panels/panel.h"

class PlayerTest : public OnlineTest, private ServerLink {
  protected:
    PlayerTest() {
        app.timeMgr = std::make_shared<TimeMgr>();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { app.timeMgr->OnUpdate(); });
        ServerLink::Use(this);
        UITips::Show.Use([this](const std::string& text) { heard += text + " "; });
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
        player.Init();
        player.userData->accountLevel = 1;
    }
    ~PlayerTest() override {
        ServerLink::Use(nullptr);
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }

    // Loads a table from rows without a header.
    template <class Manager>
    static void Fill(const std::string& rows) {
        EXPECT_EQ(Manager::Load("header\n" + rows), "");
    }
    void Own(int item, std::int64_t count) { player.itemDatas->GenItem(item, count); }

    // Delivers a message from the server: a response or a push.
    template <class Message>
    void Tell(const Message& message) {
        proto->OnProcess(std::make_shared<ResponseOf<Message>>(message));
    }
    // Returns and clears the names of the requests since the last call.
    std::string Asked() { return std::exchange(asked, {}); }
    // Returns and clears the tips since the last call, and the events registered with Hear().
    std::string Heard() { return std::exchange(heard, {}); }
    template <class... Args>
    void Hear(const std::string& name, const Event<void(Args...)>& event) {
        app.globalDispatcher->Register(event, &Note(name), &Ear::Hear<Args...>);
    }
    void Hear(const std::string& name, const Event<>& event) {
        app.globalDispatcher->Register(event, &Note(name), &Ear::Hear<>);
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    std::string heard, asked;
    std::shared_ptr<Protocol::Proto> proto = std::make_shared<Protocol::Proto>(
        std::make_shared<Protocol::DataBase>(),
        Protocol::Proto::Handlers{.sendBefore = [this](Protocol::Proto&, const auto& request) {
            lastRequest = request;
            asked += std::string(request->Name()) + " ";
        }});
    std::shared_ptr<IRequest> lastRequest;

  private:
    struct Ear : engine::Owner {
        template <class... Args>
        void Hear(Args... args) {
            *heard += name;
            ((*heard += fmt::format(":{}", static_cast<int>(args))), ...);
            *heard += " ";
        }
        std::string name;
        std::string* heard;
    };
    Ear& Note(const std::string& name) {
        Ear& ear = ears_.emplace_back();
        ear.name = name;
        ear.heard = &heard;
        return ear;
    }

    std::list<Ear> ears_;
    Protocol::Proto* Server() override { return proto.get(); }
};
