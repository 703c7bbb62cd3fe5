// Puts signs of the HUD over the things of the world that they tell of.
#pragma once

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/ui/rectangle.h"

// Over that place, as the main camera sees it. Behind the camera the node stays where it is. It
// must be anchored at its parent's pivot, from where anchoredPosition counts.
inline void PutOnHud(engine::Rectangle& node, engine::Vector3 world) {
    const engine::Camera* const camera = engine::Camera::Main();
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!camera || !parent) return;
    const engine::Vector3 screen = camera->WorldToScreen(world);
    if (screen.z > 0) node.anchoredPosition = parent->ScreenToLocal(screen.XY());
}

// Moves the node back inside of its parent when it sticks out over an edge. Both need their pivot
// in the middle.
inline void KeepOnHud(engine::Rectangle& node) {
    const engine::Rectangle* const parent = engine::Rectangle::Of(*node.Object().Parent());
    if (!parent) return;
    const engine::Vector2 room = (parent->Size() - node.Size()) * 0.5f;
    engine::Vector2& place = node.anchoredPosition;
    place = {std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)};
}
