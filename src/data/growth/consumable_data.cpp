/*
 * Holds the player's drinks by ID, each with its level and the time its upgrade ends, and sends
 * the requests to upgrade, finish early or wear one. Server pushes, the login snapshot and most
 * replies end in RefreshJuiceMap, which stores the drink and, while an end time is set, starts the
 * timer that calls Tick. Once that time has passed, Tick asks the server to complete the upgrade,
 * and AskAgainLater repeats this with growing pauses until it succeeds. One upgrade at a time is
 * tracked, in existUpgradeItem and existUpgradeItemID, and the price and red dot checks depend on
 * both.
 */
#include "data/growth/consumable_data.h"

#include <algorithm>
#include <cmath>

#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/item_conf.h"
#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/timers/time_mgr.h"
#include "core/utils/time_util.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/equip.h"
#include "gameserver/equip.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"

using engine::Log;

namespace {

// Tick removes the timer by the same name under which RefreshJuiceMap adds it.
constexpr const char* TimerName = "UIConsumable_UpgradeUpdate";
// Seconds between two requests to complete an upgrade. The pause gets longer after each request.
constexpr float FirstPause = 5, LongestPause = 600;

JuiceData FromServer(const Share::JuiceData& drink) {
    return {drink.id(), drink.lv(), drink.upgradeat()};
}

int RoundUp(float dividend, float divisor) {
    // The parameters are floats so that integer arguments are not cut off before rounding: 150 and
    // 60 give 3, not 2.
    return static_cast<int>(std::ceil(dividend / divisor));
}

// The row of the drink's current level holds the price and duration of the step to the next level.
// Null if there is no drink or no such row, so callers must check it.
const Configs::ConsumableUpgrade* RowOf(const JuiceData* drink) {
    if (!drink) return nullptr;
    const auto* const row = ConsumableUpgradeManager::GetByConsumableIdLv(drink->id, drink->lv);
    if (!row)
        Log::Info("Consumable", "ID:{} LV:{} 等级配置或下一等级配置不存在！", drink->id, drink->lv);
    return row;
}

// Finds the first item of which the player owns too few, and opens the pop-up that shows how to get
// more of it.
void ShowMoreOfMissing(std::initializer_list<std::pair<int, std::int64_t>> costs) {
    // The order of the costs matters: if several items are short, the pop-up is for the one listed
    // first.
    const auto missing = std::ranges::find_if(
        costs, [](const auto& cost) { return !PlayerHas(cost.first, cost.second); });
    if (missing != costs.end()) JumpModule::ShowMore(missing->first);
}

// Returns whether the time for this drink's upgrade is over, but the server has not completed it.
bool IsDue(const JuiceData& drink) {
    // An end time below 1 means that no upgrade is running, so such a drink is never due.
    return drink.upgradeAt >= 1 && Datas().GetServerTime() >= drink.upgradeAt;
}

}  // namespace

void ConsumableData::OnLogin() {
    ListenToServer(&ConsumableData::OnNotifyJuices);
}

void ConsumableData::OnNotifyJuices(const Equip::NotifyJuices& push) {
    // Must run before the drinks are stored, because a drink counts as new only while allMap lacks
    // it.
    for (const auto& juice : push.juices()) RefreshJuiceNewMap(juice.id());
    for (const auto& juice : push.juices()) RefreshJuiceMap(FromServer(juice));
    Dispatch(EventsDef::ON_CONSUME_RP_CHECK);
    Dispatch(EventsDef::ON_CONSUME_REFRESH);
}

void ConsumableData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    // Drinks from the snapshot are stored without going through RefreshJuiceNewMap, so those owned
    // at login are not marked as new.
    for (const auto& juice : snapshot.juices()) RefreshJuiceMap(FromServer(juice));
}

