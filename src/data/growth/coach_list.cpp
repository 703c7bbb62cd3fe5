/*
 * Decides what the coach panels list and where they show red dots. Which coach stands in which
 * position is not stored here: CoachAt() reads it from the equipment, and everything about
 * positions builds on that. CanUpgrade() and CanUpstar() compare a coach's level and stars with
 * the tables and with what the player owns, and NeedRedPoint() combines these checks for each kind
 * of dot.
 */
#include "data/growth/coach_list.h"

#include <algorithm>
#include <limits>

#include "config/tables/ball_court_upgrade.h"
#include "config/tables/coach.h"
#include "config/tables/coach_slot.h"
#include "config/tables/coach_upgrade.h"
#include "config/tables/coach_upstar.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/red_dot_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/ballcourt.h"
#include "gameserver/ballcourt.pb.h"

using engine::Log;

namespace {

constexpr int Positions = 3;

// Returns the ID of the coach in this position (1 to 3), or -1 if it is empty.
int CoachAt(int position) {
    // Relies on the coach parts following one another in EquipPart: position 1 gives Coach1, and
    // position 3 gives the value two above it.
    constexpr int BeforeFirst = static_cast<int>(Configs::EquipPart::Coach1) - 1;
    return Datas().equipsData->GetCurEquipId(
        static_cast<Configs::EquipPart>(BeforeFirst + position));
}

// A position without a row in the table counts as locked.
bool IsOpen(int position) {
    const Configs::CoachSlot* const row = CoachSlotManager::Get(position);
    return row && Datas().userData->accountLevel >= row->UnlockLv;
}

}  // namespace

// Empty positions yield -1, so an `id` of -1 is found as soon as one position is empty.
bool CoachList::isIDInPosFlag(int id) const {
    return id == CoachAt(1) || id == CoachAt(2) || id == CoachAt(3);
}

bool CoachList::isIDCurPosFlag(int id) const {
    // Without a valid selected position, the ID is compared with -1, which no real coach matches.
    return id == (PosReqFlag >= 1 && PosReqFlag <= Positions ? CoachAt(PosReqFlag) : -1);
}

std::vector<int> CoachList::GetShowList() const {
    std::vector<int> list;
    for (int position = 1; position <= Positions; ++position)
        if (const int id = CoachAt(position); id != -1) list.push_back(id);
    std::vector<const Configs::Coach*> others;
    for (const auto& [id, coach] : allMap) {
        const Configs::Coach* const row = CoachManager::Get(id);
        // Leaves out coaches that are already listed by position, and those without a row, since
        // their quality is unknown.
        if (row && std::ranges::find(list, id) == list.end()) others.push_back(row);
    }
    // The sort is stable and allMap is ordered by ID, so coaches of equal quality stay in
    // ascending order of their IDs.
    std::ranges::stable_sort(others, std::ranges::greater(), &Configs::Coach::Quality);
    for (const Configs::Coach* row : others) list.push_back(row->Id);
    return list;
}

void CoachList::UseReq(int id) {
    // A successful response changes nothing here; the positions are read from the equipment.
    Ask(
        Server().Ballcourt().UseCoach(id, PosReqFlag), [](const Ballcourt::UseCoachRsp&) {},
        LogAndInform("[Coach] UseRsp 上位消息返回非成功标记"));
}

bool CoachList::NeedShow(int id) {
    if (std::ranges::find(recordMap, id) != recordMap.end()) return false;
    recordMap.push_back(id);
    return true;
}

void CoachList::ClickNewMap(int id) {
    if (std::erase(newMap, id) > 0) Log::Info("Coach", "新教练点击 {} {}", id, newMap.size());
    // Both events are sent even if the coach was not marked as new.
    EventDispatcher& events = Events();
    events.Dispatch(EventsDef::ON_COACH_RP_CHECK);
    events.Dispatch(EventsDef::ON_COACH_REFRESH_ID, id);
}

bool CoachList::IsNew(int id) const {
    return std::ranges::find(newMap, id) != newMap.end();
}

bool CoachList::HaveFreeCoach() const {
    return std::ranges::any_of(allMap,
                               [&](const auto& entry) { return !isIDInPosFlag(entry.first); });
}

