// The size of the court and the positions on it, in metres. The home half is at smaller z. In both
// halves, left means smaller x and right means larger x.
#pragma once

#include "match/fix/fix64_bounds.h"
#include "match/records/hit_info.h"

struct CourtData {
    Fix64Bounds venueBounds;
    // The bounds of the net contain its width in x and its height in z: see IsBallInNetBounds().
    Fix64Bounds netBounds, upperPartNetBounds;
    Fix64 netCenterZ;
    Fix64 netFrontDistanceOffset;  // the distance that actors keep from the net
    // The service boxes.
    Fix64Bounds homeLeftBounds, homeRightBounds, awayLeftBounds, awayRightBounds;
    // After a hit, robots return to a random z coordinate between the x and the z of this vector.
    Fix64_3 homeCourtCenterRange, awayCourtCenterRange;
    Fix64_3 homeCourtCenter, awayCourtCenter;

    // Returns whether the shuttle touches the net, or its upper part, depending on `bounds`. The
    // positions are the last one before the net and the first one behind it.
    static bool IsBallInNetBounds(const Fix64_3& previous, const Fix64_3& current,
                                  const Fix64Bounds& bounds) {
        return bounds.Contains({previous.x, previous.y}) || bounds.Contains({current.x, current.y});
    }
    // Returns whether the net stops the shuttle between these two positions.
    bool IsStoppedByNet(const Fix64_3& previous, const Fix64_3& current) const {
        const bool crosses = (previous.z < netCenterZ) != (current.z < netCenterZ);
        return crosses && IsBallInNetBounds(previous, current, netBounds);
    }
};
BOOST_DESCRIBE_STRUCT(CourtData, (),
                      (venueBounds, netBounds, upperPartNetBounds, netCenterZ,
                       netFrontDistanceOffset, homeLeftBounds, homeRightBounds, awayLeftBounds,
                       awayRightBounds, homeCourtCenterRange, awayCourtCenterRange, homeCourtCenter,
                       awayCourtCenter))

struct ActorPositionInCourtData {
    Fix64_3 homeCourtActorBaseLeftPosition, homeCourtActorBaseRightPosition;
    Fix64_3 awayCourtActorBaseLeftPosition, awayCourtActorBaseRightPosition;
    Fix64_3 serveOffsetPos;  // vector from the serving actor to the shuttle
    Fix64_3 homeCourtBadmintonServeLeftPosition, homeCourtBadmintonServeRightPosition;
    Fix64_3 awayCourtBadmintonServeLeftPosition, awayCourtBadmintonServeRightPosition;
    Fix64_3 homeWaitPos;
    // In lessons and drills, a coach or a ball launcher takes the place of the opponent. These are
    // its position and the position from which its shuttles start.
    Fix64_3 awayCoachPos, awayCoachBadmintonPos;
    HitInfo awayCoachHit;
};
BOOST_DESCRIBE_STRUCT(ActorPositionInCourtData, (),
                      (homeCourtActorBaseLeftPosition, homeCourtActorBaseRightPosition,
                       awayCourtActorBaseLeftPosition, awayCourtActorBaseRightPosition,
                       serveOffsetPos, homeCourtBadmintonServeLeftPosition,
                       homeCourtBadmintonServeRightPosition, awayCourtBadmintonServeLeftPosition,
                       awayCourtBadmintonServeRightPosition, homeWaitPos, awayCoachPos,
                       awayCoachBadmintonPos, awayCoachHit))
