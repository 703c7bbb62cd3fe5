// The stamina (HP) and the position of an actor during a match, and the values that follow from its
// attributes: how fast it runs, how long a hit stuns it, and how accurate its shots are.
//
// This stamina is not the item ItemConfManager::staminaID, with which players pay for story levels.
#pragma once

#include "match/actors/actor_info_prop.h"
#include "match/records/game_info.h"
#include "match/records/shot_type.h"

class RVGameLogic;

enum class HPTagType { High, Mid, Low, lowest };

class ActorIngameProps {
  public:
    // Keeps a reference to `attribute`, because skills may change it during the match.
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

    // Returns the factor by which low stamina slows the actor down. It takes effect twice: in
    // GetSpeed() and again in RVActorMoveCtrl::GetMoveSpeed().
    Fix64 GetSpeedRate() const;
    Fix64 GetSpeed() const;
    Fix64 GetAcceleration() const;
    Fix64 GetMinDecelerateDistance() const;

    // Returns for how many seconds a hit stuns this actor. For both actors, the time grows with the
    // number of hits that the player (the home actor) has made in this rally.
    Fix64 GetReactionResult() const;
    // Returns a factor for the random deviation of a shot. The better the actor's technique for
    // this type of shot, the smaller it is.
    Fix64 GetTeachniqueRate(ShotType shotType) const;
    int GetAttrValue(Configs::Attribute attribute) const;

    ActorFrameInfo ConvertActorInfo() const;
    void ForceSyncActorInfo(const ActorFrameInfo& info);

  private:
    const RVGameLogic& gameLogic_;
};
