/*
 * Builds the asset paths of character and equipment models from the sex, the part and a model
 * name, and maps the enums of the config tables to ActorPart. A failed lookup gives
 * ActorPart::None or an empty path, so callers have to check for these. GetEquipModelPath() has
 * its own pattern for rackets and bottles and leaves the other parts to GetPartPath(). Nothing
 * here checks whether an asset exists.
 */
#include "match/actors/actor_part.h"

#include <fmt/format.h>

#include "config/tables/equip_1.h"

namespace {

// Returns the name of the folder with the models of this part, or null if the part has no models.
const char* FolderOf(ActorPart part) {
    switch (part) {
        case ActorPart::Hair:
            return "Hair";
        case ActorPart::Cloth:
            return "Upper";
        case ActorPart::Bottom:
            return "Bottom";
        case ActorPart::Shoes:
            return "Shoes";
        case ActorPart::Racket:
            return "Equip";
        case ActorPart::Body:
            return "Body";
        // Includes Face and Bottle. GetPartPath() turns the null into an empty path.
        default:
            return nullptr;
    }
}

// For example, sex 0 in a match gives "female01_ingame".
std::string Prefix(int sex, bool isInGame) {
    return RoleAssetHelper::GetSexAssetPrefix(sex) + (isInGame ? "_ingame" : "_outgame");
}

std::string Folder(int sex, bool isInGame) {
    return fmt::format("AssetRaw/Art/Character/{}/{}", RoleAssetHelper::GetSexAssetPrefix(sex),
                       isInGame ? "ingame" : "outgame");
}

}  // namespace

// The prefix occurs in both the folder and the file name: for sex 0 in a match, the path ends in
// "/Bip/female01_ingame_bip/female01_ingame_bip.prefab".
std::string RoleAssetHelper::GetActorBipPath(int sex, bool isInGame) {
    return fmt::format("{0}/Bip/{1}_bip/{1}_bip.prefab", Folder(sex, isInGame),
                       Prefix(sex, isInGame));
}

// Always returns the models that are made for matches, because they also fit the skeletons of the
// lobby.
std::string RoleAssetHelper::GetPartPath(int sex, ActorPart part, bool /*isInGame*/,
                                         const std::string& partName) {
    constexpr bool isInGame = true;
    const char* folder = FolderOf(part);
    if (!folder || partName.empty()) return {};
    // For sex 1, Cloth and the name "02", the path ends in
    // "/ingame/Model/Upper/male01_ingame_02/male01_ingame_02.prefab".
    return fmt::format("{0}/Model/{1}/{2}_{3}/{2}_{3}.prefab", Folder(sex, isInGame), folder,
                       Prefix(sex, isInGame), partName);
}

ActorPart ConvertFashionPartToActorPart(Configs::FashionPart part) {
    switch (part) {
        case Configs::FashionPart::Hair:
            return ActorPart::Hair;
        case Configs::FashionPart::Cloth:
            return ActorPart::Cloth;
        case Configs::FashionPart::Pants:
            return ActorPart::Bottom;
        case Configs::FashionPart::Shoes:
            return ActorPart::Shoes;
        case Configs::FashionPart::Face:
            return ActorPart::Face;
        default:
            return ActorPart::None;
    }
}

// Returns None both for an unknown ID and for equipment of another kind, so the result does not
// tell these cases apart.
ActorPart EquipModels::GetActorPartByEquipId(int id) {
    const Configs::Equip1* row = Equip1Manager::Get(id);
    if (!row) return ActorPart::None;
    switch (row->Part) {
        case Configs::EquipPart::Racket:
            return ActorPart::Racket;
        case Configs::EquipPart::Shoes:
            return ActorPart::Shoes;
        case Configs::EquipPart::Bottle:
            return ActorPart::Bottle;
        default:
            return ActorPart::None;
    }
}

std::string EquipModels::GetEquipModelPath(int id, bool isInGame, int sex) {
    const Configs::Equip1* row = Equip1Manager::Get(id);
    if (!row || row->Path.empty()) return {};
    const ActorPart part = GetActorPartByEquipId(id);
    // This leaves shoes, and None, for which GetPartPath() returns an empty path. `isInGame` has
    // no effect on either branch, because GetPartPath() ignores it.
    if (part != ActorPart::Racket && part != ActorPart::Bottle)
        return RoleAssetHelper::GetPartPath(sex, part, isInGame, row->Path);
    return fmt::format("AssetRaw/Prop/{0}/{1}/Prefab/{1}.prefab",
                       part == ActorPart::Racket ? "Racket" : "Bottle", row->Path);
}
