// Who drinks between two rallies, and how that is seen.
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
    int leftNum = 0;  // times that it will still help him
};

struct GameDrinkHelper {
    struct CameraPose {
        engine::Vector3 position;  // from the player
        engine::Quaternion rotation;
        float fieldOfView;
    };
    static CameraPose GetDrinkFeatureCameraInfo();

    static bool HasDrinkSkill(const std::vector<DrinkSkillInfo>& drinks, const ActorInfo& actor);
    // Whoever does not drink wipes the sweat from his face.
    static const std::string& GetDrinkViewAnimationStr(const std::vector<DrinkSkillInfo>& drinks,
                                                       const ActorInfo& actor,
                                                       const RVAnimationConfig& names);
};
