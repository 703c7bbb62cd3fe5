// The interface between a match and its guide. A guide teaches the player during the match or tells
// a story. The match notifies the guide of events and asks it for special rules. If no class
// implements this interface, the defaults below apply, and matches have no guide.
#pragma once

#include "core/pluggable.h"
#include "match/records/shot_type.h"

class GuideBaseTask;
struct HitInfo;
namespace Configs {
enum class ViceControl : int;
}

class MatchGuide : public Pluggable<MatchGuide> {
  public:
    virtual ~MatchGuide() = default;

    // The guide of a story level. TryAddLvGuide() is called when a match is prepared, and
    // BattleEnd() when the match has ended.
    virtual void TryAddLvGuide() {}
    virtual void BattleEnd() {}
    virtual void CloseGuideTips() {}
    virtual bool IsInGuide_1() const { return false; }  // the player can't leave this match
    // Returns whether the player may only smash. Serves are still possible.
    virtual bool IsInGuide_5() const { return false; }
    // Returns whether swipes down, or all others, are ignored because a hint asks for the opposite.
    // The match then calls OnIgnoredSwipe().
    virtual bool IsSwipeIgnored(bool isSmash) const { return !isSmash && IsInGuide_5(); }
    virtual void OnIgnoredSwipe() {}
    // Returns whether swipes at the wrong time are punished. The first levels don't punish them,
    // because the player is still learning to swipe.
    virtual bool IsTimingTaught() const { return true; }
    // Returns false while the player has not reached the lesson on smashes, or a hint of the first
    // levels asks for a swipe up. The smash ring then stays hidden.
    virtual bool IsSmashWanted() const { return true; }
    // Returns whether the player is learning this type of shot now. These shots always cross the
    // net and land inside, so that players who do what a hint shows succeed. Only serves to the
    // wrong side still go out.
    virtual bool IsShotTaught(ShotType) const { return false; }
    virtual bool GuideAwayScoreIsAdd() const { return false; }  // true: the opponent gets no points
    virtual void GuideHitHandling(HitInfo&) {}                  // may change a hit of the opponent

    // The tutorial, which new players complete step by step before the first level.
    virtual bool IsInGuide() const { return false; }  // the player has not completed the tutorial
    virtual void LoadGuide() {}                       // starts the tutorial at its first step
    virtual int CurGuideId() const { return 0; }
    virtual GuideBaseTask* CurGuideTask() const { return nullptr; }

    // Called at certain moments of a story level, so that the next part of its story can start. The
    // meaning of the parameter depends on the moment: it can be the player's score, for example.
    virtual void TriggerPlot(Configs::ViceControl, int /*parameter*/) {}
};
