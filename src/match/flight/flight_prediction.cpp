/*
 * Steps a shuttle through logic frames and reads landing points, heights and chances to return it
 * from the states. PredictLanding and PredictGreatestHeight step a local flight that starts at the
 * hit, and PredictFlight reads its states from a FlightPath, which keeps them for later calls.
 * SetNow must be called on a path before After, because After builds each new state from the last
 * stored one. Of the predictions here, only PredictLanding takes the net into account.
 */
#include "match/flight/flight_prediction.h"

#include "match/flight/badminton_simulation.h"

namespace {

// The range of heights at which one type of return is possible, and the fields of PredictionPoints
// for this type.
struct HeightRange {
    Fix64 min, max;
    ShotType shotType, backHandType;
    // Pointers to members let one loop in PredictFlight fill different fields for each type of
    // return.
    Fix64_3 PredictionPoints::*point;
    Fix64_3 PredictionPoints::*backHandPoint;
    int PredictionPoints::*middleFrame;
    // Must stay below min and max: members are initialized in the order of their declaration, and
    // this one is computed from those two.
    Fix64 middle = (min + max) / 2;
};

}  // namespace

bool PredictedFlight::Step(const BadmintonBaseConfig& config, ShotType shotType) {
    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    // Uses the time before it advances, so the first step after a hit gets the rate for time 0.
    const Fix64 rate = config.GetResistenceDecresasingRate(shotType, time);
    time += interval;
    return hasLanded = BadmintonSimulationCalculator::Motion(velocity, position, interval, rate);
}

// Searches forward from the present state for an exact match. If the shuttle has followed the
// path, the states already calculated stay in use. Otherwise, or if the shot type differs, which
// affects the rate in Step, the path starts again with this single state.
void FlightPath::SetNow(const PredictedFlight& now, ShotType shotType) {
    while (now_ < frames_.size() && frames_[now_] != now) ++now_;
    if (now_ < frames_.size() && shotType == shotType_) return;
    frames_.assign(1, now);
    now_ = 0;
    shotType_ = shotType;
}

const PredictedFlight& FlightPath::After(int frames) {
    // With now_ at 2, After(3) needs index 5, so states are added until there are six.
    while (frames_.size() <= now_ + frames) {
        frames_.push_back(frames_.back());
        frames_.back().Step(config_, shotType_);
    }
    return frames_[now_ + frames];
}

Fix64_3 PredictLanding(const BadmintonBaseConfig& config, const HitInfo& hit) {
    PredictedFlight flight{hit.hitPoint, hit.velocity};
    for (int frame = 0; frame < PredictedFlight::MaxFrames; ++frame) {
        const Fix64_3 previous = flight.position;
        const bool hasLanded = flight.Step(config, hit.shotType);
        // Tested before the landing, so a step that meets the net and also reaches the ground
        // counts as stopped by the net.
        if (config.courtData.IsStoppedByNet(previous, flight.position)) return previous.ProjectXZ();
        if (hasLanded) break;
    }
    // The last position may be below the ground, or still in the air after MaxFrames, so its
    // height is dropped.
    return flight.position.ProjectXZ();
}

Fix64 PredictGreatestHeight(const BadmintonBaseConfig& config, const HitInfo& hit) {
    PredictedFlight flight{hit.hitPoint, hit.velocity};
    // A shot that is hit downwards takes no steps and returns the height of the hit.
    Fix64 greatest = flight.position.y;
    for (int frame = 0; frame < PredictedFlight::MaxFrames && flight.velocity.y > 0; ++frame) {
        flight.Step(config, hit.shotType);
        greatest = std::max(greatest, flight.position.y);
    }
    return greatest;
}

bool PredictFlight(const BadmintonBaseConfig& config, bool isHomeHit, int gameFrame,
                   FlightPath& path, PredictionPoints& points) {
    using Points = PredictionPoints;
    using enum ShotType;
    const HitBaseParamConfig& heights = config.hitBaseParamConfig;
    const HeightRange ranges[] = {
        {heights.minSmashHeight, heights.maxSmashHeight, Stand_Smash, Stand_Smash_BackHand,
         &Points::smashPoint, &Points::backHandSmashPoint, &Points::smashFrame},
        {heights.minDropFarHeight, heights.maxDropFarHeight, Drop_Far, Drop_Far_BackHand,
         &Points::dropFarPoint, &Points::backHandDropFarPoint, &Points::dropFarFrame},
        {heights.minDropNearHeight, heights.maxDropNearHeight, Drop_Near, Drop_Near_BackHand,
         &Points::dropNearPoint, &Points::backHandDropNearPoint, &Points::dropNearFrame},
        {heights.minFlySmashHeight, heights.maxFlySmashHeight, Fly_Smash, Fly_Smash_BackHand,
         &Points::flySmashPoint, &Points::backHandFlySmashPoint, &Points::flySmashFrame},
    };
    // Each step overwrites the points and frames that earlier steps have stored. So the last moment
    // at which a return is possible counts.
    for (int i = 0; i < PredictedFlight::MaxFrames; ++i) {
        const int frame = gameFrame + i;
        // Copies the height instead of keeping a reference, because the next call of After may
        // move the stored states.
        const Fix64 before = path.After(i).position.y;
        const PredictedFlight& flight = path.After(i + 1);
        const Fix64_3& position = flight.position;

        for (const HeightRange& range : ranges) {
            // Compares the start of the step with the minimum and its end with the maximum, so a
            // fast fall can't jump over a range. For a range from 2 to 3, a step from 3.5 to 1.5
            // matches, but one from 1.9 to 1.7 doesn't.
            if (before >= range.min && position.y <= range.max) {
                points.*range.point = position - config.GetHitOffset(range.shotType, isHomeHit);
                points.*range.backHandPoint =
                    position - config.GetHitOffset(range.backHandType, isHomeHit);
            }
            if (before <= range.middle) points.*range.middleFrame = frame;
        }
        if (before <= heights.minMissHeight)
            points.missPoint = position - config.GetHitOffset(Miss, isHomeHit);
        // The caller's value takes part in the comparison, so it must not be higher than this
        // flight. Of equal heights the first is kept.
        if (position.y > points.maxHeightPoint.y) points.maxHeightPoint = position;

        if (position.y < heights.minSmashHeight) points.leaveSmashFrame = frame;
        if (position.y < heights.minFlySmashHeight) points.leaveFlySmashFrame = frame;
        if (before <= heights.perfectDropFarHeight) points.enterFlySmashFrame = frame;
        if (before <= heights.perfectSmashHeight) points.enterSmashFrame = frame;
        // Comes after the updates above, so that the landing step counts for them too.
        if (flight.hasLanded) {
            points.fallPoint = position.ProjectXZ();
            return true;
        }
    }
    // fallPoint keeps the value that the caller passed in, although other fields may have changed.
    return false;
}
