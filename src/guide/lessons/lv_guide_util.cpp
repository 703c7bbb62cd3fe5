#include "guide/lessons/lv_guide_util.h"

#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "guide/lessons/lv_guide.h"
#include "guide/lessons/rv_guide_manager.h"
#include "match/battle_manager.h"

namespace {

// Returns the current story level, or 0 in other matches. Also checks isPVE, because the mode is
// MatchMode::Level even before the first match.
int StoryLevel() {
    const BattleLvData& levels = *Datas().battleLvData;
    return BattleManager::GetInstance().Plan().mode == MatchMode::Level && levels.isPVE
               ? levels.curLvId
               : 0;
}

constexpr int SmashLevel = 5;  // the level whose guide explains smashes

struct GuidedLevel {
    int level;
    std::unique_ptr<LvGuideBase> (*make)();
    bool isForgiving;  // true: the opponent can't score
};
constexpr GuidedLevel Levels[] = {{1, MakeServeGuide, true},  {2, MakeDirectionGuide, true},
                                  {3, MakeLengthGuide, true}, {SmashLevel, MakeSmashGuide, true},
                                  {6, MakeMoveGuide, true},   {11, MakeStaminaGuide, false}};

// Returns the guide of the current match from the list Levels, or null if this match has no guide.
const GuidedLevel* FindLevel() {
    const auto* const found = std::ranges::find(Levels, StoryLevel(), &GuidedLevel::level);
    return found == std::end(Levels) ? nullptr : found;
}

}  // namespace

LvGuideUtil::LvGuideUtil() = default;
LvGuideUtil::~LvGuideUtil() = default;

void LvGuideUtil::TryAddLvGuide() {
    curGuide_.reset();
    const GuidedLevel* const level = FindLevel();
    if (!level) return;
    curGuide_ = level->make();
    curGuide_->Install();
    curGuide_->Init();
}

void LvGuideUtil::BattleEnd() {
    curGuide_.reset();
    RVGuideManager::GetInstance().AllFinish();
}

void LvGuideUtil::CloseGuideTips() {
    UIGuideTips::Close();
}

bool LvGuideUtil::IsInGuide_1() const {
    return StoryLevel() == 1;
}
bool LvGuideUtil::IsInGuide_5() const {
    return StoryLevel() == SmashLevel;
}
bool LvGuideUtil::IsSwipeIgnored(bool isSmash) const {
    return isSmash ? AsksForSwipeUp() : IsInGuide_5();
}
void LvGuideUtil::OnIgnoredSwipe() {
    if (curGuide_) curGuide_->OnIgnoredSwipe();
}
bool LvGuideUtil::IsTimingTaught() const {
    return StoryLevel() == 0 || StoryLevel() >= SmashLevel;
}
bool LvGuideUtil::IsSmashWanted() const {
    return IsTimingTaught() || (!AsksForSwipeUp() && Datas().battleLvData->BestLv() >= SmashLevel);
}
bool LvGuideUtil::AsksForSwipeUp() const {
    return !IsTimingTaught() && curGuide_ && curGuide_->IsTeaching();
}

bool LvGuideUtil::IsShotTaught(ShotType shot) const {
    return curGuide_ && curGuide_->IsShotTaught(shot);
}

bool LvGuideUtil::GuideAwayScoreIsAdd() const {
    const GuidedLevel* const level = FindLevel();
    return level && level->isForgiving;
}

// Makes the opponent's shot higher, so that the player can smash it.
void LvGuideUtil::GuideHitHandling(HitInfo& hit) {
    hit.velocity = hit.velocity + Fix64_3(0, 10, 5);
}

bool LvGuideUtil::IsInGuide() const {
    return RVGuideManager::IsInGuide();
}
void LvGuideUtil::LoadGuide() {
    RVGuideManager::GetInstance().LoadGuide();
}
int LvGuideUtil::CurGuideId() const {
    return RVGuideManager::GetCurGuideId();
}
GuideBaseTask* LvGuideUtil::CurGuideTask() const {
    return RVGuideManager::GetInstance().CurTask();
}

void LvGuideUtil::TriggerPlot(Configs::ViceControl viceControl, int parameter) {
    if (StoryLevel() != 0) LvGuideBase::StartStory(viceControl, parameter);
}
