// Blocks touches and clicks on the UI while something must not be interrupted, such as a chest that
// opens or a step of a guide.
//
//   block_ = InputUtils::Block();  // until block_ is destroyed
#pragma once

#include "engine/scene/component.h"

struct InputUtils {
    static engine::Subscription Block();
    static int InputBlock();  // number of blocks
    // Removes all blocks.
    static void Reset();

    // Sets the component that handles touches and clicks. It is disabled while there are blocks.
    static void SetEventSystem(engine::Component* eventSystem);
};
