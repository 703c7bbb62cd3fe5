// The interface through which matches, their view and their panels read the player's data, such as
// name, attributes and progress. It is implemented in data/match/player_facts_from_data.h.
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

    virtual ActorInfo GenActorInfo() const;             // the player's character for the next match
    virtual int PlayerSex() const { return 0; }         // 0: female
    virtual int HighestRankScore() const { return 0; }  // the highest rank score so far
    virtual int BestLevel() const { return 0; }         // the highest story level reached so far
    // The last story level that the player has won, which determines the court of duels and of the
    // lessons in the tower.
    virtual int BattleLevel() const { return 0; }
    virtual std::string TowerMap() const { return {}; }  // the court of the current tower floor
    // Returns whether the player has unlocked this feature.
    virtual bool IsOpenFunction(Configs::FunctionMark) const { return true; }
    // Returns whether the lobby already shows the player's character. Only then do the actors of a
    // match wear their own clothes.
    virtual bool HasCharacterStage() const { return false; }

    virtual bool IsPVE() const { return false; }  // returns false for duels
    // Returns the URL of the image of an opponent.
    virtual std::string GetRobotHeadUrl(int /*avatarId*/) const { return {}; }
};
