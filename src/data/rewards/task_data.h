// The tasks: the one that the lobby shows, and the list that was received last.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "gameserver/share.pb.h"

namespace Mission {
class NotifyLeadMission;
class ReceiveMissionRewardRsp;
}  // namespace Mission

class TaskData : public DataModule {
  public:
    using MissionType = CommonProtocol::Commonshare::MissionType;

    std::optional<Share::MissionItem> leadMission;  // empty: all are completed
    std::optional<MissionType> listed;              // the type of the list below
    std::vector<Share::MissionItem> missionItems;
    int activity = 0;                     // points earned with these tasks
    std::vector<int> receivedActivities;  // IDs of the claimed rewards for these points

    void OnLogin() override;
    // Requests a list of tasks. If several lists are requested, only the last one is stored. If the
    // server refuses, the previous list stays.
    void GetMissionList(MissionType type, std::function<void()> onRsp);
    // Claims the reward of a task; 0 stands for all completed tasks. `onRsp` is also called after a
    // refusal.
    void ReceiveMissionReward(
        MissionType type, int missionId,
        std::function<void(const Mission::ReceiveMissionRewardRsp&)> onRsp) const;
    void ReceiveActivityReward(MissionType type, std::function<void()> onRsp);

  private:
    void OnNotifyLeadMission(const Mission::NotifyLeadMission& push);

    int lastList_ = 0;
};
