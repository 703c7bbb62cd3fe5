// Increases the weights of a robot's shots with each hit that the robot makes in a rally. The
// increase depends on whether the robot has fewer points than its opponent.
#pragma once

#include <map>
#include <span>

#include "match/tuning/actor_tuning.h"

class Actor;
class RVGameLogic;

class AINumericalCorrection {
  public:
    AINumericalCorrection(const Actor& actor, const RVGameLogic& gameLogic)
        : actor_(actor), gameLogic_(gameLogic) {}

    void OnReady();
    void OnSelfHit() { ++curHitCount; }
    // Increases the given weights and returns them.
    std::span<ShotWeight> WashWeight(std::span<ShotWeight> weights) const;

    int curHitCount = 0;

  private:
    const Actor& actor_;
    const RVGameLogic& gameLogic_;
    const std::map<ShotType, Fix64>* useAddRate_ = nullptr;
};
