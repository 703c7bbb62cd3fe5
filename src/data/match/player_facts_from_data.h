// Gives matches access to the player's data: implements the interface PlayerFacts with the data
// modules.
#pragma once

#include "match/player_facts.h"

class PlayerFactsFromData : public PlayerFacts {
  public:
    ActorInfo GenActorInfo() const override;
    int PlayerSex() const override;
    int HighestRankScore() const override;
    int BestLevel() const override;
    int BattleLevel() const override;
    std::string TowerMap() const override;
    bool IsOpenFunction(Configs::FunctionMark function) const override;
    bool HasCharacterStage() const override;
    bool IsPVE() const override;
    std::string GetRobotHeadUrl(int avatarId) const override;
};
