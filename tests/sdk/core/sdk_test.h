// For tests of the SDK: its modules are registered, its services are those of the local server, and
// what it keeps is forgotten after the test.
#pragma once

#include <filesystem>

#include "engine/files/files.h"
#include "engine/tasks/clock.h"
#include "local_server/local_server.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/services.h"
#include "sdk/core/tovik_initializer.h"
#include "support/engine_test.h"

class SdkTest : public EngineTest, public engine::Owner {
  protected:
    SdkTest() {
        std::filesystem::remove_all(folder);
        engine::SetFolders({.package = folder + "/package", .player = folder + "/player"});
        sdk::TovikInitializer::PreLoadRuntimeServiceModule();
    }

    // Frames in real time, since a server takes some; no longer than a few seconds.
    template <class Done>
    static bool WaitFor(Done done) {
        for (int i = 0; i < 3000 && !done(); ++i) {
            engine::Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }

    const std::string folder =
        testing::TempDir() + "sdk_test_" + std::to_string(::getpid());
};
