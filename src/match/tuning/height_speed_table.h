// How fast a shuttle must leave the racket to land at a distance: solved beforehand for pairs of
// launch angle and height, since trial flights take too long during a match.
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
    // For a launch along +x.
    static Fix64 FindInitialSpeed(const Fix64_3& startPos, const Fix64_3& targetPos,
                                  Fix64 heightAngle, Fix64 launchDir, Fix64 dt, Fix64 tolerance);
};

// The speeds of one angle and height over a row of distances.
class HeightSpeedTableBuilder {
  public:
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight);  // to be built
    HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight, std::vector<Fix64> distances,
                            std::vector<Fix64> speeds);

    const Fix64& Angle() const { return angle_; }
    const Fix64& StartHeight() const { return startHeight_; }

    bool IsDone() const { return currentIndex_ == distances.size(); }
    void Update();  // solves one distance more

    // At the ends of the row and beyond them, the speed there.
    Fix64 GetSpeed(Fix64 distance, bool allowLerp) const;

    std::vector<Fix64> distances, speeds;

  private:
    Fix64 angle_, startHeight_;
    std::size_t currentIndex_ = 0;
};

class HeightSpeedTableManager {
  public:
    // Does nothing for a height of 0 or a table that is there already.
    void RequestBuild(Fix64 angle, Fix64 startHeight);
    // Once in each rendered frame: one distance of one table.
    void Update();
    bool AllBuildFinished() const;
    // One that is solved. It takes the place of an earlier one for the same angle and height.
    void Add(HeightSpeedTableBuilder table) { Add(tables_, std::move(table)); }

    // From the table itself or a close neighbour; none while the table is being built.
    std::optional<Fix64> TryGetSpeed(Fix64 angle, Fix64 startHeight, Fix64 distance,
                                     bool allowLerp) const;

    std::vector<std::byte> ToBinary() const;
    std::string ToJson() const;
    // These replace all tables, or say what is wrong and change nothing. Entries without as many
    // speeds as distances are skipped.
    std::string LoadBinary(std::span<const std::byte> bytes);
    std::string LoadJson(std::string_view json);

  private:
    const HeightSpeedTableBuilder* TryResolveBuilder(Fix64 angle, Fix64 startHeight) const;
    static void Add(std::vector<HeightSpeedTableBuilder>& tables, HeightSpeedTableBuilder table);

    std::vector<HeightSpeedTableBuilder> tables_;  // the order decides between equal neighbours
};
