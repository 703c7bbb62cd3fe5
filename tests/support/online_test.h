// Fixture for tests that use a server and files. The files are deleted after each test.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/files/files.h"
#include "support/engine_test.h"

class OnlineTest : public EngineTest, public engine::Owner {
  protected:
    OnlineTest() { UseFolders(); }

    // Sets the folders. Call it again after restarting the engine.
    void UseFolders() const {
        engine::SetFolders({.package = folder + "/package", .player = folder + "/player"});
    }

    // Runs frames in real time until the condition is true, for some seconds at most.
    template <class Done>
    static bool WaitFor(Done done) {
        for (int frames = 0; frames < 5000 && !done(); ++frames) {
            engine::Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
};
