// The names of the actors' animations in a match, and the number of frames for blending into each
// of them.
#pragma once

#include <array>
#include <boost/describe/class.hpp>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "match/fix/angle_utils.h"
#include "match/records/shot_type.h"

// One blend time in the settings. The entries form a list, so nothing prevents a key from
// occurring twice until the constructor of RVAnimationConfig puts them into a map.
struct BlendConfig {
    std::string key;  // the name of an animation
    int value = 0;
};
// Code that walks through the described members only sees those listed here, so a new field has to
// be added to this list too.
BOOST_DESCRIBE_STRUCT(BlendConfig, (), (key, value))

struct AnimationConfig {
    Fix64 SHORT_DISTANCE, LONG_DISTANCE;
    // For each Direction, the ending of the names of its run animations.
    std::map<std::string, std::string> runAniNameMap;
    // idleStr is a complete name, but the other three are beginnings to which the constructor
    // appends more. IsCrossAni also searches names for toHitMoveStr, so its text should not occur
    // in unrelated animations.
    std::string idleStr, toHitMoveStr, moveTiredStr, toCenter;
    // Parts that follow a beginning, as in toCenter + distanceLong + the ending of the direction.
    std::string distanceShort, distanceMiddle, distanceLong;
    // forwardSharkStr and blinkStr are searched for inside names, while receiveWaitStr is a
    // complete name.
    std::string forwardSharkStr, blinkStr, receiveWaitStr;
    std::string winStr, win2Str, loseStr;
    // Compared as complete names in IsDiveAnimation, so a longer name that merely contains one of
    // them is not a dive.
    std::string diveStr, diveL, diveR;
    std::string serverStandIdle, idle;
    std::string missAnimLeft, missAnimRight, badAnimLeft, badAnimRight, badDropLeft, badDropRight;
    std::string dropFarLeft, dropFarRight, dropNearLeft, dropNearRight, serveLeft, serveRight;
    std::string standSmash, flySmash, badShot;
    std::string prevDropNear, prevSmash, prevFlySmash, prevMiss;
    std::string drink, wipeSweat;
    // Chosen when ShotTypeHelper::IsBackHand is true for the shot, whatever its direction is.
    std::string prevDropFarBackHand, prevDropNearBackHand, dropFarBackHand, dropNearBackHand;
    std::string standSmashFail, flySmashFail;
    // Read once by the constructor of RVAnimationConfig; later changes do not reach
    // GetAnimationBlendTime.
    std::vector<BlendConfig> blendConfigs;
};
BOOST_DESCRIBE_STRUCT(AnimationConfig, (),
                      (SHORT_DISTANCE, LONG_DISTANCE, runAniNameMap, idleStr, toHitMoveStr,
                       moveTiredStr, toCenter, distanceShort, distanceMiddle, distanceLong,
                       forwardSharkStr, blinkStr, receiveWaitStr, winStr, win2Str, loseStr, diveStr,
                       diveL, diveR, serverStandIdle, idle, missAnimLeft, missAnimRight,
                       badAnimLeft, badAnimRight, badDropLeft, badDropRight, dropFarLeft,
                       dropFarRight, dropNearLeft, dropNearRight, serveLeft, serveRight, standSmash,
                       flySmash, badShot, prevDropNear, prevSmash, prevFlySmash, prevMiss, drink,
                       wipeSweat, prevDropFarBackHand, prevDropNearBackHand, dropFarBackHand,
                       dropNearBackHand, standSmashFail, flySmashFail, blendConfigs))

class RVAnimationConfig {
  public:
    // Leaves all names empty, so lookups return empty strings and the default blend time until a
    // filled object is assigned.
    RVAnimationConfig() = default;
    explicit RVAnimationConfig(AnimationConfig names);

    // The names of runs and the blend times are derived from this in the constructor. Changing it
    // afterwards leaves them as they were, so new settings need a new object.
    AnimationConfig config;

    const std::string& GetWaitStr() const { return config.idleStr; }
    const std::string& GetWaitServeAniName() const { return config.serverStandIdle; }
    const std::string& GetWaitBeServeAniName() const { return config.receiveWaitStr; }
    // Reads idle, whereas GetWaitStr reads idleStr. They are separate settings, and IsCrossAni
    // accepts both.
    const std::string& GetWaitHitIdleStr() const { return config.idle; }
    const std::string& GetWinStr() const { return config.winStr; }
    const std::string& GetWin2() const { return config.win2Str; }
    const std::string& GetLoseStr() const { return config.loseStr; }

    // Return the animation for a run from curPos to targetPos.
    const std::string& GetShortRunAnimation(const Fix64_3& curPos, const Fix64_3& targetPos,
                                            bool isMirror) const;
    const std::string& GetBlinkAnimation(const Fix64_3& curPos, const Fix64_3& targetPos,
                                         bool isMirror) const;
    const std::string& GetRunAnimation(const Fix64_3& curPos, const Fix64_3& targetPos,
                                       bool isMirror, bool isExhausted, bool isToCenter) const;

    const std::string& GetAnimation(ShotType shotType, Direction direction, int qualityLevel,
                                    bool isCoach) const;
    const std::string& GetHitAnimation(ShotType shotType, Direction direction, int qualityLevel,
                                       bool isCoach) const {
        return GetAnimation(shotType, direction, qualityLevel, isCoach);
    }
    const std::string& GetMissAnim(Direction direction) const;
    const std::string& GetPrevHitAnimation(ShotType type) const;

    int GetAnimationBlendTime(std::string_view aniName) const;
    bool IsDiveAnimation(std::string_view aniName) const;
    bool IsCrossAni(std::string_view aniName) const;

  private:
    // Runs is the number of values and sizes runs_, so it has to stay last. A new run also needs a
    // beginning at the same position in the constructor.
    enum Run { Short, Blink, Tired, Long, ToCenter, Runs };
    const std::string& GetRun(Run run, const Fix64_3& curPos, const Fix64_3& targetPos,
                              bool isMirror) const;

    // Stored instead of joined on demand, because the getters return references and a temporary
    // string would be gone by then.
    std::array<std::array<std::string, 8>, Runs> runs_;  // indexed by Run and Direction
    // std::less<> allows a search by string_view without creating a string for each lookup.
    std::map<std::string, int, std::less<>> blendByAniName_;
};
