// The parts of a character, and the paths of their models.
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

// Paths of the models of characters. Sex 0 is female. A part without a model has an empty path.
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
    // Only the models of shoes depend on the sex.
    static std::string GetEquipModelPath(int id, bool isInGame, int sex);
};
