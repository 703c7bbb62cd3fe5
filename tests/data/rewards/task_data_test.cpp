/*
 * Checks the task module, which keeps one task list at a time, whether daily or weekly, in shared
 * fields. A test requests a list, hands over a response and checks the stored fields and the
 * callbacks that ran. An accepted list replaces the previous one, while a refusal or the response
 * to a superseded request changes nothing. The lead mission does not depend on these lists and
 * arrives as a notification after OnLogin().
 */
#include "data/rewards/task_data.h"

#include "core/events/reward_events.h"
#include "data/player_test.h"
#include "gameserver/mission.pb.h"

using CommonProtocol::Commonshare::MISSION_DAY;
using CommonProtocol::Commonshare::MISSION_WEEK;

namespace {

class TaskDataTest : public PlayerTest {};

TEST_F(TaskDataTest, StoresTheLastReceivedTaskList) {
    TaskData& tasks = *player.taskData;
    const auto fetch = [&](auto type, int mission, std::vector<int> received) {
        tasks.GetMissionList(type, [&] { log += "fetched "; });
        Mission::GetMissionListRsp response;
        response.add_missions()->set_id(mission);
        response.set_activity(mission);
        for (const int id : received) response.add_activitys(id);
        Receive(response);
    };
    fetch(MISSION_WEEK, 3, {7});
    fetch(MISSION_DAY, 4, {1, 2});
    EXPECT_EQ(TakeLog(), "fetched fetched ");
    // The daily list gives 4 + 4 = 8. Leftovers of the weekly list would give 7 or 6.
    EXPECT_EQ(tasks.missionItems.at(0).id + tasks.activity, 8);
    tasks.ReceiveActivityReward(MISSION_DAY, nullptr);
    Mission::ReceiveActivityRewardRsp taken;
    taken.add_activitys(2);
    taken.add_activitys(3);
    Receive(taken);
    // The list brought 1 and 2, the reward response 2 and 3. They are merged, and 2 is not
    // repeated.
    EXPECT_EQ(tasks.receivedActivities, (std::vector{1, 2, 3}));
    tasks.ReceiveMissionReward(MISSION_DAY, 4, nullptr);
    Mission::ReceiveMissionRewardRsp claimed;
    claimed.add_missions(4);
    Receive(claimed);
    EXPECT_FALSE(tasks.missionItems.at(0).get) << "only a new list replaces the old one";
}

TEST_F(TaskDataTest, RefusalKeepsThePreviousTaskList) {
    TaskData& tasks = *player.taskData;
    Mission::GetMissionListRsp response;
    response.add_missions()->set_id(4);
    response.add_activitys(2);
    tasks.GetMissionList(MISSION_DAY, nullptr);
    Receive(response);
    Run(0.1);
    Mission::GetMissionListRsp refusal;
    refusal.set_code(CommonProtocol::Commonerror::PARAM_INVALID);
    // A refused request still runs its callback, so that a waiting caller can go on.
    tasks.GetMissionList(MISSION_WEEK, [&] { log += "answered "; });
    Receive(refusal);
    EXPECT_EQ(TakeLog(), "answered ");
    // One mission and one received activity remain from the daily list.
    EXPECT_EQ(tasks.missionItems.size() + tasks.receivedActivities.size(), 2u);
    // The type must change together with the list, not when the weekly list is requested.
    EXPECT_EQ(tasks.listed, MISSION_DAY);
}

TEST_F(TaskDataTest, IgnoresTheResponseForAnEarlierTaskList) {
    TaskData& tasks = *player.taskData;
    tasks.GetMissionList(MISSION_WEEK, [&] { log += "week "; });
    // This request supersedes the weekly one, whose callback never runs. The first response below
    // is dropped and the second one is stored.
    tasks.GetMissionList(MISSION_DAY, [&] { log += "day "; });
    Mission::GetMissionListRsp response;
    Receive(response);
    Run(0.1);
    response.set_activity(4);
    Receive(response);
    EXPECT_EQ(TakeLog(), "day ");
    EXPECT_EQ(tasks.activity, 4);
}

TEST_F(TaskDataTest, LeadMissionComesFromTheLastNotification) {
    player.taskData->OnLogin();
    RecordEvent("lead", EventsDef::ON_RECEIVE_LEAD_MISSION);
    Mission::NotifyLeadMission push;
    push.mutable_mission()->set_id(12);
    Receive(push);
    EXPECT_EQ(player.taskData->leadMission->id, 12);
    EXPECT_EQ(TakeLog(), "lead ");
    Receive(Mission::NotifyLeadMission());
    // A notification without a mission means that the player has completed all of them.
    EXPECT_FALSE(player.taskData->leadMission);
}

}  // namespace
