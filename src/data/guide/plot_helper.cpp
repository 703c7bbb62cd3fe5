#include "data/guide/plot_helper.h"

#include "config/tables/plot_trigger.h"
#include "core/app.h"
#include "data/guide/plot_data.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"

void PlotHelper::StartPlot(int triggerId) {
    const Configs::PlotTrigger* row = PlotTriggerManager::Get(triggerId);
    if (!row)
        return engine::Log::Warning("Plot", "story {} is not in the table PlotTrigger", triggerId);
    if (row->PlotId.empty()) return PlotEnd(triggerId);
    const bool isOfHome = row->InterfaceId != Configs::Interface::InterfaceId0;
    const auto show = [triggerId, isOfHome] {
        // If the player goes from the map to another tab, the home page is on top for one frame.
        // The story then waits until the player stays there.
        if (isOfHome && UIMgr::CurrentPage() != UIMain::Uid) return StartPlot(triggerId);
        UIStory::Show(triggerId);
    };
    App::Instance->uiQueueModule->AddViewToQueue(
        triggerId, show, isOfHome ? UIMain::Uid : UIQueueDefine::IMMEDIATE_OPEN_VIEW);
}

void PlotHelper::PlotEnd(int triggerId) {
    const Configs::PlotTrigger* row = PlotTriggerManager::Get(triggerId);
    PlotData& plots = *Datas().plotData;
    // The home page may have added the story to the queue a second time while it was shown.
    App::Instance->uiQueueModule->RemoveViewFromQueue(triggerId);
    if (row && row->EndGuide == Configs::EndGuide::EndGuideType7)
        plots.RegisterGuide7Event(triggerId);
    else
        plots.ReqPlotEnd(triggerId);
}
