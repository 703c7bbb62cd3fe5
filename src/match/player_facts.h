// The interface to the player's data, for matches, their view and their panels.
#pragma once

#include <string>

#include "core/pluggable.h"

struct ActorInfo;
namespace Configs {
enum class FunctionMark : int;
}

class PlayerFacts : public Pluggable<PlayerFacts> {
  public:
    virtual ~PlayerFacts() = default;

    virtual ActorInfo GenActorInfo() const;         // for the next match
    virtual int PlayerSex() const { return 0; }     // 0: female
    virtual int HisRankScore() const { return 0; }  // the highest rank score so far
    virtual int BestLevel() const { return 0; }     // the highest story level won so far
    virtual int BattleLevel() const { return 0; }   // the rank, which decides the map of a duel
    virtual std::string TowerMap() const { return {}; }  // the map of the current tower floor
    // Returns whether the player has unlocked that function.
    virtual bool IsOpenFunction(Configs::FunctionMark) const { return true; }
    // Returns whether the lobby's stage with the player's character exists. The players of a match
    // wear their clothes only if it does.
    virtual bool HasCharacterStage() const { return false; }

    virtual bool IsPVE() const { return false; }  // whether the player plays a story level
    virtual std::string GetRobotHeadUrl(int /*avatarId*/) const { return {}; }  // of an opponent
};
