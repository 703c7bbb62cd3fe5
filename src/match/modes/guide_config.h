// The steps of the tutorial match, and the guides to which they belong. A guide is a sequence of
// steps.
#pragma once

#include <string_view>
#include <vector>

#include "core/events/app_events.h"

enum class GuideStepType {
    ServeTip,
    OnlyTip,
    UI,
    Shot2Target,
    ShotType,
    SlideUI,
    Serve,
    Guide_2,
    Guide_3,
    Guide_90
};
enum class GuideType { None, GuideGame, Normal };

struct RVGuideStepConfig {
    int id = 0;
    // The events that start this step. If there are none, the step starts immediately.
    std::vector<EventId> startEventIds;
    GuideStepType stepType = GuideStepType::ServeTip;
    // The event that ends this step. The default event is never sent during a match: the step then
    // ends when the player has completed its task.
    EventId finishEventId = EventsDef::ON_CONFIG_INIT_FINISH;
    std::string_view tipContent, tipTitle;
    // What the player has to do in this step. intParam is the area to hit (see BadmintonViewConfig)
    // or the ShotType to play, intParam2 is how often. intParam3 is not used.
    int intParam = 0, intParam2 = 0, intParam3 = 0;
};

struct GuideStepMapping {
    int GuideId = 0;
    GuideType guideType = GuideType::None;
    std::vector<int> StepIds;
};

struct RVGuideConfig {
    // Returns the steps of a guide in order, or an empty list if there is no such guide.
    static std::vector<const RVGuideStepConfig*> GetGuideSteps(int guideId);
    static GuideStepMapping GetGuideCfg(int guideId);
    // Returns null if there is no such step.
    static const RVGuideStepConfig* GetGuideStepConfig(int id);
};
