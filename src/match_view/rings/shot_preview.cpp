/*
 * Simulates a shot and its possible deviations side by side, then sums up where they land.
 * PreviewShot starts all flights at the same launch point and gives each its velocity, Fly moves
 * them step by step until they land, and MeasureLandingArea turns the results into an area, a
 * radius and a net risk. The states in the preview carry the data from one stage to the next, so
 * this order matters.
 */
#include "match_view/rings/shot_preview.h"

#include "match/actors/actor.h"
#include "match/fix/angle_utils.h"
#include "match/flight/badminton_simulation.h"
#include "match/tuning/badminton_base_config.h"
#include "match/tuning/view_tuning.h"

namespace {

// A shot can deviate at random from the direction in which the player has aimed. `tilt` is the
// angle between the two directions, as a share of the largest possible angle. `direction` is the
// side to which the shot deviates, in degrees around the aimed direction.
struct Deviation {
    Fix64 tilt, direction;
};
// With a largest angle of 4, for example, {Half, 270} tilts the shot by 2 towards 270 degrees. The
// first entry is the aimed direction itself. There must not be more entries than simulateHits has
// places.
constexpr Deviation Deviations[] = {{0, 0},   {1, 90}, {Fix64::Half, 90}, {Fix64::Half, 270},
                                    {1, 270}, {1, 0},  {1, 180}};

Fix64_3 LaunchPoint(const BadmintonBaseConfig& config, const HitInfo& hitInfo, const Actor& actor) {
    const int row = config.GetHalfCourtRowColumn(hitInfo.hitPoint).row;
    // Shots without a swipe time are treated like swipes of medium duration.
    const SwipeTimeType time = hitInfo.swipeTimeType == SwipeTimeType::Random
                                   ? SwipeTimeType::Middle
                                   : hitInfo.swipeTimeType;
    // The configured position is relative to the actor, so the actor's own position is added.
    return config.TryGetShotToPosition(hitInfo.shotType, row, time) + actor.props.position -
           config.GetHitOffset(hitInfo.shotType, actor.isHomeCourt);
}

void Fly(const BadmintonBaseConfig& config, ShotType type, std::span<SimulateHitState> states) {
    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    // This only lets the loop begin. Each step counts anew, and the loop ends after a step in
    // which nothing moved, or at MaxSteps.
    std::size_t flying = states.size();
    Fix64 time;
    for (int step = 0; step < ShotPreview::MaxSteps && flying > 0; ++step, time += interval) {
        const Fix64 rate = config.GetResistenceDecresasingRate(type, time);
        flying = 0;
        for (SimulateHitState& state : states) {
            // Skip a shuttle without speed, because it would never land.
            if (state.hasLanded || state.velocity == Fix64_3()) continue;
            ++flying;
            // The net is checked against the path of the whole step, so the old position is kept
            // before Motion changes it.
            const Fix64_3 before = state.position;
            state.hasLanded = BadmintonSimulationCalculator::Motion(state.velocity, state.position,
                                                                    interval, rate);
            // A touch in an earlier step must not be forgotten, hence the |=.
            state.isFallNet |= config.courtData.IsStoppedByNet(before, state.position);
            if (state.hasLanded) state.downPoint = state.position.ProjectXZ();
        }
    }
}

void MeasureLandingArea(ShotPreview& preview, float radius) {
    preview.radius = radius;
    int netCount = 0;
    // The first landing point sets both corners. Otherwise the origin, where they start, would
    // count as a landing point.
    bool isFirst = true;
    Fix64_3 &min = preview.landingMin, &max = preview.landingMax;
    for (const SimulateHitState& state : preview.simulateHits) {
        netCount += state.isFallNet;
        // A flight that never landed has no landing point, but its touch of the net still counts.
        if (!state.hasLanded) continue;
        const Fix64_3& point = state.downPoint;
        if (std::exchange(isFirst, false)) min = max = point;
        min = {Fix64::Min(min.x, point.x), Fix64::Min(min.z, point.z)};
        max = {Fix64::Max(max.x, point.x), Fix64::Max(max.z, point.z)};
    }
    if (netCount > 0)
        preview.netRisk =
            netCount < static_cast<int>(preview.simulateHits.size()) ? NetRisk::Some : NetRisk::All;
    // This is the middle of the area, not the average of the points. For landings at x 2, z 5 and
    // x 4, z 6 it is x 3, z 5.5, and a radius of 0.5 grows to about 1.12. A larger radius stays as
    // it is.
    const Fix64_3 middle = (min + max) * Fix64::Half;
    for (const SimulateHitState& state : preview.simulateHits)
        if (state.hasLanded)
            preview.radius = std::max(
                preview.radius, static_cast<float>(Fix64_3::Distance(state.downPoint, middle)));
}

}  // namespace

ShotPreview PreviewShot(const BadmintonBaseConfig& config, const HitInfo& hitInfo,
                        const Actor& actor) {
    const Fix64_3 launch = LaunchPoint(config, hitInfo, actor);
    const Fix64_3 base = hitInfo.GetBaseVelocity();
    const Fix64 maxTilt = config.GetHitCorrectionParam(hitInfo.shotType).x;
    ShotPreview preview;
    // Every flight first gets the actual velocity. The loop below replaces it in all but the last.
    for (SimulateHitState& state : preview.simulateHits)
        state = {.position = launch, .velocity = hitInfo.velocity};
    for (std::size_t i = 0; i < std::size(Deviations); ++i)
        preview.simulateHits[i].velocity = AngleUtils::TransformVelocity(
            base, maxTilt * Deviations[i].tilt, Deviations[i].direction);
    Fly(config, hitInfo.shotType, preview.simulateHits);
    MeasureLandingArea(preview, BadmintonViewConfig::GetRadius(
                                    hitInfo.shotType, hitInfo.shotQualityLevel, actor.IsTired()));
    return preview;
}
