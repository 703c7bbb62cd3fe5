// What a server would send for a match, made from the tables: for matches that none sets up.
#pragma once

#include "match/actors/actor_info.h"
#include "match/modes/match_mode.h"

// Reads tables and tuning from content/, as the game's start does. Returns what is wrong with them;
// empty when all is well.
std::string LoadContent();

RobotData MakeRobot(int robotId);
// The opponent of a match; any robot for a duel.
ActorInfo MakeOpponent(const MatchPlan& plan);
// A player with the attributes and skills of that robot.
ActorInfo MakePlayer(int robotId);
