// Blocks touches and clicks on the UI during animations and guides that must not be interrupted.
//
//   block_ = InputUtils::Block();  // blocks until block_ is destroyed
#pragma once

#include "engine/scene/component.h"

struct InputUtils {
    static engine::Subscription Block();
    static int InputBlock();  // returns the number of blocks that exist
    // Ends all blocks.
    static void Reset();

    // Sets the component that handles touches and clicks. InputUtils disables it while input is
    // blocked.
    static void SetEventSystem(engine::Component* eventSystem);
};
