// Positions on the court, in metres. The home half is at smaller z. For both halves, left is
// smaller x and right is larger x.
#pragma once

#include "match/fix/fix64_bounds.h"
#include "match/records/hit_info.h"

struct CourtData {
    Fix64Bounds venueBounds;
    // These contain the width of the net in x and its height in z.
    Fix64Bounds netBounds, upperPartNetBounds;
    Fix64 netCenterZ;
    Fix64 netFrontDistanceOffset;  // how far actors stay from the net
    Fix64Bounds homeLeftBounds, homeRightBounds, awayLeftBounds, awayRightBounds;  // service boxes
    Fix64_3 homeCourtCenterRange, awayCourtCenterRange;  // z is random from x to z
    Fix64_3 homeCourtCenter, awayCourtCenter;
};
BOOST_DESCRIBE_STRUCT(CourtData, (),
                      (venueBounds, netBounds, upperPartNetBounds, netCenterZ,
                       netFrontDistanceOffset, homeLeftBounds, homeRightBounds, awayLeftBounds,
                       awayRightBounds, homeCourtCenterRange, awayCourtCenterRange, homeCourtCenter,
                       awayCourtCenter))

struct ActorPositionInCourtData {
    Fix64_3 homeCourtActorBaseLeftPosition, homeCourtActorBaseRightPosition;
    Fix64_3 awayCourtActorBaseLeftPosition, awayCourtActorBaseRightPosition;
    Fix64_3 serveOffsetPos;  // from the server to the shuttle
    Fix64_3 homeCourtBadmintonServeLeftPosition, homeCourtBadmintonServeRightPosition;
    Fix64_3 awayCourtBadmintonServeLeftPosition, awayCourtBadmintonServeRightPosition;
    Fix64_3 homeWaitPos;
    Fix64_3 awayCoachPos, awayCoachBadmintonPos;  // a coach or ball launcher, and its shuttle
    HitInfo awayCoachHit;
};
BOOST_DESCRIBE_STRUCT(ActorPositionInCourtData, (),
                      (homeCourtActorBaseLeftPosition, homeCourtActorBaseRightPosition,
                       awayCourtActorBaseLeftPosition, awayCourtActorBaseRightPosition,
                       serveOffsetPos, homeCourtBadmintonServeLeftPosition,
                       homeCourtBadmintonServeRightPosition, awayCourtBadmintonServeLeftPosition,
                       awayCourtBadmintonServeRightPosition, homeWaitPos, awayCoachPos,
                       awayCoachBadmintonPos, awayCoachHit))