// Stores a drink and keeps the tracked upgrade in step with it. The comparison with the known end
// time has to come before the new data overwrites it. An unchanged end time leaves pause_ alone,
// so a repeated request keeps its lengthened pause.
void ConsumableData::RefreshJuiceMap(const JuiceData& juice) {
    const JuiceData* const known = Find(juice.id);
    if (!known || known->upgradeAt != juice.upgradeAt) pause_ = FirstPause;
    if (juice.upgradeAt >= 1) {
        existUpgradeItem = true;
        existUpgradeItemID = juice.id;
        timer_ = 0;
        App::Instance->timeMgr->AddUpdateTimer(
            {.name = TimerName, .isUnique = true, .isUnscaled = true, .owner = GetLife()},
            [this](float seconds) { Tick(seconds); });
    } else if (existUpgradeItemID == juice.id) {
        // Only the tracked drink may end the tracking. Refreshing another drink that has no
        // upgrade must not stop the running countdown.
        existUpgradeItem = false;
        existUpgradeItemID = 0;
    }
    allMap[juice.id] = juice;
}

// Adds up the time between calls so that the work below runs about once a second. It updates the
// countdown first and then checks whether the upgrade is due.
void ConsumableData::Tick(float seconds) {
    timer_ += seconds;
    if (timer_ < 1) return;
    timer_ = 0;
    if (existUpgradeItem) Dispatch(EventsDef::ON_CONSUME_UPDATE, existUpgradeItemID);
    const JuiceData* const drink = Find(existUpgradeItemID);
    if (!drink || !IsDue(*drink)) return;
    // The tracking is cleared and the timer removed before the request goes out, or further ticks
    // would send it again while the reply is pending. The ID is kept in a local variable because
    // the request still needs it.
    const int id = std::exchange(existUpgradeItemID, 0);
    existUpgradeItem = false;
    App::Instance->timeMgr->RemoveTimer(TimerName);
    JuiceUpgradeEndReq(id);
}

void ConsumableData::JuiceUpgradeEndReq(int id) {
    Log::Info("Consumable", "消耗品升级结束，发送请求，消耗品 ID 为 {}", id);
    Ask(
        Server().Equip().JuiceUpgradeEnd(id),
        [this](const Equip::JuiceUpgradeEndRsp& response) {
            const JuiceData drink = FromServer(response.juice());
            // The time of the upgrade is over, but the server has not completed it yet.
            if (IsDue(drink)) {
                // Stored directly, because RefreshJuiceMap would restart the timer and the next
                // tick would ask again after a second instead of after the pause.
                allMap[drink.id] = drink;
                AskAgainLater(drink.id);
            } else {
                RefreshJuiceMap(drink);
            }
            Dispatch(EventsDef::ON_CONSUME_RP_CHECK);
            Dispatch(EventsDef::ON_CONSUME_REFRESH_STATE);
            Dispatch(EventsDef::ON_CONSUME_UPDATE, drink.id);
            if (drink.upgradeAt < 1 && uiconsumables::IsOpen()) UITips::Show("消耗品已完成升级");
        },
        [this, id](const Refusal& refusal) {
            // pause_ equals FirstPause only until AskAgainLater doubles it, so later refusals in
            // the same series are not logged as errors. The check therefore has to come before
            // that call.
            if (pause_ == FirstPause && !refusal.isRepeated)
                Log::Error("Consumable", "JuiceUpgradeEndRsp 警报警报");
            AskAgainLater(id);
        });
}

// Asks the server again after a pause to complete the upgrade, because the server's clock may be
// slightly behind. Otherwise, the countdown would stay at zero.
void ConsumableData::AskAgainLater(int id) {
    // Waits for the current pause and doubles the next one up to the limit: 5, 10, 20, 40, 80,
    // 160, 320, then 600 seconds each time.
    const float pause = std::exchange(pause_, std::min(pause_ * 2, LongestPause));
    App::Instance->timeMgr->AddCountDownTimer(
        {.name = "UIConsumable_UpgradeEndAgain", .isUnscaled = true, .owner = GetLife()}, pause,
        [this, id] {
            // Tracks the drink again with its stored end time, so Tick finds it due about a second
            // later and repeats the request. This is skipped if another upgrade is tracked by
            // then, since it would replace that one. The copy keeps the argument separate from the
            // map entry that RefreshJuiceMap overwrites.
            if (const JuiceData* const held = Find(id); held && !existUpgradeItem)
                RefreshJuiceMap(JuiceData(*held));
        });
}

const JuiceData* ConsumableData::Find(int id) const {
    const auto found = allMap.find(id);
    return found == allMap.end() ? nullptr : &found->second;
}

