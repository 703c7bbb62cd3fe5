// The parts from which a character's model is built, such as hair, clothes and racket, and the
// asset paths of their models.
#pragma once

#include <boost/describe/enum.hpp>
#include <string>

#include "config/tables/enums.h"

enum class ActorPart : int {
    None,
    Cloth,
    Face,
    Hair,
    Shoes,
    Bottom,
    Racket,
    Body,
    Bottle,
    Bow,
    Arrow
};
BOOST_DESCRIBE_ENUM(ActorPart, None, Cloth, Face, Hair, Shoes, Bottom, Racket, Body, Bottle, Bow,
                    Arrow)

// Returns the asset paths of a character's models and animations. Sex 0 is female. The path of a
// part without a model is empty.
struct RoleAssetHelper {
    static std::string GetSexAssetPrefix(int sex) { return sex == 0 ? "female01" : "male01"; }
    static std::string GetActorBipPath(int sex, bool isInGame);
    static std::string GetPartPath(int sex, ActorPart part, bool isInGame,
                                   const std::string& partName);
    static std::string GetRoleAnimJson(int sex) {
        return "AssetRaw/Config/animation/" + GetSexAssetPrefix(sex) + "Ingame.json";
    }
};

ActorPart ConvertFashionPartToActorPart(Configs::FashionPart part);

struct EquipModels {
    static ActorPart GetActorPartByEquipId(int id);
    // Returns the path of the model of a piece of equipment. `sex` only matters for shoes.
    static std::string GetEquipModelPath(int id, bool isInGame, int sex);
};
