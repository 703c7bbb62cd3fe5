/*
 * Keeps the tutorial's steps and guides in two constant tables and finds them by ID.
 * GetGuideSteps() combines both: it gets the guide from GetGuideCfg(), then looks up each of its
 * step IDs with GetGuideStepConfig(). Steps are returned as pointers into the table, which stay
 * valid until the program ends, while a guide is returned as a copy.
 */
#include "match/modes/guide_config.h"

#include "core/events/app_events.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"

namespace {

using enum GuideStepType;
using namespace EventsDef;

constexpr std::string_view Coach = "林澄";

// The values follow the order of the fields in RVGuideStepConfig. Step 6, for example, waits for
// ON_GUIDE_GAME_START and asks for two hits in area 16. Step 7 has no start event, so it begins
// immediately, and asks for shot type 1 three times.
const RVGuideStepConfig Steps[] = {
    {1,
     {ON_GAME_START},
     ServeTip,
     ON_AWAY_HIT_ON_NET,
     "发球的操作很简单\n只需向上划动屏幕即可。划动的长短直接关联着球飞出的远近。",
     Coach},
    {2,
     {ON_HOME_HIT_ON_NET},
     OnlyTip,
     ON_GUIDE_FINISH,
     "在游戏当中，当球过来时角色会自动移动，同时也能通过点击屏幕让角色在球场上移动。",
     Coach},
    {3,
     {ON_AWAY_HIT_ON_NET},
     OnlyTip,
     ON_GUIDE_FINISH,
     "当对手把球击过来时，向上滑动屏幕就能打回去，球会朝着滑动方向飞去。"
     "滑动速度越快力量就越大，试试吧~",
     Coach},
    {4,
     {ON_AWAY_HIT_ON_NET},
     OnlyTip,
     ON_GUIDE_FINISH,
     "当球的高度足够时，向下滑动屏幕就能扣球啦。手指速度越快扣杀力量就越大，运用得能直接得分哦~",
     Coach},
    {5,
     {ON_AWAY_HIT_ON_NET},
     OnlyTip,
     ON_GUIDE_FINISH,
     "当对手击球过来，滑动短一些就能打出吊球了，球会轻盈地越过网前，不妨尝试一下~",
     Coach},
    {6, {ON_GUIDE_GAME_START}, Shot2Target, ON_CONFIG_INIT_FINISH, "", "", 16, 2},
    {7, {}, GuideStepType::ShotType, ON_CONFIG_INIT_FINISH, "", "", 1, 3},
    {8,
     {ON_GUIDE_GAME_START},
     SlideUI,
     ON_GUIDE_FINISH,
     "欢迎来到《Plumora》，让我们学习如何击球",
     "向上滑动屏幕"},
    {9, {}, SlideUI, ON_GUIDE_FINISH, "向上滑动屏幕击球"},
    {10, {}, SlideUI, ON_GUIDE_FINISH, "向斜前方滑动发球", "", 1},
    {11, {ON_GAME_START}, SlideUI, ON_GUIDE_FINISH, "向斜前方滑动发球", "", 1},
    {12, {}, SlideUI, ON_GUIDE_FINISH, "向斜前方滑动发球", "", 1},
    {13, {ON_GAME_START}, Serve, ON_CONFIG_INIT_FINISH, "", "", 16, 2, 1},
    {14, {ON_GAME_START}, Guide_2, ON_CONFIG_INIT_FINISH, "", "", 0, 2, 2},
    {15, {ON_GAME_START}, Guide_3, ON_CONFIG_INIT_FINISH, "", "", 16, 2, 3},
    {90, {ON_GAME_START}, Guide_90, ON_CONFIG_INIT_FINISH, "", "", 16, 2, 1},
};

// PlanTutorial() accepts only guides that are listed here with the type GuideGame.
const GuideStepMapping Guides[] = {{1001, GuideType::GuideGame, {90}}};

}  // namespace

const RVGuideStepConfig* RVGuideConfig::GetGuideStepConfig(int id) {
    const auto found = std::ranges::find(Steps, id, &RVGuideStepConfig::id);
    return found == std::end(Steps) ? nullptr : found;
}

// For an unknown ID, the result has the type None and no steps, so callers can check guideType.
GuideStepMapping RVGuideConfig::GetGuideCfg(int guideId) {
    const auto found = std::ranges::find(Guides, guideId, &GuideStepMapping::GuideId);
    return found == std::end(Guides) ? GuideStepMapping() : *found;
}

std::vector<const RVGuideStepConfig*> RVGuideConfig::GetGuideSteps(int guideId) {
    std::vector<const RVGuideStepConfig*> steps;
    // The loop keeps the returned guide alive until it ends, because it uses a direct member of
    // it. Step IDs without a row are left out, so the list contains no null pointers but can be
    // shorter than StepIds. Guide 1001 gives one pointer, to step 90.
    for (const int id : GetGuideCfg(guideId).StepIds)
        if (const RVGuideStepConfig* step = GetGuideStepConfig(id)) steps.push_back(step);
    return steps;
}
