// Missions, achievements, the daily sign-in, and the rewards of platforms.
#include <algorithm>
#include <map>

#include "config/tables/achievement_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/seven_sign_conf.h"
#include "config/tables/task.h"
#include "config/tables/task_activity_award.h"
#include "gameserver/activity.pb.h"
#include "gameserver/mission.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using CommonProtocol::Commonshare::MISSION_ACHIEVEMENT;
using CommonProtocol::Commonshare::MISSION_DAY;
using CommonProtocol::Commonshare::MISSION_MAIN;

bool Has(nlohmann::json& list, int id) {
    return std::find(list.begin(), list.end(), id) != list.end();
}

template <class Row>
Share::MissionItem Progress(PlayerAccount& account, const Row& row, const char* since,
                            const char* claimed) {
    Share::MissionItem item;
    item.set_id(row.Id);
    const int done = account.notes[since].value(std::to_string(row.StatisticsType), 0);
    item.set_do_(std::min(done, row.StatisticsNum));
    item.set_get(Has(account.notes[claimed], row.Id));
    return item;
}

template <class Row>
bool IsDue(const Share::MissionItem& item, const Row& row) {
    return !item.get() && item.do_() >= row.StatisticsNum;
}

bool IsDue(PlayerAccount& account, const Configs::TaskActivityAward& row) {
    return row.ActivityNum <= account.notes.value("activity", 0) &&
           !Has(account.notes["activityToday"], row.Id);
}

// Returns the names of the notes that contain, for missions of this type, the counted actions and
// the ids of the claimed missions.
std::pair<const char*, const char*> NotesOf(int type) {
    if (type == MISSION_DAY) return {"today", "claimedToday"};
    return {"ever", type == MISSION_ACHIEVEMENT ? "claimedEver" : "claimedMain"};
}

// Adds one achievement of each chain: the first unclaimed one, or the last. The client shows them
// in this order: first those that can be claimed, last those that have been claimed.
void ListAchievements(PlayerAccount& account, Mission::GetMissionListRsp& answer) {
    const auto [since, claimed] = NotesOf(MISSION_ACHIEVEMENT);
    std::map<int, Share::MissionItem*> steps;
    for (const Configs::AchievementConf* row : All<AchievementConfManager>()) {
        Share::MissionItem*& step = steps[row->ChainId];
        if (!step) step = answer.add_missions();
        if (step->id() == 0 || step->get()) *step = Progress(account, *row, since, claimed);
    }
    std::ranges::stable_sort(*answer.mutable_missions(), {}, [](const Share::MissionItem& step) {
        return std::pair(step.get(),
                         step.do_() < Row<AchievementConfManager>(step.id())->StatisticsNum);
    });
}

Code GetMissions(PlayerAccount& account, const Mission::GetMissionListReq& request,
                 Mission::GetMissionListRsp& answer) {
    const auto [since, claimed] = NotesOf(request.missiontype());
    answer.set_resettime(PlayerAccount::NextDay());
    if (request.missiontype() == MISSION_ACHIEVEMENT) ListAchievements(account, answer);
    for (const Configs::Task* row : All<TaskManager>())
        if (row->TaskType == request.missiontype())
            *answer.add_missions() = Progress(account, *row, since, claimed);
    if (request.missiontype() != MISSION_DAY) return SUCCESS;
    answer.set_activity(account.notes.value("activity", 0));
    for (const int id : account.notes["activityToday"]) answer.add_activitys(id);
    return SUCCESS;
}

