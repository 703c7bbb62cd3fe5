// Places signs of the HUD above objects in the world.
#pragma once

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/ui/rectangle.h"

// Moves the node to that position, as the main camera sees it. Positions behind the camera leave it
// where it is. The node must be anchored at its parent's pivot, from where anchoredPosition counts.
inline void PutOnHud(engine::Rectangle& node, engine::Vector3 world) {
    const engine::Camera* const camera = engine::Camera::Main();
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!camera || !parent) return;
    const engine::Vector3 screen = camera->WorldToScreen(world);
    if (screen.z > 0) node.anchoredPosition = parent->ScreenToLocal(screen.XY());
}

// Moves the node back into its parent if it sticks out over an edge. Both need their pivot in the
// middle.
inline void KeepOnHud(engine::Rectangle& node) {
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!parent) return;
    const engine::Vector2 room = (parent->Size() - node.Size()) * 0.5f;
    engine::Vector2& position = node.anchoredPosition;
    position = {std::clamp(position.x, -room.x, room.x), std::clamp(position.y, -room.y, room.y)};
}
