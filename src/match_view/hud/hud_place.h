// Places nodes of the HUD above objects of the match, such as the players and the shuttle.
#pragma once

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/ui/rectangle.h"

// Moves a node of the HUD to the point of the screen where the main camera shows a position of the
// world. Does nothing if this position is behind the camera. The node must be anchored at the pivot
// of its parent.
inline void PutOnHud(engine::Rectangle& node, engine::Vector3 world) {
    const engine::Camera* const camera = engine::Camera::Main();
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!camera || !parent) return;
    const engine::Vector3 screen = camera->WorldToScreen(world);
    if (screen.z > 0) node.anchoredPosition = parent->ScreenToLocal(screen.XY());
}

// Moves a node back into its parent if it sticks out over an edge. Both nodes must have their pivot
// in the middle.
inline void KeepOnHud(engine::Rectangle& node) {
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!parent) return;
    const engine::Vector2 room = (parent->Size() - node.Size()) * 0.5f;
    engine::Vector2& position = node.anchoredPosition;
    position = {std::clamp(position.x, -room.x, room.x), std::clamp(position.y, -room.y, room.y)};
}
