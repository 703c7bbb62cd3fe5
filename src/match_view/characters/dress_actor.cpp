/*
 * Translates the data of an actor into calls of BoneCtrl::ReplacePart(). DressActor() first
 * requests the body and the fashion items, unless the actor brings a model of its own to a match,
 * and then requests the equipment. Each request names a part and a path, and the models may arrive
 * in a different order.
 */
#include "match_view/characters/dress_actor.h"

#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "match/actors/actor_info.h"
#include "match/player_facts.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/person_look.h"

using engine::SceneObject;

namespace {

void WearClothes(BoneCtrl& character, const ActorInfo& actor, int sex, bool isInGame) {
    const std::string path = RoleAssetHelper::GetPartPath(sex, ActorPart::Body, isInGame, "body01");
    if (actor.RobotBehavior())
        WearAvatarLook(character, path, actor.avatarData.avatarId);
    else
        character.ReplacePart(ActorPart::Body, path);
    // Without a character stage, the items in skinDic are ignored and the character gets only the
    // body or avatar look requested above.
    if (!PlayerFacts::Current().HasCharacterStage()) return;
    for (const auto& [fashionPart, id] : actor.skinDic) {
        const ActorPart part = ConvertFashionPartToActorPart(fashionPart);
        std::string model;
        // Shoes have their rows in the Equip1 table, the other fashion parts in the Fashion table.
        // An id must not be looked up in the wrong one.
        if (fashionPart == Configs::FashionPart::Shoes) {
            if (const Configs::Equip1* row = Equip1Manager::Get(id)) model = row->Path;
        } else if (const Configs::Fashion* row = FashionManager::Get(id)) {
            model = row->Path;
        }
        character.ReplacePart(part, RoleAssetHelper::GetPartPath(sex, part, isInGame, model));
    }
}

}  // namespace

const Configs::Equip1* WornRow(Configs::EquipPart slot, int id) {
    using enum Configs::EquipPart;
    if (id == 0 || slot == Coach1 || slot == Coach2 || slot == Coach3) return nullptr;
    return Equip1Manager::Get(id);
}

void DressActor(BoneCtrl& character, const ActorInfo& actor, int sex, bool isInGame,
                const std::function<void(SceneObject& racket)>& onRacket) {
    // A model of the opponent's own, which only exists for matches, already wears clothes.
    if (!isInGame || actor.prefabPath.empty()) WearClothes(character, actor, sex, isInGame);
    for (const auto& [slot, id] : actor.wearEquipDic) {
        const Configs::Equip1* row = WornRow(slot, id);
        // Decided by the part in the table row, not by the slot: bottles and protein powder are
        // not put on here.
        if (!row || row->Part == Configs::EquipPart::Bottle ||
            row->Part == Configs::EquipPart::ProteinPowder)
            continue;
        const ActorPart part = EquipModels::GetActorPartByEquipId(id);
        // The callback may run after DressActor() has returned, so it holds its own copy of
        // onRacket, which may be empty.
        character.ReplacePart(part, EquipModels::GetEquipModelPath(id, isInGame, sex),
                              [onRacket, part](SceneObject& worn) {
                                  if (onRacket && part == ActorPart::Racket) onRacket(worn);
                              });
    }
}
