// The stamina and the position of an actor during a match, and values that follow from its
// attributes: its speed, how long a hit stuns it, and how accurate its shots are.
#pragma once

#include "match/actors/actor_info_prop.h"
#include "match/records/game_info.h"
#include "match/records/shot_type.h"

class RVGameLogic;

enum class HPTagType { High, Mid, Low, lowest };

class ActorIngameProps {
  public:
    // Refers to the attributes of the actor's own ActorInfo.
    ActorIngameProps(const RVGameLogic& gameLogic, ActorInfoProp& attribute);

    Fix64 hp;
    Fix64 maxHp;
    Fix64 minHp;
    Fix64_3 position;
    ActorInfoProp& attribute;

    Fix64 GetHp() const { return hp; }
    Fix64 GetMaxHp() const { return maxHp; }
    void AddHp(Fix64 delta);

    HPTagType GetHPTagType() const;
    bool IsTired() const;
    bool IsExhausted() const;

    // Returns the factor by which low stamina reduces the speed. GetSpeed() includes it already,
    // and RVActorMoveCtrl applies it once more.
    Fix64 GetSpeedRate() const;
    Fix64 GetSpeed() const;
    Fix64 GetAcceleration() const;
    Fix64 GetMinDecelerateDistance() const;

    // Returns how many seconds a hit stuns the actor. It grows with each hit of the player in a
    // rally.
    Fix64 GetReactionResult() const;
    // Returns the factor by which the actor's technique reduces the deviation of a shot.
    Fix64 GetTeachniqueRate(ShotType shotType) const;
    int GetAttrValue(Configs::Attribute attribute) const;

    ActorFrameInfo ConvertActorInfo() const;
    void ForceSyncActorInfo(const ActorFrameInfo& info);

  private:
    const RVGameLogic& gameLogic_;
};
