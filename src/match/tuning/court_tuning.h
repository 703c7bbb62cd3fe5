// Where things are, in metres. The home half lies at smaller z. Left is smaller x, right larger x,
// for both halves.
#pragma once

#include "match/fix/fix64_bounds.h"
#include "match/records/hit_info.h"

struct CourtData {
    Fix64Bounds venueBounds;
    // The net's boxes hold the width in x and the height in z.
    Fix64Bounds netBounds, upperPartNetBounds;
    Fix64 netCenterZ;
    Fix64 netFrontDistanceOffset;  // actors keep that far from the net
    Fix64Bounds homeLeftBounds, homeRightBounds, awayLeftBounds, awayRightBounds;  // service boxes
    Fix64_3 homeCourtCenterRange, awayCourtCenterRange;  // an actor's centre has z from x to z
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
    Fix64_3 serveOffsetPos;  // from a serving robot to the shuttle
    Fix64_3 homeCourtBadmintonServeLeftPosition, homeCourtBadmintonServeRightPosition;
    Fix64_3 awayCourtBadmintonServeLeftPosition, awayCourtBadmintonServeRightPosition;
    Fix64_3 homeWaitPos;
    Fix64_3 awayCoachPos, awayCoachBadmintonPos;  // a coach or ball machine, and its shuttle
    HitInfo awayCoachHit;
};
BOOST_DESCRIBE_STRUCT(ActorPositionInCourtData, (),
                      (homeCourtActorBaseLeftPosition, homeCourtActorBaseRightPosition,
                       awayCourtActorBaseLeftPosition, awayCourtActorBaseRightPosition,
                       serveOffsetPos, homeCourtBadmintonServeLeftPosition,
                       homeCourtBadmintonServeRightPosition, awayCourtBadmintonServeLeftPosition,
                       awayCourtBadmintonServeRightPosition, homeWaitPos, awayCoachPos,
                       awayCoachBadmintonPos, awayCoachHit))
