// Measures how long it takes to read and store the snapshot of a player with 2,000 items and 60
// coaches, and to store a mailbox with 500 mails.
#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>

#include "config/table.h"
#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "data/data_module.h"
#include "data/email_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"

namespace {

// Logs a player in without a server. Requests get no response.
class OfflinePlayer : private ServerProvider {
  public:
    OfflinePlayer() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        for (Configs::Table* table : Configs::AllTables()) {
            if (!table->info.startup) continue;
            std::ifstream file("content/AssetRaw/DataTable/" + std::string(table->info.file));
            if (!table->Load(std::string(std::istreambuf_iterator<char>(file), {})).empty())
                std::abort();
        }
        app_.timeMgr = std::make_shared<TimeMgr>();
        ServerProvider::Use(this);
        datas.Init();
        datas.OnLogin();
    }
    ~OfflinePlayer() override { ServerProvider::Use(nullptr); }

    PlayerDatas& datas = Datas();

  private:
    Protocol::Proto* Server() override { return proto_.get(); }

    App& app_ = engine::SceneObject::Create("App").AddComponent<App>();
    const std::shared_ptr<Protocol::Proto> proto_ = std::make_shared<Protocol::Proto>(
        std::make_shared<Protocol::DataBase>(), Protocol::Proto::Handlers{});
};

const std::string& Snapshot() {
    static const std::string bytes = [] {
        Player::EnterMainViewRsp snapshot;
        for (int i = 0; i < 2000; ++i) {
            auto& item = *snapshot.add_items();
            item.set_id(10001 + i);
            item.set_type(1);
            item.set_num(i);
        }
        for (int i = 0; i < 60; ++i) {
            Share::CoachData& coach = *snapshot.add_coachs();
            coach.set_id(1001 + i);
            coach.set_lv(i);
            coach.set_star(1);
        }
        return snapshot.SerializeAsString();
    }();
    return bytes;
}

void DecodeSnapshot(benchmark::State& state) {
    for (auto _ : state) {
        Player::EnterMainViewRsp snapshot;
        snapshot.ParseFromString(Snapshot());
        benchmark::DoNotOptimize(snapshot);
    }
}
BENCHMARK(DecodeSnapshot)->Unit(benchmark::kMicrosecond);

// Measures how long the data modules take to store a snapshot. Creates new modules before each
// iteration, as for a new login.
void ApplySnapshot(benchmark::State& state) {
    engine::Engine engine;
    OfflinePlayer player;
    Player::EnterMainViewRsp snapshot;
    snapshot.ParseFromString(Snapshot());
    for (auto _ : state) {
        state.PauseTiming();
        player.datas.Init();
        engine::Step(1 / 60.0);  // the old modules are destroyed in the next frame
        state.ResumeTiming();
        player.datas.userData->EnterMainViewRsp(snapshot);
    }
}
BENCHMARK(ApplySnapshot)->Unit(benchmark::kMicrosecond)->Iterations(300);

void SortMails(benchmark::State& state) {
    Mail::MailListRsp list;
    for (int i = 0; i < 500; ++i) {
        Mail::MailPreview& mail = *list.add_mailpreview();
        mail.set_id(i);
        mail.set_title("来自羽球俱乐部的一封信");
        mail.set_status(static_cast<Mail::Status>(i % 3));
        mail.set_is_award(i % 2 == 0);
        mail.set_send_time(i * 7919 % 1000);
    }
    EmailData mails;
    for (auto _ : state) mails.SetList(list);
}
BENCHMARK(SortMails)->Unit(benchmark::kMicrosecond);

}  // namespace
