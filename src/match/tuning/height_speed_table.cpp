/*
 * Finds launch speeds by trial flights and answers queries from the tables filled with them. A
 * requested table starts with its distances set and its speeds open. Each Update() of the manager
 * solves one entry of the first unfinished table, so tables are completed one after another.
 * Queries use finished tables only, so a caller that relies on a requested table has to wait until
 * it is done. Loaded tables enter through Add() and are finished from the start.
 */
#include "match/tuning/height_speed_table.h"

#include <algorithm>

#include "engine/tasks/log.h"
#include "match/flight/badminton_simulation.h"
#include "match/tuning/game_config.h"

// Searches by bisection between 0.1 and 150. The first trial flies at about 75; if it lands beyond
// the target, 75 becomes the upper limit and the next trial flies at about 37.6. This works only
// as long as a higher speed carries the shuttle farther along x.
Fix64 SpeedSolver::FindInitialSpeed(const Fix64_3& startPos, const Fix64_3& targetPos,
                                    Fix64 heightAngle, Fix64 launchDir, Fix64 dt, Fix64 tolerance) {
    Fix64 low(0.1f), high = 150, bestSpeed = low, bestMiss = Fix64::MaxValue;
    for (int round = 0; round < 60; ++round) {
        const Fix64 speed = (low + high) * Fix64::Half;
        Fix64_3 position = startPos;
        Fix64_3 velocity =
            BadmintonSimulationCalculator::CalculateInitVelocity(heightAngle, launchDir, speed);
        // A flight ends at ground level or after 600 steps, which is 12 seconds at a dt of 0.02.
        // From a start height of 0 the loop would not run at all, and RequestBuild() refuses that
        // height.
        for (int step = 0; step < 600 && position.y > 0; ++step)
            BadmintonSimulationCalculator::Motion(velocity, position, dt, 1);

        const Fix64 miss = Fix64_3::SqrtDistance(position.ProjectXZ(), targetPos.ProjectXZ());
        // The miss is a squared distance, so the tolerance is squared too: 0.05 becomes 0.0025.
        if (miss < tolerance * tolerance) return speed;
        if (miss < bestMiss) {
            bestMiss = miss;
            bestSpeed = speed;
        }
        (position.x > targetPos.x ? high : low) = speed;
    }
    // Reached if no trial landed within the tolerance, for example because the target is too far
    // away even for the highest speed. The result is then the trial that landed closest, not the
    // last one.
    return bestSpeed;
}

HeightSpeedTableBuilder::HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight)
    : angle_(angle), startHeight_(startHeight) {
    constexpr Fix64 MinDistance = 1, MaxDistance = 15, Step(0.1f);
    // The cast rounds down, so the last distance cannot pass MaxDistance. The added 1 counts the
    // entry at MinDistance itself.
    const int count = static_cast<int>((MaxDistance - MinDistance) / Step) + 1;
    for (int i = 0; i < count; ++i) distances.push_back(MinDistance + Step * i);
    speeds.resize(count);
}

// The index is read from this->distances because the parameter of the same name has already been
// moved from. Setting it to the number of distances makes IsDone() true at once.
HeightSpeedTableBuilder::HeightSpeedTableBuilder(Fix64 angle, Fix64 startHeight,
                                                 std::vector<Fix64> distances,
                                                 std::vector<Fix64> speeds)
    : distances(std::move(distances)),
      speeds(std::move(speeds)),
      angle_(angle),
      startHeight_(startHeight),
      currentIndex_(this->distances.size()) {}

void HeightSpeedTableBuilder::Update() {
    if (IsDone()) return;
    speeds[currentIndex_] = SpeedSolver::FindInitialSpeed(
        {0, startHeight_, 0}, {distances[currentIndex_], 0, 0}, angle_, 0,
        GameConfig::GetInstance().gameLogicInterval, Fix64(0.05f));
    ++currentIndex_;
    if (IsDone())
        engine::Log::Info("Match", "[pre calculete] angle={} 完成高度 {} 预计算", angle_.ToString(),
                          startHeight_.ToString());
}

