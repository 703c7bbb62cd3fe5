// Cut-scenes: templates with a timeline in them, by the ids of the table Timeline.
//
//   TimelineTools::Instance().LoadTimeline(1, [](int scene) {   // -1: there is none
//       if (auto* director = TimelineTools::Instance().GetTimelineController(scene))
//       director->Play();
//   });
//
// Whoever loaded one removes it when it has been seen. Its template stays, for the next time.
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
    // Calls back in any case.
    void PreLoadTimeline(int timelineId, std::function<void()> callback);
    engine::TimelineDirector* GetTimelineController(int instanceId) const;
    void RemoveTimeline(int instanceId);

    // Below that object. Without a callback it begins by itself. ON_TIMELINE_PLAY_END tells its
    // end.
    void ShowTimeline(int timelineId, engine::SceneObject& parent, Loaded callback = {});

  private:
    using Template = engine::AssetRef<engine::ViewTemplate>;

    // Null when it cannot be had.
    void GetTemplate(int timelineId, std::function<void(const Template&)> done);
    int Show(const Template& scene);
    void OnStopped(int instanceId);

    std::map<int, Template> timelinePool_;
    std::map<int, engine::Ref<engine::TimelineDirector>> timelins_;  // by the ids of their objects
};
