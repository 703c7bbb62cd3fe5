// The steps of the tutorial match, and which guide consists of which steps.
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
    // Empty: the step begins at once.
    std::vector<EventId> startEventIds;
    GuideStepType stepType = GuideStepType::ServeTip;
    // ON_CONFIG_INIT_FINISH is never sent in a match. Steps that have it end when the player has
    // done the task.
    EventId finishEventId = EventsDef::ON_CONFIG_INIT_FINISH;
    std::string_view tipContent, tipTitle;
    // An area to hit (see BadmintonViewConfig) or a ShotType, and how often.
    int intParam = 0, intParam2 = 0, intParam3 = 0;
};

struct GuideStepMapping {
    int GuideId = 0;
    GuideType guideType = GuideType::None;
    std::vector<int> StepIds;
};

struct RVGuideConfig {
    // Returns the steps in order, or an empty list if the guide does not exist.
    static std::vector<const RVGuideStepConfig*> GetGuideSteps(int guideId);
    static GuideStepMapping GetGuideCfg(int guideId);
    // Returns null if there is no such step.
    static const RVGuideStepConfig* GetGuideStepConfig(int id);
};
