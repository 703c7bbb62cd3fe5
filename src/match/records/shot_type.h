// The types of shots. The lowest 8 bits of a value are the shot itself. The next 8 bits tell
// whether it is a forehand or a back-hand shot: a back-hand clear is Drop_Far + BackHand.
#pragma once

#include <boost/describe/enum.hpp>

enum class ShotType : int {
    None = 0,
    Drop_Far = 1,   // a clear: long, to the back of the court
    Drop_Near = 2,  // a drop: short, just over the net
    Stand_Smash = 3,
    Serve = 4,
    Dive_Hit = 5,
    Miss = 6,
    Bad = 7,
    Fly_Smash = 8,  // a jump smash
    Drop_Far_BackHand = 513,
    Drop_Near_BackHand = 514,
    Stand_Smash_BackHand = 515,
    Fly_Smash_BackHand = 520,
};
BOOST_DESCRIBE_ENUM(ShotType, None, Drop_Far, Drop_Near, Stand_Smash, Serve, Dive_Hit, Miss, Bad,
                    Fly_Smash, Drop_Far_BackHand, Drop_Near_BackHand, Stand_Smash_BackHand,
                    Fly_Smash_BackHand)

enum class HandType : int { None = 0, ForeHand = 256, BackHand = 512 };

// How long a swipe took. Random: a robot chooses one of the durations.
enum class SwipeTimeType : int { Random, Short, Middle, Long };

class ShotTypeHelper {
  public:
    static constexpr int BASE_TYPE_MASK = 255;
    static constexpr int HAND_TYPE_MASK = 65280;

    static constexpr ShotType GetBaseShotType(ShotType type) {
        return static_cast<ShotType>(static_cast<int>(type) & BASE_TYPE_MASK);
    }
    static constexpr HandType GetHandType(ShotType type) {
        return static_cast<HandType>(static_cast<int>(type) & HAND_TYPE_MASK);
    }
    static constexpr bool IsBackHand(ShotType type) {
        return GetHandType(type) == HandType::BackHand;
    }
    // Returns whether this is a smash or a jump smash. Returns false for back-hand smashes.
    static constexpr bool IsSmash(ShotType type) {
        return type == ShotType::Stand_Smash || type == ShotType::Fly_Smash;
    }
    static constexpr ShotType AddHandType(ShotType baseType, HandType hand) {
        return static_cast<ShotType>(static_cast<int>(baseType) | static_cast<int>(hand));
    }
    static constexpr ShotType AddHandType(ShotType baseType, bool isBackHand) {
        return AddHandType(baseType, isBackHand ? HandType::BackHand : HandType::ForeHand);
    }

    static constexpr ShotType RandomHandType(ShotType baseType) { return baseType; }

    // Returns the index of a shot in the lists of RobotBehaviorData and of the match settings, or
    // -1 if it has none. Forehand and back-hand shots have the same index.
    static constexpr int GetShotTypeIndex(ShotType type) {
        switch (GetBaseShotType(type)) {
            case ShotType::Drop_Far:
                return 0;
            case ShotType::Drop_Near:
                return 1;
            case ShotType::Fly_Smash:
                return 2;
            case ShotType::Serve:
                return 3;
            case ShotType::Stand_Smash:
                return 4;
            case ShotType::Miss:
                return 5;
            default:
                return -1;
        }
    }
};
