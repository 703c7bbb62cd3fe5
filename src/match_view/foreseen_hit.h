// The next hit, as far as it can be known before it happens: the shuttle is shown on its way there.
#pragma once

#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"

class Actor;

struct ForeseenHit {
    HitOp shot;      // none when there will be none soon
    int before = 0;  // in so many logic frames
};
// By that actor. Drawn is what the player's finger draws, if anything.
ForeseenHit ForeseeHit(const Actor& actor, ShotType drawn);

// Where that shot will start, wherever the shuttle is then.
Fix64_3 RacketPlace(const Actor& actor, const HitOp& shot);
