// A match without a window that also measures how its rallies go.
#pragma once

#include <algorithm>

#include "headless/headless_match.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

namespace dev {

class MeasuredMatch : public HeadlessMatch {
  public:
    static constexpr double FrameSeconds = 0.02;

    void OnShuttleHit(const HitInfo& hit) override {
        const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        if (lastHitFrame_ > 0) {
            flightFrames += logic.gameFrame - lastHitFrame_;
            ++flights;
        } else {
            serveFrame_ = logic.gameFrame;
            wasSmash_ = false;
        }
        lastHitFrame_ = logic.gameFrame;
        if (!logic.actorMgr.IsHomeField(hit.hitActorID)) return;
        ++shots;
        exhaustedShots += logic.actorMgr.GetHomeFieldActor()->props.IsExhausted();
        const bool isSmash = ShotTypeHelper::IsSmash(hit.shotType);
        shotsAfterSmash += wasSmash_;
        smashesAfterSmash += wasSmash_ && isSmash;
        wasSmash_ = isSmash;
    }
    void OnShuttleFinish(const FinishState&) override {
        const int frame = BattleManager::GetInstance().Logic()->gameFrame;
        longestRally = std::max(longestRally, frame - serveFrame_);
        lastHitFrame_ = 0;
    }

    // The sums of all matches so far, and the longest rally, in logic frames.
    int flights = 0, flightFrames = 0;  // from hit to hit
    int longestRally = 0;
    // The player's shots, and those after which the player has no stamina left.
    int shots = 0, exhaustedShots = 0;
    // The player's shots in the same rally after a smash of the player, and how many of these are
    // smashes again.
    int shotsAfterSmash = 0, smashesAfterSmash = 0;

  private:
    int lastHitFrame_ = 0;  // 0: the next hit is a serve
    int serveFrame_ = 0;
    bool wasSmash_ = false;  // the player's last shot in this rally was a smash
};

}  // namespace dev
