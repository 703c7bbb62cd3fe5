#include "data/player_datas.h"

#include <algorithm>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>

#include "core/utils/time_util.h"
#include "data/db_helper.h"
#include "data/email_data.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skill_data.h"
#include "data/growth/skin_data.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/guide/story_data.h"
#include "data/items_data.h"
#include "data/login_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/rank_data.h"
#include "data/misc_data.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/shop_datas.h"
#include "data/rewards/task_data.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"

namespace {

// Replaces a module. The old one lives until the end of the frame, because one of its functions may
// have caused the logout and may still be running.
template <class Module>
void Make(std::shared_ptr<Module>& module) {
    if (module) module->EndLife();
    engine::KeepForThisFrame(std::exchange(module, std::make_shared<Module>()));
}

template <class Function>
void ForEachModule(PlayerDatas& datas, Function&& function) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<PlayerDatas, mod_public>>(
        [&](auto field) { function(datas.*field.pointer); });
}

std::int64_t RealTime() {
    return static_cast<std::int64_t>(engine::Clock::RealTime());
}

}  // namespace

PlayerDatas& PlayerDatas::GetInstance() {
    return engine::Engine::Part<PlayerDatas>();
}

void PlayerDatas::Init() {
    ForEachModule(*this, [](auto& module) { Make(module); });
    realtimeSinceStartup_ = RealTime();
}

void PlayerDatas::OnLogin() {
    ForEachModule(*this, [](const auto& module) { module->OnLogin(); });
}

void PlayerDatas::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    ForEachModule(*this, [&](const auto& module) { module->OnSnapshot(snapshot); });
}

void PlayerDatas::UpdateServerTime(std::int64_t serverTime) {
    lastSyncServerTime_ = serverTime;
    isStartTickServerTime_ = true;
    clientTime_ = 0;
    realtimeSinceStartup_ = RealTime();
}

void PlayerDatas::CatchUpWithServer(std::int64_t reachedTime) {
    constexpr int MaxDelay = 30;  // seconds; upgrades of other tables differ by whole minutes
    const std::int64_t delay = reachedTime - GetServerTime();
    if (delay > 0 && delay <= MaxDelay) UpdateServerTime(reachedTime);
}

void PlayerDatas::Tick() {
    if (!isStartTickServerTime_) return;
    clientTime_ += engine::Clock::UnscaledDeltaTime();
    // No frames run while the device is asleep, so the sum of the frame times may be too small. It
    // is therefore raised to the time that has passed on the device's clock. This clock counts
    // whole seconds, so its result may be up to one second too large.
    const auto passed = static_cast<double>(RealTime() - realtimeSinceStartup_);
    clientTime_ = std::max(clientTime_, passed - 1);
}

std::int64_t PlayerDatas::GetServerTime() const {
    return isStartTickServerTime_ ? lastSyncServerTime_ + static_cast<std::int64_t>(clientTime_)
                                  : TimeUtil::Stamp_NowDateTime();
}

std::int64_t PlayerDatas::GetSystemTimeStamp() const {
    return lastSyncServerTime_ + RealTime() - realtimeSinceStartup_;
}

void PlayerDatas::ReportTovikEvent(std::string_view event, const ReportProperties& properties) {
    using Number = std::int64_t;
    const PlayerLv* const levels =
        battleLvData && battleLvData->data ? &*battleLvData->data : nullptr;
    ReportProperties all = {
        {"player_level", Number{userData ? userData->accountLevel : 0}},
        {"player_rank", Number{rankData ? rankData->GetCurRank() : 0}},
        {"player_trophies", Number{rankData ? rankData->rankScore : 0}},
        {"max_level_id", Number{levels ? levels->bestLv : 0}},
        {"challenge_level_id", Number{levels ? levels->curLv : 0}},
        {"sex_type", Number{userData ? userData->sexType : 0}},
    };
    all.insert(all.end(), properties.begin(), properties.end());
    DBHelper::ReportTovikEvent(event, all);
}
