// Keeps parts of the HUD where the things are that they tell of.
#pragma once

#include <algorithm>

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

// What would lie beyond an edge of its parent moves in as far as it has to.
inline void KeepOnHud(engine::Rectangle& node) {
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!parent) return;
    const engine::Vector2 room = (parent->Size() - node.Size()) * 0.5f;
    engine::Vector2& place = node.anchoredPosition;
    place = {std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)};
}
