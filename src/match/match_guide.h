// The interface to the guides of a new player's first matches and to the plots of story levels. The
// defaults apply to matches without a guide.
#pragma once

#include "core/pluggable.h"

class GuideBaseTask;
struct HitInfo;
namespace Configs {
enum class ViceControl : int;
}

class MatchGuide : public Pluggable<MatchGuide> {
  public:
    virtual ~MatchGuide() = default;

    // The guide of an early story level. TryAddLvGuide() is called when the match is prepared,
    // BattleEnd() when it ends.
    virtual void TryAddLvGuide() {}
    virtual void BattleEnd() {}
    virtual void CloseGuideTips() {}
    virtual bool IsInGuide_1() const { return false; }  // the player may not leave the match
    virtual bool IsInGuide_5() const { return false; }  // only smashes may return the serve
    virtual void OnIgnoredSwipe() {}  // a swipe was ignored because it was no smash
    virtual bool IsTimingTaught() const { return true; }  // the player knows about early swipes
    virtual bool GuideAwayScoreIsAdd() const { return false; }  // the opponent gets no points
    virtual void GuideHitHandling(HitInfo&) {}                  // may change the opponent's hit

    // The step-by-step tutorial before the first level.
    virtual bool IsInGuide() const { return false; }  // the player has not finished it yet
    virtual void LoadGuide() {}                       // starts with the first step
    virtual int CurGuideId() const { return 0; }
    virtual GuideBaseTask* CurGuideTask() const { return nullptr; }

    // Called at moments of a story level where its plot may continue. The meaning of the parameter
    // depends on the moment, for example the player's score.
    virtual void TriggerPlot(Configs::ViceControl, int /*parameter*/) {}
};
