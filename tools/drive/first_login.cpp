/*
 * Looks for the first active button of a priority list and taps the middle of a node through the
 * engine's input, so that callers can alternate between the two.
 */
#include "drive/first_login.h"

#include <algorithm>

#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "engine/ui/rectangle.h"

std::string FirstLogin::Next() const {
    const auto next = std::ranges::find_if(
        buttons, [](const std::string& node) { return engine::SceneObject::FindActive(node); });
    return next == buttons.end() ? "" : *next;
}

bool FirstLogin::Tap(const std::string& node) {
    const engine::SceneObject* const found = engine::SceneObject::FindActive(node);
    if (found) engine::Input::Tap(engine::Rectangle::Of(*found)->ScreenRect().Center());
    return found;
}
