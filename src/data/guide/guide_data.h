// The guides in the lobby that the player has not completed yet. The player must follow forced
// guides; weak guides are optional.
#pragma once

#include <set>

#include "data/data_module.h"
#include "engine/tasks/task.h"

namespace Guide {
class NotifyGuides;
}

class GuideData : public DataModule {
  public:
    std::set<int> forceGuids, weakGuids;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // Adds the guides in this list. The others stay.
    template <class Ids>
    void SetGuidsData(const Ids& ids) {
        for (const int id : ids) Add(id);
    }
    bool HasGuide(int guideId) const {
        return forceGuids.contains(guideId) || weakGuids.contains(guideId);
    }
    void RemoveGuideData(int guideId);

    engine::Task<bool> StartGuideReq(int guideId);
    void EndGuideReq(int guideId);

  private:
    void OnNotifyGuides(const Guide::NotifyGuides& push);
    void Add(int guideId);
    engine::Task<> End(int guideId);

    std::set<int> ended_;  // completed guides about which the server may not know yet
};
