/*
 * Loads shot parameters from the tuning, simulates the flights they produce and writes edited
 * values back to the hit-area JSON file. Reading, writing and batch adjustment each go through
 * Init, which reloads tuning_ and checks the selected shot, row and swipe duration; params is left
 * alone there, so edits survive until they are written. The flight methods use tuning_ as last
 * loaded, so ReadParamsFromConfig has to come first. Flights start at negative z and travel
 * towards positive z, where the target rows lie. Both writing paths end in Save, which validates
 * the changed tuning before it replaces the file.
 */
#include "trajectory/trail_point_editor.h"

#include <nlohmann/json.hpp>

#include "core/utils/json_helper.h"
#include "engine/files/files.h"
#include "match/flight/flight_prediction.h"

using engine::Vector3;

namespace {

constexpr std::string_view HitAreaFile = "AssetRaw/Config/ingameConfs/hit/hitAreaParam.json";
constexpr float HalfCourt = 6.7f;  // metres from the net to the back line

// Formats JSON like the tuning files, with lists of numbers on one line, so that a diff shows only
// real changes.
std::string FormatJson(const engine::Json& json, int depth = 0) {
    // Integers and decimals both pass through double, so whole numbers beyond 2^53 would lose
    // digits.
    if (json.is_number()) return fmt::format("{}", json.get<double>());
    if (!json.is_structured()) return json.dump();
    // Only the first element decides: a list that begins with a number stays on one line, while a
    // list of lists is broken up and its inner lists are not. The empty check must precede
    // json[0].
    const bool isLine = json.is_array() && (json.empty() || json[0].is_number());
    // The line break carries the indentation of this container's closing bracket; children add
    // four more spaces. At depth 1 the bracket gets 4 spaces and the children 8.
    const std::string line = isLine ? "" : "\n" + std::string(4 * depth, ' ');
    std::string text;
    for (const auto& [name, value] : json.items())
        text +=
            fmt::format("{}{}{}{}{}",
                        text.empty() ? ""
                        : isLine     ? ", "
                                     : ",",
                        line, isLine ? "" : "    ", json.is_object() ? "\"" + name + "\": " : "",
                        FormatJson(value, depth + 1));
    return json.is_object() ? "{" + text + line + "}" : "[" + text + line + "]";
}

}  // namespace

// Loads the saved tuning each time, because another program may have changed it.
std::string TrailPointEditor::Init() {
    tuning_ = {};
    const std::vector<std::string> errors = tuning_.Load(folder);
    if (!errors.empty()) return errors.front();
    if (ShotTypeHelper::GetShotTypeIndex(shotType) < 0 || !Config().TryGetHitConfig(shotType))
        return "the tuning has no parameters for this kind of shot";
    // The row can be checked only after loading, because the number of rows comes from the tuning.
    if (std::string error = CheckRow(currentRow); !error.empty()) return error;
    // The writing methods use the duration minus one as an array index, so one definite duration
    // must be chosen.
    if (swipeTimeType == SwipeTimeType::Random)
        return "the duration of the swipe must be Short, Middle or Long";
    return {};
}

std::string TrailPointEditor::CheckRow(int row) const {
    if (row >= 0 && row < TotalRows()) return {};
    return fmt::format("there is no row {}: rows are numbered from 0 to {}", row, TotalRows() - 1);
}

// If Init fails, params keeps its previous values.
std::string TrailPointEditor::ReadParamsFromConfig() {
    if (std::string error = Init(); !error.empty()) return error;
    const HitShotParam& entry = Config().hitAreaParamConfig.GetHitParam(shotType, currentRow);
    // Copies by position, so the order of the pointers must match the stored order: minimum angle,
    // maximum angle, minimum speed, maximum speed, then height.
    const auto read = [](const auto& from, std::initializer_list<float*> to) {
        std::size_t i = 0;
        for (float* number : to) *number = static_cast<float>(from[i++]);
    };
    TrailParams& p = params;
    read(entry.GetNormalParamsBySwipeTime(swipeTimeType),
         {&p.minAngle, &p.maxAngle, &p.minSpeed, &p.maxSpeed, &p.normalHitHeight});
    read(entry.GetBadParamsBySwipeTime(swipeTimeType),
         {&p.badMinAngle, &p.badMaxAngle, &p.badMinSpeed, &p.badMaxSpeed});
    read(entry.normalDirectionAngleRange,
         {&p.normalTargetRow, &p.normalLeftColumn, &p.normalRightColumn});
    read(entry.badDirectionAngleRange, {&p.badTargetRow, &p.badLeftColumn, &p.badRightColumn});
    return {};
}

// The result points into the given row, so reloading tuning_ invalidates it.
HitShotParam* TrailPointEditor::FindEntry(HitParam& row) const {
    const auto found = std::ranges::find(
        row.hitShotParams, ShotTypeHelper::GetShotTypeIndex(shotType), &HitShotParam::hitType);
    return found == row.hitShotParams.end() ? nullptr : &*found;
}