void ConsumableData::RefreshJuiceNewMap(int id) {
    if (Find(id)) return;
    newMap.push_back(id);
    Log::Info("Consumable", "新消耗品消息 {} {}", id, newMap.size());
}

void ConsumableData::ClickJuiceNewMap(int id) {
    std::erase(newMap, id);
    Log::Info("Consumable", "新消耗品点击 {} {}", id, newMap.size());
    Dispatch(EventsDef::ON_CONSUME_RP_CHECK);
}

bool ConsumableData::IsNew(int id) const {
    return std::ranges::find(newMap, id) != newMap.end();
}

int ConsumableData::GetDrinkLevel(int id) const {
    const JuiceData* const drink = Find(id);
    return drink ? drink->lv : 0;
}

// Lists the worn drink first, then the other owned ones from high to low quality, then those with
// a shop ID and finally the rest, both from low to high. If the owned ones have qualities 2 and 4
// and those on sale 3 and 1, the order after the worn drink is 4, 2, 1, 3. Equal qualities keep
// the order of the table.
std::vector<int> ConsumableData::GetConsumableList() const {
    using Configs::Consumable;
    const int worn = Datas().equipsData->GetCurEquipId(Configs::EquipPart::Juice);
    std::vector<const Consumable*> owned, onSale, others;
    ConsumableManager::ForEach([&](const Consumable* row) {
        // The worn drink is left out here because it is put at the front separately, and would
        // otherwise appear twice.
        if (row->Id != worn)
            (Find(row->Id) ? owned : row->ShopId != 0 ? onSale : others).push_back(row);
    });
    std::ranges::stable_sort(owned, std::ranges::greater(), &Consumable::Quality);
    std::vector<int> list;
    if (worn != -1) list.push_back(worn);
    for (const Consumable* row : owned) list.push_back(row->Id);
    for (auto* rows : {&onSale, &others}) {
        std::ranges::stable_sort(*rows, {}, &Consumable::Quality);
        for (const Consumable* row : *rows) list.push_back(row->Id);
    }
    return list;
}

std::string ConsumableData::GetIcon(std::string_view texName) {
    return fmt::format("{}/ui_textures/item_tex/{}.png", UIConst::TEXTURE_ROOT, texName);
}

// Keeps the results for materials and level apart, so that UpgradeConsumableReq can tell the
// player what is missing. A running upgrade of any drink makes `possible` false.
UpgradeCheck ConsumableData::CanUpgrade(int id) const {
    const JuiceData* const drink = Find(id);
    if (!drink) return {};
    UpgradeCheck check;
    check.levelEnough = EquipHelper::CanUpgradeByLv(drink->lv + 1, RoleLvLimitType::Consumable);
    if (const Configs::ConsumableUpgrade* const row = RowOf(drink))
        check.materialEnough = PlayerHas(ItemConfManager::coinID, row->CoinNum) &&
                               PlayerHas(row->UpgradeMaterialId, row->UpgradeMaterialNum);
    check.possible = check.materialEnough && check.levelEnough && !existUpgradeItem;
    return check;
}

void ConsumableData::UpgradeConsumableReq(int id) {
    const UpgradeCheck check = CanUpgrade(id);
    if (!check) {
        // Names one obstacle, with materials before the level limit. At the level limit no pop-up
        // follows, since more materials would not help. If only a running upgrade is in the way,
        // nothing is missing and ShowMoreOfMissing opens nothing.
        UITips::Show(!check.materialEnough ? "升级材料不足"
                     : !check.levelEnough  ? "等级达到当前上限"
                                           : "当前有正在升级的消耗品！");
        if (const auto* const row = check.levelEnough ? RowOf(Find(id)) : nullptr)
            ShowMoreOfMissing({{row->UpgradeMaterialId, row->UpgradeMaterialNum},
                               {ItemConfManager::coinID, row->CoinNum}});
        return;
    }
    Ask(
        Server().Equip().UpgradeJuiceLevel(id),
        [this](const Equip::UpgradeJuiceLevelRsp& response) {
            // The end time minus the duration is the server's time at the start: an end at 1000
            // and a duration of 300 give 700. The clock is adjusted before the events below make
            // listeners refresh.
            const JuiceData drink = FromServer(response.juice());
            // The upgrade has just begun. If the client's clock were a second behind, the countdown
            // would start with more than the whole time.
            if (const Configs::ConsumableUpgrade* const row = RowOf(&drink))
                Datas().CatchUpWithServer(drink.upgradeAt - row->UpgradeTime);
            RefreshJuiceMap(drink);
            Dispatch(EventsDef::ON_CONSUME_RP_CHECK);
            Dispatch(EventsDef::ON_CONSUME_SELECT, response.juice().id());
        },
        LogAndInform("UpgradeConsumableRsp 警报警报"));
}

