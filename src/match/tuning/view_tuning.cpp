#include "match/tuning/view_tuning.h"

#include <algorithm>
#include <array>
#include <span>

const Fix64Bounds* BadmintonViewConfig::GuideBadmintonFallPosition(int area) {
    // The two service boxes of the away half, and the whole away half.
    static constexpr Fix64Bounds Left{{-1.285f, 4.34f}, {2.61f, 4.72f}};
    static constexpr Fix64Bounds Right{{1.285f, 4.34f}, {2.61f, 4.72f}};
    static constexpr Fix64Bounds Half{{0.0f, 3.35f}, {5.18f, 6.7f}};
    switch (area) {
        case 0:
            return &Left;
        case 1:
            return &Right;
        case 16:
            return &Half;
        default:
            return nullptr;
    }
}

float BadmintonViewConfig::GetRadius(ShotType shotType, int qualityLv, bool isTired) {
    // The radii for one type of shot, by quality level: `fresh` for actors who are not tired,
    // `tired` for the others. Levels above 2 use the last value.
    struct Radii {
        ShotType shotType;
        std::array<float, 3> fresh, tired;
    };
    static constexpr Radii Table[] = {
        {ShotType::Serve, {0.5f, 0.5f, 0.5f}, {0.65f, 0.65f, 0.65f}},
        {ShotType::Drop_Near, {0.5f, 0.9f, 1.9f}, {0.65f, 1.17f, 2.47f}},
        {ShotType::Stand_Smash, {0.5f, 0.9f, 1.3f}, {0.65f, 1.17f, 1.3f}},
        {ShotType::Fly_Smash, {0.5f, 0.5f, 0.5f}, {0.65f, 0.65f, 0.65f}},
        {ShotType::Drop_Far, {0.65f, 1.5f, 1.9f}, {0.845f, 1.95f, 2.47f}},
    };
    const auto radii = std::ranges::find(Table, shotType, &Radii::shotType);
    if (radii == std::end(Table)) return 1.6f;
    return (isTired ? radii->tired : radii->fresh)[std::clamp(qualityLv, 0, 2)];
}

float BadmintonViewConfig::GetBaseMoveSpeedRate(std::string_view animationName) {
    static constexpr std::pair<std::string_view, float> Rates[] = {
        {"Short", 1.63f}, {"Middle", 1.83f}, {"Long", 2.18f}, {"Tired", 1.18f}, {"Lunge", 0.0f}};
    for (const auto& [part, rate] : Rates)
        if (animationName.find(part) != std::string_view::npos) return rate;
    return 1;
}
