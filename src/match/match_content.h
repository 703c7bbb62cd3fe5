// Makes the data that a server would send for a match from the config tables.
#pragma once

#include "match/actors/actor_info.h"
#include "match/modes/match_mode.h"

// Reads the tables and the tuning from content/, as the game does when it starts. Returns the first
// error, or an empty string.
std::string LoadContent();

RobotData MakeRobot(int robotId);
// Returns the opponent of a match. In duels it is always the same robot.
ActorInfo MakeOpponent(const MatchPlan& plan);
// Returns a player with the attributes and skills of that robot.
ActorInfo MakePlayer(int robotId);