Fix64 HeightSpeedTableBuilder::GetSpeed(Fix64 distance, bool allowLerp) const {
    // Needs at least one entry. The first constructor creates its own distances, and Add() rejects
    // tables without any.
    if (distance <= distances[0]) return speeds[0];
    for (std::size_t i = 0; i + 1 < distances.size(); ++i) {
        const Fix64 from = distances[i], to = distances[i + 1];
        if (distance < from || to < distance) continue;
        // Two equal neighbours would make the division below divide by zero. Example for the
        // interpolation: with speed 20 at distance 2 and speed 30 at distance 3, a distance of 2.5
        // gives 25, or 20 if allowLerp is false.
        if (!allowLerp || from == to) return speeds[i];
        return speeds[i] + (distance - from) / (to - from) * (speeds[i + 1] - speeds[i]);
    }
    return speeds.back();
}

static auto Find(std::vector<HeightSpeedTableBuilder>& tables, Fix64 angle, Fix64 startHeight) {
    return std::ranges::find_if(tables, [&](const HeightSpeedTableBuilder& table) {
        return table.Angle() == angle && table.StartHeight() == startHeight;
    });
}

void HeightSpeedTableManager::RequestBuild(Fix64 angle, Fix64 startHeight) {
    if (startHeight != 0 && Find(tables_, angle, startHeight) == tables_.end())
        tables_.emplace_back(angle, startHeight);
}

void HeightSpeedTableManager::Add(std::vector<HeightSpeedTableBuilder>& tables,
                                  HeightSpeedTableBuilder table) {
    // GetSpeed() reads the first entry unchecked and uses one index for both columns, so a table
    // that breaks either rule must not get in.
    if (table.distances.empty() || table.distances.size() != table.speeds.size()) return;
    const auto same = Find(tables, table.Angle(), table.StartHeight());
    if (same != tables.end())
        *same = std::move(table);
    else
        tables.push_back(std::move(table));
}

void HeightSpeedTableManager::Update() {
    const auto running = std::ranges::find(tables_, false, &HeightSpeedTableBuilder::IsDone);
    if (running != tables_.end()) running->Update();
}

bool HeightSpeedTableManager::AllBuildFinished() const {
    // Also true if there are no tables.
    return std::ranges::all_of(tables_, &HeightSpeedTableBuilder::IsDone);
}

std::optional<Fix64> HeightSpeedTableManager::TryGetSpeed(Fix64 angle, Fix64 startHeight,
                                                          Fix64 distance, bool allowLerp) const {
    const HeightSpeedTableBuilder* table = TryResolveBuilder(angle, startHeight);
    if (!table) return {};
    return table->GetSpeed(distance, allowLerp);
}

const HeightSpeedTableBuilder* HeightSpeedTableManager::TryResolveBuilder(Fix64 angle,
                                                                          Fix64 startHeight) const {
    constexpr Fix64 AngleTolerance = 3, HeightTolerance(0.3f);
    const HeightSpeedTableBuilder* closest = nullptr;
    Fix64 smallestDifference = Fix64::MaxValue;
    for (const HeightSpeedTableBuilder& table : tables_) {
        const Fix64 angles = Fix64::Abs(table.Angle() - angle);
        const Fix64 heights = Fix64::Abs(table.StartHeight() - startHeight);
        // An exact match ends the search even if it is unfinished. The caller then gets nothing,
        // although a similar finished table may exist.
        if (angles == 0 && heights == 0) return table.IsDone() ? &table : nullptr;
        if (!table.IsDone() || angles > AngleTolerance || heights > HeightTolerance) continue;
        // The differences in angle and height are added without weights. For angle 45 and height
        // 2, a table for 44 and 2.1 scores 1.1 and beats one for 47 and 2, which scores 2.
        if (angles + heights >= smallestDifference) continue;
        smallestDifference = angles + heights;
        closest = &table;
    }
    return closest;
}
