// Predicts where a shot will land, and where the receiver can hit it before.
#pragma once

#include "match/records/prediction_points.h"
#include "match/tuning/badminton_base_config.h"

struct PredictedFlight {
    static constexpr int MaxFrames = 1500;  // a shot that has not landed by then never will

    Fix64_3 position, velocity;
    Fix64 time{};  // seconds since the hit

    // Advances by one logic frame, like the real shuttle but without the net. Returns true if it
    // landed.
    bool Step(const BadmintonBaseConfig& config, ShotType shotType);
};

// Predicts a flight and fills in the points. Frames count from gameFrame. Returns false if the
// shuttle has not landed after MaxFrames. Call it again with the same flight to continue.
bool PredictFlight(const BadmintonBaseConfig& config, ShotType shotType, bool isHomeHit,
                   int gameFrame, PredictedFlight& flight, PredictionPoints& points);
