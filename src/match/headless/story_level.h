// The opponents of story levels as their tables describe them, for matches that no server sets up.
#pragma once

#include "match/actors/actor_info.h"

struct StoryLevel {
    // Reads the tables and the match's tuning from content/, as the game's start does. Says what is
    // wrong with them; empty when all is well.
    static std::string LoadContent();

    static RobotData MakeRobot(int robotId);
    // A player with the attributes of that robot.
    static ActorInfo MakePlayer(int robotId);
    // False when there is no such level.
    bool Load(int levelId);

    ActorInfo robot;
    int victoryScore = 0;
};
