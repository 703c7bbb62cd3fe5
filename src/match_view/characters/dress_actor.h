// Dresses the character of a player or an opponent: body, clothes and racket.
#pragma once

#include <functional>

#include "config/tables/enums.h"

namespace Configs {
struct Equip1;
}
namespace engine {
class SceneObject;
}
class BoneCtrl;
struct ActorInfo;

// `sex` is 0 for female. `isInGame` selects the models for matches, not those for the lobby.
// `onRacket` is called when the racket is loaded.
void DressActor(BoneCtrl& character, const ActorInfo& actor, int sex, bool isInGame,
                const std::function<void(engine::SceneObject& racket)>& onRacket = {});

// Returns the table row of the equipment in a slot, or null if the slot is empty. Also returns null
// for the slots of coaches, because a coach has no model that the character could wear.
const Configs::Equip1* WornRow(Configs::EquipPart slot, int id);
