/*
 * Turns the configured parts of names into complete animation names and picks the one that fits a
 * run, a hit or a miss. The constructor does the combining once: it fills gaps in the settings,
 * joins beginnings and endings into runs_, and indexes the blend times by name. The lookups
 * afterwards only select among stored strings and return references to them, so these references
 * must not outlive the object. A name missing from the settings is not reported; it comes back as
 * an empty string.
 */
#include "match/tuning/animation_config.h"

#include <boost/describe/enum_from_string.hpp>
#include <charconv>

namespace {

// Reads a direction, which can be a name ("FL") or a number.
bool ParseDirection(const std::string& key, Direction& direction) {
    // Names are tried first, then numbers. A number has to fill the whole key: "3" is accepted,
    // while "3a" and an empty key are rejected.
    if (boost::describe::enum_from_string(key.c_str(), direction)) return true;
    int number = 0;
    const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), number);
    if (error != std::errc() || end != key.data() + key.size()) return false;
    // This is assigned before the range is checked, so callers may use direction only if the
    // result is true.
    direction = static_cast<Direction>(number);
    // The limit of 8 matches the arrays that the direction indexes.
    return number >= 0 && number < 8;
}

}  // namespace

// names has been moved from once the body runs, so everything below has to read config instead.
RVAnimationConfig::RVAnimationConfig(AnimationConfig names) : config(std::move(names)) {
    // If there is no animation for bad drops, the one for all bad hits is used.
    if (config.badDropLeft.empty()) config.badDropLeft = config.badAnimLeft;
    if (config.badDropRight.empty()) config.badDropRight = config.badAnimRight;

    // A direction without an entry keeps an empty ending, and its runs then consist of the
    // beginning alone. If a direction is given both as a number and as a name, the name wins,
    // because the map visits digits before letters.
    std::array<std::string, 8> endings;
    for (const auto& [key, ending] : config.runAniNameMap)
        if (Direction direction{}; ParseDirection(key, direction))
            endings[static_cast<int>(direction)] = ending;
    // The order has to be that of the enum Run, since the position in this list becomes the first
    // index of runs_. For example, the beginning "Move" + "Short" and the ending "_FL" give
    // "MoveShort_FL".
    const std::string beginnings[Runs] = {
        config.toHitMoveStr + config.distanceShort, config.toHitMoveStr + config.blinkStr,
        config.moveTiredStr, config.toHitMoveStr + config.distanceLong,
        config.toCenter + config.distanceLong};
    for (int run = 0; run < Runs; ++run)
        for (int i = 0; i < 8; ++i) runs_[run][i] = beginnings[run] + endings[i];
    // If a key occurs more than once, its last entry counts.
    for (const BlendConfig& blend : config.blendConfigs) blendByAniName_[blend.key] = blend.value;
}

const std::string& RVAnimationConfig::GetRun(Run run, const Fix64_3& curPos,
                                             const Fix64_3& targetPos, bool isMirror) const {
    return runs_[run][static_cast<int>(AngleUtils::GetDirection(curPos, targetPos, isMirror))];
}

const std::string& RVAnimationConfig::GetShortRunAnimation(const Fix64_3& curPos,
                                                           const Fix64_3& targetPos,
                                                           bool isMirror) const {
    return GetRun(Short, curPos, targetPos, isMirror);
}

const std::string& RVAnimationConfig::GetBlinkAnimation(const Fix64_3& curPos,
                                                        const Fix64_3& targetPos,
                                                        bool isMirror) const {
    return GetRun(Blink, curPos, targetPos, isMirror);
}

const std::string& RVAnimationConfig::GetRunAnimation(const Fix64_3& curPos,
                                                      const Fix64_3& targetPos, bool isMirror,
                                                      bool isExhausted, bool isToCenter) const {
    // Exhaustion comes first: a tired actor who runs back to the centre gets the tired run, not
    // the one to the centre.
    return GetRun(isExhausted ? Tired : isToCenter ? ToCenter : Long, curPos, targetPos, isMirror);
}

const std::string& RVAnimationConfig::GetAnimation(ShotType shotType, Direction direction,
                                                   int qualityLevel, bool isCoach) const {
    // Every direction other than L counts as right.
    const bool isLeft = direction == Direction::L;
    // Only level 2 shows a bad hit; the other levels share the normal animations. Coaches and
    // standing smashes are exempt and continue to the switch below, while a flying smash of level
    // 2 gets the general bad animation.
    if (qualityLevel == 2 && !isCoach && shotType != ShotType::Stand_Smash) {
        // Bad drops have their own animation, because they are hit lower than other bad shots.
        if (ShotTypeHelper::GetBaseShotType(shotType) == ShotType::Drop_Near)
            return isLeft ? config.badDropLeft : config.badDropRight;
        return isLeft ? config.badAnimLeft : config.badAnimRight;
    }

    // For drops, the side follows from the type of shot. The direction only matters for serves and
    // for the bad hits above.
    const bool isBackHand = ShotTypeHelper::IsBackHand(shotType);
    switch (ShotTypeHelper::GetBaseShotType(shotType)) {
        case ShotType::Drop_Far:
            return isBackHand ? config.dropFarBackHand : config.dropFarRight;
        case ShotType::Drop_Near:
            return isBackHand ? config.dropNearBackHand : config.dropNearRight;
        case ShotType::Stand_Smash:
            return config.standSmash;
        case ShotType::Serve:
            return isLeft ? config.serveLeft : config.serveRight;
        case ShotType::Bad:
            return config.badShot;
        case ShotType::Fly_Smash:
            return config.flySmash;
        default:
            return config.dropFarRight;
    }
}

const std::string& RVAnimationConfig::GetMissAnim(Direction direction) const {
    return direction == Direction::L ? config.missAnimLeft : config.missAnimRight;
}

const std::string& RVAnimationConfig::GetPrevHitAnimation(ShotType type) const {
    const bool isBackHand = ShotTypeHelper::IsBackHand(type);
    switch (ShotTypeHelper::GetBaseShotType(type)) {
        case ShotType::Drop_Far:
            // Fore-hand far drops share their preparation with smashes; only the back-hand ones
            // have their own.
            return isBackHand ? config.prevDropFarBackHand : config.prevSmash;
        case ShotType::Drop_Near:
            return isBackHand ? config.prevDropNearBackHand : config.prevDropNear;
        case ShotType::Miss:
            return config.prevDropNear;
        case ShotType::Fly_Smash:
            return config.prevFlySmash;
        default:
            return config.prevSmash;
    }
}

int RVAnimationConfig::GetAnimationBlendTime(std::string_view aniName) const {
    const auto found = blendByAniName_.find(aniName);
    // An animation without an entry blends over 7 frames. A configured 0 is returned as 0 and not
    // replaced.
    return found != blendByAniName_.end() ? found->second : 7;
}

bool RVAnimationConfig::IsDiveAnimation(std::string_view aniName) const {
    return aniName == config.diveStr || aniName == config.diveL || aniName == config.diveR;
}

bool RVAnimationConfig::IsCrossAni(std::string_view aniName) const {
    const auto contains = [&](const std::string& part) {
        return aniName.find(part) != std::string_view::npos;
    };
    // Blinks must be ruled out first, because the constructor builds their names from toHitMoveStr
    // too, and the test below would accept them. Empty names are ruled out as well, since they
    // would equal an idle name that is not configured. blinkStr must not be empty: an empty part
    // is found in every name.
    if (aniName.empty() || contains(config.blinkStr)) return false;
    return contains(config.toHitMoveStr) || aniName == config.idleStr || aniName == config.idle ||
           contains(config.forwardSharkStr);
}
