// The stories that the player has not seen yet. The server sends this list. Events in the game
// start the stories. Until the logout, each story starts only once, unless it is interrupted.
//
//   Datas().plotData->TriggerPlot(ViceControl::ViceControlType7, levelId);
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"
#include "engine/tasks/task.h"

namespace Guide {
class NotifyPlots;
}

class PlotData : public DataModule {
  public:
    // The story about the first gift pack. At its end, it opens the panel with the gift.
    static constexpr int FirstGiftStory = 2004;

    std::vector<int> triggerPlotIds;  // IDs in the table PlotTrigger, in the server's order

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    template <class Ids>
    void UpdatePlotIds(const Ids& ids) {
        SetPlotIds({ids.begin(), ids.end()});
    }

    // Finds the first story that belongs to a screen, and stores it in triggerId. Returns false if
    // there is none. Leaves out the story of the first gift if the player wants no reminder today.
    bool TryGetTriggerPlotIdByInterfaceId(Configs::Interface interfaceId, int& triggerId) const;
    // Starts the first story that fits a situation and returns true, or returns false if there is
    // none. The meaning of `param` depends on the situation: it can be a level, a chapter or
    // points.
    bool TriggerPlot(Configs::ViceControl viceControl, int param);
    // Called when a story is interrupted. TriggerPlot() can then start it again.
    void OnPlotDropped(int triggerId) { triggeredPlotIds_.erase(triggerId); }

    // Notifies the server that the player has seen this story.
    void ReqPlotEnd(int triggerId);
    // Notifies the server that the player has seen this story, but only after they have chosen a
    // coach.
    void RegisterGuide7Event(int triggerId);

    static std::string GetHeadIcon(const std::string& path);

  private:
    void OnNotifyPlots(const Guide::NotifyPlots& push);
    void SetPlotIds(std::vector<int> ids);
    engine::Task<> EndPlot(int triggerId);
    void OnSelectCoachClose();

    std::map<Configs::Interface, std::vector<int>> triggerPlotIdsByInterface_;
    std::set<int> triggeredPlotIds_;
    std::set<int> reported_;  // stories that the player has seen; the server may not know this yet
    int currTriggerPlotId_ = -1;
};