// Returns the seconds left of the tracked upgrade, or -1 if none is tracked.
int ConsumableData::GetQuickUpgradeSecondTime() const {
    const JuiceData* const drink = Find(existUpgradeItemID);
    return drink ? static_cast<int>(drink->upgradeAt - Datas().GetServerTime()) : -1;
}

// Divides the full price by the whole duration in minutes, rounds that up, and charges it for each
// minute left, counting a begun minute as whole. With 60 seconds in OneM, a price of 10 for 240
// seconds is 3 per minute, so 150 seconds left cost 3 * 3 = 9. Because of the rounding, the full
// duration costs 12, more than MaterialNum.
std::int64_t ConsumableData::GetQuickUpgradeMaterialCount() const {
    const int seconds = GetQuickUpgradeSecondTime();
    const Configs::ConsumableUpgrade* const row =
        seconds != -1 ? RowOf(Find(existUpgradeItemID)) : nullptr;
    if (!row) return -1;
    const int minutes = RoundUp(row->UpgradeTime, TimeUtil::OneM);
    if (minutes <= 0) return row->MaterialNum;  // avoids a division by zero
    return RoundUp(row->MaterialNum, minutes) * RoundUp(seconds, TimeUtil::OneM);
}

// Only the tracked upgrade can be finished early. After Tick has cleared the tracking to ask for
// completion, this is false for that drink too.
bool ConsumableData::CanQuickUpgrade(int id) const {
    if (!existUpgradeItem || id != existUpgradeItemID) return false;
    const Configs::ConsumableUpgrade* const row = RowOf(Find(id));
    return row && ConsumableManager::Get(id) &&
           PlayerHas(row->MaterialId, GetQuickUpgradeMaterialCount());
}

void ConsumableData::QuickUpgradeConsumableReq(int id) {
    if (!CanQuickUpgrade(id)) {
        UITips::Show("材料不足");
        if (const Configs::ConsumableUpgrade* const row = RowOf(Find(id)))
            ShowMoreOfMissing({{row->MaterialId, GetQuickUpgradeMaterialCount()}});
        return;
    }
    Ask(
        Server().Equip().FinishJuiceUpgrade(id),
        [this](const Equip::FinishJuiceUpgradeRsp& response) {
            RefreshJuiceMap(FromServer(response.juice()));
            Dispatch(EventsDef::ON_CONSUME_RP_CHECK);
            Dispatch(EventsDef::ON_CONSUME_SELECT, response.juice().id());
            UITips::Show("已完成升级");
        },
        LogAndInform("QuickUpgradeConsumableRsp 警报警报"));
}

void ConsumableData::UseConsumableReq(int id) {
    // The response is not needed, because a notification lists all worn equipment.
    Ask(
        Server().Equip().UseJuice(id), [](const Equip::UseJuiceRsp&) {},
        LogAndInform("UseConsumableRsp 警报警报"));
}

bool ConsumableData::NeedRedPoint(RPLevel level, int id) const {
    // While an upgrade is tracked, CanUpgrade fails for all drinks, so only the tracked one can
    // still count here, through CanQuickUpgrade.
    const auto canImprove = [&](int drink) { return CanUpgrade(drink) || CanQuickUpgrade(drink); };
    switch (level) {
        // The menu's dot covers all drinks and ignores `id`.
        case RPLevel::Menu:
            return HaveNew() || std::ranges::any_of(allMap, [&](const auto& entry) {
                       return canImprove(entry.first);
                   });
        case RPLevel::UpID:
            return canImprove(id);
        case RPLevel::NewID:
            return IsNew(id);
        default:
            return false;
    }
}