Code ReceiveMission(PlayerAccount& account, const Mission::ReceiveMissionRewardReq& request,
                    Mission::ReceiveMissionRewardRsp& answer) {
    constexpr int ACTIVITY_OF_A_TASK = 20;
    const auto [since, claimed] = NotesOf(request.missiontype());
    std::vector<int> ids, counts;
    const auto take = [&, since = since, claimed = claimed](const auto& row) {
        const Share::MissionItem item = Progress(account, row, since, claimed);
        if ((request.missionid() != 0 && request.missionid() != row.Id) || !IsDue(item, row))
            return false;
        account.notes[claimed].push_back(row.Id);
        answer.add_missions(row.Id);
        return true;
    };
    if (request.missiontype() == MISSION_ACHIEVEMENT) {
        for (const Configs::AchievementConf* row : All<AchievementConfManager>()) {
            if (!take(*row)) continue;
            ids.insert(ids.end(), row->RewardId.begin(), row->RewardId.end());
            counts.insert(counts.end(), row->RewardQuantity.begin(), row->RewardQuantity.end());
        }
    }
    for (const Configs::Task* row : All<TaskManager>()) {
        if (row->TaskType != request.missiontype() || !take(*row)) continue;
        ids.push_back(row->ItemId);
        counts.push_back(row->ItemNum);
        if (row->TaskType != MISSION_DAY) continue;
        ids.insert(ids.end(), {ItemConfManager::activityID, ItemConfManager::expID});
        counts.insert(counts.end(), {ACTIVITY_OF_A_TASK, ACTIVITY_OF_A_TASK});
        account.notes["activity"] = account.notes.value("activity", 0) + ACTIVITY_OF_A_TASK;
    }
    answer.set_activity(account.notes.value("activity", 0));
    if (ids.empty()) return MISS_DATA;
    account.GiveTogether(ids, counts,
                         request.missiontype() == MISSION_DAY ? "mission_day" : "mission");
    return SUCCESS;
}

Code ReceiveActivity(PlayerAccount& account, const Mission::ReceiveActivityRewardReq& request,
                     Mission::ReceiveActivityRewardRsp& answer) {
    std::vector<int> ids, counts;
    for (const Configs::TaskActivityAward* row : All<TaskActivityAwardManager>()) {
        if (row->ActivityType != request.missiontype() || !IsDue(account, *row)) continue;
        account.notes["activityToday"].push_back(row->Id);
        answer.add_activitys(row->Id);
        ids.push_back(row->ItemId);
        counts.push_back(row->ItemNum);
    }
    if (ids.empty()) return MISS_DATA;
    account.GiveTogether(ids, counts, "mission_activity");
    return SUCCESS;
}

Share::SignData& SignOf(PlayerAccount& account) {
    return *account.The<Activity::OpenSignRsp>().mutable_data();
}

Code OpenSign(PlayerAccount& account, const Activity::OpenSignReq&, Activity::OpenSignRsp& answer) {
    *answer.mutable_data() = SignOf(account);
    return SUCCESS;
}

Code GiveSignReward(PlayerAccount& account, int number) {
    const Configs::SevenSignConf* day = Row<SevenSignConfManager>(number);
    if (!day) return MISS_CONFIG;
    // For "seven_sign" the client also shows the equipment in a window of its own, as new.
    const Configs::ItemConf* const award = Row<ItemConfManager>(day->AwardId);
    const bool isOwned = award && With(account.Snapshot().mutable_equips(), award->Value);
    account.Give({day->AwardId}, {day->AwardCount}, isOwned ? "sign" : "seven_sign");
    return SUCCESS;
}

Code Sign(PlayerAccount& account, const Activity::SignReq&, Activity::SignRsp& answer) {
    Share::SignData& sign = SignOf(account);
    int day = sign.total();  // or the latest day that was missed
    while (day > 0 && sign.receive() >> (day - 1) & 1) --day;
    const Code code = day == 0 ? OPERATE_REPEAT : GiveSignReward(account, day);
    if (code == SUCCESS) sign.set_receive(sign.receive() | 1 << (day - 1));
    *answer.mutable_data() = sign;
    return code;
}

