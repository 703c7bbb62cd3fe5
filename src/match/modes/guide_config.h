// The script of the tutorial that is played in a match: its steps, and which guide takes which.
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
    // None: the step begins at once.
    std::vector<EventId> startEventIds;
    GuideStepType stepType = GuideStepType::ServeTip;
    // ON_CONFIG_INIT_FINISH never comes in a match: such a step ends by what the player does.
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
    // In their order; none for a guide that is not known.
    static std::vector<const RVGuideStepConfig*> GetGuideSteps(int guideId);
    static GuideStepMapping GetGuideCfg(int guideId);
    // Null when there is none.
    static const RVGuideStepConfig* GetGuideStepConfig(int id);
};
