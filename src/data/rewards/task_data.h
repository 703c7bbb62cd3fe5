// The player's tasks: the lead mission, which the lobby shows, and the list of daily or weekly
// tasks that was received last.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"

namespace CommonProtocol::Commonshare {
enum MissionType : int;
}
namespace Mission {
class NotifyLeadMission;
class ReceiveMissionRewardRsp;
}  // namespace Mission

struct MissionItem {
    int id = 0;
    int do_ = 0;       // the player's progress; `do` would be a keyword
    bool get = false;  // the player has claimed the reward
};

class TaskData : public DataModule {
  public:
    using MissionType = CommonProtocol::Commonshare::MissionType;

    std::optional<MissionItem> leadMission;  // empty if all lead missions are completed
    std::optional<MissionType> listed;       // the type of the tasks in missionItems
    std::vector<MissionItem> missionItems;
    int activity = 0;  // the points that the player has earned with these tasks
    // The player gets rewards for a certain number of points. These are the IDs of the claimed
    // ones.
    std::vector<int> receivedActivities;

    void OnLogin() override;
    // Returns whether the player can claim the reward of the lead mission.
    bool IsLeadMissionDone() const;
    // Requests a list of tasks. If several lists are requested in a row, only the last one is
    // stored. If the server refuses, the previous list stays.
    void GetMissionList(MissionType type, std::function<void()> onRsp);
    // Claims the reward of a task. ID 0 stands for all completed tasks. Calls `onRsp` with every
    // response, even a refusal. `missionItems` stays as it is until the list is requested again.
    void ReceiveMissionReward(
        MissionType type, int missionId,
        std::function<void(const Mission::ReceiveMissionRewardRsp&)> onRsp) const;
    void ReceiveActivityReward(MissionType type, std::function<void()> onRsp);

  private:
    void OnNotifyLeadMission(const Mission::NotifyLeadMission& push);

    int lastList_ = 0;
};
