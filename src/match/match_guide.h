// The interface through which a match notifies the guides that teach new players, and the stories
// of levels, and asks for their special rules. Without an implementation, the defaults apply: there
// is no guide.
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

    // The guide of the first story levels. TryAddLvGuide() is called when a match is prepared,
    // BattleEnd() when it has ended.
    virtual void TryAddLvGuide() {}
    virtual void BattleEnd() {}
    virtual void CloseGuideTips() {}
    virtual bool IsInGuide_1() const { return false; }  // the player can't leave this match
    virtual bool IsInGuide_5() const {
        return false;
    }  // the player can only return the serve with a smash
    virtual void OnIgnoredSwipe() {
    }  // called after a swipe that was ignored because it was no smash
    virtual bool IsTimingTaught() const {
        return true;
    }  // the player has learnt that swipes can be too early
    virtual bool GuideAwayScoreIsAdd() const { return false; }  // true: the opponent gets no points
    virtual void GuideHitHandling(HitInfo&) {}                  // may change a hit of the opponent

    // The tutorial, which new players complete step by step before the first level.
    virtual bool IsInGuide() const { return false; }  // the player has not completed the tutorial
    virtual void LoadGuide() {}                       // starts the tutorial at its first step
    virtual int CurGuideId() const { return 0; }
    virtual GuideBaseTask* CurGuideTask() const { return nullptr; }

    // Called at certain moments of a story level, at which its story may continue. The meaning of
    // the parameter depends on the moment; it can be the player's score, for example.
    virtual void TriggerPlot(Configs::ViceControl, int /*parameter*/) {}
};