std::string TrailPointEditor::WriteParamsToConfig() {
    if (std::string error = Init(); !error.empty()) return error;
    std::vector<HitParam>& rows = tuning_.baseConfig.hitAreaParamConfig.hitParams;
    // Rows are matched by rowID, not by their position in the list.
    const auto row = std::ranges::find(rows, currentRow, &HitParam::rowID);
    HitShotParam* const entry = row == rows.end() ? nullptr : FindEntry(*row);
    if (!entry) return "未找到匹配的配置项，写入被跳过";

    const std::size_t swipe = static_cast<std::size_t>(swipeTimeType) - 1;
    // Overwrites only as many elements as are given: the four angles and speeds leave the height
    // at index 4 untouched.
    const auto write = [](auto& to, std::initializer_list<float> from) {
        std::ranges::transform(from, to.begin(), [](float number) { return Fix64(number); });
    };
    const TrailParams& p = params;
    HitShotParam::Row &good = entry->normalHitParamBySwipTime[swipe],
                      &bad = entry->badQualityHitParamBySwipTime[swipe];
    write(good, {p.minAngle, p.maxAngle, p.minSpeed, p.maxSpeed});
    write(bad, {p.badMinAngle, p.badMaxAngle, p.badMinSpeed, p.badMaxSpeed});
    // Good and bad hits get the same height. Zero or less means that no height is set, so the
    // stored ones remain.
    if (p.normalHitHeight > 0) good[4] = bad[4] = Fix64(p.normalHitHeight);
    // The target cells are not split by swipe duration, so this changes them for the other
    // durations of the shot too.
    write(entry->normalDirectionAngleRange,
          {p.normalTargetRow, p.normalLeftColumn, p.normalRightColumn});
    write(entry->badDirectionAngleRange, {p.badTargetRow, p.badLeftColumn, p.badRightColumn});
    return Save();
}

std::string TrailPointEditor::Save() const {
    // Values with which no match could start are not saved.
    const std::vector<std::string> errors = tuning_.Check();
    if (!errors.empty()) return errors.front();
    const std::string path = fmt::format("{}/{}", folder, HitAreaFile);
    const auto before = engine::ReadFile(path);
    if (!before) return before.error;
    engine::Json document = engine::Json::parse(*before);  // keeps the order of keys
    // Replaces whole top-level values; top-level keys that exist only in the file are kept.
    document.update(engine::Json::parse(JsonHelper::ToJson(Config().hitAreaParamConfig)));
    return engine::WriteFile(path, FormatJson(document) + "\n");
}

// Shifts the freshly loaded values, so repeated calls add up. params is not refreshed: read again
// before WriteParamsToConfig, or it puts the old values of currentRow back.
std::string TrailPointEditor::AdjustConfigBySwipeTime(const Shift& shift) {
    if (shotType == ShotType::Serve) return "发球类型不支持批量调整，已跳过";
    if (std::string error = Init(); !error.empty()) return error;
    const std::size_t swipe = static_cast<std::size_t>(swipeTimeType) - 1;
    const auto add = [&](HitShotParam::Row& row, float angle, float speed) {
        // Angles are at 0 and 1, speeds at 2 and 3, each minimum first. The strongest shot
        // therefore changes 1 and 3, the weakest 0 and 2.
        const int first = shift.isMaximum ? 1 : 0;
        row[first] = Fix64(static_cast<float>(row[first]) + angle);
        row[first + 2] = Fix64(static_cast<float>(row[first + 2]) + speed);
    };
    int changed = 0;
    for (HitParam& row : tuning_.baseConfig.hitAreaParamConfig.hitParams) {
        HitShotParam* const entry = FindEntry(row);
        if (!entry) continue;
        add(entry->normalHitParamBySwipTime[swipe], shift.angleDelta, shift.speedDelta);
        add(entry->badQualityHitParamBySwipTime[swipe], shift.badAngleDelta, shift.badSpeedDelta);
        ++changed;
    }
    return changed > 0 ? Save() : "未找到匹配的配置项，写入被跳过";
}

// Row 0 is farthest from the net. With 5 rows each is 1.34 m deep, so the middle of row 0 is at
// 4.5 * 1.34 = 6.03 m and that of row 4 at 0.67 m.
float TrailPointEditor::DistanceOfRow(int row) const {
    const float depth = HalfCourt / static_cast<float>(TotalRows());
    return (static_cast<float>(TotalRows() - 1 - row) + 0.5f) * depth;
}

Vector3 TrailPointEditor::StartPoint() const {
    const float height =
        params.normalHitHeight > 0
            ? params.normalHitHeight
            : static_cast<float>(Config().GetHitHeight(shotType, currentRow, swipeTimeType));
    return {0, height, -DistanceOfRow(currentRow)};
}

