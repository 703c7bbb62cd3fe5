// Tasks: the one that the lobby shows, and those of the kind that was fetched last.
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

    std::optional<Share::MissionItem> leadMission;  // none: all are done
    std::optional<MissionType> listed;              // the kind that was fetched last
    std::vector<Share::MissionItem> missionItems;
    int activity = 0;                     // points earned by them
    std::vector<int> receivedActivities;  // the rewards for those points that were taken

    void OnLogin() override;
    // Of several that are asked for, only the last one comes. When it is refused, the list before
    // it stays.
    void GetMissionList(MissionType type, std::function<void()> onRsp);
    // Mission 0: all that are due. The answer may be a refusal.
    void ReceiveMissionReward(
        MissionType type, int missionId,
        std::function<void(const Mission::ReceiveMissionRewardRsp&)> onRsp) const;
    void ReceiveActivityReward(MissionType type, std::function<void()> onRsp);

  private:
    void OnNotifyLeadMission(const Mission::NotifyLeadMission& push);

    int lastList_ = 0;
};
