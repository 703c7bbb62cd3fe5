// Shot weights that grow with every own hit of a point: one table for an attack, one for defence.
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
    // Changes the weights in place.
    std::span<ShotWeight> WashWeight(std::span<ShotWeight> weights) const;

    int curHitCount = 0;

  private:
    const Actor& actor_;
    const RVGameLogic& gameLogic_;
    const std::map<ShotType, Fix64>* useAddRate_ = nullptr;
};
