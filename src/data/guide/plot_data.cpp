/*
 * Keeps the server's list of unseen stories, starts the one that fits a situation and reports its
 * end. Each new list goes through SetPlotIds(), which drops stories already reported and rebuilds
 * the index by screen. TriggerPlot() hands a story to PlotHelper, whose PlotEnd() comes back
 * through ReqPlotEnd(), either directly or after the coach panel has closed. The response to that
 * report brings the next list and the events that let the lobby go on.
 */
#include "data/guide/plot_data.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "config/tables/plot_trigger.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/utils/ui_const.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_helper.h"
#include "data/item_helper.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "ui/framework/turns.h"

using Configs::PlotTrigger, Configs::ViceControl;
using engine::Log;

namespace {

bool Fits(const PlotTrigger& row, ViceControl situation, int param) {
    if (row.ViceControl != situation) return false;
    switch (situation) {
        case ViceControl::ViceControlType6:
        case ViceControl::ViceControlType7:
        case ViceControl::ViceControlType8:
        case ViceControl::ViceControlType9:
        case ViceControl::ViceControlType11:
            return row.ViceControlNum == param;
        case ViceControl::ViceControlType10:
            // Ignores param: the row names a guide, and the story fits once that guide is in
            // neither set of GuideData.
            return !Datas().guideData->HasGuide(row.ViceControlNum);
        case ViceControl::ViceControlType12:
            return true;
        case ViceControl::ViceControlType13:
            // Only the first number of the row is compared. The check for an empty list must come
            // first, because the index 0 would be out of range.
            return !row.ControlNum.empty() && row.ControlNum[0] == param;
        default:
            return false;
    }
}

}  // namespace

void PlotData::OnLogin() {
    ListenToServer(&PlotData::OnNotifyPlots);
}

void PlotData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    UpdatePlotIds(snapshot.plots());
}

void PlotData::OnNotifyPlots(const Guide::NotifyPlots& push) {
    UpdatePlotIds(push.plots());
}

void PlotData::SetPlotIds(std::vector<int> ids) {
    // A list sent before the server handled a report can still contain the story, which would
    // otherwise come back.
    std::erase_if(ids, [this](int id) { return reported_.contains(id); });
    triggerPlotIds = std::move(ids);
    // The index is rebuilt from nothing, so stories that left the list leave it too. Within a
    // screen, the server's order is kept.
    triggerPlotIdsByInterface_.clear();
    for (const int id : triggerPlotIds) {
        if (const PlotTrigger* row = PlotTriggerManager::Get(id))
            triggerPlotIdsByInterface_[row->InterfaceId].push_back(id);
        else
            Log::Warning("Plot", "story {} is not in the table PlotTrigger", id);
    }
    if (!triggerPlotIds.empty()) Dispatch(EventsDef::ON_ALL_STORY_RECORD_REFRESH);
}

bool PlotData::TryGetTriggerPlotIdByInterfaceId(Configs::Interface interfaceId,
                                                int& triggerId) const {
    triggerId = 0;
    const auto stories = triggerPlotIdsByInterface_.find(interfaceId);
    if (stories == triggerPlotIdsByInterface_.end()) return false;
    const bool isGiftMuted = ItemHelper::IsFirstGiftTodayToggle();
    // With the stories 2004 and 2010 on a screen and the gift muted, this finds 2010. With 2004
    // alone it finds nothing, so triggerId stays 0 and the result is false.
    const auto next = std::ranges::find_if(
        stories->second, [=](int id) { return id != FirstGiftStory || !isGiftMuted; });
    if (next != stories->second.end()) triggerId = *next;
    return triggerId != 0;
}

bool PlotData::TriggerPlot(ViceControl viceControl, int param) {
    Log::Warning("Plot", "TriggerPlot:viceControl = {}   param = {}", static_cast<int>(viceControl),
                 param);
    Log::Warning("Plot", "TriggerPlot:triggerPlotIds = {}", fmt::join(triggerPlotIds, ","));
    const auto id = std::ranges::find_if(triggerPlotIds, [&](int id) {
        const PlotTrigger* row = PlotTriggerManager::Get(id);
        return row && Fits(*row, viceControl, param);
    });
    // The ID is noted before the story starts, so a second trigger during the story returns false.
    // The end test must come first, since *id is not valid without a match.
    if (id == triggerPlotIds.end() || !triggeredPlotIds_.insert(*id).second) return false;
    // A story without a PlotId ends right here, which can replace triggerPlotIds and invalidate
    // the iterator id. Don't use id after this call.
    PlotHelper::StartPlot(*id);
    return true;
}

void PlotData::ReqPlotEnd(int triggerId) {
    engine::Detach(EndPlot(triggerId), "PlotData", GetLife());
}

engine::Task<> PlotData::EndPlot(int triggerId) {
    reported_.insert(triggerId);
    // Filters a copy of the current list through reported_, so the story disappears before the
    // server answers.
    SetPlotIds(triggerPlotIds);
    // The response may start the next story, so other notices wait for it.
    const Turns::Turn next = Turns::ExpectPanel();
    const auto response = co_await Server().Guide().PlotEndAsync(triggerId);
    if (!response.IsSuccess) co_return;
    // If the server refuses, the response contains no list of stories, so the current list stays.
    if (response.Result.code() == Code{}) {
        // Erased before the update, so that the server's new list is taken as it is. After a
        // refusal or a failed request the ID stays, and the story remains hidden.
        reported_.erase(triggerId);
        UpdatePlotIds(response.Result.plots());
    }
    Dispatch(EventsDef::ON_STORY_FINISH, triggerId);
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
}

void PlotData::RegisterGuide7Event(int triggerId) {
    currTriggerPlotId_ = triggerId;
    Events().Register(EventsDef::ON_SELECT_COACH_UI_CLOSE, this, &PlotData::OnSelectCoachClose);
}

void PlotData::OnSelectCoachClose() {
    // Resets the field to -1 while passing on the old ID, so no finished story stays behind in it.
    ReqPlotEnd(std::exchange(currTriggerPlotId_, -1));
    Events().Unregister(EventsDef::ON_SELECT_COACH_UI_CLOSE, this, &PlotData::OnSelectCoachClose);
}

std::string PlotData::GetHeadIcon(const std::string& path) {
    return UIConst::TEXTURE_ROOT + "/ui_textures/robot_icon/" + path + ".png";
}
