// The one bubble that explains what a finger is held on. It goes with the next touch after that.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/scene_object.h"

class UIPopTipsMgr {
  public:
    // From the template at that path, in place of the one that is there. The position is one of the
    // world.
    static void CreateItem(const std::string& path, engine::SceneObject& parent,
                           engine::Vector3 position,
                           std::function<void(engine::SceneObject& tip)> initAction);
    static void ClearItem();
    static void OnRelease();  // the finger has left what it was held on
    // Once in every rendered frame.
    static void Update();
};
