/*
 * Turns the ids of the timeline table into running cut-scenes. Templates are loaded once and kept
 * by timeline id, while every instance made from them is tracked by the id of its object. Callers
 * get that instance id in a callback and use it for all further calls. An instance leaves the map
 * when it is removed or, if ShowTimeline() started it, when it ends.
 */
#include "match_view/timelines/timeline_tools.h"

#include "config/tables/timeline.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "match_view/load_asset.h"

using engine::Log;
using engine::SceneObject;
using engine::TimelineDirector;

namespace {

// Takes the place of an instance id when there is no cut-scene.
constexpr int None = -1;

}  // namespace

TimelineTools& TimelineTools::Instance() {
    return engine::Engine::Part<TimelineTools>();
}

// For an unknown id or a template that is already loaded, done runs before this function returns.
// Callers must be ready for both orders.
void TimelineTools::GetTemplate(int timelineId, std::function<void(const Template&)> done) {
    const Configs::Timeline* row = TimelineManager::Get(timelineId);
    if (!row) {
        Log::Warning("Timeline", "TimelineTools: TimelineId {} does not exist", timelineId);
        return done(nullptr);
    }
    const auto pooled = timelinePool_.find(timelineId);
    if (pooled != timelinePool_.end()) return done(pooled->second);
    LoadAsset<engine::ViewTemplate>(
        this, row->Path, [this, timelineId, done = std::move(done)](const Template& scene) {
            // If two callers have requested the template at the same time, the first result is
            // kept.
            done(scene ? timelinePool_.try_emplace(timelineId, scene).first->second : nullptr);
        });
}

int TimelineTools::Show(const Template& scene) {
    if (!scene) return None;
    SceneObject& object = scene->Instantiate();
    auto* const director = object.GetInChildren<TimelineDirector>(true);
    if (!director) {
        // Without a director the instance could not be tracked or removed later, so it is
        // destroyed right away.
        object.Destroy();
        Log::Error("Timeline", "TimelineTools cannot find PlayableDirector");
        return None;
    }
    // Registered before any callback learns the id, so the callback can look up the director
    // immediately.
    timelins_[object.InstanceId()] = director;
    return object.InstanceId();
}

// Each call makes a new instance, even for a template in the pool, so the same cut-scene can exist
// several times under different ids.
void TimelineTools::LoadTimeline(int timelineId, Loaded callback) {
    GetTemplate(timelineId, [this, callback = std::move(callback)](const Template& scene) {
        const int instanceId = Show(scene);
        if (callback) callback(instanceId);
    });
}

void TimelineTools::PreLoadTimeline(int timelineId, std::function<void()> callback) {
    GetTemplate(timelineId, [callback = std::move(callback)](const Template&) {
        if (callback) callback();
    });
}

TimelineDirector* TimelineTools::GetTimelineController(int instanceId) const {
    const auto found = timelins_.find(instanceId);
    // An entry can outlast its director if that is destroyed elsewhere. It is then treated like an
    // unknown id.
    if (found != timelins_.end() && found->second) return found->second.Get();
    Log::Warning("Timeline", "timeline不存在或者已被销毁=>{}", instanceId);
    return nullptr;
}

void TimelineTools::RemoveTimeline(int instanceId) {
    const auto found = timelins_.find(instanceId);
    if (found == timelins_.end()) return;
    // Destroys the whole object of the director, whereas OnStopped() destroys only the component.
    if (found->second) found->second->Object().Destroy();
    timelins_.erase(found);
}

void TimelineTools::ShowTimeline(int timelineId, SceneObject& parent, Loaded callback) {
    // The parent is held by a reference that can be tested, because it may be destroyed while the
    // template loads.
    LoadTimeline(timelineId, [this, parent = engine::Ref(&parent),
                              callback = std::move(callback)](int instanceId) {
        if (instanceId == None) return;
        // The id is certain to be in the map, since Show() has just added it.
        const engine::Ref director = timelins_.at(instanceId);
        // With no parent left, the new instance is removed and the callback is not called.
        if (!parent) return RemoveTimeline(instanceId);
        SceneObject& object = director->Object();
        object.SetParent(parent.Get());
        // Local values are relative to the parent, so they are set after SetParent().
        object.Transform().SetLocalPosition({});
        object.Transform().SetLocalScale({1, 1, 1});
        // Connected before the start, so that even a very short cut-scene can't end unnoticed.
        director->stopped.Add(GetLife(), [this, instanceId] { OnStopped(instanceId); });
        callback ? callback(instanceId) : director->Play();
    });
}

// Destroys only the director at the end of a cut-scene, so that its objects stay in their last
// pose.
void TimelineTools::OnStopped(int instanceId) {
    // After RemoveTimeline() the id is gone, and no end is reported for it. Otherwise the entry is
    // erased before the event is sent, so listeners no longer find a director under this id.
    const auto found = timelins_.find(instanceId);
    if (found == timelins_.end()) return;
    if (found->second) found->second->Destroy();
    timelins_.erase(found);
    Dispatch(EventsDef::ON_TIMELINE_PLAY_END, instanceId);
}
