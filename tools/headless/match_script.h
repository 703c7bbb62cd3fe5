// Reads and writes the commands of a player in a match as text, one command per line:
//
//   60 clear 110 0.5 middle      frame, shot, degrees, strength up to 1, duration of the swipe
//   200 run -1.5 -4              frame, target position: x and z in metres
//
// The shots are clear, drop and smash. While the player serves, each of them is a serve. "#" starts
// a comment. A recorded match begins with its settings and a hash of all its states:
//
//   level 3                      or another mode and its id
//   player 1003                  the robot whose attributes the player has
//   seed 1                       the same seed leads to the same random numbers
//   hash 2178099e10223bf0
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "match/modes/match_mode.h"
#include "match/records/shot_type.h"

class BattleManager;

struct MatchCommand {
    int frame = 0;
    ShotType shotType = ShotType::None;  // None: the command is a run, not a swipe
    float angle = 90;
    float strength = 0;
    SwipeTimeType swipeTimeType = SwipeTimeType::Middle;
    float x = 0, z = 0;

    void Apply(BattleManager& manager) const;
    std::string ToString() const;
};

struct MatchScript {
    MatchMode mode = MatchMode::Level;
    int id = 0;  // 0: not given
    int player = 0;
    int seed = 1;
    std::uint64_t hash = 0;              // 0: not given
    std::vector<MatchCommand> commands;  // sorted by frame
    std::string error;                   // contains the line number; empty if there is no error

    static MatchScript Parse(std::string_view text);
    static MatchScript Load(const std::string& path);
    std::string ToString() const;
};
