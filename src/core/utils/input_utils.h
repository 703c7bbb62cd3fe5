// Keeps the player's fingers off the UI while something must not be interrupted: a chest that
// opens, a step of a guide.
//
//   block_ = InputUtils::Block();  // for as long as this panel keeps it
#pragma once

#include "engine/scene/component.h"

struct InputUtils {
    static engine::Subscription Block();
    static int InputBlock();  // how many block it
    // Fingers reach the UI again, whoever still blocks it.
    static void Reset();

    // The component through which fingers reach the UI; switched off while anybody blocks it.
    static void SetEventSystem(engine::Component* eventSystem);
};
