// Creates opponents and players from the config tables, for matches without a server. Used by the
// developers' tool, tests and benchmarks.
#pragma once

#include "match/actors/actor_info.h"
#include "match/modes/match_mode.h"

// Loads the config tables and the match settings from content/, as the game does when it starts.
// Returns the first error, or an empty string.
std::string LoadContent();

RobotData MakeRobot(int robotId);
// Returns the opponent for a match. In duels it is always the same robot.
ActorInfo MakeOpponent(const MatchPlan& plan);
// Returns a player who has the attributes and skills of this robot.
ActorInfo MakePlayer(int robotId);
