// Calculates how much stamina a hit costs the actor. This depends on the type of shot, and on how
// much the opponent's power exceeds the actor's endurance.
#pragma once

#include "match/fix/fix64.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class ActorHPController {
  public:
    ActorHPController(Actor& actor, RVGameLogic& gameLogic)
        : actor_(actor), gameLogic_(gameLogic) {}

    // Subtracts the stamina that this hit costs, and sends its analytics event. Called when the
    // actor decides to hit.
    void OnHit(const HitInfo& info);

    // The returns since the last critical hit. Each return makes the next critical hit more likely.
    int cumulativeCount = 0;

  private:
    Fix64 ReturnCost(const HitInfo& info, const HitInfo& incoming, const Actor& attacker);

    Actor& actor_;
    RVGameLogic& gameLogic_;
};

// Sends the analytics event for a hit or a miss. `cost` is the stamina that the actor has lost.
void ReportHit(RVGameLogic& gameLogic, const Actor& actor, const HitInfo& info, Fix64 cost);
