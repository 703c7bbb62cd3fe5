/*
 * Turns taps into analytics events. The constructor registers OnFrame for each update; it filters
 * by activity, interval and scene, then passes the tap position to Report. Report finds the node
 * there and sends its path and text with the screen size.
 */
#include "analytics/heat_map.h"

#include "analytics/tdb_event.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/scene/scene.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"

namespace analytics {
namespace {

// Recurses up to the root first, so the names come out from the root down, such as
// "Canvas->Menu->Play".
std::string PathOf(const engine::SceneObject& object) {
    const std::string name = object.Name();
    return object.Parent() ? PathOf(*object.Parent()) + "->" + name : name;
}

}  // namespace

HeatMap& HeatMap::Instance() {
    return engine::Engine::Part<HeatMap>();
}

HeatMap::HeatMap() {
    engine::During(engine::Phase::Update).Add(GetLife(), [this] { OnFrame(); });
}

void HeatMap::SetInterval(float seconds) {
    if (seconds > 0) interval_ = seconds;
}

void HeatMap::OnFrame() {
    if (!isActive || !engine::Input::MouseWentDown() || engine::Clock::Time() < nextTap_) return;
    const std::string& scene = engine::Scene::Active().Name();
    // A scene in both sets is ignored, because this check comes first.
    if (ignoreScenes.contains(scene)) return;
    if (!allowedScenes.empty() && !allowedScenes.contains(scene)) return;
    // The interval starts even if Report then finds no node. After a tap at 10.0, the next one
    // counts from 10.25 by default.
    nextTap_ = engine::Clock::Time() + interval_;
    Report(engine::Input::MousePosition());
}

void HeatMap::Report(engine::Vector2 position) {
    if (std::min(position.x, position.y) < 0) return;
    const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(position);
    // Without a hit there is no node to name, and front() below needs one.
    if (hits.empty()) return;
    const engine::SceneObject& target = *hits.front().object;
    const auto* text = target.Get<engine::Text>();
    TDBEvent::ReportEvent(HeatMapPoint::Name,
                          HeatMapPoint{.X = static_cast<int>(position.x),
                                       .Y = static_cast<int>(position.y),
                                       .PageName = engine::Scene::Active().Name(),
                                       .NodePath = PathOf(target),
                                       .NodeText = text ? text->text : "",
                                       .ScreenWidth = engine::Screen::Width(),
                                       .ScreenHeight = engine::Screen::Height()});
}

}  // namespace analytics
