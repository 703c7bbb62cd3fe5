// Settings for the scene between two rallies in which players drink: the position of the camera,
// and the animation of each player.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/math.h"
#include "match/actors/actor_info.h"

class RVAnimationConfig;

// A drink that a player has taken in the last rally.
struct DrinkSkillInfo {
    ActorInfo actorInfo;
    int skillId = 0;
    int leftNum = 0;  // how often this drink can still take effect in this match
};

struct GameDrinkHelper {
    struct CameraPose {
        engine::Vector3 position;  // camera position, relative to the player
        engine::Quaternion rotation;
        float fieldOfView;
    };
    static CameraPose GetDrinkFeatureCameraInfo();

    static bool HasDrinkSkill(const std::vector<DrinkSkillInfo>& drinks, const ActorInfo& actor);
    // Returns the animation that the player's character plays while the drinks are shown: drinking,
    // or wiping off sweat if this player has not taken a drink.
    static const std::string& GetDrinkViewAnimationStr(const std::vector<DrinkSkillInfo>& drinks,
                                                       const ActorInfo& actor,
                                                       const RVAnimationConfig& names);
};