bool CoachList::CanUpCoach(int position) const {
    return position >= 1 && position <= Positions && CoachAt(position) == -1 && IsOpen(position) &&
           HaveFreeCoach();
}

bool CoachList::CanIDUpgradeStronger(int id) const {
    const Configs::Coach* const coach = CoachManager::Get(id);
    if (!coach) return false;
    // A coach who already holds a position makes the player stronger with any upgrade, so no
    // comparison is needed.
    if (isIDInPosFlag(id)) return true;
    // Starts at the maximum so that the final comparison fails if no position yields a quality.
    // With qualities 4, 2 and 5 in the positions, the lowest is 2, and a free coach of quality 3
    // is worth upgrading.
    int lowest = std::numeric_limits<int>::max();
    for (int position = 1; position <= Positions; ++position) {
        const int current = CoachAt(position);
        if (current == -1 && IsOpen(position)) return true;
        if (const Configs::Coach* const row = CoachManager::Get(current))
            lowest = std::min(lowest, row->Quality);
    }
    return lowest < coach->Quality;
}

UpgradeCheck CoachList::CanUpgrade(int id) const {
    const auto found = allMap.find(id);
    if (found == allMap.end()) return {};
    const int level = found->second.lv;
    const Configs::BallCourtUpgrade* const court = BallCourtUpgradeManager::Get(2);
    // Checks the level after the upgrade: with a CoachMaxLv of 10, a coach at level 9 passes (10
    // <= 10) and one at level 10 does not. A missing row counts as not enough.
    const bool levelEnough = court && level + 1 <= court->CoachMaxLv;
    const Configs::CoachUpgrade* const row = CoachUpgradeManager::GetByCoachIdGrade(id, level);
    if (!row) {
        Log::Info("Coach", "ID:{} LV:{} 等级配置或下一等级配置不存在！", id, level);
        // Without a row there is no price, so materials are not reported as missing. The overall
        // result is not set and keeps its default.
        return {.materialEnough = true, .levelEnough = levelEnough};
    }
    const bool materialEnough = CanPay(*row);
    return {levelEnough && materialEnough, materialEnough, levelEnough};
}

UpgradeCheck CoachList::CanUpstar(int id) const {
    const auto found = allMap.find(id);
    if (found == allMap.end()) return {};
    const int star = found->second.star;
    const Configs::CoachUpstar* const row = CoachUpstarManager::GetByStarCoachId(star, id);
    if (!row) {
        Log::Info("Coach", "ID: {} star : {} 配置或下一级配置不存在！", id, star);
        return {.materialEnough = true};
    }
    const bool materialEnough = PlayerHas(row->MaterialId, row->MaterialNum);
    return {materialEnough, materialEnough};
}

bool CoachList::NeedRedPoint(RPLevel level, int id) const {
    EventDispatcher& events = Events();
    switch (level) {
        case RPLevel::Menu:
            // A possible upgrade only counts for the menu if the coach holds a position or could
            // improve one. UpID below has no such condition.
            return HaveNew() || CanUpCoach() || std::ranges::any_of(allMap, [&](const auto& entry) {
                       return (CanUpgrade(entry.first) && CanIDUpgradeStronger(entry.first)) ||
                              CanUpstar(entry.first);
                   });
        case RPLevel::UpID:
            return CanUpgrade(id) || CanUpstar(id);
        case RPLevel::NewID:
            return IsNew(id);
        case RPLevel::UpGradeID:
            return CanUpgrade(id);
        case RPLevel::UpStarID:
            return CanUpstar(id);
        case RPLevel::UpgradeStrongerID:
            return CanUpgrade(id) && CanIDUpgradeStronger(id);
        case RPLevel::Custom1:
            // For the two Custom levels, the event is what matters: the return value is false
            // whatever the state of that dot.
            events.Dispatch(EventsDef::ON_REDPOINT_GET, RedPointConst::coachRecruit);
            return false;
        case RPLevel::Custom2:
            events.Dispatch(EventsDef::ON_REDPOINT_GET, RedPointConst::coachBook);
            return false;
    }
    return false;
}