// Records the position after each step, so the starting point is not in the list. If the shuttle
// has not landed after MaxFrames steps, the last position counts as the landing point.
TrailPointEditor::Trail TrailPointEditor::Fly(const char* name, float angle, float speed,
                                              float direction) const {
    Trail trail{name, angle, speed, direction, {}, false, 0};
    HitInfo hit;
    hit.heightAngle = Fix64(angle);
    hit.speed = Fix64(speed);
    hit.launchDirection = Fix64(direction);
    PredictedFlight flight{Fix64_3(StartPoint()), hit.GetBaseVelocity()};
    for (int i = 0; i < PredictedFlight::MaxFrames; ++i) {
        const bool hasLanded = flight.Step(Config(), shotType);
        trail.points.emplace_back(flight.position);
        if (hasLanded) break;
    }
    trail.isOverNet = CheckTrajectoryOverNet(trail.points);
    trail.landingRow = FindRow(trail.points.back());
    return trail;
}

Vector3 TrailPointEditor::SimulateTrajectory(float angle, float speed) const {
    return Fly("", angle, speed, 90).points.back();
}

// Picks the row whose middle is nearest, even for a landing outside the court: beyond the back
// line gives row 0, before the net the last row. With 5 rows, z = 5 gives row 1, whose middle is
// at 4.69.
int TrailPointEditor::FindRow(Vector3 landing) const {
    int nearest = 0;
    for (int row = 1; row < TotalRows(); ++row)
        if (std::abs(DistanceOfRow(row) - landing.z) < std::abs(DistanceOfRow(nearest) - landing.z))
            nearest = row;
    return nearest;
}

bool TrailPointEditor::CheckTrajectoryOverNet(const std::vector<Vector3>& points) const {
    const CourtData& court = Config().courtData;
    const float net = static_cast<float>(court.netCenterZ);
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vector3 from = points[i - 1], to = points[i];
        // Only a step that crosses the plane of the net can hit it.
        if ((from.z < net) == (to.z < net)) continue;
        const auto meets = [&](const Fix64Bounds& bounds) {
            return CourtData::IsBallInNetBounds(Fix64_3(from), Fix64_3(to), bounds);
        };
        // Touching the net fails the shot unless the same step also meets the upper part.
        if (meets(court.netBounds) && !meets(court.upperPartNetBounds)) return false;
    }
    // A shot that drops short never crosses the plane, so it is rejected here.
    return points.back().z > net;
}

BadmintonBaseConfig::AngleRange TrailPointEditor::GetHorizontalAngleRange(int quality) const {
    // Works on a copy, so unsaved target cells from params take effect without changing tuning_.
    HitShotParam entry = Config().hitAreaParamConfig.GetHitParam(shotType, currentRow);
    const TrailParams& p = params;
    entry.normalDirectionAngleRange = {Fix64(p.normalTargetRow), Fix64(p.normalLeftColumn),
                                       Fix64(p.normalRightColumn)};
    entry.badDirectionAngleRange = {Fix64(p.badTargetRow), Fix64(p.badLeftColumn),
                                    Fix64(p.badRightColumn)};
    // The angles are calculated for a player in the column next to the middle line.
    return Config().CalculateShotAngleByHalfCourt(entry, TotalRows() - 1, currentRow, quality);
}

std::vector<TrailPointEditor::Trail> TrailPointEditor::DisplayTrail() const {
    const TrailParams& p = params;
    std::vector<Trail> trails{
        Fly("good, weakest", p.minAngle, p.minSpeed, 90),
        Fly("good, strongest", p.maxAngle, p.maxSpeed, 90),
        Fly("bad, weakest", p.badMinAngle, p.badMinSpeed, 90),
        Fly("bad, strongest", p.badMaxAngle, p.badMaxSpeed, 90),
    };
    // Trail stores only the name pointer, so the names must outlive the trails, as string literals
    // do.
    const auto addSides = [&](int quality, const char* left, const char* right, float angle,
                              float speed) {
        const auto [leftAngle, rightAngle] = GetHorizontalAngleRange(quality);
        trails.push_back(Fly(left, angle, speed, static_cast<float>(leftAngle)));
        trails.push_back(Fly(right, angle, speed, static_cast<float>(rightAngle)));
    };
    addSides(1, "good, to the left", "good, to the right", p.maxAngle, p.maxSpeed);
    addSides(2, "bad, to the left", "bad, to the right", p.badMaxAngle, p.badMaxSpeed);
    return trails;
}

// Halves the speed range 1 to 200, starting at 100.5, for a shot from currentRow; this relies on
// faster shots landing farther away. At most 15 flights narrow it below 0.01. A row out of reach
// yields the closest speed tried. targetRow is not checked here; use CheckRow first.
float TrailPointEditor::CalculateSpeedForTargetRow(float angle, int targetRow) const {
    constexpr float Tolerance = 0.1f;  // metres from the middle of the row
    const float target = DistanceOfRow(targetRow);
    float low = 1, high = 200, best = 1, bestError = std::numeric_limits<float>::max();
    while (high - low >= 0.01f) {
        const float speed = (low + high) / 2;
        const float miss = SimulateTrajectory(angle, speed).z - target;
        // The last speed tried need not be the closest, so the best one is remembered separately.
        if (std::abs(miss) < bestError) {
            best = speed;
            bestError = std::abs(miss);
        }
        if (bestError < Tolerance) break;
        (miss < 0 ? low : high) = speed;
    }
    return best;
}
