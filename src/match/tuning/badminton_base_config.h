// The settings of a match on which its simulation depends, and functions that look up values in
// them. MatchTuning loads them.
#pragma once

#include <span>

#include "match/tuning/actor_tuning.h"
#include "match/tuning/court_tuning.h"
#include "match/tuning/game_config.h"
#include "match/tuning/height_speed_table.h"
#include "match/tuning/hit_tuning.h"

class BadmintonBaseConfig {
  public:
    CourtData courtData;
    ActorPositionInCourtData actorPosInCourt;
    BattleSettingData battleSettingData;
    ActorAttrAboutConfig actorAttrAboutConfig;
    HitBaseParamConfig hitBaseParamConfig;
    AIHitConfig aiHitConfig;
    ActorBaseConfig actorBaseConfig;
    std::map<ShotType, HitConfig> shotType2HitConfig;
    HitAreaParam hitAreaParamConfig;
    HeightSpeedTableManager heightSpeedTableManager;

    // The court is divided into a grid, because the settings of a shot depend on where it is hit.
    // In the grid of a half court, row 0 is at the back line and column 0 at a side line.
    struct Cell {
        int row, column;
        friend bool operator==(Cell, Cell) = default;
    };
    struct GridSize {
        Fix64 width, depth;
    };
    GridSize GetGridSize() const;
    Cell GetAllCourtRowColumn(const Fix64_3& pos) const;
    Cell GetHalfCourtRowColumn(const Fix64_3& pos) const;

    // Return positions and areas on the court. Left and right are as seen by the player of that
    // side.
    const Fix64_3& GetInitPosition(bool isHomeCourt, bool isLeftServe) const;
    const Fix64_3& GetBadmintonInitPosition(bool isHomeServe, bool isLeftServe) const;
    Fix64_3 GetTargetPosition(bool isHomeCourt, bool isFaceLeft, bool isServe) const;
    Fix64_3 GetServeTarget(bool isHomeCourtServe, bool isFaceLeft) const;
    Fix64Bounds GetMoveBounds(bool isHomeCourt) const;
    const Fix64Bounds& GetServeEffectBounds(bool isHomeFieldServe, bool isServeInPlayerLeft) const;

    // Return the settings of a type of shot. Back-hand shots have separate settings for heights,
    // drag, deviation and weights.
    Fix64 GetResistenceDecresasingRate(ShotType shotType, Fix64 flyingTime) const;
    Fix64 GetMaxHeight(ShotType shotType) const;
    Fix64 GetPerfectHeight(ShotType shotType) const;
    Fix64 GetMinHeight(ShotType shotType) const;
    bool IsInSmashHeight(Fix64 height) const;
    bool IsInFlySmashHeight(Fix64 height) const;
    Fix64_3 GetHitCorrectionParam(ShotType shotType) const;
    std::span<const ShotWeight> GetShotWeights(ShotType comingShot) const;
    Fix64 GetShotConsumptionHP(ShotType shotType) const;

    const HitConfig* TryGetHitConfig(ShotType shotType) const;
    const HitShotParam& GetHitParam(ShotType shotType, int row) const {
        return hitAreaParamConfig.GetHitParam(shotType, row);
    }
    Fix64 GetHitHeight(ShotType shotType, int rowID, SwipeTimeType swipeTime) const {
        return hitAreaParamConfig.GetHitHeight(shotType, rowID, swipeTime);
    }
    Fix64_3 TryGetShotToPosition(ShotType shotType, int rowID, SwipeTimeType swipeTime) const {
        return {0, GetHitHeight(shotType, rowID, swipeTime), 0};
    }
    // Returns the offset from the shuttle to the actor who hits it.
    Fix64_3 GetHitOffset(ShotType type, bool isHomeCourt) const;
    // Returns the quality level of a hit: 0 is the best. The closer the actor is to the shuttle,
    // the better is the hit.
    int GetShotQualityLevel(const Fix64_3& badmintionPos, const Fix64_3& actorPos) const;

    // The range of directions, in degrees, that a shot can have. It depends on the cell of the half
    // court in which the shuttle is hit.
    struct AngleRange {
        Fix64 angleA, angleB;
    };
    AngleRange CalculateShotAngleByHalfCourt(const HitShotParam& param, int xIndex, int yIndex,
                                             int qualityLevel) const;
};
