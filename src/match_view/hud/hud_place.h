// Keeps parts of the HUD where the things are that they tell of.
#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/rectangle.h"

// Moves a node to where a place of the world is seen. Its anchors are at its parent's pivot.
inline void PutOnHud(engine::Rectangle& node, engine::Vector3 world) {
    const engine::Camera* const camera = engine::Camera::Main();
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!camera || !parent) return;
    const engine::Vector3 screen = camera->WorldToScreen(world);
    if (screen.z > 0) node.anchoredPosition = parent->ScreenToLocal(screen.XY());
}
