/*
 * Answers questions about the court from the settings, without changing them. Positions are turned
 * into cells of a grid over the whole court, which is then folded so that both halves and both
 * sides share the same cells; GetHitParam finds the settings of a shot by its type and such a row.
 * The other functions choose or calculate positions and areas for one side. They treat the away
 * half as the home half turned around, which swaps both the sign of z and left and right.
 */
#include "match/tuning/badminton_base_config.h"

#include <algorithm>

const HitShotParam& HitAreaParam::GetHitParam(ShotType type, int row) const {
    // Static, so that the returned reference stays valid. Callers get default values instead of an
    // error if nothing fits.
    static const HitShotParam None;
    // Bad shots ignore the row and use the very first entry.
    if (type == ShotType::Bad)
        return hitParams.empty() || hitParams[0].hitShotParams.empty()
                   ? None
                   : hitParams[0].hitShotParams[0];
    const int index = ShotTypeHelper::GetShotTypeIndex(type);
    // The search goes on after an area of the right row that lacks this shot, so the settings of a
    // row may be spread over several areas.
    for (const HitParam& area : hitParams)
        if (area.rowID == row)
            for (const HitShotParam& param : area.hitShotParams)
                if (param.hitType == index) return param;
    return None;
}

BadmintonBaseConfig::GridSize BadmintonBaseConfig::GetGridSize() const {
    // The extents reach from the centre to the edge, so segmentationCount is the number of cells
    // in half the court and must not be 0. With an extent of 6 and 3 segments, a cell is 2 deep
    // and the whole court has 6 rows.
    const Fix64_3& extents = courtData.venueBounds.Extents();
    return {extents.x / hitAreaParamConfig.segmentationCount,
            extents.z / hitAreaParamConfig.segmentationCount};
}

BadmintonBaseConfig::Cell BadmintonBaseConfig::GetAllCourtRowColumn(const Fix64_3& pos) const {
    const Fix64_3& extents = courtData.venueBounds.Extents();
    const GridSize cell = GetGridSize();
    const auto index = [&](Fix64 coordinate, Fix64 extent, Fix64 size) {
        // Adding the extent moves the range to start at 0. With an extent of 6 and cells of 2, the
        // coordinate -3 gives 3 / 2 and thus cell 1. The centre is not subtracted, so coordinates
        // count from the origin.
        const auto cells =
            static_cast<int>((Fix64::Clamp(coordinate, -extent, extent) + extent) / size);
        // A position exactly on the far edge gives 12 / 2 = 6, one more than the last cell, and is
        // put into cell 5.
        return std::clamp(cells, 0, 2 * hitAreaParamConfig.segmentationCount - 1);
    };
    return {index(pos.z, extents.z, cell.depth), index(pos.x, extents.x, cell.width)};
}

BadmintonBaseConfig::Cell BadmintonBaseConfig::GetHalfCourtRowColumn(const Fix64_3& pos) const {
    const int last = 2 * hitAreaParamConfig.segmentationCount - 1;
    const Cell cell = GetAllCourtRowColumn(pos);
    // Cells at the same distance from opposite edges become one. With 6 rows, 0 and 5 both become
    // 0, the back line, while 2 and 3 become 2, next to the net.
    return {std::min(cell.row, last - cell.row), std::min(cell.column, last - cell.column)};
}

// Left and right are swapped for the away player, who looks in the opposite direction.
const Fix64_3& BadmintonBaseConfig::GetInitPosition(bool isHomeCourt, bool isLeftServe) const {
    const ActorPositionInCourtData& positions = actorPosInCourt;
    if (isHomeCourt)
        return isLeftServe ? positions.homeCourtActorBaseLeftPosition
                           : positions.homeCourtActorBaseRightPosition;
    return isLeftServe ? positions.awayCourtActorBaseRightPosition
                       : positions.awayCourtActorBaseLeftPosition;
}

const Fix64_3& BadmintonBaseConfig::GetBadmintonInitPosition(bool isHomeServe,
                                                             bool isLeftServe) const {
    // Swapped for the away side as in GetInitPosition, so that the shuttle starts on the same side
    // as its server.
    const ActorPositionInCourtData& positions = actorPosInCourt;
    if (isHomeServe)
        return isLeftServe ? positions.homeCourtBadmintonServeLeftPosition
                           : positions.homeCourtBadmintonServeRightPosition;
    return isLeftServe ? positions.awayCourtBadmintonServeRightPosition
                       : positions.awayCourtBadmintonServeLeftPosition;
}

Fix64_3 BadmintonBaseConfig::GetTargetPosition(bool isHomeCourt, bool isFaceLeft,
                                               bool isServe) const {
    const Fix64_3& center = courtData.venueBounds.Center();
    const Fix64_3& size = courtData.venueBounds.Size();
    const int side = isHomeCourt ? 1 : -1;
    // This serve goes straight over the net, to the closest line that actors keep to. All other
    // cases aim at a back corner.
    if (isServe && !isFaceLeft)
        return {center.x, center.z + side * courtData.netFrontDistanceOffset};
    // Left is smaller x for the home player but larger x for the away player. On a court of 6 by
    // 12 around the origin, a home player who faces left aims at x = -3, z = 6.
    const int corner = isFaceLeft ? -side : side;
    return {center.x + corner * (size.x * Fix64::Half), center.z + side * (size.z * Fix64::Half)};
}

Fix64_3 BadmintonBaseConfig::GetServeTarget(bool isHomeCourtServe, bool isFaceLeft) const {
    const Fix64_3& size = courtData.venueBounds.Size();
    const int side = isHomeCourtServe ? 1 : -1;
    // The signs of x are opposite to those in GetTargetPosition, because a serve crosses the court
    // diagonally. On a court of 6 by 12, a home serve from the left aims at x = 1.5, z = 3.
    return {(isFaceLeft ? side : -side) * (size.x * Fix64::Quarter),
            side * (size.z * Fix64::Quarter)};
}

Fix64Bounds BadmintonBaseConfig::GetMoveBounds(bool isHomeCourt) const {
    const Fix64_3& center = courtData.venueBounds.Center();
    const Fix64_3& size = courtData.venueBounds.Size();
    const Fix64 gap = courtData.netFrontDistanceOffset;
    const int side = isHomeCourt ? -1 : 1;
    // The gap shortens the area only at the net, so its centre moves back by half the gap. With a
    // length of 12 and a gap of 1, the home area has its centre at -3.5 and a depth of 5, from -6
    // to -1.
    const Fix64 z = center.z + side * size.z * Fix64::Half * Fix64::Half + gap * Fix64::Half * side;
    return {{center.x, z}, {size.x, size.z * Fix64::Half - gap}};
}

// Returns the service box into which the server has to serve. It is diagonally opposite.
const Fix64Bounds& BadmintonBaseConfig::GetServeEffectBounds(bool isHomeFieldServe,
                                                             bool isServeInPlayerLeft) const {
    if (isHomeFieldServe)
        return isServeInPlayerLeft ? courtData.awayRightBounds : courtData.awayLeftBounds;
    // The bounds are named by x and not by the player's view. The away player's left is at larger
    // x, so the diagonal box is the home left one.
    return isServeInPlayerLeft ? courtData.homeLeftBounds : courtData.homeRightBounds;
}
