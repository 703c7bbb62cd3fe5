// Kinds of shots. The low 8 bits are the shot itself, the next 8 the hand that plays it.
#pragma once

#include <boost/describe/enum.hpp>

enum class ShotType : int {
    None = 0,
    Drop_Far = 1,   // the long shot to the back
    Drop_Near = 2,  // the short one behind the net
    Stand_Smash = 3,
    Serve = 4,
    Dive_Hit = 5,
    Miss = 6,
    Bad = 7,
    Fly_Smash = 8,  // the jump smash
    Drop_Far_BackHand = 513,
    Drop_Near_BackHand = 514,
    Stand_Smash_BackHand = 515,
    Fly_Smash_BackHand = 520,
};
BOOST_DESCRIBE_ENUM(ShotType, None, Drop_Far, Drop_Near, Stand_Smash, Serve, Dive_Hit, Miss, Bad,
                    Fly_Smash, Drop_Far_BackHand, Drop_Near_BackHand, Stand_Smash_BackHand,
                    Fly_Smash_BackHand)

enum class HandType : int { None = 0, ForeHand = 256, BackHand = 512 };

// How long the swipe took.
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
    // With the forehand.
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

    // The place of a shot in the lists of robots' records and tuning tables, whatever the hand; -1
    // when it has none.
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
