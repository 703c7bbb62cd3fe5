// Rules for missions, achievements, the daily sign-in, and the rewards for players who open the
// game through TikTok or Bilibili.
#include <algorithm>
#include <map>

#include "config/tables/achievement_conf.h"
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/seven_sign_conf.h"
#include "config/tables/task.h"
#include "config/tables/task_activity_award.h"
#include "gameserver/activity.pb.h"
#include "gameserver/mission.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/saved_numbers.h"
#include "local_server/tables.h"

namespace server {
namespace {

using CommonProtocol::Commonshare::MISSION_ACHIEVEMENT;
using CommonProtocol::Commonshare::MISSION_DAY;
using CommonProtocol::Commonshare::MISSION_MAIN;

// What the account stores about one type of missions.
struct MissionRecords {
    const std::map<int, int>& actions;  // how often the player did each PlayerAction
    std::vector<int>& claimed;

    template <class Row>
    Share::MissionItem ProgressOf(const Row& row) const {
        Share::MissionItem item;
        item.set_id(row.Id);
        const int done = CountFor(actions, static_cast<int>(row.StatisticsType));
        item.set_do_(std::min(done, row.StatisticsNum));
        item.set_get(Contains(claimed, row.Id));
        return item;
    }
};

MissionRecords RecordsOf(PlayerAccount& account, int type) {
    PlayerProgress& progress = account.progress;
    if (type == MISSION_DAY) return {account.today.actions, account.today.claimedMissions};
    return {progress.actions, type == MISSION_ACHIEVEMENT ? progress.claimedAchievements
                                                          : progress.claimedMainMissions};
}

// Returns whether the player can work on a mission or achievement. The others are not listed,
// because they would lead to features that are still locked.
template <class Row>
bool IsAvailable(PlayerAccount& account, const Row& row) {
    using enum Configs::FunctionMark;
    switch (row.StatisticsType) {
        case PlayerAction::Duel:
            return IsOpen(account, Masters);
        case PlayerAction::UpgradeCoach:
            return IsOpen(account, Coach);
        case PlayerAction::UpgradeEquipment:
            return IsOpen(account, Equipment);
        case PlayerAction::Buy:
            return IsOpen(account, FunctionMarkShop);
        case PlayerAction::Train:
            return IsOpen(account, SpecializedTraining);
        default:
            return true;
    }
}

// Returns whether there is still anything that the player can upgrade. At the end of the game, all
// equipment or all coaches can have reached their highest level.
bool CanUpgrade(PlayerAccount& account, PlayerAction action) {
    const Player::EnterMainViewRsp& player = account.Snapshot();
    if (action == PlayerAction::UpgradeCoach)
        return std::ranges::any_of(player.slots(), [](const Share::CoachSlotData& slot) {
            return slot.coachid() == 0 ||
                   UpgradeRow<CoachUpgrade1Manager>(slot.coachid(), slot.coachlv());
        });
    return std::ranges::any_of(player.equips(), [](const Share::EquipData& equip) {
        return UpgradeRow<EquipUpgrade1Manager>(equip.id(), equip.lv()) ||
               UpgradeRow<BottleUpgradeConfManager>(equip.id(), equip.lv()) ||
               UpgradeRow<ProteinPowderUpgradeConfManager>(equip.id(), equip.lv());
    });
}

// Returns whether the player has made progress with a daily mission today, or still can.
bool IsPossibleToday(PlayerAccount& account, const Configs::Task& mission) {
    const PlayerAction action = mission.StatisticsType;
    const bool isUpgrade =
        action == PlayerAction::UpgradeCoach || action == PlayerAction::UpgradeEquipment;
    return !isUpgrade || CountFor(account.today.actions, static_cast<int>(action)) > 0 ||
           CanUpgrade(account, action);
}

template <class Row>
bool IsClaimable(const Share::MissionItem& item, const Row& row) {
    return !item.get() && item.do_() >= row.StatisticsNum;
}

bool IsClaimable(PlayerAccount& account, const Configs::TaskActivityAward& row) {
    return row.ActivityNum <= account.today.activityPoints &&
           !Contains(account.today.claimedActivityRewards, row.Id);
}

// Achievements form chains, in which each one follows another. Adds only one of each chain to the
// response: the first that the player has not claimed, or the last if all are claimed. The client
// shows the achievements in the order of this list: those that can be claimed first, and claimed
// ones last.
void ListAchievements(PlayerAccount& account, Mission::GetMissionListRsp& response) {
    const MissionRecords achievements = RecordsOf(account, MISSION_ACHIEVEMENT);
    std::map<int, Share::MissionItem*> steps;
    for (const Configs::AchievementConf* row : Rows<AchievementConfManager>()) {
        if (!IsAvailable(account, *row)) continue;
        Share::MissionItem*& step = steps[row->ChainId];
        if (!step) step = response.add_missions();
        if (step->id() == 0 || step->get()) *step = achievements.ProgressOf(*row);
    }
    std::ranges::stable_sort(*response.mutable_missions(), {}, [](const Share::MissionItem& step) {
        return std::pair(step.get(),
                         step.do_() < Row<AchievementConfManager>(step.id())->StatisticsNum);
    });
}

Code GetMissions(PlayerAccount& account, const Mission::GetMissionListReq& request,
                 Mission::GetMissionListRsp& response) {
    const MissionRecords missions = RecordsOf(account, request.missiontype());
    response.set_resettime(NextDayStart());
    if (request.missiontype() == MISSION_ACHIEVEMENT) ListAchievements(account, response);
    for (const Configs::Task* row : Rows<TaskManager>())
        if (row->TaskType == request.missiontype() && IsAvailable(account, *row) &&
            (row->TaskType != MISSION_DAY || IsPossibleToday(account, *row)))
            *response.add_missions() = missions.ProgressOf(*row);
    if (request.missiontype() != MISSION_DAY) return SUCCESS;
    response.set_activity(account.today.activityPoints);
    for (const int id : account.today.claimedActivityRewards) response.add_activitys(id);
    return SUCCESS;
}

Code ReceiveMission(PlayerAccount& account, const Mission::ReceiveMissionRewardReq& request,
                    Mission::ReceiveMissionRewardRsp& response) {
    constexpr int ActivityOfATask = 20;
    const MissionRecords missions = RecordsOf(account, request.missiontype());
    std::vector<int> ids, counts;
    const auto claim = [&](const auto& row) {
        const Share::MissionItem item = missions.ProgressOf(row);
        if ((request.missionid() != 0 && request.missionid() != row.Id) || !IsClaimable(item, row))
            return false;
        missions.claimed.push_back(row.Id);
        response.add_missions(row.Id);
        return true;
    };
    if (request.missiontype() == MISSION_ACHIEVEMENT) {
        for (const Configs::AchievementConf* row : Rows<AchievementConfManager>()) {
            if (!claim(*row)) continue;
            ids.insert(ids.end(), row->RewardId.begin(), row->RewardId.end());
            counts.insert(counts.end(), row->RewardQuantity.begin(), row->RewardQuantity.end());
        }
    }
    for (const Configs::Task* row : Rows<TaskManager>()) {
        if (row->TaskType != request.missiontype() || !claim(*row)) continue;
        ids.push_back(row->ItemId);
        counts.push_back(row->ItemNum);
        if (row->TaskType != MISSION_DAY) continue;
        ids.insert(ids.end(), {ItemConfManager::activityID, ItemConfManager::expID});
        counts.insert(counts.end(), {ActivityOfATask, ActivityOfATask});
        account.today.activityPoints += ActivityOfATask;
    }
    response.set_activity(account.today.activityPoints);
    if (ids.empty()) return MISS_DATA;
    account.GiveMerged(ids, counts,
                       request.missiontype() == MISSION_DAY ? "mission_day" : "mission");
    return SUCCESS;
}

Code ReceiveActivity(PlayerAccount& account, const Mission::ReceiveActivityRewardReq& request,
                     Mission::ReceiveActivityRewardRsp& response) {
    std::vector<int> ids, counts;
    for (const Configs::TaskActivityAward* row : Rows<TaskActivityAwardManager>()) {
        if (row->ActivityType != request.missiontype() || !IsClaimable(account, *row)) continue;
        account.today.claimedActivityRewards.push_back(row->Id);
        response.add_activitys(row->Id);
        ids.push_back(row->ItemId);
        counts.push_back(row->ItemNum);
    }
    if (ids.empty()) return MISS_DATA;
    account.GiveMerged(ids, counts, "mission_activity");
    return SUCCESS;
}

Share::SignData& SignOf(PlayerAccount& account) {
    Share::SignData& sign = *account.State<Activity::OpenSignRsp>().mutable_data();
    LimitDays(sign, 7);
    return sign;
}

Code OpenSign(PlayerAccount& account, const Activity::OpenSignReq&,
              Activity::OpenSignRsp& response) {
    *response.mutable_data() = SignOf(account);
    return SUCCESS;
}

Code GiveSignReward(PlayerAccount& account, int number) {
    const Configs::SevenSignConf* day = Row<SevenSignConfManager>(number);
    if (!day) return MISS_CONFIG;
    // The client opens a window that presents new equipment if the source of the reward is
    // "seven_sign". If the player already owns the equipment, the source is "sign", which opens no
    // such window.
    const Configs::ItemConf* const award = Row<ItemConfManager>(day->AwardId);
    const bool isOwned = award && FindById(account.Snapshot().mutable_equips(), award->Value);
    account.Give({day->AwardId}, {day->AwardCount}, isOwned ? "sign" : "seven_sign");
    return SUCCESS;
}

Code Sign(PlayerAccount& account, const Activity::SignReq&, Activity::SignRsp& response) {
    Share::SignData& sign = SignOf(account);
    int day = sign.total();  // the day to sign in for: today, or the latest day that was missed
    while (day > 0 && sign.receive() >> (day - 1) & 1) --day;
    const Code code = day == 0 ? OPERATE_REPEAT : GiveSignReward(account, day);
    if (code == SUCCESS) sign.set_receive(sign.receive() | 1 << (day - 1));
    *response.mutable_data() = sign;
    return code;
}

// Gives the reward of the latest claimed day again. This is an earlier day if the player has not
// claimed today's reward yet.
Code SignAgain(PlayerAccount& account, const Activity::DoubleSignRewardReq& request,
               Activity::DoubleSignRewardRsp& response) {
    Share::SignData& sign = SignOf(account);
    *response.mutable_data() = sign;
    int day = sign.total();
    while (day > 0 && !(sign.receive() >> (day - 1) & 1)) --day;
    if (day == 0) return LOCK;
    if (sign.isgetdouble()) return OPERATE_REPEAT;
    if (!account.RedeemAdToken(request.adtoken())) return AD_VERIFY_FAIL;
    sign.set_isgetdouble(true);
    *response.mutable_data() = sign;
    return GiveSignReward(account, day);
}

// Gives the reward for opening the game through another platform, unless the player already has it.
// The caller must fill in the response in both cases, because the client reads it even after an
// error.
Code GivePlatformReward(PlayerAccount& account, bool wasGiven, int diamonds) {
    if (wasGiven) return OPERATE_REPEAT;
    account.Give({ItemConfManager::diamondID}, {diamonds}, "platform");
    return SUCCESS;
}

Code TiktokReward(PlayerAccount& account, const Activity::TiktokRewardReq&,
                  Activity::TiktokRewardRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    const bool wasGiven = player.isgettiktokreward();
    player.set_isgettiktokreward(true);
    response.set_isgettiktokreward(true);
    return GivePlatformReward(account, wasGiven, Row<NormalConstParameterManager>(1)->TiktokPrice);
}

Code BilibiliReward(PlayerAccount& account, const Activity::BilibiliRewardReq& request,
                    Activity::BilibiliRewardRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    const Configs::NormalConstParameter& prices = *Row<NormalConstParameterManager>(1);
    const bool isSidebar = request.typ() == Share::REWARD_SIDEBAR;
    const bool wasGiven = isSidebar ? player.isgetbilibilireward1() : player.isgetbilibilireward2();
    isSidebar ? player.set_isgetbilibilireward1(true) : player.set_isgetbilibilireward2(true);
    response.set_isgetbilibilireward1(true);
    return GivePlatformReward(account, wasGiven,
                              isSidebar ? prices.BilibiliPrice1 : prices.BilibiliPrice2);
}

}  // namespace

bool HasClaimableDailyReward(PlayerAccount& account) {
    const MissionRecords missions = RecordsOf(account, MISSION_DAY);
    for (const Configs::Task* row : Rows<TaskManager>())
        if (row->TaskType == MISSION_DAY && IsClaimable(missions.ProgressOf(*row), *row))
            return true;
    return First<TaskActivityAwardManager>([&](const Configs::TaskActivityAward& row) {
        return row.ActivityType == MISSION_DAY && IsClaimable(account, row);
    });
}

bool HasClaimableAchievement(PlayerAccount& account) {
    const MissionRecords achievements = RecordsOf(account, MISSION_ACHIEVEMENT);
    return First<AchievementConfManager>([&](const Configs::AchievementConf& row) {
        return IsClaimable(achievements.ProgressOf(row), row);
    });
}

// Sends the main mission that the lobby shows: the first that can be claimed, else the first
// unfinished one.
void Rules::SendLeadMission(PlayerAccount& account) {
    const MissionRecords missions = RecordsOf(account, MISSION_MAIN);
    Mission::NotifyLeadMission notification;  // stays empty if all missions are claimed
    for (const Configs::Task* row : Rows<TaskManager>()) {
        if (row->TaskType != MISSION_MAIN || !IsAvailable(account, *row)) continue;
        const Share::MissionItem mission = missions.ProgressOf(*row);
        if (IsClaimable(mission, *row) || (!mission.get() && !notification.has_mission()))
            *notification.mutable_mission() = mission;
        if (IsClaimable(mission, *row)) break;
    }
    const std::string state = notification.SerializeAsString();
    if (std::exchange(account.sentLeadMission, state) != state) account.Notify(notification);
}

// Sends the state of the daily sign-in. The lobby shows the button for the sign-in only after this
// notification.
void Rules::SendSignIn(PlayerAccount& account) {
    if (account.isSignInSent || !IsOpen(account, Configs::FunctionMark::SevenSign)) return;
    account.isSignInSent = true;
    Activity::NotifySignData notification;
    *notification.mutable_data() = SignOf(account);
    account.Notify(notification);
}

void Rules::AddMissions() {
    Register(GetMissions);
    Register(ReceiveMission);
    Register(ReceiveActivity);
    Register(OpenSign);
    Register(Sign);
    Register(SignAgain);
    Register(TiktokReward);
    Register(BilibiliReward);
}

}  // namespace server
