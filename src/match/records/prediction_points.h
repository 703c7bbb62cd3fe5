// The predicted flight of a shot: where the shuttle will land and, for each type of return, where
// the receiver has to stand and in which frame they can hit the shuttle. If a point is zero, this
// return is not possible.
#pragma once

#include <boost/describe/class.hpp>

#include "match/fix/fix64_3.h"

struct PredictionPoints {
    Fix64_3 fallPoint, smashPoint, flySmashPoint, dropFarPoint, dropNearPoint, missPoint;
    Fix64_3 maxHeightPoint;
    Fix64_3 backHandDropFarPoint, backHandDropNearPoint, backHandSmashPoint, backHandFlySmashPoint;
    // Each of these is the last logic frame in which the shuttle is below a certain height (see
    // PredictFlight()). This is normally the frame in which it lands. Frames are counted like
    // RVGameLogic::gameFrame. 0: there is no such frame.
    int leaveFlySmashFrame = 0, leaveSmashFrame = 0, enterFlySmashFrame = 0, enterSmashFrame = 0;
    int smashFrame = 0, flySmashFrame = 0, dropFarFrame = 0, dropNearFrame = 0;

    bool IsEmpty() const {
        for (const Fix64_3& point :
             {fallPoint, smashPoint, dropFarPoint, dropNearPoint, flySmashPoint, missPoint})
            if (point != Fix64_3()) return false;
        return true;
    }
    // Clears all points except the back-hand points, which stay until the next prediction replaces
    // them.
    void Reset() {
        PredictionPoints fresh;
        fresh.backHandDropFarPoint = backHandDropFarPoint;
        fresh.backHandDropNearPoint = backHandDropNearPoint;
        fresh.backHandSmashPoint = backHandSmashPoint;
        fresh.backHandFlySmashPoint = backHandFlySmashPoint;
        *this = fresh;
    }

    friend bool operator==(const PredictionPoints&, const PredictionPoints&) = default;
};
BOOST_DESCRIBE_STRUCT(PredictionPoints, (),
                      (fallPoint, smashPoint, flySmashPoint, dropFarPoint, dropNearPoint, missPoint,
                       maxHeightPoint, backHandDropFarPoint, backHandDropNearPoint,
                       backHandSmashPoint, backHandFlySmashPoint, leaveFlySmashFrame,
                       leaveSmashFrame, enterFlySmashFrame, enterSmashFrame, smashFrame,
                       flySmashFrame, dropFarFrame, dropNearFrame))
