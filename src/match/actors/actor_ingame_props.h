// An actor's stamina and place during a match, and what follows from its attributes: how fast it
// runs, how long it stands stiff after a hit, how true its shots fly.
#pragma once

#include "match/actors/actor_info_prop.h"
#include "match/records/game_info.h"
#include "match/records/shot_type.h"

class RVGameLogic;

enum class HPTagType { High, Mid, Low, lowest };

class ActorIngameProps {
  public:
    // Reads and changes the attributes of the actor's own record.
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

    // What the stamina band leaves of the running speed. The speed below includes it already; the
    // move controller applies it once more.
    Fix64 GetSpeedRate() const;
    Fix64 GetSpeed() const;
    Fix64 GetAcceleration() const;
    Fix64 GetMinDecelerateDistance() const;

    // Seconds of stiffness after a hit; more with every hit of the player in the rally.
    Fix64 GetReactionResult() const;
    // The share of a shot's scatter that the actor's technique leaves.
    Fix64 GetTeachniqueRate(ShotType shotType) const;
    int GetAttrValue(Configs::Attribute attribute) const;

    ActorFrameInfo ConvertActorInfo() const;
    void ForceSyncActorInfo(const ActorFrameInfo& info);

  private:
    const RVGameLogic& gameLogic_;
};
