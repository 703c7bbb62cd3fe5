// The stories that wait to be told. The server says which; what happens in the game starts them,
// each once in a run unless it is cut short.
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
    std::vector<int> triggerPlotIds;  // in the server's order

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    template <class Ids>
    void UpdatePlotIds(const Ids& ids) {
        SetPlotIds({ids.begin(), ids.end()});
    }

    // The first that belongs to a screen.
    bool TryGetTriggerPlotIdByInterfaceId(Configs::Interface interfaceId, int& triggerId) const;
    // Tells the story that waits for this, if there is one. What the number means depends on the
    // situation: a level, a chapter, points.
    bool TriggerPlot(Configs::ViceControl viceControl, int param);
    // The story was dropped before its end: TriggerPlot may start it again.
    void OnPlotDropped(int triggerId) { triggeredPlotIds_.erase(triggerId); }

    // The story was told.
    void ReqPlotEnd(int triggerId);
    // The same, once a coach has been chosen.
    void RegisterGuide7Event(int triggerId);

    static std::string GetHeadIcon(const std::string& path);

  private:
    void OnNotifyPlots(const Guide::NotifyPlots& push);
    void SetPlotIds(std::vector<int> ids);
    engine::Task<> EndPlot(int triggerId);
    void OnSelectCoachClose();

    std::map<Configs::Interface, std::vector<int>> triggerPlotIdsByInterface_;
    std::set<int> triggeredPlotIds_;
    std::set<int> told_;  // until the server knows: a list from before may still have them
    int currTriggerPlotId_ = -1;
};
