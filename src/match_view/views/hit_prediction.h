// Predicts the next hit, so that the view can already move the shuttle towards the racket.
#pragma once

#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"

class Actor;

struct PredictedHit {
    HitOp shot;          // empty: no hit is expected soon
    int framesLeft = 0;  // logic frames until the hit
};
// Predicts the next hit of an actor. `swipedShot` is the shot that the player is swiping, or None.
PredictedHit PredictHit(const Actor& actor, ShotType swipedShot);

// Returns the position of the racket when it hits the shuttle. It may be beside the predicted
// flight.
Fix64_3 PredictHitPosition(const Actor& actor, const HitOp& shot);
