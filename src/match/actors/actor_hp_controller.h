// What a hit costs its hitter in stamina: the shot itself, and the force of the shot it returns.
#pragma once

#include "match/fix/fix64.h"
#include "match/records/hit_info.h"

class Actor;
class RVGameLogic;

class ActorHPController {
  public:
    ActorHPController(Actor& actor, RVGameLogic& gameLogic)
        : actor_(actor), gameLogic_(gameLogic) {}

    // Charges a hit of the actor that has just been decided, and reports it.
    void OnHit(const HitInfo& info);

    int cumulativeCount = 0;  // hits since the last critical one; each makes the next more likely

  private:
    Fix64 ReturnCost(const HitInfo& info, const HitInfo& incoming, const Actor& attacker);

    Actor& actor_;
    RVGameLogic& gameLogic_;
};

// The analytics event of one hit or miss.
void ReportHit(RVGameLogic& gameLogic, const Actor& actor, const HitInfo& info, Fix64 cost);
