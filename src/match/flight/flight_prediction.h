// Where a shot will come down, and where its receiver can meet it before.
#pragma once

#include "match/records/prediction_points.h"
#include "match/tuning/badminton_base_config.h"

struct PredictedFlight {
    Fix64_3 position, velocity;
};

// Flies the shot ahead, as it will really fly but for the net, and fills the points; frames count
// from gameFrame. False when it has not landed after 30 seconds: the flight then stands where a
// next call goes on.
bool PredictFlight(const BadmintonBaseConfig& config, ShotType shotType, bool isHomeHit,
                   int gameFrame, PredictedFlight& flight, PredictionPoints& points);
