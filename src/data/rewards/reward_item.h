// A reward, as panels show it: an item and how many of it.
#pragma once

#include <cstdint>

#include "engine/scene/scene_object.h"

struct RewardItem {
    int rewardId = 0;
    std::int64_t rewardCount = 0;
    int type = 0;  // an ItemType of the server
    int rare = 0;  // the quality
    bool isNew = false;
    engine::Ref<engine::SceneObject> trans;  // the UI cell that shows this reward, or null
};

// A reward from a config table. Its type and quality are read from the item table.
struct CommonAwardItem {
    int id = 0;
    int count = 0;

    int type() const;
    int quality() const;
};
