// Shows an explanation when the player presses and holds a button. The explanation stays visible
// after the release, until the next touch. Only one is visible at a time.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/scene_object.h"

class UIPopTipsMgr {
  public:
    // Creates the explanation from a template and replaces the previous one. The position is in
    // world coordinates.
    static void CreateItem(const std::string& path, engine::SceneObject& parent,
                           engine::Vector3 position,
                           std::function<void(engine::SceneObject& tip)> initAction);
    static void ClearItem();
    static void OnRelease();  // call this when the player releases the button
    // Closes the explanation at the next touch. Call it once per frame.
    static void Update();
};
