// Fixture for tests that need files or a server on this machine. Each test has its own folder.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/files/files.h"
#include "support/engine_test.h"

class OnlineTest : public EngineTest, public engine::Owner {
  protected:
    OnlineTest() { UseFolders(); }

    // Makes the engine use the test's folder. Call it again after a restart of the engine.
    void UseFolders() const {
        engine::SetFolders({.package = folder + "/package", .player = folder + "/player"});
    }

    // Runs frames in real time until the condition is true, but gives up after 5000 frames, which
    // take at least five seconds. Returns whether the condition is true.
    template <class Done>
    static bool WaitFor(Done done) {
        for (int frames = 0; frames < 5000 && !done(); ++frames) {
            engine::Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
};
