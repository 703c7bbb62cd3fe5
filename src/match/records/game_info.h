// A snapshot of a whole match: the actors, the shuttle, the score and a hit. At the end of a frame
// in which an actor has decided to hit, BattleManager takes a snapshot and applies it, which
// performs the hit.
//
// CreateByLongs() reads a snapshot from a list of 64-bit numbers, the format for other programs.
// Numbers that are missing at the end count as 0.
#pragma once

#include <boost/describe/class.hpp>
#include <span>
#include <vector>

#include "match/records/hit_info.h"

enum class GameState {
    None,
    INIT,
    START_SHOW,     // a cut-scene introduces the opponent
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
    Fix64 flyMotion;           // seconds since the last hit
    bool lastHitFrom = false;  // true: the home player made the last hit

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
    Fix64_3 target;  // the position to which the actor runs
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
    bool isHit = false;  // hitInfo contains a hit to perform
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
