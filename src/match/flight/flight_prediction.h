// Where a shot will come down, and where its receiver can meet it before.
#pragma once

#include "match/records/prediction_points.h"
#include "match/tuning/badminton_base_config.h"

struct PredictedFlight {
    static constexpr int MostFrames = 1500;  // whatever has not landed by then never does

    Fix64_3 position, velocity;
    Fix64 time{};  // seconds since the hit

    // One logic frame more, as the shuttle will really fly but for the net. True when it landed.
    bool Step(const BadmintonBaseConfig& config, ShotType shotType);
};

// Flies the shot ahead and fills the points; frames count from gameFrame. False when it does not
// land: the flight then stands where a next call goes on.
bool PredictFlight(const BadmintonBaseConfig& config, ShotType shotType, bool isHomeHit,
                   int gameFrame, PredictedFlight& flight, PredictionPoints& points);
