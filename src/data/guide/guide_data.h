// The guides that the player still has to complete in the lobby: forced ones, which the player must
// follow, and weak ones, which are optional.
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
    // Adds new guides. Guides that are not in the list stay.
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

    std::set<int> ended_;  // completed, but the server may still list them
};
