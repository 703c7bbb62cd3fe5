// Decides which signs appear above the players and the shuttle during a rally: the names of shots,
// mistakes, and where the shuttle has landed.
#pragma once

#include <optional>

#include "engine/tasks/life.h"
#include "match/records/shot_type.h"

class RVGameLogic;
struct FinishState;
struct HitInfo;
enum class LostBy;
enum class ShowImgType;

// Returns the sign that names this mistake of the player. The score board uses the same words.
ShowImgType SignOf(LostBy mistake);

class RallySigns : public engine::Owner {
  public:
    explicit RallySigns(RVGameLogic& logic);

    void OnReady();
    // Shows a sign if a lesson or drill teaches swipes in the opposite direction. Shots in the
    // wrong direction don't count there, even if they win the rally.
    void OnSwipe(ShotType shot);
    // Shows the name of the shot, or why it went wrong.
    void OnHit(const HitInfo& hitInfo);
    void OnFallNet();
    void OnSingleFinish(const FinishState& finishState);

    // Returns whether a sign explains the player's mistake by a swipe at the wrong time or in the
    // wrong direction. Other hints would contradict it. Can be called before OnSingleFinish() shows
    // the sign for a late swipe.
    bool IsExplainedBySign(bool isOwnHit) const {
        return isMistakeExplained_ || isWrongDirection_ || (!isOwnHit && IsSwipeTooLate());
    }

  private:
    void OnSwipeFail(LostBy mistake);
    void ShowShotName(const HitInfo& hitInfo) const;
    void ShowLanding(const FinishState& finishState) const;
    void ShowMistake(const FinishState& finishState) const;
    // Returns whether the player's last swipe came after the shuttle had become too low to hit. The
    // planned shot then still waits when the shuttle has landed.
    bool IsSwipeTooLate() const;

    const RVGameLogic& logic_;
    // The logic frame of the last sign about a wrong swipe. Reset before the serve and by each hit.
    std::optional<int> lastTipFrame_;
    // A sign has explained a wrong swipe or an early hit. Reset before the serve and by each hit of
    // the opponent.
    bool isMistakeExplained_ = false;
    // OnSwipe() has shown a sign about the latest swipe. Reset like isMistakeExplained_.
    bool isWrongDirection_ = false;
};
