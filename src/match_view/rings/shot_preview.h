// Predicts where the player's shot may land. The flight is simulated with the steps of the match:
// once as it was hit, and several times with deviations that are possible for its type.
#pragma once

#include <array>

#include "match/records/hit_info.h"

class Actor;
class BadmintonBaseConfig;

struct SimulateHitState {
    Fix64_3 position, velocity;
    // The shuttle touched the net, which does not stop it in this simulation.
    bool isFallNet = false;
    bool hasLanded = false;
    Fix64_3 downPoint;  // where the shuttle landed
};

// How many of the simulated flights hit the net.
enum class NetRisk { None, Some, All };

struct ShotPreview {
    static constexpr int MaxSteps = 2000;

    std::array<SimulateHitState, 8> simulateHits;  // the last one is the actual shot
    Fix64_3 landingMin, landingMax;                // the area with all landing points
    NetRisk netRisk = NetRisk::None;
    float radius = 0;  // radius of the circle around all landing points
};

ShotPreview PreviewShot(const BadmintonBaseConfig& config, const HitInfo& hitInfo,
                        const Actor& actor);
