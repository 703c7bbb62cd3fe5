// Calculates the stamina that a hit costs: for the shot itself, and for the force of the shot that
// it returns.
#pragma once

#include "match/fix/fix64.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class ActorHPController {
  public:
    ActorHPController(Actor& actor, RVGameLogic& gameLogic)
        : actor_(actor), gameLogic_(gameLogic) {}

    // Subtracts the stamina for a hit that was just decided, and reports the hit.
    void OnHit(const HitInfo& info);

    int cumulativeCount = 0;  // hits since the last critical hit; raises the chance of the next

  private:
    Fix64 ReturnCost(const HitInfo& info, const HitInfo& incoming, const Actor& attacker);

    Actor& actor_;
    RVGameLogic& gameLogic_;
};

// Sends the analytics event of a hit or a miss.
void ReportHit(RVGameLogic& gameLogic, const Actor& actor, const HitInfo& info, Fix64 cost);
