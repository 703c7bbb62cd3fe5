// Tables of the speed that a shuttle needs to land at a distance. They are calculated in advance
// for pairs of launch angle and height, because trial flights would take too long during a match.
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
    // The launch must be along +x.
    static Fix64 FindInitialSpeed(const Fix64_3& startPos, const Fix64_3& targetPos,
                                  Fix64 heightAngle, Fix64 launchDir, Fix64 dt, Fix64 tolerance);
};

// The speeds for one launch angle and height, by distance.
class HeightSpeedTableBuilder {
  public:
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight);  // an empty table, filled by Update()
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight, std::vector<Fix64> distances,
                            std::vector<Fix64> speeds);

    const Fix64& Angle() const { return angle_; }
    const Fix64& StartHeight() const { return startHeight_; }

    bool IsDone() const { return currentIndex_ == distances.size(); }
    void Update();  // calculates the speed for the next distance

    // For distances outside the table, returns the speed at its nearest end.
    Fix64 GetSpeed(Fix64 distance, bool allowLerp) const;

    std::vector<Fix64> distances, speeds;

  private:
    Fix64 angle_, startHeight_;
    std::size_t currentIndex_ = 0;
};

class HeightSpeedTableManager {
  public:
    // Adds a table that Update() will calculate. Does nothing if the height is 0 or the table
    // exists.
    void RequestBuild(Fix64 angle, Fix64 startHeight);
    // Called once per rendered frame. Calculates one distance of one table.
    void Update();
    bool AllBuildFinished() const;
    // Adds a finished table. It replaces one with the same angle and height.
    void Add(HeightSpeedTableBuilder table) { Add(tables_, std::move(table)); }

    // Uses the table for that angle and height or, if there is none, a similar one. Returns nothing
    // if there is neither, or while the table is being calculated.
    std::optional<Fix64> TryGetSpeed(Fix64 angle, Fix64 startHeight, Fix64 distance,
                                     bool allowLerp) const;

    std::vector<std::byte> ToBinary() const;
    std::string ToJson() const;
    // Replace all tables. On failure they return the error and change nothing. Tables with
    // different numbers of speeds and distances are skipped.
    std::string LoadBinary(std::span<const std::byte> bytes);
    std::string LoadJson(std::string_view json);

  private:
    const HeightSpeedTableBuilder* TryResolveBuilder(Fix64 angle, Fix64 startHeight) const;
    static void Add(std::vector<HeightSpeedTableBuilder>& tables, HeightSpeedTableBuilder table);

    std::vector<HeightSpeedTableBuilder> tables_;  // the order decides between similar tables
};
