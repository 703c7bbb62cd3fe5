// A snapshot of a whole match. In a frame with a hit, BattleManager takes a snapshot and applies
// it, which performs the hit.
//
// CreateByLongs() reads the exchange format, a list of 64-bit numbers. Missing numbers count as 0.
#pragma once

#include <boost/describe/class.hpp>
#include <span>
#include <vector>

#include "match/records/hit_info.h"

enum class GameState {
    None,
    INIT,
    START_SHOW,     // the opponent is introduced
    READY,          // before the serve
    SINGLE_START,   // the first frame of a rally
    SINGLE_NORMAL,  // during a rally
    SINGLE_FINISH,  // after a point
    ALL_FINISH,     // the match is decided
    SHOW_RESULT,
};

struct BadmintonInfo {
    Fix64_3 position;
    Fix64_3 velocity;
    Fix64 flyMotion;           // seconds of flight
    bool lastHitFrom = false;  // true: by the home player

    static BadmintonInfo CreateByLongs(std::span<const std::int64_t> words);
    friend bool operator==(const BadmintonInfo&, const BadmintonInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(BadmintonInfo, (), (position, velocity, flyMotion, lastHitFrom))

struct StatisticsInfo {
    int awayCourtScore = 0;
    int homeCourtScore = 0;

    static StatisticsInfo CreateByLongs(std::span<const std::int64_t> words);
    friend bool operator==(const StatisticsInfo&, const StatisticsInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(StatisticsInfo, (), (awayCourtScore, homeCourtScore))

struct ActorFrameInfo {
    Fix64_3 position;
    Fix64 hp;
    Fix64 maxHp;
    std::int64_t actorID = 0;
    Fix64_3 target;  // the destination of its run
    bool isRunning = false;
    bool isStunned = false;
    Fix64 stunnedTime;

    static ActorFrameInfo CreateByLongs(std::span<const std::int64_t> words);
    friend bool operator==(const ActorFrameInfo&, const ActorFrameInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(ActorFrameInfo, (),
                      (position, hp, maxHp, actorID, target, isRunning, isStunned, stunnedTime))

struct GameInfo {
    std::vector<ActorFrameInfo> actorInfoList;
    BadmintonInfo badmintonInfo;
    bool isHit = false;  // hitInfo has to be performed
    bool readyToHit = false;
    HitInfo hitInfo;
    StatisticsInfo statisticsInfo;
    GameState gameState = GameState::None;
    Fix64 waitTime;

    static GameInfo CreateByLongs(std::span<const std::int64_t> words);
    friend bool operator==(const GameInfo&, const GameInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(GameInfo, (),
                      (actorInfoList, badmintonInfo, isHit, readyToHit, hitInfo, statisticsInfo,
                       gameState, waitTime))
