// The opponents of a match mode, each with a typical player who meets it. The subcommands that
// measure the balance let these players play.
#pragma once

#include <string>
#include <vector>

#include "engine/files/result.h"
#include "match/actors/actor_info_prop.h"
#include "match/modes/match_mode.h"

class HeadlessMatch;

namespace dev {

// Contains how strong players are when they reach each level.
constexpr const char* PlayersFile = "tools/dev/difficulty.csv";

struct Opponent {
    int id = 0;  // the ID of the level, floor or challenge; in duels, the same as robotId
    int robotId = 0;
    int power = 0;         // the recommended power of the level, or the opponent's power
    ActorInfoProp player;  // the attributes of the player
};

// Returns all opponents of a mode. In levels, the players are as strong as in PlayersFile. In other
// modes, they have as much power as the opponent.
engine::Result<std::vector<Opponent>> OpponentsOf(MatchMode mode);
// Prepares a match of the typical player against this opponent. In duels, it is a match of the
// first rank. Returns an error message, empty on success.
std::string SetOpponent(HeadlessMatch& match, MatchMode mode, const Opponent& opponent);

float PowerOf(const ActorInfoProp& attributes);
ActorInfoProp Multiply(ActorInfoProp attributes, float factor);

}  // namespace dev
