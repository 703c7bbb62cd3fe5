// Where the player's shot may come down. Flies it ahead with the match's own steps, once as it was
// hit and some more times as far astray as its kind may go.
#pragma once

#include <array>

#include "match/records/hit_info.h"

class Actor;
class BadmintonBaseConfig;

struct SimulateHitState {
    Fix64_3 position, velocity;
    bool isFallNet = false;  // its way leads through the net, which it does not feel here
    bool hasLanded = false;
    Fix64_3 downPoint;  // on the ground
};

// How many of the ways the net is in.
enum class NetRisk { None, Some, All };

struct ShotPreview {
    static constexpr int MostSteps = 2000;

    std::array<SimulateHitState, 8> simulateHits;  // the last one is the shot as it was hit
    Fix64_3 landingMin, landingMax;                // around all that have landed
    NetRisk netRisk = NetRisk::None;
    float radius = 0;  // from the middle to wherever it may land
};

ShotPreview PreviewShot(const BadmintonBaseConfig& config, const HitInfo& hitInfo,
                        const Actor& actor);
