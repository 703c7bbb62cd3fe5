// For tests that talk to a server and keep files: both the test's own, and gone after it.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/files/files.h"
#include "support/engine_test.h"

class OnlineTest : public EngineTest, public engine::Owner {
  protected:
    OnlineTest() { UseFolders(); }

    // Again after the engine was started anew.
    void UseFolders() const {
        engine::SetFolders({.package = folder + "/package", .player = folder + "/player"});
    }

    // Frames with a little real time between them, for some seconds at most.
    template <class Done>
    static bool WaitFor(Done done) {
        for (int frames = 0; frames < 5000 && !done(); ++frames) {
            engine::Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
};
