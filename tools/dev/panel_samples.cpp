/*
 * Collects samples of panels, pages and events in three lists and looks them up for the tool that
 * draws panels. Constructing a PanelSamples, PageSamples or Events object appends its entries, so
 * this must happen before a lookup. Separately, it prepares a player's account file in which
 * stories and guides no longer interrupt.
 */
#include "panel_samples.h"

#include <algorithm>
#include <stdexcept>

#include "config/tables/guide_step_group.h"
#include "config/tables/plot_trigger.h"
#include "gameserver/player.pb.h"
#include "lobby.h"
#include "local_server/content.h"
#include "local_server/player_account.h"
#include "local_server/tables.h"

namespace {

// The list is created at the first call, so constructors of static objects in other files can add
// to it in whatever order they run.
std::vector<dev::PanelSample>& RegisteredPanelSamples() {
    static std::vector<dev::PanelSample> samples;
    return samples;
}

std::vector<dev::PageSample>& RegisteredPageSamples() {
    static std::vector<dev::PageSample> samples;
    return samples;
}

std::vector<dev::Event>& RegisteredEvents() {
    static std::vector<dev::Event> events;
    return events;
}

}  // namespace

dev::PageSamples::PageSamples(std::initializer_list<PageSample> samples) {
    RegisteredPageSamples().insert(RegisteredPageSamples().end(), samples);
}
const std::vector<dev::PageSample>& dev::AllPageSamples() {
    return RegisteredPageSamples();
}

dev::Events::Events(std::initializer_list<Event> events) {
    RegisteredEvents().insert(RegisteredEvents().end(), events);
}
void dev::ShowEvent(const std::string& name) {
    const auto event = std::ranges::find(RegisteredEvents(), name, &Event::name);
    if (event == RegisteredEvents().end()) throw std::runtime_error("there is no event " + name);
    event->show();
}

dev::PanelSamples::PanelSamples(std::initializer_list<PanelSample> samples) {
    RegisteredPanelSamples().insert(RegisteredPanelSamples().end(), samples);
}

// The result points into the list, so registering more samples later can invalidate it.
const dev::PanelSample* dev::FindPanelSample(const PanelInfo& panel) {
    // Compares addresses, not names; if a panel has several samples, the first one registered
    // wins.
    for (const PanelSample& sample : RegisteredPanelSamples())
        if (&sample.panel() == &panel) return &sample;
    return nullptr;
}

std::string dev::SaveSamplePlayer(const std::string& name) {
    const std::string file = CopyAccount("tools/dev/samples/" + name + ".json");
    server::PlayerAccount player(server::InContent("server/game"), file);
    for (const Configs::PlotTrigger* story : server::Rows<PlotTriggerManager>())
        player.progress.endedStories.push_back(story->Id);
    // Guides that the sample player still has open stay open. With guides 1, 2 and 3 in the table
    // and 2 open, 1 and 3 are added as ended.
    const auto& openGuides = player.Snapshot().guides();
    for (const Configs::GuideStepGroup* guide : server::Rows<GuideStepGroupManager>())
        if (std::ranges::find(openGuides, guide->Id) == openGuides.end())
            player.progress.endedGuides.push_back(guide->Id);
    player.Save();
    return file;
}
