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
    Fix64 time{};            // seconds since the hit
    bool hasLanded = false;  // in the last step

    // Advances the flight by one logic frame. The shuttle moves as in the match, but passes through
    // the net. Returns true if the shuttle has landed.
    bool Step(const BadmintonBaseConfig& config, ShotType shotType);

    friend bool operator==(const PredictedFlight&, const PredictedFlight&) = default;
};

// The flight of the shuttle in play. Calculates each logic frame only once, although a match needs
// it many times: to move the shuttle, and in each earlier frame to look ahead.
class FlightPath {
  public:
    explicit FlightPath(const BadmintonBaseConfig& config) : config_(config) {
        frames_.reserve(PredictedFlight::MaxFrames + 1);  // so that no flight allocates memory
    }

    // Sets the present state of the shuttle. If a hit, the net or bullet time has changed the
    // flight, the path is calculated again from here.
    void SetNow(const PredictedFlight& now, ShotType shotType);
    // Returns the state after this number of logic frames, counted from now. The reference is valid
    // until the next call.
    const PredictedFlight& After(int frames);

  private:
    const BadmintonBaseConfig& config_;
    ShotType shotType_ = ShotType::None;
    std::vector<PredictedFlight> frames_;
    std::size_t now_ = 0;  // index of the present state
};

// Returns where a shot lands. If the net stops the shot, this is a point in front of the net.
Fix64_3 PredictLanding(const BadmintonBaseConfig& config, const HitInfo& hit);
// Returns the greatest height of a shot, in metres.
Fix64 PredictGreatestHeight(const BadmintonBaseConfig& config, const HitInfo& hit);

// Calculates a whole flight and stores the results in `points`. gameFrame is the number of the
// first frame. Returns false if the shuttle has not landed after MaxFrames.
bool PredictFlight(const BadmintonBaseConfig& config, bool isHomeHit, int gameFrame,
                   FlightPath& path, PredictionPoints& points);
