// A fixture for tests of the data modules without a server. The test sends the server's messages
// itself and fills the tables. Requests, events and tips are recorded as text.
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

class PlayerTest : public OnlineTest, private ServerProvider {
  protected:
    PlayerTest() {
        app.timeMgr = std::make_shared<TimeMgr>();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { app.timeMgr->OnUpdate(); });
        ServerProvider::Use(this);
        UITips::Show.Use([this](const std::string& text) { log += text + " "; });
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
        player.Init();
        player.userData->accountLevel = 1;
    }
    ~PlayerTest() override {
        ServerProvider::Use(nullptr);
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }

    // Fills a table with rows in CSV format, without a header.
    template <class Manager>
    static void LoadRows(const std::string& rows) {
        EXPECT_EQ(Manager::Load("header\n" + rows), "");
    }
    void SetItemCount(int item, std::int64_t count) { player.itemDatas->GenItem(item, count); }

    // Delivers a message as if the server had sent it: a response or a notification.
    template <class Message>
    void Receive(const Message& message) {
        proto->OnProcess(std::make_shared<ResponseOf<Message>>(message));
    }
    // Returns the names of the requests since the last call, each followed by a space.
    std::string TakeRequests() { return std::exchange(requests, {}); }
    // Returns the short messages that the player has seen since the last call, and the events that
    // were registered with RecordEvent(). Each is followed by a space.
    std::string TakeLog() { return std::exchange(log, {}); }
    template <class... Args>
    void RecordEvent(const std::string& name, const Event<void(Args...)>& event) {
        app.globalDispatcher->Register(event, &AddRecorder(name),
                                       &EventRecorder::RecordEvent<Args...>);
    }
    void RecordEvent(const std::string& name, const Event<>& event) {
        app.globalDispatcher->Register(event, &AddRecorder(name), &EventRecorder::RecordEvent<>);
    }

    // Returns a connection that stores the requests instead of sending them.
    std::shared_ptr<Protocol::Proto> NewProto() {
        return std::make_shared<Protocol::Proto>(
            std::make_shared<Protocol::DataBase>(),
            Protocol::Proto::Handlers{.beforeSend = [this](Protocol::Proto&, const auto& request) {
                lastRequest = request;
                requests += std::string(request->Name()) + " ";
            }});
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    std::string log, requests;
    std::shared_ptr<Protocol::Proto> proto = NewProto();
    std::shared_ptr<IRequest> lastRequest;

  private:
    struct EventRecorder : engine::Owner {
        template <class... Args>
        void RecordEvent(Args... args) {
            *log += name;
            ((*log += fmt::format(":{}", static_cast<int>(args))), ...);
            *log += " ";
        }
        std::string name;
        std::string* log;
    };
    EventRecorder& AddRecorder(const std::string& name) {
        EventRecorder& recorder = recorders_.emplace_back();
        recorder.name = name;
        recorder.log = &log;
        return recorder;
    }

    std::list<EventRecorder> recorders_;
    Protocol::Proto* Server() override { return proto.get(); }
};
