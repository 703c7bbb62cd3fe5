// What matches, their picture and their panels want to know of the player. His data answer.
#pragma once

#include <string>

#include "core/asked_of.h"

struct ActorInfo;
namespace Configs {
enum class FunctionMark : int;
}

class PlayerFacts : public AskedOf<PlayerFacts> {
  public:
    virtual ~PlayerFacts() = default;

    virtual ActorInfo GenActorInfo() const;         // as he enters his next match
    virtual int PlayerSex() const { return 0; }     // 0: a woman
    virtual int HisRankScore() const { return 0; }  // the best rank score ever
    virtual int BestLevel() const { return 0; }     // the best story level won so far
    virtual int BattleLevel() const { return 0; }  // his rank, which decides where duels are played
    virtual std::string TowerMap() const { return {}; }  // where his floor of the tower is played
    virtual bool IsOpenFunction(Configs::FunctionMark) const {
        return true;
    }  // he may do that by now
    // The lobby's stage with his character is there. Only then do players of a match wear their
    // clothes.
    virtual bool HasCharacterStage() const { return false; }

    virtual bool IsPVE() const { return false; }  // he plays a story level
    virtual std::string GetRobotHeadUrl(int /*avatarId*/) const { return {}; }  // of an opponent
};
