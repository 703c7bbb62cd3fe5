// Tables that contain the launch speed with which a shuttle lands at a certain distance. Robots use
// them to aim. There is one table for each pair of launch angle and height. They are calculated in
// advance, because the calculation needs many trial flights, which would take too long during a
// match.
#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "match/fix/fix64_3.h"

class SpeedSolver {
  public:
    // Finds the speed with which a shuttle lands at targetPos. The target must be in the direction
    // +x.
    static Fix64 FindInitialSpeed(const Fix64_3& startPos, const Fix64_3& targetPos,
                                  Fix64 heightAngle, Fix64 launchDir, Fix64 dt, Fix64 tolerance);
};

// A table that contains the launch speed for each distance. It is only valid for one launch angle
// and one height.
class HeightSpeedTableBuilder {
  public:
    // Creates an empty table, which Update() fills.
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight);
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight, std::vector<Fix64> distances,
                            std::vector<Fix64> speeds);

    const Fix64& Angle() const { return angle_; }
    const Fix64& StartHeight() const { return startHeight_; }

    bool IsDone() const { return currentIndex_ == distances.size(); }
    void Update();  // calculates the speed for the next distance

    // Returns the speed for a distance. Distances outside the table count as its nearest one.
    Fix64 GetSpeed(Fix64 distance, bool allowLerp) const;

    std::vector<Fix64> distances, speeds;

  private:
    Fix64 angle_, startHeight_;
    std::size_t currentIndex_ = 0;
};

class HeightSpeedTableManager {
  public:
    // Adds a table that Update() will fill step by step. Does nothing if the height is 0 or the
    // table exists.
    void RequestBuild(Fix64 angle, Fix64 startHeight);
    // Called in each rendered frame. Calculates the next missing entry of the requested tables.
    // Calculating a whole table at once would take too long.
    void Update();
    bool AllBuildFinished() const;
    // Adds a complete table. It replaces a table with the same angle and height.
    void Add(HeightSpeedTableBuilder table) { Add(tables_, std::move(table)); }

    // Returns the speed for a distance, from the table for this angle and height or, if there is
    // none, from a similar one. Returns nothing if there is no similar table either, or if the
    // table is not complete.
    std::optional<Fix64> TryGetSpeed(Fix64 angle, Fix64 startHeight, Fix64 distance,
                                     bool allowLerp) const;

    std::vector<std::byte> ToBinary() const;
    std::string ToJson() const;
    // Replace all tables. If the data is invalid, they return an error and change nothing. Tables
    // whose numbers of speeds and distances differ are skipped.
    std::string LoadBinary(std::span<const std::byte> bytes);
    std::string LoadJson(std::string_view json);

  private:
    const HeightSpeedTableBuilder* TryResolveBuilder(Fix64 angle, Fix64 startHeight) const;
    static void Add(std::vector<HeightSpeedTableBuilder>& tables, HeightSpeedTableBuilder table);

    // If two tables are equally similar to the requested one, the first one is used.
    std::vector<HeightSpeedTableBuilder> tables_;
};
