// Predicts the flight of a shot: where the shuttle will land, and where and when the receiver can
// return it.
#pragma once

#include "match/records/prediction_points.h"
#include "match/tuning/badminton_base_config.h"

struct PredictedFlight {
    // The number of logic frames after which a prediction stops, even if the shuttle has not
    // landed.
    static constexpr int MaxFrames = 1500;

    Fix64_3 position, velocity;
    Fix64 time{};  // seconds since the hit

    // Advances the flight by one logic frame. The shuttle moves as in the match, but passes through
    // the net. Returns true if the shuttle has landed.
    bool Step(const BadmintonBaseConfig& config, ShotType shotType);
};

// Returns where a shot of the home actor lands. If the net stops the shot, this is a point in front
// of the net.
Fix64_3 PredictLanding(const BadmintonBaseConfig& config, const HitInfo& hit);

// Calculates a whole flight and stores the results in `points`. gameFrame is the number of the
// first frame. Returns false if the shuttle has not landed after MaxFrames; call it again with the
// same `flight` to continue.
bool PredictFlight(const BadmintonBaseConfig& config, ShotType shotType, bool isHomeHit,
                   int gameFrame, PredictedFlight& flight, PredictionPoints& points);
