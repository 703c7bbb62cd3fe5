// Edits the trajectories of shots: reads the parameters of a shot from the tuning files, simulates
// the shot, changes the parameters and saves them. Only for tools.
//
//   TrailPointEditor editor{.folder = "content", .shotType = ShotType::Drop_Far, .currentRow = 1};
//   editor.ReadParamsFromConfig();
//   editor.params.maxSpeed += 0.5f;
//   for (const auto& trail : editor.DisplayTrail()) ...
//   editor.WriteParamsToConfig();
//
// Functions that can fail return an error message, empty on success.
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "engine/scene/math.h"
#include "match/tuning/match_tuning.h"

// The parameters of a kind of shot, for one row of the court and one length of swipe. They contain
// the range from the weakest to the strongest shot, for good and for bad hits. Rows and columns
// divide the court into cells.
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
    int currentRow = 0;  // row from which the player hits; 0 is the farthest from the net
    SwipeTimeType swipeTimeType = SwipeTimeType::Middle;
    TrailParams params;

    std::string ReadParamsFromConfig();
    std::string WriteParamsToConfig();

    struct Trail {
        const char* name;
        float angle, speed, direction;  // direction: 90 degrees is straight ahead
        std::vector<engine::Vector3> points;
        bool isOverNet;  // whether the shuttle flies over the net and lands behind it
        int landingRow;
    };
    // Returns the weakest and the strongest shot, and the strongest to the left and to the right,
    // for good and bad hits.
    std::vector<Trail> DisplayTrail() const;

    // Returns the speed with which a shot at this angle lands closest to the middle of a row behind
    // the net.
    float CalculateSpeedForTargetRow(float angle, int targetRow) const;

    // By how much to change the shots from each row of the court. From each row, the player can hit
    // the shuttle strongly or weakly: isMaximum selects the strongest shot, otherwise the weakest.
    struct Shift {
        bool isMaximum = true;
        float angleDelta = 0, speedDelta = 0;        // for good hits
        float badAngleDelta = 0, badSpeedDelta = 0;  // for bad hits
    };
    std::string AdjustConfigBySwipeTime(const Shift& shift);

    // Returns an error if there is no such row.
    std::string CheckRow(int row) const;
    int TotalRows() const { return std::max(1, Config().hitAreaParamConfig.segmentationCount); }
    const CourtData& Court() const { return Config().courtData; }
    // Returns the distance from the net to the middle of a row.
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
