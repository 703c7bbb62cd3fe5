// Decides who drinks between two rallies, and how the scene shows it.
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
    int leftNum = 0;  // how often it can still help in this match
};

struct GameDrinkHelper {
    struct CameraPose {
        engine::Vector3 position;  // relative to the player
        engine::Quaternion rotation;
        float fieldOfView;
    };
    static CameraPose GetDrinkFeatureCameraInfo();

    static bool HasDrinkSkill(const std::vector<DrinkSkillInfo>& drinks, const ActorInfo& actor);
    // Returns the animation of drinking. Players who don't drink wipe the sweat off their faces.
    static const std::string& GetDrinkViewAnimationStr(const std::vector<DrinkSkillInfo>& drinks,
                                                       const ActorInfo& actor,
                                                       const RVAnimationConfig& names);
};