Code SignAgain(PlayerAccount& account, const Activity::DoubleSignRewardReq& request,
               Activity::DoubleSignRewardRsp& answer) {
    Share::SignData& sign = SignOf(account);
    *answer.mutable_data() = sign;
    if (sign.total() == 0 || !(sign.receive() >> (sign.total() - 1) & 1)) return LOCK;
    if (sign.isgetdouble()) return OPERATE_REPEAT;
    if (!account.TakeAdToken(request.adtoken())) return AD_VERIFY_FAIL;
    sign.set_isgetdouble(true);
    *answer.mutable_data() = sign;
    return GiveSignReward(account, sign.total());
}

// Gives a reward once. The caller fills in the response in any case, because the client uses it
// whatever the result code.
Code GivePlatformReward(PlayerAccount& account, bool wasGiven, int diamonds) {
    if (wasGiven) return OPERATE_REPEAT;
    account.Give({ItemConfManager::diamondID}, {diamonds}, "platform");
    return SUCCESS;
}

Code TiktokReward(PlayerAccount& account, const Activity::TiktokRewardReq&,
                  Activity::TiktokRewardRsp& answer) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    const bool wasGiven = player.isgettiktokreward();
    player.set_isgettiktokreward(true);
    answer.set_isgettiktokreward(true);
    return GivePlatformReward(account, wasGiven, Row<NormalConstParameterManager>(1)->TiktokPrice);
}

Code BilibiliReward(PlayerAccount& account, const Activity::BilibiliRewardReq& request,
                    Activity::BilibiliRewardRsp& answer) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    const Configs::NormalConstParameter& prices = *Row<NormalConstParameterManager>(1);
    const bool isSidebar = request.typ() == Share::REWARD_SIDEBAR;
    const bool wasGiven = isSidebar ? player.isgetbilibilireward1() : player.isgetbilibilireward2();
    isSidebar ? player.set_isgetbilibilireward1(true) : player.set_isgetbilibilireward2(true);
    answer.set_isgetbilibilireward1(true);
    return GivePlatformReward(account, wasGiven,
                              isSidebar ? prices.BilibiliPrice1 : prices.BilibiliPrice2);
}

}  // namespace

bool HasDueMission(PlayerAccount& account, int type) {
    const auto [since, claimed] = NotesOf(type);
    for (const Configs::Task* row : All<TaskManager>())
        if (row->TaskType == type && IsDue(Progress(account, *row, since, claimed), *row))
            return true;
    return First<TaskActivityAwardManager>([&](const Configs::TaskActivityAward& row) {
        return row.ActivityType == type && IsDue(account, row);
    });
}

// Sends the main mission that the lobby shows: the first that can be claimed, else the first
// unfinished one.
void Rules::TellLeadMission(PlayerAccount& account) {
    const auto [since, claimed] = NotesOf(MISSION_MAIN);
    Mission::NotifyLeadMission push;  // empty when all are claimed
    for (const Configs::Task* row : All<TaskManager>()) {
        if (row->TaskType != MISSION_MAIN) continue;
        const Share::MissionItem mission = Progress(account, *row, since, claimed);
        if (IsDue(mission, *row) || (!mission.get() && !push.has_mission()))
            *push.mutable_mission() = mission;
        if (IsDue(mission, *row)) break;
    }
    const std::string state = push.SerializeAsString();
    if (std::exchange(account.leadMission, state) != state) account.Notify(push);
}

// Sends the state of the sign-in. Before this, the lobby does not show its button.
void Rules::TellSign(PlayerAccount& account) {
    if (account.knowsSign || !IsOpen(account, Configs::FunctionMark::SevenSign)) return;
    account.knowsSign = true;
    Activity::NotifySignData push;
    *push.mutable_data() = SignOf(account);
    account.Notify(push);
}

void Rules::AddMissions() {
    On(GetMissions);
    On(ReceiveMission);
    On(ReceiveActivity);
    On(OpenSign);
    On(Sign);
    On(SignAgain);
    On(TiktokReward);
    On(BilibiliReward);
}

}  // namespace server
