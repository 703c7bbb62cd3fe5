// Loads and plays cut-scenes. These are templates that contain a timeline. The table Timeline lists
// them with their ids.
//
//   TimelineTools::Instance().LoadTimeline(1, [](int scene) {  // -1: it could not be loaded
//       if (auto* director = TimelineTools::Instance().GetTimelineController(scene))
//           director->Play();
//   });
//
// Call RemoveTimeline() when the cut-scene is over. The template stays loaded for the next time.
#pragma once

#include <functional>
#include <map>

#include "engine/anim/timeline_director.h"
#include "engine/scene/template.h"

class TimelineTools : public engine::Owner {
  public:
    using Loaded = std::function<void(int instanceId)>;

    static TimelineTools& Instance();

    void LoadTimeline(int timelineId, Loaded callback);
    // Loads only the template. Calls back even if that fails.
    void PreLoadTimeline(int timelineId, std::function<void()> callback);
    engine::TimelineDirector* GetTimelineController(int instanceId) const;
    void RemoveTimeline(int instanceId);

    // Adds a cut-scene to a parent node. If there is a callback, the callback has to start the
    // cut-scene. Otherwise it starts at once. ON_TIMELINE_PLAY_END is sent when it ends. If the
    // cut-scene can't be loaded, nothing is called.
    void ShowTimeline(int timelineId, engine::SceneObject& parent, Loaded callback = {});

  private:
    using Template = engine::AssetRef<engine::ViewTemplate>;

    // Passes null if the template can't be loaded.
    void GetTemplate(int timelineId, std::function<void(const Template&)> done);
    int Show(const Template& scene);
    void OnStopped(int instanceId);

    std::map<int, Template> timelinePool_;
    std::map<int, engine::Ref<engine::TimelineDirector>> timelins_;  // by instance id
};
