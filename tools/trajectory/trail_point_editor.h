// Tunes how shots fly: reads the numbers of one shot from the tuning, flies it with them, changes
// them and writes them back. The match itself does not know of it.
//
//   TrailPointEditor editor{.folder = "content", .shotType = ShotType::Drop_Far, .currentRow = 1};
//   editor.ReadParamsFromConfig();
//   editor.params.maxSpeed += 0.5f;
//   for (const auto& trail : editor.DisplayTrail()) ...
//   editor.WriteParamsToConfig();
//
// What fails returns a text that says why; an empty one means that all went well.
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "engine/scene/math.h"
#include "match/tuning/match_tuning.h"

// Of one shot, hit from one row, after a swipe of one class: the weakest and the strongest, when
// they are hit well and when badly. Rows and columns are cells of the court.
struct TrailParams {
    float normalHitHeight = 0;
    float minAngle = 0, maxAngle = 0, minSpeed = 0, maxSpeed = 0;
    float badMinAngle = 0, badMaxAngle = 0, badMinSpeed = 0, badMaxSpeed = 0;
    float normalTargetRow = 0, normalLeftColumn = 0, normalRightColumn = 0;
    float badTargetRow = 0, badLeftColumn = 0, badRightColumn = 0;
};
BOOST_DESCRIBE_STRUCT(TrailParams, (),
                      (normalHitHeight, minAngle, maxAngle, minSpeed, maxSpeed, badMinAngle,
                       badMaxAngle, badMinSpeed, badMaxSpeed, normalTargetRow, normalLeftColumn,
                       normalRightColumn, badTargetRow, badLeftColumn, badRightColumn))

class TrailPointEditor {
  public:
    std::string folder = "content";
    ShotType shotType = ShotType::Drop_Far;
    int currentRow = 0;  // where the hitter stands; row 0 is the farthest from the net
    SwipeTimeType swipeTimeType = SwipeTimeType::Middle;
    TrailParams params;

    std::string ReadParamsFromConfig();
    std::string WriteParamsToConfig();

    struct Trail {
        const char* name;
        float angle, speed, direction;  // 90 is straight ahead
        std::vector<engine::Vector3> points;
        bool isOverNet;  // and lands beyond it
        int landingRow;
    };
    // The weakest and the strongest, then the strongest to either side; good ones and bad ones.
    std::vector<Trail> DisplayTrail() const;

    // With which speed a shot at that angle comes closest to the middle of a row beyond the net.
    float CalculateSpeedForTargetRow(float angle, int targetRow) const;

    // Changes the strongest or the weakest shot for all rows at once.
    struct Shift {
        bool isMaximum = true;
        float angleDelta = 0, speedDelta = 0;        // of good ones
        float badAngleDelta = 0, badSpeedDelta = 0;  // and of bad ones
    };
    std::string AdjustConfigBySwipeTime(const Shift& shift);

    int TotalRows() const { return std::max(1, Config().hitAreaParamConfig.segmentationCount); }
    const CourtData& Court() const { return Config().courtData; }
    // How far a row's middle lies from the net.
    float DistanceOfRow(int row) const;

  private:
    std::string Init();
    std::string Save() const;
    HitShotParam* FindEntry(HitParam& row) const;
    engine::Vector3 StartPoint() const;
    Trail Fly(const char* name, float angle, float speed, float direction) const;
    engine::Vector3 SimulateTrajectory(float angle, float speed) const;
    int FindRow(engine::Vector3 landing) const;
    bool CheckTrajectoryOverNet(const std::vector<engine::Vector3>& points) const;
    BadmintonBaseConfig::AngleRange GetHorizontalAngleRange(int quality) const;

    const BadmintonBaseConfig& Config() const { return tuning_.baseConfig; }

    MatchTuning tuning_;
};
