// The scripts that lead new players through their first matches, and the plots of story levels.
// Without them a match is an ordinary one.
#pragma once

#include "core/asked_of.h"

class GuideBaseTask;
struct HitInfo;
namespace Configs {
enum class ViceControl : int;
}

class MatchGuide : public AskedOf<MatchGuide> {
  public:
    virtual ~MatchGuide() = default;

    // The guide of an early story level, from the entry into its match to the end.
    virtual void TryAddLvGuide() {}
    virtual void BattleEnd() {}
    virtual void CloseGuideTips() {}
    virtual bool IsInGuide_1() const { return false; }          // the player may not leave
    virtual bool IsInGuide_5() const { return false; }          // only smashes return the serve
    virtual void OnIgnoredSwipe() {}                            // because it was no smash
    virtual bool IsTimingTaught() const { return true; }        // he knows that he may be too early
    virtual bool GuideAwayScoreIsAdd() const { return false; }  // true: they are not counted
    virtual void GuideHitHandling(HitInfo&) {}                  // may change the opponent's hit

    // The tutorial before the first level, which is played step by step.
    virtual bool IsInGuide() const { return false; }  // the player has not ended it yet
    virtual void LoadGuide() {}                       // from its first step
    virtual int CurGuideId() const { return 0; }
    virtual GuideBaseTask* CurGuideTask() const { return nullptr; }

    // A story level reached a place where its plot may go on; the number belongs to the place.
    virtual void TriggerPlot(Configs::ViceControl, int /*parameter*/) {}
};
