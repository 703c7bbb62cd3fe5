/*
 * Stores the player's tasks as the server sends them. The lead mission arrives by push, which also
 * sets its red dot, while daily or weekly lists are requested and replace each other in the same
 * fields. Claiming a task's reward changes nothing here, but claiming an activity reward adds its
 * IDs to receivedActivities.
 */
#include "data/rewards/task_data.h"

#include <algorithm>

#include "config/tables/task.h"
#include "core/events/dispatch.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/ask_in_turn.h"
#include "gameserver/mission.h"
#include "gameserver/mission.pb.h"

static MissionItem FromServer(const Share::MissionItem& mission) {
    return {mission.id(), mission.do_(), mission.get()};
}

void TaskData::OnLogin() {
    ListenToServer(&TaskData::OnNotifyLeadMission);
}

void TaskData::OnNotifyLeadMission(const Mission::NotifyLeadMission& push) {
    // A push without a mission empties leadMission, and IsLeadMissionDone then returns false,
    // which is sent to the red dot.
    leadMission = push.has_mission() ? std::optional(FromServer(push.mission())) : std::nullopt;
    Dispatch(EventsDef::ON_REDPOINT_SET, RedPointConst::taskMain, IsLeadMissionDone());
    Dispatch(EventsDef::ON_RECEIVE_LEAD_MISSION);
}

bool TaskData::IsLeadMissionDone() const {
    const Configs::Task* const task = leadMission ? TaskManager::Get(leadMission->id) : nullptr;
    // A mission without a row in the config table is never done. With a StatisticsNum of 5,
    // progress 4 is not enough and 5 is.
    return task && leadMission->do_ >= task->StatisticsNum;
}

void TaskData::GetMissionList(MissionType type, std::function<void()> onRsp) {
    AskInTurn<Mission::GetMissionListRsp>(
        GetLife(), [type] { return Server().Mission().GetMissionList(type); },
        [this, type, onRsp, number = ++lastList_](const Mission::GetMissionListRsp& response) {
            // If two lists are requested as numbers 1 and 2, response 1 is dropped and its `onRsp`
            // is not called.
            if (number != lastList_) return;  // the player has opened another list
            if (response.code() == Code{}) {
                listed = type;
                missionItems.clear();
                for (const auto& mission : response.missions())
                    missionItems.push_back(FromServer(mission));
                activity = response.activity();
                receivedActivities.assign(response.activitys().begin(), response.activitys().end());
            }
            if (onRsp) onRsp();
        });
}

void TaskData::ReceiveMissionReward(
    MissionType type, int missionId,
    std::function<void(const Mission::ReceiveMissionRewardRsp&)> onRsp) const {
    AskForAnyResponse(Server().Mission().ReceiveMissionReward(type, missionId), std::move(onRsp));
}

void TaskData::ReceiveActivityReward(MissionType type, std::function<void()> onRsp) {
    AskForAnyResponse(Server().Mission().ReceiveActivityReward(type),
                      [this, onRsp](const Mission::ReceiveActivityRewardRsp& response) {
                          // Adds only IDs that are not stored yet, so it doesn't matter whether
                          // the response repeats old ones.
                          for (const int id : response.activitys())
                              if (std::ranges::count(receivedActivities, id) == 0)
                                  receivedActivities.push_back(id);
                          if (onRsp) onRsp();
                      });
}
